/*
 * Shows the progress of a download in a dialog, with tips to swipe through. OnEnter registers the
 * view as a listener, opens the dialog and starts the downloads; from then on each bundle's end
 * refreshes the progress. When nothing is missing any more, the dialog is hidden, and its closing
 * pops the view and runs the completion action. The tips work apart from this, with two sprites
 * that take turns.
 */
#include "app/download/DownloadView.h"

#include <algorithm>

#include "app/resource/AssetBundleManager.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"

using engine::Ref;
using engine::Routine;
using engine::SceneObject;

DESCRIBE(DownloadMainView, BaseView)
DESCRIBE(DownloadView, BaseView)

namespace {

constexpr const char *LayoutName = "UI_A10", *Title = "UI_A10_1";
constexpr engine::Vector3 ToDialogMiddle{19, 20, 0};
constexpr float LightSeconds = 0.1f, PageSeconds = 0.5f, PageWidth = 640;

// Pages count from 0, the names of the sprites from 1.
std::string TipName(int page) {
  return "DOWNLOAD_TIPS_" + std::to_string(page + 1);
}

void SetX(const Ref<SceneObject>& object, float x) {
  engine::Vector3 place = object->LocalPosition();
  object->SetLocalPosition({x, place.y, place.z});
}

Ref<engine::SpriteWidget> Copy(const Ref<engine::SpriteWidget>& sprite) {
  return sprite->Object()->Copy(sprite->Object()->Parent())->GetComponent<engine::SpriteWidget>();
}

}  // namespace

void DownloadMainView::Init() {
  using Wish = CV::ViewComponentState;
  headerComponent = footerComponent = Wish::Show;
  bannerComponent = titleBarComponent = Wish::Hide;
}

// ---- building

Ref<PsdUIWidget> DownloadView::_Layer(const std::string& name) const {
  return _widgets.Item(std::string(LayoutName) + "/" + name);
}

void DownloadView::Init() {
  isOpaqueFullscreen = false;
  cachePriority = CV::ViewCachePriority::DontCache;

  auto layout = PsdUIInfoLoader::LoadUIInfoGroup(LayoutName);
  // Takes DOWNLOAD_TIPS_2 to DOWNLOAD_TIPS_5 out before the widgets are built. The widget of the
  // first tip stays and shows the other pages by a change of sprite.
  for (int page = 1; page <= Pages; ++page) layout->RemoveUIInfosStartWith({TipName(page)});
  layout->AddIsGOFolderName(CV::Pivot::ScreenCenter, {"DOWNLOAD", "DOWNLOAD_PROGRESS",
                                                      "DOWNLOAD_PROGRESS_ICON", "DOWNLOAD_PROGRESS_BAR"});
  layout->ParseWidgetType();
  _widgets = PsdUIBuilder::BuildAll(*layout, Object());
  CV::ShortcutExtensions::SetAllChildAtlas(
      Object(), CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_Landing", false));

  _popUp = _widgets.Item("DOWNLOAD")->Object();
  _popUp->SetActive(false);
  _lightStrip = _widgets.Item("DOWNLOAD_PROGRESS_ICON")->Object();
  for (int i = 0; i < LightCount; ++i)
    _lights[size_t(i)] = _Sprite("DOWNLOAD_PROGRESS_ICON_0" + std::to_string(i + 1));
  // Measured in the layout, from the first light to the end mark, so the strip has gone this far
  // at a share of 1.
  _lightWay = layout->GetUIInfo("DOWNLOAD_PROGRESS_ICON_REF_END")->x -
              layout->GetUIInfo("DOWNLOAD_PROGRESS_ICON_01")->x;
  _SetUpTips();
  _SetUpPageDots();
}

void DownloadView::_SetUpTips() {
  _tip = _Sprite(TipName(0));
  _tip->Object()->AddComponent<engine::TouchArea>();
  _tip->Object()->AddComponent<UIEventTriggerExtra>()->onSwipe.Add({this, &DownloadView::_ChangePage});
  // The copy waits hidden until a swipe brings it in with the next page.
  _nextTip = Copy(_tip);
  _nextTip->Object()->SetActive(false);
}

void DownloadView::_SetUpPageDots() {
  _activeDot = _Sprite("DOWNLOAD_PAGE_ACTIVE");
  _dots[0] = _Sprite("DOWNLOAD_PAGE_INACTIVE");
  // The layout holds one dot of each kind, and their distance gives the spacing. It must be read
  // before the loop moves the first dot.
  float distance = _dots[0]->Object()->LocalPosition().x - _activeDot->Object()->LocalPosition().x;
  for (size_t i = 0; i < _dots.size(); ++i) {
    if (i > 0) _dots[i] = Copy(_dots[0]);
    // Centres the row on 0: with a distance of 20, the four dots stand at -30, -10, 10 and 30.
    SetX(_dots[i]->Object(), distance * (float(i) - float(Pages - 1) / 2));
  }
  _ShowPageDot();
}

// ---- showing

void DownloadView::Reset(const CV::ViewOptions& viewOptions) {
  BaseView::Reset(viewOptions);
  _onDownloadCompleted = viewOptions.Get<engine::Action<>>("OnComplete");
}

void DownloadView::OnEnter() {
  auto bundles = AssetBundleManager::GetInstance();
  // Comes before the downloads start, because a bundle's end may be told within that call.
  bundles->AddListener(this);
  _runningLight = StartRoutine(_RunLight(_lights));
  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_DL_1);
  // The dialog must exist before _ShowProgress, which hides it at once if nothing is missing.
  _ShowDialog();
  _Label("DOWNLOAD_PROGRESS_TXT_FILENAME")->SetText("");  // until the first bundle has come
  _total = bundles->DownloadAllBundles().count;
  _ShowProgress();
}

void DownloadView::OnLeave() {
  if (_runningLight) _runningLight->Stop();
  AssetBundleManager::GetInstance()->RemoveListener(this);
}

// Lights one lamp after the other, 0.1 seconds each, so a round of four takes 0.4. It has no end
// of its own and runs until OnLeave stops it. It holds its own copy of the array.
Routine DownloadView::_RunLight(std::array<Sprite, LightCount> lights) {
  for (size_t lit = 0;; lit = (lit + 1) % lights.size()) {
    for (size_t i = 0; i < lights.size(); ++i) lights[i]->SetEnabled(i == lit);
    co_await engine::Seconds(LightSeconds);
  }
}

void DownloadView::_ShowDialog() {
  _popUp->SetActive(true);
  _dialog = DialogInfo::Make();
  _dialog->style = DialogStyle::Empty;
  _dialog->title = Title;
  // The dialog borrows the pop-up from this view, and _OnDialogClosed takes it back.
  _dialog->SetCustomContent(_popUp);
  _dialog->hasInnerSprite = false;
  _dialog->isBackDisabled = true;
  _dialog->dismissCallback = {this, &DownloadView::_OnDialogClosed};
  DialogController::Show(_dialog);
  _popUp->SetLocalPosition(_popUp->LocalPosition() + ToDialogMiddle);
}

// Runs for failed bundles as well. Their names appear, but they still count as missing and don't
// advance the progress.
void DownloadView::_OnBundleEnd(const std::string& name) {
  _Label("DOWNLOAD_PROGRESS_TXT_FILENAME")->SetText(Common::Locale::Get(Title) + " " + name);
  _ShowProgress();
}

// By what is still missing: other screens fetch bundles too.
void DownloadView::_ShowProgress() {
  int32_t missing = AssetBundleManager::GetInstance()->GetNumberOfBundlesToDownload();
  // A newer manifest can leave more missing than the total counted at the start, and the progress
  // then stays at 0 instead of going negative.
  int32_t done = std::max(0, _total - missing);
  // With 40 in total and 30 missing, 10 are done and the label reads "10/40 (25%)". A total of 0
  // counts as complete, which also avoids the division.
  float share = _total > 0 ? float(done) / float(_total) : 1;
  SetX(_lightStrip, share * _lightWay);
  _Sprite("DOWNLOAD_PROGRESS_BAR_FRONT")->SetFillAmount(share);
  _Label("DOWNLOAD_PROGRESS_TXT")
      ->SetText(std::to_string(done) + "/" + std::to_string(_total) + " (" +
                std::to_string(int(share * 100)) + "%)");
  if (missing == 0)
    _dialog->Hide();
  else if (!AssetBundleManager::GetInstance()->IsDownloading())
    AssetBundleManager::GetInstance()->DownloadAllBundles();  // a newer manifest has more
}

// Also when the whole scene goes, maybe with bundles missing.
void DownloadView::_OnDialogClosed() {
  _popUp->SetActive(false);
  // The pop-up goes back to the view whatever the reason for closing, since _widgets still refers
  // to its parts.
  _popUp->SetParent(Object());
  auto bundles = AssetBundleManager::GetInstance();
  // With bundles missing, the view is neither popped nor reported as complete.
  if (bundles->GetNumberOfBundlesToDownload() > 0) return;
  SoundManager::GetInstance()->PlayVO(VoiceOver::VO_DL_2);
  CV::ViewController::GetInstance()->PopView(this);
  CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::AssetBundle_Updated,
                                                               this);
  bundles->ClearEncrytpedBundleNameCache();
  // Comes last, after the view is popped and the update is announced, because the action may
  // switch to another state.
  _onDownloadCompleted();
}

// ---- tips

void DownloadView::_ShowPageDot() {
  SetX(_activeDot->Object(), _dots[size_t(_page)]->Object()->LocalPosition().x);
}

void DownloadView::_ChangePage(bool left) {
  // A swipe during a slide is ignored, as both sprites are in use.
  if (_slide) return;
  // Going back adds 3 instead of subtracting 1, so page 0 leads to 3 without a negative remainder.
  // Forward, page 3 leads to 0.
  _page = (_page + (left ? 1 : Pages - 1)) % Pages;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0002);
  float way = left ? -PageWidth : PageWidth, place = _tip->Object()->LocalPosition().x;
  _nextTip->SetSprite(TipName(_page));
  _nextTip->Object()->SetActive(true);
  // The new tip starts one page width away on the side it comes from. On a swipe to the left it
  // stands 640 to the right, and both move 640 to the left.
  SetX(_nextTip->Object(), place - way);
  engine::Tween::MoveX(_tip->Object(), place + way, PageSeconds);
  auto arrival = engine::Tween::MoveX(_nextTip->Object(), place, PageSeconds);
  arrival->OnComplete({this, [this] {
                         // After the swap _tip is again the visible one, and the one that left is
                         // hidden for the next swipe. The page dot moves only now.
                         std::swap(_tip, _nextTip);
                         _nextTip->Object()->SetActive(false);
                         _ShowPageDot();
                       }});
  _slide = arrival;
}
