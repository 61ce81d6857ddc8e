/*
 * Looks up the layers of a victory screen, puts them into hidden starting poses, and plays the way
 * in by starting tweens at fixed moments of one coroutine. Build has to come first, as it fills
 * the references and the resting places of the corners that the rest works with. Reset then moves
 * and hides the parts that Play brings back, so it belongs before each Play. StandAlone changes
 * what Play shows without a change to Play itself.
 */
#include "battle/entry/victory/VictoryBanner.h"

#include "render2d/screen/UIColorLayer.h"
#include "ui/ShortcutExtensions.h"

using engine::Color;
using engine::Ease;
using engine::Pivot;
using engine::Ref;
using engine::Seconds;
using engine::SpriteWidget;
using engine::Tween;
using engine::Vector3;
using Direction = engine::SpriteShape::Direction;
using Motion = CV::TransitionShortcutExtensions;

namespace {

constexpr Vector3 FullSize{1, 1, 1};
// Both are black and differ in alpha alone, so the fade of the layer changes how dark it is and
// not its hue.
constexpr Color Clear{0, 0, 0, 0}, Dimmed{0, 0, 0, 0.4f};
constexpr float DropHeight = 400, MiddleOfScreen = -330;

// The corners come in like the sails of a windmill, and the bars grow outward.
constexpr struct {
  const char* layer;
  Direction direction;
  bool isInverted;
  Pivot pivot;
  Vector3 shift, way;  // the latter in heights of a corner
} CornerLayers[] = {
    {"UI_K09/MID_LT", Direction::Vertical, true, Pivot::Right, {0.8f, 2, 0}, {0, -1, 0}},
    {"UI_K09/MID_RT", Direction::Horizontal, true, Pivot::Bottom, {0, 0, 0}, {-1, 0, 0}},
    {"UI_K09/MID_RB", Direction::Vertical, false, Pivot::Left, {0, 2, 0}, {0, 1, 0}},
    {"UI_K09/MID_LB", Direction::Horizontal, false, Pivot::Top, {1.6f, 4, 0}, {1, 0, 0}},
};
constexpr struct {
  const char* layer;
  Pivot pivot;
  Vector3 shift;
} BarLayers[] = {
    {"UI_K09/MID_FRAME_T", Pivot::Bottom, {0, 0, 0}},
    {"UI_K09/MID_FRAME_B", Pivot::Top, {1.6f, 2, 0}},
    {"UI_K09/MID_FRAME_R", Pivot::Left, {0, 2, 0}},
    {"UI_K09/MID_FRAME_L", Pivot::Right, {0, 3, 0}},
};

Ref<SpriteWidget> SpriteOf(const Ref<engine::SceneObject>& object) {
  return object->GetComponent<SpriteWidget>();
}

}  // namespace

void VictoryBanner::Build(const PsdUIBuilder::Widgets& widgets, Thing screen) {
  auto find = [&widgets](const char* name) { return widgets.Item(name)->Object(); };
  _colorLayer = UIColorLayer::Create(Clear);
  _colorLayer->Object()->SetParent(screen);
  _colorLayer->panelInFrontOfMe = screen->GetComponent<engine::Panel>();

  _victoryGo = find("VICTORY");
  _victoryWord1 = find("UI_K09/VICTORY_WORD1");
  _victoryWord2 = find("UI_K09/VICTORY_WORD2");
  _victorySmall = find("UI_K09/VICTORY_SMALL");
  _victoryFront = find("UI_K09/VICTORY_FRONT");
  _victoryFrame = find("UI_K09/VICTORY_FRAME");
  _victoryWord1Clone = _victoryWord1->Copy(_victoryGo);
  SpriteOf(_victoryWord1Clone)->SetDepth(SpriteOf(_victoryWord1)->Depth() + 1);

  _midGo = find("MID");
  _midDim = find("UI_K09/MID_DIM");
  _midSmall = find("UI_K09/MID_SMALL");
  _midLittle = find("UI_K09/MID_LITTLE");
  _midBg = find("UI_K09/BG");
  _BuildFrame(widgets);
}

void VictoryBanner::_BuildFrame(const PsdUIBuilder::Widgets& widgets) {
  // One index runs through both tables and both member arrays, so each table needs a row for each
  // of the four places.
  for (size_t side = 0; side < _corners.size(); ++side) {
    Ref<SpriteWidget> bar = widgets.Item(BarLayers[side].layer)->uiSprite;
    bar->SetPivot(BarLayers[side].pivot);
    _bars[side] = bar->Object();
    // The bar is moved for good, so a second Build on the same widgets would add the shift again.
    _bars[side]->SetLocalPosition(_bars[side]->LocalPosition() + BarLayers[side].shift);

    const auto& layer = CornerLayers[side];
    Ref<SpriteWidget> corner = widgets.Item(layer.layer)->uiSprite;
    corner->SetFillDirection(layer.direction);
    corner->SetFillInverted(layer.isInverted);
    corner->SetPivot(layer.pivot);
    // The place is only noted here; Reset moves the corner. One that is 100 high with way {0, -1,
    // 0} starts 100 below its rest; the sideways ones use the height too.
    _corners[side] = {corner, corner->Object()->LocalPosition() + layer.shift,
                      layer.way * static_cast<float>(corner->Height())};
  }
}

void VictoryBanner::Reset() {
  _colorLayer->SetColor(Clear);
  _victoryGo->SetLocalPosition({0, DropHeight, 0});
  for (const Thing& part : {_victoryWord1, _victoryWord2, _victorySmall, _midSmall, _midDim, _midBg})
    SpriteOf(part)->SetAlpha(0);
  _victoryWord1->SetLocalScale({2, 2, 1});
  _victoryWord1Clone->SetActive(false);
  _victoryFrame->SetLocalScale({0, 0, 1});
  _midSmall->SetLocalScale({2, 2, 1});
  _midLittle->SetLocalScale({0, 0, 1});
  SpriteOf(_midLittle)->SetColor(Clear);
  for (const Thing& bar : _bars) {
    bar->SetActive(false);
    bar->SetLocalScale({0, 0, 1});
  }
  for (const auto& [sprite, rest, way] : _corners) {
    sprite->Object()->SetLocalPosition(rest + way);
    // A corner that travels along y starts with no width and 1.5 of its height, one that travels
    // along x the other way round.
    sprite->Object()->SetLocalScale(way.x == 0 ? Vector3{0, 1.5f, 1} : Vector3{1.5f, 0, 1});
    sprite->SetFillAmount(0);
    sprite->SetColor({0.2f, 0.2f, 0.2f, 1});
  }
}

void VictoryBanner::StandAlone(bool isWon) {
  _midGo->SetActive(false);
  _midBg->SetActive(false);
  // Kept from then on, as Reset doesn't touch it: the drop goes from 400 to -330 instead of to 0.
  _bannerY = MiddleOfScreen;
  if (isWon) return;
  _victorySmall->SetActive(false);
  SpriteOf(_victoryFrame)->SetSprite("DEFEAT_FRAME");
  SpriteOf(_victoryFront)->SetSprite("DEFEAT_FRONT");
  SpriteOf(_victoryWord1)->SetSprite("DEFEAT_WORD1");
  // The clone was copied in Build and has a sprite of its own, so it needs the change as well.
  SpriteOf(_victoryWord1Clone)->SetSprite("DEFEAT_WORD1");
  SpriteOf(_victoryWord2)->SetSprite("DEFEAT_WORD2");
}

engine::Routine VictoryBanner::Play() {
  co_await Seconds(0.1);
  _colorLayer->Fade(Dimmed, 0.3);
  Tween::Scale(_midSmall, FullSize, 0.3)->SetEase(Ease::OutBack);
  Motion::FadeTo(_midSmall, 1, 0.3f);
  Tween::Scale(_midLittle, FullSize, 0.3);
  Tween::To(SpriteOf(_midLittle), &SpriteWidget::GetColor, &SpriteWidget::SetColor, Color{1, 1, 1, 1}, 0.7);
  co_await Seconds(0.1);

  for (const Corner& corner : _corners) _DrawIn(corner);
  Tween::MoveY(_victoryGo, _bannerY, 0.15);
  co_await Seconds(0.15);

  Tween::Scale(_victoryFrame, FullSize, 0.5)->SetEase(Ease::OutBack);
  Motion::FadeTo(_victorySmall, 1, 0.3f);
  co_await Seconds(0.1);

  Motion::FadeTo(_midDim, 1, 0.3f);
  for (const Thing& bar : _bars) {
    bar->SetActive(true);
    Tween::Scale(bar, FullSize, 0.5)->SetEase(Ease::OutBack);
  }
  co_await Seconds(0.3);

  Motion::FadeTo(_midBg, 1, 0.3f);
  Motion::FadeTo(_victoryWord1, 1, 0.3f);
  Tween::Scale(_victoryWord1, FullSize, 0.3);
  co_await Seconds(0.3);

  // The word takes 0.3 seconds to shrink to full size, as long as the wait above, so the clone
  // flashes over a word at rest.
  _victoryWord1Clone->SetActive(true);
  Motion::Fade(_victoryWord1Clone, 1, 0, 0.6f);
  Tween::Scale(_victoryWord1Clone, {1.5f, 1.5f, 1}, 0.6);
  Motion::Fade(_victoryWord2, 0, 1, 0.3f, 0.1f);
}

void VictoryBanner::_DrawIn(const Corner& corner) {
  Tween::Scale(corner.sprite->Object(), FullSize, 0.3);
  Tween::Move(corner.sprite->Object(), corner.rest, 0.3);
  Tween::To(corner.sprite, &SpriteWidget::FillAmount, &SpriteWidget::SetFillAmount, 1, 0.3);
  // Delay and length add up to 0.3 seconds, so the corner turns white as its other tweens end.
  Tween::Between(Color{0.5f, 0.5f, 0.5f, 1}, Color{1, 1, 1, 1}, 0.2,
                 {corner.sprite.Get(), &SpriteWidget::SetColor})
      ->SetDelay(0.1);
}

void VictoryBanner::Undim(double seconds) {
  _colorLayer->Fade(Clear, seconds);
}
