/*
 * Shows a profile as a screen, either the player's own or that of someone else. OpenInfoView turns
 * a portfolio reply into InfoData and pushes the view with it, two actions and the index of a
 * button. If the options hold no InfoData, the own profile appears, with a gauge for experience.
 * The profile rows lie in a list with a single item, which serves to scroll them. The two actions
 * are held in members, emptied when used and put back if the request gets no answer.
 */
#include "screens/menu/profile/PlayerInfoView3.h"

#include "app/state/GameStateController.h"
#include "data/cards/CardInfoController.h"
#include "data/game/MasterData.h"
#include "data/player/FriendCardItem.h"
#include "data/player/PortfolioReplies.h"
#include "data/records/Record.h"
#include "data/records/RecordList.h"
#include "foundation/text/Locale.h"
#include "screens/menu/profile/ProfileEdits.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "ui/PsdUITools.h"
#include "ui/ScreenParts.h"
#include "ui/SharedComponents.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Action;
using engine::Ref;
using engine::SceneObject;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(PlayerInfoView3, BaseView)
using ProfileListItem = PlayerInfoView3::ListItem;
DESCRIBE(ProfileListItem, SimpleOptionItem)

namespace {

// NoActions hides the action buttons altogether, unlike index 0, which leaves the first one
// visible.
constexpr int ListWidth = 520, ListHeight = 400, NoActions = -1;
constexpr engine::Vector3 ListPlace{0, 60, 0};

// ---- The cards of another player. They carry their skills themselves: the master records are shared.

template <class IDX>
std::shared_ptr<Card> ReadTutor(std::string_view record) {
  Tutor::Values values;
  Long activeSkill;
  std::vector<Long> passiveSkills{0};
  // The enum's values are field positions, so Skip moves straight to HP. The calls must keep the
  // order of the record: five values, two passed over, then the ids and skill level. SKILL_LEVEL
  // is the last field read, hence its index plus one as the count.
  Record(record, int(IDX::SKILL_LEVEL) + 1)
      .Skip(int(IDX::HP))(values.hp, values.atk, values.spd, values.level, values.extendedMaxLevel)
      .Skip(2)(values.monsterId, activeSkill, passiveSkills, values.skillLevel);
  CheckLevel(std::max(values.level, values.extendedMaxLevel));
  auto tutor = std::make_shared<Tutor>(values);
  // Thrown inside the Attempt of CardOf, before its card is assigned, so the profile goes without
  // this card.
  if (!tutor->info()) throw std::invalid_argument("an unknown tutor");
  tutor->SetActiveSkill(activeSkill, values.skillLevel);
  tutor->SetPassiveSkill(std::move(passiveSkills));
  return tutor;
}

std::shared_ptr<Card> ReadHero(std::string_view record) {
  using IDX = PlayerInfoView3::FavoriteHeroIDX;
  Hero::Values values;
  // The tier is not taken from the record; a hero shown here has this one.
  values.tier = Game::Tier::S1;
  Long activeSkill, skillLevel;
  std::vector<Long> passiveSkills{0};
  Record(record, int(IDX::SKILL_LEVEL) + 1)
      .Skip(int(IDX::NAME))(values.name)
      .Skip(1)(values.monsterId, values.hp, values.atk, values.spd, values.level, activeSkill, passiveSkills,
               skillLevel);
  CheckLevel(values.level);
  // A raised one may wear the look of a tutor.
  if (!MasterData::Instance()->GetHeroMasterData(values.monsterId) &&
      !CardInfoController::GetInstance()->GetCardInfoWithId(values.monsterId))
    throw std::invalid_argument("an unknown hero");
  // The values are moved into the hero, so the checks that read them come before.
  auto hero = std::make_shared<Hero>(std::move(values));
  hero->SetActiveSkills({activeSkill}, skillLevel);
  hero->SetPassiveSkills(std::move(passiveSkills));
  return hero;
}

std::shared_ptr<Card> ReadFavourite(std::string_view record) {
  // The first field tells the kind: 1 is a tutor, another number a hero. It is read through a
  // Record of its own, so the chosen reader begins at the start again.
  bool isTutor = MParser::ToInt(Record(record).Next(), 1) == 1;
  return isTutor ? ReadTutor<PlayerInfoView3::FavoriteTutorIDX>(record) : ReadHero(record);
}

// None for a record that is empty or can't be read.
std::shared_ptr<Card> CardOf(const std::string& record, std::shared_ptr<Card> (*read)(std::string_view)) {
  std::shared_ptr<Card> card;
  if (!record.empty()) Attempt("a card of a profile", [&] { card = read(record); });
  return card;
}

}  // namespace

// Name and level come from the friend item, the remaining data from the reply. `blak` belongs to
// the first action button, `exact` to the one that `index` selects.
void PlayerInfoView3::OpenInfoView(const Server::Json::GetPortfolioJson& json,
                                   const FriendCardItem& friendItem, Action<> blak, int index,
                                   Action<> exact) {
  auto data =
      std::make_shared<InfoData>(InfoData{.favourite = CardOf(json.data.favoriteCharacter, ReadFavourite),
                                          .helper = CardOf(json.data.helperCharacter, ReadTutor<HelperIDX>),
                                          .name = friendItem.name,
                                          .level = std::to_string(friendItem.user_level),
                                          .message = json.data.selfIntroduction,
                                          .uid = json.data.uid,
                                          .combo_num = json.data.maxCombo,
                                          .damage_num = json.data.maxDamage,
                                          .ball_num = json.data.bubbleCollect,
                                          .tutor_num = json.data.tutorAlbumCount});
  CV::ViewController::GetInstance()->PushView(
      "PlayerInfoView3",
      {{"INFO_DATA", data}, {"BKACTK", std::move(blak)}, {"EXACT", std::move(exact)}, {"ACTINDEX", index}});
}

// ---- Building

void PlayerInfoView3::Init() {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions.title = Common::Locale::Get("FOOTER_LABEL_OPTION");
  _rows.Build(Object());
  _AddButtons();
  _AddList();
}

void PlayerInfoView3::_AddButtons() {
  constexpr float Aside = 180;
  const PsdUIRectInfo& close = _rows.Layout().Rect("LIST_REF_CLOSE");
  auto add = [&](const char* name, ButtonType type, const char* label, float x) {
    return CV::SharedComponents::ShareGameObject(_rows.Layout().Layer("LIST"),
                                                 close.GetPos(0) + engine::Vector3{x, 0, 0}, close.depth,
                                                 name, type, label);
  };
  add("BTN_CLOSE", ButtonType::BottomOK, "LABEL_OK", 0);
  // The position in this list is the index that OpenInfoView takes. The last three share one place
  // on the right, so no more than one of them may be visible at a time.
  _actionButtons = {add("BTN_ADDBL", ButtonType::smallBlue, "ブラックリスト", -Aside),
                    add("BTN_ADDBL2", ButtonType::smallBlue, "承認", Aside),
                    add("BTN_ADDBL3", ButtonType::smallBlue, "取消", Aside),
                    add("BTN_ADDBL4", ButtonType::smallBlue, "申請", Aside)};
}

void PlayerInfoView3::_AddList() {
  Ref<ListItem> item = PsdUITools::CreateUIGameObject("ListItem")->AddComponent<ListItem>();
  float height = item->GetItemHeight();
  item->Object()->AddComponent<engine::Widget>()->SetSize(ListWidth, int(height));
  // The single 0 is a placeholder that makes the list create one item; the rows are laid in its
  // place below.
  _listPrefab =
      SimpleListPrefab::CreatePrefab(ListWidth, ListHeight, item, std::vector<int>{0}, this, true, 0);
  engine::Destroy(item->Object());
  _listPrefab->Object()->SetParent(_rows.Layout().Layer("LIST"), SceneObject::Keep::Local);
  _listPrefab->Object()->SetLocalPosition(ListPlace);

  Ref<SceneObject> rows = _rows.Layout().Layer("ACCOUNT");
  // Centred first, so that taking over the item's position puts the middle of the rows there.
  PsdUITools::SetChildrenAlignToCenter(rows);
  Ref<SceneObject> shown = _listPrefab->GetShowItems().at(0)->Object();
  // Hung beside the item, under the same parent, so the rows move with the list's content.
  rows->SetParent(shown->Parent(), SceneObject::Keep::Local);
  rows->SetLocalPosition(shown->LocalPosition());
}

// ---- Filling

void PlayerInfoView3::Reset(const CV::ViewOptions& options) {
  SetUpContent(options);
  _listPrefab->InitScroll();
}

void PlayerInfoView3::SetUpContent(const CV::ViewOptions& options) {
  // Null stands for the player's own profile: no action buttons are shown and _ShowOwn fills the
  // rows.
  auto other = options.Get<std::shared_ptr<InfoData>>("INFO_DATA");
  _Blaction = options.Get<Action<>>("BKACTK");
  _Acptact = options.Get<Action<>>("EXACT");
  _ShowActions(other ? options.Get<int>("ACTINDEX") : NoActions);
  BtnVisible(!other);
  if (!other) return _ShowOwn();
  _rows.Show(*other);
  // The level of another player comes without experience, so the gauge stays empty.
  _ShowGauge(0);
}

// With 30 of 120 experience points the level is followed by "あと90" and the gauge stands at 0.25. A
// requirement of zero gives an empty gauge instead of a division by zero. The edits also use this
// method as their action to show the new data.
void PlayerInfoView3::_ShowOwn() {
  const UserProfile& profile = LocalPlayer::Profile();
  InfoData data = ProfileRows::OwnData();
  data.level += "        あと" + std::to_string(profile.reqexp() - profile.exp());
  _rows.Show(data);
  _ShowGauge(profile.reqexp() > 0 ? float(profile.exp()) / float(profile.reqexp()) : 0);
}

void PlayerInfoView3::_ShowGauge(float part) {
  _rows.Layout()["ACCOUNT_LEVEL_LEVEL_GAUGE"]->uiSprite->SetFillAmount(part);
}

void PlayerInfoView3::OnLeave() {
  IconClear();
}

// ---- Buttons

bool PlayerInfoView3::OnBackButtonEvent() {
  // Another player's profile was pushed over a view and is popped to uncover it; the own profile
  // returns to the option state instead.
  if (viewOptions().IsKeyExist("INFO_DATA"))
    CV::ViewController::GetInstance()->PopView(this);
  else
    CV::GameStateController::GetInstance()->RunState(IGameState::State::OptionMainState, {}, false);
  return true;
}

void PlayerInfoView3::OnClickButton(Ref<SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTN_CHANGENAME") ProfileEdits::AskForName({this, &PlayerInfoView3::_ShowOwn});
  if (name == "BTN_MESSAGE")
    ProfileEdits::AskForIntroduction("自己紹介を変更", {this, &PlayerInfoView3::_ShowOwn});
  if (name == "BTN_FAVORITE") ChangeFavorite();
  if (name == "BTN_HELPER") ChangeMember();
  if (name == "BTN_CLOSE") OnBackButtonEvent();
  // The prefix matches the four action buttons. Only the exact name means the first action; the
  // other three share the second. A pointer to the member is passed, so that _RunOnce can empty
  // and restore it.
  if (name.starts_with("BTN_ADDBL")) _RunOnce(name == "BTN_ADDBL" ? &_Blaction : &_Acptact);
}

// Index 2 shows the first and the third button, index 0 just the first.
void PlayerInfoView3::_ShowActions(int index) const {
  for (int i = 0; i < std::ssize(_actionButtons); ++i)
    _actionButtons[size_t(i)]->SetActive(index != NoActions && (i == 0 || i == index));
}

// Without an answer it can be tried again.
void PlayerInfoView3::_RunOnce(Action<>* action) {
  // An action that is already under way is empty here, so another tap doesn't send it twice.
  if (!*action) return;
  _ShowActions(NoActions);
  // Empties the member before the request starts; the copy lives on in the callback, which can put
  // it back.
  const Action<> deed = std::exchange(*action, {});
  AskServer(deed, {this, [this, action, deed] {
                     *action = deed;
                     // The index is read from the options again, as the view keeps no copy of it.
                     _ShowActions(viewOptions().Get<int>("ACTINDEX"));
                   }});
}

void PlayerInfoView3::ChangeMember() {
  ProfileEdits::PickHelper(this, {this, &PlayerInfoView3::_ShowOwn});
}

void PlayerInfoView3::ChangeFavorite() {
  ProfileEdits::SwitchToFavourites("PlayerInfoView3");
}
