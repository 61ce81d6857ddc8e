// The dialogs of the friend list.
#include "data/game/ServerConfig.h"
#include "data/player/PortfolioReplies.h"
#include "data/stages/StageReplies.h"
#include "foundation/text/Locale.h"
#include "guild/friends/FriendListView.h"
#include "guild/friends/FriendReplies.h"
#include "screens/menu/profile/PlayerInfoView3.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogInput.h"

using Common::Locale;
using engine::Action;
using Page = HelperListView::Page;
using Type = DialogButton::ButtonType;

namespace {

constexpr auto Center = DialogItem::Alignment::Center;
// Titles are passed on as bare pointers and kept in callbacks, so they have to outlive the
// dialogs, as these constants do.
constexpr const char *FriendTitle = "FRIEND_LIST_TITLE", *RequestTitle = "FRIEND_REQUEST_TITLE",
                     *BlackTitle = "BLACK_LIST_TITLE";

// The text may hold a player's name.
DialogInfo::Ptr Dialog(const char* title, const std::string& text = "") {
  auto info = DialogInfo::Make();
  info->title = title;
  if (text.empty()) return info;
  auto label = DialogLabel::Make(text);
  label->marks = false;
  info->AddLine({label->SetAlignment(Center)});
  return info;
}

DialogItem::Callback Runs(Action<> action) {
  return [action = std::move(action)](const std::string&) { action(); };
}

// It leaves the dialog open.
void AddMenuLine(const DialogInfo::Ptr& info, const std::string& name, Action<> action, bool enable = true) {
  auto button = DialogButton::Make(name, Type::Menu, Runs(std::move(action)), enable);
  // The entry's action may open a question on top, and whoever answers no is back at the menu.
  // Actions that should close it are wrapped in _Closes.
  button->dontDismiss = true;
  info->AddLine({button->SetAlignment(Center)});
}

}  // namespace

// What can be done about one player: the dialog of a row, and all that follows from it.
class FriendListView::Talk {
 public:
  // A Talk may be gone before its dialogs are: the callbacks copy the view, the card and the
  // pointers they need instead of keeping `this`.
  Talk(engine::Ref<FriendListView> view, Card card) : _view(view), _card(std::move(card)) {}

  void OfFriend() {
    // Read once, when the menu is built. It decides the wording of the favourite entry, and it
    // disables removal and blocking, so a favourite has to be released before either.
    const bool isFavourite = _card->favorite;
    // The next tap would undo it, so it counts even if the lists don't come anew.
    const Action<> change = [card = _card, isFavourite] { card->favorite = !isFavourite; };
    auto menu = _Begin(FriendTitle);
    _OfferProfile(menu);
    AddMenuLine(menu, "解消",
                _Confirmed(FriendTitle, _Named("FRIEND_REMOVE_CONFIRM"), "FRIEND_SELECT_REMOVE",
                           _Sends(API::FriendRemove, FriendTitle, "FIREND_REMOVE_COMPETE", Page::coin)),
                !isFavourite);
    AddMenuLine(menu, "ブラックリスト",
                _Confirmed(FriendTitle, _Named("BLACK_LIST_ADD_MES"), "LABEL_YES", Blocks(Page::coin)),
                !isFavourite);
    AddMenuLine(
        menu, "お気に入り",
        _Confirmed(FriendTitle,
                   _card->name + (isFavourite ? "をお気に入り解除しますか?" : "をお気に入りに登録しますか?"),
                   "LABEL_OK",
                   _Sends(API::FriendFavorite, FriendTitle, isFavourite ? "解除しました" : "登録しました",
                          Page::coin, change)));
    _Show(menu, Type::BottomBack);
  }

  void OfSentRequest() {
    auto menu = _Begin(FriendTitle, _Named("FRIEND_REQUEST_CANCEL_CONFIRM"));
    _OfferProfile(menu);
    menu->AddBottomButton("LABEL_NO", Type::BottomCancel);
    // This is a bottom button without dontDismiss, so unlike the menu entries its request isn't
    // wrapped in _Closes.
    menu->AddBottomButton(Type::BottomOK, Runs(_Sends(API::FriendReject, FriendTitle,
                                                      "FRIEND_REQUEST_CANCEL_COMPLETE", Page::item)));
    DialogController::Show(menu);
  }

  void OfReceivedRequest() {
    auto menu = _Begin(RequestTitle, _Named("D_FRIEND_TEXT_KYOKA"));
    _OfferProfile(menu);
    AddMenuLine(
        menu, "UI_E05_2",
        _Closes(_Sends(API::FriendAccept, RequestTitle, _Named("FRIEND_ACCEPT_COMPLETE"), Page::soulRoll)));
    // With an empty message no dialog follows the refusal of a request; the lists are loaded again
    // at once.
    AddMenuLine(menu, "UI_E05_3", _Closes(_Sends(API::FriendReject, RequestTitle, "", Page::soulRoll)));
    _Show(menu, Type::BottomCancel);
  }

  void OfBlocked() {
    auto menu = _Begin(BlackTitle);
    AddMenuLine(
        menu, "BLACK_LIST_REMOVE_BTN_LABEL",
        _Confirmed(BlackTitle, _Named("BLACK_LIST_REMOVE_MES"), "LABEL_YES",
                   _Sends(API::FriendRemoveBlackList, BlackTitle, "BLACK_LIST_COMPLETE", Page::coin)));
    _Show(menu, Type::BottomBack);
  }

  void OfFound() {
    auto menu = _Begin(FriendTitle);
    _OfferProfile(menu);
    AddMenuLine(menu, "申請",
                _Confirmed(FriendTitle, _Named("FRIEND_REQUEST_MAIN"), "LABEL_OK",
                           _Sends(API::FriendRequest, FriendTitle, _card->name + " へフレンド申請しました",
                                  Page::coin)));
    _Show(menu, Type::BottomBack);
  }

  // Also used by OpenProfile, which hands this action to the profile screen; hence the page to
  // show afterwards is a parameter.
  Action<> Blocks(Page after) const {
    return _Sends(API::FriendAddBlackList, FriendTitle, "BLACK_LIST_COMPLETE", after);
  }

 private:
  std::string _Named(const char* key) const { return Locale::Get(key, "@NAME", _card->name); }

  DialogInfo::Ptr _Begin(const char* title, const std::string& text = "") {
    auto menu = Dialog(title, text);
    // Has to be set before any entry is added, because _Closes copies _menu when it is called; an
    // earlier copy would be empty and would close nothing. The pointer is weak since the menu
    // holds its buttons and they hold these callbacks: a strong one would keep the dialog alive in
    // a circle.
    _menu = menu;
    // The callback shares the pointer and not the action itself, so it runs whatever has been
    // stored there by the time the menu closes.
    menu->dismissCallback = [afterwards = _afterwards] { (*afterwards)(); };
    return menu;
  }

  static void _Show(const DialogInfo::Ptr& menu, Type closing) {
    menu->AddBottomButton(closing);
    DialogController::Show(menu);
  }

  // The request, its message if there is one, and then the lists anew: a refusal may say that they have
  // changed.
  template <class Reply>
  Action<> _Sends(const API::Endpoint<Reply, uint32_t>& endpoint, const char* title,
                  const std::string& message, Page after, const Action<>& onAccepted = {}) const {
    const Action<> reload(_view, [view = _view, after] { view->_LoadLists(after); });
    // A refusal shows its own message and is given the reload. After an accepted request
    // onAccepted runs first; then the lists are loaded at once, or, where there is a message, when
    // its dialog is dismissed.
    auto onReply = [title, message, reload, onAccepted](const Reply& reply) {
      if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, reload);
      onAccepted();
      if (message.empty()) return reload();
      auto info = Dialog(title, message);
      info->dismissCallback = reload;
      _Show(info, Type::BottomOK);
    };
    // The endpoint is held by reference and must outlive the dialog; the callers pass those of
    // API. Nothing is sent until the returned action runs.
    return [&endpoint, uid = _card->uid, view = _view, onReply] { endpoint(uid, {view, onReply}); };
  }

  Action<> _Closes(const Action<>& action) const {
    // The menu is hidden before the action starts, so what the action shows doesn't end up on top
    // of it. If the menu has already gone, just the action runs.
    return [menu = _menu, action] {
      if (DialogInfo::Ptr open = menu.lock()) DialogController::Hide(open);
      action();
    };
  }

  Action<> _Confirmed(const char* title, const std::string& question, const char* yes,
                      const Action<>& action) const {
    // Building the action opens nothing; the question appears when it is run. No has no callback
    // and leaves the menu below as it was, while yes closes the menu and then acts.
    return [title, question, yes, closes = _Closes(action)] {
      auto info = Dialog(title, question);
      info->AddBottomButton("LABEL_NO", Type::BottomCancel);
      info->AddBottomButton(yes, Type::BottomOK, Runs(closes));
      DialogController::Show(info);
    };
  }

  void _OfferProfile(const DialogInfo::Ptr& menu) const {
    auto onReply = [talk = *this](const Server::Json::GetPortfolioJson& reply) {
      if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
      *talk._afterwards = {talk._view,
                           [view = talk._view, card = talk._card, reply] { view->OpenProfile(card, reply); }};
      talk._Closes({})();
    };
    AddMenuLine(menu, "UI_J05_1", [view = _view, uid = _card->uid, onReply] {
      API::UserGetProfile(uid, {view, onReply});
    });
  }

  engine::Ref<FriendListView> _view;
  Card _card;
  std::weak_ptr<DialogInfo> _menu;
  std::shared_ptr<Action<>> _afterwards = std::make_shared<Action<>>();  // when the menu has left
};

void FriendListView::OnClickMember(std::shared_ptr<HelperCardItem> card) {
  static constexpr void (Talk::*byPage[])() = {&Talk::OfFriend, &Talk::OfSentRequest,
                                               &Talk::OfReceivedRequest, &Talk::OfBlocked, &Talk::OfFound};
  // none has no entry in the table, which starts with the page of value 1. Page 3, for example,
  // takes byPage[2], OfReceivedRequest. Rows therefore do nothing while the lists are being
  // loaded.
  if (_currentPage == Page::none) return;
  Talk talk(this, std::static_pointer_cast<FriendCardItem>(card));
  (talk.*byPage[static_cast<size_t>(_currentPage) - 1])();
}

void FriendListView::OpenProfile(const Card& card, const Server::Json::GetPortfolioJson& json) {
  // Where blocking the player leads, by the page from which the profile was opened.
  constexpr Page After[] = {Page::BlackList, Page::coin,      Page::item,
                            Page::Serch,     Page::BlackList, Page::coin};
  // The table is indexed by the page value itself, without the -1 of OnClickMember, since it has
  // an entry for 0 as well: page 2 gives Page::item.
  PlayerInfoView3::OpenInfoView(json, *card,
                                Talk(this, card).Blocks(After[static_cast<size_t>(_currentPage)]), 0, {});
}

// ---- Searching and sorting

void FriendListView::_OpenSearchDialog() {
  auto info = Dialog("フレンド検索", "ユーザーのIDを入力してください");
  auto input = DialogInput::Make("id")->SetSize(300, 45)->SetCharacterLimit(ServerConfig::playerNameLimit);
  info->AddLine({input->SetAlignment(Center)});
  info->AddBottomButton(Type::BottomBack);
  info->AddBottomButton(Type::BottomOK);
  info->resultCallback = {this, [this](const DialogResult& result) {
                            // The OK button was added without a name of its own, and the result
                            // tells it by this label. Leaving by the back button searches nothing.
                            if (result.buttonName == "LABEL_OK") _Search(result.GetInputField("id"));
                          }};
  DialogController::Show(info);
  input->SetDefaultText("");  // else the empty field shows its name
}

void FriendListView::_Search(const std::string& typed) {
  auto onReply = [this](const Server::Json::FriendListJson& reply) {
    Tab& results = _Tab(Page::Serch);
    auto found = std::make_shared<FriendCardItem>(reply.data.searchUserData);
    if (found->IsValid()) {
      // A search yields one player at most, so the new card replaces the earlier result instead of
      // joining it.
      results.cards = {found};
      _currentPage = Page::none;  // also where that page shows an earlier result
      return _ChangeToPage(results.button);
    }
    // An empty field leaves the earlier result on its page; a text that makes no valid card clears
    // it.
    if (!reply.data.searchUserData.empty()) results.cards.clear();
    DialogController::Show("結果", "誰も見つかりませんでした");
  };
  API::FriendSearch(typed, {this, onReply});
}

void FriendListView::_OpenChoice(const char* question, const std::vector<const char*>& names,
                                 int32_t* choice) {
  auto info = Dialog("ソート", question);
  // The position of a name is the value it stores: of two names the first writes 0 and the second
  // 1. Reordering the names would change the meaning of values already stored in the preferences.
  for (int32_t value = 0; const char* name : names) {
    // Written through the pointer when the entry is tapped, so the target must outlive the dialog;
    // the callers pass static globals. The dialog stays open, so several orders can be tried in
    // turn, and cancelling doesn't bring back the former one.
    AddMenuLine(info, name, {this, [this, choice, value] {
                               *choice = value;
                               RefreshList(false, true);
                             }});
    ++value;
  }
  info->maxHeight = 760;
  info->AddBottomButton(Type::BottomCancel);
  DialogController::Show(info);
}
