#pragma once

#include <vector>

#include "data/game/GameEnums.h"
#include "screens/shop/gacha/GachaPage.h"
#include "ui/icon/CardFigure.h"

namespace engine {
class Animator;
class Label;
class ParticleSystem;
}  // namespace engine

// The show of one draw: a book opens and lets a page fly for each card, the guide ranks some of them up, the
// pages turn one after the other, and a card that is new to the player gets the whole screen. Taps and the
// ends of animations move it from state to state.
class GachaPerformance : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr size_t card_page_max = 10;

  enum class State {
    Loading,  // the figures of new cards
    Enter,    // the book is shut
    WaitOpenCard,
    WaitTapToShow,  // the pages are out
    StartShowCard,
    ShowCard,
    ShowingNewCard_1,
    ShowingNewCard_2,
    WaitNewCardBack,
    WaitLeave,
    Leaving,
    WaitDestroy
  };

  // The host calls these in this order, the last in place of destroying it.
  void Init();
  void Reset();
  void StartPerformance(const std::vector<uint32_t>& cardIds, std::vector<uint32_t> newCardList,
                        engine::Action<> leaveCallback, engine::Action<> closeCallback);
  void Dismantle();

  State CurrentState() const { return _currState; }
  const std::vector<GachaPage>& Pages() const { return _pages; }

  void Skip();
  void OnClickGachaBackground();
  void OnClickNewCardBack();
  void OnClickShareButton();

  void OnCreated() override;
  void OnStarted() override;
  void OnLateUpdate() override;

  bool isSelfInit = false;  // it plays by itself, for a look at its art

 private:
  using Thing = engine::Ref<engine::SceneObject>;

  Thing _Part(const std::string& path) const { return Object()->Find(path); }
  void _MakeSkipButton();
  void _SetUpPages(const std::vector<uint32_t>& cardIds);
  void _Foreshadow();
  engine::Routine _Shine();

  void _SetState(State state);
  void _Play(const std::string& state);
  bool _IsSingle() const { return _pages.size() == 1; }
  bool _IsNewCard(size_t index) const;

  void _OnBookOpened();
  engine::Routine _GuideRanksUp();
  void _ChangeCard();
  void _ShowNextCard();
  void _OpenNewCardView();
  void _StopPerformance();

  // From the template.
  engine::Ref<engine::Animator> _animator;
  Thing _newCardView;
  engine::Ref<engine::Label> _newCardName, _hint;
  engine::Ref<engine::ParticleSystem> glowObject, ringObject;

  Thing _gachaTransform, _skipBTN, _meisukeGO, _bookOpenEffectGO;
  engine::Ref<engine::Animator> _newCardAnimator;
  CardFigure _newCardSpineChar;

  std::vector<GachaPage> _pages;
  std::vector<uint32_t> _newCardList;
  Game::Rare _maxRarity = Game::Rare::N;
  State _currState = State::Loading;
  size_t _currCardIdx = 0;
  bool skipFlag = false;  // the pages have dropped their disguises
  engine::Action<> _onLeaveCallback, _onCloseCallback;
};
