/*
 * Makes up one book of the carousel and answers taps on it. Build gathers the parts from the
 * layout once, and SetUp fills them with a story or with the suspended run. UpdateItem derives
 * depth, size, light and the panel's alpha from the distance to the middle alone, so it has to run
 * whenever the books move. A tap on the centred book leads to the preparation of a run, or to the
 * reason why none can start.
 */
#include "screens/growth/stories/StoryItem.h"

#include <algorithm>
#include <cmath>

#include "app/GameControl.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "screens/growth/stories/StoryCover.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"

using Common::Locale;
using engine::Ref;
using Growth::GrowthController;
using Growth::GrowthInfoController;
using Shortcut = CV::ShortcutExtensions;
using StoryItem = BredStoryView::StoryItem;

DESCRIBE_AS(StoryItem, "BredStoryView::StoryItem", engine::Component, {"mainView", &StoryItem::mainView},
            {"ticketLbL", &StoryItem::ticketLbL}, {"diffLbl", &StoryItem::diffLbl},
            {"chapterLbl", &StoryItem::chapterLbl}, {"img", &StoryItem::img}, {"title", &StoryItem::title},
            {"baseSpr", &StoryItem::baseSpr}, {"schoolLock", &StoryItem::schoolLock},
            {"infoPanel", &StoryItem::infoPanel}, {"infoPanel2", &StoryItem::infoPanel2},
            {"infoPanelWidget", &StoryItem::infoPanelWidget}, {"bonusBtn", &StoryItem::bonusBtn},
            {"normalAtlas", &StoryItem::normalAtlas}, {"movingAtlas", &StoryItem::movingAtlas},
            {"sizeRatio", &StoryItem::sizeRatio}, {"origin", &StoryItem::origin})

namespace {

// In world units from the screen's middle.
constexpr float CentredWithin = 0.1f, InfoWithin = 0.2f, FrontWithin = 0.25f, MiddleWithin = 0.75f;
// Of the frames; picture, title and lock follow.
constexpr int FrontDepth = -1, MiddleDepth = -5, BackDepth = -9;
constexpr int InfoDepth = 10;
constexpr engine::Vector3 CoverShift{0, -45, 0};

bool IsLocked(int32_t storyId) {
  return TutorialController::GetInstance()->IsGrowthStoryLocked(storyId);
}

}  // namespace

void StoryItem::Build(Ref<BredStoryView> view, const ScreenLayout& layout, engine::Vector3 middle,
                      float sizeAside) {
  auto part = [&layout](const std::string& name) { return layout["GROWTH_SCHOOL_COMMON_" + name]; };
  mainView = view;
  sizeRatio = sizeAside;
  origin = middle;
  Object()->AddComponent<engine::Widget>();
  // Moving the children back by the middle puts that point at the object's own origin, around
  // which it scales. With the middle at x = 320, a child at 330 ends up at 10.
  for (int i = 0; i < Object()->ChildCount(); ++i)
    Object()->Child(i)->SetLocalPosition(Object()->Child(i)->LocalPosition() - middle);
  for (const auto& area : Object()->GetComponentsBelow<engine::TouchArea>(true))
    area->SetShape(engine::TouchArea::Shape::Box);
  // UpdateItem gives the book's own sprites depths of up to 2, so the layout's widgets are raised
  // by 10. The frame is raised as well, but UpdateItem sets its depth anew.
  for (const auto& widget : Object()->GetComponentsBelow<engine::Widget>(true))
    widget->SetDepth(widget->Depth() + InfoDepth);

  ticketLbL = part("NORMALINFO_COST")->uiLabel;
  diffLbl = part("NORMALINFO_DIFF")->uiLabel;
  chapterLbl = part("PAUSEINFO_CHAPTER")->uiLabel;
  infoPanel = part("NORMALINFO")->Object();
  infoPanelWidget = infoPanel->AddComponent<engine::Widget>();
  infoPanel2 = part("PAUSEINFO")->Object();
  bonusBtn = part("NORMALINFO_BTNR_BONUS")->uiButton;
  bonusBtn->onClick.Add(engine::Action<>(this, &StoryItem::BonusOnClick));
  baseSpr = part("BTNR_BASE")->uiSprite;
  part("BTNR_BASE")->uiButton->onClick.Add(engine::Action<>(this, &StoryItem::OnClick));
  // These buttons make no sound by themselves. The handlers play it, so a tap on a side book,
  // which does nothing, stays silent.
  for (const char* button : {"BTNR_BASE", "PAUSEINFO_BTNR_CONTINUE", "PAUSEINFO_BTNR_GIVEUP"})
    Shortcut::SetOnClickSFX(part(button)->Object(), SfxId::None);
  // Needs baseSpr, and has to come before the sprites below, which are created with normalAtlas.
  _MakeMovingAtlas();

  for (auto [sprite, name] : {std::pair(&img, "IMG_STORY"), {&title, "NAME"}}) {
    *sprite = Shortcut::CreateSprite(Object(), normalAtlas, "CLEAR", {});
    (*sprite)->Object()->SetName(name);
  }
  schoolLock = Shortcut::CreateSprite(
      Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_Y01"), "lock", {});
}

// Rings of light run over the frame, from its middle.
void StoryItem::_MakeMovingAtlas() {
  normalAtlas = baseSpr->GetAtlas();
  movingAtlas = Shortcut::CloneAtlas(normalAtlas, "Custom/Sprite/MovingShaderRound");
  // The shader gets the middle of the frame's own part of the atlas: x = 0.25 with a width of 0.5
  // gives 0.5. The values go to the cloned material, so the resting frame keeps its look.
  const engine::Rect uv = baseSpr->GetSprite()->uv;
  for (const auto& [name, value] : {std::pair("_freq", 2.f),
                                    {"_wavelength", 2.f},
                                    {"_different1", 0.97f},
                                    {"_different2", 30.f},
                                    {"_centerX", uv.x + uv.width / 2},
                                    {"_centerY", uv.y + uv.height / 2}})
    movingAtlas->material->SetFloat(name, value);
}

// ---- What it shows

void StoryItem::SetUp(Story story) {
  _info = std::move(story);
  const auto run = mainView->isProgressExist ? GrowthController::GetInstance()->GetProgress() : nullptr;
  // Without a run the story must not be null. With one, the id comes from the run and the story
  // goes unused.
  const int32_t storyId = run ? run->currentStoryId : _info->storyId;
  _ChangeStoryIcon(storyId);
  // A locked story shows neither panel, so its cost stays hidden too.
  infoPanel->SetActive(!run && !IsLocked(storyId));
  infoPanel2->SetActive(run != nullptr);
  bonusBtn->Object()->SetActive(
      GrowthInfoController::GetInstance()->IsEventBonusDatailExistsForStory(storyId));
  UpdateTimer();
  if (run)
    chapterLbl->SetText(Locale::Get("UI_C17_4", "@NUM", run->GetDisplayCurrentChapter()) + "\n" +
                        std::to_string(run->GetDisplayCurrentRound()) + "/" +
                        std::to_string(run->GetDisplayMaxRound()) + Locale::Get("UI_C18_1"));
}

void StoryItem::_ChangeStoryIcon(int32_t storyId) {
  const StoryCover cover{img, title};
  // The places are in the layout's coordinates, while the children count from origin since Build.
  // A place at y = 100 with an origin at y = 20 becomes 100 - 45 - 20 = 35.
  cover.Show(storyId, mainView->GetSchoolUIInfo(), "", CoverShift - origin);
  schoolLock->Object()->SetActive(IsLocked(storyId));
  // Grey has to follow Show, which sets the plain atlas.
  if (IsLocked(storyId)) cover.TurnGrey();
}

void StoryItem::UpdateTimer() {
  if (!_info) return;
  ticketLbL->SetText("x " + std::to_string(_info->ticket()));
  diffLbl->SetText(Locale::Get("GROWTHSTORY_" + std::to_string(_info->storyId) + "_DIFFICULTY"));
}

float StoryItem::_Distance() const {
  // The strip's and the book's own offsets are added, then measured in halves of the camera's
  // height.
  return std::abs(Object()->Parent()->LocalPosition().x + Object()->LocalPosition().x) /
         (SymbolicConstant::WidaCamHeight / 2);
}

void StoryItem::UpdateItem() {
  if (!Object()->Active()) return;
  const float distance = _Distance();
  int depth = distance < FrontWithin ? FrontDepth : distance < MiddleWithin ? MiddleDepth : BackDepth;
  // The frame, picture, title and lock take four depths in a row: -1 to 2 in front, -5 to -2 in
  // the middle and -9 to -6 at the back. The bands don't touch, so no part of a farther book
  // covers a nearer one.
  for (const auto& sprite : {baseSpr, img, title, schoolLock}) sprite->SetDepth(depth++);
  baseSpr->SetAtlas(distance < FrontWithin ? movingAtlas : normalAtlas);

  // The size falls evenly and reaches sizeRatio at a distance of 0.5. With 0.75 that is 1 in the
  // middle, 0.75 at 0.5 and 0.5 at 1. The limit at 0 keeps a far book from turning over.
  const float scale = std::max(0.f, 1 - 2 * distance * (1 - sizeRatio));
  Object()->SetLocalScale({scale, scale, 1});
  const float light = std::abs(1 - distance);
  for (const auto& sprite : {img, title}) sprite->SetColor({light, light, light, 1});
  // The panel is half faded at 0.1 and gone from 0.2 on, before the book leaves the front at 0.25.
  infoPanelWidget->SetAlpha(std::max(1 - distance / InfoWithin, 0.f));
}

void StoryItem::ClearFades() {
  Object()->GetComponent<engine::Widget>()->SetAlpha(1);
  baseSpr->SetAlpha(1);
}

// ---- Taps

void StoryItem::Press() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  // The frame stays calm until UpdateItem next runs, which gives a front book its moving atlas
  // again.
  baseSpr->SetAtlas(normalAtlas);
}

void StoryItem::OnClick() {
  using Error = Game::Client::ErrorCode;
  // The run's book has no story, so a tap on it ends here, and only its own buttons act. A side
  // book, or one still more than 0.1 away, ignores the tap too.
  if (!_info || _Distance() >= CentredWithin) return;
  if (IsLocked(_info->storyId)) return TutorialController::GetInstance()->PushLockedPopup();
  Press();
  std::shared_ptr<Common::Message> refusal;
  // The refusal is read only when the start was denied. A lack of tickets and a full inventory
  // have flows of their own, and other codes show their message.
  if (GrowthController::GetInstance()->CanStartGrowtHero(&refusal, _info->storyId))
    return CV::GameStateController::GetInstance()->RunState(IGameState::State::GrowthPreparationState,
                                                            {{"StoryId", _info->storyId}});
  if (refusal->code == Error::LACK_TICKET)
    GameControl::GetInstance()->DoNotEnoughTicketAndPurchaseFlow();
  else if (refusal->code == Error::INVENTORY_FULL)
    GameControl::GetInstance()->HeroInventoryIsFullFlow();
  else
    DialogController::Show("LABEL_TITLE_ERR", refusal->message);
  // Handed back last, since the branches above still read its code and text.
  Common::Message::Return(std::move(refusal));
}

void StoryItem::BonusOnClick() {
  DialogController::Show("UI_C01_13",
                         GrowthInfoController::GetInstance()->GetEventBonusDetailForStory(_info->storyId),
                         DialogFontSize);
}
