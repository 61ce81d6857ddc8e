/*
 * Pops up a picture, often with a number, for what a growth event gave or took, then lets it rise
 * and fade. Build makes the parts from the layout and leaves the box inactive. GainAbilityAnim
 * then keeps a fixed order: Reset clears the box, a Setup method shows parts and notes how far
 * they reach to the left and right, _RandomPos needs those widths to choose a place, and _Jump
 * starts from that place. The bands used last are shared by all boxes, so that one also avoids
 * those of another.
 */
#include "story/stage/DramaAbilityBox.h"

#include "app/view/ViewController.h"
#include "engine/math/Random.h"
#include "foundation/text/MParser.h"
#include "growth/GrowthTutor.h"
#include "story/view/DramaView.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"
#include "ui/layout/PsdUIBuilder.h"

using engine::Ease;
using engine::Ref;
using engine::SceneObject;
using engine::Tween;

DESCRIBE(DramaAbilityBox, engine::Component, {"abilityIcon", &DramaAbilityBox::abilityIcon},
         {"gril", &DramaAbilityBox::gril}, {"skIcon", &DramaAbilityBox::skIcon},
         {"statusIcon", &DramaAbilityBox::statusIcon}, {"sighIcon", &DramaAbilityBox::sighIcon},
         {"num", &DramaAbilityBox::num}, {"skIconTxt", &DramaAbilityBox::skIconTxt})

namespace {

constexpr std::array<const char*, 3> abilityName{"HP", "ATK", "SPEED"};
constexpr std::array<const char*, 4> expName{"WILL", "", "", ""};

struct Band {
  float from, to;
};
constexpr float Reach = 310;                                          // to either side of the screen's middle
constexpr Band Columns[] = {{0, 0.25f}, {0.37f, 0.62f}, {0.75f, 1}};  // shares of the room that it leaves
// The gaps keep boxes shown one after another apart: their starting heights differ by at least
// 43.2, from 140 to 183.2.
constexpr Band Rows[] = {{50, 140}, {183.2f, 273.2f}, {320, 410}};
struct LastBands {
  int lastXIndex = 0, lastYIndex = 0;
};
engine::Global<LastBands> lastBands;

// Somewhere in another band than the last.
float PlaceIn(const Band (&bands)[3], int* last) {
  *last = (*last + engine::Random::Range(1, 3)) % 3;
  // The step above has to be 1 or 2: from band 2 it leads to 0 or 1, while 3 would lead back to 2.
  return engine::Random::Range(bands[*last].from, bands[*last].to);
}

float Half(int width) {
  // Divides as int, so an odd width loses its half: 75 gives 37.
  const int half = width / 2;
  return static_cast<float>(half);
}

}  // namespace

Ref<DramaAbilityBox> DramaAbilityBox::Build(Ref<SceneObject> parent) {
  auto layout = PsdUIInfoLoader::LoadUIInfoGroup("UI_C09_2", "UI_C05");
  layout->ParseWidgetType();
  layout->AddIsGOFolderName({"POPOUT"});
  PsdUIBuilder::Widgets widgets = PsdUIBuilder::BuildAll(*layout, parent);
  auto part = [&](const std::string& name) { return widgets.Item("UI_C09_2/POPOUT_" + name); };

  Ref<SceneObject> object = widgets.Item("POPOUT")->Object();
  object->SetName("dramaAbilityBox");
  object->AddComponent<engine::Panel>();
  Ref<DramaAbilityBox> box = object->AddComponent<DramaAbilityBox>();
  box->abilityIcon = part("ABILITY_GOLD_WILL")->uiSprite;
  box->sighIcon = {part("SIGN_SIGN1")->uiSprite, part("SIGN_SIGN2")->uiSprite};
  // Makes the signs' places relative to the icon, which is itself moved to the middle further
  // down, so this has to come before. An icon at 100 and a sign at 140 end up at 0 and 40.
  for (const Sprite& sign : box->sighIcon)
    sign->Object()->SetLocalPosition(sign->Object()->LocalPosition() -
                                     box->abilityIcon->Object()->LocalPosition());
  for (size_t place = 0; place < box->num.size(); ++place) {
    box->num[place] = box->sighIcon[0]->Object()->Copy(object)->GetComponent<engine::SpriteWidget>();
    box->num[place]->Object()->SetName("num" + std::to_string(place));
  }

  box->skIcon = part("SK_ICON")->uiSprite;
  box->skIcon->Object()->SetName("skIcon");
  Ref<engine::Label> name = box->skIconTxt = part("SK_TXT_NAME")->uiLabel;
  name->Object()->SetName("skName");
  // As a child of the icon the name is hidden with it, and SetupSK gives its place relative to the
  // icon.
  name->Object()->SetParent(box->skIcon->Object());
  name->SetPivot(engine::Pivot::Center);
  name->SetEffect(engine::TextStyle::Effect::Outline8);
  name->SetEffectDistance({1.5f, 1.5f});

  box->statusIcon = part("STATUS_STATUS1")->uiSprite;
  box->statusIcon->Object()->SetName("statuIcon");
  box->gril = part("GIRL_ICON")->uiSprite;
  for (const Sprite& picture : {box->abilityIcon, box->skIcon, box->statusIcon, box->gril})
    picture->Object()->SetLocalPosition({});
  box->Reset();
  object->SetActive(false);
  return box;
}

void DramaAbilityBox::Reset() {
  // Covers the tutor icon too, once SetupSCORE has made it a child, so a Setup method has to
  // switch on only what it uses.
  for (SceneObject* part : Object()->Children()) part->SetActive(false);
  skIconTxt->SetText("");
  Object()->SetLocalScale({1, 1, 1});
  _leftWidth = _rightWidth = 0;
}

void DramaAbilityBox::GainAbilityAnim(const Growth::GrowthResultInfoViewData& gain, float duration) {
  using enum Game::Growth::EventResult;
  Reset();
  // clang-format off
  switch (gain.resultType) {
    // What the texts in type and value hold depends on the result: numbers for scores, AB and EXP,
    // the end of a sprite's name in type for STATUS, a name in value for SK and DISC.
    case EN: case RESTENERY: SetupEN(); break;
    case SCORE: case SPSCORE: case NPCSCORE: SetupSCORE(MParser::ToInt(gain.type), MParser::ToInt(gain.value)); break;
    case AB: SetupAB(MParser::ToInt(gain.type), MParser::ToInt(gain.value), gain.isGood); break;
    case EXP: SetupEXP(MParser::ToInt(gain.type), MParser::ToInt(gain.value), gain.isGood); break;
    case GIRL: SetupGIRL(gain.isGood); break;
    case STATUS: SetupSTATUS(gain.type); break;
    case SK: SetupSK(gain.isGood, gain.value); break;
    case DISC: SetupDISC(gain.isGood, gain.value); break;
    default: return Object()->SetActive(false);  // only its message is shown
  }
  // clang-format on
  _RandomPos();
  _Jump(duration);
  // Comes after _Jump has set the scale to 0, so the box isn't seen at full size first.
  Object()->SetActive(true);
}

// --- What it shows ---

void DramaAbilityBox::_Show(const Sprite& picture) {
  // Both sides are alike at first; MakeText replaces the right one, so it has to run after this.
  _leftWidth = _rightWidth = Half(picture->Width());
  picture->Object()->SetActive(true);
}

void DramaAbilityBox::_SetupAbility(const char* name, int32_t value, bool isGood) {
  abilityIcon->SetSprite(std::string(isGood ? "POPOUT_ABILITY_GOLD_" : "POPOUT_ABILITY_RED_") + name);
  _Show(abilityIcon);
  MakeText(value);
}

void DramaAbilityBox::SetupAB(int32_t type, int32_t value, bool isGood) {
  // One comparison covers both ends: type 0 gives -1, which is a huge index as size_t, and type 4
  // gives 3, which is past the last name. Type 2 picks "ATK". For a type out of range no picture
  // is switched on.
  if (auto index = static_cast<size_t>(type - 1); index < abilityName.size())
    _SetupAbility(abilityName[index], value, isGood);
}

void DramaAbilityBox::SetupEXP(int32_t type, int32_t value, bool isGood) {
  if (auto index = static_cast<size_t>(type - 1); index < expName.size())
    _SetupAbility(expName[index], value, isGood);
}

void DramaAbilityBox::SetupEN() {
  if (Ref<DramaView> view = DramaView::Open()) view->UpdateEngery();
}

void DramaAbilityBox::SetupSTATUS(const std::string& type) {
  const std::string name = "POPOUT_STATUS_STATUS" + type;
  // A status without a sprite in the atlas leaves the box without a picture.
  if (!statusIcon->GetAtlas()->Find(name)) return;
  statusIcon->SetSprite(name);
  statusIcon->SetNaturalSize();
  _Show(statusIcon);
}

void DramaAbilityBox::SetupSCORE(int32_t monsterId, int32_t value) {
  if (!tutorIcon) {
    tutorIcon = CardIconManager::GetInstance()->Get();
    tutorIcon->Object()->SetParent(Object(), SceneObject::Keep::Local);
    tutorIcon->Object()->SetLocalPosition({});
    tutorIcon->LetTouchesThrough();
  }
  tutorIcon->SetupGrowthTutor(std::make_shared<GrowthTutor>(monsterId, 1));
  tutorIcon->ShowLevel(false);
  tutorIcon->Object()->SetActive(true);
  _leftWidth = _rightWidth = Half(tutorIcon->icon()->Width());
  MakeText(value);
}

void DramaAbilityBox::SetupGIRL(bool isGood) {
  gril->SetSprite(isGood ? "POPOUT_GIRL_ICON" : "POPOUT_GIRLBREAK_ICON");
  _Show(gril);
}

void DramaAbilityBox::SetupSK(bool isGood, const std::string& name) {
  skIcon->SetSprite(isGood ? "POPOUT_SKGOLD_ICON" : "POPOUT_SK_ICON");
  skIconTxt->SetEffectColor(isGood ? engine::Color::FromBytes(68, 60, 26)
                                   : engine::Color::FromBytes(44, 88, 160));
  skIconTxt->Object()->SetLocalPosition(isGood ? engine::Vector3{-12, -10, 0} : engine::Vector3{1, 5, 0});
  skIconTxt->SetText(name);
  _Show(skIcon);
}

void DramaAbilityBox::SetupDISC(bool isGood, const std::string& name) {
  SetupSK(isGood, name);
  // The natural size may differ from the width that SetupSK has just noted, so _Show runs again
  // after it.
  skIcon->SetNaturalSize();
  _Show(skIcon);
}

void DramaAbilityBox::MakeText(int32_t number) {
  constexpr int32_t Most = 9999;
  // The number's own sign picks the mark and the colour of the digits, whatever isGood chose for
  // the picture; zero counts as a gain.
  const Sprite& sign = sighIcon[number < 0];
  sign->SetDepth(abilityIcon->Depth() + 1);
  sign->Object()->SetActive(true);
  _rightWidth = sign->Object()->LocalPosition().x + Half(sign->Width());
  // The limit keeps it to four digits and comes before abs, which can't turn the lowest int32_t
  // positive. _rightWidth is the edge reached so far: at 50, a digit 30 wide gets its centre at 65
  // and moves the edge to 80.
  for (size_t place = 0; char figure : std::to_string(std::abs(std::clamp(number, -Most, Most)))) {
    const Sprite& digit = num[place++];
    digit->SetSprite(std::string(number < 0 ? "POPOUT_NUMRED_" : "POPOUT_NUMGOLD_") + figure);
    digit->SetNaturalSize();
    digit->SetDepth(sign->Depth());
    digit->Object()->SetLocalPosition({_rightWidth + Half(digit->Width()), 0, 0});
    digit->Object()->SetActive(true);
    _rightWidth += static_cast<float>(digit->Width());
  }
}

// --- Its way ---

void DramaAbilityBox::_RandomPos() {
  // The range in which neither side passes Reach. With 50 to the left and 110 to the right, x can
  // run from -260 to 200, and a share of 0.5 gives -30.
  const float left = _leftWidth - Reach, right = Reach - _rightWidth;
  const float x = left + PlaceIn(Columns, &lastBands->lastXIndex) * (right - left);
  Object()->SetLocalPosition({x, PlaceIn(Rows, &lastBands->lastYIndex), 0});
}

void DramaAbilityBox::_Jump(float duration) {
  // With a duration of 1 the box grows for 0.33, stays until 1.5 and is gone at 1.83.
  const double change = 0.33 * duration, rest = 1.5 * duration;
  auto panel = Object()->GetComponent<engine::Panel>();
  Object()->SetLocalScale({});
  // The fade at the end of an earlier showing left it at 0.
  panel->SetAlpha(1);
  Tween::Scale(Object(), {1, 1, 1}, change)->SetEase(Ease::OutBack);
  Tween::MoveY(Object(), Object()->LocalPosition().y + 80, change)->SetDelay(rest)->SetEase(Ease::Linear);
  Tween::To(panel, &engine::Panel::Alpha, &engine::Panel::SetAlpha, 0, change)
      ->SetDelay(rest)
      ->SetEase(Ease::Linear)
      ->OnComplete({this, [this] { Object()->SetActive(false); }});
}
