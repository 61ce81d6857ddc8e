#include "ui/list/ScrollPrefab.h"

#include "ui/PsdUITools.h"

DESCRIBE(ScrollPrefab, engine::Component)

engine::Ref<ScrollPrefab> ScrollPrefab::CreatePrefab(engine::Ref<engine::SceneObject> parentT,
                                                     engine::Vector3 pos, int listWidth, int listHeight,
                                                     Items uiItem) {
  auto area = PsdUITools::CreateUIGameObject("ScrollPrefab(Clone)")->AddComponent<ScrollPrefab>();
  area->Make(area->Object());
  area->Object()->SetParent(parentT);
  area->Object()->SetPosition(pos);
  for (const auto& item : uiItem) area->_oriPos.push_back(item->Object()->Position());
  area->_uiItem = std::move(uiItem);
  area->_parentT = parentT;
  area->_listWidth = listWidth;
  area->_listHeight = listHeight;
  area->ReInit();
  return area;
}

void ScrollPrefab::ReInit() {
  std::vector<const IUIInfo*> infos;
  for (const auto& item : _uiItem) infos.push_back(item.Get());
  float height = IUIItemUtil::GetRectInfo(infos).height();
  bool scrolls = height > static_cast<float>(_listHeight);
  Object()->SetActive(scrolls);
  if (scrolls) {
    SetSize(_listWidth, _listHeight, static_cast<int>(height));
    scrollWrapper->SetScrollYOffset(0, 0, false);
  }
  for (size_t i = 0; i < _uiItem.size(); ++i) {
    if (!_uiItem[i]) continue;
    engine::SceneObject& item = *_uiItem[i]->Object();
    item.SetParent(scrolls ? scrollView->Object() : _parentT);
    item.SetPosition(_oriPos[i]);
  }
}
