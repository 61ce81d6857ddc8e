#pragma once

#ifndef NDEBUG

#include <map>
#include <string>

#include "engine/scene/Component.h"
#include "foundation/formats/MCSVFile.h"

// For developers: fetches a worksheet of a shared spreadsheet as a table. Release builds don't have it.
class GoogleSheetDownloader : public engine::Component {
 public:
  enum class GoogleSheet : int32_t { Build, Game, User };
  struct GoogleSheetInfo {
    std::string serviceUrl;  // the script that reads spreadsheets
    std::string sheetId;
  };

  static const engine::ClassInfo& Class();
  static engine::Ref<GoogleSheetDownloader> GetInstance();
  void Init();

  // One of the two is called, later.
  void GetWorkSheetByName(GoogleSheet sheet, const std::string& worksheetName,
                          const engine::Action<const CV::MCSVFile&>& completeAction,
                          const engine::Action<>& failedAction);

 private:
  std::map<GoogleSheet, GoogleSheetInfo> _sheetList;
  std::string _password;
};

#endif
