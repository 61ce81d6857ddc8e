#include "foundation/objects/GPObjs.h"

#include "engine/objects/Global.h"

DESCRIBE(GPObjs, engine::Component)
DESCRIBE(GPStaticObj, engine::Component)

namespace {
engine::Global<engine::Ref<engine::SceneObject>> root, staticRoot;
}

engine::Ref<engine::SceneObject> GPObjs::myT() {
  return *root;
}

void GPObjs::Create() {
  engine::SceneObject::Create("GPObjs")->AddComponent<GPObjs>();
}

void GPObjs::Destroy() {
  engine::Destroy(*root);
  *root = {};
}

void GPObjs::OnCreated() {
  *root = Object();
}

engine::Ref<engine::SceneObject> GPStaticObj::myT() {
  return *staticRoot;
}

void GPStaticObj::OnCreated() {
  *staticRoot = Object();
}
