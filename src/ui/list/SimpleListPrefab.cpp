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
  _rows.SetUp(_sample, startPointT, recycleBinT);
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
  _rows.ParkAll();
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
  if (toTop) _StopScrolling();
  _rows.ParkAll();
  if (!toTop) _MeasureSeenRows();
  _UpdateContent();
  if (toTop)
    _SetPosition(static_cast<float>(-_topPadding));
  else
    _StayWithinEnds();
}

void SimpleListPrefab::QuickRefreshList() {
  for (int i = _rows.First(); i < _rows.End(); ++i) SimpleOptionItem::Fill(_rows.Find(i), _Data(i));
}

void SimpleListPrefab::RefreshItem(int index) {
  if (index < 0 || index >= _EntryCount()) return;
  _listData[static_cast<size_t>(index)].sizeChecked = _isFixedSize;
  Row row = _rows.Find(index);
  if (!row) return;
  SimpleOptionItem::Fill(row, _Data(index));
  if (!_Measure(row, index)) return;
  _UpdateContent();
  _PlaceRows(true);
}

// --- Where its rows lie ---

engine::Vector3 SimpleListPrefab::_PlaceOf(int index) const {
  return {0, -_positions.Middle(index) - _listData[static_cast<size_t>(index)].offset};
}

RowPositions::Range SimpleListPrefab::_Seen() const {
  const double top = _Position();
  return _positions.Between(top, top + _listHeight);
}

bool SimpleListPrefab::_Measure(const Row& row, int index) {
  ListData& entry = _listData[static_cast<size_t>(index)];
  bool changed = false;
  if (!entry.sizeChecked) {
    float height = row->GetItemHeight();
    entry.offset = row->GetItemOffsetY();
    changed = std::abs(height - _positions.Height(index)) >= SimpleOptionItem::SameHeight;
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
  _UpdateContent();
  _PlaceRows(false);
}

// Where they turn out to be lower than expected, more are seen.
void SimpleListPrefab::_MeasureSeenRows() {
  for (int measured = 0; measured <= _Seen().last;) _MeasureRows(measured = _Seen().last + 1);
}

void SimpleListPrefab::_PlaceRows(bool anim) {
  for (int i = _rows.First(); i < _rows.End(); ++i) _rows.Find(i)->PutAt(_PlaceOf(i), anim ? AnimTime : 0);
}

void SimpleListPrefab::_UpdateContent() {
  int height = _positions.Total();
  startPointW->SetHeight(std::max(height, _listHeight));
  scrollWrapper->UpdateTotalHeight(static_cast<float>(height));
  SetScrollable(isScrollable());
}

// --- The rows that are seen ---

// Rows that turn out to have another height than expected move those below them.
void SimpleListPrefab::_Fill() {
  if (std::exchange(_filling, true)) return;
  try {
    bool changed = false;
    for (;;) {
      const auto [first, last] = _Seen();
      _rows.ParkAllBut(first, last);
      const std::optional<int> missing = _rows.Missing(first, last);
      if (!missing) break;
      changed |= _ShowRow(*missing);
    }
    if (changed) {
      _UpdateContent();
      _PlaceRows(false);
    }
  } catch (...) {
    engine::ReportError(this);
  }
  _filling = false;
}

bool SimpleListPrefab::_ShowRow(int index) {
  const Row row = _rows.Show(index);
  char number[16];
  _name.assign(RowName).append(number, std::to_chars(number, number + sizeof number, index).ptr);
  row->Object()->SetName(_name);
  SimpleOptionItem::Fill(row, _Data(index));
  if (index >= _EntryCount()) return false;  // the row has refreshed the list
  bool changed = _Measure(row, index);
  row->PutAt(_PlaceOf(index));
  return changed;
}

// --- Rows that change their size ---

void SimpleListPrefab::UpdateItemSize(int index, bool isFocus) {
  if (index < 0 || index >= _EntryCount()) return;
  _listData[static_cast<size_t>(index)].sizeChecked = false;
  Row row = _rows.Find(index);
  if (!row) return;
  _itemUpdating = row->isResizing = true;
  row->isFocus = isFocus;
  constexpr double Rest = 0.1;  // for what the row does after its animation
  _followUntil = std::max(_followUntil, engine::Time::Now() + row->ItemSizeUpdate(_Data(index)) + Rest);
}

void SimpleListPrefab::OnLateUpdate() {
  if (!_itemUpdating) return;
  bool changed = false;
  for (int i = _rows.First(); i < _rows.End(); ++i)
    if (const Row row = _rows.Find(i); row->isResizing) changed |= _Measure(row, i);
  if (changed) {
    _UpdateContent();
    _PlaceRows(false);
    _StayWithinEnds();
  }
  for (int i = _rows.End(); i-- > _rows.First();)
    if (const Row row = _rows.Find(i); row && row->isFocus) _ShowListItem(i, false);
  const bool isSettling = _rows.Settle();
  if (engine::Time::Now() < _followUntil) return;
  for (int i = _rows.First(); i < _rows.End(); ++i) {
    const Row row = _rows.Find(i);
    row->isFocus = false;
    if (std::exchange(row->isResizing, false)) _listData[static_cast<size_t>(i)].sizeChecked = true;
  }
  _itemUpdating = isSettling;
}

// --- Scrolling ---

void SimpleListPrefab::_SetPosition(float position) {
  scrollWrapper->SetScrollYOffset(position, 0, false);
  _Fill();
}

// Content that moves goes on, also where it springs back from beyond its lower end.
void SimpleListPrefab::_StayWithinEnds() {
  const auto lowest = static_cast<float>(_LowestPosition());
  const float reach = scrollView->Moving() ? static_cast<float>(_listHeight) / 2 : 0;
  if (_Position() > lowest + reach)
    _SetPosition(lowest);
  else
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

// The list may have become shorter meanwhile.
void SimpleListPrefab::_Scroll(double position) {
  _SetPosition(static_cast<float>(std::min(std::trunc(position), double(_LowestPosition()))));
}

void SimpleListPrefab::ShowListItem(int index, bool anim) {
  if (index < 0 || index >= _EntryCount()) return;
  _MeasureRows(index + 1);
  _ShowListItem(index, anim);
}

void SimpleListPrefab::_ShowListItem(int index, bool anim) {
  float top = _positions.Top(index), bottom = _positions.Bottom(index), position = _Position(),
        height = static_cast<float>(_listHeight);
  if (position > top || bottom - top >= height)
    _GoTo(top, anim);
  else if (position + height < bottom)
    _GoTo(std::trunc(bottom) - height, anim);
}

void SimpleListPrefab::ShowListItemAsTop(int index, bool anim) {
  if (index < 0 || index >= _EntryCount()) return;
  _MeasureRows(_EntryCount());
  _GoTo(_positions.Top(index), anim);
}

void SimpleListPrefab::GoToBot(bool anim) {
  _MeasureRows(_EntryCount());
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
