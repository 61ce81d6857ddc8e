/*
 * Lets the player feed experience rolls to a tutor and shows the level and stats they would bring.
 * The choice lives in useItemIDAmount: _Choose replaces it, fills the slots with icons and starts
 * the preview, whose reply sets the price and enables the button. Setting a target empties the
 * choice, so unlike a choice of rolls it sends no request by itself. Rolls come from the selection
 * window or, on entering, from the option SELECT_ITEM.
 */
#include "screens/cards/raising/TutorReinforceView.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/TouchEvents.h"
#include "foundation/text/Locale.h"
#include "frontend2/cards/GuidReinforceItemSelect.h"
#include "screens/cards/CardScreens.h"
#include "screens/cards/effects/TutorReinfoceEffView.h"
#include "screens/cards/raising/UIGauge.h"
#include "screens/inventory/items/ItemInventoryView.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/IconRows.h"
#include "ui/icon/RewardIcon.h"

using Common::Locale;
using engine::Ref;

DESCRIBE(TutorReinforceView, TutorRaisingView)

void TutorReinforceView::Init() {
  _Build("tutor_reinfoce",
         {"TUTOR", "TUTOR_EXP", "TUTOR_SKILL", "TUTOR_PARAM", "TUTOR_AFTER_PARAM", "STATE", "TUTOR_ITEM",
          "BTN_GROUP"},
         "TUTOR_COIN_TEXT_USE");
  for (size_t i = 0; i < SlotCount; ++i) {
    // A slot is a plain layer of the layout, so it gets its touch area and click event here.
    // EnableItemCollider later looks up that touch area on each slot and relies on this loop
    // having run.
    Ref<engine::SceneObject> slot = _layout.Layer(_Slot(i));
    slot->AddComponent<engine::TouchArea>();
    slot->AddComponent<engine::TouchEvents>()->onClick.Add(
        engine::Action<>(this, &TutorReinforceView::_OnClickItem));
    CV::ShortcutExtensions::SetOnClickSFX(slot, SfxId::SE_0000);
  }
  Ref<engine::SpriteWidget> bar = _layout["TUTOR_EXP_GAUGE_01"]->uiSprite;
  _ui_gauge = bar->Object()->AddComponent<UIGauge>();
  // The bar's width at this moment is handed over along with it, before any value has been shown.
  _ui_gauge->Init(bar, bar->Width(), _layout.Label("TUTOR_EXP_STRENGTH_EXP_TXT"));
  InitSub();
}

void TutorReinforceView::InitSub() {
  _layout.Layer("TUTOR_SKILL")->SetActive(false);
}

void TutorReinforceView::OnEnterDidFinish() {
  API::ItemCounts given;
  for (const auto& unit : viewOptions().Get<ItemUnits>("SELECT_ITEM"))
    if (unit && unit->IsSelect()) given.emplace_back(unit->unitdata.item->id(), unit->SelectNum());
  // Items without a target are ignored, since the preview needs the tutor's id. Units that are
  // null or not selected were left out above, and an empty list starts no request.
  if (select_hero && !given.empty()) _Choose(std::move(given));
}

void TutorReinforceView::ChangeMember() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  // Switching to the picker leaves this screen, so the callback captures nothing of it. The chosen
  // id travels in the options, where Reset of the newly entered screen finds it.
  auto comeBack = [](uint32_t id) {
    CardScreens::PlayChoiceVoice();
    CV::ViewController::GetInstance()->SwitchView("TutorReinforceView",
                                                  {{"SELECT_BACK", true}, {"SELECT_TUTOR", id}});
  };
  CV::ViewController::GetInstance()->SwitchView(
      "SimpleTutorInventoryView", _PickerOptions("ガイドを選択", "TutorReinforceView", comeBack));
}

// ---- What it shows

void TutorReinforceView::_ShowTarget() {
  useItemIDAmount.clear();
  _ReturnCardIcon();
  EnableItemCollider(select_hero != nullptr);
  // An empty array stands for four empty strings, which blanks the panel; the values after raising
  // stay blank until a preview comes.
  _SetHeroStates("TUTOR_AFTER_PARAM", {});
  if (!select_hero) {
    _SetHeroStates("TUTOR_PARAM", {});
    // Without a tutor the slots are off as well, so no rolls can be picked before there is someone
    // to take them.
    return _ui_gauge->SetValueMax(0);
  }
  _SetHeroStates("TUTOR_PARAM", {std::to_string(select_hero->level()), select_hero->hp().ToString(),
                                 select_hero->atk().ToString(), select_hero->spd().ToString()});
  _ShowExp(select_hero->exp(), select_hero->reqexp());
}

void TutorReinforceView::_ShowPreview(const Reply::Data& preview) {
  const API::GrowtCard& after = preview.growthTutor;
  _SetHeroStates("TUTOR_AFTER_PARAM", {std::to_string(after.level), std::to_string(after.hp),
                                       std::to_string(after.atk), std::to_string(after.spd)});
  _ShowExp(after.exp, after.reqExp);
  // Kept for the question, which warns of lost experience: with a last level of 50, a preview that
  // reaches 50 sets it and one that reaches 49 clears it.
  _reachesLastLevel = after.level >= select_hero->maxLevel();
  _SetPrice(after.useCoin, !useItemIDAmount.empty());
}

void TutorReinforceView::_SetHeroStates(const std::string& panel, const std::array<std::string, 4>& values) {
  // The values must come in the order level, HP, attack, speed, to match the layer endings listed
  // here.
  for (size_t i = 0; const char* name : {"_LEVLE", "_HP", "_ATK", "_SPD"}) _Write(panel + name, values[i++]);
}

void TutorReinforceView::_ShowExp(int32_t exp, int32_t need) {
  _ui_gauge->SetValueMax(need);
  // With 30 of 100 gained, the text gives the remaining 70.
  _ui_gauge->SetGauge(exp, "のこり " + std::to_string(need - exp));
}

void TutorReinforceView::EnableItemCollider(bool isEnabled) {
  for (size_t i = 0; i < SlotCount; ++i) {
    _layout.Layer(_Slot(i))->GetComponent<engine::TouchArea>()->SetEnabled(isEnabled);
    _layout[_Slot(i)]->uiSprite->SetSprite(isEnabled ? "SLOT" : "PLAIN_SLOT");
  }
}

// ---- The rolls

void TutorReinforceView::_OnClickItem() {
  auto views = CV::ViewController::GetInstance();
  // The placeholder goes onto the view stack before the selection window opens over it. The
  // callback pops exactly this view, and then hands the chosen rolls to _Choose.
  Ref<BaseView> placeholder = views->CreateView("KOVAView", viewOptions());
  views->PushView(placeholder);
  auto take = [this, placeholder](const API::ItemCounts& items, const GuidReinforceItemSelect::Contents&) {
    CV::ViewController::GetInstance()->PopView(placeholder);
    _Choose(items);
  };
  CardCanvasView::Open<GuidReinforceItemSelect>()->SetData(select_hero, {this, take});
}

void TutorReinforceView::_Choose(API::ItemCounts items) {
  useItemIDAmount = std::move(items);
  // The icons of the previous choice go back before the slots are filled again, or old and new
  // ones would overlap.
  _ReturnCardIcon();
  for (size_t slot = 0; const auto& roll : _ChosenRolls()) _BorrowItemIcon(_Slot(slot++))->SetReward(roll);
  _Preview();
}

std::vector<std::shared_ptr<Content>> TutorReinforceView::_ChosenRolls() const {
  std::vector<std::shared_ptr<Content>> rolls;
  // Gives one entry per single roll, up to the number of slots. If SlotCount were 5, counts of 3
  // and 4 would give three of the first and two of the second. This limits just the icons: the
  // request sends the full counts.
  for (auto [id, count] : useItemIDAmount)
    for (int32_t i = 0; i < count && rolls.size() < SlotCount; ++i)
      rolls.push_back(std::make_shared<Content>(Game::ContentType::ExpRoll, 1, std::to_string(id)));
  return rolls;
}

API::Request TutorReinforceView::_Send(bool isTest, OnRaised onReply) const {
  return API::GrowthTutor(select_hero->id(), useItemIDAmount, isTest, std::move(onReply));
}

DialogInfo::Ptr TutorReinforceView::_MakeQuestion() const {
  std::string text = Locale::Get("REINEFORCE_DIALOG_NEED_COIN_CONFIRM", "@NUM", need_coin);
  if (_reachesLastLevel) text += "\n" + Locale::Get("REINFORCE_EXP_LOST");
  return DialogInfo::OfMessage("UI_G02_03", text);
}

void TutorReinforceView::_OnDecide() {
  if (!_CheckCoins(RefusalTitle, TooFewCoins)) return;
  // The level is checked after the coins, so a player short of coins gets that message even for a
  // tutor at its maximum.
  if (select_hero->info() && select_hero->IsMaxLevel()) {
    DialogController::Show(RefusalTitle, "レベルが最大になっています");
    return;
  }
  DialogInfo::Ptr question = _MakeQuestion();
  // The icons must be on the question before _Ask wraps its dismissal handler. While a tutorial
  // runs they are darkened.
  for (const auto& icon : IconRows::AddContents(*question, _ChosenRolls(), false))
    if (TutorialController::GetInstance()->IsAnyRunning()) icon->SetColor({0.4f, 0.4f, 0.4f});
  _Ask(question);
}

void TutorReinforceView::_OnRaised() {
  // By now the base has replaced select_hero with the raised tutor and cleared the rolls, so the
  // effect view gets the new values.
  TutorialController::GetInstance()->NextStepTutorReinforce();
  TutorReinfoceEffView::OpenCardView(select_hero, {}, {}, true);
}
