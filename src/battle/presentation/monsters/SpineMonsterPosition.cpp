/*
 * Reads, serves and writes the placements of figures, held by image id in the global offsetList.
 * _Visit goes through the fields in column order; Load passes it a RowReader and Save a RowWriter,
 * so both directions share one layout. Until Load or Save has filled the table, GetOffset can give
 * only default records.
 */
#include "battle/presentation/monsters/SpineMonsterPosition.h"

#include "battle/presentation/monsters/SpineLoader.h"
#include "engine/objects/Global.h"
#include "engine/platform/Storage.h"
#include "foundation/formats/MCSVFile.h"

using engine::Vector3;

namespace {

engine::Global<SpineMonsterPosition::Table> offsetList;

constexpr const char* Header =
    "ID,BattleX,BattleY,BattleScale,CardX,CardY,CardScale,HeadPosX,HeadPosY,EnemyX,EnemyY,EnemyScale,"
    "ShadowX,ShadowY,ShadowScale,ActiveX,ActiveY,ActiveScale,ActiveTime,AttackX,AttackY,AttackScale,"
    "AttackTime\n";

struct RowReader {
  const CV::MCSVFile& file;
  int row, column = 0;

  // Column 0 holds the id, so the counter is raised before reading and the first number comes from
  // column 1.
  void Number(float& value) { value = file.GetFloat(row, ++column); }
  void Point(Vector3& point) {
    Number(point.x);
    Number(point.y);
    point.z = 0;
  }
  // One column serves both x and y, and the writer puts back only x.
  void Scale(Vector3& scale) {
    Number(scale.x);
    scale = {scale.x, scale.x, 0};
  }
};

struct RowWriter {
  std::string text;

  void Number(float value) { text += "," + engine::WriteText(engine::TypeOf<float>(), &value); }
  void Point(Vector3 point) {
    Number(point.x);
    Number(point.y);
  }
  void Scale(Vector3 scale) { Number(scale.x); }
};

}  // namespace

template <class Columns>
void SpineMonsterPosition::_Visit(Columns& columns) {
  auto place = [&columns](Placement& placement) {
    columns.Point(placement.offset);
    columns.Scale(placement.scale);
  };
  // The order must match Header and the files already written: battle takes columns 1 to 3, card 4
  // to 6, head 7 and 8, and so on to the attack time in 22.
  place(_battle);
  place(_card);
  columns.Point(_headPos);
  place(_enemy);
  place(_shadow);
  place(_active);
  columns.Number(_activeTime);
  place(_normAtk);
  columns.Number(_normAtkTime);
}

SpineMonsterPosition::SpineMonsterPosition(bool isBattle, Vector3 offset, Vector3 scale) {
  (isBattle ? _battle : _card) = {offset, scale};
}

const SpineMonsterPosition::Table& SpineMonsterPosition::Load() {
  Table table;
  auto file = CV::MCSVFile::LoadResource("DramaCharacterOffset");
  // Row 0 is the header. Without the file, the table ends up empty.
  for (int row = 1; file && row < file->NumRow(); ++row) {
    auto record = std::make_shared<SpineMonsterPosition>();
    RowReader reader{*file, row};
    record->_Visit(reader);
    // If an id appears twice, emplace keeps the first row.
    table.emplace(file->GetInt(row, 0), std::move(record));
  }
  return *offsetList = std::move(table);
}

std::shared_ptr<SpineMonsterPosition> SpineMonsterPosition::GetOffset(int monsterId) {
  // The lookup itself adds a missing id, and the default record then stays in the table. Callers
  // share the record, so a change made through one pointer shows for all who hold it.
  auto& record = (*offsetList)[SpineLoader::Helper::GetMonsterImageId(monsterId)];
  if (!record) record = std::make_shared<SpineMonsterPosition>();
  return record;
}

bool SpineMonsterPosition::Save(Table table, const std::string& path) {
  *offsetList = std::move(table);
  RowWriter writer{Header};
  for (const auto& [imageId, record] : *offsetList) {
    writer.text += std::to_string(imageId);
    record->_Visit(writer);
    writer.text += '\n';
  }
  return engine::Storage::Write(path, writer.text);
}

void SpineMonsterPosition::SetActiveData(Vector3 offset, Vector3 scale, float time) {
  _active = {offset, scale};
  _activeTime = time;
}

void SpineMonsterPosition::SetEnemyActiveData(Vector3 offset, Vector3 scale, float time) {
  _normAtk = {offset, scale};
  _normAtkTime = time;
}
