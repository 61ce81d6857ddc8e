/*
 * Compares a team member with the card that may replace it, side by side in one dialog.
 * `_ShowMember` fills either half of the layout, and for the new card also marks how each stat
 * differs from the old one's. The borrowed icons are kept until `Cleanup`, and the OK button
 * passes the new card's id to the callback from the options.
 */
#include "screens/inventory/teams/EditTeamMemberPreview.h"

#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "engine/widgets/Panel.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "screens/inventory/InventoryOptions.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"

using engine::Ref;
using CardPtr = std::shared_ptr<Card>;

DESCRIBE(EditTeamMemberPreview, FolderDialogView)

void EditTeamMemberPreview::valueChange(engine::Label& label, Long from, Long to) {
  label.SetColor(CV::ShortcutExtensions::ToColor(from < to ? "00cc66" : from > to ? "ff0033" : "ff6600"));
  // The arrow is put before the text that is already there, so the number must be set first and
  // marked once. From 100 to 120 the label reads "▲ 120" in green.
  label.SetText((from < to ? "▲ " : from > to ? "▼ " : "") + label.Text());
}

void EditTeamMemberPreview::Init() {
  _layout = ScreenLayout("UI_F06");
  _layout.Drop({"WINDOW", "SORT", "LIST", "BTN", "SELECT"});
  _layout.Build(Object(), {"CONTENT"});
  _layout.Layer("CONTENT")->AddComponent<engine::Panel>();  // so that the dialog lifts the skills' panels too
  _SetContent(_layout.Layer("CONTENT"));
}

void EditTeamMemberPreview::Reset(const CV::ViewOptions& options) {
  CardPtr from = options.Get<CardPtr>("From");
  // Either card may be null. The first half gets nothing to compare with; the second is compared
  // with `from`, and stays unmarked where that is null.
  _ShowMember("CONTENT_FROM_", from, nullptr);
  _ShowMember("CONTENT_TO_", options.Get<CardPtr>("To"), from.get());
}

void EditTeamMemberPreview::_ShowMember(const std::string& folder, const CardPtr& card, const Card* before) {
  for (auto [layer, stat] : {std::pair("HP", &Card::hp), {"ATK", &Card::atk}, {"SPD", &Card::spd}}) {
    Ref<engine::Label> label = _layout.Label(folder + layer);
    // An empty slot shows zeros, and nothing below the stats is filled in for it.
    label->SetText(card ? (*card.*stat)().ToString() : "0");
    if (card && before) valueChange(*label, (before->*stat)(), (*card.*stat)());
  }
  if (!card) return;
  if (auto skills = card->activeSkills(); !skills.empty())
    _layout.Label(folder + "SKILL")->SetText(skills[0]->name());

  Ref<CardIcon> icon = _icons.emplace_back(ScreenParts::BorrowIconOn(*_layout[folder + "ICON"]->uiSprite));
  // The cast is unchecked and relies on a card that is no hero being a tutor.
  card->IsHero() ? icon->SetupHero(std::static_pointer_cast<Hero>(card))
                 : icon->SetupTutor(std::static_pointer_cast<Tutor>(card));
  icon->SetEventBonus(0);
  icon->ShowLevel(false);
  icon->ButtonDisable(false);

  Ref<engine::SceneObject> passives =
      PassiveSkillPrefab::Create(card->passiveSkillIds(), 0.72f, 50, true)->Object();
  // The skills are first placed relative to their plate and then hung on "CONTENT" itself.
  passives->SetParent(_layout.Layer(folder + "PASSIVE_BG"), engine::SceneObject::Keep::Local);
  passives->SetParent(_layout.Layer("CONTENT"));
}

void EditTeamMemberPreview::OnEnter() {
  auto info = DialogInfo::Make();
  info->title = "UI_F06_05";
  info->maxHeight = 650;
  info->AddBottomButton(DialogButton::ButtonType::BottomCancel);
  // The callback holds the card and the action themselves, not the view. Without a new card it
  // passes id 0, the id with which `MixTeamView::_ClearTeam` empties a slot.
  info->AddBottomButton(
      DialogButton::ButtonType::BottomOK,
      [confirm = viewOptions().Get<CardPicked>("CardChangeMember"),
       card = viewOptions().Get<CardPtr>("To")](const std::string&) { confirm(card ? card->id() : 0); });
  _ShowInDialog(info);
}

void EditTeamMemberPreview::Cleanup() {
  // The list is emptied along with the return, so no icon is given back twice.
  for (const Ref<CardIcon>& icon : std::exchange(_icons, {})) CardIconManager::GetInstance()->Return(icon);
}
