/*
 * Shows the settings as rows in a dialog and moves their values between the rows and
 * `UserSettingLogic`. Two tables of member function pointers drive this: row i of `_soundOpt`
 * belongs to entry i of `Sounds`, and row i of `_switchOpt` to entry i of `Switches`. Init builds
 * the rows, Reset loads them, and changes to sounds are applied while the dialog is open. At the
 * end the options are settled once, either by storing the rows or, where only OK stores, by
 * loading the stored values again.
 */
#include "screens/menu/settings/SettingPreferenceView.h"

#include "app/SystemControl.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameBattleLogic.h"
#include "foundation/text/Locale.h"
#include "server/logic/UserSettingLogic.h"
#include "ui/DialogController.h"
#include "ui/layout/ScreenLayout.h"

using engine::Action;
using engine::Ref;
using engine::SceneObject;
using ButtonType = DialogButton::ButtonType;

DESCRIBE(SettingPreferenceView, FolderDialogView)
DESCRIBE(GPSettingPreferenceView, SettingPreferenceView)

namespace {

using User = UserSettingLogic;

// How one setting is reached. `get` reads it, `store` writes it and returns a flag that
// `_SaveOpts` collects to decide about saving, and `apply` puts a value into effect without
// storing it. The switches have no `apply`, so it stays null for them and must not be called.
template <class T>
struct Setting {
  T (User::*get)() const;
  bool (User::*store)(T);
  void (User::*apply)(T) = nullptr;
};

// These are indices into `Sounds` and `_soundOpt`, so their order must follow the table.
enum Sound { Music, Effects, Voices, VoiceChat };
constexpr struct {
  const char* label;
  Setting<float> volume;
  Setting<bool> enabled;
} Sounds[] = {{"UI_J04_2",
               {&User::GetBgmVolume, &User::SetBgmVolume, &User::UpdateBgmVolumn},
               {&User::GetBgmEnabled, &User::SetBgmEnabled, &User::UpdateBgmEnable}},
              {"UI_J04_3",
               {&User::GetSeVolume, &User::SetSeVolume, &User::UpdateSeVolumn},
               {&User::GetSeEnabled, &User::SetSeEnabled, &User::UpdateSeEnable}},
              {"UI_J04_14",
               {&User::GetVOVolume, &User::SetVOVolume, &User::UpdateVOVolumn},
               {&User::GetVOEnabled, &User::SetVOEnabled, &User::UpdateVOEnable}},
              {"UI_J04_4",
               {&User::GetVoiceChatVolume, &User::SetVoiceChatVolume, &User::UpdateVoiceChatVolumn},
               {&User::GetVoiceChatEnabled, &User::SetVoiceChatEnabled, &User::UpdateVoiceChatEnable}}};

// The order must follow the enum `Switch` in the header, whose values index `_switchOpt`:
// `LowFrameRate` is 2 and means the third entry here.
constexpr struct {
  const char* label;
  Setting<bool> on;
} Switches[] = {
    {"UI_J04_5", {&User::GetFullStaminaNotificationEnabled, &User::SetFullStaminaNotificationEnabled}},
    {"UI_J04_17", {&User::GetSkillUseConfirmEnabled, &User::SetSkillUseConfirmEnabled}},
    {"UI_J04_15", {&User::GetLowFpsModeEnabled, &User::SetLowFpsModeEnabled}},
    {"UI_J04_16", {&User::GetNewbieModeEnabled, &User::SetNewbieModeEnabled}}};

User& Settings() {
  return *User::GetInstance();
}

// A hidden copy of a folder.
template <class Row>
Ref<Row> CopyRow(const Ref<SceneObject>& folder, const char* label) {
  // The copy goes beside its template and stays hidden until Init gives it a place. A row that
  // gets none is still loaded and stored with the others.
  Ref<SceneObject> row = folder->Copy(folder->Parent());
  row->SetName(label);
  row->SetActive(false);
  row->Find("TXT_TITLE")->GetComponent<engine::Label>()->SetText(Common::Locale::Get(label));
  return row->AddComponent<Row>();
}

}  // namespace

// ---- The rows

void SettingPreferenceView::Init() {
  ScreenLayout layout("UI_J04");
  layout.Build(Object(), {"POPUP", "POPUP_SOUND", "POPUP_SWITCH", "POPUP_SPEED"});
  _AddRows(layout);

  // Music and effects are shown in any case, voices only if voice-over is enabled. The row for
  // voice chat is built but not placed.
  Rows shown = {_soundOpt[Music]->Object(), _soundOpt[Effects]->Object()};
  if (SystemControl::GetInstance()->IsVoiceOverEnabled()) shown.push_back(_soundOpt[Voices]->Object());
  for (const Ref<SceneObject>& row : _RowsBelowSounds()) shown.push_back(row);
  // The distance between two reference places is the step from row to row. Places are counted over
  // the shown rows only, so a row that is left out leaves no gap: without voices, the first row
  // below the sounds stands at two steps.
  const engine::Vector3 step = layout.Place("POPUP_REF_SOUND2") - layout.Place("POPUP_SOUND_BG");
  for (size_t i = 0; i < shown.size(); ++i) {
    shown[i]->SetLocalPosition(step * float(i));
    shown[i]->SetActive(true);
  }
  _SetContent(layout.Layer("POPUP"));
}

void SettingPreferenceView::_AddRows(const ScreenLayout& layout) {
  for (const auto& sound : Sounds) {
    auto row =
        _soundOpt.emplace_back(CopyRow<SettingPreferenceViewSound>(layout.Layer("POPUP_SOUND"), sound.label));
    row->Init();
    // The callbacks refer to an entry of the static table, not to a local copy, so the reference
    // stays valid as long as the row lives.
    row->slider->onChange.Add([&sound](float volume) { (Settings().*sound.volume.apply)(volume); });
    // The row speaks of muted and the setting of enabled, so the value is turned round here, as it
    // is when loading and storing.
    row->OnMuteCB = [&sound](bool isMuted) { (Settings().*sound.enabled.apply)(!isMuted); };
  }
  _soundOpt[Voices]->isVO = true;
  for (const auto& entry : Switches)
    _switchOpt.emplace_back(CopyRow<SettingPreferenceViewSwitch>(layout.Layer("POPUP_SWITCH"), entry.label))
        ->Init(layout.Place("POPUP_SWITCH_REF_KNOB_ON"));
  _speedOpt = CopyRow<SettingPreferenceViewSpeed>(layout.Layer("POPUP_SPEED"), "UI_J04_9");
  _speedOpt->Init();
  // The templates are destroyed only after the last copy has been made.
  for (const char* folder : {"POPUP_SOUND", "POPUP_SWITCH", "POPUP_SPEED"})
    engine::Destroy(layout.Layer(folder));
}

SettingPreferenceView::Rows SettingPreferenceView::_RowsBelowSounds() const {
  return {_switchOpt[StaminaNotice]->Object(), _switchOpt[LowFrameRate]->Object(), _speedOpt->Object()};
}

void SettingPreferenceView::Reset(const CV::ViewOptions& options) {
  _okCB = options.Get<Action<>>("OKCB");
  _quitGameCB = options.Get<Action<>>("QuitGameCB");
  _LoadOptions();
}

void SettingPreferenceView::_LoadOptions() {
  const User& user = Settings();
  for (size_t i = 0; i < _soundOpt.size(); ++i) {
    _soundOpt[i]->SetMute(!(user.*Sounds[i].enabled.get)());
    _soundOpt[i]->slider->SetValue((user.*Sounds[i].volume.get)());
  }
  for (size_t i = 0; i < _switchOpt.size(); ++i) _switchOpt[i]->SetSwitch((user.*Switches[i].on.get)());
  _speedOpt->SetValue(user.GetGrowthDramaFastSpeed(), true);
}

void SettingPreferenceView::_SaveOpts() {
  User& user = Settings();
  // `|=` evaluates its right side even when a change has already been found. With `||` the first
  // change would keep all later values from being stored.
  bool isChanged = user.SetGrowthDramaFastSpeed(_speedOpt->value);
  for (size_t i = 0; i < _soundOpt.size(); ++i) {
    isChanged |= (user.*Sounds[i].volume.store)(_soundOpt[i]->slider->Value());
    isChanged |= (user.*Sounds[i].enabled.store)(!_soundOpt[i]->isMute);
  }
  for (size_t i = 0; i < _switchOpt.size(); ++i)
    isChanged |= (user.*Switches[i].on.store)(_switchOpt[i]->isSwitchOn);
  if (isChanged) user.SaveAndSendSettingsToServer();
  // Marks the options as settled, so that a later `_SettleOptions` neither stores again nor loads
  // over what was just saved.
  _isSettled = true;
}

void SettingPreferenceView::_SettleOptions() {
  // Both leaving the screen and closing the dialog come here, in whichever order; only the first
  // call acts.
  if (!std::exchange(_isSettled, true)) _StoresOnlyByOk() ? _LoadOptions() : _SaveOpts();
}

// ---- The dialog

void SettingPreferenceView::OnEnter() {
  auto info = DialogInfo::Make();
  info->title = "UI_J04_1";
  info->style = DialogStyle::EmptyWide;
  info->hasInnerSprite = false;
  _SetUpDialog(*info);
  // Retreating needs both: the screen was opened with the battle layout, and the battle allows it
  // now.
  if (viewOptions().Get<Layout>("Layout") == Layout::gamePlay && GameBattleLogic::GetInstance()->CanRetreat())
    info->AddBottomButton("UI_J04_8", ButtonType::BottomCancel,
                          {this, [this](const std::string&) { _AskToRetreat(); }});
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK, {this, [this](const std::string&) { _OnOk(); }});
  _popUp = info;
  _ShowInDialog(info);
}

// Whoever takes the screen away closes its dialog too. That may come too late to tell this screen.
void SettingPreferenceView::OnLeave() {
  if (_popUp) _popUp->Hide();
  _SettleOptions();
}

void SettingPreferenceView::_SetUpDialog(DialogInfo& info) {
  constexpr int Height = 430;
  info.minHeight = Height;
  info.onBackCallback = {this, &SettingPreferenceView::_TellOk};
}

void SettingPreferenceView::_TellOk() {
  // Back and OK can both lead here, but the caller hears of it once.
  if (!std::exchange(_okTriggered, true)) _okCB();
}

void SettingPreferenceView::_OnDialogClosed() {
  _SettleOptions();
  FolderDialogView::_OnDialogClosed();
}

void SettingPreferenceView::_AskToRetreat() {
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Battle_2, VoiceOver::VO_Battle_3);
  _okTriggered = true;  // the question decides how it goes on
  auto info = DialogInfo::OfMessage("UI_J04_8", GameBattleLogic::GetInstance()->RetreatQuestion());
  // The buttons capture copies of the actions instead of `this`, so they work without the screen.
  info->AddBottomButton("LABEL_CANCEL", ButtonType::BottomCancel,
                        [stay = _StayAction()](const std::string&) { stay(); });
  info->AddBottomButton("LABEL_OK", ButtonType::BottomOK, [retreat = _quitGameCB](const std::string&) {
    SoundManager::GetInstance()->PlayVO(VoiceOver::VO_Battle_4);
    retreat();
  });
  // Back calls the action itself, since `_TellOk` has been used up above and would do nothing.
  info->onBackCallback = _okCB;
  DialogController::Show(info);
}

Action<> SettingPreferenceView::_StayAction() const {
  // The options are copied, so the screen opens again with the same layout and the same actions.
  return [options = viewOptions()] {
    CV::ViewController::GetInstance()->PushView("SettingPreferenceView", options);
  };
}

// ---- Within a battle

void GPSettingPreferenceView::_SetUpDialog(DialogInfo& info) {
  // Unlike the base method this sets no action for going back. The caller is told from
  // `_OnDialogClosed` instead.
  constexpr int Height = 330;
  info.minHeight = Height;
}

void GPSettingPreferenceView::_OnOk() {
  if (!_okCB) return;
  // Storing comes first and marks the options as settled, so closing the dialog afterwards does
  // not bring back the old values.
  _SaveOpts();
  _TellOk();
}

void GPSettingPreferenceView::_OnDialogClosed() {
  // If OK has not stored the rows, this loads the stored values again before the caller is told.
  _SettleOptions();
  _TellOk();
}
