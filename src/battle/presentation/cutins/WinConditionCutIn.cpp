/*
 * Shows how a battle is won on a banner and takes it away again. `Init` hangs the text below the
 * banner's root and leaves it inactive, so it has to come before `Display`, which starts the
 * routine `_Show`. That plays the entry, waits for the time or a tap, plays the exit and calls the
 * end action. Both moves go through `_Play`, whose three curves reach `_UpdateAlpha` together.
 */
#include "battle/presentation/cutins/WinConditionCutIn.h"

#include "app/sound/SoundManager.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/input/InputHandler.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/presentation/texts/GP3DText.h"
#include "engine/scene/Time.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexObj.h"

namespace GP {

WinConditionText::WinConditionText(Game::BattleChallengeType type, const std::string& contentTextString)
    : contentText(std::make_unique<GP3DText>()) {
  constexpr float Z = ZLayer2D::waveCutin - 1;
  const GPUIBuilder& layout = GpUiHandler::uiBuilderWave();
  bool isSurvival = type == Game::BattleChallengeType::SURVIVAL;
  titleTO = layout.CreateTex("WINCONDITION_TITLE", isSurvival ? Tex::Cutin::SURVIVE : Tex::Cutin::KILL, Z);
  // The title is the root of the pair: the line of text is hung below it, and `myT` hands it out.
  myT()->SetParent(GPObjs::myT());

  auto place = layout.GetInfo("WINCONDITION_CONTENT");
  contentText->Init(0.15f, engine::Color::FromBytes(45, 75, 120));
  contentText->SetText(contentTextString);
  contentText->SetTextAnchor(4);
  contentText->myT->SetLocalScale({0.05f, 0.05f, 0.05f});
  contentText->myT->SetPosition({place->x, place->y, Z});
  contentText->myT->SetParent(myT());
}

// It stands here because the header only declares `GP3DText`, and `unique_ptr` needs the whole
// type to delete it.
WinConditionText::~WinConditionText() = default;

engine::Ref<engine::SceneObject> WinConditionText::myT() const {
  return titleTO->myT();
}

void WinConditionText::SetAlpha(float alpha) {
  titleTO->SetAlpha(alpha);
  contentText->SetAlpha(alpha);
}

void WinConditionCutIn::Init(std::unique_ptr<WinConditionText> content) {
  myT = engine::SceneObject::Create("WinConditionCutIn", GPObjs::myT());
  _frame.Build(myT);
  _content = std::move(content);
  _content->myT()->SetParent(myT);
  myT->SetActive(false);
}

void WinConditionCutIn::Display(engine::Action<> endAction, float autoEndTime) {
  myT->SetActive(true);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2019);
  engine::Routine::Start(this, _Show(std::move(endAction), autoEndTime));
}

engine::Routine WinConditionCutIn::_Show(engine::Action<> endAction, float autoEndTime) {
  constexpr float Out = BannerFrame::Out;
  // The banner slides in between 0.1 and 0.28, and the text is full at 0.5. Taps aren't looked at
  // until this has ended.
  co_await _Play({{0, Out}, {0.1f, Out}, {0.28f, 0}, {1.82f, 0}}, {{0, 0}, {0.2f, 0}, {0.6f, 1}, {1, 0}},
                 {{0, 0}, {0.3f, 0}, {0.5f, 1}});
  // Taken after the entry, so `autoEndTime` counts only the time at rest.
  double endTime = engine::Time::Now() + static_cast<double>(autoEndTime);
  co_await engine::Until(
      [endTime] { return engine::Time::Now() >= endTime || InputHandler::GetMouseButton(); });
  co_await _Play({{0, 0}, {0.18f, Out}}, {{0, 0}, {1, 0}}, {{0, 1}, {0.2f, 0}});
  // The root may have gone during the waits. The end action comes last because no member may be
  // touched once it has deleted this.
  if (myT) myT->SetActive(false);
  endAction();
}

engine::Wait WinConditionCutIn::_Play(Ani::KeyFrames slide, Ani::KeyFrames glow, Ani::KeyFrames show) {
  auto anim = std::make_shared<CurveAniMulti>();
  anim->Init({this, &WinConditionCutIn::_UpdateAlpha}, {std::move(slide), std::move(glow), std::move(show)})
      ->Play();
  // The captured pointer keeps the animation alive for as long as the wait asks about it.
  return engine::Until([anim] { return !anim->isPlaying(); });
}

void WinConditionCutIn::_UpdateAlpha(const std::vector<float>& values) {
  if (!myT) return;
  _frame.Show(values[0], values[1], values[2]);
  _content->SetAlpha(values[2]);
}

}  // namespace GP
