/*
 * Declares the main page's object, whose public methods and fields Page() binds to rows by member
 * pointer. GoStep and Skip share _RunFlowAt and differ only in the step they give it.
 */
#pragma once

#include <cstdint>

#include "debug/pages/DebugOptions.h"
#include "engine/console/ConsolePage.h"

// The main page: the tutorial, reports, dialogs and screens out of turn, time, links.
class DebugOptionsMenu : public DebugOptionsObject<DebugOptionsMenu> {
 public:
  static engine::ConsolePage Page();

  // They start at the lowest values that the page's ranges allow.
  int32_t tutorialFlow = 0, tutorialStep = 1;

  void RunTutorial();
  void TutorialGoStep() { _RunFlowAt(tutorialStep); }
  // Passes a step far beyond the 21 that the page offers, and leaves tutorialStep as it was.
  void TutorialSkip() { _RunFlowAt(100000); }
  void TutorialRenewProgress();
  void TutorialAllUnlock();

  void AppLinkToMP();
  void TextureInfo();
  void AudioClipInfo();
  void LogRamCpu();
  void AssetDownload();
  void PushDownloadView();
  void AppUpdateDialog();
  void MaintenanceDialog();
  void SendTextureUsage();
  void RetryGame();
  void FailGame();
  void SetHalfTimeScale();
  void SetDoubleTimeScale();
  void SetTimeScale();
  void CompleteAllML();
  void ResetAllML();
  void PushDDMB();

  void TestingFading();
  void TestingLBLEffectChange();
  void TestingLBLOnOff();
  void TestingSprOnOff();

  void StartChat();
  void StopChat();

  void OpenYoutube();
  void OpenFacebook();
  void OpenFacebookApp();
  void LaunchMPLink();

 private:
  void _RunFlowAt(int32_t step) const;
  void _DoNothing() {}
};
