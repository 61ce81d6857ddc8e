/*
 * Gives a button a second sprite above its own, which marks it as the chosen tab. Dress has to run
 * before Mark, which finds that sprite by the name set there.
 */
#include "guild/friends/PageTab.h"

#include "engine/widgets/SpriteWidget.h"
#include "ui/ShortcutExtensions.h"

using engine::SpriteWidget;

void PageTab::Dress(const Tab& tab) {
  auto face = tab->Object()->GetComponent<SpriteWidget>();
  auto chosen = CV::ShortcutExtensions::CreateSprite(tab->Object(), face->GetAtlas(), "PAGE2_ON", {});
  chosen->Object()->SetName("Sprite");
  for (const auto& sprite : {face, chosen}) sprite->SetKind(engine::SpriteShape::Kind::Sliced);
  // Covers the face exactly and stays below the label: a face at depth 5 puts this sprite at 6 and
  // the label at 7.
  chosen->SetSize(face->Width(), face->Height());
  chosen->SetDepth(face->Depth() + 1);
  LabelOf(tab)->SetDepth(face->Depth() + 2);
}

PageTab::Tab PageTab::Copy(const Tab& tab, const std::string& name, engine::Vector3 place) {
  engine::Ref<engine::SceneObject> copy = tab->Object()->Copy(tab->Object()->Parent());
  copy->SetName(name);
  copy->SetLocalPosition(place);
  return copy->GetComponent<engine::Button>();
}

engine::Ref<engine::Label> PageTab::LabelOf(const Tab& tab) {
  return tab->Object()->Find("Label")->GetComponent<engine::Label>();
}

void PageTab::Mark(const Tab& tab, bool isChosen) {
  tab->Object()->Find("Sprite")->SetActive(isChosen);
}
