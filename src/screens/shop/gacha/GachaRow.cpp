/*
 * Builds and drives one row of the list of machines. Make gives a row all four layouts and wires
 * their buttons; ItemCreate then binds a machine, shows the layout for its type and lets
 * _SetupItem fill it in. Taps arrive at OnClick, which tells buttons apart by name, and a draw
 * goes through a DrawOrder and a question before it is sent. Draws, resets and requests for air
 * get _SetupItem in their callbacks, so the row is filled again from _machine.
 */
#include "screens/shop/gacha/GachaRow.h"

#include "engine/objects/EnumNames.h"
#include "engine/widgets/PictureWidget.h"
#include "foundation/text/Locale.h"
#include "guild/GuildLogic.h"
#include "screens/menu/home/HeaderWebView.h"
#include "screens/shop/gacha/DrawOrder.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"

using Common::Locale;
using engine::Action;
using engine::Button;
using engine::Label;
using engine::PictureWidget;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;
using engine::Vector3;
using LuckyDraw::LuckyDrawLogic;
using LuckyDraw::MachineType;
using Dress = CV::ShortcutExtensions;
using MachineRow = GachaView::GachaItem;
using Type = DialogButton::ButtonType;

DESCRIBE_AS(MachineRow, "GachaView::GachaItem", SimpleOptionItem, {"view", &MachineRow::view},
            {"OnClick", &MachineRow::OnClick})

namespace {

// LayoutOf indexes this by machine type, so the order counts. The first is also the first child of
// a row, whose height GetItemHeight uses before a machine is set.
constexpr const char* Layouts[] = {"BASIC", "SINGLE", "FREE", "SPECIAL"};
constexpr auto Center = DialogItem::Alignment::Center;

// The index is the type's value less one: within the range from MultiDraw to LimitedPool, 3 gives
// "FREE". Types outside it share BASIC. A new type inside the range needs its own place in
// Layouts.
const char* LayoutOf(MachineType type) {
  bool hasItsOwn = type >= MachineType::MultiDraw && type <= MachineType::LimitedPool;
  return Layouts[hasItsOwn ? static_cast<int>(type) - 1 : 0];
}

std::string Times(int32_t count) {
  return "x " + std::to_string(count);
}
// A missing price counts as 0, so its label reads "x 0" while _ShowIcon hides the icon.
int32_t AmountOf(const std::shared_ptr<Content>& price) {
  return price ? price->amount() : 0;
}

// Makes a folder of the layout one of the row's four, with its base in the row's middle.
void AddLayout(const ScreenLayout& layout, const std::string& name, const Ref<SceneObject>& row) {
  Ref<SceneObject> folder = layout.Layer(name);
  auto banner = PsdUITools::CreateUIGameObject("PIC")->AddComponent<PictureWidget>();
  const PsdUIRectInfo& window = layout.Rect(name + "_REF_PIC");
  banner->Object()->SetParent(folder, SceneObject::Keep::Local);
  banner->Object()->SetLocalPosition(window.GetPos(0));
  banner->SetSize(static_cast<int>(window.width()), static_cast<int>(window.height()));
  banner->SetDepth(layout[name + "_BASE"]->uiSprite->Depth() + 1);
  layout.Label(name + "_NAME")->SetColor(Dress::ToColor("ffff33"));
  layout.Label(name + "_NAME")->SetEffectColor(Dress::ToColor("663300"));

  folder->SetParent(row, SceneObject::Keep::Local);
  // The negative of the base's place puts the base on the row's origin: with a base at (120, -40)
  // the folder goes to (-120, 40).
  folder->SetLocalPosition(-layout.Place(name + "_BASE"));
}

// A small icon in a text of a dialog.
void PutIcon(const DialogItem::Ptr& line, const Content& price, Vector3 place) {
  Ref<SpriteWidget> icon = Dress::CreateSprite(
      line->gameObject(), RewardIconManager::GetInstance()->GetCommonAtlas(), price.iconId() + "S", place);
  icon->SetDepth(line->gameObject()->GetComponent<Label>()->Depth());
}

}  // namespace

Ref<MachineRow> MachineRow::Make(const ScreenLayout& layout, Ref<GachaView> view) {
  Ref<SceneObject> help = CV::SharedComponents::ShareGameObject(
      layout.Layer("FREE"), layout.Rect("FREE_CD_MASK"), "BTN_ACC", Type::BottomLongOK, "UI_I02_5", true);
  // Button and label both go under the cooldown mask, the label above its button: with the mask at
  // 10, the button gets 8 and the label 9.
  int maskDepth = layout["FREE_CD_MASK"]->uiSprite->Depth();
  help->GetComponent<engine::Widget>()->SetDepth(maskDepth - 2);
  help->GetComponentBelow<Label>()->SetDepth(maskDepth - 1);
  layout.Layer("SPECIAL_EXTRA_TOTAL_BTNR_RESET")
      ->GetComponent<engine::TouchArea>()
      ->SetShape(engine::TouchArea::Shape::Box);

  Ref<SceneObject> object = PsdUITools::CreateUIGameObject("MACHINE");
  for (const char* name : Layouts) AddLayout(layout, name, object);
  Ref<MachineRow> row = object->AddComponent<MachineRow>();
  row->view = view;
  // The help button was put into the FREE layer before the layouts moved here, so this loop finds
  // it and wires it like the rest.
  for (const Ref<Button>& button : object->GetComponentsBelow<Button>(true))
    button->onClick.Add(Action<Ref<SceneObject>>(row, &MachineRow::OnClick));
  return row;
}

// ---- What it shows

float MachineRow::GetItemHeight() {
  Thing layout = _shown ? _shown : Object()->Child(0);
  return static_cast<float>(layout->Find("BASE")->GetComponent<engine::Widget>()->Height());
}

void MachineRow::ItemCreate(const engine::Value& data) {
  // An unset _machine marks the first call, so a row that is given another machine later doesn't
  // enter gachaItemList twice. The test must come before the assignment.
  if (!_machine) view->gachaItemList.emplace_back(this);
  _machine = *data.Get<Machine>();
  _shown = Object()->Find(LayoutOf(_machine->type));
  for (const char* name : Layouts) Object()->Find(name)->SetActive(_shown->Name() == name);
  _SetupItem();
}

// The path may name a label or something that holds one, as BTN_FIRST does.
void MachineRow::_Write(std::string_view path, const std::string& text) const {
  _Part(path)->GetComponentBelow<Label>(true)->SetText(text);
}

void MachineRow::_ShowIcon(std::string_view path, const std::shared_ptr<Content>& content) const {
  _Part(path)->SetActive(content != nullptr);
  if (content) RewardIconManager::ShowSmall(_Part(path)->GetComponent<SpriteWidget>(), content->iconId());
}

// An empty text hides it.
void MachineRow::_ShowTime(const std::string& text) const {
  _Write("TIME", text);
  _Part("TIME_PANEL")->SetActive(!text.empty());
}

// NAME is hidden first because UpdateTimeLBL, further down, shows it again with the player's
// points when the machine is a Friend one; in the other order the points would vanish.
void MachineRow::_SetupItem() {
  _Write("NAME", _machine->title);
  _Part("NAME")->SetActive(false);
  SetBanner();
  if (_machine->type == MachineType::CoolDown)
    _SetUpCD();
  else if (_machine->type == MachineType::SingleDraw)
    _SetUpSingle();
  else if (_machine->type == MachineType::LimitedPool)
    _SetUpLimit();
  else
    _SetUpMulti();
  UpdateTimeLBL();
  if (boxCollider) boxCollider->SetEnabled(false);
}

// Until its picture has come, a machine is known by its words.
void MachineRow::SetBanner() {
  auto picture = view->picList.find(_machine->imageUrl);
  bool hasPicture = picture != view->picList.end();
  // The null texture clears the picture that a reused row may still hold from its last machine.
  _Part("PIC")->GetComponent<PictureWidget>()->SetTexture(hasPicture ? picture->second : nullptr);
  _Part("PIC")->SetActive(hasPicture);
  _Write("DESC", _machine->title + "\n" + _machine->description);
  _Part("DESC")->SetActive(!hasPicture);
}

void MachineRow::_SetUpCD() {
  bool isFree = _machine->IsFreeToDrawNow();
  _Part("BTN_BUY")->SetActive(false);
  _Part("BTN_FREE")->GetComponent<Button>()->SetEnabled(isFree);
  _Part("BTN_FREE/Label")
      ->GetComponent<Label>()
      ->SetColor(isFree ? engine::Color::White : Dress::ToColor("999999"));
}

void MachineRow::_SetUpSingle() {
  _Write("AMOUNT/NUM", Times(DrawOrder::Held(_machine->cost)));
  _ShowIcon("AMOUNT/ICON", _machine->cost);
  _Write("BTN_FIRST", Locale::Get("UI_I02_12", "@NUM", _machine->drawMinimumCount));
  _Write("PRICE", Times(AmountOf(_machine->finalCost())));
  _ShowIcon("ICON", _machine->finalCost());
  // The draws made plus one give the round to come: after 2 draws it says 3.
  _Write("AMOUNT/NUM_ROUND", Locale::Get("UI_I02_19", "@NUM", _machine->GetDrawCount() + 1));
  for (const char* counter : {"AMOUNT/NUM_ROUND", "ROUND"})
    _Part(counter)->SetActive(_machine->IsDrawCountVisible());
}

// Serves the types without a set-up of their own, and _SetUpLimit as its first half. A Friend
// price reads "200 p", another "x 200".
void MachineRow::_SetUpMulti() {
  auto price = [this](const std::shared_ptr<Content>& cost) {
    return _machine->type == MachineType::Friend ? std::to_string(AmountOf(cost)) + " p"
                                                 : Times(AmountOf(cost));
  };
  _Write("PRICE1", price(_machine->finalCost()));
  _ShowIcon("ICON1", _machine->finalCost());
  _Write("PRICE2", price(_machine->finalCostMulti()));
  _ShowIcon("ICON2", _machine->finalCostMulti());
  _Write("BTN_SECOND", Locale::Get("UI_I02_12", "@NUM", _machine->drawMultiCount));
}

void MachineRow::_SetUpLimit() {
  _SetUpMulti();
  _Write("EXTRA/UR/NUM", Times(_machine->GetCardRemainCount(Game::Rare::UR)));
  _Write("EXTRA/SR/NUM", Times(_machine->GetCardRemainCount(Game::Rare::SR)));
  _Write("EXTRA/TOTAL_NUM", Times(_machine->GetLimitedDrawRemainCount()));
  _Write("EXTRA/COIN/NUM", Times(DrawOrder::Held(_machine->finalCost())));
  _ShowIcon("EXTRA/COIN/ICON", _machine->finalCost());
}

// True means that the machine is no longer available, and the labels are left as they were; a
// CoolDown machine never gives it. Without an end time the text is empty, which hides the panel.
bool MachineRow::UpdateTimeLBL() {
  if (_machine->type == MachineType::CoolDown) {
    _UpdateCoolDown();
    return false;
  }
  if (!_machine->isAvailable()) return true;
  _ShowTime(_machine->hasEndTime() ? Locale::Get("UI_I02_2", "@TIME", _machine->remainTimeInString()) : "");
  if (_machine->type == MachineType::Friend) _ShowFriendPoints();
  return false;
}

// There are three cases. When the draw is free, the time, CD and BTN_ACC are all off. When it
// isn't but air can be asked for, the time shows and BTN_ACC works. When air must wait too, CD
// shows how long and BTN_ACC is off.
void MachineRow::_UpdateCoolDown() {
  bool isFree = _machine->IsFreeToDrawNow(), mustWait = !_machine->IsAirRequestAvailable();
  _ShowTime(isFree ? "" : Locale::Get("UI_I02_6", "@TIME", _machine->GetFreeToDrawRemainTime()));
  _Write("CD/TIME", _machine->GetAirRequestRemainTime());
  _Part("CD")->SetActive(!isFree && mustWait);
  _Part("BTN_ACC")->GetComponent<Button>()->SetEnabled(!isFree && !mustWait);
}

void MachineRow::_ShowFriendPoints() {
  _Write("NAME", "フレンドポイント " + std::to_string(LocalPlayer::Profile().FriendPoint));
  _Part("NAME")->SetActive(true);
}

// ---- Its buttons

void MachineRow::OnClick(Ref<SceneObject> button) {
  // The names come from the layout, so renaming a button there cuts it off from its action: an
  // unlisted name does nothing.
  const std::string& name = button->Name();
  if (name == "BTN_DETAIL") {
    if (const std::string& url = LocalPlayer::Profile().announcementUrl; !url.empty())
      HeaderWebView::PushView(url, true);
  } else if (name == "BTN_FREE" || name == "BTN_BUY" || name == "BTN_FIRST") {
    PopupDraw(_machine->drawMinimumCount, _machine->cost);
  } else if (name == "BTN_SECOND") {
    PopupDraw(_machine->drawMultiCount, _machine->costMulti);
  } else if (name == "BTN_ACC") {
    _AskForAir();
  } else if (name == "TOTAL_BTNR_RESET") {
    _AskToReset();
  }
}

// A player without a guild only gets a dialog. Otherwise the row is refilled before the second
// dialog opens over it.
void MachineRow::_AskForAir() {
  auto guilds = Guild::GuildLogic::GetInstance();
  if (!guilds->HasGuild()) {
    DialogController::Show("UI_I02_5", "UI_I02_10");
    return;
  }
  guilds->RequestAir(_machine->id, {this, [this] {
                                      _SetupItem();
                                      DialogController::Show("UI_I02_5", "UI_I02_18");
                                    }});
}

// Nothing is sent from here directly: a full inventory or a failed Check ends the matter, and
// otherwise a dialog is handed send. Being free is tested before the kind of price, so a free draw
// never asks about diamonds.
void MachineRow::PopupDraw(int32_t amount, std::shared_ptr<Content> cost) {
  DrawOrder order(_machine, amount, std::move(cost));
  if (order.OverfillsInventory()) return view->OpenTutorIsFullDialog();
  if (!order.Check(WidgetDialogs)) return;
  // The id is copied now, so the view gets the machine that was asked about even if the row holds
  // another by then.
  Action<> send = order.Sending({view, [list = view, id = _machine->id] { list->machineID = id; }},
                                {this, &MachineRow::_SetupItem});
  if (order.IsFree())
    WidgetDialogs.Ask(_machine->title, order.FreeQuestion(), send);
  else if (order.CostsDiamonds())
    WidgetDialogs.Ask(_machine->title, order.DiamondQuestion(false), send);
  else
    _ConfirmItems(order, amount, send);
}

void MachineRow::_ConfirmItems(const DrawOrder& order, int32_t amount, const Action<>& send) {
  // The spaces leave room for the icon that PutIcon lays over them; a Friend machine prints the
  // name of its points there instead.
  const char* space = _machine->type == MachineType::Friend ? "フレンドポイント" : "    ";
  auto uses = DialogLabel::Make(Locale::Get("UI_I02_15", "@SPACE", space, "@PRICE", order.Price().amount()))
                  ->SetPadding(20, 0, 0, 0);
  auto count = DialogLabel::Make(Locale::Get("UI_I02_16", "@NUM", amount));
  auto balance = DialogLabel::Make("     " + order.Balance());
  auto info = DialogInfo::Make();
  info->title = _machine->title;
  for (const DialogItem::Ptr& line : {uses, DialogItem::Ptr(count), DialogItem::Ptr(balance)})
    info->AddLine({line->SetAlignment(Center)});
  info->AddBottomButton("LABEL_CANCEL", Type::BottomCancel);
  info->AddBottomButton("LABEL_OK", Type::BottomOK, [send](const std::string&) { send(); });
  DialogController::Show(info);

  // A friend machine names its points where the icon would stand.
  auto beginOf = [](const DialogItem::Ptr& line) {
    // The lines are centred, so a text begins half its printed width to the left: one 240 wide
    // begins at -120.
    return -line->gameObject()->GetComponent<Label>()->PrintedSize().x / 2;
  };
  if (_machine->type != MachineType::Friend) PutIcon(uses, order.Price(), {beginOf(uses), 8, 0});
  PutIcon(balance, order.Price(), {beginOf(balance), 5, 0});
}

void MachineRow::OpenDrawGachaView(const LuckyDraw::DrawCardResult& drawCardResult) {
  DrawResults::GetInstance()->Show(drawCardResult, {this, &MachineRow::_SetupItem});
}

void MachineRow::_AskToReset() {
  // The enum name of the reason completes the key of the text, so each reason that can come back
  // needs a text under "UI_I02_" and its name.
  if (Game::ShopPurchaseReasonType reason{};
      !LuckyDrawLogic::GetInstance()->CanResetLuckyDrawMachine(_machine->id, &reason))
    return WidgetDialogs.Tell(Locale::Get("UI_I02_14"), Locale::Get("UI_I02_" + EnumName(reason)));
  WidgetDialogs.Ask(Locale::Get("UI_I02_8"), Locale::Get("UI_I02_11"),
                    [id = _machine->id, showAnew = Action<>(this, &MachineRow::_SetupItem)] {
                      LuckyDrawLogic::GetInstance()->ResetLuckyDrawMachine(id, showAnew);
                    });
}

void MachineRow::_ShowDetailDialog() {
  auto info = DialogInfo::Make();
  info->title = _machine->title;
  // The picture is optional: while picList lacks it, the dialog holds the text alone.
  if (auto found = view->picList.find(_machine->descriptionImageUrl); found != view->picList.end()) {
    auto picture = PsdUITools::CreateUIGameObject("DescriptionPicture")->AddComponent<PictureWidget>();
    picture->SetTexture(found->second);
    picture->SetNaturalSize();
    info->AddLine({std::make_shared<DialogCustomObject>(picture->Object())->SetAlignment(Center)});
    // The picture's object was made for this dialog alone and goes when it is dismissed; picList
    // keeps its entry for the texture.
    info->dismissCallback = {picture, [picture] { engine::Destroy(picture->Object()); }};
  }
  info->AddLine({DialogLabel::Make(_machine->fullDescription)
                     ->SetTextColor(engine::Color::White)
                     ->SetAlignment(DialogItem::Alignment::Left)
                     ->SetPadding(22, 0, 57, 0)});
  info->AddBottomButton("LABEL_OK", Type::BottomOK);
  DialogController::Show(info);
}
