/*
 * Fills a page with one card and lets the player mark, rename or raise it. TutorSeting and
 * HeroSeting set up what differs between the two kinds and leave the rest to _Show, which fills
 * the texts, has the figure filmed and wires the favourite and helper toggles. Buttons that lead
 * to other screens go through _Leads. Leaving goes through PopOut, which fades the page and then
 * calls Exit, where a changed lock is saved and the figure, camera and mask are freed.
 */
#include "frontend2/cards/CharactorView.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/game/MasterData.h"
#include "data/game/ServerConfig.h"
#include "data/player/PortfolioReplies.h"
#include "engine/canvas/CanvasGroup.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/parts/TextContents.h"
#include "render2d/screen/WidaCamControl.h"
#include "screens/cards/CardScreens.h"
#include "screens/cards/raising/HeroReinforceView.h"
#include "screens/inventory/teams/TeamEditing.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using Game::FavouriteIcon;

DESCRIBE(CharactorView, CardCanvasView, {"BackButton", &CharactorView::BackButton},
         {"RawImageButton", &CharactorView::RawImageButton}, {"B_Strange", &CharactorView::B_Strange},
         {"B_Limit", &CharactorView::B_Limit}, {"B_Speciall", &CharactorView::B_Speciall},
         {"B_Sell", &CharactorView::B_Sell}, {"StarToggle", &CharactorView::StarToggle},
         {"LockToggle", &CharactorView::LockToggle}, {"SoundToggle", &CharactorView::SoundToggle},
         {"B_Like", &CharactorView::B_Like}, {"B_Help", &CharactorView::B_Help},
         {"Toggle_Status", &CharactorView::Toggle_Status}, {"Toggle_Skill", &CharactorView::Toggle_Skill},
         {"Toggle_Ability", &CharactorView::Toggle_Ability}, {"CharaType", &CharactorView::CharaType},
         {"Status_LV", &CharactorView::Status_LV}, {"Status_HP", &CharactorView::Status_HP},
         {"Status_ATK", &CharactorView::Status_ATK}, {"Status_SPD", &CharactorView::Status_SPD},
         {"Status_MainText", &CharactorView::Status_MainText}, {"Skill_Title", &CharactorView::Skill_Title},
         {"Skill_Text", &CharactorView::Skill_Text}, {"Skill_Cool_Text", &CharactorView::Skill_Cool_Text},
         {"Skill_Effect_Text", &CharactorView::Skill_Effect_Text},
         {"Object_Status", &CharactorView::Object_Status}, {"Object_Skill", &CharactorView::Object_Skill},
         {"Object_Ability", &CharactorView::Object_Ability}, {"Rarity_IMG", &CharactorView::Rarity_IMG},
         {"Attribute_IMG", &CharactorView::Attribute_IMG}, {"CharaName", &CharactorView::CharaName},
         {"RawImage", &CharactorView::RawImage}, {"Ability_Contents", &CharactorView::_abilityRows})

namespace {

// The number of a bit, not a mask: _FilmFigure shifts 1 by it for the camera.
constexpr int SPINE_CHARACTOR_LAYER = 16;
constexpr float SPINE_POSITION_X = -100, SPINE_POSITION_Y = -200, SPINE_SCALE = 0.3f;
constexpr int FilmWidth = 900, FilmHeight = 1600;
constexpr float FADEOUT_TIME = 0.4f, OpeningSeconds = 0.8f, VoiceSeconds = 1;

// `number` counts from 1.
void ShowOnly(const std::vector<Ref<SceneObject>>& objects, int32_t number) {
  // The count falls by one per object, and the one that meets 0 is shown: with 2, the steps are 1,
  // 0, -1, so the second stays. A number of 0, or one beyond the size, hides them all.
  for (const Ref<SceneObject>& object : objects) object->SetActive(--number == 0);
}

void Hide(std::initializer_list<Ref<engine::Component>> controls) {
  for (const auto& control : controls) control->Object()->SetActive(false);
}

}  // namespace

// ---- Filling

void CharactorView::TutorSeting(std::shared_ptr<Tutor> tutor, bool isFliend) {
  // Set before _OnLock adds its listener, so that showing the present state doesn't count as a new
  // lock. HeroSeting keeps the same order.
  LockToggle->SetOn(UserCardLogic::GetInstance()->IsFavourite(tutor.get()));
  _OnLock([tutor](bool isOn) { UserCardLogic::GetInstance()->SetFavouriteTutor(tutor.get(), isOn); });
  CharaName->SetEnabled(false);
  for (auto [button, screen] : {std::pair(B_Strange, "TutorReinforceView"),
                                {B_Limit, "TutorLimitBreakView"},
                                {B_Speciall, "TutorSkillReinforceView"}})
    _Leads(button, [tutor, name = screen] {
      // The lambda shares ownership of the tutor, so the card lives as long as the button can open
      // a screen with it.
      CV::ViewController::GetInstance()->SwitchView(name, {{"Tutor", tutor}});
    });
  _Leads(B_Sell, &CardScreens::OpenTutorSale);
  // A tutor without info gets catcher 0. The rarity is cut to its tens: 30 and 35 both give 3,
  // which shows the third picture of Rarity_IMG.
  _Show(tutor, tutor->info() ? tutor->info()->CatcherId : 0, int32_t(tutor->rare()) / 10, isFliend);
  if (tutor->role() == Game::Role::SKIN) _ShowAsLook();
}

// It neither fights nor grows, and is never sold.
void CharactorView::_ShowAsLook() {
  // Puts a line above the description that _Show has written, so this must run after _Show.
  Status_MainText->SetText(Locale::Get("GACHA_NEW_LOOK") + "\n" + Status_MainText->Text());
  Hide({B_Help, B_Strange, B_Limit, B_Speciall, B_Sell});
}

void CharactorView::HeroSeting(std::shared_ptr<Hero> hero, bool isFliend) {
  // Leaves B_Strange as the one button for raising a hero.
  Hide({B_Help, B_Sell, B_Speciall, B_Limit});
  LockToggle->SetOn(hero->GetFavouriteIcon() == FavouriteIcon::star);
  _OnLock([hero](bool isOn) { hero->SetFavouriteIcon(isOn ? FavouriteIcon::star : FavouriteIcon::none); });
  CharaName->SetLimit(ServerConfig::playerNameLimit);
  CharaName->onEnd.Add(
      {this, [this, hero](const std::string& name) {
         // Ending the input with the name as it was asks for no renaming.
         if (name != hero->name())
           CardScreens::Rename(*hero, name, {this, [this, name] { CharaName->SetValue(name); }});
       }});
  _Leads(B_Strange, [hero] { HeroReinforceView::OpenView(hero); });
  auto master = MasterData::Instance()->GetHeroMasterData(hero->monsterId());
  // Rarity 0 hides every picture of Rarity_IMG, as ShowOnly counts from 1. A hero without master
  // data gets catcher 0.
  _Show(hero, master ? int32_t(master->warriorData().catcherId) : 0, 0, isFliend);
}

void CharactorView::_OnLock(engine::Action<bool> change) {
  // The mark itself changes at once through `change`. _hasNewLock only notes that there is
  // something to save, so that Exit does it once, however often the toggle was switched.
  LockToggle->onChange.Add({this, [this, change = std::move(change)](bool isOn) {
                              change(isOn);
                              _hasNewLock = true;
                            }});
}

void CharactorView::_Show(std::shared_ptr<Card> card, int32_t catcherId, int32_t rarity, bool isFliend) {
  // Comes first: the skills, the figure and the choices below are all read from _card.
  _card = std::move(card);
  engine::TextStyle style = CharaName->text->Style();
  style.marks = false;
  CharaName->text->SetStyle(style);
  CharaName->SetValue(_card->name());
  const CatcherData* catcher = MasterData::Instance()->GetCatcherMasterData(catcherId);
  CharaType->SetText(catcher ? GetName(*catcher) : Locale::Get("STATUS_INFO_NO_CATCHER"));
  ShowOnly(Rarity_IMG, rarity);
  // The element's number picks the picture, from 1; an element numbered 0 shows none.
  ShowOnly(Attribute_IMG, int32_t(_card->mainElement()));
  Status_LV->SetText("Lv " + std::to_string(_card->level()));
  Status_HP->SetText(_card->hp().ToString());
  Status_ATK->SetText(_card->atk().ToString());
  Status_SPD->SetText(_card->spd().ToString());
  Status_MainText->SetText(Locale::Get("CHARA_DESCRIPTION_" + std::to_string(_card->monsterId())));
  _ShowSkills();
  _FilmFigure();

  // Shown before the listeners are added, so filling the page sends nothing. Later calls of
  // _ShowChoices rely on _isShowingChoices for that.
  _ShowChoices();
  B_Like->onChange.Add({this, [this](bool) { _SaveChoice(false); }});
  B_Help->onChange.Add({this, [this](bool) { _SaveChoice(true); }});
  Hide({StarToggle});
  // From here on the page is made read-only. The listeners stay attached: only hiding the controls
  // and disabling the name field keeps them from being used.
  if (!isFliend) return;
  CharaName->SetEnabled(false);
  Hide({B_Like, B_Help, B_Strange, B_Limit, B_Speciall, B_Sell, LockToggle});
}

std::string CharactorView::GetName(const CatcherData& catcher) {
  return catcher.GetName() + " " + std::to_string(catcher.level) + Locale::Get("D_CHARACTER_LAVEL_LV");
}

void CharactorView::_ShowSkills() {
  std::string level = "  " + Locale::Get("PROFILE_LEVEL_TITLE") + "  " + _card->activeSkillLevel().ToString();
  // An empty name skips the whole block, so the texts keep what they held and activeSkills()[0] is
  // read only if a skill was found.
  if (CardScreens::SkillTexts skill = CardScreens::FirstActiveSkill(*_card); !skill.name.empty()) {
    Skill_Title->SetText(skill.name + level);
    Skill_Text->SetText(skill.details);
    for (const Text& text : {Skill_Cool_Text, Skill_Effect_Text})
      text->SetText(std::to_string(_card->activeSkills()[0]->info()->coolTime()));
  }
  // Without this template the passive skills are left out, while the rest of the page still works.
  // Entries that are empty, have id 0 or lack info get no row either.
  auto row = CV::ResourceManager::GetInstance()->TryLoad("AbilityContents", true);
  for (const auto& skill : _card->passiveSkills())
    if (row && skill && skill->skillId != 0 && skill->info())
      row->Make(_abilityRows)
          ->GetComponent<Ability_Contents>()
          ->SetText(skill->name() + level, skill->details());
}

// Canvases lie above all figures, so a camera of its own films this one on a layer of its own.
void CharactorView::_FilmFigure() {
  // The figure and its camera hang under the camera control, not under this page. They don't
  // vanish with the page, so Exit has to free them.
  Ref<SceneObject> root = WidaCamControl::instance()->Object();
  _figure.Show(*_card, {.parent = root,
                        .shift = {SPINE_POSITION_X, SPINE_POSITION_Y, 0},
                        .scale = SPINE_SCALE,
                        .fade = 0,
                        .layer = SPINE_CHARACTOR_LAYER});

  m_Camera = SceneObject::Create("SpineRenderer", root);
  Ref<engine::Camera> camera = m_Camera->AddComponent<engine::Camera>();
  // Half the height, scaled like the root that the figure hangs under: a height of 1600 at a scale
  // of 0.01 would give 8.
  camera->size = SymbolicConstant::WidaCamHeight / 2 * root->WorldScale().y;
  camera->near = WidaCamControl::instance()->myCam->near;
  // A mask with the single bit 16 set, so this camera films nothing but the figure's layer.
  camera->layers = 1u << SPINE_CHARACTOR_LAYER;
  // The camera draws into this texture instead of the screen, and RawImage shows it on the page. A
  // width of 900 to a height of 1600 makes it 9:16.
  camera->target = engine::RenderTexture::Make(FilmWidth, FilmHeight, false);
  RawImage->SetTexture(camera->target);
}

// ---- Coming and going

void CharactorView::Init() {
  for (const Thing& object : m_MoveObject) {
    // Only the height starts at 0, so the parts unfold vertically; OutBack lets them overshoot a
    // little before they settle.
    object->SetLocalScale({1, 0, 1});
    Tween::Scale(object, {1, 1, 1}, OpeningSeconds)->SetEase(engine::Ease::OutBack);
  }
  for (auto [toggle, page] : {std::pair(Toggle_Status, Object_Status),
                              {Toggle_Skill, Object_Skill},
                              {Toggle_Ability, Object_Ability}}) {
    // onChange tells of later switches only, so each page first has to be matched to its toggle by
    // hand.
    page->SetActive(toggle->On());
    toggle->onChange.Add(engine::Action<bool>(page, &SceneObject::SetActive));
  }
  BackButton->onClick.Add({this, &CharactorView::PopOut});
  RawImageButton->onClick.Add({this, [this] { _figure.PlayAttack(); }});
  SoundToggle->onChange.Add({this, [this](bool isOn) {
                               // _Speak switches the toggle off when it is done. Without this
                               // test, that change would start the voice again.
                               if (isOn) StartRoutine(_Speak());
                             }});
  m_WIDAMask = KOVA_Manager::Instance()->InstanceWIDAMask(2);
}

// Wires a button that leaves this page for another screen. TeamEditing::LeaveFor is handed the
// step to take, so opening the screen and closing this page happen when it runs that step, not
// necessarily within the click.
void CharactorView::_Leads(const Button& button, engine::Action<> open) {
  button->onClick.Add({this, [this, open = std::move(open)] {
                         // During the fade the buttons are still there; a click must not open a
                         // second screen.
                         if (_isClosing) return;
                         TeamEditing::LeaveFor([self = Ref<CharactorView>(this), open] {
                           open();  // a grid of cards clears the canvases as it comes
                           // The page may be gone by now, so the Ref is tested after open(). A
                           // bare `this` could not tell.
                           if (self) self->PopOut();
                         });
                       }});
}

void CharactorView::PopOut() {
  // The back key, BackButton and the steps from _Leads all end here, and the fade takes 0.4
  // seconds. Only the first call may start it, or Exit would run twice.
  if (std::exchange(_isClosing, true)) return;
  _ReleaseBackKey();
  CharaName->DropFocus();
  for (const Thing& object : m_MoveObject)
    Tween::Scale(object, {}, FADEOUT_TIME)->SetEase(engine::Ease::Linear);
  auto fading = Object()->AddComponent<engine::CanvasGroup>();
  // Exit waits for the end of the fade, because it takes away the figure and the camera that fills
  // RawImage.
  Tween::To(fading, &engine::CanvasGroup::Alpha, &engine::CanvasGroup::SetAlpha, 0, FADEOUT_TIME)
      ->SetEase(engine::Ease::InQuad)
      ->OnComplete({this, &CharactorView::Exit});

  // Marks and names may have changed under its eyes.
  if (_beneath && _beneath == CV::ViewController::GetInstance()->topView())
    _beneath->_InternalCall(&BaseView::BecomeFront);
}

// By whatever way it goes, and whatever lies beneath, a new lock is saved.
void CharactorView::Exit() {
  // The flag is taken back as it is read, so a second Exit saves nothing again.
  if (std::exchange(_hasNewLock, false)) UserCardLogic::GetInstance()->ExitInventoryView();
  _figure.GiveBack();
  engine::Destroy(m_Camera);
  engine::Destroy(m_WIDAMask);
  CardCanvasView::Exit();
}

// ---- What the player does

void CharactorView::_ShowChoices() {
  // SetOn can call the onChange listeners. The flag makes _SaveChoice ignore those calls;
  // otherwise putting a toggle right after a reply would send another request.
  _isShowingChoices = true;
  B_Like->SetOn(LocalPlayer::Profile().IsFavoriteCard(_card.get()));
  B_Help->SetOn(LocalPlayer::Profile().IsHelperCard(_card.get()));
  _isShowingChoices = false;
}

// There is always one of each: switching it off chooses the same card again.
void CharactorView::_SaveChoice(bool asHelper) {
  if (_isShowingChoices) return;
  // Run after a reply of either kind, and also handed to AskServer. The toggles thus go back to
  // what the profile says: when the player switches B_Like off, the same card is sent, and after
  // the reply the toggle is on again.
  const engine::Action<> show(this, &CharactorView::_ShowChoices);
  auto onReply = [show](const API::GetPortfolioJson& reply) {
    // Only a respond of 1 brings a user to take over; anything else is shown as a refusal and
    // leaves the profile alone.
    if (reply.respond == 1)
      LocalPlayer::Apply(reply.user);
    else
      LocalPlayer::ShowRefusal(reply);
    show();
  };
  AskServer([&] { (asHelper ? API::UserHelperChara : API::UserFavoriteChara)(_card, onReply, {}); }, show);
}

engine::Routine CharactorView::_Speak() {
  std::vector<CharaVoiceId> lines;
  // Walks the ids by number, so the enum has to keep these lines in one unbroken run from 01 to
  // 10.
  for (auto id = int32_t(CharaVoiceId::VO_Character_01); id <= int32_t(CharaVoiceId::VO_Character_10); ++id)
    lines.push_back(CharaVoiceId(id));
  SoundManager::GetInstance()->PlayRandomCharaVoice(_card->monsterId(), std::move(lines));
  _figure.Play("idle3");
  // The wait is a fixed second, whatever the length of the voice; then the toggle is ready for the
  // next tap.
  co_await engine::Seconds(VoiceSeconds);
  SoundToggle->SetOn(false);
}
