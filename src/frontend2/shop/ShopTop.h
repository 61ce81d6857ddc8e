#pragma once

#include "app/sound/SoundIds.h"
#include "frontend2/KOVA_BaseVIew.h"

// The first counter of the shop, over that of `ShopMainView`: the coin shop, more room for cards, the way to
// the counter behind it, and the legal notices.
class ShopTop : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();
  enum class ShopType : int32_t { Coin = 2 };

  // Chooses a line of welcome. It is heard only the first time.
  static VoiceOver Greet();

  void Init() override;
  void Exit() override;
  engine::Routine TransitionOut();

  void OnClickCoinShop();
  void OnclickBag();
  void OnClickDreamShop();
  void OnClickCommercialButton();
  void OnClickSettlementButton();

  engine::Action<> onDreamShop;  // the counter behind it is free now

 private:
  engine::Ref<engine::SceneObject> coinShopButton, bagExtensionButton;
  bool _isLeaving = false;
};
