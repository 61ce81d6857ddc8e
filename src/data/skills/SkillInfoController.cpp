/*
 * Fills the four skill tables and looks skills up in them. They come from a login reply, from the
 * table files or from the saved preferences; replies and files share ReadActive and ReadPassive,
 * which take the fields in a fixed order. A reply replaces a table, while files only add ids that
 * are not there yet. Both end with _AddEmptySkills, so that id 0 can be found. Load brings back
 * all four tables or leaves all four empty.
 */
#include "data/skills/SkillInfoController.h"

#include "data/account/AccountReplies.h"
#include "data/records/RecordList.h"
#include "data/records/TableRows.h"
#include "engine/formats/Serializer.h"
#include "foundation/formats/Encoding.h"
#include "foundation/storage/PlayerPrefsWrapper.h"

using Game::Element;
using Game::SkillCategory;

namespace {

// Read for each active skill whatever its maximum level; AddValues ignores the empty ones, so
// unused levels get no list.
constexpr int LevelTexts = 10;

template <class Table>
auto FindSkill(const Table& table, int32_t id) {
  // Uses find, so that asking for an unknown id gives null and adds no entry.
  auto found = table.find(id);
  return found == table.end() ? nullptr : found->second;
}

// From a record or from the cells of a row.
template <class T, class Fields>
std::shared_ptr<T> ReadActive(Fields& fields, SkillCategory category) {
  int32_t skillId = 0, point = 0, maxLevel = 0;
  Long effectId;
  Element element{};
  // The reads move through the fields in order, so this sequence must match the data: five fields
  // here, then the level texts from level 1 up.
  fields(skillId, effectId, element, point, maxLevel);
  auto skill = std::make_shared<T>();
  skill->Init(skillId, category, effectId, point, maxLevel, element, false);
  for (int i = 0; i < LevelTexts; ++i) skill->AddValues(fields.Next());
  return skill;
}

template <class T>
std::shared_ptr<T> ReadActiveRecord(std::string_view json, SkillCategory category) {
  // The 16 fields are the five that ReadActive names, its ten level texts and the cool time, which
  // must be read last.
  Record fields(json, 16);
  auto skill = ReadActive<T>(fields, category);
  int32_t coolTime = 0;
  fields(coolTime);
  skill->SetCoolTime(coolTime);
  return skill;
}

// Takes the four leading fields and leaves the arguments to the caller, since records and rows
// join them differently. A passive skill has no element and a single level.
template <class Fields>
std::shared_ptr<PassiveSkillInfo> ReadPassive(Fields& fields, SkillCategory category) {
  int32_t skillId = 0, point = 0;
  Long effectId;
  bool isGolden = false;
  fields(skillId, effectId, isGolden, point);
  auto skill = std::make_shared<PassiveSkillInfo>();
  skill->Init(skillId, category, effectId, point, 1, Element::None, isGolden);
  return skill;
}

std::shared_ptr<PassiveSkillInfo> ReadPassiveRecord(std::string_view json) {
  std::string arguments[3];
  int32_t next = 0;
  Record fields(json, 7);
  auto skill = ReadPassive(fields, SkillCategory::PassiveSkill);
  fields(arguments[0], arguments[1], arguments[2], next);
  // Joined into one text because each AddValues call makes a level of its own. Both commas stay
  // even when a text is empty: "5", "" and "7" give "5,,7".
  skill->AddValues(arguments[0] + "," + arguments[1] + "," + arguments[2]);
  skill->next_skill_id = next;
  return skill;
}

// Replaces a table by the records of a reply.
template <class Table, class ReadSkill>
void Update(Table* table, const Server::Json::TextList& records, std::string_view list, ReadSkill readSkill) {
  // A list that is absent keeps the old table; one that is present but empty still clears it.
  if (!records) return;
  table->clear();
  // One more than the records, for the id 0 that _AddEmptySkills adds: 200 records reserve 201
  // places.
  table->reserve(records->size() + 1);
  EachRecord(records, list, [&](std::string_view json) {
    auto skill = readSkill(json);
    // When an id comes twice, emplace keeps the first skill.
    table->emplace(skill->skillId(), skill);
  });
}

template <class Table>
void AddPassiveRows(Table* table, const char* file, SkillCategory category) {
  EachRow(
      CV::MCSVFile::LoadFile(file), file,
      [=](TableRow& cells) {
        // The row's first cell is passed over. ReadPassive takes the next four, and the loop below
        // goes on with the three after them.
        auto skill = ReadPassive(cells.Skip(1), category);
        std::string values;
        // A comma goes in only between two values that are there: the cells 5, empty and 7 give
        // "5,7". Three empty cells give an empty text, for which AddValues adds no list.
        for (int i = 0; i < 3; ++i)
          if (std::string_view value = cells.Next(); !value.empty())
            values.append(values.empty() ? "" : ",").append(value);
        skill->AddValues(values);
        table->emplace(skill->skillId(), skill);
      },
      1);
}

template <class T, class Table>
void AddActiveRows(Table* table, const char* file, SkillCategory category) {
  EachRow(
      CV::MCSVFile::LoadFile(file), file,
      [=](TableRow& cells) {
        auto skill = ReadActive<T>(cells.Skip(1), category);
        // An id that the table already holds keeps its skill, so a row never overrides it.
        table->emplace(skill->skillId(), skill);
      },
      1);
}

// The skill gets no values, so its arguments are empty. If the data brought an id 0 of their own,
// emplace leaves that one in place.
template <class T, class Table>
void AddEmpty(Table* table, SkillCategory category, Element element) {
  auto skill = std::make_shared<T>();
  skill->Init(0, category, 0, 0, 1, element, false);
  table->emplace(0, skill);
}

template <class Table>
void StoreTable(const char* key, const Table& table) {
  // The preferences take text, so the serialized table is stored as Base64.
  CV::PlayerPrefsWrapper::SetString(key, Common::Data::ToBase64String(engine::Serialize(table)));
}
template <class Table>
bool Restore(const char* key, Table* table) {
  std::string text = CV::PlayerPrefsWrapper::GetString(key, "");
  // Broken Base64 or data that cannot be read may throw; that counts as a failed restore, just
  // like an empty text.
  try {
    return !text.empty() && engine::Deserialize(Common::Data::FromBase64String(text), table);
  } catch (const std::exception&) {
    return false;
  }
}

}  // namespace

void SkillInfoController::UpdateSettings(const Server::Json::LoginJson& json) {
  const auto& data = json.data;
  Update(&_activeSkills, data.activeSkills, "activeSkills", [](std::string_view record) {
    return ReadActiveRecord<ActiveSkillInfo>(record, SkillCategory::ActiveSkill);
  });
  Update(&_passiveSkills, data.passiveSkills, "passiveSkills", ReadPassiveRecord);
  Update(&_bossSkills, data.bossActiveSkills, "bossActiveSkills", [](std::string_view record) {
    return ReadActiveRecord<BossSkillInfo>(record, SkillCategory::BossSkill);
  });
  Update(&_bossPassiveSkills, data.bossPassiveSkills, "bossPassiveSkills", ReadPassiveRecord);
  // Has to come last, because Update clears a table together with its id 0.
  _AddEmptySkills();
}

// Clears nothing: run on filled tables, it adds the missing ids and leaves the others alone.
void SkillInfoController::SetupWithCSV() {
  AddPassiveRows(&_bossPassiveSkills, "BossPassiveSkills", SkillCategory::BossPassiveSkill);
  AddPassiveRows(&_passiveSkills, "PassiveSkills", SkillCategory::PassiveSkill);
  AddActiveRows<ActiveSkillInfo>(&_activeSkills, "ActiveSkills", SkillCategory::ActiveSkill);
  AddActiveRows<BossSkillInfo>(&_bossSkills, "BossSkills", SkillCategory::BossSkill);
  _AddEmptySkills();
}

void SkillInfoController::_AddEmptySkills() {
  AddEmpty<PassiveSkillInfo>(&_bossPassiveSkills, SkillCategory::BossPassiveSkill, Element::None);
  AddEmpty<PassiveSkillInfo>(&_passiveSkills, SkillCategory::PassiveSkill, Element::None);
  AddEmpty<ActiveSkillInfo>(&_activeSkills, SkillCategory::ActiveSkill, Element::Water);
  AddEmpty<BossSkillInfo>(&_bossSkills, SkillCategory::BossSkill, Element::Water);
}

std::shared_ptr<ActiveSkillInfo> SkillInfoController::GetActiveSkill(int32_t skillId) const {
  return FindSkill(_activeSkills, skillId);
}
std::shared_ptr<PassiveSkillInfo> SkillInfoController::GetPassiveSkill(int32_t skillId) const {
  return FindSkill(_passiveSkills, skillId);
}
std::shared_ptr<BossSkillInfo> SkillInfoController::GetBossSkill(int32_t skillId) const {
  return FindSkill(_bossSkills, skillId);
}
std::shared_ptr<PassiveSkillInfo> SkillInfoController::GetBossPassiveSkill(int32_t skillId) const {
  return FindSkill(_bossPassiveSkills, skillId);
}
std::shared_ptr<SkillInfo> SkillInfoController::GetSkill(SkillCategory category, int32_t skillId) const {
  switch (category) {
    case SkillCategory::ActiveSkill:
      return GetActiveSkill(skillId);
    case SkillCategory::PassiveSkill:
      return GetPassiveSkill(skillId);
    case SkillCategory::BossSkill:
      return GetBossSkill(skillId);
    case SkillCategory::BossPassiveSkill:
      return GetBossPassiveSkill(skillId);
  }
  // Reached by a category value outside the four above.
  return nullptr;
}

// The keys must be the ones that Load reads. Without forceSync the texts are set, but the
// preferences are not told to save.
void SkillInfoController::Save(bool forceSync) {
  StoreTable("BPS", _bossPassiveSkills);
  StoreTable("BAS", _bossSkills);
  StoreTable("PPS", _passiveSkills);
  StoreTable("PAS", _activeSkills);
  if (forceSync) CV::PlayerPrefsWrapper::Save();
}

bool SkillInfoController::Load() {
  // Stops at the first table that fails. If "BPS" and "BAS" succeed and "PPS" does not, "PAS" is
  // never tried, and the two already filled are cleared below, so that tables of different origin
  // do not mix.
  if (Restore("BPS", &_bossPassiveSkills) && Restore("BAS", &_bossSkills) &&
      Restore("PPS", &_passiveSkills) && Restore("PAS", &_activeSkills))
    return true;
  _bossPassiveSkills.clear();
  _bossSkills.clear();
  _passiveSkills.clear();
  _activeSkills.clear();
  // Even id 0 is gone now, until UpdateSettings or SetupWithCSV puts it back.
  return false;
}
