/*
 * Lets the player pick up to MAX_ITEM owned items and then starts the run. Reset borrows an icon
 * for each item, and Cleanup gives the icons back. Amounts and ownership are read in _ShowAmounts,
 * which ends in _ShowChoice, as a touch does in _SelectItem, so that colours and ticks follow from
 * the flags in _items. The start button leads through _Start, which asks whether the run may
 * begin, to _EnterGameFlow, which gathers the choices of the earlier screens and sends them off.
 */
#include "screens/growth/preparation/GrowthChooseItemView.h"

#include <algorithm>

#include "app/GameControl.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/cards/HeroFigure.h"
#include "data/game/AssetManager.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "growth/run/ServerRuns.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"

using engine::Color;
using engine::Vector3;
using Growth::GrowthController;
using Message = std::shared_ptr<Common::Message>;
using State = IGameState::State;

DESCRIBE(GrowthChooseItemView, PreparationView)

namespace {

constexpr size_t Columns = 5, SlotCount = 10;
constexpr int IconDepth = 100, TickDepth = 200;
constexpr Color Grey{0.5f, 0.5f, 0.5f};

}  // namespace

void GrowthChooseItemView::Init() {
  _Build("C24");
  _AddStartButton(_transitionGo, "UI_C22_05");
  _layout["C24_SELECT"]->uiSprite->SetDepth(TickDepth);
  // One tick for each item that may be chosen: the layer itself and a copy of it.
  _tickSprite = {_layout.Layer("C24_SELECT"), _layout.Layer("C24_SELECT")->Copy(_transitionGo)};

  const auto pattern = _layout["C24_BTN_EMPTY"]->uiButton;
  // Slots without an item are disabled in Reset, and should look no different for it.
  pattern->SetColor(engine::Button::State::Disabled, Color::White);
  pattern->fadeSeconds = 0;
  CV::ShortcutExtensions::SetOnClickSFX(pattern->Object(), SfxId::None);
  const Vector3 first = _layout.Place("C24_REF_ICON");
  // The distance between two rows serves for the columns as well. Slot 7 is in column 2, row 1, so
  // it stands two pitches to the right of the first and one below.
  const float pitch = first.y - _layout.Place("C24_REF_ICON_B").y;
  for (size_t i = 0; i < SlotCount; ++i) {
    const Thing& slot = _slots.emplace_back(pattern->Object()->Copy(_transitionGo));
    const size_t column = i % Columns, row = i / Columns;
    slot->SetName("BTN_Item" + std::to_string(i));
    slot->SetLocalPosition(first + Vector3{float(column), -float(row), 0} * pitch);
  }
  // The pattern was only there to be copied, and must outlive the loop.
  engine::Destroy(pattern->Object());
}

void GrowthChooseItemView::Reset(const CV::ViewOptions&) {
  _news.Begin();
  // Gives back what an earlier visit may still hold, before new icons are borrowed.
  Cleanup();
  const auto& infos = Growth::GrowthInfoController::GetInstance()->GetAllItems();
  for (size_t i = 0; i < SlotCount; ++i) {
    _slots[i]->GetComponent<engine::Button>()->SetEnabled(i < infos.size());
    if (i >= infos.size()) continue;
    const auto icon = RewardIconManager::GetInstance()->Get();
    icon->Object()->SetParent(_transitionGo, engine::SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(_slots[i]->LocalPosition());
    icon->SetScale(1);
    icon->SetDepth(IconDepth);
    // An item has the same index here as its slot in _slots. OnClickButton relies on that.
    _items.push_back({.info = infos[i], .icon = icon});
  }
  for (const char* label : {"C24_TXT_NAME", "C24_TXT_DESCRIPTION"}) _layout.Label(label)->SetText("");
  _ShowAmounts();
}

void GrowthChooseItemView::OnLateUpdate() {
  if (_news.Take()) _ShowAmounts();
}

void GrowthChooseItemView::OnLeave() {
  _news.End();
}

void GrowthChooseItemView::Cleanup() {
  // The list is emptied first, so a second call finds nothing to return twice. The icons are
  // shared with other screens through their manager, so the grey of this one is taken off them.
  for (const Item& item : std::exchange(_items, {})) {
    if (item.icon) item.icon->SetColor(Color::White);
    RewardIconManager::GetInstance()->Return(item.icon);
  }
}

// ---- The items

void GrowthChooseItemView::_ShowAmounts() {
  for (Item& item : _items) {
    const int32_t id = item.info->itemId;
    // One that a run has cost which was given up comes back with the next entry.
    const auto amount = LocalPlayer::Profile().inventory.GetGrowthItemCount(id) +
                        static_cast<int32_t>(std::ranges::count(Growth::ServerRuns::Known().items, id));
    item.icon->ShowFakeIcon(AssetManager::Icon::GetIconIdAsString(Game::ContentType::GrowthItem, id), amount,
                            true);
    item.icon->ShowEffect(amount > 0);
    item.isOwned = amount > 0;
    item.isChosen = item.isChosen && item.isOwned;
  }
  _ShowChoice();
}

size_t GrowthChooseItemView::_ChosenCount() const {
  return static_cast<size_t>(std::ranges::count_if(_items, &Item::isChosen));
}

// A second touch takes the choice back. With two chosen already, a third item stays unchosen and
// plays the other sound, but its name and description are shown all the same.
void GrowthChooseItemView::_SelectItem(Item& item) {
  if (!item.isOwned) return;
  _layout.Label("C24_TXT_NAME")->SetText(item.info->name());
  _layout.Label("C24_TXT_DESCRIPTION")->SetText(item.info->description());
  item.isChosen = !item.isChosen && _ChosenCount() < MAX_ITEM;
  SoundManager::GetInstance()->PlaySoundEffect(item.isChosen ? SfxId::SE_0000 : SfxId::SE_0001);
  _ShowChoice();
}

// Until the choice is full, every owned item is bright. Once it is full, only the chosen ones are,
// which shows that no other can be added.
void GrowthChooseItemView::_ShowChoice() {
  const Vector3 corner = _layout.Place("C24_SELECT") - _layout.Place("C24_REF_ICON");
  const bool isFull = _ChosenCount() == MAX_ITEM;
  for (const Thing& tick : _tickSprite) tick->SetActive(false);
  for (size_t ticks = 0; const Item& item : _items) {
    item.icon->SetColor((isFull ? item.isChosen : item.isOwned) ? Color::White : Grey);
    if (!item.isChosen) continue;
    // This index stays within the array because _SelectItem lets no more than MAX_ITEM be chosen.
    _tickSprite[ticks]->SetActive(true);
    _tickSprite[ticks++]->SetLocalPosition(item.icon->Object()->LocalPosition() + corner);
  }
}

// ---- The start

void GrowthChooseItemView::OnClickButton(Thing button) {
  // A button that is no slot gives _slots.size(), which is never below _items.size(), so it
  // selects nothing.
  const auto slot = static_cast<size_t>(std::ranges::find(_slots, button) - _slots.begin());
  if (slot < _items.size()) _SelectItem(_items[slot]);
  if (button->Name() == "BTN_MainStart") _Start();
}

bool GrowthChooseItemView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->SwitchView("GrowthTeamView", viewOptions());
  return true;
}

// "HeroName" and "Gender" must be among the options by now; GrowthNameingView adds them. The
// gender becomes the id of one of two figures.
void GrowthChooseItemView::GetHeroSetting(std::string* heroName, int32_t* monsterId,
                                          std::vector<int32_t>* itemIdList) const {
  *heroName = viewOptions().Get<std::string>("HeroName");
  *monsterId =
      viewOptions().Get<Game::Gender>("Gender") == Game::Gender::Male ? HeroFigure::Boy : HeroFigure::Girl;
  itemIdList->clear();
  for (const Item& item : _items)
    if (item.isChosen) itemIdList->push_back(item.info->itemId);
}

// A refusal is filled in only if the run can't start. A lack of tickets leads to the purchase,
// anything else to an error dialog, and the message is given back afterwards.
void GrowthChooseItemView::_Start() {
  Message refusal;
  if (GrowthController::GetInstance()->CanStartGrowtHero(&refusal, _StoryId())) return _EnterGameFlow();
  if (refusal->code == Game::Client::ErrorCode::LACK_TICKET)
    GameControl::GetInstance()->DoNotEnoughTicketAndPurchaseFlow();
  else
    DialogController::Show("LABEL_TITLE_ERR", refusal->message);
  Common::Message::Return(std::move(refusal));
}

void GrowthChooseItemView::_EnterGameFlow() {
  std::string name;
  int32_t monsterId = 0;
  std::vector<int32_t> items;
  GetHeroSetting(&name, &monsterId, &items);
  // Without a current team, an empty one is sent.
  const auto team = LocalPlayer::Profile().currentTutorTeam();
  GrowthController::GetInstance()->StartGrowthHero(
      _StoryId(), team ? *team : UserTutorTeam(), name, monsterId, items, true,
      [] { CV::GameStateController::GetInstance()->RunState(State::GrowthState); },
      [](const Message& refusal) {
        DialogController::APIError::ErrorDialog(
            refusal, engine::Action<>(
                         [] { CV::GameStateController::GetInstance()->RunState(State::MyPageMainState); }));
      });
}
