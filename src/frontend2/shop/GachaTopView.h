#pragma once

#include <array>

#include "engine/canvas/CanvasButton.h"
#include "engine/scene/Template.h"
#include "frontend2/KOVA_BaseVIew.h"

class GachaContentView;
namespace LuckyDraw {
class LuckyDrawMachine;
}

// The screen of the gacha tab: the machines that are open now, as banners on a tab for each currency.
class GachaTopView : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();
  enum class GachaType : int32_t { Normal = 0, Friend = 1, Special = 2, Ticket = 3, None = 4 };
  using Machines = std::vector<std::shared_ptr<LuckyDraw::LuckyDrawMachine>>;

  // Runs its state, asks the server for the machines, and shows them.
  static void Open();

  void Init() override;
  void Exit() override;
  void OnClickTab(GachaType type);

  GachaType nowType = GachaType::None;

 private:
  void OpenGacha(GachaType type);

  // By `GachaType`.
  std::vector<engine::Ref<engine::CanvasButton>> _buttons;
  std::vector<engine::Ref<GachaContentView>> _views;
  std::array<Machines, static_cast<size_t>(GachaType::None)> _lists;
};

// The banners of one tab.
class GachaContentView : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(GachaTopView::GachaType type, const GachaTopView::Machines& machines);

  bool IsInit = false;
  std::shared_ptr<engine::Template> gachaItemPrefab;
  engine::Ref<engine::SceneObject> contentTransform;
};
