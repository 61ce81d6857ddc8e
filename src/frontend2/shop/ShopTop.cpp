/*
 * Runs the first counter of the shop: it greets the player on entry, sends each button to its
 * view, dialog or web page, and fades away on leaving. There are two ways out: Exit fades the
 * whole screen, while TransitionOut slides the bag and coin buttons aside one after the other.
 * Both stop the buttons at once and destroy the object only after a delay.
 */
#include "frontend2/shop/ShopTop.h"

#include "app/sound/SoundManager.h"
#include "data/game/ServerConfig.h"
#include "engine/animation/Tween.h"
#include "foundation/system/NativeCallBridge.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/shop/store/CoinShopView.h"
#include "screens/shop/store/ShopDialogs.h"

using engine::CanvasGroup;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;

DESCRIBE(ShopTop, KOVA_BaseVIew, {"coinShop", &ShopTop::coinShopButton},
         {"bag", &ShopTop::bagExtensionButton}, {"OnClickCoinShop", &ShopTop::OnClickCoinShop},
         {"OnclickBag", &ShopTop::OnclickBag}, {"OnClickDreamShop", &ShopTop::OnClickDreamShop},
         {"OnClickCommercialButton", &ShopTop::OnClickCommercialButton},
         {"OnClickSettlementButton", &ShopTop::OnClickSettlementButton})

namespace {

void FadeAway(const Ref<SceneObject>& object, float delay = 0) {
  // The listeners go before the fade begins, so a button that is still visible no longer reacts to
  // a tap.
  for (const auto& button : object->GetComponentsBelow<engine::CanvasButton>()) button->RemoveListeners();
  Ref<CanvasGroup> group = object->GetComponent<CanvasGroup>();
  Tween::To(group, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha, 0, KOVA_BaseVIew::_individualTranDuration)
      ->SetDelay(delay);
}

}  // namespace

VoiceOver ShopTop::Greet() {
  using enum VoiceOver;
  constexpr VoiceOver NoWelcome[] = {VO_Shop_3, VO_Shop_5, VO_Shop_6, VO_Shop_7};
  return SoundManager::GetInstance()->PlayRandomVO(VO_Shop_1, VO_Shop_9, 0.5f, true, NoWelcome);
}

void ShopTop::Init() {
  KOVA_BaseVIew::Init();
  Greet();
}

void ShopTop::Exit() {
  // Exit can be called from several places; only the first call starts the fade, and none does
  // once the object is gone.
  if (std::exchange(_isLeaving, true) || !Object()) return;
  FadeAway(Object());
  // The object lasts as long as the fade, so the tween can run to its end.
  engine::Destroy(Object(), _individualTranDuration);
}

engine::Routine ShopTop::TransitionOut() {
  constexpr float Aside = 70.71f;
  KOVA_Manager::Instance()->SelectViewDelete(this);
  // The bag button leaves first and the coin button follows _durationInterval later. Each moves by
  // (70.71, -70.71) from where it stands, a diagonal of about 100 units.
  for (auto [button, delay] : {std::pair(bagExtensionButton, 0.f), {coinShopButton, _durationInterval}}) {
    Tween::Move(button, {Aside, -Aside, 0}, _individualTranDuration)->SetRelative()->SetDelay(delay);
    FadeAway(button, delay);
  }
  // Destroying the object at once would cut off the tweens started above.
  co_await engine::Seconds(_transitionDuration);
  engine::Destroy(Object());
}

void ShopTop::OnClickCoinShop() {
  // Exit is handed over, not called, so this counter stays until the coin shop's view runs it.
  CoinShopView::OpenFromHub({this, &ShopTop::Exit});
}

void ShopTop::OnclickBag() {
  CanvasDialogs.OfferExtension();
}

void ShopTop::OnClickDreamShop() {
  KOVA_Manager::Instance()->SelectViewDelete(this);
  Exit();
  // Exit only schedules the destruction, so this action runs while the counter is still fading.
  onDreamShop();
}

void ShopTop::OnClickCommercialButton() {
  NativeCallBridge::OpenUrl(ServerConfig::GetInstance()->commercialTransactionsUrl);
}

void ShopTop::OnClickSettlementButton() {
  NativeCallBridge::OpenUrl(ServerConfig::GetInstance()->settlementOfFundsUrl);
}
