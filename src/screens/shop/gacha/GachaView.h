#pragma once

#include "app/resource/DownloadListener.h"
#include "app/view/BaseView.h"
#include "foundation/events/MNotificationController.h"
#include "ui/layout/ScreenLayout.h"

namespace LuckyDraw {
class LuckyDrawMachine;
}

// The machines that are open now, in a list with two tabs. Whoever opens it has asked the server for them.
// Options: "MachineID", the one to begin with, and "BackView", where the back key leads.
class GachaView : public BaseView, public IDownloadListener, public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();
  class GachaItem;  // a row; in GachaRow.h
  using Machine = std::shared_ptr<LuckyDraw::LuckyDrawMachine>;
  static constexpr int32_t NoMachine = -1;

  void Refresh();
  bool IsEvent() const { return _isEvent; }
  virtual void OpenTutorIsFullDialog();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> assetResult) override;
  void OnUpdate() override;
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

  std::map<std::string, std::shared_ptr<engine::Texture>> picList;  // by address
  std::vector<engine::Ref<GachaItem>> gachaItemList;                // every row that was ever filled
  int32_t machineID = NoMachine;                                    // to begin with at the next refresh

 private:
  void _BuildList();
  void _SortMachines();
  void _DownloadPictures();
  void _UpdateMachineList(bool toTop);
  void _UpdateTimerText();
  void _FadeTabs(float from, float to);

  ScreenLayout _layout;
  engine::Ref<SimpleListPrefab> _listPrefab;
  std::vector<Machine> _eventMachineList, _normalMachineList;
  bool _isEvent = true, _isStale = false;
  double _prevSec = 0;
};
