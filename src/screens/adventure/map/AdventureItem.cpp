/*
 * Puts one zone on a card of the map's carousel, keeps the card's size and light in step with its
 * distance from the middle, and turns a tap into a screen or a dialog. MakePattern prepares the
 * object that the cards copy, and Init binds the widgets of one copy, which the other methods
 * need. Setup then decides what is shown, and UpdateItem follows the card's moves. In hell, Setup
 * may keep the zone's older state in info and the newer one in newHellInfo, and DoHellAnimation
 * plays from the first to the second.
 */
#include "screens/adventure/map/AdventureItem.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "data/cards/HeroFigure.h"
#include "data/stages/StageController.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/dialog/DialogInput.h"
#include "ui/layout/WIDAFactory.h"

using Common::Locale;
using CV::ResourceManager;
using engine::Color;
using engine::Ref;
using engine::Tween;
using Game::ZoneType;
using AdventureItem = AdventureMapView::AdventureItem;
using Shortcuts = CV::ShortcutExtensions;

DESCRIBE(AdventureItem, engine::Component)

namespace {

// How a kind of zone looks and where it leads.
struct Kind {
  ZoneType type;
  const char* art;      // the end of the names of its badge and its count-down's background
  const char* outline;  // of the count-down
  const char* caption;
  const char* targetView;
};
// MainLine has no caption, outline or target view. _ShowKind returns before it would read the
// outline, and _Enter sends the zone to another screen before RunAdventure would look up the
// target. A new row with null fields needs the same care.
constexpr Kind Kinds[] = {
    {ZoneType::Normal, "OLDNORMAL", "cc6666", "UI_D01_10", "AdventureExploreView"},
    {ZoneType::Event, "EVENT", "ff9900", "UI_D01_11", "AdventureExploreView"},
    {ZoneType::MainLine, "ML", nullptr, nullptr, nullptr},
    {ZoneType::Other, "OTHER", "666666", "UI_D01_11", "AdventureExploreView"},
    {ZoneType::Boss, "BOSS", "8900f9", "UI_D01_11", "AdventureExploreView"},
    {ZoneType::Hell, "HELL", "ff6666", "UI_D01_11", "hell"},
    {ZoneType::Dungeon, "DUNGEON", "009999", "UI_D01_11", "AdventureCorridorView"},
    {ZoneType::Daily, "DAILY", "0099ff", "UI_D01_11", "DailyStageView"},
    {ZoneType::Search, "SEARCH", "0099ff", "UI_D01_11", "search"},
};

// A type without a row gets the row of Other. That row has to stay in the table: without it, the
// lookup of Other would call itself without end.
const Kind& KindOf(ZoneType type) {
  const Kind* kind = std::ranges::find(Kinds, type, &Kind::type);
  return kind == std::end(Kinds) ? KindOf(ZoneType::Other) : *kind;
}

// Null stands both for a zone that is no dungeon and for a dungeon not yet started, so callers
// need a single test. The cast goes by the object's class, not by its type field.
const DungeonZoneInfo* StartedDungeon(const ZoneInfo& zone) {
  const auto* dungeon = dynamic_cast<const DungeonZoneInfo*>(&zone);
  return dungeon && dungeon->IsStarted() ? dungeon : nullptr;
}

// Who has reached a dungeon's last level may still leave with the treasure after it has closed.
bool CanEnter(const ZoneInfo& zone) {
  // A closed dungeon with 10 levels can still be entered at currentLevel 10, but not at 9.
  const DungeonZoneInfo* dungeon = StartedDungeon(zone);
  return zone.isAvailable() ||
         (zone.isClosed() && dungeon && dungeon->currentLevel >= dungeon->currentLevelCount());
}

// The options come by value, so a caller's extra entries, such as the hell floor or the player to
// search for, travel along with the zone's own.
void RunAdventure(const ZoneInfo& zone, StateOptions options = {}) {
  options.Set("ZONE_TYPE", zone.type);
  options.Set("ZONE_ID", zone.id);
  options.Set(StateOptions::TARGET_VIEW, KindOf(zone.type).targetView);
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureState, options);
}

void SayNotYetOpen() {
  DialogController::Show("UI_D01_07", "UI_D01_08");
}

// The cast comes before the division so that the fraction survives: 50 of 200 gives 0.25. A
// maximum of 0 gives 0 instead of a division by it.
double HpShare(const ZoneInfo& zone) {
  return zone.bossMaxHp > 0 ? static_cast<double>(zone.bossRemainingHp) / zone.bossMaxHp : 0;
}

}  // namespace

// ---- Its parts

AdventureMapView::Thing AdventureItem::MakePattern(const AdventureLayout& layout) {
  static constexpr AdventureLayout::Style Styles[] = {
      {"MAIN_TXT_NAME", nullptr, "3B2F4A"},
      {"MAIN_TIMER_TXT", nullptr, "000000"},
      {"MAIN_BOSS_AP", nullptr, "3B2F4A"},
      {.layer = "MAIN_BOSS_HP", .outline = "FFFFFF", .tint = "000000"},
      {"COUNT_DOWN_LBL_NEXT", nullptr, "3a6083"},
      {"COUNT_DOWN_TXT_COUNTDOWN", nullptr, "3a6083"},
  };
  layout.Dress(Styles);
  const Thing card = layout.Folder("MAIN"), picture = layout.Layer("MAIN_BTNR_MAIN");
  // What is gathered under NORMAL can be switched with one call, and _ShowTimes shows either this
  // group or the count-down. Init finds the parts by paths such as NORMAL/IMG_EVENT, so a change
  // of the grouping must be made there too.
  AdventureLayout::Gather(
      "NORMAL", card,
      {layout.Layer("MAIN_IMG_EVENT"), layout.Layer("MAIN_IMG_EXPLORE"),
       layout.Layer("MAIN_TIMER_IMG_TIME_BG"), layout.Layer("MAIN_TIMER_TXT"), layout.Folder("MAIN_BOSS")});
  // As a child of the card, the count-down is copied, moved and scaled with it.
  layout.Folder("COUNT_DOWN")->SetParent(card);
  AdventureLayout::CenterOn(card, picture->LocalPosition());
  Shortcuts::CreateSprite(card, UIAtlasCache::LoadAtlas("UI_Y01"), "lock", {0.4f, 20.5f, 0});
  picture->GetComponent<engine::TouchArea>()->SetShape(engine::TouchArea::Shape::Box);
  // OnClick plays the sound itself, and only after it has ruled out a locked zone.
  Shortcuts::SetOnClickSFX(picture, SfxId::None);
  return card;
}

// The paths are looked up below this card's own object, so each copy of the pattern drives its own
// widgets. Setup and UpdateItem use these references unchecked and must come later.
void AdventureItem::Init(Ref<AdventureMapView> map, float ratio) {
  view = map;
  sizeRatio = ratio;
  const Thing card = Object();
  const auto sprite = [&card](const char* path) {
    return card->Find(path)->GetComponent<engine::SpriteWidget>();
  };
  const auto label = [&card](const char* path) { return card->Find(path)->GetComponent<engine::Label>(); };
  mainSpr = sprite("BTNR_MAIN");
  lockSpr = sprite("lock");
  nameBG = sprite("IMG_NAME");
  nameLbl = label("TXT_NAME");
  mainPanel = card->Find("NORMAL");
  eventImg = sprite("NORMAL/IMG_EVENT");
  typeImg = sprite("NORMAL/IMG_EXPLORE");
  endTimeBG = sprite("NORMAL/TIMER_IMG_TIME_BG");
  endTimeLbl = label("NORMAL/TIMER_TXT");
  hellObj = card->Find("NORMAL/BOSS");
  hellHP = sprite("NORMAL/BOSS/HP_VALUE");
  hellHPBG = sprite("NORMAL/BOSS/HP_BG");
  hellHpTxt = label("NORMAL/BOSS/HP");
  hellApTxt = label("NORMAL/BOSS/AP");
  endPanel = card->Find("COUNT_DOWN");
  endImg = sprite("COUNT_DOWN/IMG_BG");
  cdLbl = label("COUNT_DOWN/LBL_NEXT");
  cdTxt = label("COUNT_DOWN/TXT_COUNTDOWN");
  // This has to be read before _ShowLock puts a grey atlas on the badge, as it is what the badges
  // go back to when a zone is not locked.
  normalAtlas = typeImg->GetAtlas();
  btn = mainSpr->Object();
  btn->GetComponent<engine::Button>()->onClick.Add(engine::Action<>(this, &AdventureItem::OnClick));
}

// ---- A zone

void AdventureItem::Setup(std::shared_ptr<ZoneInfo> zoneInfo, bool isTutorial) {
  // Cards are used again for other zones, so whatever an unfinished hell animation left behind
  // goes first. The tween must be dead before the tint returns to 1, or its next step would tint
  // the bars again.
  if (_hurting) _hurting->Stop();
  if (_bossTween) _bossTween->Kill();
  _TintBossHp(1);
  info = std::move(zoneInfo);
  // A newer state left from the previous zone would otherwise be played on this one.
  newHellInfo = nullptr;
  // A tutorial flow that _SetupForTutorial does not handle falls through to the ordinary card.
  if (isTutorial && _SetupForTutorial()) return;

  nameLbl->SetText(info->name);
  _ShowTimes();
  _ShowKind();
  hellObj->SetActive(info->type == ZoneType::Hell);
  if (info->type == ZoneType::Hell) {
    // If the boss had 300 HP when last shown and has 200 now, info becomes the zone with 300 and
    // newHellInfo the one with 200. The card then opens on the old bar, and the animation brings
    // it down. With equal level and HP, newHellInfo stays null and nothing is played.
    const std::shared_ptr<ZoneInfo> before =
        StageController::GetInstance()->GetOldHellZoneForAnimation(info->id);
    if (before && (before->bossLevel != info->bossLevel || before->bossRemainingHp != info->bossRemainingHp))
      newHellInfo = std::exchange(info, before);
    _ShowBoss();
  }
  _ShowPicture(info->imageId);
  _ShowLock(TutorialController::GetInstance()->IsZoneLocked(*info));
  // This settles only the shade. OnClick asks CanEnter again, because the answer can change while
  // the card is on screen.
  canClick = CanEnter(*info);
  // UpdateItem leaves the picture's colour alone when canClick is false, so the grey set here
  // lasts while the card moves.
  mainSpr->SetColor(canClick ? Color::White : Color{0.5f, 0.5f, 0.5f, 1});
}

// Returns true if it has filled the card, in which case Setup stops, and false if none of its
// three flows is running.
bool AdventureItem::_SetupForTutorial() {
  using Flow = TutorialController::Flow;
  const TutorialController* tutorial = TutorialController::GetInstance();
  const bool isBasic = tutorial->IsRunning(Flow::Basic);
  if (!isBasic && !tutorial->IsRunning(Flow::Pvp) && !tutorial->IsRunning(Flow::Other)) return false;
  _ShowPicture(std::to_string(isBasic ? HeroFigure::Boy : HeroFigure::Girl));
  _ShowLock(false);
  typeImg->SetSprite(isBasic ? "MAIN_IMG_EXPLORE_ML" : "MAIN_IMG_EXPLORE_OLDNORMAL");
  nameLbl->SetText(Locale::Get("UI_Y02_1"));
  endTimeLbl->SetText("");
  // _ShowLock(false) has just switched the HP bars on, but they lie under hellObj and disappear
  // with it.
  for (const Thing& part : {endPanel, hellObj, eventImg->Object(), endTimeBG->Object()})
    part->SetActive(false);
  mainPanel->SetActive(true);
  return true;
}

// Atlas and sprite share one name: image 12 is the sprite adv_12 in Adventure/adv_12. If that
// atlas can't be loaded, both change to adv_90 together, since the name must match the atlas.
void AdventureItem::_ShowPicture(const std::string& imageId) {
  std::string name = "adv_" + imageId;
  Atlas atlas = ResourceManager::GetInstance()->TryLoad<engine::Atlas>("Adventure/" + name);
  if (!atlas) {
    name = "adv_90";
    atlas = ResourceManager::GetInstance()->Load<engine::Atlas>("Adventure/" + name);
  }
  mainSpr->Show(atlas, name);
  mainSpr->SetNaturalSize();
}

void AdventureItem::_ShowTimes() {
  const bool isClosed = info->isClosed();
  endPanel->SetActive(isClosed);
  mainPanel->SetActive(!isClosed);
  eventImg->Object()->SetActive(!isClosed && info->type == ZoneType::Event);

  std::string time;
  if (isClosed) {
    // A closed zone announces the start of the next zone of its type or, if there is none, the end
    // of the time for claiming.
    const std::shared_ptr<ZoneInfo> next = UserStageLogic::GetInstance()->GetNextZoneWithType(info->type);
    time = next ? Locale::Get("UI_D01_13", "@TIME", next->startDisplayTime())
                : Locale::Get("UI_D01_15", "@TIME", info->claimEndDisplayTime());
    cdTxt->SetText(info->type == ZoneType::Other ? "" : time);
    return;
  }
  // The start takes precedence over the end. An end of "--" means there is none to show, and the
  // text stays empty.
  if (info->isDisplayStartTime())
    time = Locale::Get("UI_D01_13", "@TIME", info->startDisplayTime());
  else if (info->endDisplayTime() != "--")
    time = Locale::Get("UI_D01_14", "@TIME", info->endDisplayTime());
  if (info->type == ZoneType::MainLine) time.clear();
  endTimeLbl->SetText(time);
  // Normal and Event keep the plate even without a time, while the other kinds show it only behind
  // a text.
  endTimeBG->Object()->SetActive(!time.empty() || info->type == ZoneType::Normal ||
                                 info->type == ZoneType::Event);
}

void AdventureItem::_ShowKind() {
  const Kind& kind = KindOf(info->type);
  typeImg->SetSprite(std::string("MAIN_IMG_EXPLORE_") + kind.art);
  // Only the badge is set for a kind without a caption, and the null outline never reaches
  // ToColor.
  if (!kind.caption) return;
  endImg->SetSprite(std::string("COUNT_DOWN_IMG_BG_") + kind.art);
  cdLbl->SetText(Locale::Get(kind.caption));
  for (const Label& label : {cdLbl, cdTxt}) label->SetEffectColor(Shortcuts::ToColor(kind.outline));
}

// Comes after the picture.
void AdventureItem::_ShowLock(bool isLocked) {
  constexpr const char* GreyShader = "Custom/Sprite/AlphaMap_GreyScale";
  // The grey shader goes onto clones, so _SetGrey changes this card and not the other users of the
  // atlases. The picture's clone is made from the atlas it has at this moment. Called before
  // _ShowPicture, this would copy the previous zone's picture.
  greyAtlas1 = isLocked ? Shortcuts::CloneAtlas(mainSpr->GetAtlas(), GreyShader) : nullptr;
  greyAtlas2 = isLocked ? Shortcuts::CloneAtlas(normalAtlas, GreyShader) : nullptr;
  _SetGrey(1);
  // The picture needs no way back here, because _ShowPicture has just given it its coloured atlas.
  // The badges keep theirs from zone to zone and so are set in both cases.
  if (isLocked) mainSpr->SetAtlas(greyAtlas1);
  for (const Sprite& badge : {typeImg, eventImg, endImg})
    badge->SetAtlas(isLocked ? greyAtlas2 : normalAtlas);
  lockSpr->Object()->SetActive(isLocked);
  for (const Thing& part : {hellHP->Object(), hellHPBG->Object(), hellHpTxt->Object()})
    part->SetActive(!isLocked);
}

// Also the step of the unlocking tween, from 1 for grey to 0 for full colour. Without a lock both
// atlases are null and nothing happens.
void AdventureItem::_SetGrey(double share) {
  for (const Atlas& atlas : {greyAtlas1, greyAtlas2})
    if (atlas) atlas->material->SetFloat("_Grey", static_cast<float>(share));
}

void AdventureItem::_ShowBoss() {
  hellApTxt->SetText("AP " + std::to_string(info->HellStamina()));
  _ShowBossHp(HpShare(*info));
}

void AdventureItem::_ShowBossHp(double share) {
  // Rounds to two decimals: a share of 0.33333 becomes 3333.3, then 3333, then 33.33 percent. The
  // level comes from info, so it stays the old one until _HellAnimation swaps the states.
  const auto percent = static_cast<float>(std::round(share * 10000) / 100);
  hellHP->SetFillAmount(static_cast<float>(share));
  hellHpTxt->SetText(FloatText(percent) + "% ( Lv." + std::to_string(info->bossLevel) + " )");
}

void AdventureItem::_TintBossHp(double brightness) {
  const auto value = static_cast<float>(brightness);
  // The alpha is passed through because UpdateItem fades the bars by distance.
  for (const Sprite& bar : {hellHP, hellHPBG}) bar->SetColor({value, value, value, bar->Alpha()});
}

// ---- Its place in the carousel

float AdventureItem::_Distance() const {
  // The panel's offset and the card's are added, so a card at 300 on a panel at -300 is in the
  // middle. This holds only while the card is a direct child of the panel.
  return std::abs(Object()->Parent()->LocalPosition().x + Object()->LocalPosition().x) /
         (SymbolicConstant::WidaCamHeight / 2);
}

void AdventureItem::UpdateItem() {
  if (!Object()->Active()) return;
  const float distance = _Distance();
  // Nearer cards cover farther ones: distances of 0.1, 0.5 and 1 give depths 4, 2 and 0. The steps
  // of two leave room for a card's signs, which lie above its own picture but below that of a
  // nearer group.
  const int depth = distance < 0.235f ? 4 : distance < 0.7f ? 2 : 0;
  mainSpr->SetDepth(depth);
  for (const Sprite& sign : {eventImg, endImg}) sign->SetDepth(depth + 1);
  lockSpr->SetDepth(depth == 4 ? 999 : depth + 1);

  // With a sizeRatio of 0.6, the scale is 0.8 at distance 0.5 and 0.6 at distance 1. The lower
  // bound keeps far cards from a negative scale, which would mirror them.
  const float scale = std::max(0.f, 1 - distance * (1 - sizeRatio));
  Object()->SetLocalScale({scale, scale, 1});

  const float light = std::min(std::abs(1 - distance), 1.f);
  const Color shade{light, light, light, 1};
  for (const Sprite& badge : {eventImg, typeImg, endImg}) badge->SetColor(shade);
  if (canClick) mainSpr->SetColor(shade);

  // Texts and plates belong to the middle card alone: at distance 0.05 their alpha is 0.75, and
  // from 0.2 on it is 0.
  const float alpha = std::clamp(1 - distance / 0.2f, 0.f, 1.f);
  for (const Sprite& plate : {nameBG, endTimeBG, hellHP, hellHPBG}) plate->SetAlpha(alpha);
  for (const Label& label : {nameLbl, endTimeLbl, cdLbl, cdTxt, hellHpTxt, hellApTxt}) label->SetAlpha(alpha);
}

// ---- A tap

void AdventureItem::OnClick() {
  TutorialController* tutorial = TutorialController::GetInstance();
  if (tutorial->IsZoneLocked(*info)) return tutorial->PushLockedPopup();
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  // Holds the map and nothing of the card, so a late answer doesn't depend on the zone the card
  // shows by then.
  const auto onChecked = [map = view](bool isUpdated) {
    if (!isUpdated || !map->ShowClassChange()) SayNotYetOpen();
  };
  // When CheckRanking returns true, the tap ends here and onChecked decides what the player sees.
  if (info->type == ZoneType::Normal && UserStageLogic::GetInstance()->CheckRanking({view, onChecked}))
    return;
  // A tap on a card at the side goes no further, so only the middle one enters or explains itself.
  if (_Distance() >= 0.1f) return;

  if (CanEnter(*info))
    _Enter();
  else if (info->isClosed())
    DialogController::Show("UI_D01_11", "UI_D01_12");
  else
    SayNotYetOpen();
  // While a newer hell state waits or is being played, Setup would put the older info in again and
  // drop the newer one.
  if (!newHellInfo && !_hurting) Setup(info, false);  // it may have opened or closed while it was shown
}

// The special cases come before the plain RunAdventure. A dungeon not yet started goes to
// AdventureDiffView first, while a started one runs straight on.
void AdventureItem::_Enter() const {
  const auto views = CV::ViewController::GetInstance();
  if (info->type == ZoneType::MainLine)
    views->SwitchView("WorldMainView", {{"ZONE_TYPE", info->type}, {"ZONE_ID", info->id}});
  else if (info->type == ZoneType::Dungeon && !StartedDungeon(*info))
    views->SwitchView("AdventureDiffView", {{"ZONE_ID", info->id}});
  else if (info->type == ZoneType::Search)
    _AskWhomToSearch();
  else if (info->type == ZoneType::Hell)
    RunAdventure(*info, {{"HELL_FLOOR_ID", info->HellFloor()}});
  else
    RunAdventure(*info);
}

void AdventureItem::_AskWhomToSearch() const {
  using ButtonType = DialogButton::ButtonType;
  constexpr size_t FewestDigits = 6;
  constexpr int MostDigits = 10;
  // Shared by the input's handler, which writes the number, and the OK button's action, which
  // reads it. Both run after this function has returned. The action also holds the zone itself, as
  // the card may show another one by then.
  const auto uid = std::make_shared<int32_t>();
  const auto search = [zone = info, uid](const std::string&) { RunAdventure(*zone, {{"SEARCH_UID", *uid}}); };
  const auto input = DialogInput::Make("")
                         ->SetSize(300, 45)
                         ->SetValidation(DialogInput::Validation::Integer)
                         ->SetCharacterLimit(MostDigits);

  const auto dialog = DialogInfo::OfMessage("UI_D01_28", "UI_D01_29");
  dialog->maxHeight = 300;
  dialog->AddLine({input->SetAlignment(DialogItem::Alignment::Center)});
  dialog->AddBottomButton(ButtonType::BottomCancel);
  const auto ok = dialog->AddBottomButton("LABEL_OK", ButtonType::BottomOK, search, false, SfxId::SE_0000);
  DialogController::Show(dialog);
  input->input()->onChange.Add([ok, uid](const std::string& text) {
    const std::optional<int32_t> number = ReadNumber<int32_t>(text);
    *uid = number.value_or(0);
    // "12345" is too short and leaves OK disabled, while "123456" enables it. Text that yields no
    // int32_t disables it at any length.
    ok->SetEnable(number && text.size() >= FewestDigits);
  });
}

// ---- Animations

void AdventureItem::PlayUnlockAnimation() {
  StartRoutine(_UnlockAnimation());
}

// Needs the grey atlases that _ShowLock(true) made, or the fade has nothing to work on. The
// animated lock takes the place of the still one, and after 1.2 seconds the colours return over
// another 2. The card keeps the grey atlases, at a share of 0, until the next Setup.
engine::Routine AdventureItem::_UnlockAnimation() {
  const Thing lock = ResourceManager::GetInstance()->Load("Tutorial/lock")->Make();
  lock->SetParent(Object(), engine::SceneObject::Keep::Local);
  lock->SetLocalPosition(lockSpr->Object()->LocalPosition());
  lock->SetLayerOfTree(SymbolicConstant::UI2DLayer);
  lock->GetComponent<engine::MeshRenderer>()->sortingOrder = 1;
  lock->GetComponent<engine::SkeletonAnimation>()->Set(0, "open", false);
  lockSpr->Object()->SetActive(false);
  co_await engine::Seconds(0.5);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3008);
  co_await engine::Seconds(0.7);
  co_await Tween::Between(1, 0, 2, {this, &AdventureItem::_SetGrey});
  engine::Destroy(lock);
}

void AdventureItem::DoHellAnimation() {
  // The map asks for this whenever the carousel rests and after each way in, so it does nothing
  // without a newer state or while the animation runs.
  if (newHellInfo && !_hurting) _hurting = StartRoutine(_HellAnimation());
}

engine::Routine AdventureItem::_HellAnimation() {
  constexpr double Seconds = 0.5;
  // A changed level means that the boss on the card was beaten. From level 3 at 20% to level 4 at
  // 90%, the bar empties, brightens, changes to the new level and HP at its brightest, and dims to
  // normal. Within one level the bar only moves from the old share to the new.
  const bool hasFallen = info->bossLevel != newHellInfo->bossLevel;
  view->SetIsAnimation(true);
  if (!hasFallen) SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1001);
  // Kept in a member so that Setup can kill it when the card gets another zone halfway.
  _bossTween = Tween::Between(HpShare(*info), hasFallen ? 0 : HpShare(*newHellInfo), Seconds,
                              {this, &AdventureItem::_ShowBossHp});
  co_await _bossTween;
  if (hasFallen) {
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3008);
    _bossTween = Tween::Between(1, 2, Seconds, {this, &AdventureItem::_TintBossHp});
    co_await _bossTween;
  }
  // From here on info is the current state, and the null newHellInfo keeps the same change from
  // being played twice.
  info = std::exchange(newHellInfo, nullptr);
  _ShowBoss();
  if (hasFallen) {
    _bossTween = Tween::Between(2, 1, Seconds, {this, &AdventureItem::_TintBossHp});
    co_await _bossTween;
  }
  view->SetIsAnimation(false);
}
