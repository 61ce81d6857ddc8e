/*
 * Runs the friend page: lists of friends, sent requests and received requests, a search, sorting,
 * and the buttons of each row. GetDataList builds the rows of all three lists under one parent,
 * and TabSwitchList shows one list by switching rows on and off. A watching routine brings later
 * lists to _OnLook, which changes only the rows that came or went. A row's button asks a question,
 * sends the answer through Sends and ends in GetDataList again. The kind of a list is its index in
 * _lists and in _Tabs, so the three orders must agree.
 */
#include "frontend2/menu/FriendView.h"

#include <algorithm>
#include <map>

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "data/cards/Tutor.h"
#include "data/player/PortfolioReplies.h"
#include "data/stages/StageReplies.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/cards/CharactorView.h"
#include "frontend2/menu/ProfileContents.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "guild/friends/FriendReplies.h"
#include "guild/friends/FriendWatch.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"

using Common::Locale;
using engine::Action;
using engine::Ref;
using Keys = FriendSortContents;
using Kind = FriendElementType;
using Row = FriendPanelElement;

DESCRIBE(FriendView, KOVA_BaseVIew, {"friends", &FriendView::FriendTab}, {"sent", &FriendView::ApplyTab},
         {"received", &FriendView::PendingTab}, {"ascending", &FriendView::SortReverseButton},
         {"search", &FriendView::SearchButton}, {"sort", &FriendView::SortButton},
         {"sortText", &FriendView::SortText}, {"rows", &FriendView::ElementParent},
         {"nobody", &FriendView::_nobody}, {"badge", &FriendView::_pendingBadge},
         {"news", &FriendView::_news}, {"scroll", &FriendView::_scroll}, {"row", &FriendView::FriendPrehub})
DESCRIBE(FriendSortContents, engine::Component, {"level", &Keys::m_Level}, {"attribute", &Keys::m_Attribute},
         {"hitPoint", &Keys::m_HitPoint}, {"attack", &Keys::m_Attack}, {"speed", &Keys::m_Speed},
         {"rarity", &Keys::m_Rarity}, {"login", &Keys::m_Login})
DESCRIBE(FriendPanelElement, engine::Component, {"even", &Row::BackImage_1}, {"odd", &Row::BackImage_2},
         {"icon", &Row::Charactor_Icon}, {"card", &Row::Charactor_Icon_Button},
         {"profile", &Row::FliendPanel_Button}, {"remove", &Row::Button_Anlock},
         {"accept", &Row::Button_Approval}, {"refuse", &Row::Button_Refusal},
         {"withdraw", &Row::Button_Delete}, {"request", &Row::Button_Request}, {"level", &Row::Level_Text},
         {"name", &Row::UserName_Text}, {"login", &Row::Login_Text})

namespace {

// In the order of `FriendView::Sort`.
constexpr struct {
  // A pointer to the member, so that the table can name a button before any sort dialog exists.
  Ref<engine::CanvasButton> Keys::*button;
  const char* name;
  FriendListSort field;
} SortKeys[] = {{&Keys::m_Level, "D_FILTER_LAVEL_LEVEL", FriendListSort::Level},
                {&Keys::m_Attribute, "UI_C02_02", FriendListSort::Element},
                {&Keys::m_HitPoint, "UI_C02_08", FriendListSort::Hp},
                {&Keys::m_Attack, "UI_C02_07", FriendListSort::Atk},
                {&Keys::m_Speed, "UI_C05_S3", FriendListSort::Spd},
                {&Keys::m_Login, "V_FRIEND_LAVEL_SAISHULOGIN", FriendListSort::LoginTime},
                {&Keys::m_Rarity, "UI_C02_10", FriendListSort::Rare}};

const auto& ChosenKey() {
  // The value of the chosen sort is the index, so a new sort needs its entry at the same place in
  // the table.
  return SortKeys[static_cast<size_t>(*FriendView::sort_type)];
}

// The text may hold a player's name.
Ref<KOVA_DialogBase> Push(const char* head, const std::string& text = "") {
  const Ref<KOVA_DialogBase> dialog = KOVA_Manager::Instance()->DialogPush(Locale::Get(head), text);
  // The style is read, changed in this one property and written back, so the rest of it stays as
  // the dialog has it.
  engine::TextStyle style = dialog->m_MainText->Style();
  style.marks = false;
  dialog->m_MainText->SetStyle(style);
  return dialog;
}

Ref<engine::SceneObject> Place(const Ref<KOVA_DialogBase>& dialog, const char* contents) {
  return dialog->SetUpDialog(CV::ResourceManager::GetInstance()->Load(contents));
}

// Sends a change about one player, and then loads the lists anew: a refusal may say that they have changed.
template <class Reply>
Action<> Sends(const API::Endpoint<Reply, uint32_t>& endpoint, uint32_t uid, Ref<FriendView> view,
               const std::string& news = "") {
  // A respond of 1 means that the change was made. The news is shown only then, and of the calls
  // below only the friend request passes one.
  auto onReply = [view, news](const Reply& reply) {
    if (reply.respond != 1)
      LocalPlayer::ShowRefusal(reply);
    else if (!news.empty())
      view->Tell(news);
    view->GetDataList();
  };
  // The press and the reply are both tied to the view and not to the row, as the row may be
  // destroyed before the reply comes. The endpoint is held by reference and must outlive the
  // button.
  return {view, [&endpoint, uid, view, onReply] { endpoint(uid, {view, onReply}); }};
}

}  // namespace

// ---- The screen

void FriendView::Init() {
  // The counter gives each tab its kind by place: 0 is Friend, 1 is Apply, 2 is Pending. Each
  // handler keeps its own copy of the number.
  for (int32_t kind = 0; const Toggle& tab : _Tabs()) {
    tab->onChange.Add({this, [this, kind](bool) { TabSwitchList(static_cast<Kind>(kind)); }});
    ++kind;
  }
  SearchButton->onClick.Add({this, &FriendView::OpenSerchDialog});
  SortButton->onClick.Add({this, &FriendView::OpenSortDialog});
  // On stands for 0, as in SwitchSort. It is set before the handler is added, so showing the kept
  // direction doesn't start a sort.
  SortReverseButton->SetOn(*sort_dir == 0);
  SortReverseButton->onChange.Add({this, &FriendView::SwitchSort});
  _ShowSortKey();
  GetDataList();
  StartRoutine(WatchFriends({this, &FriendView::_OnLook}));
}

void FriendView::Exit() {
  KOVA_BaseVIew::Exit();
  engine::Destroy(Object(), _individualTranDuration);
}

// Where it fails the old lists stay in use, and without any the page leads back.
void FriendView::GetDataList() {
  auto onReply = [this](const Server::Json::FriendListJson& reply, const Action<>& onListed) {
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    // Tells AskServer that the lists have come. A refusal has returned above without this call and
    // before anything was cleared.
    onListed();
    _isListed = true;
    // The references go first and the objects after them. All children of the parent are
    // destroyed, not just the listed rows, since the row of a search is in none of the lists.
    _lists = {};
    while (ElementParent->ChildCount() > 0) engine::Destroy(ElementParent->Child(0));
    _AddRows(Kind::Friend, reply.data.friends);
    _AddRows(Kind::Apply, reply.data.request);
    _AddRows(Kind::Pending, reply.data.receive);
    _ShowBadge();
    FriendTab->SetOn(true);
    // Called directly too, so that the new rows are shown even where the tab was already on.
    TabSwitchList(Kind::Friend);
  };
  auto ask = [this, onReply](const Action<>& onListed) {
    // Both functions are captured as copies, because the reply comes after this call has returned.
    API::FriendList(0, {this, [=](const auto& reply) { onReply(reply, onListed); }});
  };
  // The menu may still be closing, so this is no press of the back button.
  AskServer(ask, {}, {this, [this] {
                        // Once a list has been shown, a later failure leaves the page open with
                        // its old rows.
                        if (!_isListed) CV::ViewController::GetInstance()->topView()->OnBackButtonEvent();
                      }});
}

void FriendView::_ShowBadge() {
  // The last list is that of the received requests, so the badge stands there while somebody waits
  // for an answer.
  _pendingBadge->SetActive(!_lists.back().empty());
}

// Others may ask, answer or leave while the lists are open.
void FriendView::_OnLook(const Server::Json::FriendListJson& reply) {
  // Until the first lists are built there are no rows to compare with, and GetDataList will bring
  // them all.
  if (!_isListed) return;
  _Follow(Kind::Friend, reply.data.friends);
  _Follow(Kind::Apply, reply.data.request);
  _Follow(Kind::Pending, reply.data.receive);
  _ShowBadge();
}

// Who stays keeps his row and its place, and the new ones come last.
void FriendView::_Follow(Kind type, const Records& records) {
  // Starts with everybody in the reply, and loses those who already have a row, so the new ones
  // are left. With rows for 5, 7 and 9 and a reply of 7, 9 and 12, row 5 is destroyed and 12 gets
  // a row. New rows come in the order of their uid.
  std::map<uint32_t, FriendCardItem> others;
  for (const std::string& record : records.value_or(std::vector<std::string>()))
    if (const FriendCardItem item(record); item.IsValid()) others.emplace(item.uid, item);
  const auto removeGone = [&others](const Ref<Row>& row) {
    // erase gives 1 for a player of the reply, whose row then stays. It takes him out of the map,
    // so a second row for the same uid would be removed.
    if (others.erase(row->GetItem().uid) > 0) return false;
    engine::Destroy(row->Object());
    return true;
  };
  Rows& rows = _lists.at(static_cast<size_t>(type));
  // erase_if has to run before others is looked at, since it is what empties it. If nobody came or
  // went, the rows aren't touched.
  if (std::erase_if(rows, removeGone) == 0 && others.empty()) return;
  // The background given here is provisional; the loop below sets it anew for all rows, because a
  // removed one shifts those after it.
  for (const auto& [uid, item] : others) InstanceElement(type)->InitSeting(item, type, true, this);

  // A row is made visible or hidden to match its tab, and the note about an empty list belongs to
  // the open tab alone. During a search all tabs are off, so the found player stays on view.
  const bool isShown = _Tabs().at(static_cast<size_t>(type))->On();
  if (isShown) _nobody->SetActive(rows.empty());
  for (bool isEven = true; const Ref<Row>& row : rows) {
    row->Object()->SetActive(isShown);
    row->SwitchBackImage(isEven);
    isEven = !isEven;
  }
}

void FriendView::Tell(const std::string& news) {
  constexpr double Shown = 4;
  // The plate is a parameter and not a capture: a coroutine keeps its parameters until it ends,
  // while captures would go with the lambda when Tell returns.
  auto hide = [](Ref<engine::SceneObject> plate) -> engine::Routine {
    co_await engine::Seconds(Shown);
    plate->SetActive(false);
  };
  _news->SetActive(true);
  _news->GetComponentBelow<engine::CanvasText>()->SetText(news);
  StartRoutine(hide(_news));
}

void FriendView::_AddRows(Kind type, const Records& records) {
  for (bool isEven = true; const std::string& record : records.value_or(std::vector<std::string>())) {
    if (const FriendCardItem item(record); item.IsValid())
      InstanceElement(type)->InitSeting(item, type, isEven, this);
    isEven = !isEven;
  }
}

Ref<Row> FriendView::InstanceElement(Kind type) {
  Ref<Row> row = FriendPrehub->Make(ElementParent)->GetComponent<Row>();
  // A found player is in none of the lists, so sorting and _Follow leave his row alone.
  if (type != Kind::Search) _lists.at(static_cast<size_t>(type)).push_back(row);
  return row;
}

void FriendView::TabSwitchList(Kind type) {
  // This goes through the children and not the lists, so that the row of an earlier search is
  // hidden too.
  for (engine::SceneObject* row : ElementParent->Children()) row->SetActive(false);
  _scroll->SetPosition({0, 1});
  if (type == Kind::Search) {
    _nobody->SetActive(!_found);
    if (_found) InstanceElement(type)->InitSeting(*_found, type, true, this);
    return;
  }
  const Rows& rows = _lists.at(static_cast<size_t>(type));
  _nobody->SetActive(rows.empty());
  for (const Ref<Row>& row : rows) row->Object()->SetActive(true);
}

// ---- Sorting

void FriendView::OpenSortDialog() {
  const Ref<Keys> keys = Place(Push("LABEL_4"), "FriendSortContents")->GetComponent<Keys>();
  // The index is both the place in the table and the value of Sort that the button chooses.
  for (size_t i = 0; i < std::size(SortKeys); ++i) {
    (keys.Get()->*SortKeys[i].button)->onClick.Add({this, [this, i] {
                                                      *sort_type = static_cast<Sort>(i);
                                                      // The choice must be written before this call, which
                                                      // reads it through ChosenKey.
                                                      SetSort();
                                                      _ShowSortKey();
                                                    }});
  }
}

void FriendView::_ShowSortKey() {
  SortText->SetText(Locale::Get(ChosenKey().name));
}

void FriendView::SwitchSort(bool on) {
  *sort_dir = on ? 0 : 1;
  SetSort();
}

// The hidden lists are sorted as well, so a change of tab needs no sorting.
void FriendView::SetSort() {
  for (Rows& list : _lists) ApplySort(list);
}

void FriendView::ApplySort(Rows& list) {
  // Rows that are equal in the chosen key keep the order they had before.
  std::ranges::stable_sort(list, [](const Ref<Row>& first, const Ref<Row>& second) {
    return first->GetItem().ComesBefore(second->GetItem(), ChosenKey().field, *sort_dir != 0);
  });
  // The order in the vector doesn't move anything on the screen, so each object gets its place
  // too. Each list counts from 0 and pushes the earlier ones back: A and B of one list, then C of
  // the next, end as C, A, B. Within a list the order holds, and only one list is visible.
  for (int place = 0; const Ref<Row>& row : list) row->Object()->SetSiblingIndex(place++);
}

// ---- Searching

void FriendView::OpenSerchDialog() {
  const Ref<KOVA_DialogBase> dialog = Push("OPTION_LABEL_FRIEND", Locale::Get("UI_D01_29"));
  auto field = Place(dialog, "FriendIDContents")->Find("Field")->GetComponent<engine::CanvasField>();
  // The dialog goes along to _Search, which takes it away only when a player was found.
  dialog->SetUpDialog({this, [this, dialog, field] { _Search(dialog, field->Value()); }}, {}, {});
}

void FriendView::_Search(Ref<KOVA_DialogBase> dialog, const std::string& typed) {
  // Forgotten at once, so that a search without success doesn't leave the player of the one
  // before.
  _found.reset();
  auto onReply = [this, dialog](const Server::Json::FriendListJson& reply) {
    const FriendCardItem item(reply.data.searchUserData);
    if (!item.IsValid()) {
      Push("UI_E01_15", Locale::Get("D_FRIEND_TEXT_MIHAKKEN"));
      return;
    }
    _found = item;
    for (const Toggle& tab : _Tabs()) tab->SetOn(false);  // any of them leads back
    // Comes after the tabs are switched off, so whatever their handlers show, the found player is
    // what stays.
    TabSwitchList(Kind::Search);
    // The dialog may have been closed while the server was asked.
    if (dialog) dialog->PopOut();
  };
  API::FriendSearch(typed, {this, onReply});
}

// ---- A row

void FriendPanelElement::InitSeting(const FriendCardItem& friendItem, Kind type, bool oddeven,
                                    Ref<FriendView> friendview) {
  // Kept for later, as the profile and the card are opened long after the passed item has gone.
  m_FriendData = friendItem;
  SwitchBackImage(oddeven);
  Level_Text->SetText(Locale::Get("TUTOR_SKILL_REINFORCE_LABEL_2") + std::to_string(friendItem.user_level));
  UserName_Text->SetText(friendItem.name);
  // A player without a login time gets an empty text, not the date of time zero.
  Login_Text->SetText(friendItem.last_login_time.empty() ? ""
                                                         : UnixTime::ConvYYYYMMDD(friendItem.last_unix_time));
  std::string icon = std::to_string(friendItem.monster_id);
  // Fills the number up to four digits: 37 becomes 0037, and 12345 stays as it is. The limit of 4
  // keeps the unsigned subtraction from going below zero.
  icon.insert(0, 4 - std::min<size_t>(icon.size(), 4), '0');
  Charactor_Icon->SetSprite(SpriteAtlassManager::Instance()->GetCharaIcon(icon));
  FliendPanel_Button->onClick.Add({this, &Row::_ShowProfile});
  Charactor_Icon_Button->onClick.Add({this, &Row::_ShowCard});

  auto named = [&](const char* key) { return Locale::Get(key, "@NAME", friendItem.name); };
  auto sends = [&](const auto& endpoint, const std::string& news = "") {
    return Sends(endpoint, friendItem.uid, friendview, news);
  };
  // Every button passes through here, so those of other kinds are hidden and get no action. A
  // friend's row keeps the removal, a received request its two answers, and the others one button
  // each.
  auto offer = [&](const Button& button, Kind kind, const std::string& question, const Action<>& action) {
    button->Object()->SetActive(kind == type);
    if (kind != type) return;
    // The handler takes copies, because it runs on a press, when the locals of InitSeting are
    // gone.
    button->onClick.Add([kind, question, action] {
      const bool isAnswer = kind == Kind::Pending;
      const Ref<KOVA_DialogBase> dialog =
          Push(isAnswer ? "FRIEND_REQUEST_TITLE" : "FRIEND_LIST_TITLE", question);
      dialog->SetUpChoice(action);
      // The answers to a request keep the button texts that SetUpChoice gives; the other questions
      // get their own.
      if (!isAnswer) dialog->SetUpDialogButtonText(Locale::Get("LABEL_OK"), Locale::Get("LABEL_NO"), "");
    });
  };
  offer(Button_Anlock, Kind::Friend, named("D_FRIEND_TEXT_KAIJO"), sends(API::FriendRemove));
  offer(Button_Request, Kind::Search, Locale::Get("D_BATTLE_TEXT_SHINSEISHIMASU") + "\n" + friendItem.name,
        sends(API::FriendRequest, Locale::Get("FRIEND_REQUEST_SENT")));
  // Withdrawing one's own request and refusing another's go to the same endpoint, with the uid of
  // the other player.
  offer(Button_Delete, Kind::Apply, named("FRIEND_REQUEST_CANCEL_CONFIRM"), sends(API::FriendReject));
  offer(Button_Approval, Kind::Pending, named("D_FRIEND_TEXT_KYOKA"), sends(API::FriendAccept));
  offer(Button_Refusal, Kind::Pending, named("D_FRIEND_TEXT_KYOHI"), sends(API::FriendReject));
}

void FriendPanelElement::SwitchBackImage(bool on) {
  BackImage_1->SetActive(on);
  BackImage_2->SetActive(!on);
}

void FriendPanelElement::_ShowProfile() {
  auto onReply = [this](const Server::Json::GetPortfolioJson& reply) {
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    // The dialog is pushed only after a good reply, so a refusal leaves no empty profile behind
    // it.
    Place(Push("UI_J05_1"), "ProfileContents")
        ->GetComponent<ProfileContents>()
        ->OtherUserSeting(m_FriendData, reply);
  };
  API::UserGetProfile(m_FriendData.uid, {this, onReply});
}

void FriendPanelElement::_ShowCard() {
  // The card is made from the data that the row already holds, so nothing is asked of the server
  // here.
  CardCanvasView::Open<CharactorView>(true)->TutorSeting(m_FriendData.MakeTutor(), true);
}
