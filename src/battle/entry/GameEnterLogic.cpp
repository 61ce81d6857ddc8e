#include "battle/entry/GameEnterLogic.h"

#include "engine/formats/Serializer.h"

const std::shared_ptr<GameEnterData>& GameEnterLogic::GetCurrentGameEnterData() {
  if (!_gameEnterData) _gameEnterData = std::make_shared<GameEnterData>();
  return _gameEnterData;
}

std::string GameEnterLogic::SerializeGameEnterData() {
  return isMultiplay() && !isMaster() ? "" : engine::Serialize(_Data());
}

bool GameEnterLogic::DeserializeGameEnterData(std::string_view bytes) {
  Reset();
  auto read = std::make_shared<GameEnterData>();
  if (!engine::Deserialize(bytes, read.get())) return false;
  _gameEnterData = std::move(read);
  return true;
}
