/*
 * Shows a frame rate, and on request the server's time, in a label on the overlay panel. Init
 * builds the label and adds the component to it; OnStarted then moves it to the panel, hides it
 * and follows changes of the screen size. SetIsActive shows or hides it, and OnUpdate measures
 * frames and rewrites the text. The wishes and the label's object are shared statics, so they can
 * be set before the label exists.
 */
#include "debug/testing/DisplayFPS.h"

#include <cstdio>
#include <numeric>
#include <string>

#include "engine/objects/Global.h"
#include "engine/scene/Time.h"
#include "foundation/time/ServerTime.h"
#include "render2d/screen/WidaCamControl.h"
#include "ui/layout/WIDAFactory.h"

using engine::Label;

DESCRIBE(DisplayFPS, engine::Component)

namespace {

constexpr size_t SampleSize = 30;   // frames
constexpr float SampleRate = 0.3f;  // seconds from one value to the next
constexpr int Width = 99999, LineHeight = 30;

struct Display {
  bool isWanted = true, showsTime = false;
  engine::Ref<engine::SceneObject> go;
};
engine::Global<Display> display;

}  // namespace

// Writing through this reference changes only the wish. SetIsActive also switches the object.
bool& DisplayFPS::isDisplayFPS() {
  return display->isWanted;
}
bool& DisplayFPS::isDisplayTime() {
  return display->showsTime;
}

void DisplayFPS::Init() {
  if (display->go) return;
  const engine::Ref<Label> label =
      WIDAFactory::CreateText("abc\nabc", 30, 0, Width, 80, Label::Align::Left, Label::Overflow::GrowHeight);
  label->SetDepth(1000);
  label->SetEffect(engine::TextStyle::Effect::Outline8);
  label->SetEffectColor({0, 0, 0});
  label->SetEffectDistance({3, 3});
  display->go = label->Object();
  display->go->SetName("DisplayFPS");
  display->go->AddComponent<DisplayFPS>()->_uiLabel = label;
}

void DisplayFPS::SetIsActive(bool isActive) {
  // The wish is noted before the check, so it is kept even when Init hasn't made the label yet.
  display->isWanted = isActive;
  if (!display->go) return;
  display->go->SetActive(isActive);
  WidaCamControl::instance()->CalcSetActive();
}

void DisplayFPS::OnStarted() {
  const engine::Ref<WidaCamControl> screen = WidaCamControl::instance();
  Object()->SetParent(screen->overlayPanelGO, engine::SceneObject::Keep::Local);
  Object()->SetLayer(screen->overlayPanelGO->Layer());
  Object()->SetActive(false);
  screen->screenChangeEvent.Add({this, &DisplayFPS::_UpdateScreenSize}, this, 0);
  _UpdateScreenSize();
}

void DisplayFPS::_UpdateScreenSize() {
  _uiLabel->SetPivot(engine::Pivot::BottomLeft);
  _uiLabel->SetSize(Width, LineHeight);
  const engine::Ref<engine::WidgetRoot> root = WidaCamControl::instance()->uiRoot;
  // Half the root's size to the left and down from the centre: a root of 1280 by 720 gives (-640,
  // -360). With the pivot at the bottom left, the text grows from that corner into the screen.
  Object()->SetLocalPosition(
      engine::Vector2(static_cast<float>(root->width), static_cast<float>(root->height)) / -2);
}

void DisplayFPS::OnUpdate() {
  // Dropping the oldest before adding keeps at most 30 frames.
  if (_timeDiffCache.size() >= SampleSize) _timeDiffCache.pop_front();
  _timeDiffCache.push_back(engine::Time::RealDelta());
  timePassed += _timeDiffCache.back();
  if (timePassed >= SampleRate) {
    // Subtracting instead of zeroing carries the surplus over: 0.31 seconds leave 0.01 for the
    // next round.
    timePassed -= SampleRate;
    // Frames divided by their total time, so long frames weigh more than in a mean of single
    // rates: 30 frames in 0.5 seconds give 60.
    fps = static_cast<float>(_timeDiffCache.size()) /
          std::accumulate(_timeDiffCache.begin(), _timeDiffCache.end(), 0.0f);
  }
  char number[32];
  // At least four characters with a leading zero, so 9.5 becomes "09.5" and keeps the width of
  // "60.0".
  std::snprintf(number, sizeof number, "%04.1f", static_cast<double>(fps));
  _uiLabel->SetText(number +
                    (isDisplayTime() ? "\n" + Common::ServerTime::UnixTimestampNow().ToStringLite() : ""));
}
