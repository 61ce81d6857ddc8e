/*
 * Loads a layout's text and keeps its layers in a table by name. `PsdDocument::Read` takes off the
 * header and works out the camera, `_Read` makes a layer of each line up to the one with "^", and
 * the names behind that become parent folders. `ParseWidgetType` then replaces the layers of a
 * button by one object, so later searches find the button and not its parts. Lookups hand out the
 * stored records themselves, so marks set on them show in later searches.
 */
#include "ui/layout/PsdUIInfoGroup.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "engine/resources/TextAsset.h"
#include "foundation/system/Debug.h"
#include "foundation/text/MParser.h"

namespace {

// Whether a name has a part that begins with the prefix. Only the first place where the prefix occurs counts.
bool CarriesPrefix(const std::string& name, std::string_view prefix) {
  size_t at = name.find(prefix);
  // "A_BTN_OK" carries "BTN_", "SUBBTN_OK" does not. The test for 0 comes first so that no
  // character before the name is read.
  return at == 0 || (at != std::string::npos && name[at - 1] == '_');
}

// The class has to be settled before `Init`, whose setters depend on it. The first a, b or f
// decides: "~d5~b1,2,3,4" passes over d and gives a sliced sprite. Lines with none of them are
// plain sprites.
std::shared_ptr<PsdUIRectInfo> MakeLayer(std::string_view line) {
  // The first letter of each part tells the kind, that of the name included.
  for (size_t at = 0; at != std::string_view::npos && at < line.size();) {
    if (line[at] == 'a') return std::make_shared<PsdUITextInfo>();
    if (line[at] == 'b') return std::make_shared<PsdUISlicedSpriteInfo>();
    if (line[at] == 'f') return std::make_shared<PsdUIRectInfo>();
    at = line.find('~', at);
    if (at != std::string_view::npos) ++at;
  }
  return std::make_shared<PsdUISpriteInfo>();
}

}  // namespace

std::string PsdUIInfoGroup::GetConfigString(const std::string& uiGroupName) {
  auto file = CV::ResourceManager::GetInstance()->TryLoad<engine::TextAsset>("PsdData/" + uiGroupName, true);
  if (file) return file->text;
  GPErrorHandle::Log(GPErrorHandle::InvalidPSDConfig, uiGroupName + " file not found ");
  return "";
}

static void ReportInvalid(const std::string& uiGroupName) {
  GPErrorHandle::Log(GPErrorHandle::InvalidPSDConfig, "invalidFile for " + uiGroupName);
}

std::optional<PsdDocument> PsdDocument::Read(const std::string& uiGroupName, float camWidth, float camHeight,
                                             float camX, float camY) {
  std::vector<std::string> lines = MParser::ToStringArray(PsdUIInfoGroup::GetConfigString(uiGroupName), '\n');
  std::erase(lines, "");
  try {
    MParser::ToInt(lines.at(0));
    std::vector<float> size = MParser::ToFloatArray(lines.at(1), ',');
    // Both sizes are divisors below. The exception is a logic error, so it ends in the report like
    // a missing line.
    if (size.at(0) <= 0 || size.at(1) <= 0) throw std::invalid_argument("the document has no size");
    lines.erase(lines.begin(), lines.begin() + 2);
    // `camX` and `camY` are the camera's middle. Width 1280 at 0 and a document 2560 wide give a
    // left edge of -640 and a scale of 0.5, so x 100 lands at -590.
    PsdUICamera camera{camX - camWidth / 2, camY - camHeight / 2, camWidth,
                       camHeight,           camWidth / size[0],   camHeight / size[1]};
    return PsdDocument{size[0], size[1], camera, std::move(lines)};
  } catch (const std::logic_error&) {
    ReportInvalid(uiGroupName);
    return std::nullopt;
  }
}

PsdUIInfoGroup::PsdUIInfoGroup(const std::string& uiGroupName, float camWidth, float camHeight, float camX,
                               float camY, std::string atlasName) {
  // Without a document the group stays empty, and `GetUIInfo` answers with blank layers.
  if (auto document = PsdDocument::Read(uiGroupName, camWidth, camHeight, camX, camY))
    _Read(*document, uiGroupName,
          atlasName.empty() ? PsdToWidaMapper::GetAtlasString(uiGroupName) : atlasName);
}

void PsdUIInfoGroup::_Read(const PsdDocument& document, const std::string& uiGroupName,
                           const std::string& atlasName) {
  const std::vector<std::string>& lines = document.lines;
  // The first line lies in front. The count takes in the "^" line and the folders too, and an
  // invalid line uses up a depth, so depths order the layers but need not end at 1.
  int depth = static_cast<int>(lines.size());
  size_t next = 0;
  for (; next < lines.size(); ++next) {
    const std::string& line = lines[next];
    if (line.find('^') != std::string::npos) break;
    Info info = MakeLayer(line);
    if (auto sprite = std::dynamic_pointer_cast<PsdUISpriteInfo>(info)) sprite->atlasName = atlasName;
    info->Init(uiGroupName, line, document.camera);
    info->depth = depth--;
    if (!info->isValid) {
      GPErrorHandle::Log(GPErrorHandle::InvalidPSDConfig, line);
      continue;
    }
    // A second layer of the same name ends the reading: earlier layers stay, later ones and the
    // folders are not read.
    if (_dict.ContainsKey(info->texName)) return ReportInvalid(uiGroupName);
    _dict.Item(info->texName, info);
  }
  for (++next; next < lines.size(); ++next) _parentFolder.emplace_back(lines[next]);
}

// Call it once after loading. A button keeps its "BTN_" name in the table, so a second call would
// wrap it in another button.
void PsdUIInfoGroup::ParseWidgetType() {
  // A copy of the list, because layers are taken out of the table during the walk.
  std::vector<Info> layers = _dict.ToArray();
  CV::MHashtable<std::shared_ptr<PsdUIObjectInfo>> buttons;
  for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
    const Info& info = *layer;
    if (!info->replacementName.empty()) continue;
    bool isSimple = CarriesPrefix(info->texName, "BTN_");
    // Asked first, so a name with both "REF_" and "BTN_" stays a layer that marks a place.
    if (CarriesPrefix(info->texName, "REF_")) {
      info->isReference = true;
    } else if (isSimple || CarriesPrefix(info->texName, "BTNR_")) {
      _dict.Remove(info->texName);
      // "BTN_OK@TEXT" gives "BTN_OK"; a name without "@" is kept whole.
      std::string name = info->texName.substr(0, info->texName.rfind('@'));
      if (auto button = buttons.Item(name)) {
        button->AddUIRectInfo(info);
        continue;
      }
      auto button = std::make_shared<PsdUIObjectInfo>(name, info);
      button->type = isSimple ? UIInfoType::SimpleButton : UIInfoType::RhombusButton;
      buttons.Item(name, button);
    }
  }
  // A layer with the plain name of a button was one of its layers.
  for (const auto& [name, button] : buttons) _dict.Item(name, button);
}

// --- Finding ---

PsdUIInfoGroup::Info PsdUIInfoGroup::GetUIInfo(const std::string& psdLayerName,
                                               bool markAsCustomWidgetComponent) {
  Info info = _dict.Item(psdLayerName);
  if (!info) {
    GPErrorHandle::Log(GPErrorHandle::InvalidPSDConfig, "fail to get PsdUIRectInfo by name: " + psdLayerName);
    // This layer is not put into the table, so what the caller changes on it is lost to later
    // lookups.
    return std::make_shared<PsdUIRectInfo>();
  }
  info->isCustomWidgetComponent = markAsCustomWidgetComponent;
  return info;
}

void PsdUIInfoGroup::SetUIsAsCustomWidgetComponent(const std::vector<std::string>& psdLayerNames) {
  for (const std::string& name : psdLayerNames) GetUIInfo(name, true);
}

std::vector<PsdUIInfoGroup::Info> PsdUIInfoGroup::GetAllInfos() const {
  std::vector<Info> all = _dict.ToArray();
  std::ranges::stable_sort(all, {}, [](const Info& info) { return info->depth; });
  return all;
}

template <class Matches>
std::vector<PsdUIInfoGroup::Info> PsdUIInfoGroup::_Find(int options, Matches matches) const {
  std::vector<Info> found = GetAllInfos();
  std::erase_if(found, [&](const Info& info) {
    // A layer has one flag of each pair, and one in common is enough. `CustomWidget |
    // NonReference` is 9 and leaves out just the references without a custom mark, whose flags are
    // 4 + 2 = 6.
    int flags = (info->isCustomWidgetComponent ? CustomWidget : NonCustomWidget) |
                (info->isReference ? Reference : NonReference);
    return !(flags & options) || !matches(info->texName);
  });
  return found;
}

std::vector<PsdUIInfoGroup::Info> PsdUIInfoGroup::GetUIInfosStartsWith(const std::string& psdLayerNamePrefix,
                                                                       int options) const {
  return _Find(options, [&](const std::string& name) { return name.starts_with(psdLayerNamePrefix); });
}
std::vector<PsdUIInfoGroup::Info> PsdUIInfoGroup::GetUIInfosContains(const std::string& psdLayerNameSubString,
                                                                     int options) const {
  return _Find(options, [&](const std::string& name) {
    return name.find(psdLayerNameSubString) != std::string::npos;
  });
}

// --- Changing ---

void PsdUIInfoGroup::RemoveUIInfosContains(const std::vector<std::string>& psdLayerNameSubString) {
  // The search returns its own list, so removing from the table does not disturb the loop.
  for (const std::string& text : psdLayerNameSubString)
    for (const Info& info : GetUIInfosContains(text)) _dict.Remove(info->texName);
}
void PsdUIInfoGroup::RemoveUIInfosStartWith(const std::vector<std::string>& psdLayerNamePrefix) {
  for (const std::string& text : psdLayerNamePrefix)
    for (const Info& info : GetUIInfosStartsWith(text)) _dict.Remove(info->texName);
}

void PsdUIInfoGroup::SetTextOverflowMethod(const std::vector<std::string>& args,
                                           engine::Label::Overflow overFlowMethod) {
  // Unknown names and layers that are not texts are passed over without a report. A text inside a
  // button is not in the table and is not reached.
  for (const std::string& name : args)
    if (auto text = std::dynamic_pointer_cast<PsdUITextInfo>(_dict.Item(name)))
      text->SetOverFlowMethod(overFlowMethod);
}

void PsdUIInfoGroup::AddIsGOFolderName(const std::vector<ParentFolder>& args) {
  _parentFolder.insert(_parentFolder.end(), args.begin(), args.end());
}
void PsdUIInfoGroup::AddIsGOFolderName(CV::Pivot pivot, const std::vector<std::string>& args) {
  for (const std::string& name : args) _parentFolder.emplace_back(name, pivot);
}
