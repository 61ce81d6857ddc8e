/*
 * Plays a named emotion in a balloon, and picks the emotion with which an onlooker answers
 * another. Play looks the name up in Emotions, shows its node and the balloon, and starts a
 * routine that runs the end action once the animation is through. CloseAll puts the nodes back and
 * runs an action that still waits. As Play neither resets the nodes nor calls an older action, the
 * order is CloseAll, PointTo, Play.
 */
#include "story/stage/EmotionIcon.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "engine/math/Random.h"
#include "foundation/text/MParser.h"
#include "ui/icon/CardIconDiamond.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(EmotionIcon, engine::Component, {"animator", &EmotionIcon::animator})

namespace {

// What Play does to the picture at the left place: MIRROR flips it, QUESTION turns and shifts it,
// NOCHANGE leaves it as it is.
enum class DramaEmojiType { NOCHANGE, MIRROR, QUESTION };
using enum DramaEmojiType;

struct Emotion {
  const char *name, *animation;
  DramaEmojiType type;
};
// The second text serves twice, as the name of a node under _Nodes() and as that of the animation.
constexpr Emotion Emotions[] = {
    {"EXCLAMATION", "EM_001", MIRROR}, {"QUESTION", "EM_002", QUESTION},  {"MUNOTE", "EM_003", NOCHANGE},
    {"HEART", "EM_004", MIRROR},       {"ADORE", "EM_005", MIRROR},       {"SHY", "EM_006", NOCHANGE},
    {"ANGRY", "EM_007", NOCHANGE},     {"EMBARRASS", "EM_008", NOCHANGE}, {"SPEECHLESS", "EM_009", NOCHANGE},
    {"FRETFUL", "EM_010", NOCHANGE},   {"SIGH", "EM_011", MIRROR},        {"SHOCK", "EM_012", MIRROR},
    {"EVIL", "EM_013", MIRROR},        {"SWEAT", "EM_014", NOCHANGE},     {"SWEAT3", "EM_015", NOCHANGE},
    {"FIRE", "EM_016", MIRROR},        {"ATTENTION", "EM_017", MIRROR},   {"NERVOUS", "EM_018", MIRROR}};

// clang-format off
constexpr struct {
  // Both texts are lists of words split at spaces. A word that stands twice is drawn twice as
  // often: "Speechless" has 2 of the 9 answers to "Speechless".
  const char *types, *answers;
} Reactions[] = {
    {"Exclamation", "Speechless Shock Attention Exclamation Nervous"},
    {"Question", "Question Speechless Sweat Sweat3 Attention Nervous"},
    {"MuNote Heart Adore", "MuNote Heart Adore"},
    {"Shy", "Question MuNote Heart Adore Nervous"},
    {"Angry Embarrass", "Exclamation Question Angry Embarrass Speechless Fretful Sigh Shock Sweat Sweat3 Fire "
                        "Attention Nervous"},
    {"Speechless", "Exclamation Question Speechless Embarrass Speechless Fretful Sigh Attention Nervous"},
    {"Fretful", "Exclamation Question Embarrass Speechless Fretful Sigh Nervous"},
    {"Sigh", "Exclamation Question Embarrass Speechless Fretful Sigh Shock Sweat Sweat3 Attention Nervous"},
    {"Shock", "Exclamation Question Embarrass Speechless Fretful Sigh Shock Evil Sweat Sweat3 Attention Nervous"},
    {"Evil", "Exclamation Question Embarrass Speechless Fretful Sigh Shock Evil Sweat Sweat3 Fire Attention "
             "Nervous"},
    {"Sweat Sweat3", "Exclamation Question MuNote Embarrass Speechless Fretful Sigh Shock Evil Sweat Sweat3 Fire "
                     "Attention Nervous"},
    {"Fire", "Exclamation Question MuNote Heart Adore Angry Evil Sweat Sweat3 Fire Attention Nervous"},
    {"Attention", "Exclamation Question Embarrass Speechless Fretful Sigh Evil Attention Nervous"},
    {"Nervous", "Exclamation Question Embarrass Speechless Sigh Shock Evil Sweat Sweat3 Attention Nervous"},
    {"AllRandom", "Exclamation Question MuNote Heart Adore Shy Angry Embarrass Speechless Fretful Sigh Shock Evil "
                  "Sweat Sweat3 Fire Attention Nervous"}};
// clang-format on

constexpr const char* TypesOfFaces[] = {"Heart", "Angry", "Fretful", "Shock", "Shy", "Sweat"};
constexpr engine::Vector3 Plain{1, 1, 1}, Mirrored{-1, 1, 1};
constexpr const char* Balloon = "dialog";

}  // namespace

Ref<EmotionIcon> EmotionIcon::GetIcon(Ref<SceneObject> parent) {
  Ref<SceneObject> icon = CV::ResourceManager::GetInstance()->Load("Emotion/EmotionIcon")->Make(parent);
  icon->SetLayerOfTree(parent->Layer());
  icon->SetActive(false);
  return icon->GetComponent<EmotionIcon>();
}

Ref<SceneObject> EmotionIcon::_Nodes() const {
  return Object()->Child(0)->Child(0);
}

void EmotionIcon::Play(const std::string& name, DramaPosition position, float speed,
                       engine::Action<> onFinish, bool closeAtEnd) {
  Object()->SetActive(true);
  // Stored before the lookup, so that an unknown name runs it as well and a story held by it can
  // go on.
  _onFinish = std::move(onFinish);
  const Emotion* emotion = std::ranges::find(Emotions, name, &Emotion::name);
  if (emotion == std::end(Emotions)) return _Finish(closeAtEnd);

  Ref<SceneObject> node = _Nodes()->Find(emotion->animation);
  if (position == DramaPosition::L && emotion->type == MIRROR) node->SetLocalScale(Mirrored);
  if (position == DramaPosition::L && emotion->type == QUESTION) {
    node->SetLocalAngles({0, 0, -90});
    node->SetLocalPosition({-8.9f, 8.8f, 0});
  }
  node->SetActive(true);
  _Nodes()->Find(Balloon)->SetActive(true);
  animator->speed = speed;
  animator->Play(emotion->animation, -1, 0);
  // At speed 1.4 an animation of 2.8 s ends after 2 s. The speed must not be 0.
  StartRoutine(_FinishAfter(animator->Controller()->LengthOf(emotion->animation) / speed, closeAtEnd));
}

engine::Routine EmotionIcon::_FinishAfter(double seconds, bool close) {
  co_await engine::Seconds(seconds);
  _Finish(close);
}

void EmotionIcon::_Finish(bool close) {
  // Emptied before the call, so that the CloseAll below doesn't run the same action again. Without
  // close, the emotion stays in view until someone calls CloseAll.
  std::exchange(_onFinish, {})();
  if (!close) return;
  CloseAll();
  Object()->SetActive(false);
}

void EmotionIcon::CloseAll() {
  // Stops a waiting _FinishAfter, which would otherwise end the next emotion too early.
  StopAllRoutines();
  for (SceneObject* node : _Nodes()->Children()) {
    node->SetActive(false);
    node->SetLocalScale(Plain);
    node->SetLocalAngles({});
    node->SetLocalPosition({});
  }
  // Comes last, so that an emotion started by the action isn't reset by the loop.
  std::exchange(_onFinish, {})();
}

void EmotionIcon::PointTo(DramaPosition position) {
  const bool isAtSide = position == DramaPosition::L || position == DramaPosition::R;
  Ref<SceneObject> balloon = _Nodes()->Find(Balloon);
  balloon->SetLocalScale(position == DramaPosition::L ? Mirrored : Plain);
  balloon->SetLocalAngles({0, 0, isAtSide ? 0.f : -45.f});
}

std::string EmotionIcon::GetRandomEmojiNameFromFace(CardIconDiamondFace face) {
  // DramaView turns this into "NONE", which isn't in Emotions, so Play ends at once.
  if (face == CardIconDiamondFace::IDLE) return "none";
  // The number of the face is its place in TypesOfFaces, so 3 means "Shock". The check against the
  // size keeps larger numbers from reading past the table.
  const auto index = static_cast<size_t>(face);
  return GetRandomEmojiNameFromEmojiType(index < std::size(TypesOfFaces) ? TypesOfFaces[index] : "");
}

std::string EmotionIcon::GetRandomEmojiNameFromEmojiType(const std::string& type) {
  for (const auto& reaction : Reactions) {
    // Splitting first makes this a match of whole words, so "Sweat" isn't found inside "Sweat3".
    // Case counts too. The first row that has the type decides.
    if (std::ranges::count(MParser::ToStringArray(reaction.types, ' '), type) == 0) continue;
    std::vector<std::string> answers = MParser::ToStringArray(reaction.answers, ' ');
    return answers[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(answers.size())))];
  }
  return "Speechless";
}
