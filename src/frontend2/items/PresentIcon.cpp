/*
 * Fills one row from its mail and claims that mail when the button is pressed. The reply comes to
 * _OnClaimed, which either tells why nothing was received and leaves the row, or shows the reward
 * and destroys the row. The action given to Init is passed on to the buttons of that last dialog.
 */
#include "frontend2/items/PresentIcon.h"

#include "data/rewards/UserMail.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "server/logic/UserMailLogic.h"

using Common::Locale;

DESCRIBE(PresentIcon, engine::Component, {"name", &PresentIcon::itemName},
         {"description", &PresentIcon::descriptionText}, {"term", &PresentIcon::termText},
         {"limit", &PresentIcon::limitText}, {"receive", &PresentIcon::receiveButton},
         {"icon", &PresentIcon::rewardIcon}, {"OnClickReceiveButton", &PresentIcon::OnClickReceiveButton})

void PresentIcon::Init(std::shared_ptr<UserMail> presentData, engine::Action<> receiveAction) {
  _data = std::move(presentData);
  _receiveAction = std::move(receiveAction);
  const Content& reward = *_data->reward;
  rewardIcon->SetSprite(SpriteAtlassManager::Instance()->GetRewardIcon(reward));
  termText->SetText(_data->createTime());
  limitText->SetText(_data->expireTime());
  itemName->SetText(reward.text());
  descriptionText->SetText(_data->message);
}

void PresentIcon::OnClickReceiveButton() {
  UserMailLogic::GetInstance()->ClaimMailReward(_data->id, {this, &PresentIcon::_OnClaimed});
}

void PresentIcon::_OnClaimed(const UserMailLogic::Contents& received) {
  const std::string head = "受け取り結果";
  // Nothing received means that the mail is still waiting, so the row stays and can be tried
  // again.
  if (received.empty()) {
    KOVA_Manager::Instance()->DialogPush(head, UserMailLogic::TellFull({_data}));
    return;
  }
  auto dialog = KOVA_Manager::Instance()->DialogPush(head, _data->reward->text() + "\nを受け取りました");
  // Either way out of the dialog runs the action. The row is destroyed by then, so a count of the
  // open rows no longer includes it.
  for (const auto& button : {dialog->m_Dialog_EnterButton, dialog->m_Dialog_CloseButton})
    button->onClick.Add(_receiveAction);
  // This comes last, since the lines above still use the row's members.
  engine::Destroy(Object());
}
