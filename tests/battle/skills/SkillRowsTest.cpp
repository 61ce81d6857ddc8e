// Every row of the four lists of skills, as the login brings them: its texts, and what it does in a battle.

#include <set>
#include <sstream>

#include "Arena.h"
#include "SkillRows.h"
#include "app/StoreDataController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/TurnRace.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/StatusInfoView.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/enemy/EnemySkills.h"
#include "battle/skills/player/PlayerSkills.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/account/AccountReplies.h"
#include "data/game/MasterData.h"
#include "data/skills/SkillData.h"
#include "data/skills/SkillInfoController.h"
#include "engine/widgets/Label.h"
#include "multiplayer/records/TurnMessages.h"
#include "support/LongPlay.h"
#include "support/Player.h"

using Game::SkillCategory;

namespace {

// The idle skills are rows 207 and 607, whose scripts expect no effect, so they fill places
// without disturbing a trial. An id above lastId would be missed by the loops over the lists.
constexpr int idleSkill = 207, idleEnemySkill = 607, lastId = 999;
// The expected numbers of effects further down follow this order.
constexpr SkillCategory categories[] = {SkillCategory::ActiveSkill, SkillCategory::PassiveSkill,
                                        SkillCategory::BossSkill, SkillCategory::BossPassiveSkill};

// Gives null when the list has no such id; callers use that to find out which list a row belongs
// to.
std::shared_ptr<SkillInfo> RowOf(SkillCategory category, int id) {
  return SkillInfoController::GetInstance()->GetSkill(category, id);
}

struct LoggedIn {
  TestServer server;
  Player player{server, {.state = IGameState::State::Any, .phone = {.draws = false}}};
};

// Plays one row's script.
class RowTrial {
 public:
  RowTrial(Drive& drive, SkillRow row) : _arena(drive), _row(std::move(row)) {}
  // Also runs when a step throws, so the next row doesn't start inside this one's battle.
  ~RowTrial() { _arena.Leave(); }

  void Run() {
    // Makes a row play alike whether it runs alone or after others.
    RandLib::InitSeed(1);
    _arena.Start(_Input());
    std::istringstream script(_row.script);
    for (std::string part; std::getline(script, part, ';');) {
      SCOPED_TRACE(part);
      // Each part needs its '>'. Without one, npos + 1 wraps to 0 and the whole part would be both
      // played and expected.
      size_t arrow = part.find('>');
      std::istringstream steps(part.substr(0, arrow));
      for (std::string step; steps >> step;)
        if (step == "save")
          _Restore();
        else if (!_IsSetUp(step))
          _arena.Do(step);
      _arena.Expect(part.substr(arrow + 1));
    }
    // Comes before _End, which takes the statuses away, so that there is still something to
    // restore.
    if (_row.script.find("save") == std::string::npos) _Restore();
    _End();
  }

 private:
  static bool _IsSetUp(const std::string& step) {
    return step == "casts" || step.starts_with("element") || step.starts_with("gender") ||
           step.starts_with("atk");
  }

  // Built anew at each call. _Restore calls it a second time, so the new battle gets the same
  // skills and set-up as the first.
  std::shared_ptr<GP::GPData> _Input() const {
    auto data = std::make_shared<GP::GPData>();
    Arena::Input(*data);
    GP::GPPlayerData& owner = data->playerDatas[0];
    GP::GPEnemyData& enemy = data->waveDatas[0].enemyData[0];
    int id = _row.id;
    // Everybody starts idle; the row's skill then replaces this for its owner alone.
    for (GP::GPPlayerData& player : data->playerDatas)
      player.activeSkillInfo = {{ActiveSkillData(idleSkill, 1), 0}};
    if (RowOf(SkillCategory::ActiveSkill, id)) owner.activeSkillInfo = {{ActiveSkillData(id, 1), 0}};
    if (RowOf(SkillCategory::PassiveSkill, id))
      owner.passiveSkillInfo = {{PassiveSkillData(id, SkillCategory::PassiveSkill), 1}};
    if (RowOf(SkillCategory::BossPassiveSkill, id))
      enemy.passiveSkillInfo = {{PassiveSkillData(id, SkillCategory::BossPassiveSkill), 1}};
    bool isEnemySkill = RowOf(SkillCategory::BossSkill, id) != nullptr;
    enemy.activeSkillInfo = {{BossSkillData(isEnemySkill ? id : idleEnemySkill, 1), 0}};
    // "casts" is looked for only at the very start of the script, so it has to be the first word,
    // as in 846.
    enemy.ConditionId = isEnemySkill || _row.script.starts_with("casts") ? 1 : 0;

    std::istringstream steps(_row.script);
    // Stops at the first step that isn't a set-up. One written later would be applied nowhere,
    // since Run skips it too.
    for (std::string step; steps >> step && _IsSetUp(step);) {
      size_t equals = step.find('=');
      if (equals == std::string::npos) continue;
      char name = step[equals - 1];
      // The letter before '=' picks the character: "gender1=2" goes to player 1, "elementE=3" to
      // the enemy. A '*' isn't understood here and makes at() throw. The cast gives both branches
      // a common type.
      GP::GPCharacterData& who =
          name == 'E' ? static_cast<GP::GPCharacterData&>(enemy) : data->playerDatas.at(size_t(name - '0'));
      int value = std::stoi(step.substr(equals + 1));
      if (step.starts_with("element")) who.element = value;
      if (step.starts_with("gender")) who.gender = value;
      if (step.starts_with("atk")) who.atk = value;
    }
    return data;
  }

  // The coming turns, and where their sequence of chance stands.
  static std::string _Order() {
    // The seed is included because two battles can agree on the coming turns and still draw
    // different ones later.
    std::string order;
    for (GP::Character* who : Arena::gp().aTBHandler->race().Upcoming())
      order += std::to_string(who->atbIndex());
    return order + " " + std::to_string(RandLib::GetSeed(RandLib::Sequence::ATB));
  }

  void _Restore() {
    _arena.GoToTurnStart();
    Arena::View before = _arena.Look();
    std::string order = _Order();
    {
      SCOPED_TRACE("through the bytes, into the running battle");
      // The copy is spoilt and restored first, so the battle really differs before the good state
      // goes in. Otherwise a Restore that did nothing would pass.
      GP::SyncDatas saved(&Arena::gp()), other = saved;
      for (GP::CharacterSyncData& character : other.characterData) {
        character.statusData.clear();
        // min keeps a fallen character at 0 while bringing 1000 down to 77.
        character.hp = std::min(character.hp, 77);
        character.mp = 3;
      }
      other.Restore(&Arena::gp(), false);
      using Message = MPGame::CharacterData;
      // value() throws if the bytes can't be read back, which the test reports as a failure of
      // this row.
      saved.characterData = Message::FromByteArray(Message::ToByteArray(saved.characterData)).value();
      saved.Restore(&Arena::gp(), false);
      // Statuses change the shot and the odds when a turn starts, which follows a restore.
      std::vector<std::string> apartFrom = _row.unsaved;
      apartFrom.insert(apartFrom.end(), {"line", "width", "water"});
      Arena::ExpectSame(_arena.Look(), before, apartFrom);
      EXPECT_EQ(_Order(), order);
    }
    SCOPED_TRACE("from the device, into a new battle");
    _arena.Leave();
    ASSERT_TRUE(StoreDataController::GetInstance()->IsGameplayProgressExist());
    _arena.Start(_Input(), GameBattleLogic::GetInstance()->battleProgress());
    // Stricter than the comparison above: line, width and water have to match here as well, unless
    // the row itself lists them.
    Arena::ExpectSame(_arena.Look(), before, _row.unsaved);
    EXPECT_EQ(_Order(), order);
  }

  // Statuses run out, and nothing stays of them or of passive skills.
  void _End() {
    SCOPED_TRACE("at its end");
    Arena::player().passiveSkills->Disable();
    Arena::enemy().passiveSkills->Disable();
    auto counts = [](GP::Character* who) {
      // Looks at the first status only, and the count guards against an empty list. Statuses with
      // more than 4 left aren't waited for; they are removed below.
      return who->statuses->Count() > 0 && who->statuses->Item(0)->TimeLeft() <= 4;
    };
    // The limit ends the loop for a status that never runs out, and the check below then reports
    // it.
    for (int turns = 0; turns < 30 && std::ranges::any_of(Arena::Everybody(), counts); ++turns)
      _arena.Do("pass");
    for (GP::Character* who : Arena::Everybody()) {
      EXPECT_FALSE(counts(who));
      who->statuses->RemoveAllStatuses();
    }
    // Compared with a View of default values, so a speed or line still changed by the skill shows
    // up. What the fight itself used up is left out.
    Arena::ExpectSame(_arena.Look(), {}, {"hp", "mp", "bubbles"});
  }

  Arena _arena;
  SkillRow _row;
};

// The rows are dealt out to several tests, which can run side by side.
constexpr size_t numShares = 6;
struct SkillRowsLongPlay : LoggedIn, testing::TestWithParam<size_t> {};

TEST_P(SkillRowsLongPlay, DoWhatTheySayAlsoAfterARestore) {
  Server::Json::LoginJson scripts;
  scripts.data.enemyConditionalActions = {{"1|1=mod:[],HP:[],[1],[100],"}};
  MasterData::Instance()->SetData(scripts);
  // Every check tries a fifth of them. SKILLS="101 305" in the environment tries just these.
  const std::string chosen = std::getenv("SKILLS") ? std::getenv("SKILLS") : "";
  std::vector<SkillRow> rows = SkillRows();
  // Share 1 takes rows 1, 7, 13 and so on. Adding a row in the middle moves the later ones to
  // other shares.
  for (size_t i = GetParam(); i < rows.size(); i += numShares) {
    // With a step of 5, share 0 plays rows 0, 30, 60 and share 1 plays 25, 55, 85. This works
    // because 6 and 5 have no common divisor; with 5 shares, all the chosen rows would fall to
    // share 0. A step of 1 plays every row.
    if (chosen.empty() ? i % size_t(PlaySize(5, 1)) != 0
                       : chosen.find(std::to_string(rows[i].id)) == std::string::npos)
      continue;
    SCOPED_TRACE("skill " + std::to_string(rows[i].id));
    // A throw counts as one failure, and the loop goes on with the next row.
    EXPECT_NO_THROW(RowTrial(player.GetDrive(), rows[i]).Run());
  }
}
INSTANTIATE_TEST_SUITE_P(, SkillRowsLongPlay, testing::Range(size_t{0}, numShares));

struct SkillLists : LoggedIn, testing::Test {};

TEST_F(SkillLists, HaveEveryEffectAndEachRowIsTried) {
  // Multisets, so a row written twice, or an id in two lists with a single row, is noticed.
  std::multiset<int> listed, tried;
  std::vector<size_t> effects;
  for (SkillCategory category : categories) {
    std::set<int> ofList;
    for (int id = 1; id <= lastId; ++id)
      if (auto row = RowOf(category, id)) {
        listed.insert(id);
        ofList.insert(row->effectId());
      }
    effects.push_back(ofList.size());
  }
  for (const SkillRow& row : SkillRows()) tried.insert(row.id);
  EXPECT_EQ(tried, listed);
  // Different effects in each list, not rows; a new effect in the data needs its number raised
  // here.
  EXPECT_EQ(effects, (std::vector<size_t>{46, 90, 46, 104}));
}

// The texts of a row at one level.
struct Texts {
  template <class Data>
  explicit Texts(const Data& data)
      : name(data.name()), details(data.details()), buffDetails(data.buffDetails()) {}
  static Texts Of(SkillCategory category, int id, int level) {
    if (category == SkillCategory::ActiveSkill) return Texts(ActiveSkillData(id, level));
    if (category == SkillCategory::BossSkill) return Texts(BossSkillData(id, level));
    // The level is dropped, so a passive skill gives the same texts at both levels tried.
    return Texts(PassiveSkillData(id, category));
  }

  std::string name, details, buffDetails;
};

// A key without a text is an error by itself.
TEST_F(SkillLists, HaveTextsThatAreCompleteAndFitTheStatusDialog) {
  Drive& drive = player.GetDrive();
  auto data = std::make_shared<GP::GPData>();
  Arena::Input(*data);
  Arena arena(drive);
  arena.Start(data);
  // Gives the enemy a status, so that the dialog has an item whose labels can be measured.
  arena.Do("ailE");
  Arena::gp().mainUI->BuffMenu(&Arena::enemy());
  drive.Run(2);
  auto item = Arena::gp().mainUI->buffView->Object()->GetComponentBelow<StatusItem>();
  auto fits = [](const engine::Ref<engine::Label>& label, const std::string& text) {
    label->SetText(text);
    return !label->Layout().Cut() && label->PrintedSize().x <= float(label->Width()) &&
           label->PrintedSize().y <= float(label->Height());
  };

  // Shared by all four lists, so a name may not come back in another list either.
  std::set<std::string> names;
  for (SkillCategory category : categories)
    for (int id = 1; id <= lastId; ++id) {
      auto row = RowOf(category, id);
      if (!row) continue;
      EXPECT_TRUE(names.insert(row->name()).second) << row->name();
      if (category == SkillCategory::PassiveSkill)
        EXPECT_TRUE(row->name().starts_with(row->nameWithoutLv())) << id;
      // Rows with more than two arguments must grow with the level, compared between 1 and 10.
      if (category == SkillCategory::ActiveSkill && row->GetArguments(1).size() > 2)
        EXPECT_GT(row->GetArguments(10), row->GetArguments(1)) << id;
      // Only the two ends are tried; levels between them aren't looked at.
      for (int level : {1, row->maxLevel()}) {
        Texts texts = Texts::Of(category, id, level);
        EXPECT_EQ((texts.name + texts.details + texts.buffDetails).find_first_of("@_"), std::string::npos)
            << id;
        EXPECT_TRUE(fits(item->title, texts.name)) << texts.name;
        EXPECT_TRUE(fits(item->desc, texts.buffDetails)) << texts.buffDetails;
      }
    }
}

}  // namespace
