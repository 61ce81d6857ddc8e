#pragma once

#include "battle/presentation/cutins/BannerFrame.h"
#include "foundation/events/Ani.h"

namespace GP {

// The banner that announces a wave, for two seconds.
class WaveCutIn : public engine::Owner {
 public:
  void Init(int maxWave);         // 1 to 99
  void Display(int currentWave);  // from 0
  void Destroy();

  engine::Ref<engine::SceneObject> myT;

 private:
  // A word or digit, which comes in from the side of its place.
  struct Letter {
    engine::Ref<TexObj> quad;
    engine::Vector3 oriPos, way;
  };

  void _Add(const std::string& layer, int texID, engine::Vector3 way);
  void _SetDigit(Letter& digit, const std::string& layer, int texID);
  void _UpdateAlpha(const std::vector<float>& values);
  void _Hide();

  BannerFrame _frame;
  std::vector<Letter> _letters;  // the digits of the present wave first
  int _maxWave = 1;
  std::shared_ptr<CurveAniMulti> _anim = std::make_shared<CurveAniMulti>();
};

}  // namespace GP
