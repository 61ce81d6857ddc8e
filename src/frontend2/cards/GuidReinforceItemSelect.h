#pragma once

#include "data/player/ProfileNews.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Template.h"
#include "frontend2/cards/CardCanvasView.h"
#include "server/API.h"

class Content;
class Tutor;
namespace Server::Json {
struct GrowtCard;
}

// A kind of roll that the player owns, and how many of them are chosen.
class GuidReinforceIcon : public engine::Component {
 public:
  using Tapped = engine::Action<int32_t>;  // gets the item's id
  static const engine::ClassInfo& Class();

  void Init(std::shared_ptr<Content> data, const Tapped& callBack, const Tapped& minusButtonCallBack);
  void SetCount(int32_t count);
  void UseCountUp() { SetCount(useCount + 1); }
  void UseCountDown() { SetCount(useCount - 1); }
  void Reset() { SetCount(0); }

  std::shared_ptr<Content> itemData;
  int32_t useCount = 0;

 private:
  engine::Ref<engine::CanvasButton> iconButton, minusButton;
  engine::Ref<engine::CanvasImage> iconImage;
  engine::Ref<engine::CanvasText> useText;
};

// Lets the player choose up to ten rolls for a tutor. After each change, the server tells what they would
// bring. It follows the profile: presents are received above it.
class GuidReinforceItemSelect : public CardCanvasView {
 public:
  using Contents = std::vector<std::shared_ptr<Content>>;
  using Decided = engine::Action<const API::ItemCounts&, const Contents&>;  // both in the order of choice
  static const engine::ClassInfo& Class();

  void SetData(std::shared_ptr<Tutor> guid, Decided decideAction);
  void OnClickDecide();
  void OnClickReset();
  void OnClickCansel();

  void Init() override;
  void OnLateUpdate() override;

 private:
  using Text = engine::Ref<engine::CanvasText>;
  using Icon = engine::Ref<GuidReinforceIcon>;

  void _OnBack() override { OnClickCansel(); }
  void _ShowRolls();
  Icon _IconOf(int32_t itemId) const;  // none for a roll that isn't there
  void _Add(int32_t itemId);
  void _Remove(int32_t itemId);
  API::ItemCounts _Counts() const;
  void _Preview();
  void _ShowValues(const API::GrowtCard& values, int32_t gainedExp);

  std::shared_ptr<engine::Template> iconParent, iconPrefab;
  engine::Ref<engine::SceneObject> parentTransform, emptyNote;
  engine::Ref<engine::CanvasButton> decideButton, canselButton, resetButton;
  Text useCoin, getExpText, levelText, charaExpText;
  engine::Ref<engine::CanvasImage> expBarImage, faceImage;

  std::shared_ptr<Tutor> selectGuid;
  Decided callBackAction;
  std::vector<Icon> itemList, _chosen;  // the latter in the order of their first choice
  uint32_t _newestPreview = 0;
  ProfileNews _news;
};
