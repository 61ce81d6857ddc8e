/*
 * Declares the banner of one draw machine, which receives its picture as a download listener and
 * changes of the player's profile as a notification observer. Init must run before the other
 * methods, since they read gachaData without testing for null.
 */
#pragma once

#include "app/resource/DownloadListener.h"
#include "data/rewards/LuckyDraw.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "foundation/events/MNotificationController.h"
#include "frontend2/shop/GachaTopView.h"

// One machine on the gacha tab: its banner, its prices and its buttons.
class GachaItem : public engine::Component, public IDownloadListener, public CV::IMNotificationObserver {
 public:
  static const engine::ClassInfo& Class();

  void Init(GachaTopView::GachaType type, std::shared_ptr<LuckyDraw::LuckyDrawMachine> machine);
  void OnDownloadComplete(const std::string& url, std::shared_ptr<DownloadAssetResult> result) override;
  void HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) override;

  void OnClickGachaButton();
  void OnClickMultiGachaButton();
  void OnClickDetailButton();
  void OnClickRateButton();
  void OnclickBag();

  // Both draw buttons come here with their own count and cost. `isPurchasedOnly` only affects the
  // wording of the question about diamonds.
  void PopupDraw(int32_t count, std::shared_ptr<Content> cost, bool isPurchasedOnly);
  int32_t GetCurrentAmount() const;
  void OpenDrawGachaView(const LuckyDraw::DrawCardResult& result);
  // PopupDraw calls it when the draw would overfill the inventory, so a derived class can answer
  // that differently.
  virtual void OpenTutorIsFullDialog();

  std::shared_ptr<LuckyDraw::LuckyDrawMachine> gachaData;
  GachaTopView::GachaType gachaType = GachaTopView::GachaType::None;
  // Set by Init; an empty address opens nothing.
  std::string detailURL, rateURL;

 private:
  void _ShowButtons();
  std::string _Holdings() const;

  engine::Ref<engine::CanvasPicture> mainImage;
  engine::Ref<engine::SceneObject> termBase;
  engine::Ref<engine::CanvasText> plainText;  // in place of the picture, until that has come
  engine::Ref<engine::CanvasText> termText, useItemText, tenTimesItemText, itemText;
  engine::Ref<engine::CanvasImage> oneButtonImage, tenButtonImage;
  // For each tab.
  std::vector<engine::Ref<engine::SceneObject>> useItemList;
  // Sprite names, indexed by the type's number like the list above.
  std::vector<std::string> buttonSpriteList, tenButtonSpriteList;
};
