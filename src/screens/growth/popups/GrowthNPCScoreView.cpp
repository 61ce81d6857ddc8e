/*
 * Shows up to six rivals of the current run in a popup, each with a card icon, a score in percent
 * and a marker on a bar, or a full plate without a bar from 100 on. Init builds one animated atlas
 * for each score band and one row, which it copies for the others; Reset then fills the rows from
 * the run's progress. The rows reach the atlases through their view pointer. Card icons are
 * borrowed from CardIconManager on first use, and Cleanup gives them back.
 */
#include "screens/growth/popups/GrowthNPCScoreView.h"

#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/layout/WIDAFactory.h"

using engine::Ref;
using engine::SceneObject;
using Shortcuts = CV::ShortcutExtensions;
using Motion = CV::TransitionShortcutExtensions;
using ScoreUnit = GrowthNPCScoreViewUnit;

DESCRIBE(GrowthNPCScoreView, BaseView)
DESCRIBE(GrowthNPCScoreViewUnit, engine::Component, {"view", &ScoreUnit::view},
         {"nameLBL", &ScoreUnit::nameLBL}, {"gainLBL", &ScoreUnit::gainLBL},
         {"posScoreLBL", &ScoreUnit::posScoreLBL}, {"maxSpr", &ScoreUnit::maxSpr},
         {"posSpr", &ScoreUnit::posSpr}, {"barSpr", &ScoreUnit::barSpr}, {"trackSpr", &ScoreUnit::trackSpr},
         {"bgSpr", &ScoreUnit::bgSpr}, {"posT", &ScoreUnit::posT}, {"iconPos", &ScoreUnit::iconPos})

namespace {

constexpr float GainPopSeconds = 0.3f;
constexpr int32_t FullNPCScore = 100;

// The limits are exclusive: below 30 is the first band, 30 to 69 the second, 70 to 99 the third.
// barEffects uses the same index, so the two must stay equally long.
constexpr struct {
  int32_t below;
  const char *suffix, *outline, *wave;
  float pace;
} Bands[] = {{30, "B", "1c5bb2", "3fa9e3", 4},
             {70, "O", "876610", "ffb111", 8},
             {FullNPCScore, "R", "ba2828", "e33f8f", 12}};

// Of a skill, and of the three values.
constexpr struct {
  const char *plate, *outline;
} GainLooks[] = {{"DIALOG_UNIT_BG_SKILL", "b47d00"},
                 {"DIALOG_UNIT_BG_HP", "004411"},
                 {"DIALOG_UNIT_BG_ATK", "8d0101"},
                 {"DIALOG_UNIT_BG_SPEED", "196669"}};

}  // namespace

// --- A row ---

void ScoreUnit::ShowNPCScore(const GrowthNPC& npc) {
  if (!icon) {
    icon = CardIconManager::GetInstance()->Get();
    icon->Object()->SetParent(Object(), SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(iconPos);
    icon->SetDepth(999);
    icon->ButtonDisable(false);
  }
  icon->SetupFakeTutor(npc.imageId(), 1);
  icon->ShowLevel(false);
  icon->ShowRank(false);
  nameLBL->SetText(npc.nameForGrowth());
  posScoreLBL->SetText(std::to_string(npc.score()) + "%");
  // Cleared first, because a full row returns before _ShowGain, and _ShowGain writes only for a
  // gain it knows; an older text would stay otherwise.
  gainLBL->SetText("");

  const bool isFull = npc.score() >= FullNPCScore;
  maxSpr->Object()->SetActive(isFull);
  for (const Ref<SceneObject>& part : {posT, barSpr->Object(), trackSpr->Object()}) part->SetActive(!isFull);
  if (isFull) return bgSpr->SetSprite("DIALOG_UNIT_BG_MAX");

  // The loop needs no bound check, as scores of 100 and more have returned above. A score of 45
  // passes the 30, stops at the 70 and gives band 1 with a share of 0.45.
  size_t band = 0;
  while (npc.score() >= Bands[band].below) ++band;
  const float share = static_cast<float>(npc.score()) / FullNPCScore;
  // The marker's way is 30 shorter than the bar: at 45% of a bar 330 wide it stands at 135.
  posT->SetLocalPosition({share * (barSpr->LocalRect().width - 30), 0, 0});
  posSpr->SetSprite(std::string("DIALOG_UNIT_POS_") + Bands[band].suffix);
  posScoreLBL->SetEffectColor(Shortcuts::ToColor(Bands[band].outline));
  barSpr->Show(view->barEffects[band], std::string("DIALOG_UNIT_BAR_") + Bands[band].suffix);
  barSpr->SetFillAmount(share);
  _ShowGain(npc);
}

// For SK the second number is the id of a passive skill. For AB the first picks the value and the
// second is the amount, so 2 and 5 give the text of GROWTH_AB_2 with +5 on the ATK plate. Other
// results, and an AB kind outside 1 to 3, leave the text empty on the skill plate.
void ScoreUnit::_ShowGain(const GrowthNPC& npc) {
  using Game::Growth::EventResult;
  size_t look = 0;
  if (const auto info = npc.npcInfo(); info && info->displayResult) {
    const Growth::GrowthResultInfo& gain = *info->displayResult;
    const int32_t kind = gain.Value(0), value = gain.Value(1);
    if (gain.resultType == EventResult::SK)
      if (const auto item = Growth::GrowthInfoController::GetInstance()->GetPassiveSkillItemInfo(value))
        gainLBL->SetText(item->name());
    if (gain.resultType == EventResult::AB && kind > 0 && kind < std::ssize(GainLooks)) {
      gainLBL->SetText(Common::Locale::Get("GROWTH_AB_" + std::to_string(kind)) + " +" +
                       std::to_string(value));
      look = static_cast<size_t>(kind);
    }
  }
  bgSpr->SetSprite(GainLooks[look].plate);
  gainLBL->SetEffectColor(Shortcuts::ToColor(GainLooks[look].outline));
}

void ScoreUnit::ReturnCardIcon() {
  if (!icon) return;
  // Undoes the ButtonDisable of ShowNPCScore before the icon goes back to the manager. The
  // exchange empties the reference, so a second call does nothing and a later ShowNPCScore borrows
  // anew.
  icon->ButtonEnabled();
  CardIconManager::GetInstance()->Return(std::exchange(icon, {}));
}

// --- The popup ---

void GrowthNPCScoreView::Init() {
  isOpaqueFullscreen = false;
  ScreenLayout layout("UI_C26");
  layout.Build(Object(), {"DIALOG", "DIALOG_UNIT", "DIALOG_UNIT_POS"});
  _popup = layout.Layer("DIALOG");
  _popup->AddComponent<engine::Widget>();
  Shortcuts::SetDialogAtlas(layout["DIALOG_BG"]->uiSprite, UIAtlasCache::LoadAtlas("UIDialog"),
                            "SLICEDSPRITESCALEAREA");
  CV::SharedComponents::ShareGameObject(_popup, layout.Rect("DIALOG_REF_OK"), "BTN_OK",
                                        DialogButton::ButtonType::BottomOK, "LABEL_OK", false);
  UIColorLayer::CreateBehind(Object());

  for (size_t i = 0; i < barEffects.size(); ++i) {
    // Each band needs its own clone, since pace and colour sit on the atlas's material and the
    // next band would overwrite them.
    barEffects[i] = Shortcuts::CloneAtlas(layout["DIALOG_UNIT_BAR_R"]->uiSprite->GetAtlas(),
                                          "Custom/Sprite/MovingShaderColor");
    engine::Material& material = *barEffects[i]->material;
    material.SetFloat("_freq", Bands[i].pace);
    material.SetFloat("_wavelength", 500);
    material.SetFloat("_xShift", -150);
    material.SetColor("_color", Shortcuts::ToColor(Bands[i].wave));
  }
  _BuildRows(layout);
}

void GrowthNPCScoreView::_BuildRows(const ScreenLayout& layout) {
  Ref<ScoreUnit> first = layout.Layer("DIALOG_UNIT")->AddComponent<ScoreUnit>();
  first->view = this;
  first->iconPos = layout.Place("DIALOG_UNIT_REF_ICON");
  first->nameLBL = layout.Label("DIALOG_UNIT_TXT_NAME");
  first->gainLBL = layout.Label("DIALOG_UNIT_TXT_GAIN");
  first->bgSpr = layout["DIALOG_UNIT_BG_SKILL"]->uiSprite;
  first->maxSpr = layout["DIALOG_UNIT_MAX"]->uiSprite;
  first->trackSpr = layout["DIALOG_UNIT_TRACK"]->uiSprite;
  first->barSpr = layout["DIALOG_UNIT_BAR_R"]->uiSprite;
  first->barSpr->SetFillDirection(engine::SpriteShape::Direction::Horizontal);
  first->posT = layout.Layer("DIALOG_UNIT_POS");
  first->posSpr = layout["DIALOG_UNIT_POS_R"]->uiSprite;
  first->posScoreLBL = layout.Label("DIALOG_UNIT_POS_TXT_SCORE");

  // The distance between the first two icons is the distance between rows; row i is placed at i
  // steps, so the first stands at zero.
  const engine::Vector3 step = layout.Place("DIALOG_REF_ICON_2") - first->iconPos;
  for (size_t i = 0; i < _npcUnitList.size(); ++i) {
    // The copies are made after the first row's fields are set and before any icon is borrowed, so
    // no two rows share an icon.
    _npcUnitList[i] = i == 0 ? first : first->Object()->Copy(_popup)->GetComponent<ScoreUnit>();
    _npcUnitList[i]->Object()->SetLocalPosition(step * static_cast<float>(i));
  }
}

void GrowthNPCScoreView::Reset(const CV::ViewOptions&) {
  const auto run = Growth::GrowthController::GetInstance()->GetProgress();
  for (size_t i = 0; i < _npcUnitList.size(); ++i) {
    // Rows without a rival are hidden, and rivals after the sixth are not shown.
    _npcUnitList[i]->Object()->SetActive(i < run->npcs.size());
    if (i < run->npcs.size()) _npcUnitList[i]->ShowNPCScore(*run->npcs[i]);
  }
}

engine::Routine GrowthNPCScoreView::OnTransitionIn() {
  co_await Motion::PopupStyleTransitionIn(_popup, GainPopSeconds, false);
}

engine::Routine GrowthNPCScoreView::OnTransitionOut() {
  co_await Motion::PopupStyleTransitionOut(_popup, GainPopSeconds, false);
}

void GrowthNPCScoreView::Cleanup() {
  for (const Ref<ScoreUnit>& unit : _npcUnitList) unit->ReturnCardIcon();
}

void GrowthNPCScoreView::OnClickButton(Ref<SceneObject> button) {
  if (button->Name().starts_with("BTN_OK")) OnBackButtonEvent();
}

bool GrowthNPCScoreView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}
