/*
 * Builds the title screen, plays its intro and takes the player from a tap to the home state or
 * back into an interrupted battle. Init builds the widgets, Reset restores the look from which an
 * intro starts, and OnTransitionIn picks one of two intros. A tap runs _OnPressed, _LoginFlow and
 * _Login; the account manager answers through the listener methods, and OnUserLoginCompleted leads
 * on to downloads and the next state. _hasProfile, taken in Reset, steers the voice, the download
 * question and the download. Meanwhile _AskForTapAgain brings the start frame back when a step
 * ends without leading on.
 */
#include "screens/menu/launch/LandingView.h"

#include <algorithm>

#include "app/GameControl.h"
#include "app/StoreDataController.h"
#include "app/SystemInformation.h"
#include "app/TouchController.h"
#include "app/resource/AssetBundleManager.h"
#include "app/resource/DownloadController.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "data/account/AccountReplies.h"
#include "debug/pages/DebugOptions.h"
#include "engine/drawing/Texture.h"
#include "engine/math/Random.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchEvents.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/system/NativeCallBridge.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/adventure/AdventureState.h"
#include "server/API.h"
#include "server/GameServer.h"
#include "server/MRequestController.h"
#include "ui/DialogController.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/dialog/DialogOrder.h"

using CV::ShortcutExtensions;
using engine::Ease;
using engine::Label;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Tween;
using Type = DialogButton::ButtonType;
using Align = DialogItem::Alignment;

DESCRIBE(LandingView, BaseView)

namespace {

const engine::Setting credits("credits", "© Orlunde\nAll rights reserved.",
                              "the last lines of the title screen");
const engine::Setting termsAddress("terms-address", "https://example.com/orlunde/terms",
                                   "the page with the terms of service");

// Also the first part of the widget keys that _Layer puts together, so the layout and the lookups
// change as one.
constexpr const char* LandingLayout = "UI_B01";
// Besides the fades this is the pause in _AskForTapAgain, so a shorter intro also shortens the
// time that a next step has to begin.
constexpr float IntroSeconds = 0.5f;
constexpr engine::Color Dimmed{0.7f, 0.7f, 0.7f};
// What is drawn behind and in front of the character.
constexpr int BackQueue = 3000, FrontQueue = 3100;
// These appear together at the end of the full intro. The logo isn't among them, as it has a fade
// and a scale of its own.
constexpr const char* IntroLayers[] = {"LANDING_UID", "LANDING_VERSION", "LANDING_PANEL"};

// Adds just what the object lacks, so a handler joins the events that are already there instead of
// a second component.
Ref<engine::TouchEvents> Touchable(const Ref<SceneObject>& object) {
  if (!object->GetComponent<engine::TouchArea>()) object->AddComponent<engine::TouchArea>();
  auto events = object->GetComponent<engine::TouchEvents>();
  return events ? events : object->AddComponent<engine::TouchEvents>();
}

// The head is a key and is looked up here, while the text is shown as given: callers translate it
// first.
Ref<KOVA_DialogBase> PushDialog(const std::string& head, const std::string& text) {
  return KOVA_Manager::Instance()->DialogPush(Common::Locale::Get(head), text);
}

bool BundlesWait() {
  return AssetBundleManager::GetInstance()->GetNumberOfBundlesToDownload() > 0;
}

// Whoever declines gives the battle up, unless it has ended.
DialogInfo::Ptr RestoreQuestion() {
  // There may be no battle progress at hand, hence the check before its fields are read. A battle
  // that is already decided gets a plain message without the warnings about a retreat.
  const auto battle = GameBattleLogic::GetInstance()->battleProgress();
  if (battle && (battle->isWon || battle->victory))
    return DialogInfo::OfMessage("DIALOG_CONFIRM_TITLE", "RESTORE_ENDED_BATTLE");

  constexpr engine::Color warning = engine::Color::FromBytes(251, 155, 155);
  auto warn = [&](const std::string& text) {
    auto label = DialogLabel::Make(text, 16, 390);
    label->SetTextColor(warning);
    label->alignment = Align::Center;
    return label;
  };
  auto info = DialogInfo::Make();
  info->minHeight = 285;
  info->title = "DIALOG_CONFIRM_TITLE";
  info->AddLine({DialogLabel::Make("D_BATTLE_TEXT_TYUDAN", 20)->SetAlignment(Align::Center)});
  info->AddLine({std::make_shared<DialogDividingLine>()});
  info->AddLine({warn("D_BATTLE_TEXT_HAKIKAKUNIN")});
  info->AddLine({DialogLabel::Make("", 8)});
  info->AddLine({warn(GameBattleLogic::GetInstance()->PriceAfterRetreat())});
  // This warning stands last and appears just for battles in which a retreat costs the damage
  // done.
  if (GameBattleLogic::GetInstance()->IsDamageLostByRetreat()) info->AddLine({warn("RETREAT_LOSES_DAMAGE")});
  return info;
}

}  // namespace

// ---- building

Ref<PsdUIWidget> LandingView::_Layer(const char* name) const {
  // For example "LANDING_UID" becomes "UI_B01/LANDING_UID". The folders "MASK" and "LANDING" are
  // looked up without this prefix, directly in _widgets.
  return _widgets.Item(std::string(LandingLayout) + "/" + name);
}

void LandingView::Init() {
  DebugOptions::StartConsole();
  using Wish = CV::ViewComponentState;
  headerComponent = footerComponent = bannerComponent = titleBarComponent = Wish::Hide;

  // The layout is trimmed and its folders are marked before BuildAll, since the widgets are made
  // from what it holds then. The _SetUp methods below look their layers up in _widgets and so must
  // follow it.
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup(LandingLayout);
  layout->RemoveUIInfosContains({"POPUP"});
  layout->AddIsGOFolderName({"MASK", "LANDING", "SUPORT"});
  layout->ParseWidgetType();
  _widgets = PsdUIBuilder::BuildAll(*layout, Object());
  ShortcutExtensions::SetAllChildAtlas(
      Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_Landing"));

  _SetUpCharacter();
  _SetUpNotice();
  _SetUpBanner();
  _SetUpLabels();
  Ref<SceneObject> support = CV::SharedComponents::ShareGameObject(
      Object(), *layout->GetUIInfo("REF_CHECK"), "BTN_Check", Type::smallBlue, "サポート", true);
  support->AddComponent<engine::Panel>()->SetDepth(3);

  // Black covers the view until _ShowCharacter fades it away; Reset makes it opaque again for the
  // next visit.
  _colorLayer = UIColorLayer::Create(engine::Color::Black);
  _colorLayer->Object()->SetParent(Object(), SceneObject::Keep::Local);
  // The way on from here begins with a tap, so a touch lock that is still held would leave the
  // player stuck on the title.
  if (TouchController::GetInstance()->IsLock()) TouchController::GetInstance()->ForceEnableTouch();
}

// Splits the layout's folder in two so that the character can stand between them: the background
// stays in the back panel, and the other children move to a new front panel with a higher queue
// number.
void LandingView::_SetUpCharacter() {
  Ref<SceneObject> back = _widgets.Item("LANDING")->Object();
  Ref<SceneObject> front = SceneObject::Create("FRONT", Object());
  front->SetLayer(SymbolicConstant::UI2DLayer);
  back->AddComponent<engine::Panel>()->SetOwnQueueNumber(BackQueue);
  front->AddComponent<engine::Panel>()->SetOwnQueueNumber(FrontQueue);
  // The loop runs over a copy of the list, because SetParent takes children out of the original
  // while it is being walked. The misspelt "BACKGROUD" matches the layer names of the layout, so
  // both must change together.
  for (SceneObject* child : std::vector(back->Children()))
    if (child->Name().find("BACKGROUD") == std::string::npos) child->SetParent(front);
  back->SetPosition({0, 0, 200});
  front->SetPosition({0, 0, 100});

  auto monster = CV::ResourceManager::GetInstance()->Load("Monsters/4000");
  Ref<SceneObject> character = monster->Make(Object());
  character->SetLayerOfTree(SymbolicConstant::UI2DLayer);
  // This comes to about 0.496 for both x and y.
  constexpr float scale = 150 * 0.003309235f;
  character->SetLocalScale({scale, scale, 1});
  character->SetLocalPosition({0, -851, 0});
  _character = character->GetComponentBelow<engine::SkeletonAnimation>();
  // Counts down to the special idle: with 4 the first four calls of _PlayIdle see 4, 3, 2 and 1
  // and play the usual one, and the fifth sees 0.
  _idlesLeft = 4;
  _PlayIdle();
  // The character stays hidden until an intro calls _ShowCharacter. Its animation component is
  // fetched above, while the object is still active.
  character->SetActive(false);
}

// After some usual idles comes a special one.
void LandingView::_PlayIdle() {
  // The test sees the value before the decrement. At 0 the counter drops to -1 and is drawn anew
  // at once: a draw of 4 stores 3, so three usual idles come before the next special one.
  bool special = _idlesLeft-- == 0;
  if (special) _idlesLeft = engine::Random::Range(4, 8) - 1;
  // Each animation is played once, and its completion calls this method again. That chain keeps
  // the character moving without a routine, so the StopAllRoutines of a tap doesn't freeze it.
  _character->Set(0, special ? "idle03" : "idle", false)->onCompleted.Add({this, &LandingView::_PlayIdle});
}

// While this notice is active the title plays the short intro, and the first tap just closes it;
// see _OnPressed.
void LandingView::_SetUpNotice() {
  _notice = _widgets.Item("MASK")->Object();
  // Its depth is well above the 3 that Init gives to the panel of the support button.
  _notice->AddComponent<engine::Panel>()->SetDepth(30);
  Ref<PsdUIWidget> plate = _Layer("MASK_PANEL");
  plate->uiSprite->SetSprite("DOWNLOAD_PAGE_ACTIVE");
  plate->uiSprite->SetColor(engine::Color::Black.WithAlpha(0.85f));
  plate->uiSprite->SetKind(engine::SpriteShape::Kind::Sliced);
  // Both sides grow tenfold, so a plate of 60 by 40 becomes 600 by 400. The sliced kind keeps the
  // sprite's borders from being stretched with it.
  plate->uiSprite->SetSize(10 * plate->uiSprite->Width(), 10 * plate->uiSprite->Height());
  for (auto [layer, text] : {std::pair("MASK_PANEL_TXT_TOP", "TITLE_NOTI_TOP"),
                             {"MASK_PANEL_TXT_MID", "TITLE_NOTI_MAIN"},
                             {"MASK_PANEL_TXT_TAP", "TITLE_NOTI_TAP"}})
    ShortcutExtensions::SetLocalizedText(_Layer(layer)->uiLabel, text);
}

// The layout's picture makes room for one that is downloaded.
void LandingView::_SetUpBanner() {
  Ref<PsdUIWidget> slot = _Layer("LANDING_AD");
  Ref<engine::SpriteWidget> sprite = slot->uiSprite;
  // The sprite is switched off but still supplies pivot, size and depth to the picture widget that
  // takes its place.
  sprite->SetEnabled(false);
  // Kept before anything moves the slot: _GetBanner shifts the banner away from here, and
  // OnDownloadComplete lets it slide back.
  _adPlace = slot->Object()->LocalPosition();
  _ad = slot->Object()->AddComponent<engine::PictureWidget>();
  _ad->SetPivot(sprite->GetPivot());
  _ad->SetSize(sprite->Width(), sprite->Height());
  _ad->SetDepth(sprite->Depth());
  Touchable(slot->Object())->onPress.Add({this, &LandingView::OnClickButton});

  // Who misses the support button doesn't mean the banner.
  Ref<SceneObject> gap = SceneObject::Create("Gap", slot->Object());
  gap->SetLayer(SymbolicConstant::UI2DLayer);
  gap->SetLocalPosition({-270, 0, 0});
  auto area = gap->AddComponent<engine::Widget>();
  area->SetSize(100, 100);
  // One above the banner, and without a press handler of its own, so a touch that lands here leads
  // to no banner action. As a child of the slot it moves along with the banner.
  area->SetDepth(sprite->Depth() + 1);
  gap->AddComponent<engine::TouchArea>();
}

void LandingView::_SetUpLabels() {
  Ref<PsdUIWidget> background = _Layer("LANDING_BACKGROUD_IMG_01");
  background->uiSprite->SetColor(Dimmed);
  // Panels that other screens have left raise the view's own area above its background.
  for (const Ref<SceneObject>& ground : {background->Object(), Object()})
    Touchable(ground)->onPress.Add({this, &LandingView::_OnPressed});

  Ref<Label> start = _Layer("LANDING_START_GAME_TXT")->uiLabel;
  start->SetEffect(engine::TextStyle::Effect::Shadow);
  start->SetEffectDistance({3, 3});
  ShortcutExtensions::SetLocalizedText(start, "UI_B01_5");
  start->Object()->SetParent(_Layer("LANDING_PANEL")->Object());  // it fades with its frame
  // This swing of the label's own alpha runs without end, apart from the fades of the frame that
  // is now its parent.
  Tween::To(start, &Label::Alpha, &Label::SetAlpha, IntroSeconds, 1)
      ->SetEase(Ease::InOutQuad)
      ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);

  Ref<Label> credit = _Layer("LANDING_CREDIT")->uiLabel;
  credit->SetText(credits.Get());
  credit->SetHeight(80);
  _Layer("LANDING_VERSION")->uiLabel->SetText("v" + CV::SystemInformation::versionFull());
  for (const char* name : {"LANDING_CREDIT", "LANDING_VERSION", "LANDING_UID"})
    ShortcutExtensions::AddOutline(_Layer(name)->uiLabel);
}

void LandingView::Reset(const CV::ViewOptions&) {
  auto accounts = UserAccountManager::GetInstance();
  // Taken once per visit and not updated by a login that happens during it. Offline mode counts as
  // having a profile too.
  _hasProfile = accounts->IsLocalAccountExistAndValid() || GameServer::GetInstance()->isOfflineMode();
  bool hasId = accounts->localAccount() && !accounts->localAccount()->uid.empty();
  _Layer("LANDING_UID")->uiLabel->SetText(hasId ? "UID: " + accounts->localAccount()->UID() : "UID:");
  // The full intro shrinks the logo from three times its size to 1 while it fades in.
  _Layer("LANDING_LOGO")->Object()->SetLocalScale({3, 3, 3});
  _Layer("LANDING_LOGO")->uiSprite->SetAlpha(0);
  // Equal ends and no duration set the alpha at once instead of animating it.
  for (const char* layer : IntroLayers) _Fade(layer, 0, 0, 0);
  _colorLayer->SetAlpha(1);
  _ad->SetTexture(nullptr);
  // With no banner set, a download that was asked for on an earlier visit finds nothing to match
  // in OnDownloadComplete and is dropped.
  _banner = {};
}

// It is used again, and the next visit has an intro of its own.
void LandingView::OnLeave() {
  // Otherwise a waiting _AskForTapAgain or an unfinished intro would go on fading layers after the
  // screen has been left.
  StopAllRoutines();
}

void LandingView::Cleanup() {
  BaseView::Cleanup();
  // OnLeave keeps the registration, so where no login has completed it ends here; a listener that
  // is gone must not stay with the manager.
  UserAccountManager::GetInstance()->UnregisterListener(this);
}

// ---- the ways in

void LandingView::OnEnter() {
  CV::ViewController::GetInstance()->HideBackground();
}

Routine LandingView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  // The intro runs as a routine of its own and isn't awaited, so the transition counts as finished
  // while the intro still plays and a tap can cut it short.
  StartRoutine(_notice->ActiveInScene() ? _ShortIntro() : _FullIntro());
}

void LandingView::_ShowCharacter() {
  _character->Object()->SetActive(true);
  _colorLayer->Fade(engine::Color::Clear, IntroSeconds);
}

Routine LandingView::_ShortIntro() {
  _ShowCharacter();
  co_await engine::Seconds(IntroSeconds);
}

// Counted from its start, the voice and the logo come at 0.5 seconds, the remaining layers and the
// banner at 2.0, and the end at 2.5. A tap in between stops it, and _FinishIntro makes up for what
// is left.
Routine LandingView::_FullIntro() {
  _ShowCharacter();
  co_await engine::Seconds(IntroSeconds);
  auto sounds = SoundManager::GetInstance();
  if (_hasProfile)
    sounds->PlayRandomVO(VoiceOver::VO_Landing_1, VoiceOver::VO_Landing_6);
  else
    sounds->PlayRandomVO(VoiceOver::VO_New_2, VoiceOver::VO_New_4);
  Tween::Scale(_Layer("LANDING_LOGO")->Object(), {1, 1, 1}, 1)->SetEase(Ease::OutExpo);
  _Fade("LANDING_LOGO", 0, 1, 1);
  co_await engine::Seconds(1.5);
  for (const char* layer : IntroLayers) _Fade(layer, 0, 1, IntroSeconds);
  _GetBanner();
  co_await engine::Seconds(IntroSeconds);
}

// Jumps to the state after the full intro, at whatever point the tap came. The routines must stop
// first, or the intro would go on and fade the layers in from 0 again.
void LandingView::_FinishIntro() {
  StopAllRoutines();
  _colorLayer->SetAlpha(0);
  _Layer("LANDING_LOGO")->Object()->SetLocalScale({1, 1, 1});
  _Fade("LANDING_LOGO", 0, 1, 1);
  for (const char* layer : IntroLayers) _Fade(layer, 1, 1, 0);
  // A tap before the intro reached its own request would otherwise leave the title without a
  // banner. One that was already chosen is kept.
  if (!_banner) _GetBanner();
}

void LandingView::_Fade(const char* layer, float from, float to, float seconds) {
  CV::TransitionShortcutExtensions::Fade(_Layer(layer)->Object(), from, to, seconds);
}

// ---- the banner

void LandingView::_GetBanner() {
  // The banner waits one picture height away from its place: with a height of 120 it starts 120
  // further along y and moves back once the picture is there.
  _ad->Object()->SetLocalPosition(_adPlace + engine::Vector3{0, static_cast<float>(_ad->Height()), 0});
  _banner = ServerConfig::GetInstance()->GetRandomBanner();
  if (_banner) DownloadController::GetInstance()->Download(_banner->url, this);
}

// The picture of an earlier visit may come late.
void LandingView::OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> result) {
  auto picture = result ? result->TryGetAsset<engine::Texture>() : nullptr;
  // Covers a failed download, an asset that isn't a texture and a visit without a banner.
  // Comparing the addresses keeps the picture and the action of a tap on the same banner.
  if (!picture || !_banner || url != _banner->url) return;
  _ad->SetTexture(picture);
  Tween::Move(_ad->Object(), _adPlace, 0.3);
}

// ---- from the tap to the home state

void LandingView::OnClickButton(Ref<SceneObject> button) {
  // Until _GetBanner has chosen one there is no banner, and a tap on its place does nothing.
  if (button->Name() == "AD" && _banner) _banner->DoAction();
  if (button->Name() == "BTN_Check") _OpenSuportMenu();
}

void LandingView::_OpenSuportMenu() {
  // With the registration a login that completes from here on continues in OnUserLoginCompleted,
  // just like one that began with a tap on the title.
  UserAccountManager::GetInstance()->RegisterListener(this);
  PushDialog("D_SUPPORT_HEADING_SUPPORTMENU", "")
      ->SetUpDialog(CV::ResourceManager::GetInstance()->Load("SupportContents"));
}

void LandingView::_OnPressed(Ref<SceneObject>) {
  // The tap that closes the notice doesn't start the game; it plays the full intro, which the
  // notice had held back.
  if (_notice->Active()) {
    _notice->SetActive(false);
    StartRoutine(_FullIntro());
    return;
  }
  // This also stops the _AskForTapAgain of an earlier tap, so there is one waiting routine at
  // most. It must come before the fade and the new routine below, as it would undo the one and end
  // the other.
  _FinishIntro();
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0003);
  _Fade("LANDING_PANEL", 1, 0, IntroSeconds);
  StartRoutine(_AskForTapAgain());

  auto bundles = AssetBundleManager::GetInstance();
  auto account = UserAccountManager::GetInstance()->localAccount();
  int64_t size = bundles->GetSizeOfBundlesToDownload();
  // The size is worth a question only for a player who is past the tutorial and has something to
  // load; the others log in straight away. _DownloadBundleFlow applies the same conditions after
  // the login.
  if (!_hasProfile || !account || !account->isTutorialFinished || size <= 0) return _LoginFlow();
  Ref<KOVA_DialogBase> dialog =
      PushDialog("DIALOG_CONFIRM_TITLE", AssetBundleManager::ConvertSizeForAppearance(size) +
                                             Common::Locale::Get("D_DOWNLOAD_CONFIRM"));
  dialog->SetUpDialog({this,
                       [this] {
                         // The dialog is closed before the login goes on, because _WaitsForPlayer
                         // and the dialogs that follow depend on what is open.
                         KOVA_Manager::Instance()->DialogDelete();
                         _LoginFlow();
                       }},
                      {}, {});
}

// True when nothing is under way: no request, no dialog, no other view on top and no state about
// to follow. A new kind of step on the way home has to show in one of these, or the start frame
// returns too early.
bool LandingView::_WaitsForPlayer() const {
  return !MRequestController::GetInstance()->IsBusy() && !DialogOrder::Top() &&
         CV::ViewController::GetInstance()->topView().Get() == this &&
         !CV::GameStateController::GetInstance()->nextState();
}

// Wherever the way home ends: a question closed without an answer, a refusal, no reply.
Routine LandingView::_AskForTapAgain() {
  do {
    // The condition must hold both before and after the pause. If a dialog closes and its request
    // starts 0.2 seconds later, the second check fails and the wait begins again.
    co_await engine::Until([this] { return _WaitsForPlayer(); });
    co_await engine::Seconds(IntroSeconds);  // one step may follow another
  } while (!_WaitsForPlayer());
  _Fade("LANDING_PANEL", 0, 1, IntroSeconds);
}

// Where the start got no configuration that this application can use, one comes first.
void LandingView::_LoginFlow() {
  // The registration comes before any request, so that the answers of the account manager reach
  // this view.
  UserAccountManager::GetInstance()->RegisterListener(this);
  if (ServerConfig::GetInstance()->IsSetUp()) return _Login();
  API::DataConfig({this, [this](const Server::Json::ConfigJson& reply) {
                     // After a refusal or an unusable configuration nothing more happens here;
                     // _AskForTapAgain shows the start frame, and the next tap asks again.
                     if (reply.respond != 1 || !ServerConfig::GetInstance()->Setup(reply)) return;
                     // The login waits for the asset information, since the choice of downloads
                     // after it is based on the waiting bundles.
                     AssetBundleManager::GetInstance()->LoadAssetInfo({this, &LandingView::_Login});
                   }});
}

void LandingView::_Login() {
  // Asks the account manager afresh instead of using _hasProfile, which is also true in offline
  // mode without a valid account.
  if (UserAccountManager::GetInstance()->IsLocalAccountExistAndValid())
    UserAccountManager::GetInstance()->LoginAccount(true);
  else
    _ShowTermsofServicePopup();
}

void LandingView::_ShowTermsofServicePopup() {
  auto info = DialogInfo::Make();
  info->title = "UI_J03_06";
  info->AddLine({DialogLabel::Make("UI_J03_08")->SetAlignment(Align::Center)});
  auto openTerms = [](const std::string&) { NativeCallBridge::OpenUrl(termsAddress.Get()); };
  info->AddLine({DialogButton::Make("UI_J03_06", Type::Menu, openTerms, true, SfxId::SE_0000)
                     ->SetAlignment(Align::Center)});
  info->AddBottomButton("SERVIS_CONFIRM_NO", Type::BottomCancel);
  info->AddBottomButton("SERVIS_CONFIRM_YES", Type::BottomOK,
                        {this, [this](const std::string&) {
                           // Set before the request, so that OnUserBindDeviceCompleted recognises
                           // the reply as the one to this question.
                           _checkingGuestAccount = true;
                           UserAccountManager::GetInstance()->LoginWithGuest();
                         }});
  DialogController::Show(info);
}

void LandingView::OnUserBindDeviceCompleted(bool isExist, const Server::Json::BindJson&) {
  // The flag is read and cleared in one step. LoginView starts guest logins as well, and their
  // replies reach this listener too while it is registered; without the flag they would open
  // another dialog here.
  if (!std::exchange(_checkingGuestAccount, false)) return;
  if (isExist)
    _ShowExistingAccount();
  else
    _ShowLoginView();
}

void LandingView::_ShowExistingAccount() {
  using Common::Locale;
  std::string text = Locale::Get("D_LOGIN_TEXT_USED") + "\n\n" + Locale::Get("D_LOGIN_TEXT_NOTE") + "\n" +
                     Locale::Get("D_LOGIN_TEXT_CAUTION");
  Ref<KOVA_DialogBase> dialog = PushDialog("UI_B02_5", text);
  // The first action belongs to the first text below: yes logs in with the account found, no leads
  // to the choice in LoginView.
  dialog->SetUpChoice([] { UserAccountManager::GetInstance()->LoginAccount(true); },
                      {this, &LandingView::_ShowLoginView});
  dialog->SetUpDialogButtonText(Locale::Get("D_GENERAL_BUTTON_HAI"), Locale::Get("D_GENERAL_BUTTON_IIE"), "");
}

void LandingView::_ShowLoginView() {
  // The push comes a frame later, when the dialog callback or reply that led here has returned.
  // The lambda must stay without captures: they would live in the temporary lambda object, which
  // is gone before the routine resumes.
  StartRoutine([]() -> Routine {
    co_await engine::NextFrame();
    CV::ViewController::GetInstance()->PushView("LoginView");
  }());
}

void LandingView::OnUserLoginCompleted() {
  // The login is done, so later account events must not start this path a second time.
  UserAccountManager::GetInstance()->UnregisterListener(this);
  if (GameControl::GetInstance()->IsRestoreDataExist())
    _ShowRestoreDialog();
  else
    _DownloadBundleFlow({this, &LandingView::_ToNextState});
}

// Both answers pass through the downloads, with different ends: cancel first gives the battle up
// and then heads for the home state, OK goes back into the battle.
void LandingView::_ShowRestoreDialog() {
  DialogInfo::Ptr info = RestoreQuestion();
  info->AddBottomButton("LABEL_CANCEL", Type::BottomCancel,
                        {this, [this](const std::string&) {
                           GameResultLogic::GetInstance()->GiveUpInterruptedBattle(
                               {this, [this] {
                                  // NOLINTNEXTLINE(clang-analyzer-core.CallAndMessage): `this` is never null
                                  _DownloadBundleFlow({this, &LandingView::_ToNextState});
                                }});
                         }});
  info->AddBottomButton("LABEL_OK", Type::BottomOK, {this, [this](const std::string&) {
                                                       // NOLINTNEXTLINE(clang-analyzer-core.CallAndMessage)
                                                       _DownloadBundleFlow({this, &LandingView::_Restore});
                                                     }});
  DialogController::Show(info);
}

void LandingView::_Restore() {
  // The adventure's state is put back first, before the flow that returns to the battle starts.
  AdventureState::Restore();
  GameControl::GetInstance()->RestoreFlow();
}

// Calls next exactly where no download is due; otherwise DownloadView receives it as "OnComplete".
// A player who had no profile at Reset or is still in the tutorial goes on even while bundles
// wait.
void LandingView::_DownloadBundleFlow(engine::Action<> next) {
  auto account = UserAccountManager::GetInstance()->localAccount();
  if (BundlesWait() && _hasProfile && account && account->isTutorialFinished)
    CV::ViewController::GetInstance()->PushView("DownloadView", {{"OnComplete", next}});
  else
    next();
}

void LandingView::_ToNextState() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);
}
