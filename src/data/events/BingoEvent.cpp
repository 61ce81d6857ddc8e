/*
 * Reads bingo boards and their cells from records and links them into one event. UpdateSettings
 * stores the boards first, then gives each cell to the board of its groupId, and last connects the
 * boards and sorts their cells. That order matters: Setup looks up neighbours by id, and the row
 * and column lookups rely on the numbering that SortMissionInfo leaves behind.
 */
#include "data/events/BingoEvent.h"

#include "data/records/RecordList.h"

using Game::MissionGroupType;

std::shared_ptr<BingoMissionInfo> BingoMissionInfo::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto cell = std::make_shared<BingoMissionInfo>();
  cell->MaxValue = 0;
  Record fields(json, 12);
  fields(cell->id, cell->order, cell->groupId).Skip(2)(cell->MaxValue);  // its texts follow from its kind
  cell->reward = Content::FromFields(fields);
  fields(cell->isStar, cell->type, cell->valueString);
  // A star of type 0 gets no generated texts.
  if (!cell->isStar || cell->type != 0) cell->_MakeTitleAndDescription();
  return cell;
}

int32_t BingoMissionInfo::_BoardSize() const {
  // Gives 0 for a cell without a group or in one that isn't a bingo board. The callers test for
  // that before they divide.
  auto* board = group ? dynamic_cast<const BingoMissionInfoGroup*>(&*group) : nullptr;
  return board ? board->size : 0;
}

int32_t BingoMissionInfo::row() const {
  // On a board of size 5 the cell with order 7 is in row 1, column 2. Without a size the row is 0
  // and the column is the order itself.
  return _BoardSize() > 0 ? order / _BoardSize() : 0;
}

int32_t BingoMissionInfo::col() const {
  return _BoardSize() > 0 ? order % _BoardSize() : order;
}

std::shared_ptr<BingoMissionInfoGroup> BingoMissionInfoGroup::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto board = std::make_shared<BingoMissionInfoGroup>();
  CV::Timestamp display, start, end;
  Record(json, 10)(board->id, board->requiredGroupId, board->title, board->size, board->rewardWhenCleared,
                   board->rewardWhenCompleted, display, start, end, board->backgroundImg);
  board->eventInterval = {display, start, end, end};
  board->type = MissionGroupType::BingoEvent;
  return board;
}

void BingoMissionInfoGroup::Setup(const std::vector<int32_t>& nextGroupIds) {
  auto find = [](int32_t boardId) {
    auto found =
        MissionController::GetInstance()->GetMissionInfoGroupById(MissionGroupType::BingoEvent, boardId);
    // An unknown id, or a group of another class, gives null.
    return dynamic_cast<BingoMissionInfoGroup*>(found.get());
  };
  _preGroupCache = find(requiredGroupId);
  _postGroupsCache.clear();
  for (int32_t nextId : nextGroupIds)
    if (BingoMissionInfoGroup* next = find(nextId)) _postGroupsCache.emplace_back(next);
}

void BingoMissionInfoGroup::SortMissionInfo() {
  auto orderOf = [](const auto& cell) -> int32_t& { return dynamic_cast<BingoMissionInfo&>(*cell).order; };
  // Cells with equal order keep the sequence they came in. The renumbering closes gaps and splits
  // ties: 1, 3, 3 becomes 0, 1, 2.
  std::ranges::stable_sort(_missions, {}, orderOf);
  for (int32_t place = 0; const auto& cell : _missions) orderOf(cell) = place++;
}

bool BingoMissionInfoGroup::isLocked() const {
  // A board that requires itself is open too. If the required board wasn't found, this one stays
  // locked.
  if (requiredGroupId == 0 || requiredGroupId == id) return false;
  return !_preGroupCache || !_preGroupCache->isCleared();
}

std::shared_ptr<BingoMissionInfo> BingoMissionInfoGroup::GetMissionInfoByRowCol(int32_t row,
                                                                                int32_t col) const {
  // Widened before multiplying, so that large arguments can't overflow. Row 1, column 2 on a board
  // of size 5 gives 7.
  int64_t place = int64_t{row} * size + col;
  if (place < 0 || place >= missionCount()) return nullptr;
  return std::dynamic_pointer_cast<BingoMissionInfo>(_missions[static_cast<size_t>(place)]);
}

void BingoEvent::UpdateSettings(const Server::Json::TextList& groups,
                                const Server::Json::TextList& missions) {
  _missionGroups = ReadRecords<BingoMissionInfoGroup>(groups, "bingoGroups");
  // A cell whose board isn't in the reply is dropped.
  for (const auto& cell : ReadRecords<BingoMissionInfo>(missions, "bingoMissions"))
    if (auto board = GetMissionInfoGroupById(cell->groupId)) board->AddMissionInfo(cell);
  for (const auto& board : _missionGroups) {
    std::vector<int32_t> next;
    for (const auto& other : _missionGroups)
      if (other->requiredGroupId == board->id) next.push_back(other->id);
    board->Setup(next);
    board->SortMissionInfo();
  }
}
