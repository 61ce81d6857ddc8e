/*
 * Shows a tutor or a hero as a small icon with portrait, frame, marks and texts, and makes it
 * ready for reuse in a pool. The `Setup` methods fill in the marks and then reach `_SetupIcon`,
 * which picks the portrait and the frame. `_isTutor` tells which of the two caches counts and
 * which frame is drawn, so it is set before that. `_isGrey` chooses both the atlases and the
 * depths, which have to change together. The texts may be lent to another panel for a time, and
 * `CleanUp` fetches them back.
 */
#include "ui/icon/CardIcon.h"

#include "app/sound/SoundManager.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "engine/objects/EnumNames.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "frontend2/cards/CharactorView.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIconManager.h"

using engine::Color;
using engine::Ref;
using engine::SceneObject;
using State = engine::Button::State;

DESCRIBE(CardIcon, engine::Component)

namespace {

// Above the icon's own depth. The pictures of a grey icon lie above all that is coloured.
namespace Depth {
// A grey frame comes to 20 + 10 and a grey element to 20 + 11, so the grey rank at 32 lies right
// above them.
constexpr int Placeholder = 9, Frame = 10, Element = 11, Favourite = 11, New = 12, Badge = 16, Status = 17,
              Level = 19, Grey = 20, GreyRank = 32;
}

constexpr const char* TutorFrame = "TUTOR_FRAME";
// The number of a `FavouriteIcon` is the index here, so the order must follow that enum.
constexpr std::array FavouriteSprites{"", "STAR", "STICK", "CROSS", "SHIELD", "SWORD"};

// A level above the maximum that the card had at first has a colour, and the highest of all another one.
std::string LevelPart(const char* prefix, int32_t level, int32_t baseMaximum, int32_t fullMaximum) {
  std::string text = prefix + std::to_string(level);
  // With a first maximum of 50 and a highest one of 70, level 50 stays plain, 60 gets the half
  // colour and 70 the full one. A card that can't go beyond its first maximum has no colours.
  if (baseMaximum >= fullMaximum || level <= baseMaximum) return text;
  std::string color =
      level == fullMaximum ? CardIconManager::maxLevelFullColor : CardIconManager::maxLevelHalfColor;
  return "[" + color + "]" + text + "[-]";
}

}  // namespace

// Both halves are coloured separately: level 45 of 70, with a first maximum of 50 and a highest
// one of 70, gives a plain "Lv.45" and a coloured "/70".
std::string CardIcon::LevelText(const Tutor& tutor) {
  return LevelPart("Lv.", tutor.level(), tutor.maxLevelBase(), tutor.fullMaxLevel()) +
         LevelPart("/", tutor.maxLevel(), tutor.maxLevelBase(), tutor.fullMaxLevel());
}

// --- In and out of the pool ---

void CardIcon::_FindParts() {
  _icon = _Part("BASE/Monster");
  _elementFrame = _Part("BASE/Frame");
  _element = _Part("BASE/Element");
  _rank = _Part("BASE/Rank");
  _tier = _Part("BASE/Tier");
  _tierBot = _Part("BASE/Tier/TierBot");
  _labelGroup = Object()->Find("LABEL");
  _level = _Part<engine::Label>("LABEL/Level");
  _eventBonus = _Part<engine::Label>("LABEL/EventBonus");
  _label = _Part<engine::Label>("LABEL/InUse");
  _new = _Part("LABEL/New");
  _favourite = _Part("LABEL/Favourite");
  _FindButton(_icon, engine::Action<>(this, &CardIcon::_OnLongPress));
  // Kept because `SetColor` overwrites the pressed colour with white; `Reset` puts this one back.
  _pressedTint = _button->ColorOf(State::Pressed);
  // `ReturnUILabelPanel` restores these places by index, so both loops depend on the same order of
  // `_Texts()`.
  for (size_t i = 0; const Label& text : _Texts()) _textPlaces[i++] = text->Object()->LocalPosition();
  _icon->SetSprite(DEFAULT_BG_NAME);
  Reset();
}

void CardIcon::Reset() {
  Object()->SetLocalScale({1, 1, 1});
  // Comes before `SetDepth`, which adds the grey depths for as long as `_isGrey` is set.
  ShowStatus(ShowType::Colored);
  SetDepth(0);
  ShowNew(false);
  ShowLabel(LabelType::None);
  ShowFavourite(false);
  ShowLevel(true);
  SwitchTextAnimation(1, 0, 0, 0);

  _isReadOnly = false;
  _button->onClick.Clear();
  _button->SetColor(State::Pressed, _pressedTint);
  _icon->Object()->GetComponent<engine::TouchArea>()->SetEnabled(true);
  ButtonEnabled();
}

// Lets go of the cards and the delegate, so that an icon waiting in the pool keeps none of them
// alive or gets in touch with them. The texts come home here, as they may still hang under another
// screen's panel.
void CardIcon::CleanUp() {
  cardIconDelegate = {};
  _heroCache = nullptr;
  _tutorCache = nullptr;
  if (Ref<UIEventTriggerExtra> extra = buttonExtra()) extra->onClick.Clear();
  ReturnUILabelPanel();
  SetFillGeometry(true);
}

// --- What it shows. An icon of a screen's own may be set up before it has ever been active. ---

void CardIcon::SetupTutor(std::shared_ptr<Tutor> tutor) {
  Init();
  SetLabel(LevelText(*tutor));
  ShowLevel(true);
  ShowNew(tutor->isNew());
  SetEventBonus(tutor->pvpEventBonus());
  SetRank(tutor->rare());
  ShowRank(true);
  ShowTier(false);
  // Set before `SetupCardInfo`, since the frame and the element depend on it. A hero left in the
  // other cache does no harm, because `GetCard` reads only the cache that this flag names.
  _isTutor = true;
  _tutorCache = std::move(tutor);
  SetupCardInfo(_tutorCache);
}

void CardIcon::SetupHero(std::shared_ptr<Hero> hero, bool dontShowIsNew) {
  Init();
  SetLabel("Lv." + std::to_string(hero->level()));
  ShowLevel(true);
  ShowNew(hero->isNew() && !dontShowIsNew);
  SetEventBonus(hero->pvpEventBonus());
  // The tier is set although it is hidden below, so a later `ShowTier(true)` has the right sprite.
  SetTier(hero->tier());
  ShowRank(false);
  ShowTier(false);
  _isTutor = false;
  _heroCache = std::move(hero);
  SetupCardInfo(_heroCache);
}

void CardIcon::SetupCardInfo(const std::shared_ptr<Card>& cardInfo) {
  Init();
  if (cardInfo)
    _SetupIcon(cardInfo->imageId(), cardInfo->mainElement());
  else
    _SetupIcon(DEFAULT_CARD_ID, Game::Element::Water);
}

void CardIcon::SetupFakeTutor(int32_t monsterId, int32_t level) {
  Init();
  auto info = CardInfoController::GetInstance()->GetCardInfoWithId(monsterId);
  // An id without a record leaves the icon showing what it did before.
  if (!info) return Debug::Log("Monster info cannot find :" + std::to_string(monsterId));
  SetLabel(LevelPart("Lv.", level, info->maxLevel, info->maxLevel + info->extraMaxLevel));
  // Hides the rank and clears the bonus, so the rank can be set and shown only after it.
  _SetupUnowned(true, info->imageId(), info->mainElement());
  SetRank(info->rare());
  ShowRank(true);
}

void CardIcon::SetupFakeTutorSkin(int32_t monsterId, Game::Element e) {
  Init();
  SetLabel("");
  _SetupUnowned(true, monsterId, e);
}

void CardIcon::SetupFakeLittleHero(int32_t monsterId, Game::Element e) {
  Init();
  ShowLevel(false);
  _SetupUnowned(false, monsterId, e);
}

// For a picture without a card behind it: with both caches empty, `GetCard` returns null and a
// long press opens no details.
void CardIcon::_SetupUnowned(bool isTutor, int32_t imageId, Game::Element element) {
  _heroCache = nullptr;
  _tutorCache = nullptr;
  _isTutor = isTutor;
  // A grey icon becomes coloured again, which takes both the depths and the atlases. The
  // portrait's depth of 0 is only for the moment; `_SetupIcon` sets the final one.
  if (std::exchange(_isGrey, false)) {
    _SetLayerDepths(0);
    _UseAtlases();
  }
  ShowNew(false);
  ShowRank(false);
  ShowTier(false);
  SetEventBonus(0);
  _SetupIcon(imageId, element);
}

void CardIcon::SetupGrowthTutor(std::shared_ptr<Tutor> tutor) {
  Init();
  _isTutor = true;
  _tutorCache = std::move(tutor);
  _monsterId = _tutorCache ? _tutorCache->monsterId() : 0;
  SetLabel("");
  ShowNew(false);
  ShowRank(false);
  ShowTier(false);
  SetEventBonus(0);
  ButtonDisable(false);
  SetupCardInfo(_tutorCache);
  // Must follow `SetupCardInfo`, which shows the element of the default card when there is no
  // tutor.
  if (!_tutorCache) _Show(_element, false);
}

void CardIcon::_SetupIcon(int32_t imageId, Game::Element element) {
  Ref<CardIconManager> manager = CardIconManager::GetInstance();
  FoundPortrait portrait = manager->GetUIAtlasWithImageId(imageId, _isGrey, element);
  // Without a portrait, the plain background from atlas 0 takes its place.
  if (!portrait.atlas) portrait = {manager->GetUIAltas(0, _isGrey), 0, DEFAULT_BG_NAME};
  // This number has two uses: it is the portrait's depth within the icon, and `_UseAtlases` finds
  // the portrait's atlas by it when the icon turns grey or back.
  _monsterDepth = portrait.atlasIndex;
  _icon->Show(std::move(portrait.atlas), std::move(portrait.spriteName));
  // For an icon at depth 100 with a portrait from atlas 3, this is 103 in colour and 123 in grey.
  _icon->SetDepth(_tmpDepth + _monsterDepth + (_isGrey ? Depth::Grey : 0));

  // A card whose master record is unknown has no element.
  bool hasElement = element >= Game::Element::Water && element <= Game::Element::Heart;
  std::string number = std::to_string(static_cast<int>(element));
  _elementFrame->SetSprite(_isTutor || !hasElement ? TutorFrame : "HERO_FRAME_" + number);
  if (_isTutor && hasElement) _element->SetSprite("TUTOR_ELEMENT_" + number);
  _Show(_element, _isTutor && hasElement);
  // Takes away a tint that the icon's previous card may have had.
  SetAllColor(Color::White);
}

void CardIcon::ShowStatus(ShowType type) {
  bool wasGrey = std::exchange(_isGrey, type == ShowType::Grey);
  // The depths change only when grey is involved, before or now; otherwise they can stay.
  if (wasGrey || _isGrey) _SetLayerDepths(0);
  _UseAtlases();
  _Show(_icon, type != ShowType::None);
  // The texts and marks in this group are seen only on a coloured icon.
  _labelGroup->SetActive(type == ShowType::Colored);
  if (type != ShowType::None) return;

  // From here on the slot is empty: no card, a neutral frame and no badges, so `GetCard` returns
  // null.
  _heroCache = nullptr;
  _tutorCache = nullptr;
  _elementFrame->SetSprite(TutorFrame);
  for (const Sprite& badge : {_rank, _tier, _element}) _Show(badge, false);
  SetAllColor(Color::White);
}

void CardIcon::_UseAtlases() {
  Ref<CardIconManager> manager = CardIconManager::GetInstance();
  for (const Sprite& sprite : {_elementFrame, _element, _rank})
    sprite->SetAtlas(manager->GetUIAltas(0, _isGrey));
  _icon->SetAtlas(manager->GetUIAltas(_monsterDepth, _isGrey));
}

std::shared_ptr<Card> CardIcon::GetCard() const {
  if (_isTutor) return _tutorCache;
  return _heroCache;
}

// --- Marks and texts ---

void CardIcon::SetRank(Game::Rare rare) {
  _SetAtOwnSize(_rank, RankSprite(rare));
}

void CardIcon::SetTier(Game::Tier tier) {
  _SetAtOwnSize(_tier, "TIER_" + EnumName(tier));
}

std::string CardIcon::RankSprite(Game::Rare rare) {
  using enum Game::Rare;
  // Other rarities give an empty name. The sprites must be named after the enum's values.
  return rare == N || rare == R || rare == SR || rare == UR ? "RANK_" + EnumName(rare) : "";
}

void CardIcon::ShowLabel(LabelType type) {
  if (type == LabelType::None) _Show(_label, false);
  // A type outside this range has no text of its own, so the label's key stays as it is.
  if (type < LabelType::InUse || type > LabelType::Leaving) return;
  _label->Object()->GetComponent<engine::LocalizedText>()->SetKey("CARD_ICON_" +
                                                                  std::to_string(static_cast<int>(type)));
  _Show(_label, true);
}

void CardIcon::SetEventBonus(float eventBonus) {
  // The text is emptied and not just hidden, because `SwitchTextAnimation` takes an empty text to
  // mean that there is no bonus.
  _eventBonus->SetText(eventBonus > 0 ? "+" + FloatText(eventBonus) + "%" : "");
  _Show(_eventBonus, eventBonus > 0);
}

void CardIcon::ShowFavourite(bool show) {
  _Show(_favourite, show);
  if (show) _SetAtOwnSize(_favourite, "FAVOURITE");
}

void CardIcon::ShowFavouriteIcon(Game::FavouriteIcon icon) {
  _Show(_favourite, icon != Game::FavouriteIcon::none);
  auto index = static_cast<size_t>(icon);
  // A number beyond the table gives an empty name instead of reading past its end.
  _SetAtOwnSize(_favourite, index < FavouriteSprites.size() ? FavouriteSprites[index] : "");
  _favourite->FillNow();
}

// --- Touch ---

void CardIcon::_OnLongPress() {
  // A delegate that doesn't implement the interface counts as none, and the icon then opens the
  // details itself.
  if (auto* delegate = cardIconDelegate ? dynamic_cast<ICardIconDelegate*>(cardIconDelegate.Get()) : nullptr)
    delegate->OnCardIconLongPressed(this);
  else
    OpenCardView(true, true);
}

void CardIcon::OpenCardView(bool /*showTab*/, bool /*showLock*/) {
  std::shared_ptr<Card> card = GetCard();
  if (!card) return UIEventTriggerExtra::LeaveClick(buttonExtra());
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  bool isFriend = _isReadOnly || card->isHelper() || card->id() == 0;  // the player's own have a number
  Ref<CharactorView> details = CardCanvasView::Open<CharactorView>();
  if (_isTutor)
    details->TutorSeting(_tutorCache, isFriend);
  else
    details->HeroSeting(_heroCache, isFriend);
}

void CardIcon::LetTouchesThrough() {
  _icon->Object()->GetComponent<engine::TouchArea>()->SetEnabled(false);
}

// --- Look ---

void CardIcon::SetDepth(int depth) {
  _tmpDepth = depth;
  // A coloured portrait from atlas 0 would lie at the very bottom, so it gets 9, right below the
  // frame: at a depth of 100, the two are at 109 and 110.
  _SetLayerDepths(_monsterDepth == 0 && !_isGrey ? Depth::Placeholder : _monsterDepth);
  _favourite->SetDepth(depth + Depth::Favourite);
  _new->SetDepth(depth + Depth::New);
  _tier->SetDepth(depth + Depth::Badge);
  _tierBot->SetDepth(depth + Depth::Badge);
  _label->SetDepth(depth + Depth::Status);
  _level->SetDepth(depth + Depth::Level);
  _eventBonus->SetDepth(depth + Depth::Level);
}

// Of what can turn grey.
void CardIcon::_SetLayerDepths(int portrait) {
  int base = _tmpDepth + (_isGrey ? Depth::Grey : 0);
  _icon->SetDepth(base + portrait);
  _elementFrame->SetDepth(base + Depth::Frame);
  _element->SetDepth(base + Depth::Element);
  // The rank is counted from the icon's own depth and not from `base`, since `GreyRank` already
  // includes the step up to grey.
  _rank->SetDepth(_tmpDepth + (_isGrey ? Depth::GreyRank : Depth::Badge));
}

// The button's other colours multiply its normal one, so white makes them the same.
void CardIcon::SetColor(Color c) {
  _button->SetColor(State::Pressed, Color::White);
  _Tint(c);
}

// Unlike `SetColor`, this leaves the pressed colour alone and also tints the marks and two of the
// texts. The level text keeps its colour.
void CardIcon::SetAllColor(Color c, bool /*instantUpdateColor*/) {
  _Tint(c);
  for (const Sprite& mark : {_new, _favourite}) mark->SetColor(c);
  for (const Label& text : {_label, _eventBonus}) text->SetColor(c);
}

void CardIcon::_Tint(Color c) {
  // A disabled button shows its disabled colour, which would alter the tint; white lets the tint
  // through unchanged.
  if (!_button->Enabled()) _button->SetColor(State::Disabled, Color::White);
  _button->SetColor(State::Normal, c);
  // The portrait isn't in this list, as it gets its colour from the button.
  for (const Sprite& sprite : {_elementFrame, _element, _rank, _tier, _tierBot}) sprite->SetColor(c);
}

std::array<CardIcon::Sprite, 8> CardIcon::_Sprites() const {
  return {_icon, _elementFrame, _element, _favourite, _new, _rank, _tier, _tierBot};
}

void CardIcon::SetFillGeometry(bool isActive) {
  for (const Sprite& sprite : _Sprites()) sprite->SetFilling(isActive);
}

void CardIcon::CallForceOnFill() {
  for (const Sprite& sprite : _Sprites()) sprite->FillNow();
}

// --- Texts that take turns ---

void CardIcon::SwitchTextAnimation(float levelAlpha, float /*bonusAlpha*/, float eventBonusAlpha,
                                   float labelAlpha) {
  // Without a bonus there is nothing to take turns with, so the level stays fully visible whatever
  // alpha is asked for. The label's alpha is applied either way.
  bool hasBonus = !_eventBonus->Text().empty();
  _level->SetAlpha(hasBonus ? levelAlpha : 1);
  _eventBonus->SetAlpha(hasBonus ? eventBonusAlpha : 0);
  _label->SetAlpha(labelAlpha);
}

void CardIcon::SwitchTextAnimationOnPanel(bool level, bool /*bonus*/, bool eventBonus) {
  _Show(_level, level);
  _Show(_eventBonus, eventBonus);
}

void CardIcon::SetUILabelActive(bool isActive) {
  SwitchTextAnimationOnPanel(isActive, false, isActive);
  _level->Object()->SetLocalScale({1, 1, 1});
}

void CardIcon::SetUILabelPanel(const Ref<engine::Panel>& panel) {
  // Keeping the world position leaves the texts where they are seen. Until they return, they are
  // no longer under `_labelGroup`, so `ShowStatus` doesn't hide them with it.
  for (const Label& text : _Texts()) text->Object()->SetParent(panel->Object(), SceneObject::Keep::World);
}

void CardIcon::ReturnUILabelPanel() {
  for (size_t i = 0; const Label& text : _Texts()) {
    text->Object()->SetParent(_labelGroup, SceneObject::Keep::Local);
    // Place and scale are set anew, because the time under the other panel may have changed them.
    text->Object()->SetLocalPosition(_textPlaces[i++]);
    text->Object()->SetLocalScale({1, 1, 1});
  }
}

void CardIcon::TestingLBLEffectChange(engine::TextStyle::Effect e) {
  _level->SetEffect(e);
  _eventBonus->SetEffect(e);
}
