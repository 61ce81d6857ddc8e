/*
 * Lends square card icons, finds their portraits in coloured or grey atlases, and fades their
 * texts in turns. `Get` resets an icon before lending it, and `Return` cleans it up once the pool
 * has taken it. The fading is worked out from the clock alone, so the icons handled in one call
 * change in step, whenever they were lent.
 */
#include "ui/icon/CardIconManager.h"

#include <cmath>
#include <numbers>

#include "app/resource/ResourceManager.h"
#include "data/cards/HeroFigure.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Panel.h"
#include "foundation/numbers/NumberText.h"
#include "server/logic/UserGameEventLogic.h"
#include "ui/ShortcutExtensions.h"

using engine::Ref;

DESCRIBE(CardIconManager, engine::Component)

namespace {

constexpr int IconsAtStart = 50;
constexpr double TurnSeconds = 2, FadeShare = 0.25;

std::string AtlasPath(int index) {
  return "ICON/CardIcon/CardIconAtlas" + ZeroPadded(index, 2);
}

// By what a portrait may be found. The boy and the girl have one for each element, and so have other heroes,
// unless theirs is the same for all.
std::vector<std::string> PortraitNames(int32_t imageId, Game::Element element) {
  const std::string name = ZeroPadded(imageId, 4);
  if (!HeroFigure::IsHero(imageId) || element < Game::Element::Water || element > Game::Element::Dark)
    return {name};
  // The letter follows the element's value: a hero with image 4012 and element 3 gets 4012C.
  const std::string ofElement = name + static_cast<char>('A' + static_cast<int>(element) - 1);
  if (imageId == HeroFigure::Boy || imageId == HeroFigure::Girl) return {ofElement};
  return {name, ofElement};
}

// A text fades in, stays and fades out; then the next one has its turn.
struct Turn {
  bool isOdd;
  float alpha;
};

// At 5.25 seconds 2.625 turns have passed: an even turn with a share of 0.625, past the fade, so
// alpha is 1. At 6.25 seconds it is 3.125: an odd turn, half way through its fade, with alpha
// sin(45°), about 0.71. Each fade takes half a second and the full text stays for one.
Turn TurnNow() {
  double turns = engine::Time::Now() / TurnSeconds, share = turns - std::floor(turns);
  double rise = std::min({share, 1 - share, FadeShare}) / FadeShare;
  return {static_cast<int64_t>(turns) % 2 == 1, static_cast<float>(std::sin(rise * std::numbers::pi / 2))};
}

}  // namespace

void CardIconManager::Init() {
  LoadAtlas();
  _cardIconPool.Open(Object(), "CardIconCacheRoot", CV::ResourceManager::GetInstance()->Load("CardIcon"));
  _cardIconPool.Make(IconsAtStart);
  // Asked only once, so the texts keep this rhythm until `Init` runs again.
  _isHavingEvent = UserGameEventLogic::GetInstance()->IsBattleEventExist();
  _updateTime = engine::Time::Now();
}

Ref<CardIcon> CardIconManager::Get() {
  Ref<CardIcon> icon = _cardIconPool.TakeLast();
  icon->Reset();
  icon->Object()->SetName("CardIcon(Clone)");  // the lessons find it by its path
  icon->Object()->SetActive(true);
  return icon;
}

void CardIconManager::Return(Ref<CardIcon> icon) {
  // An icon whose texts went away with a borrowed panel can't be lent again.
  if (icon && !icon->HasItsTexts()) engine::Destroy(icon->Object());
  if (_cardIconPool.Put(icon)) icon->CleanUp();
}

// --- Atlases ---

void CardIconManager::LoadAtlas() {
  // `GetUIAltas` calls this at each lookup, so it must cost nothing once the atlases are there.
  if (_isAtlasExists) return;
  for (size_t i = 0; i < AtlasCount; ++i) {
    _iconAtlasList[i] =
        CV::ResourceManager::GetInstance()->Load<engine::Atlas>(AtlasPath(static_cast<int>(i)));
    // Grey is a matter of the material, so it needs a clone; the coloured icons go on using the
    // atlas it was made from.
    _iconGreyAtlasList[i] =
        CV::ShortcutExtensions::CloneAtlas(_iconAtlasList[i], "Custom/Sprite/AlphaMap_GreyScale");
    _iconGreyAtlasList[i]->material->SetFloat("_Grey", 1);
  }
  _isAtlasExists = true;
}

void CardIconManager::UnloadAtlas() {
  for (int index = 0; index < AtlasCount; ++index)
    CV::ResourceManager::GetInstance()->Unload(ResourceInfo::Create<engine::Atlas>(AtlasPath(index)));
  // Only the coloured atlases came from the resource manager. The grey clones just need to be let
  // go, and the next lookup makes new ones.
  _iconAtlasList = {};
  _iconGreyAtlasList = {};
  _isAtlasExists = false;
}

const std::shared_ptr<engine::Atlas>& CardIconManager::GetUIAltas(int index, bool isGrey) {
  LoadAtlas();
  return (isGrey ? _iconGreyAtlasList : _iconAtlasList).at(static_cast<size_t>(index));
}

FoundPortrait CardIconManager::GetUIAtlasWithImageId(int32_t imageId, bool isGrey, Game::Element e) {
  // Names are the outer loop, so the plain name is tried in all atlases searched before the one
  // with the element's letter. Atlas 0 is not searched.
  for (const std::string& name : PortraitNames(imageId, e))
    for (int index = 1; index < AtlasCount; ++index)
      if (const auto& atlas = GetUIAltas(index, isGrey); atlas->Find(name)) return {atlas, index, name};
  return {};
}

// --- Texts that take turns ---

bool CardIconManager::_IsStepDue() const {
  // The clock must have moved on since the last step, so a second call at the same time does
  // nothing.
  return engine::Time::Now() > _updateTime && testingFadingOn;
}

void CardIconManager::_BeginStep(const Icons& iconList) {
  // Remembers the icons of the latest step, which the testing switches below then change.
  testingIconList = iconList;
  _updateTime = engine::Time::Now();
}

void CardIconManager::SwitchTextAnimation(const Icons& iconList) {
  if (_isHavingEvent && !_IsStepDue()) return;
  _BeginStep(iconList);
  if (_isHavingEvent && !testingLblActive) return;
  Turn turn = TurnNow();
  float even = turn.isOdd ? 0 : turn.alpha, odd = turn.isOdd ? turn.alpha : 0;
  // With an event the level has the even turns, and the event bonus and label share the odd ones.
  // Without one the level stays and only the label comes and goes.
  for (const Ref<CardIcon>& icon : iconList)
    if (icon) icon->SwitchTextAnimation(_isHavingEvent ? even : 1, 0, _isHavingEvent ? odd : 0, odd);
}

void CardIconManager::SwitchTextAnimationOff(const Icons& iconList) {
  for (const Ref<CardIcon>& icon : iconList)
    if (icon) icon->SwitchTextAnimation(1, 0, 0, 0);
}

void CardIconManager::SwitchTextAnimationOnPanel(const Icons& iconList, const Ref<engine::Panel>& panel) {
  if (!_IsStepDue()) return;
  _BeginStep(iconList);
  // One alpha serves the whole panel, in odd and even turns alike, so the icons needn't be
  // touched.
  panel->SetAlpha(TurnNow().alpha);
}

void CardIconManager::TestingLBLEffectChange() {
  using enum engine::TextStyle::Effect;
  // Goes from `Outline8` to `None`, to `Outline` and back to `Outline8`. `Shadow` is left as it
  // is.
  if (testingLbleffect != Shadow)
    testingLbleffect = testingLbleffect == Outline8 ? None : testingLbleffect == None ? Outline : Outline8;
  for (const Ref<CardIcon>& icon : testingIconList)
    if (icon) icon->TestingLBLEffectChange(testingLbleffect);
}

void CardIconManager::TestingLBLOnOff() {
  // During an event this also makes `SwitchTextAnimation` leave the texts alone, so it won't undo
  // the switch.
  testingLblActive = !testingLblActive;
  for (const Ref<CardIcon>& icon : testingIconList)
    if (icon) icon->TestingLBLOnOff(testingLblActive);
}
