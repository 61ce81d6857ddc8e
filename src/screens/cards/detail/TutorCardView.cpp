/*
 * Fills a tutor's page and answers its buttons. OpenCardView has the base class open the view,
 * then runs Setup before handing it to the caller, who therefore gets a filled page. Init builds
 * the layout, Setup writes the values into its named layers, and OnClickButton recognises a button
 * by comparing it with those same layers. Texts for both tabs are written in one go, so switching
 * tabs only shows and hides sections.
 */
#include "screens/cards/detail/TutorCardView.h"

#include <span>

#include "data/cards/Tutor.h"
#include "data/game/MasterData.h"
#include "engine/widgets/TouchArea.h"
#include "screens/cards/CardScreens.h"
#include "server/logic/UserCardLogic.h"

using engine::Ref;

DESCRIBE(TutorCardView, CardPageView)

namespace {

constexpr int GaugeWidth = 465;
constexpr const char *StateTab = "TUTOR_BTN_STATE", *SkillTab = "TUTOR_BTN_ACTIVE";
constexpr const char *TutorBookMark = "RIZAID_NAME_BTN_BOOKMARK", *WholeScreen = "CHARA_IMG_REF";
constexpr const char* StateSections[] = {"RIZAID_STATE_LEVEL", "RIZAID_STATE_ASKILL", "RIZAID_STATE_PSKILL"};
constexpr const char* SkillSection = "RIZAID_STATE_SKILL_DISK";
constexpr std::array element_name = {"WATER", "FIRE", "GRASS", "LIGHT", "DARK"};
constexpr std::array rare_name = {"N", "R", "SR", "UR"};

// `number` counts from 1. Without a name for it, there is no icon.
void ShowIcon(const PsdUIBuilder::Widget& icon, std::span<const char* const> names, int32_t number) {
  // The range is checked before 1 is subtracted, so 0 or a negative number cannot turn into a huge
  // index. Number 3 of `element_name` gives POPUP_HALF_ICON_GRASS.
  bool isKnown = number >= 1 && number <= std::ssize(names);
  icon->Object()->SetActive(isKnown);
  if (isKnown) icon->uiSprite->SetSprite(std::string("POPUP_HALF_ICON_") + names[size_t(number - 1)]);
}

}  // namespace

void TutorCardView::OpenCardView(std::shared_ptr<Tutor> tutor, const CV::ViewOptions& viewOptions,
                                 Opened onComplete, bool callPrepare, bool /*play_effect*/) {
  // The callback holds the tutor by shared pointer, which keeps it alive until the view is there.
  Open("TutorCardView", *tutor, viewOptions, callPrepare, [tutor, onComplete](const Ref<BaseView>& view) {
    view.As<TutorCardView>()->Setup(tutor);
    onComplete(view.As<TutorCardView>());
  });
}

void TutorCardView::PrepareViewResource(const Tutor& tutor, engine::Action<> onComplete) {
  CardFigure::Prepare(tutor, std::move(onComplete));
}

void TutorCardView::Init() {
  _Build("10_ui_00_02",
         {"EFFECT_NODE", "LIMIT_BREAK", "RIZAID_NAME", "RIZAID_STATE", StateSections[0], StateSections[1],
          StateSections[2], SkillSection, "RIZAID_INFO"},
         {StateTab, SkillTab, "RIZAID_NAME", "RIZAID_STATE", "RIZAID_INFO"});
  // Makes the whole screen clickable. OnClickButton passes such a click to OnClickAllScreen, which
  // does nothing unless a subclass overrides it.
  _layout.Layer(WholeScreen)->AddComponent<engine::TouchArea>();
  _layout.Layer(WholeScreen)->AddComponent<engine::Button>();
  _EnlargeTouchArea(TutorBookMark);
}

void TutorCardView::Setup(std::shared_ptr<Tutor> tutor) {
  // Comes first because _ShowBadges and _ShowSkills read `_tutor`.
  _tutor = std::move(tutor);
  _Write("RIZAID_NAME_TXT", _tutor->name());
  _Write("RIZAID_INFO_CHARA_HP_STATUS_TXT", _tutor->hp().ToString());
  _Write("RIZAID_INFO_CHARA_ATK_STATUS_TXT", _tutor->atk().ToString());
  _Write("RIZAID_INFO_CHARA_SPEED_STATUS_TXT", _tutor->spd().ToString());
  _Write("RIZAID_STATE_LEVEL_CHARA_LV_NUM_TXT_00", std::to_string(_tutor->level()));
  _Write("RIZAID_STATE_LEVEL_CHARA_LVUP_STATUS_TXT", std::to_string(_tutor->reqexp()));
  _ShowGauge("RIZAID_STATE_LEVEL_CHARA_STATUS_BAR01", _tutor->exp(), _tutor->reqexp());
  _ShowBadges();
  _ShowSkills();
  _ShowCard(*_tutor);
}

void TutorCardView::_ShowBadges() {
  ShowIcon(_layout["RIZAID_INFO_ATTRIBUTE_ICON"], element_name, int32_t(_tutor->mainElement()));
  // Rarities are spaced by tens: 10 becomes 1 and shows N, 40 becomes 4 and shows UR. A value
  // below 10 becomes 0 and hides the icon.
  ShowIcon(_layout["RIZAID_INFO_RARITY_ICON"], rare_name, int32_t(_tutor->rare()) / 10);
  // A helper's tutor cannot be bookmarked from here, as its button is hidden.
  _layout.Layer(TutorBookMark)->SetActive(!_tutor->isHelper());
  _isBookMark = _tutor->IsProtected();
  _MarkTab(TutorBookMark, _isBookMark);
}

// Both skills share one level and one experience.
void TutorCardView::_ShowSkills() {
  // There may be no row for this tutor, in which case the gauges get a requirement of 0. With 30
  // experience and a row asking for 100, the text says 70 and the bar is 139 wide.
  const TutorSkillExpSettings* row = MasterData::Instance()->GetTutorSkillExpData(*_tutor);
  int32_t exp = _tutor->SkillExp();
  std::string level = std::to_string(_tutor->SkillLevel()),
              missing = std::to_string(row ? row->exp - exp : exp);
  _Write("RIZAID_STATE_ASKILL_CHARA_SKL_LV_NUM_TXT", level);
  _Write("RIZAID_STATE_PSKILL_CHARA_SKL_LV_NUM_TXT_02", level);
  _Write("RIZAID_STATE_ASKILL_ACTIVESKL_STATUS_TXT", missing);
  _Write("RIZAID_STATE_PSKILL_CHARA_PASSIVESKL_STATUS_TXT", missing);
  _ShowGauge("RIZAID_STATE_ASKILL_CHARA_STATUS_BAR01_REF", exp, row ? row->exp : 0);
  _ShowGauge("RIZAID_STATE_PSKILL_CHARA_STATUS_BAR04_REF", exp, row ? row->exp : 0);

  auto active = CardScreens::FirstActiveSkill(*_tutor), passive = CardScreens::FirstPassiveSkill(*_tutor);
  _Write("RIZAID_STATE_ASKILL_RESID_SKILL_TXT_00", active.name);
  _Write("RIZAID_STATE_SKILL_DISK_ASKILL_DISC_RESID_SKILL_TXT_DISC", active.name);
  _Write("RIZAID_STATE_SKILL_DISK_ASKILL_DISC_CHARA_SKL_LVUP_TXT_DISC", active.details);
  _Write("RIZAID_STATE_PSKILL_RESID_PASSIVE_SKILL_TXT_00", passive.name);
  _Write("RIZAID_STATE_SKILL_DISK_PSKILL_DISC_RESID_PASSIVE_SKILL_TXT_DISC", passive.name);
  _Write("RIZAID_STATE_SKILL_DISK_PSKILL_DISC_CHARA_SKL_DISEC", passive.details);
}

void TutorCardView::_ShowGauge(const char* gauge, int32_t exp, int32_t required) {
  // The order of the tests matters. No experience gives an empty bar even if nothing is required,
  // and reaching the requirement gives a full one, so the division is reached only with `required`
  // above zero. 50 of 200 gives 23250 / 200, cut to 116. The product is 64 bits wide because an
  // `exp` above about 4.6 million would overflow 32.
  int64_t width = exp <= 0 ? 0 : exp >= required ? GaugeWidth : int64_t{exp} * GaugeWidth / required;
  Ref<engine::SpriteWidget> bar = _layout[gauge]->uiSprite;
  // With the pivot at the left, the bar keeps its left end and grows to the right.
  bar->SetPivot(engine::Pivot::Left);
  bar->SetWidth(static_cast<int>(width));
  // A bar of no width is switched off, which also happens when a little experience rounds down to
  // 0, such as 1 of 1000.
  bar->SetEnabled(width > 0);
}

void TutorCardView::_ChangePanel(Page page) {
  for (const char* section : StateSections) _layout.Layer(section)->SetActive(page == Page::STATE);
  _layout.Layer(SkillSection)->SetActive(page == Page::SKILL);
  _MarkTab(StateTab, page == Page::STATE);
  _MarkTab(SkillTab, page == Page::SKILL);
}

void TutorCardView::OnClickButton(Ref<engine::SceneObject> button) {
  if (button == _layout.Layer(StateTab)) _ChangePanel(Page::STATE);
  if (button == _layout.Layer(SkillTab)) _ChangePanel(Page::SKILL);
  if (button == _layout.Layer(WholeScreen)) OnClickAllScreen();
  // With a grey figure the tabs and the whole-screen click still work, but the bookmark and the
  // attack do not.
  if (_figure.IsGrey()) return;
  if (button == _layout.Layer(TutorBookMark) && enable_favbtn) _BookMark();
  if (button == _layout.Layer("CHAR_BASE")) _figure.PlayAttack();
}

void TutorCardView::_BookMark() {
  _isBookMark = !_isBookMark;
  // The tab changes at once, without waiting for an outcome of SetFavouriteTutor.
  _MarkTab(TutorBookMark, _isBookMark);
  UserCardLogic::GetInstance()->SetFavouriteTutor(_tutor.get(), _isBookMark);
}
