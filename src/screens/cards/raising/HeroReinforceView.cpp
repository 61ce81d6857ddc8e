/*
 * Lets the player choose how much of the shared experience a hero gets, and previews the level and
 * values that come of it. The steppers, the buttons for most and least and the typed number all go
 * through _SetExp, which keeps use_exp_num within its limits and redraws the preview. OK opens the
 * dialog at the end of this file, which only asks; its callback leads to _ExecReinforce, which
 * sends the request. After a good reply _ShowResult hides this screen's front and opens the effect
 * page with the old and new values.
 */
#include "screens/cards/raising/HeroReinforceView.h"

#include "app/view/ViewController.h"
#include "data/cards/CardReplies.h"
#include "data/game/GameConst.h"
#include "data/game/MasterData.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Panel.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/text/Locale.h"
#include "render2d/screen/UIColorLayer.h"
#include "screens/cards/CardScreens.h"
#include "screens/cards/effects/HeroReinforceEffView.h"
#include "screens/cards/raising/Commit.h"
#include "server/logic/LocalPlayer.h"
#include "ui/PsdUITools.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/dialog/DialogOrder.h"

using engine::Ref;
using engine::SceneObject;
using Motion = CV::TransitionShortcutExtensions;

DESCRIBE(HeroReinforceView, BaseView)
DESCRIBE(HeroReinforceDialogView, BaseView)

namespace {

constexpr float RepeatSeconds = 0.1f, PopSeconds = 0.3f;

// A negative balance counts as zero. _SetExp needs that, because its upper limit must not fall
// below 0.
int32_t Pool() {
  return std::max(LocalPlayer::Profile().HeroExp, 0);
}

// What a hero can still use until its last level.
int64_t RoomOf(const Hero& hero) {
  const auto* levels = MasterData::Instance()->GetHeroExpSettings(hero);
  // The table's last entry is taken for the highest level. A hero at that level, or one without a
  // table, can use nothing.
  if (!levels || hero.level() >= levels->back().level) return 0;
  // The rest of the current level comes first, then the full need of each level between it and the
  // last. At level 3 of 6 with 40 missing, and needs of 200 and 300 for levels 4 and 5, that makes
  // 540. The last level's own entry is left out, as nothing follows it.
  int64_t room = std::max(hero.reqexp(), 0);
  for (const HeroExpSettings& entry : *levels)
    if (entry.level > hero.level() && entry.level < levels->back().level) room += std::max(entry.exp, 0);
  return room;
}

}  // namespace

void HeroReinforceView::OpenView(std::shared_ptr<Hero> hero, const CV::ViewOptions& viewOptions) {
  auto views = CV::ViewController::GetInstance();
  auto view = views->CreateView("HeroReinforceView", viewOptions).As<HeroReinforceView>();
  if (!view) return;
  views->PushView(view);
  view->_Show(std::move(hero));
  CardScreens::PlayChoiceVoice();
}

void HeroReinforceView::Init() {
  ScreenParts::UseMenuFrame(*this);
  CardScreens::AddHall(Object());
  _frontPanel = ScreenParts::AddGroup("FrontPanel", Object());
  _layout = ScreenLayout("12_00_homu_reinforce");
  _layout.Build(_frontPanel);
  _layout.Label("HOMENCLUZ_NAME_TXT")->SetMarks(false);

  // The yellow button serves as the input field: a tap on it starts typing, and the number appears
  // in the label beside it.
  exp_input = _layout.Layer("BTN_SMALLYELLOW")->AddComponent<engine::InputField>();
  exp_input->label = _layout.Label("SKILLED_USE_TXT_NUMBER");
  exp_input->SetPlaceholder("0");  // a real one would stay among the typed digits
  exp_input->keyboard = engine::Typing::Numbers;
  exp_input->SetAccepts(engine::TextEntry::Accepts::Integer);
  exp_input->onChange.Add({this, &HeroReinforceView::OnChangeExptxt});
  for (const char* stepper : {"BTNR_PLUS", "BTNR_MINUS"}) {
    auto held = _layout.Layer(stepper)->AddComponent<UIEventTriggerExtra>();
    // While a stepper is held, it changes the amount by one more every tenth of a second.
    held->press_continue_time = RepeatSeconds;
    held->onPressKeep.Add({this, &HeroReinforceView::OnClickButton});
  }
}

void HeroReinforceView::_Show(std::shared_ptr<Hero> hero) {
  select_hero = std::move(hero);
  _frontPanel->SetActive(true);
  _layout.Label("HOMENCLUZ_NAME_TXT")->SetText(select_hero->name());
  _layout.Label("SKILLED_HAVE_TXT_NUMBER")->SetText(CV::ShortcutExtensions::ToThousandsSeparators(Pool()));
  HeroValues(_layout, *select_hero).Write(HeroValues::Before, HeroValues::TextsOf(*select_hero));
  // No more digits than the pool itself has: with 1500 in it, four can be typed.
  exp_input->SetLimit(static_cast<int>(std::to_string(Pool()).size()));
  // Stepping back by the whole amount sets the choice to 0. The same call fills the column of
  // values after and disables OK.
  _SetExp(-use_exp_num);
  _figure.Show(*select_hero, {.parent = _frontPanel, .sortingOrder = 0, .shift = {-90, 0, 0}});
}

void HeroReinforceView::Cleanup() {
  _figure.GiveBack();
  // Also a sign for what comes late: _SetExp and _ShowResult do nothing without a hero.
  select_hero = nullptr;
}

// It stays beneath the footer and the dialogs.
void HeroReinforceView::OnLateUpdate() {
  _figure.KeepInFrontOf(*_layout["BG"]->uiSprite);
}

engine::Routine HeroReinforceView::OnTransitionIn() {
  return CardScreens::Fade(Object(), 0, 1);
}

engine::Routine HeroReinforceView::OnTransitionOut() {
  _figure.FadeOut();
  return CardScreens::Fade(Object(), 1, 0);
}

bool HeroReinforceView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}

void HeroReinforceView::OnClickButton(Ref<SceneObject> button) {
  auto is = [&](const char* layer) { return button == _layout.Layer(layer); };
  if (is("BTNR_PLUS")) _SetExp(1);
  if (is("BTNR_MINUS")) _SetExp(-1);
  // Deliberately too large a step; _SetExp cuts it down to what is allowed, just as the opposite
  // one ends at 0.
  if (is("BTN_MAXIMUM")) _SetExp(Pool());
  if (is("BTN_MINIMUM")) _SetExp(-Pool());
  if (is("BTN_OK02")) _OnDecide();
  if (is("BTN_CANCEL02")) OnBackButtonEvent();
}

// The amount stays within the pool, and within what the hero can still use.
void HeroReinforceView::_SetExp(int64_t step) {
  if (!select_hero) return;
  auto masters = MasterData::Instance();
  // The sum is made in 64 bits, so large steps and typed numbers cannot overflow before they are
  // clamped. With 1000 in the pool, room for 540 and 500 chosen, the maximum asks for 1500 and
  // gets 540.
  auto result =
      masters->CalcUseExpHero(static_cast<int32_t>(std::clamp<int64_t>(
                                  use_exp_num + step, 0, std::min<int64_t>(Pool(), RoomOf(*select_hero)))),
                              *select_hero);
  // The amount is taken from the result and not from the request, so that field, preview and the
  // later request agree.
  use_exp_num = result.use_exp;
  auto grown = masters->CalcHeroParameta(*select_hero, result.level);

  HeroValues values(_layout, *select_hero);
  values.Write(HeroValues::After, HeroValues::TextsOf(result.level, grown.hp, grown.atk, grown.spd));
  // The result's exp is what the level still lacks. If it needs 500 and lacks 120, the display
  // gets 380 of 500.
  values.ShowExp(result.level, values.NeedOf(result.level) - result.exp, values.NeedOf(result.level));
  // For zero the field is left empty, so the placeholder shows and the next digit begins a new
  // number.
  exp_input->SetValue(use_exp_num == 0 ? "" : std::to_string(use_exp_num));
  // Without any experience chosen there is nothing to send, so the dialog cannot be reached.
  _layout["BTN_OK02"]->uiButton->SetEnabled(use_exp_num != 0);
}

void HeroReinforceView::OnChangeExptxt(const std::string& text) {
  // A typed total becomes a step from the present amount, so that it passes the same limits: 450
  // typed over 300 is a step of 150. An empty field means 0, and text that is no number changes
  // nothing.
  if (auto typed = text.empty() ? 0 : ReadNumber<int64_t>(text)) _SetExp(*typed - use_exp_num);
}

void HeroReinforceView::_OnDecide() {
  CV::ViewController::GetInstance()->PushView(
      "HeroReinforceDialogView", {{"now_exp_num", Pool()},
                                  {"after_exp_num", Pool() - use_exp_num},
                                  {"CallBack", engine::Action<>(this, &HeroReinforceView::_ExecReinforce)}});
}

void HeroReinforceView::_ExecReinforce() {
  // The old values are copied before the request goes out, because the inventory has already taken
  // over the reply when the callback runs.
  Commit(*this,
         [this](OnRaised onReply) {
           return API::GrowthHero(select_hero->id(), use_exp_num, std::move(onReply));
         },
         {this, [this, before = HeroValues::TextsOf(*select_hero)](const API::GrowthCardJson& reply) {
            _ShowResult(before, reply.data.growthHero);
          }});
}

void HeroReinforceView::_ShowResult(const HeroValues::Texts& was, const API::GrowtCard& after) {
  if (!select_hero) return;  // it has left meanwhile
  int32_t need = HeroValues(_layout, *select_hero).NeedOf(after.level);
  HeroValues::Texts is = HeroValues::TextsOf(after.level, after.hp, after.atk, after.spd);
  // This view stays open beneath the effect page, which shows a figure of its own, so its own
  // figure and front are put away. _Show would bring both back.
  _figure.GiveBack();
  _frontPanel->SetActive(false);
  // The reply's one level also stands for the skill and the ability. "now_exp" and "after_exp" are
  // the progress within the new level and its full need, not amounts from before and after.
  HeroReinforceEffView::OpenCardView(select_hero,
                                     {{"now_level", was.level},
                                      {"now_skill_level", was.skillLevel},
                                      {"now_ability_level", was.abilityLevel},
                                      {"now_hp", was.hp},
                                      {"now_atk", was.atk},
                                      {"now_speed", was.speed},
                                      {"now_exp", need - after.reqExp},
                                      {"after_level", after.level},
                                      {"after_skill_level", after.level},
                                      {"after_ability_level", after.level},
                                      {"after_hp", is.hp},
                                      {"after_atk", is.atk},
                                      {"after_speed", is.speed},
                                      {"after_exp", need},
                                      {"rate_type", after.rateType}},
                                     {}, true);
}

// ---- The question

void HeroReinforceDialogView::OnLoad() {
  // The raising screen stays visible around the popup.
  isOpaqueFullscreen = false;
  explicitRenderQueue = ConstValue::LoadingSortORder;
}

void HeroReinforceDialogView::Init() {
  _popup = PsdUITools::CreateUIGameObject("POPUP");
  // The popup is a separate object, because the transitions move it alone. The shade hangs on the
  // view itself and stays still.
  _popup->SetParent(Object(), SceneObject::Keep::Local);
  _popup->AddComponent<engine::Panel>()->SetSortingOrder(ConstValue::loginBonuesSortORder);
  _layout = ScreenLayout("12_01_homu_reinforce");
  _layout.Build(_popup);
  for (auto state : {engine::Button::State::Hover, engine::Button::State::Pressed})
    _layout["BTN_CLOSES"]->uiButton->SetSprite(state, "BTN_CLOSES_A");

  Ref<UIColorLayer> shade = UIColorLayer::Create();
  shade->Object()->SetParent(Object(), SceneObject::Keep::Local);
  shade->panelInFrontOfMe = Object()->GetComponent<engine::Panel>();
}

void HeroReinforceDialogView::Reset(const CV::ViewOptions& options) {
  DialogOrder::OpenedOnWidgets(Object());  // over the header, too
  const auto held = options.Get<int32_t>("now_exp_num"), left = options.Get<int32_t>("after_exp_num");
  // The amount to be spent is the difference: 1000 held and 700 left ask about 300.
  _layout.Label("NOTE_HOMENCRUZ_TXT")
      ->SetText(Common::Locale::Get("REINFORCE_DIALOG_CONFIRM", "@NUM", held - left));
  _layout.Label("SKILLED_HAVE_TXT_NUMBER")->SetText(std::to_string(held));
  _layout.Label("SKILLED_USE_TXT_NUMBER")->SetText(std::to_string(left));
  _callback = options.Get<engine::Action<>>("CallBack");
}

engine::Routine HeroReinforceDialogView::OnTransitionIn() {
  Motion::PopupStyleTransitionIn(_popup, PopSeconds, true);
  // The popup's motion runs by itself; waiting equally long keeps the transition from ending
  // before it.
  co_await engine::Seconds(PopSeconds);
}

engine::Routine HeroReinforceDialogView::OnTransitionOut() {
  Motion::PopupStyleTransitionOut(_popup, PopSeconds, true);
  co_await engine::Seconds(PopSeconds);
}

bool HeroReinforceDialogView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}

void HeroReinforceDialogView::OnClickButton(Ref<SceneObject> button) {
  // The callback is taken out before it is called, so further taps while the dialog closes cannot
  // send the request again. Every button then closes the dialog, OK included.
  if (button == _layout.Layer("BTN_OK02")) std::exchange(_callback, {})();
  OnBackButtonEvent();
}
