/*
 * Reads templates, animations, saved records, marked text and asset containers from fuzz bytes and
 * then uses what was accepted, as a reader alone would not show trouble in later steps. Targets
 * that build scene objects end with Scene::Clear, so that nothing piles up across inputs.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/formats/Serializer.h"
#include "engine/objects/Value.h"
#include "engine/resources/AssetContainer.h"
#include "engine/resources/TextAsset.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/text/Text.h"
#include "fuzz/Fuzz.h"

using namespace engine;

namespace {

FUZZ(Template) {
  std::string errors;
  if (auto read = Template::Read(bytes, &errors)) read->Make();
  Scene::Clear();
}

FUZZ(Skeleton) {
  std::string errors;
  auto data = Skeleton::Read(bytes, &errors);
  // No scene object exists yet, so this way out needs no Clear.
  if (!data) return;
  auto skeleton = SceneObject::Create("figure")->AddComponent<SkeletonAnimation>();
  skeleton->SetSkeleton(data);
  for (const auto& animation : data->animations) {
    // Moved to 0.3 before the single advance, so that more than the start of each animation is
    // evaluated.
    skeleton->Set(0, animation.name, true)->time = 0.3;
    SkeletonAnimation::AdvanceAll();
  }
  Scene::Clear();
}

FUZZ(Animator) {
  std::string errors;
  auto controller = AnimatorController::Read(bytes, &errors);
  if (!controller) return;
  auto object = SceneObject::Create("object");
  object->AddComponent<MeshRenderer>();
  auto animator = object->AddComponent<Animator>();
  animator->SetController(controller);
  for (const auto& layer : controller->layers)
    for (const auto& state : layer.states) {
      animator->Play(state.name, -1, 0.3f);
      Animator::AdvanceAll();
    }
  Scene::Clear();
}

// Lists, tables, shared objects, rings and values of any type, as stored games have them.
struct FuzzRecord {
  static const ClassInfo& Class();
  std::string name;
  // The narrow and the wide integer are where a number from the input may not fit.
  int8_t small = 0;
  uint64_t big = 0;
  std::optional<double> time;
  std::array<int, 3> cursors{};
  std::vector<std::shared_ptr<FuzzRecord>> links;
  std::map<std::string, Value> mixed;
};
DESCRIBE(FuzzRecord, NoBase, {"name", &FuzzRecord::name}, {"small", &FuzzRecord::small},
         {"big", &FuzzRecord::big}, {"time", &FuzzRecord::time}, {"cursors", &FuzzRecord::cursors},
         {"links", &FuzzRecord::links}, {"mixed", &FuzzRecord::mixed})

// Rings of shared objects would never be freed.
void Unlink(FuzzRecord* record) {
  // Moved out before the recursion, so a ring ends at a record that is already empty: with a to b
  // to a, the second visit to a finds no links. The locals also keep the linked records alive
  // meanwhile.
  auto links = std::move(record->links);
  auto mixed = std::move(record->mixed);
  record->links.clear();
  record->mixed.clear();
  for (auto& link : links)
    if (link) Unlink(link.get());
  for (auto& [key, value] : mixed)
    if (auto link = value.Get<std::shared_ptr<FuzzRecord>>(); link && *link) Unlink(link->get());
}

FUZZ(Serializer) {
  FuzzRecord record;
  if (Deserialize(bytes, TypeOf<FuzzRecord>(), &record)) Serialize(record);
  // Needed after a failed read as well, since the record may be partly filled by then.
  Unlink(&record);
}

FUZZ(TextMarks) {
  TextStyle style;
  style.size = 20;
  style.room = {200, 0};
  TextLayout layout(bytes, style);
  // With 3 characters this asks for -1 to 4, so places outside the text are tried too.
  for (int i = -1; i <= layout.CharacterCount() + 1; ++i) layout.PlaceOf(i);
  Mesh mesh;
  layout.AddTo(&mesh, style);
}

FUZZ(AssetContainer) {
  auto container = AssetContainer::Read(std::string(bytes));
  if (!container) return;
  for (const std::string& file : container->Files()) {
    container->ReadFile(file);
    // Assets are asked for without the extension; a name without a dot stays whole, as rfind gives
    // npos.
    container->Load<TextAsset>(file.substr(0, file.rfind('.')));
  }
}

}  // namespace
