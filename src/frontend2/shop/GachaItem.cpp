/*
 * Shows one draw machine as a banner and turns its buttons into draw orders. Init fills in the
 * texts, prices and page addresses, starts the download of the picture and registers for profile
 * updates, which rewrite the holdings. Both draw buttons end in PopupDraw, where DrawOrder checks
 * the order and supplies the question; the order is sent from the dialog that asks it.
 */
#include "frontend2/shop/GachaItem.h"

#include "app/resource/DownloadController.h"
#include "engine/platform/Settings.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "screens/shop/gacha/DrawOrder.h"
#include "server/GameServer.h"
#include "server/logic/LocalPlayer.h"

using Common::Locale;
using LocalPlayer::Profile;
using LuckyDraw::MachineType;
using GachaType = GachaTopView::GachaType;

DESCRIBE(GachaItem, engine::Component, {"picture", &GachaItem::mainImage}, {"plain", &GachaItem::plainText},
         {"termBase", &GachaItem::termBase}, {"term", &GachaItem::termText},
         {"cost", &GachaItem::useItemText}, {"multiCost", &GachaItem::tenTimesItemText},
         {"holdings", &GachaItem::itemText}, {"currencies", &GachaItem::useItemList},
         {"button", &GachaItem::oneButtonImage}, {"multiButton", &GachaItem::tenButtonImage},
         {"sprites", &GachaItem::buttonSpriteList}, {"multiSprites", &GachaItem::tenButtonSpriteList},
         {"OnClickGachaButton", &GachaItem::OnClickGachaButton},
         {"OnClickMultiGachaButton", &GachaItem::OnClickMultiGachaButton},
         {"OnClickDetailButton", &GachaItem::OnClickDetailButton},
         {"OnClickRateButton", &GachaItem::OnClickRateButton}, {"OnclickBag", &GachaItem::OnclickBag})

namespace {

constexpr const char* FreeButton = "DRAW_LEAF";

const engine::Setting pageServer("page-server", "",
                                 "where a browser finds the game server's pages, unless at its own address");

std::string TextOf(const std::shared_ptr<Content>& cost) {
  // A machine may lack a cost, for one draw or for several; its price then stays blank.
  return cost ? cost->text() : "";
}

void OpenPage(const std::string& url) {
  if (!url.empty()) KOVA_Manager::Instance()->OpenWebView(url, {}, false);
}

}  // namespace

void GachaItem::Init(GachaType type, std::shared_ptr<LuckyDraw::LuckyDrawMachine> machine) {
  gachaData = std::move(machine);
  gachaType = type;
  plainText->SetText(gachaData->title + "\n" + gachaData->description);
  // The result comes to OnDownloadComplete. Until then, or without an address, the title and
  // description stand in for the picture.
  if (!gachaData->imageUrl.empty())
    DownloadController::GetInstance()->Download(gachaData->imageUrl, DownloadCacheType::CacheHour, this);

  std::string remaining = gachaData->remainTimeInString();
  // Both "--" and an empty text mean that there is no end to show.
  termBase->SetActive(remaining != "--" && !remaining.empty());
  termText->SetText("開催期間 " + remaining + " まで");
  _ShowButtons();
  // The list is indexed by the type's number, so it needs an entry for each type in use. Entries
  // are only switched on here; the others must start hidden.
  const auto& currency = useItemList[static_cast<size_t>(type)];
  currency->SetActive(true);
  if (type == GachaType::Ticket)
    currency->GetComponent<engine::CanvasImage>()->SetSprite(
        SpriteAtlassManager::Instance()->GetItemIcon(gachaData->cost->iconId() + "S"));
  itemText->SetText(_Holdings());
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::LocalProfile_Updated);

  detailURL = Profile().announcementUrl;
  std::string pages = pageServer.Get();
  // The path begins with a slash, so the base is expected without one at its end. The machine with
  // id 7 gets "/html/luckydraw?id=7" after it.
  rateURL = (pages.empty() ? GameServer::GetInstance()->gameServerPath() : pages) +
            "/html/luckydraw?id=" + std::to_string(gachaData->id);
}

void GachaItem::_ShowButtons() {
  // Only the single draw is tested for being free, so the button for several draws keeps showing
  // its price.
  bool isFree = DrawOrder(gachaData, gachaData->drawMinimumCount, gachaData->cost).IsFree();
  useItemText->SetText(isFree ? Locale::Get("GACHA_FREE_NOW") : TextOf(gachaData->cost));
  tenTimesItemText->SetText(TextOf(gachaData->costMulti));

  GachaType look = gachaType;
  // Between these two, the machine decides and not the tab: one of type Normal with
  // isPurchasedOnly gets the Special buttons. Only the local copy changes, as gachaType still
  // decides which holdings are shown.
  if (look == GachaType::Normal || look == GachaType::Special)
    look = gachaData->isPurchasedOnly ? GachaType::Special : GachaType::Normal;
  auto entry = static_cast<size_t>(look);
  // Only the sprite's name changes; the atlas is the one that the image already has.
  oneButtonImage->SetSprite(
      {oneButtonImage->GetSprite().atlas, isFree ? FreeButton : buttonSpriteList[entry]});
  tenButtonImage->SetSprite({tenButtonImage->GetSprite().atlas, tenButtonSpriteList[entry]});
  MachineType type = gachaData->type;
  // Machines of other types offer the single draw alone.
  tenButtonImage->Object()->SetActive(type == MachineType::MultiDraw || type == MachineType::LimitedPool ||
                                      type == MachineType::Friend);
}

std::string GachaItem::_Holdings() const {
  if (gachaType == GachaType::Friend) return std::to_string(Profile().FriendPoint);
  if (gachaType == GachaType::Ticket) {
    int32_t tickets = DrawOrder::Held(gachaData->cost);
    // A number other than zero gets a space before it: 5 tickets read " 5", none read "0".
    return tickets == 0 ? "0" : " " + std::to_string(tickets);
  }
  return Locale::Get("V_GACHA_LAVEL_DAIAMOND", "{0}", Profile().PayDiamond(), "{1}", Profile().FreeDiamond());
}

// Room is bought and presents are opened while the banner shows.
void GachaItem::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  itemText->SetText(_Holdings());
}

void GachaItem::OnDownloadComplete(const std::string&, std::shared_ptr<DownloadAssetResult> result) {
  auto texture = result ? result->TryGetAsset<engine::Texture>() : nullptr;
  // A failed download, or one that isn't a texture, leaves the plain text in place.
  if (!texture) return;
  mainImage->SetTexture(texture);
  mainImage->Object()->SetActive(true);
  plainText->Object()->SetActive(false);
}

void GachaItem::OnClickGachaButton() {
  PopupDraw(gachaData->drawMinimumCount, gachaData->cost, gachaData->isPurchasedOnly);
}
void GachaItem::OnClickMultiGachaButton() {
  PopupDraw(gachaData->drawMultiCount, gachaData->costMulti, gachaData->isPurchasedOnly);
}
void GachaItem::OnClickDetailButton() {
  OpenPage(detailURL);
}
void GachaItem::OnClickRateButton() {
  OpenPage(rateURL);
}
void GachaItem::OnclickBag() {
  CanvasDialogs.OfferExtension();
}
void GachaItem::OpenTutorIsFullDialog() {
  CanvasDialogs.TellInventoryIsFull();
}
int32_t GachaItem::GetCurrentAmount() const {
  // Counts what finalCost names, which need not be the price of either button.
  return DrawOrder::Held(gachaData->finalCost());
}
void GachaItem::OpenDrawGachaView(const LuckyDraw::DrawCardResult& result) {
  DrawResults::GetInstance()->Show(result);
}

void GachaItem::PopupDraw(int32_t count, std::shared_ptr<Content> cost, bool isPurchasedOnly) {
  DrawOrder order(gachaData, count, std::move(cost));
  // Room comes first, so a full inventory is reported before Check looks at the rest of the order.
  // When Check fails nothing more is asked; it gets the dialogs to tell the player itself.
  if (order.OverfillsInventory()) return OpenTutorIsFullDialog();
  if (!order.Check(CanvasDialogs)) return;
  // Built once for whichever question follows. The action given to Sending closes the child views.
  engine::Action<> send = order.Sending([] { KOVA_Manager::Instance()->ChildAllDelete(); });
  // Being free is tested before the currency, so a free draw with a price in diamonds gets the
  // free question and not the diamond one.
  if (order.IsFree()) return CanvasDialogs.Ask(gachaData->title, order.FreeQuestion(), send);
  if (!order.CostsDiamonds()) return CanvasDialogs.Ask(gachaData->title, order.ItemQuestion(), send);
  auto dialog =
      KOVA_Manager::Instance()->DialogPush(gachaData->title, order.DiamondQuestion(isPurchasedOnly));
  dialog->SetUpChoice(send);
  // Hidden after SetUpChoice, so that nothing done there to the buttons can bring it back.
  dialog->m_Dialog_CanselButton->Object()->SetActive(false);
}
