/*
 * Translates bubble types and elements into sprite ids. The element lookups share one table, so an
 * element's bubble, highlight and icon stay together and fall back in the same way.
 */
#include "battle/field/bubbles/TexIDHandler.h"

#include "render2d/sprites/Tex.h"

namespace GP {

namespace {

using Sprites = Tex::main;

struct ElementSprites {
  int32_t bubble, highLight, icon;
};

const ElementSprites& SpritesOf(int32_t element) {
  static constexpr ElementSprites all[] = {{Sprites::CWATER, Sprites::HL_BLUE, Sprites::waterIcon},
                                           {Sprites::CFIRE, Sprites::HL_RED, Sprites::fireIcon},
                                           {Sprites::CGRASS, Sprites::HL_GREEN, Sprites::grassIcon},
                                           {Sprites::CLIGHT, Sprites::HL_LIGHT, Sprites::lightIcon},
                                           {Sprites::CDARK, Sprites::HL_DARK, Sprites::darkIcon}};
  // Elements count from 1, so 1 is the first row and 5 the last. The table needs a row for each
  // number up to NumElement, in that order; anything outside the range gets the water row.
  return all[element >= 1 && element <= SymbolicConstant::NumElement ? element - 1 : 0];
}

}  // namespace

int32_t TexIDHandler::GetBubbleTexID(BubbleType bubbleType, int32_t element) {
  // Only normal bubbles depend on the element; the special kinds look the same whatever is passed.
  switch (bubbleType) {
    case BubbleType::Norm:
      return SpritesOf(element).bubble;
    case BubbleType::Split:
      return Sprites::CSPLIT;
    case BubbleType::ChangeDirection:
      return Sprites::CTURN;
    case BubbleType::Net:
      return Sprites::CNET;
    case BubbleType::Heal:
      return Sprites::CHEAL;
    default:
      return Sprites::CWATER;
  }
}

int32_t TexIDHandler::GetHighLightTexID(int32_t element) {
  return SpritesOf(element).highLight;
}

int32_t TexIDHandler::GetElementIconID(int32_t element) {
  return SpritesOf(element).icon;
}

}  // namespace GP
