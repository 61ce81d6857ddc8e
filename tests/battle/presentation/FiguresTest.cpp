/*
 * Walks through the content tables and checks that each hero, tutor and enemy listed there has its
 * own figure, and that each hero and tutor has faces and voices. The ids come from CSV columns, so
 * a new row is tested without a change here. Figures and faces are laid out on a sheet of cells
 * and compared with kept pictures, while cut-ins are measured against the camera that films them.
 */
#include <fstream>
#include <set>

#include "app/sound/SoundManager.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/drawing/SpriteRenderer.h"
#include "foundation/formats/MCSVFile.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

// Row 0 holds the headings and is skipped. A cell that is not a number makes stoi throw. An empty
// table is reported but does not stop the test.
std::vector<int> Column(const std::string& table, int column) {
  std::ifstream file("content/" + table + ".csv");
  auto rows = CV::MCSVFile::LoadStream(std::string(std::istreambuf_iterator<char>(file), {}));
  std::vector<int> ids;
  for (int32_t row = 1; row < rows.NumRow(); ++row) ids.push_back(std::stoi(rows.GetString(row, column)));
  EXPECT_FALSE(ids.empty()) << table;
  return ids;
}

// Ids are not made unique. One that stood in both tables would come twice and fail the voice test,
// which accepts each cry once.
std::vector<int> Cards() {
  std::vector<int> ids = Column("master/heros", 4);
  std::ranges::copy(Column("master/tutors", 8), std::back_inserter(ids));
  return ids;
}

std::vector<int> Everybody() {
  std::vector<int> ids = Cards();
  std::ranges::copy(Column("server/battle/enemies", 0), std::back_inserter(ids));
  return ids;
}

// A window of square cells, each one unit across.
class Sheet : public Drive {
 public:
  Sheet(int columns, size_t count, int pixels)
      : Drive({.width = columns * pixels, .height = _Rows(columns, count) * pixels}), _columns(columns) {
    auto camera = SceneObject::Create("Camera")->AddComponent<Camera>();
    // The size is half the height in units. As a cell is one unit, each covers the given number of
    // pixels. For 8 columns and 3 rows the size is 1.5 and the camera stands at (4, -1.5), because
    // cells run to the right and downwards from the origin.
    camera->size = static_cast<float>(_Rows(columns, count)) / 2;
    camera->background = Color::FromBytes(158, 174, 168);
    camera->Object()->SetPosition({static_cast<float>(columns) / 2, -camera->size, -10});
  }

  // The middle of the next cell.
  Ref<SceneObject> Cell(float unitsAcross) {
    // Cells fill up row by row: with 8 columns, the tenth is in row 1 and column 1, with its
    // middle at (1.5, -1.5).
    auto [row, column] = std::div(_used++, _columns);
    auto cell = SceneObject::Create("Cell");
    cell->SetPosition({static_cast<float>(column) + 0.5f, -static_cast<float>(row) - 0.5f, 0});
    // Shrinks the content so that unitsAcross of its own units fill one cell.
    cell->SetLocalScale({1 / unitsAcross, 1 / unitsAcross, 1});
    return cell;
  }

 private:
  // Rounds up, so that a last row that is only partly filled counts: 17 cells in 8 columns need 3
  // rows.
  static int _Rows(int columns, size_t count) { return (static_cast<int>(count) + columns - 1) / columns; }
  int _columns, _used = 0;
};

TEST(Figures, EverybodyStandsAttacksAndIsHitInAFigureOfItsOwn) {
  const std::vector<int> ids = Everybody();
  Sheet sheet(8, ids.size(), 180);
  std::vector<Ref<SkeletonAnimation>> figures;
  size_t blows = 0;
  for (int id : ids) {
    const std::string path = "Monsters/" + std::to_string(id);
    auto object = Resources::Load<Template>(path)->Make(sheet.Cell(2400));
    // A cell is 2400 units high here, so the origin of the figure lies 150 units above its lower
    // edge.
    object->SetLocalPosition({0, -1050, 0});
    figures.push_back(object->GetComponent<SkeletonAnimation>());
    EXPECT_EQ(figures.back()->GetSkeleton()->picture, path);
    figures.back()->onEvent.Add([&blows](std::string_view event) { blows += event == "hit"; });
  }
  // All figures play the same animation together, and one picture is taken of the whole sheet.
  for (auto [animation, seconds] : {std::pair{"idle", 0.6}, {"attack", 0.5}, {"behit", 0.2}}) {
    for (const auto& figure : figures) figure->Set(0, animation, false);
    sheet.Run(seconds);
    EXPECT_PICTURE(std::string("figures/") + animation, sheet.Picture());
  }
  // Events are summed over all three animations, so the total fits when each attack strikes once
  // and neither idle nor behit strikes.
  EXPECT_EQ(blows, ids.size());
}

TEST(Figures, EverybodyFillsItsCutIn) {
  const std::vector<int> ids = Everybody();
  Stage stage(Drive::Options{});
  SpineMonsterPosition::Load();
  auto& cutIn = *GP::ActiveSkillCutInHandler::GetInstance();
  cutIn.Init(ids);
  // A slot is the position of an id in the list that was given to Init.
  for (int slot = 0; int id : ids) {
    cutIn.Play(slot++, "スキル");
    stage.Run(0.45);
    // The figure is filmed by the one camera that draws into a target.
    const Camera& film = **std::ranges::find_if(Camera::All(), [](auto* camera) { return !!camera->target; });
    auto figure = Scene::Find("ActiveSkillCutInEffect")->GetComponentBelow<SkeletonAnimation>();
    EXPECT_EQ(figure->GetSkeleton()->picture, "Monsters/" + std::to_string(id));
    // Twice the size is the full height of the film, so this is the share of it that the figure
    // takes: 6 units with a size of 3 give 1.
    float height = figure->Object()->GetComponent<MeshRenderer>()->GetBounds().Size().y / (2 * film.size);
    EXPECT_TRUE(height > 0.7f && height < 1.25f) << id << " takes " << height << " of the film";
    Vector3 face = figure->Object()->WorldPoint(*figure->PlaceOf("face")) - film.Object()->Position();
    // The face may be off the middle by up to 0.3 of half the film's height.
    EXPECT_LT(std::abs(face.y), 0.3f * film.size) << id;
  }
}

TEST(Figures, EveryCardHasSixFaces) {
  const std::vector<int> ids = Cards();
  // Six faces for each card in 12 columns put two cards on a row.
  Sheet sheet(12, 6 * ids.size(), 110);
  for (int id : ids) {
    const std::string name = std::to_string(id);
    auto atlas = Resources::Load<Atlas>("MonsterStand/" + name + "/" + name);
    for (int face = 1; face <= 6; ++face) {
      auto cell = sheet.Cell(512);
      // The body comes first with order 0, and the face is drawn over it with order 1.
      for (int order = 0; const std::string& layer : {name + "_N", name + "_F" + std::to_string(face)}) {
        auto sprite = SceneObject::Create(layer, cell)->AddComponent<SpriteRenderer>();
        sprite->Show(atlas, layer);
        sprite->sortingOrder = order++;
      }
    }
  }
  EXPECT_PICTURE("figures/faces", sheet.Picture());
}

TEST(Figures, EveryCardSpeaksAllBattleLinesInAVoiceOfItsOwn) {
  Stage stage;
  std::set<std::string> cries;
  for (int id : Cards()) {
    // The last line is included, so the enum values have to run on from 0 without gaps.
    for (int line = 0; line <= static_cast<int>(CharaVoiceId::VO_Battle_Win_02); ++line)
      EXPECT_TRUE(SoundManager::GetInstance()->PlayCharaVoice(id, static_cast<CharaVoiceId>(line)))
          << id << " " << line;
    std::ifstream cry(Resources::Folder() + "/chara/" + std::to_string(id) + "/VO_Battle_Attack_01.sound");
    // The whole sound is kept as text in a set. Inserting fails when an earlier card has exactly
    // the same one.
    EXPECT_TRUE(cries.emplace(std::istreambuf_iterator<char>(cry), std::istreambuf_iterator<char>()).second)
        << id;
  }
}

}  // namespace
