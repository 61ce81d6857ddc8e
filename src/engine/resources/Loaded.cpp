/*
 * Lists what is in memory at the moment, with names and sizes in bytes. Add chooses how to find
 * the items of a kind: resources come from the living instances of their type, animation clips
 * from the states of their controllers, objects and components from a walk through the trees of
 * the scene and of the loaded templates. The Measure overloads give the sizes, which count an
 * object and the buffers of its main lists, but not what the elements of those lists own in turn.
 */
#include "engine/resources/Loaded.h"

#include "engine/animation/AnimatorController.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Mesh.h"
#include "engine/platform/Audio.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"

namespace engine::Loaded {

namespace {

using Items = std::vector<Item>;

template <class T>
size_t BytesOf(const std::vector<T>& list) {
  // Capacity and not size, because the spare room is allocated too: 100 elements of 12 bytes in
  // room for 128 take 1536.
  return list.capacity() * sizeof(T);
}

// What it takes where it is drawn.
Item Measure(const Texture& texture) {
  // The cast comes first, so that the product is not computed as an int, which could overflow.
  const size_t pixels = static_cast<size_t>(texture.Width()) * texture.Height();
  // One byte per pixel is taken for an alpha texture. Any other format counts as 4 bytes per
  // pixel, whatever it takes in memory: 256 by 256 gives 65536 or 262144.
  const bool isAlpha = texture.MemorySize() == pixels;
  return {texture.name, isAlpha ? pixels : pixels * 4, texture.Width(), texture.Height(),
          isAlpha ? "Alpha" : "Color"};
}
Item Measure(const Atlas& atlas) {
  return {atlas.name, sizeof atlas + BytesOf(atlas.Sprites())};
}
Item Measure(const Material& material) {
  // A material without a name is listed under its shader's, or with an empty name if it has no
  // shader either.
  const bool goesByShader = material.name.empty() && material.GetShader();
  return {goesByShader ? material.GetShader()->Name() : material.name, sizeof material};
}
Item Measure(const AudioClip& clip) {
  return {clip.name, clip.MemorySize()};
}
Item Measure(const Mesh& mesh) {
  size_t bytes = BytesOf(mesh.vertices) + BytesOf(mesh.colors) + BytesOf(mesh.floatColors);
  for (const std::vector<Vector2>& set : mesh.uv) bytes += BytesOf(set);
  return {mesh.name, sizeof mesh + bytes + BytesOf(mesh.triangles)};
}

template <class T>
void AddResources(Items& items) {
  for (const T* resource : Living<T>()) items.push_back(Measure(*resource));
}

void AddAnimationClips(Items& items) {
  // Clips have no instances of their own to ask for, so each state of each layer gives one item,
  // such as "Hero/Run" for the state Run of the controller Hero.
  for (const AnimatorController* controller : Living<AnimatorController>())
    for (const AnimatorController::Layer& layer : controller->layers)
      for (const AnimatorController::State& state : layer.states)
        items.push_back({controller->name + "/" + state.name,
                         sizeof state + BytesOf(state.tracks) + BytesOf(state.events)});
}

// Without a class, the objects themselves.
void AddTree(const SceneObject& object, const ClassInfo* ofClass, Items& items) {
  if (!ofClass) items.push_back({object.Name(), sizeof object});
  // Here `sizeof` would give only the size of Component itself, so the real one comes from the
  // class description.
  for (const Component* component : object.Components())
    if (ofClass && component->GetClass().IsA(*ofClass))
      items.push_back({object.Name(), component->GetClass().size});
  for (const SceneObject* child : object.Children()) AddTree(*child, ofClass, items);
}

void AddTrees(const ClassInfo* ofClass, Items& items) {
  for (const SceneObject* root : Scene::Roots()) AddTree(*root, ofClass, items);
  // Templates are not among the scene's roots, yet their objects take memory as well. One without
  // a root is passed over.
  for (const Template* loaded : Living<Template>())
    if (loaded->Root()) AddTree(*loaded->Root(), ofClass, items);
}

void Add(Kind kind, Items& items) {
  switch (kind) {
    case Kind::Object:
      // Particle systems and skeleton animations are missing here on purpose: they are components,
      // and the walk below would list them a second time. `Object` is not among the parts, so the
      // recursion goes one level deep.
      for (Kind part : {Kind::SceneObject, Kind::Texture, Kind::Atlas, Kind::Material, Kind::AnimationClip,
                        Kind::AudioClip, Kind::Mesh})
        Add(part, items);
      return AddTrees(&Component::Class(), items);
    case Kind::SceneObject:
      return AddTrees(nullptr, items);
    case Kind::Texture:
      AddResources<Texture>(items);
      // Render textures are asked for by their own type and follow the others in the same list.
      return AddResources<RenderTexture>(items);
    case Kind::ParticleSystem:
      return AddTrees(&ParticleSystem::Class(), items);
    case Kind::Atlas:
      return AddResources<Atlas>(items);
    case Kind::Material:
      return AddResources<Material>(items);
    case Kind::AnimationClip:
      return AddAnimationClips(items);
    case Kind::AudioClip:
      return AddResources<AudioClip>(items);
    case Kind::SkeletonAnimation:
      return AddTrees(&SkeletonAnimation::Class(), items);
    case Kind::Mesh:
      return AddResources<Mesh>(items);
  }
}

}  // namespace

std::vector<Item> List(Kind kind) {
  Items items;
  Add(kind, items);
  return items;
}

}  // namespace engine::Loaded
