#pragma once

#include <string>

#include "debug/pages/DebugOptions.h"
#include "engine/console/ConsolePage.h"

// The page that switches logging, and uploads the reports.
class DebugOptionsLog : public DebugOptionsObject<DebugOptionsLog> {
 public:
  static engine::ConsolePage Page();

  bool LogType2 = false;  // nothing reads it

  bool View() const;
  void SetView(bool isOn);
  bool LogEnabled() const;
  void SetLogEnabled(bool isOn);
  void ReportWatchdog();
  void ReportTexture();
  void ReportResources();
};

// The page that tells how the room stands, in the game and at the relay.
class DebugOptionsMulti : public DebugOptionsObject<DebugOptionsMulti> {
 public:
  static engine::ConsolePage Page();

  std::string LogMultiplay() const;
  std::string MultiRoomId() const;
  void SetMultiRoomId(const std::string& code);
};

// The page of trials.
class DebugOptionsSuccess : public DebugOptionsObject<DebugOptionsSuccess> {
 public:
  static engine::ConsolePage Page();

  void ConsoleTest();
  void SelfIntroductionTest();
};

// The pages that have nothing to do so far.
class DebugOptionsChat : public DebugOptionsObject<DebugOptionsChat> {
 public:
  static engine::ConsolePage Page();

  void ConnectToServer() {}
};

class DebugOptionsFacebook : public DebugOptionsObject<DebugOptionsFacebook> {
 public:
  static engine::ConsolePage Page();
};

class DebugOptionsGame : public DebugOptionsObject<DebugOptionsGame> {
 public:
  static engine::ConsolePage Page();
};
