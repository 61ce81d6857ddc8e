// Who stands on the story's stage, how they come and go, and what they feel.
#include "app/sound/SoundManager.h"
#include "data/cards/HeroFigure.h"
#include "engine/math/Random.h"
#include "foundation/text/MParser.h"
#include "server/logic/LocalPlayer.h"
#include "story/view/DramaView.h"
#include "ui/icon/CardIcon.h"

using engine::Action;
using engine::Ease;
using engine::Tween;
using engine::Vector3;
using enum DramaAction;
using Variable = DramaController::GlobalVariable;

namespace {

constexpr engine::Color Opaque{1, 1, 1, 1};

bool Anybody(const DramaCharacter&) {
  return true;
}
bool IsLoaded(const DramaCharacter& slot) {
  return slot.isLoaded();
}
bool IsShown(const DramaCharacter& slot) {
  return slot.Object()->Active();
}

// The number of the place is added to the first variable, so the variables of the places have to
// follow one another in the order of DramaPosition.
int32_t OfPlace(Variable first, DramaPosition place) {
  return first + static_cast<int32_t>(place);
}

Vector3 WayOff(DramaDirection direction) {
  constexpr Vector3 Ways[] = {{0, 500, 0}, {0, -500, 0}, {-500, 0, 0}, {500, 0, 0}};
  const auto index = static_cast<size_t>(direction);
  // A direction past the four gets no offset, so the character just fades where it stands.
  return index < std::size(Ways) ? Ways[index] : Vector3();
}

// Names have to be in capitals already. A text that names no face is read as a number: "3" gives
// the face with the value 3.
CardIconDiamondFace FaceNamed(const std::string& name) {
  if (name == "IDLE") return CardIconDiamondFace::IDLE;
  if (auto face = EnumFromName<CardIconDiamondFace>(name)) return *face;
  return static_cast<CardIconDiamondFace>(MParser::ToInt(name));
}

engine::NewTween Fade(const engine::Ref<DramaCharacter>& slot, double from, double to, float seconds) {
  auto tint = [slot](double alpha) { slot->SetColor({1, 1, 1, static_cast<float>(alpha)}); };
  // Set at once, because _Enter makes the slot active right afterwards. It could otherwise show in
  // its old colour until the first step of the tween.
  tint(from);
  return Tween::Between(from, to, seconds, {slot, tint})->SetEase(Ease::InOutQuad);
}

}  // namespace

std::vector<DramaPosition> DramaView::_Places(DramaPosition position,
                                              bool (*counts)(const DramaCharacter&)) const {
  // A single place is returned without the test, so its slot may be empty or hidden.
  if (position != DramaPosition::ALL) return {position};
  std::vector<DramaPosition> places;
  for (DramaPosition place : {DramaPosition::M, DramaPosition::R})
    if (counts(*_SlotAt(place))) places.push_back(place);
  places.push_back(DramaPosition::L);
  return places;
}

void DramaView::_SetCharacter(DramaPosition position, const std::string& content) {
  int32_t id = MParser::ToInt(content, -1);
  const bool isHero = HeroFigure::IsHero(id);
  // Whichever hero the script names, the one in MonsterId is shown, or Boy if that isn't set.
  if (isHero) id = _controller->GetVariable(Variable::MonsterId).Or(HeroFigure::Boy);
  // A grown hero may look like the child of a run, or like a tutor. Neither takes its name.
  const bool isGrown = isHero && !DramaController::IsInRun();
  std::string name = isGrown ? LocalPlayer::Profile().inventory.GetHeroNameWithMID(id) : "";
  if (name.empty()) name = isHero ? _controller->GetText(Variable::MonsterName) : TutorInfo::GrowthNameOf(id);

  for (DramaPosition place : _Places(position, Anybody)) {
    const Slot& slot = _SlotAt(place);
    // Setup puts the face back to IDLE, so the face stored for whoever stood here before is
    // dropped.
    _controller->SetVariable(OfPlace(Variable::DramaRestoreCharFaceL, place), {});
    slot->Setup(id, false);
    slot->ToDefaultPosition();
    slot->charName = name;
  }
}

void DramaView::_ChangeFace(const std::string& content, DramaPosition position) {
  const std::string name = InCapitals(content);
  for (DramaPosition place : _Places(position, IsShown)) {
    _SlotAt(place)->ChangeFace(FaceNamed(name));
    _controller->SetVariable(OfPlace(Variable::DramaRestoreCharFaceL, place), name);
  }
}

void DramaView::_SetFocus(DramaPosition position) {
  if (position > DramaPosition::ALL) return;
  for (const Slot& slot : _char) slot->SendToBack();
  _SlotAt(position == DramaPosition::ALL ? DramaPosition::M : position)->BringToFront();
}

// --- Coming and going ---

void DramaView::_FadeSwipeInChar(DramaPosition position, DramaDirection direction) {
  _Swipe(CHARIN, position, direction);
}

void DramaView::_FadeSwipeOutAndHideChar(DramaPosition position, DramaDirection direction) {
  _Swipe(CHAROUT, position, direction);
}

// Those of the next rows come, or go, at the same time.
void DramaView::_Swipe(DramaAction command, DramaPosition position, DramaDirection direction) {
  // This hold spans the whole call. Without it the story could go on before the next row is looked
  // at, above all when skipping, where _Enter and _Leave take no hold of their own.
  const Action<> done = _HoldUntil(command);
  if (!_IsSkiping()) SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_1002);
  _SetFocus(position);
  for (DramaPosition place : _Places(position, command == CHARIN ? IsLoaded : IsShown))
    command == CHARIN ? _Enter(place, direction) : _Leave(place, direction);
  // A CHARIN right after a CHARIN, say, is played while the first is still moving. Each row moves
  // the focus to its own place, so it goes back to the middle afterwards, unless the story is
  // over.
  if (_controller->GetNextAction() == command && _PlayRow()) _SetFocus(DramaPosition::ALL);
  done();
}

void DramaView::_Enter(DramaPosition place, DramaDirection direction) {
  const Slot& slot = _SlotAt(place);
  // Stored when skipping too, as the early return below leaves out just the slide and the
  // greeting.
  _controller->SetVariable(OfPlace(Variable::DramaRestoreCharL, place), slot->monsterId());
  Fade(slot, 0, 1, animationDuration);
  slot->Object()->SetActive(true);
  slot->ToDefaultPosition();
  if (_IsSkiping()) return;

  const Action<> done = [release = _HoldUntil(CHARIN)] {
    SoundManager::GetInstance()->StopSoundEffect(SfxId::SE_1002, 0.1f);
    release();
  };
  auto greet = [this, slot, done] {
    // Looked up before the name is added, or everyone would be known. With a duration of 0.3, a
    // newcomer with no dialog open slides for 0.3 s and greets for 0.3 s, so the story is held for
    // 0.6 s.
    const bool isKnown =
        _currDialog->Object()->Active() || std::ranges::count(_oldCharacters, slot->charName) > 0;
    _oldCharacters.push_back(slot->charName);
    isKnown ? done() : slot->PlayOnTurnAction(animationDuration, done);
  };
  slot->Object()->SetLocalPosition(slot->defaultPosition + WayOff(direction));
  Tween::Move(slot->Object(), slot->defaultPosition, animationDuration)->OnComplete({_story.get(), greet});
}

void DramaView::_Leave(DramaPosition place, DramaDirection direction) {
  const Slot& slot = _SlotAt(place);
  _controller->SetVariable(OfPlace(Variable::DramaRestoreCharL, place), {});
  if (_IsSkiping()) return slot->Object()->SetActive(false);

  Fade(slot, 1, 0, animationDuration);
  Tween::Move(slot->Object(), slot->Object()->LocalPosition() + WayOff(direction), animationDuration)
      ->SetEase(Ease::InQuad)
      ->OnComplete({slot, [slot, done = _HoldUntil(CHAROUT)] {
                      // Hidden before the colour comes back, or the faded character would flash up
                      // again. Opaque makes the slot ready for whoever is shown there next.
                      slot->Object()->SetActive(false);
                      slot->SetColor(Opaque);
                      done();
                    }});
}

// --- Emotions ---

float DramaView::_EmojiSpeed(float normal) const {
  return fastMode_ ? static_cast<float>(_controller->fastModeSpd) * 1.5f : normal;
}

void DramaView::_ShowEmoji(DramaPosition position, const std::string& content) {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3010);
  // With someone in the middle, the others use the form of the middle too: the balloon is tilted,
  // and the picture at the left isn't mirrored.
  const bool isCrowded = IsShown(*_SlotAt(DramaPosition::M));
  for (DramaPosition place : _Places(position, IsShown)) {
    const Slot& slot = _SlotAt(place);
    slot->BringToFront();
    slot->PlayEmoji(isCrowded ? DramaPosition::M : place, InCapitals(content), _EmojiSpeed(1.4f),
                    _HoldUntil(EMOJI));
  }
}

void DramaView::SetupTutorCardEmoji(size_t count) {
  _currEventTutorCount = std::min(count, FooterIcons);
  for (const engine::Ref<EmotionIcon>& emotion : _eventTutorCardEmojis) {
    emotion->CloseAll();
    emotion->Object()->SetActive(false);
  }
}

bool DramaView::isCardIconInDrama(size_t index) const {
  const std::string id = ZeroPadded(_eventCardIcons[index]->MonsterId(), 4);
  // A slot keeps its id when its character leaves, so a tutor who has gone off still counts until
  // Setup puts another one there.
  return std::ranges::any_of(_char, [&id](const Slot& slot) { return slot->monsterId() == id; });
}

// The tutors who look on from the footer react, once for each tap.
void DramaView::_playTutorCardEmoji(const DramaItem& row) {
  constexpr DramaAction Causes[] = {MSG, MSGEX, MSGS, CHARFACE, EMOJI};
  // The flag is taken last. The test stops before it when skipping or at a row of another kind, so
  // such a row doesn't use up the one reaction of the tap.
  if (_IsSkiping() || std::ranges::count(Causes, row.action) == 0 ||
      !std::exchange(_cardEmojiPlayable, false))
    return;
  for (size_t i = 0; i < _currEventTutorCount; ++i)
    if (!isCardIconInDrama(i) && engine::Random::Range(0, 2) == 0)
      engine::Routine::Start(_story.get(), _React(i, row));
}

// The row is taken as a copy, because the routine goes on after the call that started it has
// returned.
engine::Routine DramaView::_React(size_t index, DramaItem row) {
  // With a duration of 0.3 and a random value of 0.5, MSG waits 0.45 s and the others 0.15 s.
  co_await engine::Seconds(animationDuration * (engine::Random::Value() + (row.action == MSG ? 1 : 0)));
  const std::string type = row.action == MSG     ? "AllRandom"
                           : row.action == MSGEX ? "Shock"
                           : row.action == MSGS  ? "Sign"
                                                 : row.content;
  const std::string name = row.action == CHARFACE
                               ? EmotionIcon::GetRandomEmojiNameFromFace(FaceNamed(InCapitals(row.content)))
                               : EmotionIcon::GetRandomEmojiNameFromEmojiType(type);
  const engine::Ref<EmotionIcon>& emotion = _eventTutorCardEmojis[index];
  emotion->CloseAll();
  emotion->PointTo(DramaPosition::M);
  // The action is empty, so the story doesn't wait for those who look on. The icon hides itself at
  // the end.
  emotion->Play(InCapitals(name), DramaPosition::L, _EmojiSpeed(1), {}, true);
}
