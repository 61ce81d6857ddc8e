#include "screens/growth/HeroName.h"

#include "engine/math/Random.h"
#include "engine/text/Localization.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"

using engine::InputField;
using engine::Ref;

constexpr int LongestName = 10;

Ref<InputField> HeroName::AddInput(Ref<engine::SceneObject> box, Ref<engine::Label> label) {
  label->Object()->SetName("LBL_Name");
  label->SetMaxLines(1);
  label->SetMarks(false);
  box->SetName("NAME_INPUT");
  box->AddComponent<engine::TouchArea>();
  Ref<InputField> input = box->AddComponent<InputField>();
  input->label = label;
  input->SetLimit(LongestName);
  return input;
}

void HeroName::Roll(InputField& input, Game::Gender gender) {
  auto key = [gender](int number) {
    return (gender == Game::Gender::Female ? "FEMALE_NAME_" : "MALE_NAME_") + ZeroPadded(number, 4);
  };
  int count = 0;
  while (engine::Localization::Has(key(count + 1))) ++count;
  if (count == 0) return Debug::LogError("Random Name Not Found!!");
  input.SetValue(Common::Locale::Get(key(engine::Random::Range(1, count + 1))));
}

bool HeroName::IsGiven(const InputField& input) {
  constexpr const char* Separators = ",#|";  // in the server's lists
  const std::string& name = input.Value();
  const bool isEmpty = name.empty(), isGood = !isEmpty && name.find_first_of(Separators) == std::string::npos;
  if (!isGood) DialogController::Show("LABEL_TITLE_ERR", isEmpty ? "UI_C22_06" : "SUB_ERR_MSG_140");
  return isGood;
}
