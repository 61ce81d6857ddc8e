/*
 * Builds a character's standing picture with its badges and lends such icons from a pool.
 * `_FindParts` makes the badges once from the layout, while `ShowCharacter` and `Setup` both end
 * in `_LoadCharacter`, which rebuilds the picture and sorts its layers into body, faces and eyes.
 * `ChangeFace` and the wink work on the layers found by that last load. The icon keeps its depth
 * in `_depth`, so a picture loaded later lands at the right place among the badges.
 */
#include "ui/icon/CardIconDiamond.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "engine/math/Random.h"
#include "engine/objects/EnumNames.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "screens/cards/detail/HeroCardView.h"
#include "screens/cards/detail/TutorCardView.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/PsdDramaCharLoader.h"
#include "ui/layout/PsdUIBuilder.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(CardIconDiamond, engine::Component)
DESCRIBE(CardIconDiamondManager, engine::Component)

namespace {

constexpr int DiamondsAtStart = 5;
constexpr const char *Layout = "CardIconDiamond", *FallbackCharacter = "0001";
constexpr std::array ElementFolders{"ICON_BLUE", "ICON_RED", "ICON_GREEN", "ICON_LIGHT", "ICON_DARK"};
constexpr int Tiers = 8;
constexpr int FaceDepth = 1, PlateDepth = 1, MarkDepth = 2, TierDepth = 3;  // above the body

// A wink is a row of the two pictures, half shut and shut.
constexpr std::array<std::string_view, 2> Winks{"001110011100", "0011111100"};
// Each character of a row lasts this long: the row of twelve takes 0.4 seconds, the row of ten a
// third of a second.
constexpr double WinkPictureSeconds = 1.0 / 30;
constexpr float MinWinkInterval = 1, MaxWinkInterval = 3;

// None where the index is that of none.
void ShowOnly(const std::vector<Ref<SceneObject>>& objects, int index) {
  for (int i = 0; const Ref<SceneObject>& object : objects) object->SetActive(i++ == index);
}

}  // namespace

void CardIconDiamondManager::Init() {
  _cardIconPool.Open(Object(), "CardIconCacheRoot",
                     CV::ResourceManager::GetInstance()->Load("CardIconDiamond"));
  _cardIconPool.Make(DiamondsAtStart);
}

// --- Badges ---

void CardIconDiamond::_FindParts() {
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup(Layout);
  layout->ParseWidgetType();
  // The folders named here are looked up as objects further down, so that a whole badge can be
  // moved or switched at once.
  layout->AddIsGOFolderName({"RARE", "TIER", "ICON"});
  layout->AddIsGOFolderName({ElementFolders.begin(), ElementFolders.end()});
  PsdUIBuilder::Widgets widgets = PsdUIBuilder::BuildAll(*layout, Object());
  // Notes the picture with its depth for `SetDepth` and the tints, and returns its object for the
  // lists that `ShowOnly` switches.
  auto badge = [&](const std::string& layer, int depth) {
    Picture picture = widgets.Item(std::string(Layout) + "/" + layer)->uiSprite;
    _badges.push_back({picture, depth});
    return picture->Object();
  };

  badge("TIER_RECT", PlateDepth);
  badge("TIER_TIER", MarkDepth);
  // Runs downwards because the tier values count the other way to the layer names: `_ShowTier`
  // takes the value less one as index, so value 1 shows TIER_8 and value 8 shows TIER_1.
  for (int tier = Tiers; tier > 0; --tier)
    _tierList.push_back(badge("TIER_" + std::to_string(tier), TierDepth));
  badge("RARE_RECT", PlateDepth);
  for (const char* layer : {"RARE_N", "RARE_R", "RARE_SR", "RARE_UR"})
    _rareList.push_back(badge(layer, MarkDepth));
  // The list keeps the folder, not its two pictures, so plate and symbol of an element appear and
  // vanish together.
  for (std::string folder : ElementFolders) {
    badge(folder + "_RECT", PlateDepth);
    badge(folder + "_ICON", MarkDepth);
    _iconList.push_back(widgets.Item(folder)->Object());
  }
  _tierRoot = widgets.Item("TIER")->Object();
  _rareRoot = widgets.Item("RARE")->Object();

  // Two marker layers give one coordinate each. Taking that point off all three folders makes it
  // the icon's own origin; the element folders move along inside ICON.
  engine::Vector3 origin{layout->GetUIInfo("REF_X")->x, layout->GetUIInfo("REF_Y")->y, 0};
  for (const Ref<SceneObject>& folder : {widgets.Item("ICON")->Object(), _tierRoot, _rareRoot})
    folder->SetLocalPosition(folder->LocalPosition() - origin);
  auto tierPlate = layout->GetUIInfo("TIER_RECT");
  // The unscaled width that `SetIconSize` divides by. With 40 units between the two plates and a
  // tier plate 50 wide it is 2 × 40 + 1.4 × 50 = 150.
  _initWidth = 2 * (layout->GetUIInfo("ICON_BLUE_RECT")->x - tierPlate->x) + 1.4f * tierPlate->width();

  for (const auto* list : {&_tierList, &_rareList, &_iconList}) ShowOnly(*list, -1);
  ShowTierRare(false);
  // No character is loaded yet, so this places only the badges; the picture follows in
  // `_LoadCharacter`.
  SetDepth(0);
}

void CardIconDiamond::ShowElement(Game::Element e) {
  // Element values start at 1 for the first folder: 2 becomes index 1 and shows ICON_RED, while 0
  // becomes -1 and hides all five.
  ShowOnly(_iconList, static_cast<int>(e) - 1);
}

void CardIconDiamond::ShowRare(bool show, Game::Rare cardRare) {
  _rareRoot->SetActive(show);
  _tierRoot->SetActive(false);
  // Rarities go in steps of ten: 30 / 10 - 1 = 2 picks RARE_SR. The picture is chosen even if
  // `show` is false, so it is ready when the root is switched on.
  ShowOnly(_rareList, static_cast<int>(cardRare) / 10 - 1);
}

void CardIconDiamond::_ShowTier(Game::Tier tier) {
  _rareRoot->SetActive(false);
  // A value beyond T1 has no badge. Hiding the root is needed for that, as `ShowOnly` doesn't
  // touch the plate.
  _tierRoot->SetActive(tier <= Game::Tier::T1);
  ShowOnly(_tierList, static_cast<int>(tier) - 1);
}

void CardIconDiamond::ShowTierRare(bool show) {
  _tierRoot->SetActive(show);
  _rareRoot->SetActive(show);
}

// --- The picture ---

void CardIconDiamond::ShowCharacter(int32_t characterId) {
  auto info = CardInfoController::GetInstance()->GetCardInfoWithId(characterId);
  _LoadCharacter(info ? info->imageId() : characterId);
}

// The card must not be null. Its type decides the badge: a hero shows its tier, a tutor its
// rarity, and each hides the other's root.
void CardIconDiamond::Setup(std::shared_ptr<Card> card, bool isShowRare) {
  _cardCache = std::move(card);
  ShowElement(_cardCache->mainElement());
  if (const auto* hero = dynamic_cast<const Hero*>(_cardCache.get())) _ShowTier(hero->tier());
  if (const auto* tutor = dynamic_cast<const Tutor*>(_cardCache.get())) ShowRare(isShowRare, tutor->rare());
  _LoadCharacter(_cardCache->imageId());

  // The touch parts sit on the body, which `_LoadCharacter` has just built anew, so they must be
  // added after it. `btnExtra` changes with each call, and listeners put on an earlier one are not
  // carried over.
  _sprite->Object()->AddComponent<engine::TouchArea>();
  btnExtra = _sprite->Object()->AddComponent<UIEventTriggerExtra>();
  btnExtra->onLongPress.Add(engine::Action<>(this, &CardIconDiamond::_OnLongPress));
  // Size and position start afresh here, so call `SetIconSize` and place the icon after `Setup`,
  // not before.
  Object()->SetLocalScale({1, 1, 1});
  Object()->SetLocalPosition({});
}

// Returns false where the picture can't be built, so that the caller can try another. The loop
// below ends only because a destroyed child leaves its parent at once.
bool CardIconDiamond::_BuildPicture(const std::string& number) {
  while (_spriteRoot->ChildCount() > 0) engine::Destroy(_spriteRoot->Child(_spriteRoot->ChildCount() - 1));
  // `_LoadCharacter` recognises the layers by this name, and `GetCharacterNumber` returns it.
  // After a fallback it is therefore the number of the fallback.
  _spriteRoot->SetName(number);
  try {
    return bool(PsdDramaCharLoader::GetInstance()->CreateDramaCharFromPsd(_spriteRoot, number));
  } catch (const std::exception&) {
    Debug::LogError("MonsterStand not found : " + number);
    return false;
  }
}

void CardIconDiamond::_LoadCharacter(int32_t imageId) {
  // Must come before the old layers are destroyed, as the running wink still uses them. Winking
  // stays off until a caller turns it on again.
  SetPlayWink(false);
  if (!_spriteRoot) {
    _spriteRoot = SceneObject::Create("", Object());
    _spriteRoot->SetLayer(Object()->Layer());
  }
  if (!_BuildPicture(ZeroPadded(imageId, 4))) _BuildPicture(FallbackCharacter);

  // A character may lack faces or eyes that the last one had, so nothing of the old picture may
  // stay behind.
  _sprite = {};
  _face = {};
  _winkSprite = {};
  for (SceneObject* layer : _spriteRoot->Children()) {
    const std::string& name = layer->Name();
    if (name.find(_spriteRoot->Name()) == std::string::npos) continue;
    Picture picture = layer->GetComponent<engine::SpriteWidget>();
    // For number 0057, 0057_N is the body, 0057_F1 to 0057_F6 are the faces 0 to 5, and 0057_F10
    // and 0057_F11 are the eyes. Comparing the end of the name keeps _F1 apart from _F10. Only the
    // body starts visible.
    bool isBody = name.find("_N") != std::string::npos;
    layer->SetActive(isBody);
    if (isBody) _sprite = picture;
    for (size_t i = 0; i < _face.size(); ++i)
      if (name.ends_with("_F" + std::to_string(i + 1))) _face[i] = picture;
    for (size_t i = 0; i < _winkSprite.size(); ++i)
      if (name.ends_with("_F1" + std::to_string(i))) _winkSprite[i] = picture;
  }
  _SetPictureDepths();
}

// A face lies over the body, which stays visible. IDLE is -1 and matches no face, so it hides them
// all and leaves the plain body.
void CardIconDiamond::ChangeFace(int32_t faceId) {
  if (!isLoaded()) return;
  for (int32_t id = 0; const Picture& face : _face) {
    if (face)
      _Show(face, id == faceId);
    else if (id == faceId)
      Debug::LogError("character has no face: " + EnumName(static_cast<CardIconDiamondFace>(id)));
    ++id;
  }
}

// --- Look ---

void CardIconDiamond::SetDepth(int depth) {
  // At depth 10 the body lies at 10, faces and plates at 11, eyes and marks at 12 and the tier
  // numbers at 13, so icons that overlap need depths at least 4 apart.
  _depth = depth;
  _SetPictureDepths();
  for (const Layer& badge : _badges) badge.picture->SetDepth(depth + badge.depth);
}

void CardIconDiamond::_SetPictureDepths() {
  if (_sprite) _sprite->SetDepth(_depth);
  for (const Picture& face : _face)
    if (face) face->SetDepth(_depth + FaceDepth);
  for (const Picture& eyes : _winkSprite)
    if (eyes) eyes->SetDepth(_depth + MarkDepth);
}

void CardIconDiamond::SetIconSize(float width) {
  Object()->SetLocalScale({width / _initWidth, width / _initWidth, 1});
}

engine::Vector2 CardIconDiamond::GetIconSize() const {
  engine::Vector3 scale = _sprite->Object()->LocalScale();
  return {static_cast<float>(_sprite->Width()) * scale.x, static_cast<float>(_sprite->Height()) * scale.y};
}

std::vector<CardIconDiamond::Picture> CardIconDiamond::_Tinted() const {
  // Hidden faces are included, so that one shown later already has the colour. Faces the character
  // lacks are null and drop out below.
  std::vector<Picture> pictures(_face.begin(), _face.end());
  pictures.push_back(_sprite);
  for (const Layer& badge : _badges) pictures.push_back(badge.picture);
  std::erase_if(pictures, [](const Picture& picture) { return !picture; });
  return pictures;
}

void CardIconDiamond::SetAllColor(engine::Color c) {
  for (const Picture& picture : _Tinted()) picture->SetColor(c);
}

void CardIconDiamond::SetAllAlpha(float a) {
  for (const Picture& picture : _Tinted()) picture->SetAlpha(a);
}

// --- Winking ---

void CardIconDiamond::SetPlayWink(bool play) {
  // Asking for the present state again must not restart the wink and its pause.
  if (std::exchange(_playwink, play) == play) return;
  _StopWink();
  if (Running()) OnEnabled();
}

void CardIconDiamond::OnEnabled() {
  // `_Wink` uses both pictures unchecked, so it starts only if the character has both.
  if (_playwink && _winkSprite[0] && _winkSprite[1]) StartRoutine(_Wink());
}

engine::Routine CardIconDiamond::_Wink() {
  while (true) {
    co_await engine::Seconds(engine::Random::Range(MinWinkInterval, MaxWinkInterval));
    for (char step : Winks[static_cast<size_t>(engine::Random::Range(0, 2))]) {
      _Show(_winkSprite[0], step == '0');
      _Show(_winkSprite[1], step == '1');
      co_await engine::Seconds(WinkPictureSeconds);
    }
    // Both rows end in 0, so the second picture is already hidden and only the first must go to
    // open the eyes.
    _Show(_winkSprite[0], false);
  }
}

void CardIconDiamond::_StopWink() {
  StopAllRoutines();
  // The routine may have been stopped in the middle of a row, which would leave the eyes shut.
  for (const Picture& eyes : _winkSprite)
    if (eyes) _Show(eyes, false);
}

// --- Touch ---

void CardIconDiamond::_OnLongPress() {
  if (!cardIconDelegate) OpenCardView(true, true);
}

void CardIconDiamond::OpenCardView(bool showTab, bool showLock) {
  Debug::Log("CardIcon::OpenCardView ");
  if (!_cardCache) return;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  CV::ViewOptions options{{"ShowTab", showTab}, {"ShowLock", showLock}, {"IsGrowthEnd", false}};
  if (auto hero = std::dynamic_pointer_cast<Hero>(_cardCache))
    HeroCardView::OpenCardView(hero, options, {}, true);
  if (auto tutor = std::dynamic_pointer_cast<Tutor>(_cardCache))
    TutorCardView::OpenCardView(tutor, options, {}, true);
}
