#include "ui/list/SimpleListPrefab.h"

#include <charconv>

#include "engine/scene/Time.h"
#include "engine/widgets/Button.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(SimpleListPrefab, engine::Component)

namespace {

constexpr float AnimTime = 0.5f;
constexpr float Same = 0.01f;  // heights that differ by less
const std::string RowName = "listItem - ";

}  // namespace

// --- Its parts ---

Ref<SceneObject> SimpleListPrefab::_MakeObject(const char* name) {
  Ref<SceneObject> object = SceneObject::Create(std::string(name) + "(Clone)");
  object->SetLayer(SymbolicConstant::UI2DLayer);
  return object;
}

void SimpleListPrefab::_SetUp(int listWidth, int listHeight, Row itemPrefab, Values data, bool isFixedSize,
                              int verticalPadding) {
  _isFixedSize = isFixedSize;
  _itemPadding = verticalPadding;
  Make(Object());
  scrollView->onMove.Add({this, &SimpleListPrefab::_Fill});
  scrollView->onDragStart.Add({this, &SimpleListPrefab::_StopScrolling});
  // Rows go on living there, but nobody sees or touches them.
  recycleBinT = SceneObject::Create("RecycleBin", Object());
  recycleBinT->AddComponent<engine::Panel>()->SetAlpha(0);

  if (itemPrefab) {
    _sample = itemPrefab->Object()->Copy(recycleBinT)->GetComponent<SimpleOptionItem>();
    _sample->Object()->SetName("listitem - sample");
    _sample->Object()->SetLayerOfTree(Object()->Layer());
    _sample->Object()->SetLocalPosition({});
    _sample->Object()->SetLocalScale({1, 1, 1});
    _sample->Object()->SetActive(true);
    _sampleHeight = _sample->GetItemHeight();
    _sampleOffset = _sample->GetItemOffsetY();
    _AddSetUIButton(_sample);
  }
  _SetUpListData(std::move(data));
  UpdateListSize(listWidth, listHeight);
}

void SimpleListPrefab::_AddSetUIButton(Row sample) {
  if (_listener) _MakeClickable(sample, {this, &SimpleListPrefab::OnClickButton});
  // Wherever a finger comes down, it can pull the list.
  for (const Ref<engine::TouchArea>& area : sample->Object()->GetComponentsBelow<engine::TouchArea>(true))
    if (!area->Object()->GetComponent<engine::DragScroll>())
      area->Object()->AddComponent<engine::DragScroll>();
}

void SimpleListPrefab::_MakeClickable(const Row& item, engine::Action<Ref<SceneObject>> onClick) {
  SceneObject& object = *item->Object();
  Ref<engine::Button> button = object.GetComponent<engine::Button>();
  if (!button) button = object.AddComponent<engine::Button>();
  item->boxCollider = object.GetComponent<engine::TouchArea>();
  if (!item->boxCollider) {
    item->boxCollider = object.AddComponent<engine::TouchArea>();
    item->boxCollider->SetBox({0, item->GetItemOffsetY()},
                              {static_cast<float>(item->GetItemWidth()), item->GetItemHeight()});
  }
  button->onClick.Add(onClick);
}

void SimpleListPrefab::UpdateListSize(int listWidth, int listHeight) {
  _StopScrolling();
  _listHeight = listHeight;
  SetSize(listWidth, listHeight, _positions.Total());
  scrollWrapper->SetTopPadding(_topPadding);
  _UpdateContent();
  _SetPosition(0);
}

void SimpleListPrefab::SetPanelDepth(int depth) {
  Object()->GetComponent<engine::Panel>()->SetDepth(depth);
  scrollPanel->SetDepth(depth + 1);
}

void SimpleListPrefab::SetTopPadding(int topPadding) {
  _topPadding = topPadding;
  scrollWrapper->SetTopPadding(topPadding);
  _UpdateContent();
}

void SimpleListPrefab::SetBottomPadding(int bottomPadding) {
  scrollWrapper->SetBottomPadding(bottomPadding);
  Ref<SceneObject> bar = scrollBar->Object();
  bar->SetLocalPosition(bar->LocalPosition() + engine::Vector3(0, static_cast<float>(bottomPadding / 2)));
  scrollBar->track->SetHeight(scrollBar->track->Height() - bottomPadding);
}

void SimpleListPrefab::SetZPos(float z) {
  Object()->SetLocalPosition(Object()->LocalPosition() + engine::Vector3(0, 0, z));
}

// --- Its elements ---

void SimpleListPrefab::_SetUpListData(Values data) {
  _listData.resize(data.size());
  for (size_t i = 0; i < data.size(); ++i)
    _listData[i] = {.data = std::move(data[i]), .sizeChecked = _isFixedSize};
  _positions.Reset(_EntryCount(), _sampleHeight, _itemPadding);
}

void SimpleListPrefab::_AddData(engine::Value element) {
  _listData.push_back({.data = std::move(element), .sizeChecked = _isFixedSize});
  _positions.Add(_sampleHeight);
}

void SimpleListPrefab::RefreshList(bool toTop) {
  _FinishSizeUpdate();
  _StopScrolling();
  float position = toTop ? static_cast<float>(-_topPadding) : _Position();
  if (!toTop) _MeasureRows(_positions.RowAt(position + static_cast<float>(_listHeight)) + 1);
  _ParkAll();
  _UpdateContent();
  _SetPosition(std::min(position, static_cast<float>(_LowestPosition())));
}

void SimpleListPrefab::QuickRefreshList() {
  for (size_t i = 0; i < _showItems.size(); ++i)
    SimpleOptionItem::Fill(_showItems[i], _Data(_firstItemIndex + static_cast<int>(i)));
}

void SimpleListPrefab::RefreshItem(int index) {
  if (index < 0 || index >= _EntryCount()) return;
  _listData[static_cast<size_t>(index)].sizeChecked = _isFixedSize;
  Row row = _ShownRow(index);
  if (!row) return;
  SimpleOptionItem::Fill(row, _Data(index));
  if (!_Measure(row, index)) return;
  _UpdateContent();
  _PlaceRows(true);
}

// --- Where its rows lie ---

engine::Vector3 SimpleListPrefab::_PlaceOf(int index) const {
  return {0, -(_Top(index) + _Bottom(index)) / 2 - _listData[static_cast<size_t>(index)].offset};
}

SimpleListPrefab::Range SimpleListPrefab::_VisibleRange() const {
  double top = _Position(), half = _itemPadding / 2;
  // One that only touches the edge counts, too.
  int first = _positions.RowAt(top + _itemPadding - half - 0.001),
      last = _positions.RowAt(top + _listHeight - half);
  return {first, std::min(last, _EntryCount() - 1)};
}

SimpleListPrefab::Row SimpleListPrefab::_ShownRow(int index) const {
  int place = index - _firstItemIndex;
  return place >= 0 && place < static_cast<int>(_showItems.size()) ? _showItems[static_cast<size_t>(place)]
                                                                   : Row();
}

bool SimpleListPrefab::_Measure(const Row& row, int index) {
  ListData& entry = _listData[static_cast<size_t>(index)];
  bool changed = false;
  if (!entry.sizeChecked) {
    float height = row->GetItemHeight();
    entry.offset = row->GetItemOffsetY();
    changed = std::abs(height - _positions.Height(index)) >= Same;
    if (changed) _positions.SetHeight(index, height);
  }
  if (row->boxCollider) {
    float middle = _isFixedSize ? _sampleOffset : entry.offset;
    row->boxCollider->SetBox({0, middle}, {row->boxCollider->Box().width, _positions.Height(index)});
  }
  return changed;
}

void SimpleListPrefab::_MeasureRows(int count) {
  if (!_sample) return;
  for (int i = 0; i < std::min(count, _EntryCount()); ++i) {
    if (_listData[static_cast<size_t>(i)].sizeChecked) continue;
    SimpleOptionItem::Fill(_sample, _Data(i));
    if (i >= _EntryCount()) return;
    ListData& entry = _listData[static_cast<size_t>(i)];
    _positions.SetHeight(i, _sample->GetItemHeight());
    entry.offset = _sample->GetItemOffsetY();
    entry.sizeChecked = true;
  }
}

void SimpleListPrefab::_PlaceRows(bool anim) {
  for (size_t i = 0; i < _showItems.size(); ++i) {
    engine::Vector3 place = _PlaceOf(_firstItemIndex + static_cast<int>(i));
    if (anim)
      engine::Tween::Move(_showItems[i]->Object(), place, AnimTime)->SetEase(engine::Ease::InOutCubic);
    else
      _showItems[i]->Object()->SetLocalPosition(place);
  }
}

void SimpleListPrefab::_UpdateContent() {
  int height = _positions.Total();
  startPointW->SetHeight(std::max(height, _listHeight));
  scrollWrapper->UpdateTotalHeight(static_cast<float>(height));
  SetScrollable(isScrollable());
}

// --- The rows that are seen ---

// Parks what has left the view and fills the gaps. Rows that turn out to have another height than expected
// move those below them.
void SimpleListPrefab::_Fill() {
  if (std::exchange(_filling, true)) return;
  try {
    _FillGaps();
  } catch (...) {
    engine::ReportError(this);
  }
  _filling = false;
}

void SimpleListPrefab::_FillGaps() {
  bool changed = false;
  for (;;) {
    Range range = _VisibleRange();
    while (!_showItems.empty() && _firstItemIndex < range.first) {
      _ParkRow(0);
      ++_firstItemIndex;
    }
    auto end = [this] { return _firstItemIndex + static_cast<int>(_showItems.size()); };
    while (!_showItems.empty() && end() - 1 > range.last) _ParkRow(_showItems.size() - 1);
    if (_showItems.empty()) _firstItemIndex = range.first;
    if (range.first > range.last || !_sample) break;
    if (_firstItemIndex > range.first)
      changed |= _TakeRow(--_firstItemIndex, true);
    else if (end() <= range.last)
      changed |= _TakeRow(end(), false);
    else
      break;
  }
  if (changed) {
    _UpdateContent();
    _PlaceRows(false);
  }
}

bool SimpleListPrefab::_TakeRow(int index, bool atTop) {
  Row row;
  if (_hideItems.empty()) {
    row = _sample->Object()->Copy(startPointT)->GetComponent<SimpleOptionItem>();
  } else {
    row = _hideItems.back();
    _hideItems.pop_back();
    row->Object()->SetParent(startPointT, SceneObject::Keep::Local);
  }
  char number[16];
  _name.assign(RowName).append(number, std::to_chars(number, number + sizeof number, index).ptr);
  row->Object()->SetName(_name);
  row->Object()->SetLocalScale({1, 1, 1});
  _showItems.insert(atTop ? _showItems.begin() : _showItems.end(), row);
  SimpleOptionItem::Fill(row, _Data(index));
  if (index >= _EntryCount()) return false;  // the row has refreshed the list
  bool changed = _Measure(row, index);
  row->Object()->SetLocalPosition(_PlaceOf(index));
  return changed;
}

void SimpleListPrefab::_ParkRow(size_t place) {
  Row row = _showItems[place];
  auto entry = static_cast<size_t>(_firstItemIndex) + place;
  _showItems.erase(_showItems.begin() + static_cast<ptrdiff_t>(place));
  row->isFocus = false;
  row->Object()->SetParent(recycleBinT, SceneObject::Keep::Local);
  bool isChanging = entry < _listData.size() && std::exchange(_listData[entry].sizeUpdating, false);
  row->checkHeight = isChanging ? _positions.Height(static_cast<int>(entry)) : 0;
  (isChanging ? _transItems : _hideItems).push_back(row);
}

void SimpleListPrefab::_ParkAll() {
  while (!_showItems.empty()) _ParkRow(_showItems.size() - 1);
}

void SimpleListPrefab::CleanUpItem() {
  for (std::vector<Row>* rows : {&_showItems, &_hideItems, &_transItems}) {
    for (const Row& row : *rows) {
      if (!row) continue;
      row->ItemClearUp();
      engine::Destroy(row->Object());
    }
    rows->clear();
  }
}

// --- Rows that change their size ---

void SimpleListPrefab::UpdateItemSize(int index, bool isFocus) {
  if (index < 0 || index >= _EntryCount()) return;
  ListData& entry = _listData[static_cast<size_t>(index)];
  entry.sizeChecked = false;
  Row row = _ShownRow(index);
  if (!row) return;
  _itemUpdating = entry.sizeUpdating = true;
  row->isFocus = isFocus;
  constexpr double Rest = 0.1;  // for what the row does after its animation
  _followUntil = std::max(_followUntil, engine::Time::Now() + row->ItemSizeUpdate(_Data(index)) + Rest);
}

void SimpleListPrefab::OnLateUpdate() {
  if (!_itemUpdating) return;
  bool changed = false;
  for (size_t i = 0; i < _showItems.size(); ++i) {
    int index = _firstItemIndex + static_cast<int>(i);
    if (_listData[static_cast<size_t>(index)].sizeUpdating) changed |= _Measure(_showItems[i], index);
  }
  if (changed) {
    _UpdateContent();
    _PlaceRows(false);
    _SetPosition(std::min(_Position(), static_cast<float>(_LowestPosition())));
  }
  for (size_t i = _showItems.size(); i-- > 0;)
    if (i < _showItems.size() && _showItems[i]->isFocus)
      _ShowListItem(_firstItemIndex + static_cast<int>(i), false);
  std::erase_if(_transItems, [this](const Row& row) {
    if (!row) return true;
    float before = std::exchange(row->checkHeight, row->GetItemHeight());
    bool isStill = std::abs(before - row->checkHeight) < Same;
    if (isStill) _hideItems.push_back(row);
    return isStill;
  });
  if (engine::Time::Now() >= _followUntil) _FinishSizeUpdate();
}

void SimpleListPrefab::_FinishSizeUpdate() {
  if (!_itemUpdating) return;
  _itemUpdating = !_transItems.empty();
  for (size_t i = 0; i < _showItems.size(); ++i) {
    ListData& entry = _listData[static_cast<size_t>(_firstItemIndex) + i];
    _showItems[i]->isFocus = false;
    if (std::exchange(entry.sizeUpdating, false)) entry.sizeChecked = true;
  }
}

// --- Scrolling ---

void SimpleListPrefab::_SetPosition(float position) {
  scrollWrapper->SetScrollYOffset(position, 0, false);
  _Fill();
}

void SimpleListPrefab::_StopScrolling() {
  if (_scrolling) _scrolling->Kill();
}

void SimpleListPrefab::_GoTo(float target, bool anim) {
  _StopScrolling();
  target = std::clamp(std::trunc(target), 0.0f, static_cast<float>(_LowestPosition()));
  if (!anim) return _SetPosition(target);
  // Of a long way only its end is seen, so that nothing in between has to be made.
  float start = std::trunc(_Position()), far = 2 * static_cast<float>(_listHeight);
  start = std::clamp(start, target - far, target + far);
  _scrolling = engine::Tween::Between(start, target, AnimTime,
                                      engine::Action<double>(this, &SimpleListPrefab::_Scroll));
}

void SimpleListPrefab::_Scroll(double position) {
  _SetPosition(static_cast<float>(std::trunc(position)));
}

void SimpleListPrefab::ShowListItem(int index, bool anim) {
  if (index < 0 || index >= _EntryCount()) return;
  _MeasureRows(index + 1);
  _UpdateContent();
  _ShowListItem(index, anim);
}

void SimpleListPrefab::_ShowListItem(int index, bool anim) {
  float top = _Top(index), bottom = _Bottom(index), position = _Position(),
        height = static_cast<float>(_listHeight);
  if (position > top || bottom - top >= height)
    _GoTo(top, anim);
  else if (position + height < bottom)
    _GoTo(std::trunc(bottom) - height, anim);
}

void SimpleListPrefab::ShowListItemAsTop(int index, bool anim) {
  if (index < 0 || index >= _EntryCount()) return;
  _MeasureRows(_EntryCount());
  _UpdateContent();
  _GoTo(_Top(index), anim);
}

void SimpleListPrefab::GoToBot(bool anim) {
  _MeasureRows(_EntryCount());
  _UpdateContent();
  _GoTo(static_cast<float>(_LowestPosition()), anim);
}

void SimpleListPrefab::InitScroll() {
  _StopScrolling();
  _UpdateContent();
  _SetPosition(static_cast<float>(-_topPadding));
}

// --- Clicks ---

int SimpleListPrefab::_NumberIn(const Ref<SceneObject>& object, const std::string& prefix) {
  if (!object) return -1;
  std::string name = object->Name();
  size_t at = name.find(prefix);
  if (at == std::string::npos) return -1;
  return ReadNumber<int>(name.erase(at, prefix.size())).value_or(-1);
}

void SimpleListPrefab::OnClickButton(Ref<SceneObject> button) {
  int index = _NumberIn(button, RowName);
  if (index >= 0 && index < _EntryCount())
    _listener(this, button->GetComponent<SimpleOptionItem>(), _Data(index));
}
