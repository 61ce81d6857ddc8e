#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Action.h"

namespace CV {
class BestRequest;
}

// Whoever waits for the game server asks by `AskServer`, and says how the player goes on without an answer:
// some replies end in a dialog or in nothing, and their sender hears nothing (see `GameServer`).
//
// `otherwise` runs once, when nothing is under way any more and the player has closed the dialogs that have
// opened since, or has chosen the title. Where one of them has led him elsewhere, that way wins; in a
// tutorial, the step begins again. It also stands for what the replies ask for in turn.

// `ask` sends requests, whose callbacks hear of a refusal.
//
//   AskServer([=] { API::PvpEnter(…, onReply); }, &ReturnToStages);
void AskServer(const engine::Action<>& ask, engine::Action<> otherwise);

// `ask` calls a logic class, which shows a refusal by itself. It hands `then` on, and where that isn't
// called, `otherwise` is.
//
//   AskServer([](const Action<>& then) { GuildLogic::GetInstance()->RequestUserGuilds(then); },
//             {this, &GuildList::_Show}, {this, &GuildList::_Close});
void AskServer(const engine::Action<const engine::Action<>&>& ask, engine::Action<> then,
               engine::Action<> otherwise);

// One such question, from its first request to its end.
class ServerQuestion : public std::enable_shared_from_this<ServerQuestion> {
 public:
  using Ptr = std::shared_ptr<ServerQuestion>;
  struct Waiter {
    engine::Func<bool> isWaiting{};  // without one, any reply is an answer
    engine::Action<> otherwise{};
    bool givesWay = true;  // to wherever a dialog or a tutorial leads
  };

  explicit ServerQuestion(Waiter waiter);
  // Whatever is asked for meanwhile belongs to this question. Without `isWaiting`, one for which nothing is
  // ever sent has no end.
  void Run(const engine::Action<>& asking);

  // ---- For the request layer
  static Ptr OfNewRequest();                                                     // nobody may have asked
  void OnSend(const CV::BestRequest* request);                                   // none: it can't be sent
  void OnReply(const CV::BestRequest* request, const engine::Action<>& handle);  // that reaches its sender
  static void Update();

 private:
  bool _IsUnderWay() const;
  bool _IsAnswered() const { return _waiter.isWaiting ? !_waiter.isWaiting() : _unanswered.empty(); }
  bool _IsPlayerElsewhere() const;
  bool _HasToWait() const;
  void _Watch();
  void _GoOn() const;

  Waiter _waiter;
  std::vector<engine::Ref<const CV::BestRequest>> _unanswered;
  bool _hasBegun = false;
  int64_t _dialogsBefore;
  engine::Identity _state;  // for which it was asked
};
