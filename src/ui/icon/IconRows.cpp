/*
 * Puts borrowed card and reward icons on a line of a dialog and hands them back when it is
 * dismissed. AddTutors and AddContents make a line and call Put for each entry, which takes an
 * icon from its manager, hangs it below the line and then fills it. GiveBack goes by the children
 * of the line, so it doesn't return an icon that has been moved elsewhere.
 */
#include "ui/icon/IconRows.h"

#include "ui/PsdUITools.h"
#include "ui/dialog/DialogInfo.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

namespace {

constexpr int Width = 540, Height = 230, IconDepth = 10;
constexpr size_t Columns = 5, MostIcons = 10;
constexpr float Pitch = 90, Scale = 0.8f;

// Index 7 is in row 1 and column 2, so it lands at x = -180 + 180 = 0 and y = 50 - 90 = -40.
Vector3 PlaceOf(size_t index) {
  size_t row = index / Columns;
  return {-180 + Pitch * static_cast<float>(index % Columns), 50 - Pitch * static_cast<float>(row)};
}

template <class Icon>
void Hang(const Ref<Icon>& icon, const IconRows::Line& line, Vector3 place) {
  icon->Object()->SetParent(line, SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition(place);
  icon->SetDepth(IconDepth);
}

void GiveBack(const IconRows::Line& line) {
  if (!line) return;
  // This walks over a copy, as returning an icon can give it another parent and so change the list
  // of children.
  for (SceneObject* child : std::vector(line->Children())) {
    if (auto card = child->GetComponent<CardIcon>()) CardIconManager::GetInstance()->Return(card);
    if (auto reward = child->GetComponent<RewardIcon>()) RewardIconManager::GetInstance()->Return(reward);
  }
  // The line goes last, since icons still below it would be destroyed along with it.
  engine::Destroy(line);
}

}  // namespace

IconRows::Line IconRows::AddLine(DialogInfo& dialog, int width, int height) {
  Line line = PsdUITools::CreateUIGameObject("Icons");
  line->AddComponent<engine::Widget>()->SetSize(width, height);
  dialog.AddLine({std::make_shared<DialogCustomObject>(line)
                      ->SetSize(static_cast<float>(width), static_cast<float>(height))
                      ->SetAlignment(DialogItem::Alignment::Center)});
  // The former callback is kept by value and called at the end, so calls form a chain: with two
  // lines on a dialog the second is emptied first, then the first.
  dialog.dismissCallback = [line, next = dialog.dismissCallback] {
    GiveBack(line);
    next();
  };
  return line;
}

Ref<CardIcon> IconRows::Put(const Line& line, std::shared_ptr<Tutor> tutor, Vector3 place) {
  Ref<CardIcon> icon = CardIconManager::GetInstance()->Get();
  Hang(icon, line, place);
  icon->ShowStatus(CardIcon::ShowType::Colored);
  icon->SetupTutor(std::move(tutor));
  // A pooled icon can still carry the mark and bonus of its last use, so both are set here.
  icon->ShowNew(false);
  icon->SetEventBonus(0);
  icon->LetTouchesThrough();
  return icon;
}

Ref<RewardIcon> IconRows::Put(const Line& line, std::shared_ptr<Content> content, Vector3 place) {
  Ref<RewardIcon> icon = RewardIconManager::GetInstance()->Get();
  Hang(icon, line, place);
  icon->SetReward(std::move(content), true);
  return icon;
}

std::vector<Ref<CardIcon>> IconRows::AddTutors(DialogInfo& dialog,
                                               const std::vector<std::shared_ptr<Tutor>>& tutors) {
  // Even an empty list adds a line of full size to the dialog.
  Line line = AddLine(dialog, Width, Height);
  std::vector<Ref<CardIcon>> icons;
  for (size_t i = 0; i < std::min(tutors.size(), MostIcons); ++i) {
    icons.push_back(Put(line, tutors[i], PlaceOf(i)));
    icons.back()->Object()->SetLocalScale({Scale, Scale, 1});
  }
  return icons;
}

std::vector<Ref<RewardIcon>> IconRows::AddContents(DialogInfo& dialog,
                                                   const std::vector<std::shared_ptr<Content>>& contents,
                                                   bool showAmounts) {
  Line line = AddLine(dialog, Width, Height);
  std::vector<Ref<RewardIcon>> icons;
  for (size_t i = 0; i < std::min(contents.size(), MostIcons); ++i) {
    icons.push_back(Put(line, contents[i], PlaceOf(i)));
    icons.back()->SetScale(Scale);
    // Put asks for the amount even if it is 1, so the text is there already and a stack of 0
    // empties it.
    if (!showAmounts) icons.back()->SetStackNum(0);
  }
  return icons;
}
