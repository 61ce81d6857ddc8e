/*
 * Runs the cycle that the tutor-raising screens share: set a target, preview it on the server, ask
 * the player, commit, and set the target again from the inventory. _SetTarget is the hub,
 * resetting the price before it hands over to the screen's own _ShowTarget. _newestPreview numbers
 * the requests, so that a late reply can't overwrite a newer choice. _Build must run before Reset,
 * since setting a target writes to the labels and the button made there. Icons are borrowed from
 * shared managers and go back in Cleanup.
 */
#include "screens/cards/raising/TutorRaisingView.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "screens/cards/CardScreens.h"
#include "screens/cards/raising/HeroReinforceView.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ScreenParts.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(TutorRaisingView, BaseView)

namespace {

constexpr const char* TargetPlace = "TUTOR_BTNR_TUTOR_ICON_BG_01";
constexpr float TargetSize = 320;

}  // namespace

void TutorRaisingView::_Build(const char* layout, const std::vector<std::string>& folders,
                              const char* coinLayer) {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions.title = GetTitle();
  CardScreens::AddHall(Object());
  _layout = ScreenLayout(layout);
  _layout.Build(Object(), folders);
  _Write("TUTOR_HEADING", GetTitle());
  use_coin_label = _layout.Label(coinLayer);
  _decideButton =
      ScreenParts::AddButton(*this, _layout.Layer("BTN_GROUP"), _layout.Rect("TUTOR_REF_DECIDE_POS"),
                             "BTN_DECIDE", ButtonType::BottomOK, "REINFORCE_BTN_LABEL_DECIDE");
}

void TutorRaisingView::Reset(const CV::ViewOptions& options) {
  target_icon = CardIconDiamondManager::GetInstance()->Get();
  target_icon->Object()->SetParent(_layout.Layer(TargetPlace), SceneObject::Keep::Local);
  target_icon->Object()->SetLocalPosition({-1, -40, 0});
  target_icon->ShowElement(Game::Element::None);
  target_icon->ShowTierRare(false);

  // The tutor itself wins over an id. A picker that switched back to this screen brings
  // SELECT_BACK and the id, which is looked up in the inventory. If neither gives a tutor, the
  // null target still goes through _SetTarget, so that the screen shows its empty state.
  auto tutor = options.Get<std::shared_ptr<Tutor>>("Tutor");
  if (!tutor && options.IsKeyExist("SELECT_BACK"))
    tutor = LocalPlayer::Profile().inventory.GetTutor(options.Get<uint32_t>("SELECT_TUTOR"));
  _SetTarget(tutor);
}

void TutorRaisingView::Cleanup() {
  // Makes a preview that is still on its way count as old; its reply would otherwise write to a
  // screen whose target and icons are gone.
  ++_newestPreview;
  select_hero = nullptr;
  _ReturnCardIcon();
  if (!target_icon) return;
  target_icon->Object()->SetActive(true);  // whoever borrows it next gets it as it is
  // The exchange leaves target_icon empty, so a second Cleanup stops at the check above and can't
  // return the same icon twice.
  CardIconDiamondManager::GetInstance()->Return(std::exchange(target_icon, {}));
}

// The icon stays in _itemIconList until _ReturnCardIcon hands it back; a screen that refills a
// slot must call that first.
Ref<RewardIcon> TutorRaisingView::_BorrowItemIcon(const std::string& slot) {
  Ref<RewardIcon> icon = _itemIconList.emplace_back(RewardIconManager::GetInstance()->Get());
  icon->Object()->SetParent(_layout.Layer(slot), SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition({});
  icon->SetDepth(IconDepth);
  return icon;
}

void TutorRaisingView::_ReturnCardIcon() {
  for (const auto& icon : std::exchange(_itemIconList, {})) RewardIconManager::GetInstance()->Return(icon);
}

engine::Routine TutorRaisingView::OnTransitionIn() {
  return CardScreens::Fade(Object(), 0, 1);
}

engine::Routine TutorRaisingView::OnTransitionOut() {
  return CardScreens::Fade(Object(), 1, 0);
}

bool TutorRaisingView::OnBackButtonEvent() {
  CardScreens::OpenTutorList();
  return true;
}

void TutorRaisingView::OnClickButton(Ref<SceneObject> button) {
  // Deciding needs a target, while the icon's place opens the picker just when there is none.
  if (button->Name() == "BTN_DECIDE" && select_hero) _OnDecide();
  if (button->Name() == "ICON_BG_01" && !select_hero) ChangeMember();
}

// ---- The target

void TutorRaisingView::_SetTarget(std::shared_ptr<Tutor> tutor) {
  // The number goes up even when the same tutor is set again, because the choice that the pending
  // preview was asked for is dropped too.
  ++_newestPreview;
  select_hero = std::move(tutor);
  for (const char* hint : {"NOBODY_IMG", "NOBODY_TXT"}) _layout.Layer(hint)->SetActive(!select_hero);
  _Write("TUTOR_NAME", select_hero ? select_hero->name() : "");
  target_icon->Object()->SetActive(select_hero != nullptr);
  if (select_hero) {
    target_icon->ShowCharacter(select_hero->monsterId());
    target_icon->SetIconSize(TargetSize);
    target_icon->SetDepth(_layout[TargetPlace]->uiSprite->Depth() + 1);
    target_icon->SetAllColor(engine::Color::White);
  }
  // This comes before _ShowTarget, which may start a preview of its own or write its own values.
  // The old price and an enabled button would otherwise outlast the target they belonged to.
  _SetPrice(0, false);
  _ShowTarget();
}

CV::ViewOptions TutorRaisingView::_PickerOptions(std::string title, std::string backView,
                                                 CardPicked onPicked) {
  return {{"Title", std::move(title)},
          {"BackView", std::move(backView)},
          {"InventoryLayout", InventoryLayout::ChooseOne},
          {"SelectedCardMax", 1},
          {"DisableBigX", true},
          {"CardChangeMember", std::move(onPicked)},
          {HeroReinforceView::REINFORCE_TAG, true},
          {"SelectingList", CardIds()}};
}

void TutorRaisingView::ChangeMember() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  // The picker lies on top of this screen, which therefore stays alive and takes the new target
  // directly, without options.
  auto take = [this](uint32_t id) {
    CardScreens::PlayChoiceVoice();
    CV::ViewController::GetInstance()->PopView();
    _SetTarget(LocalPlayer::Profile().inventory.GetTutor(id));
  };
  CV::ViewController::GetInstance()->PushView("SimpleTutorInventoryView",
                                              _PickerOptions(Locale::Get("UI_F02_1"), "POP", {this, take}));
}

// ---- Preview and commit

void TutorRaisingView::_Preview() {
  _SetPrice(0, false);
  // If preview 5 is pending and the player chooses again, 6 becomes the newest; the reply to 5
  // then fails the comparison and is dropped, whether it brings values or a refusal.
  const uint32_t preview = ++_newestPreview;
  const engine::Action<> forget{this, [this, preview] {
                                  if (preview == _newestPreview) _ForgetChoice();
                                }};
  const OnRaised onReply{this, [this, preview, forget](const Reply& reply) {
                           if (preview != _newestPreview) return;
                           // A refusal passes the same callback as a failed request, and that
                           // callback compares the number once more, since the player may have
                           // chosen anew by the time it runs.
                           if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, forget);
                           _ShowPreview(reply.data);
                         }};
  AskServer([&] { _preview = _Send(true, onReply); }, forget);
}

bool TutorRaisingView::IsPreviewUnderWay() const {
  using enum CV::BestRequest::RequestStates;
  // Before the first preview _preview is empty, which counts as none under way.
  return _preview && (_preview->state() == Start || _preview->state() == Connecting);
}

void TutorRaisingView::_SetPrice(int32_t coins, bool canDecide) {
  need_coin = coins;
  use_coin_label->SetText(std::to_string(coins));
  _decideButton->SetEnabled(canDecide);
}

bool TutorRaisingView::CanDecide() const {
  return _decideButton->Enabled();
}

bool TutorRaisingView::_CheckCoins(const char* title, const char* message) const {
  // Coins equal to the price are enough.
  if (LocalPlayer::Profile().coins() >= need_coin) return true;
  DialogController::Show(title, message);
  return false;
}

void TutorRaisingView::_Ask(const DialogInfo::Ptr& question) {
  auto* tutorial = TutorialController::GetInstance();
  // The OK button just sets this flag, and the commit waits for the dismissal. The flag is shared
  // because the button's callback and the dismissal's each hold a copy of the pointer.
  auto isAccepted = std::make_shared<bool>(false);
  question->tutorial_ex_setting = tutorial->IsAnyRunning();
  question->AddBottomButton("LABEL_NO", ButtonType::BottomCancel, {},
                            !tutorial->IsRunning(TutorialController::Flow::Basic), SfxId::SE_0000);
  question->AddBottomButton(
      "LABEL_OK", ButtonType::BottomOK, [isAccepted](const std::string&) { *isAccepted = true; }, true,
      SfxId::SE_0000);
  engine::Action<> commit(this, &TutorRaisingView::_Commit);
  // The handler already on the question is copied before it is replaced, and runs first. Callers
  // must therefore add their icon rows before _Ask; a handler set afterwards would replace this
  // one, and OK would commit nothing.
  question->dismissCallback = [returnIcons = question->dismissCallback, isAccepted, commit] {
    returnIcons();
    if (*isAccepted) commit();
  };
  DialogController::Show(question);
}

void TutorRaisingView::_Commit() {
  // The target may have gone while the question was open, and _Send reads its id.
  if (!select_hero) return;
  Commit(
      *this, [this](OnRaised onReply) { return _Send(false, std::move(onReply)); },
      {this,
       [this](const Reply&) {
         if (!select_hero) return;  // it has left meanwhile
         // Fetches the tutor anew by id, so that the screen shows the raised values and the used
         // choice is cleared. If the inventory no longer has it, the target becomes null and
         // _OnRaised is skipped.
         _SetTarget(LocalPlayer::Profile().inventory.GetTutor(select_hero->id()));
         if (select_hero) _OnRaised();
       }},
      true);
}
