/*
 * A page for one card, part of which lives outside the page's own objects: the mask, the filmed
 * figure and the camera. What happens to the page therefore has to be passed on to them, by
 * OnEnabled and OnDisabled for showing and by Exit for freeing. One of the two setters must run
 * before the player can touch the page, since the listeners use _card without testing it.
 */
#pragma once

#include "engine/canvas/CanvasField.h"
#include "engine/canvas/CanvasToggle.h"
#include "frontend2/cards/CardCanvasView.h"
#include "ui/icon/CardFigure.h"

class Hero;
class Tutor;
struct CatcherData;

// All about one card: its figure, values and skills, the player's marks on it, and the ways to raise it.
// Whoever opens it calls `TutorSeting` or `HeroSeting` at once; with `isFliend` it only shows.
class CharactorView : public CardCanvasView {
 public:
  static const engine::ClassInfo& Class();

  void TutorSeting(std::shared_ptr<Tutor> tutor, bool isFliend);
  void HeroSeting(std::shared_ptr<Hero> hero, bool isFliend);
  void PopOut();
  static std::string GetName(const CatcherData& catcher);

  void Init() override;
  void Exit() override;
  void OnEnabled() override { _ShowWhatLiesOutside(true); }
  void OnDisabled() override { _ShowWhatLiesOutside(false); }  // another page is shown in its place

 private:
  using Thing = engine::Ref<engine::SceneObject>;
  using Button = engine::Ref<engine::CanvasButton>;
  using Toggle = engine::Ref<engine::CanvasToggle>;
  using Text = engine::Ref<engine::CanvasText>;

  void _OnBack() override { PopOut(); }
  void _ShowWhatLiesOutside(bool isShown) const {
    // Each is tested, because the page can be enabled or disabled while one of them isn't there:
    // the mask, for one, is made only in Init.
    for (const Thing& thing : {m_WIDAMask, _figure.Object()})
      if (thing) thing->SetActive(isShown);
  }
  void _Show(std::shared_ptr<Card> card, int32_t catcherId, int32_t rarity, bool isFliend);
  void _ShowSkills();
  void _FilmFigure();
  void _ShowAsLook();
  void _ShowChoices();
  void _SaveChoice(bool asHelper);
  void _OnLock(engine::Action<bool> change);
  void _Leads(const Button& button, engine::Action<> open);
  engine::Routine _Speak();

  Button BackButton, RawImageButton, B_Strange, B_Limit, B_Speciall, B_Sell;
  Toggle StarToggle, LockToggle, SoundToggle, B_Like, B_Help, Toggle_Status, Toggle_Skill, Toggle_Ability;
  Text CharaType, Status_LV, Status_HP, Status_ATK, Status_SPD, Status_MainText;
  Text Skill_Title, Skill_Text, Skill_Cool_Text, Skill_Effect_Text;
  Thing Object_Status, Object_Skill, Object_Ability, _abilityRows;
  std::vector<Thing> Rarity_IMG, Attribute_IMG;
  engine::Ref<engine::CanvasField> CharaName;
  engine::Ref<engine::CanvasPicture> RawImage;

  std::shared_ptr<Card> _card;
  CardFigure _figure;
  Thing m_Camera, m_WIDAMask;
  // _isClosing is never set back, so a page that has begun to close can't be used again.
  // _hasNewLock is cleared by Exit, and _isShowingChoices is set only within _ShowChoices.
  bool _isShowingChoices = false, _isClosing = false, _hasNewLock = false;
};
