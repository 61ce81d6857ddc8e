/*
 * Opens the gacha screen and fills it from the machines that the server offers. Open enters the
 * state, checks that it still leads here, marks the footer and only then asks for the machines;
 * the screen is shown once they have come. Init sorts the machines into one list for each tab, and
 * a tab's view makes its banners the first time that tab is opened. The number of a GachaType
 * indexes the buttons, the views and the lists alike, so the three must keep the same order.
 */
#include "frontend2/shop/GachaTopView.h"

#include "app/state/GameStateController.h"
#include "frontend2/KOVAState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/shop/GachaItem.h"
#include "screens/menu/frame/FooterView.h"
#include "server/AskServer.h"

using LuckyDraw::LuckyDrawLogic;
using LuckyDraw::MachineType;
using GachaType = GachaTopView::GachaType;
using State = IGameState::State;

DESCRIBE(GachaTopView, KOVA_BaseVIew, {"buttons", &GachaTopView::_buttons}, {"views", &GachaTopView::_views})
DESCRIBE(GachaContentView, engine::Component, {"item", &GachaContentView::gachaItemPrefab},
         {"content", &GachaContentView::contentTransform})

namespace {

// Each tab shows what its machines cost.
GachaType TabOf(const LuckyDraw::LuckyDrawMachine& machine) {
  // The type outranks the cost: a CoolDown machine goes to the Friend tab even if it costs a
  // ticket.
  if (machine.type == MachineType::CoolDown || machine.type == MachineType::Friend) return GachaType::Friend;
  // A machine without a cost counts as one for diamonds, and so lands in Normal.
  const Game::ContentType cost = machine.cost ? machine.cost->rewardType() : Game::ContentType::Diamond;
  const bool isItem = cost == Game::ContentType::LuckyDrawTicket || cost == Game::ContentType::LuckyDrawCoin;
  return isItem ? GachaType::Ticket : GachaType::Normal;
}

// A new day, for one, leads to a login instead.
bool IsStillWanted() {
  return CV::GameStateController::GetInstance()->IsHeadingFor(State::KOVAState);
}

}  // namespace

void GachaTopView::Open() {
  CV::GameStateController::GetInstance()->RunState(State::KOVAState);
  // RunState may have led elsewhere, and then neither the footer nor the server is touched.
  if (!IsStillWanted()) return;
  if (auto footer = FooterView::Get()) footer->SelectTap(FooterView::Tap::Gacha);
  const engine::Action<> show = [] { KOVAState::Show("GachaTopView"); };
  AskServer([](const engine::Action<>& then) { LuckyDrawLogic::GetInstance()->RequestMachinesToShow(then); },
            show, [] { CV::GameStateController::GetInstance()->RunState(State::ShopMainState); });
}

void GachaTopView::Init() {
  KOVA_BaseVIew::Init();
  for (const auto& machine : LuckyDrawLogic::GetInstance()->GetLuckyDrawMachineList())
    _lists[static_cast<size_t>(TabOf(*machine))].push_back(machine);
  for (size_t tab = 0; tab < _lists.size(); ++tab) {
    // A tab without machines hides its button. TabOf never returns Special, so that button stays
    // hidden.
    _buttons[tab]->Object()->SetActive(!_lists[tab].empty());
    _buttons[tab]->onClick.Add({this, [this, tab] { OnClickTab(static_cast<GachaType>(tab)); }});
  }
  // nowType starts as None, so this first call is not taken for a repeated tap.
  OnClickTab(GachaType::Normal);
}

void GachaTopView::Exit() {
  engine::Destroy(Object());
}

void GachaTopView::OnClickTab(GachaType type) {
  // The exchange stores the new type and yields the old one; a tap on the open tab ends here.
  if (std::exchange(nowType, type) == type) return;
  for (size_t tab = 0; tab < _lists.size(); ++tab) {
    bool isOpen = static_cast<GachaType>(tab) == type;
    _buttons[tab]->SetEnabled(!isOpen);
    _buttons[tab]->Object()->Find("Chosen")->SetActive(isOpen);
    // Every view is closed here, and OpenGacha then turns on the chosen one.
    _views[tab]->Object()->SetActive(false);
  }
  OpenGacha(type);
}

void GachaTopView::OpenGacha(GachaType type) {
  auto tab = static_cast<size_t>(type);
  _views[tab]->Object()->SetActive(true);
  // Coming back to a tab shows the banners made before; without this check they would be added
  // again.
  if (!_views[tab]->IsInit) _views[tab]->Init(type, _lists[tab]);
}

void GachaContentView::Init(GachaType type, const GachaTopView::Machines& machines) {
  for (const auto& machine : machines)
    gachaItemPrefab->Make(contentTransform)->GetComponent<GachaItem>()->Init(type, machine);
  IsInit = true;
}
