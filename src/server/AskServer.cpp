/*
 * Runs an action that may send requests and, if its question is still unanswered once nothing is
 * under way, goes on with a fallback. During `Run`, `runningQuestion` names the question, so
 * `OfNewRequest` gives it out for requests made meanwhile; replies are handled in a further `Run`,
 * which ties follow-up requests to the same question. `OnSend` enters it in `openQuestions`, and
 * nothing there is settled until `Update` is called.
 */
#include "server/AskServer.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "app/state/GameStateController.h"
#include "server/MRequestController.h"
#include "tutorial/TutorialController.h"
#include "ui/dialog/DialogOrder.h"

using engine::Action;
using Question = ServerQuestion;

// Owns its questions: an entry keeps its question alive until `Update` removes it, even if no
// request holds it any more.
static engine::Global<std::vector<Question::Ptr>> openQuestions;
static engine::Global<Question::Ptr> runningQuestion;

// The one that runs, or to which the game is on its way.
static engine::Identity StateAhead() {
  const auto* states = CV::GameStateController::GetInstance();
  return {(states->nextState() ? states->nextState() : states->currentState()).get()};
}

void AskServer(const Action<>& ask, Action<> otherwise) {
  std::make_shared<Question>(Question::Waiter{.otherwise = std::move(otherwise)})->Run(ask);
}

void AskServer(const Action<const Action<>&>& ask, Action<> then, Action<> otherwise) {
  auto isWaiting = std::make_shared<bool>(true);
  const Action<> answer = [isWaiting, then = std::move(then)] {
    *isWaiting = false;
    then();
  };
  auto question =
      std::make_shared<Question>(Question::Waiter{[isWaiting] { return *isWaiting; }, std::move(otherwise)});
  // `ask` may be captured by reference because `Run` calls it before returning; `answer` is copied
  // and may be called much later.
  question->Run([&] { ask(answer); });
}

Question::ServerQuestion(Waiter waiter)
    : _waiter(std::move(waiter)), _dialogsBefore(DialogOrder::CountOpened()), _state(StateAhead()) {}

void Question::Run(const Action<>& asking) {
  if (_waiter.isWaiting && !std::exchange(_hasBegun, true)) _Watch();  // perhaps there is nothing to send
  struct Turn {
    Ptr outer;
    // Restores the outer question even if `asking` throws, so nested runs don't leave their
    // requests to the wrong question.
    ~Turn() { *runningQuestion = std::move(outer); }
  } turn{std::exchange(*runningQuestion, shared_from_this())};
  asking();
}

Question::Ptr Question::OfNewRequest() {
  return *runningQuestion ? *runningQuestion : std::make_shared<Question>(Waiter());
}

void Question::OnSend(const CV::BestRequest* request) {
  std::erase(_unanswered, request);  // it is sent again
  _unanswered.emplace_back(request);
  _Watch();
}

void Question::OnReply(const CV::BestRequest* request, const Action<>& handle) {
  std::erase(_unanswered, request);
  Run(handle);
}

void Question::_Watch() {
  Ptr self = shared_from_this();
  if (std::ranges::find(*openQuestions, self) == openQuestions->end()) openQuestions->push_back(self);
}

bool Question::_IsUnderWay() const {
  using enum CV::BestRequest::RequestStates;
  return MRequestController::GetInstance()->IsBusy() ||
         std::ranges::any_of(_unanswered, [](const auto& request) {
           return request && (request->state() == Start || request->state() == Connecting);
         });
}

bool Question::_IsPlayerElsewhere() const {
  return StateAhead() != _state;
}

// The player still reads, or is on his way to where the question belongs. On the way to the title, he has
// read enough.
bool Question::_HasToWait() const {
  const auto* states = CV::GameStateController::GetInstance();
  return (DialogOrder::IsOpenSince(_dialogsBefore) &&
          !states->IsHeadingFor(IGameState::State::LaunchState)) ||
         (_waiter.givesWay && states->nextState());
}

void Question::_GoOn() const {
  if (_waiter.givesWay) {
    if (_IsPlayerElsewhere()) return;
    auto* tutorial = TutorialController::GetInstance();
    if (tutorial->IsAnyRunning()) return tutorial->RetryStep();
  }
  _waiter.otherwise();
}

// The newest first: how it goes on may be what an older one waits for.
void Question::Update() {
  // Works on a copy, since `_GoOn` may ask anew and change `openQuestions`. The question is also
  // removed before it goes on: if the fallback sends through it again, `_Watch` enters it afresh
  // and that entry stays.
  const std::vector<Ptr> questions(*openQuestions);
  for (const Ptr& question : questions | std::views::reverse) {
    if (question->_IsUnderWay()) continue;
    const bool isAnswered = question->_IsAnswered();
    if (!isAnswered && question->_HasToWait()) continue;
    std::erase(*openQuestions, question);
    if (!isAnswered) question->_GoOn();
  }
}
