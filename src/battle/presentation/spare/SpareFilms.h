#pragma once

#include <string>
#include <vector>

#include "battle/presentation/cameras/MaskedRenderTexHandler.h"
#include "engine/drawing/Renderer.h"

class TexObjParent;

namespace GP {

// Films the enemy where it stands, while the camera's object is switched on.
struct EnemyRenderTexHandlerObsolete {
  static void Init();  // once in a battle
  static MaskedRenderTexHandler& maskedRenderTexHandler();
};

// A skill's name with a shadow, as a texture.
struct ActiveSkillNameTextHandler {
  static void Init(const std::string& skillName);  // draws it, inside the call
  static engine::Ref<engine::Camera> cam();
  static const std::shared_ptr<engine::RenderTexture>& renderTex() { return cam()->target; }
};

}  // namespace GP

// Gives renderers of a clip the shape and the picture of a player's icon. It waits out of sight until then.
class SetPlayerForAnimation : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void SetPlayer(engine::Ref<TexObjParent> quad);

  std::vector<engine::Ref<engine::MeshRenderer>> playerRs;

  void OnCreated() override;

 private:
  engine::Vector3 playerIconOffset;
};
