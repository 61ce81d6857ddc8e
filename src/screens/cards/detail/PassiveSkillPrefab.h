#pragma once

#include <array>

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/numbers/Long.h"

// Passive skills as named plates, eight to a page and the golden ones first. A swipe turns the page, and a
// plate that is held tells what its skill does.
class PassiveSkillPrefab : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // At the origin, without a parent; none without its template. With `ypadding` −1 the rows keep their own
  // distance.
  static engine::Ref<PassiveSkillPrefab> Create(std::vector<Long> skillIds, float scale, float ypadding,
                                                bool doShowSkillLevel);
  static engine::Ref<PassiveSkillPrefab> Create(const std::vector<int32_t>& skillIds, float scale,
                                                float ypadding, bool doShowSkillLevel) {
    return Create(std::vector<Long>(skillIds.begin(), skillIds.end()), scale, ypadding, doShowSkillLevel);
  }
  void SetUpList(std::vector<Long> skillIds);  // from the first page on

  void SetPageFolderYPos(float y) { _pageFolder->SetLocalPosition({0, y, 0}); }
  void SetPageActiveSprite(bool isBlack);
  void SetDepth(int depth);
  void HidePassivePopup();
  void OnClickButton(engine::Ref<engine::SceneObject> button) { _ChangePage(button->Name() == "BTN_RIGHT"); }

  void OnCreated() override;
  void OnDestroyed() override;

  bool showSkillLevel = true;

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  using Sprite = engine::Ref<engine::SpriteWidget>;
  static constexpr size_t Columns = 4, PageSize = 8;
  struct PassiveItem {
    Sprite back;
    engine::Ref<engine::Label> nameLbl;
  };

  Sprite _AddSprite(Thing parent, const char* name, const char* sprite, int depth) const;
  void _AddPlate(size_t index);
  void _AddPopup();
  void _PlaceDots();
  void _FillPage();
  void _ChangePage(bool next);
  void _showPassivePopup(size_t index);
  size_t _PageCount() const {
    return std::max<size_t>((_passiveSkillList.size() + PageSize - 1) / PageSize, 1);
  }

  std::shared_ptr<engine::Atlas> _atlas;
  std::vector<Long> _passiveSkillList;
  size_t _passivePage = 0;
  Thing _passivePanel, _pageFolder;
  std::array<PassiveItem, PageSize> _itemList;
  Sprite _pageActive, _passivePopup;
  std::vector<Sprite> _pageInactive;
  engine::Ref<engine::Label> _passivePopupText;
  float xPadding = 0, yPadding = 0, _pagePadding = 0;
  bool _isAnimating = false;
};
