#include "support/Bookkeeper.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <optional>
#include <sstream>
#include <vector>

#include "data/player/UserProfileController.h"
#include "engine/canvas/CanvasField.h"
#include "engine/canvas/CanvasText.h"
#include "engine/canvas/CanvasToggle.h"
#include "engine/input/TouchRouter.h"
#include "engine/widgets/Label.h"
#include "frontend2/cards/CharactorView.h"
#include "server/logic/LocalPlayer.h"
#include "support/ScreenName.h"
#include "support/TopDialog.h"

using engine::Ref;
using engine::Scene;
using engine::SceneObject;
using nlohmann::json;

namespace {

constexpr size_t RememberedTouches = 400;

// A request that may take something of his or rename it; and what he touches before, by a part of the
// button's path or text, in a dialog that asks this.
struct Deal {
  const char *request, *button, *question = "";
};
constexpr const char *Yes = "DialogBTN(Clone) OK|KOVA_DialogBase/Panel/Buttons/Enter",
                     *SetsOut = "BTN_DECISION";
constexpr Deal Deals[] = {
    {"dungeon/enter", SetsOut},
    {"dungeon/pass", Yes, "へ行きますか"},
    {"dungeon/retry", Yes, "復活しますか"},
    {"dungeon/start", "AdventureDiffView"},
    {"growth/enter", "BTN_MainStart"},
    {"growth/hero", "BTN_OK02"},
    {"growth/tutor", Yes, "強化しますか"},
    {"growth/tutor_limit_break", Yes, "限界突破しますか"},
    {"growth/tutor_skill", Yes, "強化しますか"},
    {"guild/create", Yes, "ギルドを作りますか"},
    {"hero/change_name", "types"},
    {"hero/sell", Yes, "売却しますか"},
    {"mainline/enter", SetsOut},
    {"mission/offer/claim", Yes, "おくりだしますか"},
    {"pvp/enter", SetsOut},
    {"pvp/multiplay_enter", "BTN_START"},
    {"pvp/multiplay_retry", Yes, "復活しますか"},
    {"pvp/retry", Yes, "復活しますか"},
    {"pvp/revival", "はい"},
    {"pvp/shuffle", Yes, "入れかえ"},
    {"shop/buy_item", "買う"},
    {"shop/draw_card", Yes, "引きますか"},
    {"shop/gacha", Yes, "引きますか"},
    {"shop/purchase_inventory", Yes, "持てる数"},
    {"shop/purchase_stamina", Yes, "回復し"},
    {"shop/purchase_ticket", Yes, "チケット"},
    {"tutor/buy", Yes, "交換しますか"},
    {"tutorial/next_step", ""},  // it gives him the hero whom he chooses in place of the first
    {"user/change_name", "types"},
    {"user/item_consume", Yes, "回復"},
    {"user/save_team_name", "DialogBTN(Clone) OK|名前も消す"},
    {"v2/tutor/batch_sell", Yes, "売却しますか"},
    {"v2/tutor/buy_item", "買う|交換する"},
    {"v2/tutor/sell", Yes, "売却しますか"},
};

// The ways out of the hero teams' editor that save them: neither back nor a card's details. So do the dialogs
// that lead away by themselves.
constexpr const char *WaysThatSave = "BTN_DECISION|FOOTER|Band/Presents|Contents|Mission",
                     *LeadsAway = "タイトルへ|日付が変わりました";
constexpr const char *Picks = "gridItem|BTN_OK", *TakesOff = "はずす|名前も消す|BTN_SWITCH_SELECTED";

// He has touched the lock of a card under a name that he has just typed. The server may refuse it.
constexpr const char* Somebody = "(somebody) ";

std::vector<std::string> SplitAt(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
  return parts;
}

// One of them, parted by "|"; or there are none.
bool HasAny(const std::string& text, const char* signs) {
  return !*signs || std::ranges::any_of(SplitAt(signs, '|'), [&](const std::string& sign) {
    return text.find(sign) != std::string::npos;
  });
}

std::string TextsOf(const Ref<SceneObject>& object) {
  std::string all;
  if (!object) return all;
  for (const auto& label : object->GetComponentsBelow<engine::Label>()) all += " " + label->Text();
  for (const auto& text : object->GetComponentsBelow<engine::CanvasText>()) all += " " + text->Text();
  return all;
}

int64_t NumberIn(const json& value) {
  return value.is_string() ? std::atoll(value.get<std::string>().c_str()) : value.get<int64_t>();
}

// Members in any order: the game closes the gaps of a team, and the gaps between teams.
Bookkeeper::Teams TeamsIn(const std::string& text) {
  Bookkeeper::Teams teams;
  for (const std::string& team : SplitAt(text, '|')) {
    std::set<std::string> members;
    for (const std::string& id : SplitAt(team, ','))
      if (id != "0") members.insert(id);
    if (!members.empty()) teams.insert(members);
  }
  return teams;
}

}  // namespace

// All that the server knows of him, as far as he cares.
struct Bookkeeper::Record {
  explicit Record(const json& player) {
    const json &user = player.at("user"), &cards = player.at("inventory");
    const json marks = player.value("marks", json{{"tutors", json::array()}, {"heroIcons", json::object()}});
    for (const char* amount : {"coin", "diamond", "fragment", "soulRoll", "heroExp", "currentStamina",
                               "currentTicket", "friendPoint", "level", "heroCapacity", "maxStamina"})
      amounts[amount] = NumberIn(user.at(amount));
    for (const auto& [id, tutor] : cards.at("tutors").items()) {
      amounts["tutor " + id] = tutor.at("copies").get<int64_t>() + 1;
      amounts["level of tutor " + id] = tutor.at("level").get<int64_t>();
    }
    for (const auto& [id, hero] : cards.at("heroes").items()) {
      amounts["hero " + id] = 1;
      amounts["level of hero " + id] = hero.at("level").get<int64_t>();
      names["hero " + id] = hero.at("name").get<std::string>();
    }
    for (const auto& [id, item] : cards.at("items").items())
      amounts["item " + id] = item.at("amount").get<int64_t>();
    names["name"] = user.at("name").get<std::string>();
    // Those that he has given. They move with their teams, and the others are called by their places.
    for (int place = 0; const std::string& name : SplitAt(user.at("teamName").get<std::string>(), '|'))
      if (++place; !name.empty() && name != "チーム" + std::to_string(place))
        ++amounts["team called " + name];
    heroTeams = TeamsIn(user.at("heroTeamList").get<std::string>());
    tutorTeams = TeamsIn(user.at("tutorTeamList").get<std::string>());
    for (const json& id : marks.at("tutors")) locked.insert("tutor " + std::to_string(id.get<int64_t>()));
    for (const auto& [id, icon] : marks.at("heroIcons").items()) locked.insert("hero " + id);
  }

  bool Owns(const std::string& card) const { return amounts.contains(card); }
  // What there is less of in the later one, or what has another name.
  std::string LostUntil(const Record& later) const {
    std::string lost;
    for (const auto& [what, amount] : amounts) {
      const auto left = later.amounts.find(what);
      const int64_t rest = left == later.amounts.end() ? 0 : left->second;
      if (rest < amount) lost += " " + what + " " + std::to_string(amount) + ">" + std::to_string(rest);
    }
    for (const auto& [what, name] : names) {
      const auto left = later.names.find(what);
      if (left != later.names.end() && left->second != name)
        lost += " " + what + " " + name + ">" + left->second;
    }
    return lost;
  }
  // What is there in the other one too, but locked only in one of them.
  std::vector<std::string> OtherwiseLocked(const Record& other) const {
    std::vector<std::string> cards;
    std::ranges::set_symmetric_difference(locked, other.locked, std::back_inserter(cards));
    std::erase_if(cards, [&](const std::string& card) { return !Owns(card) || !other.Owns(card); });
    return cards;
  }
  std::string NameOf(const std::string& card) const {
    if (const auto name = names.find(card); name != names.end()) return name->second;
    const size_t id = card.find("tutor ") == 0 ? 6 : card.size();
    const auto tutor = LocalPlayer::Profile().inventory.GetTutor(std::atoi(card.substr(id).c_str()));
    return tutor ? tutor->name() : card;
  }

  std::vector<std::string> CardsNamed(const std::string& name) const {
    std::vector<std::string> cards;
    for (const auto& [what, amount] : amounts)
      if ((what.starts_with("hero ") || what.starts_with("tutor ")) && NameOf(what) == name)
        cards.push_back(what);
    return cards;
  }

  std::map<std::string, int64_t> amounts;
  std::map<std::string, std::string> names;
  Teams heroTeams, tutorTeams;
  std::set<std::string> locked;
};

Bookkeeper::Bookkeeper(TestServer& server) : _server(server) {
  _server.Set("journal", "1");
}

Bookkeeper::~Bookkeeper() = default;

// ---- What he does

void Bookkeeper::WillDo(const std::string& deed, std::optional<engine::Vector2> place) {
  const Ref<SceneObject> object = place ? engine::TouchReceiver::ObjectAt(*place) : Ref<SceneObject>();
  _touches.push_back(
      {ScreenName(), object ? deed + " " + object->Path() + TextsOf(object) : deed, TopDialog::Text()});
  if (_touches.back().object.find("Card/Lock") != std::string::npos) _WillTouchLock();
  if (_touches.back().object.find("BTN_BOOKMARK") != std::string::npos)
    _locks[object->Parent()->Find("TXT")->GetComponent<engine::Label>()->Text()].reset();
  if (_touches.size() > RememberedTouches) _touches.pop_front();
}

// The last such touch, which confirms nothing else.
bool Bookkeeper::_HasConfirmed(const std::string& request) {
  const auto deal = std::ranges::find(Deals, request, &Deal::request);
  if (deal == std::end(Deals)) return false;
  if (!*deal->button) return true;
  const auto touch = std::find_if(_touches.rbegin(), _touches.rend(), [&](const Touch& each) {
    return HasAny(each.object, deal->button) && HasAny(each.dialog, deal->question);
  });
  if (touch == _touches.rend()) return false;
  _touches.erase(std::next(touch).base());
  return true;
}

// ---- What the server says

std::string Bookkeeper::FindsAmiss(bool isCalm) {
  _LookAtLock();
  std::string amiss;
  _EachChange([&](const std::string& request, const Record& before, const Record& after) {
    if (!amiss.empty()) return;
    amiss = _Judge(request, before, after);
    if (!amiss.empty()) amiss = request + " " + amiss;
  });
  if (amiss.empty()) return isCalm ? _FindLostLock() : amiss;
  amiss += "; the last dialog that he touched:";
  const auto touch = std::ranges::find_if(_touches.rbegin(), _touches.rend(),
                                          [](const Touch& each) { return !each.dialog.empty(); });
  return touch == _touches.rend() ? amiss + " none" : amiss + " " + touch->dialog + ": " + touch->object;
}

void Bookkeeper::TakeAsGiven() {
  _EachChange([](const auto&...) {});
  _touches.clear();
  _locks.clear();
}

template <class Visit>
void Bookkeeper::_EachChange(Visit visit) {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  if (!profile || profile->uid.empty()) return;
  std::unique_ptr<Record>& known = _records[profile->uid];
  _current = &known;
  const json told = json::parse(_server.Ask("journal " + profile->uid, known ? "" : "now"));
  for (const json& entry : told.at("journal")) {
    auto record = std::make_unique<Record>(entry.at("player"));
    if (known) visit(entry.at("request").get<std::string>(), *known, *record);
    known = std::move(record);
  }
}

std::string Bookkeeper::_Judge(const std::string& request, const Record& before, const Record& after) {
  for (const auto& [card, name] : before.names)
    if (after.Owns(card) && after.names.at(card) != name)
      _FollowLock(name, after.names.at(card), !after.CardsNamed(name).empty());
  for (const std::string& card : before.locked)
    if (before.Owns(card) && !after.Owns(card)) return "takes " + card + ", which is locked";
  const std::string lost = before.LostUntil(after);
  if (!lost.empty() && !_HasConfirmed(request)) return "takes what he hasn't offered:" + lost;
  std::string amiss;
  if (request == "user/save_hero_team")
    amiss = _JudgeEdit("EditMixTeamState", WaysThatSave, before.heroTeams, after.heroTeams);
  if (request == "user/save_tutor_team")
    amiss = _JudgeEdit("EditTutorTeamState", "", before.tutorTeams, after.tutorTeams);
  if (!amiss.empty()) return amiss;
  for (const std::string& card : before.OtherwiseLocked(after))
    if (!_locks.contains(before.NameOf(card)) &&
        !(before.names.contains(card) && _WasSomebody(before.NameOf(card))))
      return "changes the lock of " + card + ", which he hasn't touched";
  return "";
}

// Teams change only as he has edited them, once he has left the editor by a way that saves.
std::string Bookkeeper::_JudgeEdit(const std::string& editor, const char* waysThatSave, const Teams& before,
                                   const Teams& after) const {
  if (before == after) return "";
  const auto has = [&](const char* signs, std::string Touch::*where = &Touch::object) {
    return std::ranges::any_of(_touches, [&](const Touch& touch) {
      return touch.screen.find(editor) != std::string::npos && HasAny(touch.*where, signs);
    });
  };
  if (!has(Picks) && !has(TakesOff)) return "changes teams that he hasn't edited";
  if (!has(waysThatSave) && !has(LeadsAway, &Touch::dialog))
    return "saves teams though he has left by none of the ways that save";
  if (after.size() < before.size() && !has(TakesOff)) return "deletes a team from which he has taken nobody";
  return "";
}

// ---- Locks

// The card whose lock he touches. Afterwards he looks how it stands, unless the details have closed
// meanwhile.
void Bookkeeper::_WillTouchLock() {
  const auto details = Scene::FindComponents<CharactorView>();
  if (details.empty()) return;
  const std::string name =
      details.back()->Object()->Find("Card/Name")->GetComponent<engine::CanvasField>()->Value();
  const bool isKnown = _current && *_current && !(*_current)->CardsNamed(name).empty();
  _touchedCard = isKnown ? name : Somebody + name;
  _locks[_touchedCard].reset();
}

void Bookkeeper::_LookAtLock() {
  const auto details = Scene::FindComponents<CharactorView>();
  if (const std::string card = std::exchange(_touchedCard, ""); !card.empty() && !details.empty())
    _locks[card] = details.back()->Object()->Find("Card/Lock")->GetComponent<engine::CanvasToggle>()->On();
}

// A card has another name now. What he has touched since he typed it counts. If others have the old one, the
// lock may be theirs.
void Bookkeeper::_FollowLock(const std::string& oldName, const std::string& newName, bool isShared) {
  for (const std::string& name : {Somebody + newName, oldName})
    if (auto lock = _locks.extract(name)) {
      if (isShared && name == oldName) _locks[oldName] = lock.mapped() = {};
      lock.key() = newName;
      _locks.insert(std::move(lock));
    }
}

// Whether it can be the card that he touched under a name that was refused. It is one card, so that excuses
// no other.
bool Bookkeeper::_WasSomebody(const std::string& name) {
  const auto lock = _locks.lower_bound(Somebody);
  if (lock == _locks.end() || !lock->first.starts_with(Somebody)) return false;
  _locks.erase(lock);
  _locks[name].reset();
  return true;
}

std::string Bookkeeper::_FindLostLock() const {
  if (!_current || !*_current) return "";
  const Record& record = **_current;
  for (const auto& [name, isOn] : _locks) {
    const std::vector<std::string> cards = record.CardsNamed(name);
    const auto isRight = [&](const std::string& card) { return record.locked.contains(card) == *isOn; };
    if (isOn && !cards.empty() && std::ranges::none_of(cards, isRight))
      return "the lock of " + name + " should be " + (*isOn ? "on" : "off");
  }
  return "";
}
