/*
 * Builds a floor by drawing a random table row for each wave and turning it into an enemy. Rows
 * are drawn independently, so the same enemy can come in several waves. A missing or empty table
 * ends the loop before its first pass.
 */
#include "battle/entry/FloorDataGenerator.h"

#include "app/resource/CSVLoadingController.h"
#include "data/stages/FloorData.h"
#include "engine/math/Random.h"

std::shared_ptr<FloorData> FloorDataGenerator::GenerateFloorData(int32_t targetFloorId) const {
  constexpr int32_t Waves = 4;
  auto floor = std::make_shared<FloorData>();
  floor->floorId = targetFloorId;
  std::optional<CV::MCSVFile> table = CSVLoadingController::GetInstance()->LoadFile("FloorEnemy");
  for (int32_t number = 1; table && table->NumRow() > 0 && number <= Waves; ++number) {
    int32_t row = engine::Random::Range(0, table->NumRow());
    std::string record;
    // The cells are joined with the same comma that is passed to FromJson as the separator, so a
    // cell must not contain one itself.
    for (int32_t column = 0; column < table->NumColOfRow(row); ++column)
      record.append(column ? "," : "").append(table->_GetData(row, column));
    std::shared_ptr<Hero> enemy = Hero::FromJson(record, ',');
    auto wave = std::make_shared<WaveData>();
    wave->waveId = number;
    wave->AddEnemyData(enemy, enemy->hp());
    floor->AddWaveData(std::move(wave));
  }
  return floor;
}
