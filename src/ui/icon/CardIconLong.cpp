/*
 * Shows one card of a team as a tall portrait with element, level and rank, or an empty place
 * instead. `SetupTutor` and `SetupHero` remember the card and set the texts, then `SetupCardInfo`
 * gets the portrait from `CardIconLongManager`. The portrait's depth depends on both the icon's
 * depth and the atlas, and each is kept in a field, so `SetDepth` and a setup may come in either
 * order.
 */
#include "ui/icon/CardIconLong.h"

#include "app/sound/SoundManager.h"
#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "foundation/system/Debug.h"
#include "screens/cards/detail/TutorCardView.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIcon.h"
#include "ui/icon/CardIconLongManager.h"

DESCRIBE(CardIconLong, engine::Component)

namespace {
constexpr int32_t FallbackImage = 1;
}

void CardIconLong::_FindParts() {
  _monsterGroup = Object()->Find("BASE");
  _labelGroup = Object()->Find("LABEL");
  _bg = _Part("BASE/Bg");
  _frame = _Part("BASE/Frame");
  _element = _Part("BASE/Element");
  _level = _Part<engine::Label>("LABEL/Level");
  _rank = _Part("LABEL/Rank");
  _emptySprite = _Part("EMPTY");
  _FindButton(_frame, engine::Action<>(this, &CardIconLong::_OnLongPress));
  // Comes last, since it uses the parts and the button found above.
  Reset();
}

void CardIconLong::Reset() {
  Object()->SetLocalScale({1, 1, 1});
  // Must be cleared before `SetDepth`, which adds it to the portrait's depth.
  _monsterDepth = 0;
  SetDepth(0);
  ShowLevel(true);
  ShowPlus(true);
  ShowStatus(ShowType::Colored);
  // Listeners of the screen that had the icon before must not fire for the next one.
  _button->onClick.Clear();
  ButtonEnabled();
}

void CardIconLong::CleanUp() {
  // An icon waiting in the pool shouldn't keep a card alive.
  _cardCache = nullptr;
  cardIconDelegate = {};
}

void CardIconLong::SetupTutor(const std::shared_ptr<Tutor>& tutor) {
  _cardCache = tutor;
  SetLevel(CardIcon::LevelText(*tutor));
  ShowLevel(true);
  SetRank(tutor->rare());
  ShowRank(true);
  SetupCardInfo(tutor);
}

void CardIconLong::SetupHero(const std::shared_ptr<Hero>& hero) {
  _cardCache = hero;
  ShowLevel(false);
  ShowRank(false);
  SetupCardInfo(hero);
}

// Doesn't remember the card, so this alone gives a long press nothing new to open. If even the
// fallback portrait is missing, the former one stays.
void CardIconLong::SetupCardInfo(const std::shared_ptr<Card>& cardInfo) {
  if (!cardInfo) return;
  auto manager = CardIconLongManager::GetInstance();
  FoundPortrait portrait = manager->GetUIAtlasWithImageId(cardInfo->imageId());
  if (!portrait.atlas) portrait = manager->GetUIAtlasWithImageId(FallbackImage);
  if (portrait.atlas) {
    _bg->Show(std::move(portrait.atlas), std::move(portrait.spriteName));
    _monsterDepth = portrait.atlasIndex;
    // Portraits from one atlas share a depth: an icon at 100 with atlas 3 puts its portrait at
    // 104.
    _bg->SetDepth(_tmpDepth + _monsterDepth + 1);
  }
  Game::Element element = cardInfo->mainElement();
  _element->SetSprite(
      element == Game::Element::None ? "" : "ELEMENT_" + std::to_string(static_cast<int>(element)));
}

void CardIconLong::SetRank(Game::Rare rare) {
  _SetAtOwnSize(_rank, CardIcon::RankSprite(rare));
}

void CardIconLong::ShowStatus(ShowType type) {
  // Values outside this enum change nothing, such as a 2, which is `Colored` only in
  // `CardIcon::ShowType`.
  if (type != ShowType::None && type != ShowType::Colored) return;
  bool isEmpty = type == ShowType::None;
  if (isEmpty) _cardCache = nullptr;
  _monsterGroup->SetActive(!isEmpty);
  _labelGroup->SetActive(!isEmpty);
  _Show(_emptySprite, isEmpty);
}

void CardIconLong::SetButtonOnEmpty(bool enable) {
  // `ShowStatus` hides `_monsterGroup` on an empty place, so the frame must leave that group to
  // stay visible and touchable.
  _frame->Object()->SetParent(enable ? Object() : _monsterGroup, engine::SceneObject::Keep::Local);
}

void CardIconLong::ShowPlus(bool show) {
  _emptySprite->SetSprite(show ? "LONG_EMPTY" : "LONG_FREE");
}

void CardIconLong::SetDepth(int depth) {
  _tmpDepth = depth;
  _emptySprite->SetDepth(depth);
  _bg->SetDepth(depth + _monsterDepth + 1);
  // With seven atlases, an icon at depth 0 has portraits at 1 to 7, the frame at 9, the element at
  // 10, the rank at 11 and the level at 12. The frame thus covers a portrait from whichever atlas.
  int abovePortraits = depth + CardIconLongManager::AtlasCount + 2;
  _frame->SetDepth(abovePortraits);
  _element->SetDepth(abovePortraits + 1);
  _rank->SetDepth(abovePortraits + 2);
  _level->SetDepth(abovePortraits + 3);
}

void CardIconLong::_OnLongPress() {
  // A component that isn't an `ICardIconLongDelegate` gives null here, and the icon opens the
  // details itself.
  if (auto* delegate =
          cardIconDelegate ? dynamic_cast<ICardIconLongDelegate*>(cardIconDelegate.Get()) : nullptr)
    delegate->OnCardIconLongPressed(this);
  else
    OpenCardView(true, true);
}

void CardIconLong::OpenCardView(bool showTab, bool showLock) {
  Debug::Log("CardIcon::OpenCardView ");
  if (!_cardCache) return UIEventTriggerExtra::LeaveClick(buttonExtra());
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  if (auto tutor = std::dynamic_pointer_cast<Tutor>(_cardCache))
    TutorCardView::OpenCardView(tutor, {{"ShowTab", showTab}, {"ShowLock", showLock}}, {}, true);
}
