/*
 * Lets the player pick amounts of items for one tutor and hands them to a callback. SetData brings
 * the tutor and the callback, while Init wires the buttons and builds the grid. A tap arrives with
 * an item id at _Add or _Remove, which change the count on the icon and ask the server through
 * _Preview for the values to show. _chosen refers to icons of itemList, so whatever rebuilds the
 * list must rebuild the choice too.
 */
#include "frontend2/cards/GuidReinforceItemSelect.h"

#include "app/view/ViewController.h"
#include "data/cards/CardReplies.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "server/logic/LocalPlayer.h"

DESCRIBE(GuidReinforceIcon, engine::Component, {"iconButton", &GuidReinforceIcon::iconButton},
         {"minusButton", &GuidReinforceIcon::minusButton}, {"iconImage", &GuidReinforceIcon::iconImage},
         {"useText", &GuidReinforceIcon::useText})
DESCRIBE(GuidReinforceItemSelect, CardCanvasView, {"iconParent", &GuidReinforceItemSelect::iconParent},
         {"iconPrefab", &GuidReinforceItemSelect::iconPrefab},
         {"parentTransform", &GuidReinforceItemSelect::parentTransform},
         {"emptyNote", &GuidReinforceItemSelect::emptyNote},
         {"decideButton", &GuidReinforceItemSelect::decideButton},
         {"canselButton", &GuidReinforceItemSelect::canselButton},
         {"resetButton", &GuidReinforceItemSelect::resetButton},
         {"useCoin", &GuidReinforceItemSelect::useCoin}, {"getExpText", &GuidReinforceItemSelect::getExpText},
         {"levelText", &GuidReinforceItemSelect::levelText},
         {"charaExpText", &GuidReinforceItemSelect::charaExpText},
         {"expBarImage", &GuidReinforceItemSelect::expBarImage},
         {"faceImage", &GuidReinforceItemSelect::faceImage})

namespace {

constexpr size_t colmnNum = 5;
constexpr int32_t MaxSelectNum = 10;

std::string OutOf(int32_t part, int32_t whole) {
  return std::to_string(part) + "/" + std::to_string(whole);
}

}  // namespace

void GuidReinforceIcon::Init(std::shared_ptr<Content> data, const Tapped& callBack,
                             const Tapped& minusButtonCallBack) {
  itemData = std::move(data);
  iconImage->SetSprite(SpriteAtlassManager::Instance()->GetItemIcon(itemData->iconId()));
  // The listener keeps its own copy of the callback and of the id, and hands over nothing but the
  // id.
  iconButton->onClick.Add([callBack, id = itemData->id()] { callBack(id); });
  minusButton->onClick.Add([minusButtonCallBack, id = itemData->id()] { minusButtonCallBack(id); });
  Reset();
}

// Keeps text and buttons in step with the count. With 5 owned, a count of 0 hides the minus
// button, 3 shows "3/5" with both usable, and 5 disables the icon.
void GuidReinforceIcon::SetCount(int32_t count) {
  useCount = count;
  useText->SetText(OutOf(useCount, itemData->amount()));
  iconButton->SetEnabled(useCount < itemData->amount());
  minusButton->Object()->SetActive(useCount > 0);
}

void GuidReinforceItemSelect::SetData(std::shared_ptr<Tutor> guid, Decided decideAction) {
  selectGuid = std::move(guid);
  callBackAction = std::move(decideAction);
  faceImage->SetSprite(SpriteAtlassManager::Instance()->GetCharaIcon(std::to_string(selectGuid->imageId())));
  // Shows the tutor's own values, so selectGuid has to be set before.
  OnClickReset();
}

void GuidReinforceItemSelect::Init() {
  KOVA_BaseVIew::Init();
  decideButton->onClick.Add({this, &GuidReinforceItemSelect::OnClickDecide});
  resetButton->onClick.Add({this, &GuidReinforceItemSelect::OnClickReset});
  canselButton->onClick.Add({this, &GuidReinforceItemSelect::OnClickCansel});
  _news.Begin();
  _ShowRolls();
}

void GuidReinforceItemSelect::OnLateUpdate() {
  if (_news.Take()) _ShowRolls();
}

// What is chosen stays chosen.
void GuidReinforceItemSelect::_ShowRolls() {
  // Kept as ids and counts, because the icons that hold them are destroyed below.
  const API::ItemCounts chosen = _Counts();
  _chosen.clear();
  // The loop that follows needs Destroy to take the child off its parent at once; otherwise it
  // would not end.
  itemList.clear();
  while (parentTransform->ChildCount() > 0) engine::Destroy(parentTransform->Child(0));
  engine::Ref<engine::SceneObject> row;
  for (const auto& roll :
       LocalPlayer::Profile().inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::Reinforce)) {
    // Begins a row at every fifth icon: 12 rolls make rows of 5, 5 and 2.
    if (itemList.size() % colmnNum == 0) row = iconParent->Make(parentTransform);
    itemList.push_back(iconPrefab->Make(row)->GetComponent<GuidReinforceIcon>());
    itemList.back()->Init(roll, {this, &GuidReinforceItemSelect::_Add},
                          {this, &GuidReinforceItemSelect::_Remove});
  }
  emptyNote->SetActive(itemList.empty());
  for (const auto& [id, count] : chosen) {
    const Icon icon = _IconOf(id);
    // A roll that is no longer listed drops out of the choice.
    if (!icon) continue;
    // No more can stay chosen than are left: 4 chosen with 3 still owned becomes 3.
    icon->SetCount(std::min(count, icon->itemData->amount()));
    _chosen.push_back(icon);
  }
}

// ---- The choice

GuidReinforceItemSelect::Icon GuidReinforceItemSelect::_IconOf(int32_t itemId) const {
  const auto icon =
      std::ranges::find(itemList, itemId, [](const Icon& each) { return each->itemData->id(); });
  return icon == itemList.end() ? Icon() : *icon;
}

void GuidReinforceItemSelect::_Add(int32_t itemId) {
  int32_t selectCount = 0;
  // The limit of ten is for all rolls together: 7 of one and 3 of another leave no room for a
  // third.
  for (const Icon& chosen : _chosen) selectCount += chosen->useCount;
  Icon icon = _IconOf(itemId);
  if (selectCount >= MaxSelectNum || icon->useCount >= icon->itemData->amount()) return;
  // Tested before counting up, while 0 still tells that this is the roll's first choice.
  if (icon->useCount == 0) _chosen.push_back(icon);
  icon->UseCountUp();
  _Preview();
}

void GuidReinforceItemSelect::_Remove(int32_t itemId) {
  Icon icon = _IconOf(itemId);
  if (icon->useCount == 0) return;
  icon->UseCountDown();
  // The roll loses its place in the order; chosen again, it goes to the end.
  if (icon->useCount == 0) std::erase(_chosen, icon);
  _Preview();
}

API::ItemCounts GuidReinforceItemSelect::_Counts() const {
  API::ItemCounts counts;
  for (const Icon& icon : _chosen) counts.emplace_back(icon->itemData->id(), icon->useCount);
  return counts;
}

void GuidReinforceItemSelect::_Preview() {
  API::GrowthTutor(selectGuid->id(), _Counts(), true,
                   {this, [this, preview = ++_newestPreview](const API::GrowthCardJson& reply) {
                      // Replies may come late or out of order. After two quick taps the second
                      // preview is the newest, so the reply to the first is dropped.
                      if (preview != _newestPreview) return;
                      if (reply.respond == 1)
                        _ShowValues(reply.data.growthTutor, reply.data.growthTutor.exp);
                      else
                        LocalPlayer::ShowRefusal(reply);
                    }});
}

void GuidReinforceItemSelect::_ShowValues(const API::GrowtCard& values, int32_t gainedExp) {
  getExpText->SetText(std::to_string(gainedExp));
  levelText->SetText(OutOf(values.level, selectGuid->maxLevel()));
  charaExpText->SetText(OutOf(values.exp, values.reqExp));
  useCoin->SetText(std::to_string(values.useCoin));
  // A tutor that needs no more experience gets a full bar, which also avoids a division by zero.
  // Otherwise 30 of 120 fills a quarter.
  expBarImage->SetFillAmount(
      values.reqExp < 1 ? 1 : static_cast<float>(values.exp) / static_cast<float>(values.reqExp));
}

// ---- The buttons

void GuidReinforceItemSelect::OnClickReset() {
  // Makes any preview still under way outdated; its reply would overwrite the values shown here.
  ++_newestPreview;
  // _chosen is emptied as it is read, so no icon with a count of 0 stays in it.
  for (const Icon& icon : std::exchange(_chosen, {})) icon->Reset();
  API::GrowtCard own;
  own.level = selectGuid->level();
  own.exp = selectGuid->exp();
  own.reqExp = selectGuid->reqexp();
  _ShowValues(own, 0);
}

void GuidReinforceItemSelect::OnClickDecide() {
  Contents contents;
  // Runs through _chosen just as _Counts does, so both arguments have the same order and length.
  for (const Icon& icon : _chosen) contents.push_back(icon->itemData);
  // Called before ChildAllDelete, after which nothing of this page is used.
  callBackAction(_Counts(), contents);
  KOVA_Manager::Instance()->ChildAllDelete();
}

void GuidReinforceItemSelect::OnClickCansel() {
  // Goes back with the tutor's id only; the choice is dropped and the callback isn't called.
  CV::ViewController::GetInstance()->SwitchView("TutorReinforceView",
                                                {{"SELECT_BACK", true}, {"SELECT_TUTOR", selectGuid->id()}});
  KOVA_Manager::Instance()->ChildAllDelete();
}
