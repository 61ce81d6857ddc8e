/*
 * Fetches the player's mails, claims them singly or together, and words the outcome of a joint
 * claim. The list lies in the profile. An accepted claim takes a fixed path: the rewards go into
 * the profile, the claimed mails are marked or removed, the reminder is set from what is left, and
 * the caller's action runs last. The queries judge mails by the profile as it stands and send
 * nothing.
 */
#include "server/logic/UserMailLogic.h"

#include "app/GameControl.h"
#include "app/NotificationController.h"
#include "data/records/RecordList.h"
#include "data/rewards/ShopReplies.h"
#include "data/rewards/UserMail.h"
#include "foundation/text/Locale.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"

using engine::Action;
using LocalPlayer::Profile;
using Server::Json::MailBoxClaimJson;
using Mails = UserMailLogic::Mails;

namespace {

constexpr int32_t ReminderHour = 13, SecondsADay = 86400;

// A copy of the list, empty as long as none was fetched. Adding or erasing leaves the profile
// alone until SetUserMail(), but the mails are shared, so a change to one of them shows in the
// profile at once.
Mails AllMails() {
  return Profile().mails().value_or(Mails());
}

// The names of what they bring, each once: "スタミナと育成チケット".
std::string WhatIsFull(const Mails& mails) {
  // A vector that is searched, not a set, keeps the names in the order of the mails.
  std::vector<std::string> names;
  for (const auto& mail : mails) {
    const Game::ContentType type = mail->reward->rewardType();
    std::string name = type == Game::ContentType::Tutor  ? Common::Locale::Get("UI_F09_TAB_TUTOR")
                       : type == Game::ContentType::Hero ? Common::Locale::Get("UI_F09_TAB_HERO")
                                                         : mail->reward->contentTypeText();
    if (std::ranges::find(names, name) == names.end()) names.push_back(std::move(name));
  }
  return Common::Locale::AndJoin(names);
}

// The hour of reminders that began last before this time.
int64_t ReminderHourBefore(CV::Timestamp time) {
  // Before 13:00 that day's hour is still to come, so it steps back a day: 09:00 on the 5th gives
  // 13:00 on the 4th, while 13:00 on the 5th gives itself.
  DateTime clock = time.ToUserDateTime();
  int64_t onThatDay = UnixTime::FromDateTime({clock.year, clock.month, clock.day, ReminderHour});
  return clock.hour < ReminderHour ? onThatDay - SecondsADay : onThatDay;
}

// Of the mail that expires first. The very next hour of reminders is too soon for one. Without any, a time
// that is over takes the place of an earlier reminder.
void ScheduleReminder() {
  constexpr int64_t Never = 1;
  // At 10:00 on the 5th this is 13:00 on the 5th. A mail that expires at 20:00 that day falls on
  // the same hour and is passed over. One that expires at 14:00 on the 6th gets its reminder at
  // 13:00 on the 6th.
  int64_t next = ReminderHourBefore(Common::ServerTime::UnixTimestampNow()) + SecondsADay;
  std::optional<int64_t> earliest;
  for (const auto& mail : AllMails()) {
    int64_t time = ReminderHourBefore(mail->GetExpireTime());
    // Claimed mails have to be tested for, since those of the operators stay in the list. The
    // first match becomes the minimum through `value_or(time)`.
    if (!mail->isExpired() && !mail->isClaimed && time > next)
      earliest = std::min(time, earliest.value_or(time));
  }
  NotificationController::GetInstance()->UpdateUserMailNotification(
      CV::Timestamp(static_cast<int32_t>(earliest.value_or(Never))));
}

// A claimed mail goes, unless the operators wrote it.
void Settle(int32_t mailId) {
  // An id that isn't in the list is ignored, so callers can pass on ids from a reply as they come.
  std::shared_ptr<UserMail> mail = UserMailLogic::GetInstance()->GetMailById(mailId);
  if (!mail) return;
  if (mail->type == Game::MailType::System) {
    mail->isClaimed = true;
  } else {
    Mails others = AllMails();
    // Compares pointers, which works because the copied list holds the same objects that
    // GetMailById() searches.
    std::erase(others, mail);
    Profile().SetUserMail(std::move(others));
  }
}

// The list is out of date, and a new login mends that.
void OnClaimRefused(const MailBoxClaimJson& reply) {
  constexpr int32_t MailHasExpired = 402;
  if (reply.errorDetail.subcode == MailHasExpired)
    GameControl::GetInstance()->DoAPIErrorDailyUpdateFlow(reply);
  else
    GameControl::GetInstance()->DoAPIErrorDailyUpdateFlow(reply.errorDetail.subcode);
}

}  // namespace

void UserMailLogic::RequestMailList(Action<> onComplete) {
  API::MailBoxList([onComplete = std::move(onComplete)](const Server::Json::MailBoxListJson& reply) {
    // After a refusal the mails fetched earlier go too, and the reminder stays as it was set.
    if (reply.respond != 1) {
      Profile().SetUserMail({});
      return LocalPlayer::ShowRefusal(reply);
    }
    Profile().SetUserMail(ReadRecords<UserMail>(reply.data.rewards, "mails"));
    // Has to follow SetUserMail(), as it reads the mails from the profile.
    ScheduleReminder();
    onComplete();
  });
}

Mails UserMailLogic::GetMailByContent(Game::ContentType type) const {
  Mails mails = AllMails();
  // Relies on each mail having a reward.
  std::erase_if(mails, [=](const auto& mail) { return mail->reward->rewardType() != type; });
  return mails;
}

std::shared_ptr<UserMail> UserMailLogic::GetMailById(int32_t mailId) const {
  // The null that GetMailByIndex() gives past the end stops the loop. Without a fetched list that
  // is already so at index 0.
  for (int32_t index = 0; auto mail = GetMailByIndex(index); ++index)
    if (mail->id == mailId) return mail;
  return nullptr;
}

std::shared_ptr<UserMail> UserMailLogic::GetMailByIndex(int32_t index) const {
  const auto& mails = Profile().mails();
  return mails && index >= 0 && index < std::ssize(*mails) ? (*mails)[static_cast<size_t>(index)] : nullptr;
}

// The amount plays no part: stamina that is one below its maximum is enough for a mail of any
// size.
bool UserMailLogic::CanClaimMailReward(const UserMail* mail) const {
  if (!mail || mail->isClaimed || mail->isExpired()) return false;
  switch (mail->reward->rewardType()) {
    case Game::ContentType::Stamina:
      return UserProfileLogic::GetInstance()->CanClaimStamina();
    case Game::ContentType::Ticket:
      return UserProfileLogic::GetInstance()->CanClaimTicket();
    default:
      return true;
  }
}

int32_t UserMailLogic::GetClaimAllMailRewardCount(Game::ContentType type) const {
  // Each mail is judged alone against the present profile, so two stamina mails both count even if
  // the first would fill it up. The sum has 64 bits and is capped, so it can't wrap to a negative
  // count.
  int64_t sum = 0;
  for (const auto& mail : GetMailByContent(type))
    if (CanClaimMailReward(mail.get())) sum += mail->reward->amount();
  return static_cast<int32_t>(std::min<int64_t>(sum, INT32_MAX));
}

void UserMailLogic::ClaimMailReward(int32_t mailId, Action<const Contents&> onComplete) {
  API::MailBoxClaim(mailId, [mailId, onComplete = std::move(onComplete)](const MailBoxClaimJson& reply) {
    if (reply.respond != 1) return OnClaimRefused(reply);
    Contents received = UserProfileLogic::GetInstance()->UpdateProfile(reply);
    // If the reply brought nothing, the mail stays in the list unclaimed.
    if (!received.empty()) Settle(mailId);
    ScheduleReminder();
    onComplete(received);
  });
}

void UserMailLogic::ClaimAllMailReward(Game::ContentType type,
                                       Action<const Contents&, const Mails&, const Mails&> onComplete,
                                       bool all_flag) {
  API::MailBoxClaimAll(type, all_flag, [onComplete = std::move(onComplete)](const MailBoxClaimJson& reply) {
    if (reply.respond != 1) return OnClaimRefused(reply);
    Contents received = UserProfileLogic::GetInstance()->UpdateProfile(reply);
    Mails claimed, listed;
    // The claimed mails come either as bare ids or as full records. With ids, both lists reach the
    // action empty.
    if (reply.data.claimedRewardIds) {
      for (const std::string& id : *reply.data.claimedRewardIds) Settle(ReadNumber<int32_t>(id).value_or(0));
    } else if (reply.data.claimedReward) {
      claimed = ReadRecords<UserMail>(reply.data.claimedReward, "claimed mails");
      listed = ReadRecords<UserMail>(reply.data.rewards, "mails");
      for (const auto& mail : claimed) Settle(mail->id);
    }
    ScheduleReminder();
    onComplete(received, claimed, listed);
  });
}

std::string UserMailLogic::ClaimAllHeading(const Mails& claimed, const Mails& left) {
  using Common::Locale;
  // With nothing claimed the heading explains why. If nothing is left either, TellFull() gives the
  // text for an empty box.
  if (claimed.empty()) return TellFull(left);
  std::string remark;
  if (!left.empty())
    remark =
        Locale::Get("MAIL_CLIAMEALL_REMAINING_MES", "@NUM", left.size(), "@NAME", WhatIsFull(left)) + "\n";
  return remark + Locale::Get("MAIL_CLIAMEALL_GET_MES");
}

std::string UserMailLogic::TellFull(const Mails& left) {
  if (left.empty()) return Common::Locale::Get("D_PRESENTBOX_TEXT_EMPTY");
  return Common::Locale::Get("MAIL_CLIAMEALL_ALL_MISS", "@NAME", WhatIsFull(left));
}
