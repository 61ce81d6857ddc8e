// The guide on an overlay, and the pages that she says.
#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "screens/menu/frame/HelperView.h"
#include "tutorial/TutorialBaseView.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/ScreenLayout.h"

using Common::Locale;
using engine::Routine;

namespace {

constexpr float PictureSeconds = 0.3f;

// Drops empty parts, so "a,,b" gives "a" and "b", and an empty text gives no parts. Without a
// further separator the part reaches to the end, and the next start lies past it, which ends the
// loop.
std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  for (size_t from = 0; from < text.size();) {
    const size_t to = std::min(text.find(separator, from), text.size());
    if (to > from) parts.push_back(text.substr(from, to - from));
    from = to + 1;
  }
  return parts;
}

}  // namespace

std::vector<std::string> TutorialBaseView::PagesOf(const std::string& messageKey) {
  auto word = [](const char* name) { return Locale::Get(std::string("UI_Y05_") + name); };
  std::vector<std::string> pages =
      Split(Locale::Get(messageKey, "@hero", word("HERO"), "@tutor", word("TUTOR"), "@growth", word("GROWTH"),
                        "@battle", word("BATTLE"), "@adv", word("ADV"), "@mission", word("MISSION")),
            '\n');
  // Follows the split on purpose: a "/" turned into a line break any earlier would cut the page in
  // two.
  for (std::string& page : pages) std::ranges::replace(page, '/', '\n');
  return pages;
}

void TutorialBaseView::AddHelper() {
  _helperView = CV::ViewController::GetInstance()->CreateView("HelperView", {}, true).As<HelperView>();
  AddView(_helperView);
  _helperView->SetUp(HelperView::BASIC, "");
  _helperView->AddTapMark();
  _helperView->SetYPosition(ScreenLayout("UI_Y01").Place("REF_TUTORIAL").y);
  // Hidden until PlayMessage needs her, so an overlay can add the guide ahead of time.
  _helperView->SetActive(false);
}

void TutorialBaseView::PlayMessage(const std::string& messageKey, engine::Action<> callback,
                                   bool doTransisionIn, bool doTransisionOut) {
  if (!_helperView) AddHelper();
  _messageIndex = 0;
  _messages = PagesOf(messageKey);
  _helperView->SetActive(true);
  if (doTransisionIn) _helperView->TransitionIn(animationDuration);
  _doTransisionOut = doTransisionOut;
  _isMessagePlaying = true;
  _isMessageImgFading = false;
  // The text needs at least one line that isn't empty. The first one is shown as it stands, so
  // picture marks work from the second line on.
  _helperView->SetDialog(_messages.at(0));
  _onMessageDone = std::move(callback);
}

void TutorialBaseView::OnClickScreen() {
  // A tap during a fade would raise the index a second time, as _FadePicture raises it too when it
  // ends.
  if (_isMessageImgFading || !_isMessagePlaying || _helperView->IsTransitionRunning()) return;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  ++_messageIndex;
  StartRoutine(_UpdateMessage());
}

bool TutorialBaseView::isMessageEnd() {
  if (_messageIndex < _messages.size()) return false;
  // Clearing the flag here lets the callback run once, however often the end is asked for.
  if (!std::exchange(_isMessagePlaying, false)) return true;
  if (_doTransisionOut) _helperView->TransitionOut(animationDuration);
  // The callback is taken out of its member before it runs, so it may call PlayMessage and store a
  // new one. The caller still gets true and leaves the new message's lines alone.
  std::exchange(_onMessageDone, {})();
  return true;
}

// For the lines "A", "#IN,X,Y", "B", "#OUT", "C", the first tap fades the picture in and shows
// "B", the second fades it out and shows "C", and the third ends the message.
Routine TutorialBaseView::_UpdateMessage() {
  if (isMessageEnd()) co_return;
  // Tested before "#IN", so that an "#OUT" followed by an "#IN" changes the picture with one tap.
  if (_messages[_messageIndex].starts_with("#OUT")) {
    co_await _FadePicture(1, 0);
    engine::Destroy(_messageImgSpr->Object());
    if (isMessageEnd()) co_return;
  }
  if (_messages[_messageIndex].starts_with("#IN")) {
    const std::vector<std::string> fields = Split(_messages[_messageIndex], ',');
    if (_messageImgSpr) engine::Destroy(_messageImgSpr->Object());
    auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("Tutorial/" + fields.at(1));
    _messageImgSpr = CV::ShortcutExtensions::CreateSprite(Object(), atlas, fields.at(2), {0, 190, 0});
    _messageImgSpr->SetDepth(100);
    co_await _FadePicture(0, 1);
    // A picture mark can be the last line; the fade has then moved the index past the end.
    if (isMessageEnd()) co_return;
  }
  _helperView->SetDialog(_messages[_messageIndex]);
}

// And goes on to the next line.
Routine TutorialBaseView::_FadePicture(float from, float to) {
  _isMessageImgFading = true;
  CV::TransitionShortcutExtensions::Fade(_messageImgSpr->Object(), from, to, PictureSeconds);
  co_await engine::Seconds(PictureSeconds);
  _isMessageImgFading = false;
  ++_messageIndex;
}
