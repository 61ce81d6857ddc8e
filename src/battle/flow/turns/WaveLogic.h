#pragma once

#include <span>

#include "engine/objects/Owner.h"

namespace engine {
class Routine;
}

namespace GP {

class GPMainLogic;
struct GPWaveData;

// Runs a floor's waves: obstacles and enemies appear, the turns begin, and after the last enemy the scene
// walks on or the battle is won.
class WaveLogic : public engine::Owner {
 public:
  WaveLogic(GPMainLogic* gp, std::span<GPWaveData> waves);

  void StartWaveLogic() { StartWave(); }
  void StartWave();
  void EndWave();
  void RestoreCurrentWave(int32_t wave) { currentWave = wave; }
  void PrepareToEndGame() { isDuringWave = false; }
  void Destroy() { EndIdentity(); }

  int32_t totalWave() const { return _totalWave; }

  int32_t currentWave = 0;         // from 0; after the last one it is `totalWave`
  bool isStartWaveCalled = false;  // from its start to its end
  bool isDuringWave = false;       // its enemies have appeared

 private:
  void _StartWaveAfterLock();
  engine::Routine _StartWaveEffect();
  void _StartWaveAfterEffect();
  void _EndWaveAfterLock();

  GPMainLogic* _gp;
  GPWaveData* _gpWaveDatas;
  int32_t _totalWave;
};

}  // namespace GP
