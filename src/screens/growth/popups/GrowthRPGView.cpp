/*
 * Lets the player spread the hero's free points over hp, atk and spd in a dialog. Init makes three
 * boxes from one sample, Reset empties them, and later changes also go through _SetAmount, which
 * keeps the remaining points and the buttons in step. A press sets the direction, and OnUpdate
 * repeats it until the release. The points reach the hero only when OK calls _Spend.
 */
#include "screens/growth/popups/GrowthRPGView.h"

#include "app/sound/SoundManager.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"
#include "growth/run/GrowthController.h"
#include "ui/ShortcutExtensions.h"

using engine::Action;
using engine::Ref;
using Growth::GrowthController;
using GrowthRPGViewBox = GrowthRPGView::GrowthRPGViewBox;
using Box = GrowthRPGViewBox;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(GrowthRPGView, FolderDialogView)
DESCRIBE(GrowthRPGViewBox, engine::Component, {"nameLbl", &Box::nameLbl}, {"currentLbl", &Box::currentLbl},
         {"pointLbl", &Box::pointLbl}, {"upBtn", &Box::upBtn}, {"downBtn", &Box::downBtn})

void Box::SetPoint(int32_t point) {
  _point = point;
  // With 3 points at 10 each the label reads "3 (+30)".
  pointLbl->SetText(std::to_string(point) + " (+" + std::to_string(point * multi) + ")");
}

void GrowthRPGView::Init() {
  constexpr const char* Rows[] = {"POPUP_BOX_BG", "POPUP_REF_2", "POPUP_REF_3"};
  _layout = ScreenLayout("UI_C27");
  _layout.Build(Object(), {"POPUP", "POPUP_BOX"});
  Ref<Box> sample = _layout.Layer("POPUP_BOX")->AddComponent<Box>();
  sample->nameLbl = _layout.Label("POPUP_BOX_TXT_NAME");
  sample->currentLbl = _layout.Label("POPUP_BOX_TXT_CURRENT");
  sample->pointLbl = _layout.Label("POPUP_BOX_TXT_POINT");
  sample->upBtn = _layout["POPUP_BOX_BTN_UP"]->uiButton;
  sample->downBtn = _layout["POPUP_BOX_BTN_DOWN"]->uiButton;

  auto wire = [this](const Ref<engine::Button>& button, Action<> press) {
    // The click sound is off because _Step plays its own for each point.
    CV::ShortcutExtensions::SetOnClickSFX(button->Object(), SfxId::None);
    Ref<engine::TouchEvents> touch = button->Object()->GetComponent<engine::TouchEvents>();
    touch->onPress.Add(std::move(press));
    touch->onRelease.Add(Action<>(this, &GrowthRPGView::OnButtonRelease));
  };
  for (size_t i = 0; i < _boxs.size(); ++i) {
    Ref<Box> box = _boxs[i] = sample->Object()->Copy(_layout.Layer("POPUP"))->GetComponent<Box>();
    box->Object()->SetName("BOX" + std::to_string(i));
    box->Object()->SetLocalPosition(sample->Object()->LocalPosition() + _layout.Place(Rows[i]) -
                                    _layout.Place(Rows[0]));
    // The index stands for hp, atk and spd in this order, here as in Reset and _Spend; a change in
    // one place alone would mix up the values.
    box->multi = Growth::LittleHero::Editable::GainPerRpgPoint[i];
    box->nameLbl->SetText(Common::Locale::Get("GROWTH_AB_" + std::to_string(i + 1)));
    wire(box->upBtn, {this, [this, i] { OnPressUp(i); }});
    wire(box->downBtn, {this, [this, i] { OnPressDown(i); }});
  }
  engine::Destroy(sample->Object());
  _SetContent(_layout.Layer("POPUP"));
}

void GrowthRPGView::Reset(const CV::ViewOptions&) {
  const auto hero = GrowthController::GetInstance()->GetProgress()->littleHero;
  _layout.Label("POPUP_TXT_LV")->SetText(std::to_string(hero->rpgLv));
  for (size_t i = 0; int32_t value : {hero->hp, hero->atk, hero->spd}) {
    _boxs[i]->currentLbl->SetText(std::to_string(value));
    // The remainder can be stale while other boxes still hold old points; the third call settles
    // it.
    _SetAmount(0, i++);
  }
}

void GrowthRPGView::OnEnter() {
  DialogInfo::Ptr info = DialogInfo::Make();
  info->title = "UI_C27_1";
  info->style = DialogStyle::EmptyWide;
  info->hasInnerSprite = false;
  info->AddBottomButton("LABEL_CANCEL", ButtonType::BottomCancel);
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK, {this, [this](const std::string&) { _Spend(); }},
                        true, SfxId::SE_3007);
  _ShowInDialog(info);
}

// The remainder is counted afresh from the hero's points: 10 with 3, 2 and 0 placed leaves 5.
// Callers keep the amount within _Movable, as nothing is checked here.
void GrowthRPGView::_SetAmount(int32_t amount, size_t index) {
  _boxs[index]->SetPoint(amount);
  _remainPoint = GrowthController::GetInstance()->GetProgress()->littleHero->rpgPoint;
  for (const Ref<Box>& box : _boxs) _remainPoint -= box->point();
  _layout.Label("POPUP_TXT_POINT")->SetText(std::to_string(_remainPoint));
  for (const Ref<Box>& box : _boxs) {
    box->upBtn->SetEnabled(_remainPoint > 0);
    box->downBtn->SetEnabled(box->point() > 0);
  }
}

void GrowthRPGView::_Spend() {
  // Ends a hold that is still running, so that OnUpdate moves no more points after they are spent.
  OnButtonRelease();
  auto controller = GrowthController::GetInstance();
  Growth::LittleHero::Editable::RPGPointToAb(*controller->GetProgress()->littleHero,
                                             {_boxs[0]->point(), _boxs[1]->point(), _boxs[2]->point()});
  controller->SaveGrowthProgress(false);
}

// --- Holding a button ---

int32_t GrowthRPGView::_Movable() const {
  return _increaseFactor > 0 ? _remainPoint : _increaseFactor < 0 ? _boxs[_currentIndex]->point() : 0;
}

void GrowthRPGView::_BeginHold(size_t index, int32_t direction, double interval) {
  _currentIndex = index;
  _increaseFactor = direction;
  _pressStartTime = engine::Time::Now();
  _pressDeltaTime = 0;
  _pressFreqTime = interval;
  // _Movable reads the index and direction set above. The first step comes at once, so a short tap
  // moves one point.
  if (_Movable() > 0) _Step();
}

void GrowthRPGView::_Step() {
  _SetAmount(_boxs[_currentIndex]->point() + _increaseFactor, _currentIndex);
  SoundManager::GetInstance()->PlaySoundEffect(_increaseFactor > 0 ? SfxId::SE_0000 : SfxId::SE_0001);
}

void GrowthRPGView::OnUpdate() {
  constexpr double SlowAfter = 0.5, FastAfter = 2, AllAfter = 6;
  if (_Movable() < 1) return;
  _pressDeltaTime += engine::Time::Delta();
  if (_pressDeltaTime <= _pressFreqTime) return;
  // Keeping the rest instead of starting from 0 evens out the pace over uneven frames.
  _pressDeltaTime -= _pressFreqTime;
  const double held = engine::Time::Now() - _pressStartTime;
  // Up to 0.5 s nothing repeats, then a point moves every 0.15 s, and after 2 s every 0.05 s.
  // After 6 s all that is left moves at once: 7 placed points with direction -1 become 7 - 7 = 0,
  // and _Movable then ends the repeating.
  if (held > AllAfter) {
    _SetAmount(_boxs[_currentIndex]->point() + _increaseFactor * _Movable(), _currentIndex);
  } else if (held > SlowAfter) {
    _pressFreqTime = held > FastAfter ? 0.05 : 0.15;
    _Step();
  }
}
