#pragma once

#include <array>

#include "foundation/events/Ani.h"

class TexObj;

namespace GP {

// The word of the fever, which bursts in with an echo.
class FeverEffect : public engine::Owner {
 public:
  void Init();
  void Display();
  void Destroy();

 private:
  struct Word {
    engine::Ref<TexObj> quad;
    std::shared_ptr<CurveAniMulti> anim = std::make_shared<CurveAniMulti>();
  };
  void _Play(size_t word);
  void _Hide();

  std::array<Word, 2> _words;
};

}  // namespace GP
