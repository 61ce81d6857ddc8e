/*
 * Lists the air requests of other players and sends air for one or for all of them. Init builds
 * the popup and a pattern row; _UpdateMemberList fetches, filters and sorts the requests and hands
 * them to the list, whose rows fill themselves through ItemCreate. A click goes by OnClickButton
 * to SendAir, whose callback refreshes the list without scrolling up.
 */
#include "guild/screens/GuildAirListView.h"

#include <algorithm>

#include "foundation/text/Locale.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/chat_screen/GuildPsdShareItemLoader.h"
#include "server/logic/LocalPlayer.h"
#include "ui/PsdUITools.h"
#include "ui/list/SimpleListPrefab.h"

using Common::Locale;
using engine::Label;
using engine::Ref;
using engine::SceneObject;

DESCRIBE(GuildAirListGasItem, SimpleOptionItem, {"txtName", &GuildAirListGasItem::txtName},
         {"txtCount", &GuildAirListGasItem::txtCount}, {"txtReq", &GuildAirListGasItem::txtReq},
         {"btnTxt", &GuildAirListGasItem::btnTxt}, {"btnCharge", &GuildAirListGasItem::btnCharge})
DESCRIBE(GuildAirListView, GuildPopup)

void GuildAirListGasItem::ItemCreate(const engine::Value& data) {
  Setup(*data.Get<std::shared_ptr<Guild::GuildAirRequest>>());
}

void GuildAirListGasItem::Setup(std::shared_ptr<Guild::GuildAirRequest> info) {
  member = std::move(info);
  txtName->SetText(member->username());
  txtCount->SetText(Locale::Get("UI_E03_3", "@NUM", member->count, "@TOTAL", member->limit()));
  // After a reply the row stays, with its button disabled, another label and no request text.
  btnCharge->SetEnabled(!member->replied);
  btnTxt->SetText(Locale::Get(member->replied ? "UI_E03_4" : "UI_E03_5"));
  txtReq->Object()->SetActive(!member->replied);
}

void GuildAirListView::Init() {
  _Build("UI_E03");
  _closeButton = _AddButton("REF_BTNCONFIRM", "BTN_OK", ButtonType::BottomBack, "LABEL_BACK");
  _oneClickAllBtn = _AddButton("REF_BTNALL", "BTN_ALL", ButtonType::BottomOK, "UI_E03_6");
  _memberListView = GuildScreens::AddList(_transitionGO, _layout.Rect("REF_LIST"), _BuildRow());
}

Ref<GuildAirListGasItem> GuildAirListView::_BuildRow() {
  const auto row = PsdUITools::CreateUIGameObject("GasItem")->AddComponent<GuildAirListGasItem>();
  row->Object()->SetParent(Object(), SceneObject::Keep::Local);
  const Thing card = GuildPsdShareItemLoader::GetInstance()->CreateShareItem("GAS");
  card->SetParent(row->Object(), SceneObject::Keep::Local);
  const auto label = [&](const char* name) { return card->Find(name)->GetComponent<Label>(); };
  row->txtName = label("TXT_PLAYERNAME");
  row->txtCount = label("CHARGECOUNT_TXT_COUNT");
  row->txtReq = label("TXT_REQUEST");

  // A mate may have a level in each of several guilds, so none is shown.
  const Thing level = card->Find("TXT_MEMBERLEVEL");
  level->SetActive(false);
  // The name takes over the place of the hidden level.
  row->txtName->Object()->SetLocalPosition(level->LocalPosition());

  const Thing button = card->Find("BTN_CHARGE");
  row->btnTxt = button->GetComponentBelow<Label>();
  row->btnCharge = button->GetComponent<engine::Button>();
  row->btnCharge->fadeSeconds = 0;
  // Drops whatever handlers the chat's card came with, so that a click reaches this view alone.
  row->btnCharge->onClick.Clear();
  row->btnCharge->onClick.Add({this, &BaseView::OnClickButton});
  return row;
}

void GuildAirListView::_UpdateMemberList(bool toTop) const {
  auto requests = Guild::GuildController::GetInstance()->GetAirRequests();
  std::erase_if(requests, [](const auto& request) { return request->uid == LocalPlayer::Profile().uid; });
  // false sorts before true, so unreplied requests lead, and within each group the count rises:
  // (false, 2), (false, 7), (true, 0). Equal pairs keep their order.
  std::ranges::stable_sort(requests, {},
                           [](const auto& request) { return std::pair(request->replied, request->count); });
  _memberListView->RefreshListWithData(requests, toTop);
  _layout.Layer("TXT_EMPTY")->SetActive(requests.empty());
  // Thanks to the sort, a replied request in front means that all are replied. The empty test must
  // come first, as front() needs an element.
  _oneClickAllBtn->GetComponent<engine::Button>()->SetEnabled(!requests.empty() &&
                                                              !requests.front()->replied);
}

void GuildAirListView::OnClickButton(Thing button) {
  if (button == _closeButton) return _Close();
  // Row buttons are told by the GuildAirListGasItem above them, so they must stay inside their
  // row.
  const std::string target =
      button == _oneClickAllBtn ? "" : button->GetComponentAbove<GuildAirListGasItem>()->member->uid;
  Guild::GuildLogic::GetInstance()->SendAir(target, {this, [this] { _UpdateMemberList(false); }});
}
