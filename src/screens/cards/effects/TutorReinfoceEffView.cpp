/*
 * Plays an effect over a tutor's page before the page itself may be seen, either for a
 * reinforcement or for a limit break. Both openers load the same view and end in _Begin, which
 * curtains the page; they differ in the effect, and a limit break also borrows an icon of the used
 * book. OnUpdate waits for the end of the reveal, then puts the page in order and lets the tutor
 * speak. Whether reward_icon is set tells the two cases apart.
 */
#include "screens/cards/effects/TutorReinfoceEffView.h"

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "engine/widgets/Panel.h"
#include "screens/cards/effects/ConstPrefab.h"
#include "ui/icon/RewardIconManager.h"

using engine::Ref;

DESCRIBE(TutorReinfoceEffView, TutorCardView)

void TutorReinfoceEffView::OpenCardView(std::shared_ptr<Tutor> tutor, const CV::ViewOptions& viewOptions,
                                        Opened onComplete, bool callPrepare) {
  Open("TutorReinfoceEffView", *tutor, viewOptions, callPrepare,
       [tutor, onComplete](const Ref<BaseView>& pushed) {
         auto view = pushed.As<TutorReinfoceEffView>();
         view->Setup(tutor);
         int32_t type = tutor->rare() == Game::Rare::UR ? 2 : tutor->rare() == Game::Rare::SR ? 1 : 0;
         view->_Begin(ConstPrefab::Instance()->GetReinforceEffect(type, view->_layout.Layer("EFFECT_NODE")));
         CV::ViewController::GetInstance()->SetHeaderVisible(true);
         onComplete(view);
       });
}

void TutorReinfoceEffView::OpenLimitBreakCardView(std::shared_ptr<Tutor> tutor, const std::string& icon_value,
                                                  const CV::ViewOptions& viewOptions, Opened onComplete,
                                                  bool callPrepare) {
  Open("TutorReinfoceEffView", *tutor, viewOptions, callPrepare,
       [tutor, icon_value, onComplete](const Ref<BaseView>& pushed) {
         auto view = pushed.As<TutorReinfoceEffView>();
         view->Setup(tutor);
         view->_BeginLimitBreak(icon_value);
         onComplete(view);
       });
}

void TutorReinfoceEffView::Init() {
  TutorCardView::Init();
  // Set after the base class's Init, so that this choice is the one that holds.
  cachePriority = CV::ViewCachePriority::DontCache;
}

void TutorReinfoceEffView::Cleanup() {
  // The effect goes first, because after a limit break its genkaiFXControll refers to the icon
  // that is given back next.
  _reveal.Clear();
  // The exchange empties the member, so the icon is returned once even if Cleanup runs again.
  if (reward_icon) RewardIconManager::GetInstance()->Return(std::exchange(reward_icon, {}));
  TutorCardView::Cleanup();
}

void TutorReinfoceEffView::_Begin(Thing effect) {
  _reveal.Begin(effect, _figure,
                {frontObj, _layout.Layer("CHAR_BASE"), _layout.Layer("TRI1"), _layout.Layer("TRI2")});
}

void TutorReinfoceEffView::_BeginLimitBreak(const std::string& bookId) {
  constexpr int IconOrder = 5;
  Thing iconNode = _layout.Layer("LIMIT_BREAK");
  // With a panel of its own the book can be sorted apart from the page around it.
  iconNode->AddComponent<engine::Panel>()->SetSortingOrder(IconOrder);
  reward_icon = RewardIconManager::GetInstance()->Get();
  reward_icon->Object()->SetParent(iconNode, engine::SceneObject::Keep::Local);
  reward_icon->Object()->SetLocalPosition({13.5f, -265.5f, 0});
  reward_icon->SetReward(std::make_shared<Content>(Game::ContentType::MaxLevelUpCard, 1, bookId));
  reward_icon->SetDepth(0);

  Thing effect = ConstPrefab::Instance()->GetLimitBreakEffect(_layout.Layer("EFFECT_NODE"));
  // The effect's own component moves the book, so the icon has to be complete by now.
  effect->GetComponent<genkaiFXControll>()->PlayStart(reward_icon);
  _Begin(effect);
}

void TutorReinfoceEffView::OnUpdate() {
  if (!_reveal.Ends(_figure)) return;
  _layout.Layer("LIMIT_BREAK")->SetActive(false);
  // Reveal::Begin moved the figure to the middle, and Ends leaves it there.
  _figure.StepBack(Reveal::FadeSeconds);
  _PlayVoice();
}

void TutorReinfoceEffView::_PlayVoice() const {
  if (!reward_icon) return Reveal::PlayGrownVoice(_tutor->imageId());
  // Steps 2 to 5 choose the second to fifth voice, and any other step the first: step 3 gives 2,
  // which is added to VO_Limitover_01. This needs the voices to follow one another in the enum.
  int32_t step = _tutor->limit_break_step(), further = step >= 2 && step <= 5 ? step - 1 : 0;
  SoundManager::GetInstance()->PlayCharaVoice(_tutor->imageId(),
                                              CharaVoiceId(int32_t(CharaVoiceId::VO_Limitover_01) + further));
}

void TutorReinfoceEffView::OnClickAllScreen() {
  // A tap during the effect is ignored; afterwards it does the same as the back button.
  if (!_reveal.IsPlaying()) OnBackButtonEvent();
}
