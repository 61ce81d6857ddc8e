/*
 * Brings the guide in with her normal pose and her balloon, over a mask that is made first. All
 * popping in and out goes through _Pop, which scales an object between nothing and full size.
 */
#include "frontend2/tutorial/Tutorial_Mei.h"

#include "engine/animation/Tween.h"
#include "frontend2/KOVA_Manager.h"

DESCRIBE(Tutorial_Mei, engine::Component, {"button", &Tutorial_Mei::BackButton},
         {"back", &Tutorial_Mei::BackImage}, {"girl", &Tutorial_Mei::Mei_Base},
         {"pose", &Tutorial_Mei::Mei_Image}, {"balloon", &Tutorial_Mei::TextBalloon},
         {"text", &Tutorial_Mei::TipsText})

void Tutorial_Mei::OnStarted() {
  MeiChange(TutorialMeiType::Normal);
  WIDA_MASK = KOVA_Manager::Instance()->InstanceWIDAMask(0.2f);
  MeiPopUp();
  TextBalloonPopUp();
}

void Tutorial_Mei::MeiChange(TutorialMeiType type) {
  // Exactly the image whose index equals the type stays on: Question, which is 2, shows the third.
  for (size_t i = 0; i < Mei_Image.size(); ++i) Mei_Image[i]->SetActive(i == static_cast<size_t>(type));
}

void Tutorial_Mei::_Pop(Thing group, bool up) {
  const engine::Vector3 none{0, 0, 0}, whole{1, 1, 1};
  group->SetLocalScale(up ? none : whole);
  // The object must be active for the tween to be seen, even when it shrinks. It is switched off
  // only on completion, and only when popping out.
  group->SetActive(true);
  engine::Tween::Scale(group, up ? whole : none, FADE_TIME)
      ->SetEase(engine::Ease::InOutBack)
      ->OnComplete({group, [group, up] { group->SetActive(up); }});
}
