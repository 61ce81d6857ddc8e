/*
 * Gathers what several card screens share: the hall backdrop, a timed fade, the doors to the
 * inventory lists, skill texts and the renaming of a hero. The list openers differ mainly in the
 * options they hand to SwitchView, and they pass the hub as "BackView". Nothing is kept here
 * between calls; a rename changes the LocalPlayer's data once the server has agreed.
 */
#include "screens/cards/CardScreens.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/cards/CardReplies.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/grids/TutorInventoryView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

namespace CardScreens {
namespace {

constexpr const char* Hub = "TeamMainView";

CV::ViewOptions ListOptions(InventoryLayout layout) {
  return {{"Title", "一覧"}, {"BackView", Hub}, {"InventoryLayout", layout}, {"SelectedCardMax", 0}};
}

// Cards without a skill carry the id 0.
template <class Skills>
SkillTexts TextsOfFirst(const Skills& skills) {
  // The tests run in this order so that the first skill is read only if it exists: no skills, a
  // null first entry and id 0 all give empty texts. Later skills aren't looked at.
  if (skills.empty() || !skills[0] || skills[0]->skillId == 0) return {};
  return {skills[0]->name(), skills[0]->details()};
}

}  // namespace

engine::Ref<engine::SpriteWidget> AddHall(engine::Ref<engine::SceneObject> parent) {
  auto hall =
      WIDAFactory::CreateSprite(UIAtlasCache::LoadAtlas("CardHall"), "HALL", SymbolicConstant::WidaCamWidth,
                                SymbolicConstant::WidaCamHeight, 0, 0, parent);
  hall->Object()->SetName("HALL");
  return hall;
}

engine::Routine Fade(engine::Ref<engine::SceneObject> screen, float from, float to) {
  // The fade runs by itself, so the wait of the same length makes the routine end together with
  // it.
  CV::TransitionShortcutExtensions::FadePanel(screen, from, to, BaseView::transitionDuration);
  co_await engine::Seconds(BaseView::transitionDuration);
}

void OpenHeroList(InventoryLayout layout) {
  CV::ViewOptions options = ListOptions(layout);
  // The picked ids are ignored: whatever is chosen here, the list just leads back to the hub.
  options.Set("CardChangeMemberGroup",
              CardsPicked([](const CardIds&) { CV::ViewController::GetInstance()->SwitchView(Hub); }));
  options.Set("SelectingList", CardIds());
  CV::ViewController::GetInstance()->SwitchView("HeroInventoryView", options);
}

void OpenTutorList() {
  CV::ViewController::GetInstance()->SwitchView("SimpleTutorInventoryView",
                                                ListOptions(InventoryLayout::AllView));
}

void OpenTutorSale() {
  CV::ViewController::GetInstance()->SwitchView(
      "TutorInventoryView", {{"Title", Common::Locale::Get("UI_F09_11")},
                             {"BackView", Hub},
                             {"TutorInventoryLayout", TutorInventoryView::TutorInventoryLayout::BatchSale}});
}

void PlayChoiceVoice() {
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Inventory_8, VoiceOver::VO_Inventory_10, 0, true);
}

SkillTexts FirstActiveSkill(const Card& card) {
  return TextsOfFirst(card.activeSkills());
}

SkillTexts FirstPassiveSkill(const Card& card) {
  return TextsOfFirst(card.passiveSkills());
}

void Rename(const Card& hero, const std::string& name, engine::Action<> onRenamed) {
  API::HeroNameChange(hero.id(), name,
                      [onRenamed = std::move(onRenamed)](const API::CardNameChangeJson& reply) {
                        // Only `respond` 1 counts as success. Any other reply changes no data and
                        // doesn't run `onRenamed`.
                        if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
                        // User and hero are both updated before `onRenamed`, so the callback
                        // already reads the new data.
                        LocalPlayer::Apply(reply.user);
                        LocalPlayer::Profile().inventory.UpdateHero(reply.heroInventory);
                        onRenamed();
                      });
}

}  // namespace CardScreens
