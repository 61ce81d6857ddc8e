/*
 * Runs the draw as a state machine: taps and animation ends advance _currState, and OnLateUpdate
 * polls the animators. StartPerformance makes the pages, rolls which are disguised and waits for
 * the figures; later _ShowNextCard and OnLateUpdate hand control back and forth, with _currCardIdx
 * as the page in turn. A new card leaves that loop for its own view, and OnClickNewCardBack
 * returns to it. States are compared with < and >, so the order of the enum is part of the logic.
 */
#include "screens/shop/gacha/GachaPerformance.h"

#include "app/LaunchAnotherAppController.h"
#include "app/TouchController.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "data/cards/CardInfoController.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "engine/widgets/Panel.h"
#include "foundation/formats/MCSVFile.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "frontend2/header/HeaderManager.h"
#include "ui/SharedComponents.h"

using engine::Action;
using engine::Animator;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Seconds;
using engine::SkeletonAnimation;
using engine::Tween;
using Game::Rare;
using Glow = GachaPage::Glow;
using Show = GachaPerformance;
using State = GachaPerformance::State;

DESCRIBE(GachaPerformance, engine::Component, {"animator", &Show::_animator},
         {"newCardView", &Show::_newCardView}, {"newCardName", &Show::_newCardName}, {"hint", &Show::_hint},
         {"glow", &Show::glowObject}, {"ring", &Show::ringObject}, {"isSelfInit", &Show::isSelfInit},
         {"OnClickShareButton", &Show::OnClickShareButton})

namespace {

constexpr int SkipSortingOrder = 150, NewCardSortingOrder = 148;
constexpr engine::Vector3 SkipPlace{200, -490, 0}, OutOfSight{10000, 0, 0};
constexpr float GuideAside = 400, GuideY = -270, SingleGuideScale = 0.714f;

// In a hundred draws or pages.
constexpr int Disguised = 50, BookGlows = 69, GoldBookForUR = 31, RainbowPageForUR = 70;

constexpr struct {
  Rare rarity;
  const char *entrance, *stage;
} NewCardLooks[] = {{Rare::N, "Normal", "Effect_N"},
                    {Rare::R, "Rare", "Effect_R"},
                    {Rare::SR, "SuperRare", "Effect_SR"},
                    {Rare::UR, "UltraRare", "Effect_UR"}};

bool Happens(int percent) {
  return engine::Random::Range(0, 100) < percent;
}

bool HasEnded(const Ref<Animator>& animator) {
  return animator->StateTime() > 0.99f;
}

void Play(SfxId effect) {
  SoundManager::GetInstance()->PlaySoundEffect(effect);
}

// What heroes may look like after their raising.
bool IsLook(const TutorInfo& card) {
  return card.avatarInfo.role == Game::Role::SKIN;
}

const char* HintOf(State state) {
  switch (state) {
    case State::Enter:
      return "GACHA_TAP_TO_OPEN";
    case State::WaitTapToShow:
      return "GACHA_TAP_TO_TURN";
    case State::WaitNewCardBack:
    case State::WaitLeave:
      return "GACHA_TAP_TO_GO_ON";
    default:
      return nullptr;
  }
}

// Where a new card stands, and how large.
CardFigure::Look PlacementOf(int32_t cardId) {
  CardFigure::Look look{.sortingOrder = NewCardSortingOrder, .fade = 0};
  auto table = CV::MCSVFile::LoadResource("DrawGachaCharacterOffset");
  // Row 0 isn't read. A row with the card's own id overrides what was set before, while the
  // default row counts only as long as no scale is set. So for card 12 it doesn't matter which
  // comes first, default or 12: the values of 12 win.
  for (int32_t row = 1; table && row < table->NumRow(); ++row) {
    std::string key = table->GetString(row, 0);
    if (key != std::to_string(cardId) && (key != "default" || look.scale)) continue;
    look.place = engine::Vector3{table->GetFloat(row, 1), table->GetFloat(row, 2), 0};
    look.scale = table->GetFloat(row, 3);
  }
  return look;
}

}  // namespace

// ---- Setting up

void GachaPerformance::OnCreated() {
  HeaderManager::Instance()->HideHeader();
}

// Self play offers all collectable cards, of which _SetUpPages takes the first ten, and an empty
// list of new ones, so the full-screen view never opens.
void GachaPerformance::OnStarted() {
  if (!isSelfInit) return;
  std::vector<uint32_t> cards;
  for (const auto& card : CardInfoController::GetInstance()->GetCardInfos())
    if (card->isCollectable) cards.push_back(static_cast<uint32_t>(card->monsterId));
  Init();
  Reset();
  StartPerformance(cards, {}, {}, {});
}

// A second call returns at once, because _gachaTransform is already set; otherwise taps would be
// handled twice and a second skip button and guide would be made.
void GachaPerformance::Init() {
  if (_gachaTransform) return;
  _gachaTransform = _Part("Gacha");
  _newCardAnimator = _Part("Camera_NewCard/NewCard")->GetComponent<Animator>();
  for (auto [path, onTap] : {std::pair("Gacha/Background", &Show::OnClickGachaBackground),
                             {"Camera_NewCard/Black", &Show::OnClickNewCardBack}})
    _Part(path)->AddComponent<engine::TouchEvents>()->onClick.Add(
        {this, [this, handler = onTap](const Thing&) { (this->*handler)(); }});
  _MakeSkipButton();
  _meisukeGO =
      CV::ResourceManager::GetInstance()->Load("Gacha_Source/Spine/meisuke/gacha_meisuke")->Make(Object());
  _meisukeGO->GetComponent<SkeletonAnimation>()->speed = 2;
  _meisukeGO->SetActive(false);
}

// The button hangs below _gachaTransform, so it leaves the screen with the book when a new card's
// view moves that to OutOfSight.
void GachaPerformance::_MakeSkipButton() {
  Thing panel = SceneObject::Create("Panel For Skip Button", _gachaTransform);
  panel->SetLayer(SymbolicConstant::UI2DLayer);
  panel->AddComponent<engine::Panel>()->SetSortingOrder(SkipSortingOrder);
  _skipBTN = CV::SharedComponents::ShareGameObject(panel, {}, 0, "Skip Btn",
                                                   DialogButton::ButtonType::BottomBack, "LABEL_SKIP");
  _skipBTN->SetLocalPosition(SkipPlace);
  _skipBTN->SetLocalScale({1, 1, 1});
  _skipBTN->GetComponent<engine::Button>()->onClick.Add({this, [this](const Thing&) { Skip(); }});
}

// Hidden until the tap that opens the book, so Skip can't be tapped while the figures still load.
void GachaPerformance::Reset() {
  _skipBTN->SetActive(false);
}

// The list and the pages must be in place before _IsNewCard picks the figures to load. Until those
// have come the state is Loading, in which a tap on the book does nothing.
void GachaPerformance::StartPerformance(const std::vector<uint32_t>& cardIds,
                                        std::vector<uint32_t> newCardList, Action<> leaveCallback,
                                        Action<> closeCallback) {
  _newCardList = std::move(newCardList);
  _onLeaveCallback = std::move(leaveCallback);
  _onCloseCallback = std::move(closeCallback);
  _SetUpPages(cardIds);
  _SetState(State::Loading);
  _animator->Play("Idle");
  CV::ViewController::GetInstance()->SetTitleBerVisible(false);
  _Foreshadow();

  std::vector<int> figures;
  for (size_t i = 0; i < _pages.size(); ++i)
    if (_IsNewCard(i)) figures.push_back(_pages[i].Card().monsterId);
  SpineMonsterManager::GetInstance()->LoadMonstersWithMonsterId(
      figures, {this, [this] {
                  _SetState(State::Enter);
                  if (TouchController::GetInstance()->IsLock())
                    TouchController::GetInstance()->ForceEnableTouch();
                }});
}

// The limit counts pages made, not ids read: eleven ids with one unknown still give ten pages. An
// unknown id leaves no gap, since the index is the number of pages so far.
void GachaPerformance::_SetUpPages(const std::vector<uint32_t>& cardIds) {
  for (uint32_t id : cardIds) {
    if (_pages.size() == card_page_max) break;
    if (auto card = CardInfoController::GetInstance()->GetCardInfoWithId(static_cast<int32_t>(id)))
      _pages.emplace_back(_gachaTransform, static_cast<int>(_pages.size()), card);
    else
      Debug::LogError("a drawn card is unknown: " + std::to_string(id));
  }
}

// A rare card shows before its page does, but not always, and not always for all that it is.
void GachaPerformance::_Foreshadow() {
  for (GachaPage& page : _pages) {
    if (page.Card().rare() >= Rare::SR && Happens(Disguised)) page.Disguise();
    _maxRarity = std::max(_maxRarity, page.Card().rare());
  }
  if (_maxRarity < Rare::SR) return;
  if (Happens(BookGlows)) {
    glowObject->Play();
    ringObject->Play();
  }
  // A best card of SR gives the gold opening without a roll; above that, about 31 draws in a
  // hundred still show gold and the rest rainbow. With nothing from SR up, _bookOpenEffectGO stays
  // null, which the first tap checks for.
  bool isGold = _maxRarity == Rare::SR || Happens(GoldBookForUR);
  _bookOpenEffectGO = _Part(isGold ? "Gacha/Book/book_open_gold" : "Gacha/Book/book_open_rainbow");
  StartRoutine(_Shine());
}

Routine GachaPerformance::_Shine() {
  co_await Seconds(1);
  // The book may have opened within that second. _SetState has then already put the shine out, and
  // this would light it again beside the open pages.
  if (_currState <= State::WaitOpenCard) _Part("Gacha/Book/book_shine")->SetActive(true);
}

// ---- From state to state

void GachaPerformance::_SetState(State state) {
  _currState = state;
  const char* hint = HintOf(state);
  // _currCardIdx must already be past the new card when this state is set, as OnLateUpdate sees
  // to; hence the page one back.
  if (state == State::WaitNewCardBack && IsLook(_pages[_currCardIdx - 1].Card())) hint = "GACHA_NEW_LOOK";
  _hint->SetText(hint ? Common::Locale::Get(hint) : "");
  if (state > State::WaitOpenCard) _Part("Gacha/Book/book_shine")->SetActive(false);
  if (state == State::WaitLeave) _skipBTN->SetActive(false);
}

// A draw of one page has animator states of its own: "Gacha_Start" becomes "Single_Gacha_Start",
// and "Card_01" becomes "Single_Gacha_Card_01". With more pages the name is used as it is.
void GachaPerformance::_Play(const std::string& state) {
  std::string ofOne = state.starts_with("Gacha_") ? "Single_" + state : "Single_Gacha_" + state;
  _animator->Play(_IsSingle() ? ofOne : state);
}

// A second copy of a new card isn't new.
bool GachaPerformance::_IsNewCard(size_t index) const {
  auto idOf = [](const GachaPage& page) { return static_cast<uint32_t>(page.Card().monsterId); };
  uint32_t id = idOf(_pages[index]);
  // find gives the first page with this id, and comparing addresses tells whether that is the page
  // asked about: for pages 7, 9, 7 with 7 on the list, index 0 is new and index 2 isn't.
  return std::ranges::count(_newCardList, id) > 0 && &*std::ranges::find(_pages, id, idOf) == &_pages[index];
}

void GachaPerformance::OnClickGachaBackground() {
  if (_currState == State::Enter) {
    _SetState(State::WaitOpenCard);
    if (_bookOpenEffectGO) _bookOpenEffectGO->SetActive(true);
    _Play("Gacha_Start");
    _skipBTN->SetActive(true);
    Play(SfxId::SE_3017);
    Play(SfxId::SE_3018);
  } else if (_currState == State::WaitTapToShow) {
    _ChangeCard();
    _SetState(State::StartShowCard);
  } else if (_currState == State::WaitLeave) {
    _meisukeGO->SetActive(false);
    _Play("Out");
    _onLeaveCallback();
    _SetState(State::Leaving);
  }
}

// Brings the book back from OutOfSight and lets the background character move again, as
// _OpenNewCardView had stopped it. The index was raised before, so _ShowNextCard goes on with the
// following page.
void GachaPerformance::OnClickNewCardBack() {
  if (_currState != State::WaitNewCardBack) return;
  _newCardView->SetActive(false);
  _gachaTransform->SetLocalPosition({});
  _Part("Gacha/Background/Character")->GetComponent<SkeletonAnimation>()->speed = 1;
  _ShowNextCard();
}

void GachaPerformance::OnLateUpdate() {
  switch (_currState) {
    case State::WaitOpenCard:
      if (HasEnded(_animator)) _OnBookOpened();
      break;
    case State::StartShowCard:
      for (const GachaPage& page : _pages) {
        page.SetGlow(Glow::None);
        page.SetCardColor(engine::Color::White);
      }
      _ShowNextCard();
      break;
    case State::ShowCard:
      if (!HasEnded(_animator)) break;
      // The index stays on the new card through both of its entrances and rises when the second
      // has ended; raising it here would make ShowingNewCard_1 look up the rarity of the wrong
      // page.
      if (_IsNewCard(_currCardIdx)) return _OpenNewCardView();
      ++_currCardIdx;
      _ShowNextCard();
      break;
    case State::ShowingNewCard_1:
      if (!HasEnded(_newCardAnimator)) break;
      for (const auto& look : NewCardLooks)
        if (look.rarity == _pages[_currCardIdx].Card().rare()) _newCardAnimator->Play(look.entrance);
      _SetState(State::ShowingNewCard_2);
      break;
    case State::ShowingNewCard_2:
      if (!HasEnded(_newCardAnimator)) break;
      ++_currCardIdx;
      _SetState(State::WaitNewCardBack);
      break;
    case State::Leaving:
      for (const GachaPage& page : _pages) page.FollowHookColor();
      if (HasEnded(_animator)) _StopPerformance();
      break;
    default:
      break;
  }
}

// ---- The pages

void GachaPerformance::_OnBookOpened() {
  _SetState(State::WaitTapToShow);
  for (const GachaPage& page : _pages) {
    // A disguised page gets no glow, which would give its rarity away before the guide ranks it
    // up.
    if (page.IsDisguised() || page.Card().rare() < Rare::SR) continue;
    page.SetGlow(page.Card().rare() == Rare::UR && Happens(RainbowPageForUR) ? Glow::Rainbow : Glow::Gold);
  }
  if (std::ranges::any_of(_pages, &GachaPage::IsDisguised)) StartRoutine(_GuideRanksUp());
}

// It goes on when a tap has hidden the guide.
Routine GachaPerformance::_GuideRanksUp() {
  _meisukeGO->SetActive(true);
  _meisukeGO->GetComponent<SkeletonAnimation>()->Set(0, "gacha01", false);
  _meisukeGO->SetLocalPosition({GuideAside, GuideY, 0});
  if (_IsSingle()) _meisukeGO->SetLocalScale(_meisukeGO->LocalScale() * SingleGuideScale);
  Tween::MoveX(_meisukeGO, 0, 1.35)->SetEase(engine::Ease::Linear);
  co_await Seconds(2.35);
  for (const GachaPage& page : _pages) {
    if (!page.IsDisguised()) continue;
    // skipFlag is read after the wait, so a tap in the meantime leaves the ranking but drops the
    // cut-in. IsDisguised stays true after DropDisguise, which is const, so pages already revealed
    // pass through here as well.
    page.RankUp(!skipFlag);
    StartRoutine(GachaPage::CardRankUp(page.Mask()));
  }
  co_await Seconds(1);
  co_await Tween::MoveX(_meisukeGO, -GuideAside, 1.25)->SetEase(engine::Ease::Linear);
  _meisukeGO->SetActive(false);
}

// Both a tap on the pages and Skip come through here. skipFlag tells a _GuideRanksUp that is still
// waiting to leave out its cut-ins.
void GachaPerformance::_ChangeCard() {
  skipFlag = true;
  _meisukeGO->SetActive(false);
  for (const GachaPage& page : _pages) page.DropDisguise();
}

// After the last page, or at once when there are no pages, this leads to WaitLeave. The animator
// state counts from 1 in two digits: index 0 plays "Card_01", index 9 "Card_10".
void GachaPerformance::_ShowNextCard() {
  if (_currCardIdx == _pages.size()) return _SetState(State::WaitLeave);
  const GachaPage& page = _pages[_currCardIdx];
  _SetState(State::ShowCard);
  page.Burst();
  _Play("Card_" + ZeroPadded(static_cast<int32_t>(_currCardIdx) + 1, 2));
  Play(SfxId::SE_3019);
  if (page.Card().rare() == Rare::UR) SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Gacha_2);
}

void GachaPerformance::Skip() {
  if (_currState > State::ShowCard) return;  // the finger was down on the button before a new card came
  _ChangeCard();
  for (const GachaPage& page : _pages) {
    page.Burst();
    page.SetCardColor(engine::Color::White);
  }
  // Jumps to the state of the last page, "Card_10" for ten, passing over the views of new cards.
  // max keeps the number at 1 when there are no pages.
  _Play("Card_" + ZeroPadded(std::max(static_cast<int32_t>(_pages.size()), 1), 2));
  _SetState(State::WaitLeave);
}

// ---- A new card

void GachaPerformance::_OpenNewCardView() {
  const TutorInfo& card = _pages[_currCardIdx].Card();
  Thing stage = _newCardAnimator->Object();
  CardFigure::Look look = PlacementOf(card.monsterId);
  look.parent = stage->Find("Character/UR01");
  Ref<engine::Renderer> placeholder = look.parent->GetComponent<engine::Renderer>();
  look.onArrived = {placeholder, [placeholder] { placeholder->SetEnabled(false); }};
  _newCardSpineChar.Show(card.imageId(), look);
  _newCardName->SetText(card.name());
  stage->Find("Heading")->GetComponent<engine::SpriteRenderer>()->sprite =
      IsLook(card) ? "WORD_LOOK" : "WORD_NEW";

  // One view serves one new card after another, so whatever the last one left on is put out before
  // New_Card starts.
  for (const auto& other : NewCardLooks) stage->Find(other.stage)->SetActive(false);
  stage->Find("Character")->SetActive(false);
  _newCardView->SetActive(true);
  _newCardAnimator->Play("New_Card", 0, 0.f);
  _Part("Gacha/Background/Character")->GetComponent<SkeletonAnimation>()->speed = 0;
  _gachaTransform->SetLocalPosition(OutOfSight);
  Play(SfxId::SE_3020);
  // SR speaks here, so only when it is new; UR has already spoken in _ShowNextCard, new or not.
  if (card.rare() == Rare::SR) SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Gacha_1);
  _SetState(State::ShowingNewCard_1);
}

// In WaitNewCardBack the index is already one past the card on screen, hence the minus one. At 0
// no page has been passed, so there is nothing to share.
void GachaPerformance::OnClickShareButton() {
  if (_currCardIdx == 0) return;
  LaunchAnotherAppController::GetInstance()->ShareTutor(
      _pages[_currCardIdx - 1].Card(), LaunchAnotherAppController::TargetApp::FacebookShareLink);
}

// ---- The end

void GachaPerformance::_StopPerformance() {
  _newCardSpineChar.GiveBack();
  // Ends Leaving, whose branch in OnLateUpdate would otherwise call this again and tell the host
  // to close once more.
  _SetState(State::WaitDestroy);
  _onCloseCallback();
  CV::ViewController::GetInstance()->SetTitleBerVisible(true);
  CV::ResourceManager::GetInstance()->UnloadUnusedResources();
}

// The icons are borrowed, so they go back before the object is destroyed. The figure is given back
// here too, for a show that is ended before _StopPerformance has run.
void GachaPerformance::Dismantle() {
  _newCardSpineChar.GiveBack();
  for (GachaPage& page : _pages) page.ReturnIcon();
  engine::Destroy(Object());
}
