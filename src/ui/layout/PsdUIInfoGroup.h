#pragma once

#include "foundation/containers/MHashtable.h"
#include "foundation/numbers/Pivot.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "ui/layout/PsdUIInfo.h"

// Layers whose names begin with its name get a common object above them, and its pivot tells where the origin
// of that object lies.
struct ParentFolder {
  ParentFolder(std::string name_, CV::Pivot pivot_ = CV::Pivot::ChildrenCenter)
      : name(std::move(name_)), pivot(pivot_) {}
  ParentFolder(const char* name_) : ParentFolder(std::string(name_)) {}

  std::string name;
  CV::Pivot pivot;
};

// A layout file as it was read for a camera.
struct PsdDocument {
  // None, and a report, where its header can't be read.
  static std::optional<PsdDocument> Read(const std::string& uiGroupName, float camWidth, float camHeight,
                                         float camX, float camY);

  float width = 0, height = 0;
  PsdUICamera camera;
  std::vector<std::string> lines;  // behind the header
};

// The layers of a layout, read from PsdData/ and its name. A screen loads it, calls `ParseWidgetType`, takes
// out or marks what it doesn't want to be built, and hands it to the `PsdUIBuilder`. Later it looks up where
// its own things belong.
class PsdUIInfoGroup {
 public:
  using Info = std::shared_ptr<PsdUIRectInfo>;
  enum ComponentFlag {
    CustomWidget = 1,
    Reference = 2,
    NonCustomWidget = 4,
    NonReference = 8,
    All = 0x7fffffff
  };

  PsdUIInfoGroup(const std::string& uiGroupName, float camWidth, float camHeight, float camX, float camY,
                 std::string atlasName = "");

  // Makes one object of all layers of a button, "BTN_OK@NORMAL", "BTN_OK@TEXT" and so on, and marks the
  // layers that only show a place, "REF_LIST".
  void ParseWidgetType();

  // A layer without a place where there is none of that name. Marked layers are not built, but a later call
  // without the mark takes it back.
  Info GetUIInfo(const std::string& psdLayerName, bool markAsCustomWidgetComponent = false);
  void SetUIsAsCustomWidgetComponent(const std::vector<std::string>& psdLayerNames);
  // From the back to the front.
  std::vector<Info> GetAllInfos() const;
  // Those that share a flag with `options`.
  std::vector<Info> GetUIInfosStartsWith(const std::string& psdLayerNamePrefix, int options = All) const;
  std::vector<Info> GetUIInfosContains(const std::string& psdLayerNameSubString, int options = All) const;
  void RemoveUIInfosContains(const std::vector<std::string>& psdLayerNameSubString);
  void RemoveUIInfosStartWith(const std::vector<std::string>& psdLayerNamePrefix);
  void SetTextOverflowMethod(const std::vector<std::string>& args, engine::Label::Overflow overFlowMethod);

  void AddIsGOFolderName(const std::vector<ParentFolder>& args);
  void AddIsGOFolderName(CV::Pivot pivot, const std::vector<std::string>& args);
  const std::vector<ParentFolder>& parentFolder() const { return _parentFolder; }

  // The text of a layout; empty without one.
  static std::string GetConfigString(const std::string& uiGroupName);

 private:
  void _Read(const PsdDocument& document, const std::string& uiGroupName, const std::string& atlasName);
  template <class Matches>
  std::vector<Info> _Find(int options, Matches matches) const;

  std::vector<ParentFolder> _parentFolder;
  CV::MHashtable<Info> _dict;  // by name
};

class PsdUIInfoLoader {
 public:
  // For the design screen, unless the camera is another one. What a layout draws is in the atlas of its own
  // name unless the caller names one.
  static std::shared_ptr<PsdUIInfoGroup> LoadUIInfoGroup(const std::string& uiGroupName,
                                                         float camWidth = SymbolicConstant::WidaCamWidth,
                                                         float camHeight = SymbolicConstant::WidaCamHeight,
                                                         float camX = 0, float camY = 0) {
    return LoadUIInfoGroup(uiGroupName, "", camWidth, camHeight, camX, camY);
  }
  static std::shared_ptr<PsdUIInfoGroup> LoadUIInfoGroup(const std::string& uiGroupName,
                                                         const std::string& atlasName,
                                                         float camWidth = SymbolicConstant::WidaCamWidth,
                                                         float camHeight = SymbolicConstant::WidaCamHeight,
                                                         float camX = 0, float camY = 0) {
    return std::make_shared<PsdUIInfoGroup>(uiGroupName, camWidth, camHeight, camX, camY, atlasName);
  }
};

// A layout's atlas bears its name.
struct PsdToWidaMapper {
  static std::string GetAtlasString(const std::string& psdName) { return psdName; }
};
