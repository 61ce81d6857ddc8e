#pragma once

#include <string>

#include "app/sound/SoundIds.h"
#include "engine/objects/Action.h"

// The dialogs that the shop's and the gacha's screens have in common, in the look of the screen that asks.
// Titles and texts are final, no keys.
class ShopDialogs {
 public:
  enum class Look { Widgets, Canvas };
  using Text = const std::string&;

  constexpr explicit ShopDialogs(Look look) : _look(look) {}

  void Tell(Text title, Text text) const;
  void Ask(Text title, Text text, const engine::Action<>& onYes, const char* no = "LABEL_CANCEL") const;
  void TellBought(Text title, Text text, VoiceOver thanks) const;
  void TellLackOfDiamonds(Text title) const;

  void OfferExtension() const;  // of the inventory, by one step
  void TellInventoryIsFull() const;

  // The diamonds that the player holds, with their bought and their free part.
  static std::string LackOfDiamonds();
  // Both parts before and after paying. The free ones go first.
  static std::string DiamondsAfter(int32_t price, bool isPurchasedOnly = false);

 private:
  Look _look;
};

inline constexpr ShopDialogs WidgetDialogs(ShopDialogs::Look::Widgets),
    CanvasDialogs(ShopDialogs::Look::Canvas);
