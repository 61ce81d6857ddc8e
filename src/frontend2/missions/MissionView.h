#pragma once

#include "frontend2/KOVA_BaseVIew.h"
#include "frontend2/parts/TabButton.h"

class Content;
class MissionInfoGroup;
namespace engine {
class CanvasScroll;
class Template;
}  // namespace engine

// The missions of one group after the other, page by page, with a tab for each group. Whoever opens it
// has fetched the mission list.
class MissionView : public KOVA_BaseVIew {
 public:
  static constexpr size_t pageColmn = 20;  // rows on a page
  static const engine::ClassInfo& Class();

  void Init() override;
  void Exit() override;
  void OnUpdate() override;
  void OnClickTab(size_t tabIndex);
  void OnClickAllReceive();
  void OnClickHiddenLeft();
  void OnClickHiddenRight();
  void OnClickPageLeft();
  void OnClickPageRight();
  void PagingCheck(size_t count);

  engine::Ref<engine::SceneObject> parentTransform, tabParentTransform, termObject, emptyObject;
  engine::Ref<engine::SceneObject> hiddenLeft, hiddenRight;  // how much waits in tabs beyond the edges
  std::shared_ptr<engine::Template> tabButtonPrefab;
  engine::Ref<engine::CanvasButton> allReceiveButton, pageLeftButton, pageRightButton;
  engine::Ref<engine::CanvasText> termText, pageText;
  engine::Ref<engine::CanvasScroll> scroll;

 private:
  void _Turn(size_t tabIndex, size_t toPage);
  void _OpenHub(const MissionInfoGroup& group);
  void _UpdateTabs();
  void _MarkHiddenTabs();
  void _Refresh() { OnClickTab(_nowType); }
  void _ShowClaimed(const std::vector<std::shared_ptr<Content>>& received);

  std::vector<std::shared_ptr<MissionInfoGroup>> _missionList;
  std::vector<engine::Ref<TabButton>> _buttonList;
  size_t _nowType = 0, _page = 0;
  int32_t _timesTold = 0;  // when the rows were last shown
};
