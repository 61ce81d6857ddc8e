/*
 * Shows the waiting presents and runs the claim of all of them. Open first asks the server for the
 * mail list, and the reply leads to _Show, which builds a dialog with a row for each mail and a
 * count of the open ones. The enter button goes through a question to ClaimAllMailReward, whose
 * reply ends in ShowResult, and the action of that result opens the box anew. A row that has
 * received its own mail calls back to _ShowCount.
 */
#include "frontend2/header/PresentBox.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "data/rewards/UserMail.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/KOVAHeader.h"
#include "frontend2/items/PresentIcon.h"
#include "frontend2/parts/ScrollContent.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMailLogic.h"

using Common::Locale;
using engine::CanvasText;
using engine::Ref;
using Mails = UserMailLogic::Mails;

DESCRIBE(PresentBox, engine::Component)

namespace {

constexpr float ListSize = 600, RowSpacing = 20, ListPadding = 10;
constexpr size_t MostLinesOfMessage = 12;

std::shared_ptr<engine::Template> Load(const char* name) {
  return CV::ResourceManager::GetInstance()->Load(name);
}

Ref<ScrollContent> AddList(KOVA_DialogBase& dialog) {
  Ref<ScrollContent> list = dialog.SetUpDialog(Load("ScrollContent"))->GetComponent<ScrollContent>();
  list->Resize(ListSize, ListSize);
  list->SetUp(RowSpacing, ListPadding, ListPadding, 0, 0);
  return list;
}

// A line for each kind of reward, with its sum. The reply's own list has only one place for each kind.
std::vector<std::string> SumLines(const Mails& claimed) {
  using Sum = std::pair<std::string, int64_t>;
  // Kinds stay in the order in which they first appear, and the shown name is what tells them
  // apart. Claims of 5 A, 3 B and 2 A give the lines A with 7 and B with 3.
  std::vector<Sum> sums;
  for (const auto& mail : claimed) {
    std::string name = mail->reward->contentTypeText();
    auto sum = std::ranges::find(sums, name, &Sum::first);
    // Adding may move the vector's storage, so the iterator that emplace returns is the one to go
    // on with.
    if (sum == sums.end()) sum = sums.emplace(sum, std::move(name), 0);
    sum->second += mail->reward->amount();
  }
  std::vector<std::string> lines;
  lines.reserve(sums.size());
  for (const auto& [name, amount] : sums)
    lines.push_back(name + Locale::Get("D_GENERAL_TEXT_INVENTRY", "{0}", amount));
  return lines;
}

// Presents lie behind the header, which may have gone while a reply was on its way: into a battle, for one,
// that another player has begun.
bool IsHeaderThere() {
  return KOVAHeader::instance()->IsShown();
}

void ShowResult(const UserMailLogic::Contents&, const Mails& claimed, const Mails& remaining) {
  if (!IsHeaderThere()) return;
  std::string message = UserMailLogic::ClaimAllHeading(claimed, remaining);
  std::vector<std::string> lines = SumLines(claimed);
  // 12 lines still go below the heading; from 13 on the message holds the heading alone and all
  // lines go into the list.
  bool needsList = lines.size() > MostLinesOfMessage;
  if (!needsList)
    for (const std::string& line : lines) message += "\n" + line;

  Ref<KOVA_DialogBase> dialog =
      KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_J01_7"), message, {}, [] {
        // Open loads the mail list again, so what couldn't be claimed returns as rows. The false
        // keeps the box silent this time.
        KOVA_Manager::Instance()->DialogDelete();
        PresentBox::Open(false);
      });
  dialog->CloseButtonActive(false);
  if (!needsList) return;
  Ref<ScrollContent> list = AddList(*dialog);
  for (const std::string& line : lines)
    list->CreateChild(Load("PresentNumText"))->GetComponent<CanvasText>()->SetText(line);
}

}  // namespace

void PresentBox::Open(bool playVoice) {
  UserMailLogic::GetInstance()->RequestMailList([playVoice] { _Show(playVoice); });
}

void PresentBox::_Show(bool playVoice) {
  if (!IsHeaderThere()) return;
  if (playVoice) {
    bool isEmpty = LocalPlayer::Profile().mailCount() == 0;
    SoundManager::GetInstance()->PlayVO(isEmpty ? VoiceOver::VO_Mail_1 : VoiceOver::VO_Mail_2);
  }
  Ref<KOVA_DialogBase> dialog = KOVA_Manager::Instance()->DialogPush(
      Locale::Get("D_PRESENTBOX_HEADING_PRESENT"), Locale::Get("D_PRESENTBOX_TEXT_PRESENT"));
  Ref<PresentBox> box = dialog->Object()->AddComponent<PresentBox>();
  dialog->SetUpDialog({box, &PresentBox::_OnEnter}, {}, {dialog, &KOVA_DialogBase::PopOut});
  dialog->SetUpDialogButtonText(Locale::Get("D_PRESENTBOX_BUTTON_PRESENT"), "", "");
  // The list and the count text must be set before the last two calls, which use them, and the
  // rows must exist before they are counted.
  box->_list = AddList(*dialog);
  box->_countText = dialog->SetUpDialog(Load("PresentNumText"))->GetComponent<CanvasText>();
  box->_AddRows();
  box->_ShowCount();
}

void PresentBox::_AddRows() {
  // While they are hidden, the rows aren't arranged anew for each one that is added.
  _list->ParentTransForm()->SetActive(false);
  std::shared_ptr<engine::Template> row = Load("PresentIcon");
  // A profile without a mail list is treated like one with an empty list.
  for (const auto& mail : LocalPlayer::Profile().mails().value_or(Mails())) {
    _rows.push_back(_list->CreateChild(row)->GetComponent<PresentIcon>());
    _rows.back()->Init(mail, {this, &PresentBox::_ShowCount});
  }
  _list->ParentTransForm()->SetActive(true);
}

// Received rows are not taken out of _rows; their references turn false once the object is
// destroyed. With 5 rows made and 2 received this gives 3.
int PresentBox::_OpenCount() const {
  return static_cast<int>(
      std::ranges::count_if(_rows, [](const Ref<PresentIcon>& row) { return bool(row); }));
}

void PresentBox::_ShowCount() {
  int count = _OpenCount();
  _countText->SetText(
      Locale::Get("D_GENERAL_TEXT_CHANGENUM", "{0}", count, "{1}", KOVAHeader::presentMaxCount));
  // The placeholder is itself a child of the list, so a later call doesn't add a second one.
  if (_list->ParentTransForm()->ChildCount() == 0) _list->CreateChild(Load("PresentBoxEmpty"));
}

void PresentBox::_OnEnter() {
  if (_OpenCount() > 0) ReceiveAll();
}

void PresentBox::ReceiveAll() {
  Ref<KOVA_DialogBase> question =
      KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_J01_7"), Locale::Get("MAIL_CLIAMEALL_CONFIRM"));
  // Nothing is claimed before enter is pressed; the other action only takes the question away.
  question->SetUpDialog(
      [] { UserMailLogic::GetInstance()->ClaimAllMailReward(Game::ContentType::Diamond, &ShowResult, true); },
      {}, {question, &KOVA_DialogBase::PopOut});
}
