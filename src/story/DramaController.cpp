/*
 * Plays one story at a time. StartDrama keeps the callbacks, loads the rows and resets or opens
 * the view; PlayEventStartScript then hands out row after row until OnScriptCompleted reports the
 * ending. `_lineNo` is the row taken last, so a jump or a restore sets it just before the row that
 * is to follow. Progress lives in the variable table: save points write it there, and the end of a
 * story wipes that part again. While the automatic raising runs, the ending is settled at once,
 * without script or view.
 */
#include "story/DramaController.h"

#include "app/TouchController.h"
#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "data/cards/HeroFigure.h"
#include "engine/resources/TextAsset.h"
#include "foundation/formats/MCSVFile.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "growth/run/GrowthAutoController.h"
#include "render2d/screen/ColorLayer.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserSettingLogic.h"
#include "story/view/DramaView.h"

DESCRIBE(DramaController, engine::Component)

namespace {

constexpr double FadeSeconds = 0.3;

// Either name selects the row. "BG Outdoor" and "STORY02" both read the variable `BGOutDoor`, with
// "STORY_BG_101" passed along as its fallback.
constexpr struct {
  const char *name, *otherName;
  DramaController::GlobalVariable variable;
  const char* otherwise;
} ChapterBackgrounds[] = {{"BG Indoor", "STORY01", DramaController::BGInDoor, "STORY_BG_102"},
                          {"BG Outdoor", "STORY02", DramaController::BGOutDoor, "STORY_BG_101"},
                          {"BG Battle", "STORY03", DramaController::BGBattle, "STORY_BG_103"}};

// Null while the inventory holds no hero, so callers have to test it.
std::shared_ptr<Hero> PlayersHero() {
  const auto& heroes = LocalPlayer::Profile().inventory.GetAllHeroes();
  return heroes.empty() ? nullptr : heroes.front();
}

}  // namespace

void DramaController::StartDrama(int32_t id, Completed onEventCompleted, GetResult onGetResultMessage,
                                 engine::Action<> onSavePoint, bool is_scenario_story) {
  fastModeSpd = UserSettingLogic::GetInstance()->GetGrowthDramaFastSpeedUsingValue();
  _eventId = id;
  _onEventCompleted = std::move(onEventCompleted);
  _onGetResultMessage = std::move(onGetResultMessage);
  _onSavePoint = std::move(onSavePoint);
  // The gains have to be fetched before `_Complete`, which drops the callback that grants them.
  if (auto* automatic = Growth::GrowthAutoController::GetInstance(); automatic->IsRunning()) {
    const int32_t resultId = automatic->GetEventReusltID();
    OnGetResult(resultId);
    return _Complete(resultId);
  }
  *ViewLogic::BackButtonAction = nullptr;
  if (is_scenario_story) ClearRestoreVariable();  // only a raising run goes on where it was left
  LoadFile(id);
  // Read only after LoadFile, which changes this variable when the script can't be used. With 7
  // stored, row 8 is the first to be played.
  _lineNo = GetNumber(DramaRestoreLine);

  CV::ViewOptions options;
  if (is_scenario_story) options.Set("is_scenario_story", true);
  // A view that is still open from the story before is reused, without a fade; otherwise the
  // screen turns black first and the view is switched behind it.
  if (engine::Ref<DramaView> view = DramaView::Open()) return view->Reset(options);
  ColorLayer::SetOnTop();
  ColorLayer::Fade({0, 0, 0, 1}, FadeSeconds, {this, [this, options] {
                                                 TouchController::GetInstance()->EnableTouch(this);
                                                 CV::ViewController::GetInstance()->SwitchView("DramaView",
                                                                                               options);
                                               }});
  // Touch stays off during the fade; its callback gives it back under the same key, `this`.
  TouchController::GetInstance()->DisableTouch(this);
}

// Without the other two callbacks, OnGetResult yields no gains and writes no progress. The stored
// `Boy` counts where the player has no hero; outside a run, GetVariable puts the first hero's
// image in its place.
void DramaController::StartScenario(int32_t id, Completed onEventCompleted) {
  LogReset();
  SetVariable(MonsterId, HeroFigure::Boy);
  StartDrama(id, std::move(onEventCompleted), {}, {}, true);
}

// --- The rows ---

std::optional<CV::MCSVFile> DramaController::LoadDrama(int32_t id) {
  Debug::Log("ドラマロード:" + std::to_string(id));
  // Id 7 gives "Story/Talk_07". An asset of the resource manager goes first and is read as
  // encrypted; the plain load by path is the fallback.
  std::string path = "Story/Talk_" + ZeroPadded(id, 2);
  auto asset = CV::ResourceManager::GetInstance()->TryLoad<engine::TextAsset>(path, true);
  if (!asset) return CV::MCSVFile::LoadFile(path);
  Debug::Log("リソースマネージャーを使っています");
  return CV::MCSVFile::LoadEncryptedStream(asset->text, path);
}

// The handler covers the whole body, so a missing table, an unknown command and a doubled label
// all end in the one-row script instead of an exception for the caller.
void DramaController::LoadFile(int32_t id) try {
  std::optional<CV::MCSVFile> table = LoadDrama(id);
  if (!table) throw std::invalid_argument("There is no such script");
  _script = DramaScript(*table);
} catch (const std::invalid_argument& error) {
  Debug::LogError("Story " + std::to_string(id) + ": " + error.what());
  _script = DramaScript::OfNothing();
  // The substitute's only row is its END. If an ending was already reached before the restore, 1
  // marks that row as taken, so it isn't played again; 0 lets it play.
  SetVariable(DramaRestoreLine, GetNumber(DramaRestoreEnd) > 0 ? 1 : 0);
}

// Gives a copy, so the item stays valid when a later load replaces the rows. The position moves on
// even past the last row.
std::optional<DramaItem> DramaController::PlayEventStartScript() {
  const DramaItem* item = _script.Row(++_lineNo);
  return item ? std::optional(*item) : std::nullopt;
}

DramaAction DramaController::GetNextAction() const {
  const DramaItem* item = _script.Row(_lineNo + 1);
  return item ? item->action : DramaAction::END;
}

// Counts on two rows for each option, with `_lineNo` at the first OPTION. From row 10, index 2
// leads to row 14, and row 15 is taken next. Saving here keeps the choice through a restore.
void DramaController::ChooseOption(int32_t index) {
  _lineNo += 2 * index;
  _EnterSavePoint();
}

void DramaController::DebugLogCurrentLine() const {
  if (const DramaItem* item = _script.Row(_lineNo))
    Debug::LogWarning(std::to_string(_lineNo) + " : " + EnumName(item->action) + " , " + EnumName(item->pos) +
                      " , " + item->content);
}

void DramaController::_EnterSavePoint() {
  // Stored before the callback, so that a progress table fetched there already has the current
  // row.
  SetVariable(DramaRestoreLine, _lineNo);
  _onSavePoint();
}

// --- The end ---

Growth::Gains DramaController::OnGetResult(int32_t resultId) {
  if (!_onGetResultMessage) return {};
  Growth::Gains gains = _onGetResultMessage(_eventId, resultId);
  // The ending and its gains go into the table before the save point, which would otherwise record
  // a stage without them.
  SetVariable(DramaRestoreEnd, resultId);
  SetVariable(DramaRestoreResultAbility, gains);
  _EnterSavePoint();
  return gains;
}

void DramaController::OnScriptCompleted(int32_t resultId) {
  // Emptied before the caller is told: a story started from the callback loads its own rows, which
  // a later reset would wipe.
  _script = {};
  ColorLayer::Fade({0, 0, 0, 0}, FadeSeconds);
  _Complete(resultId);
}

void DramaController::_Complete(int32_t resultId) {
  // All clean-up precedes the callback, since a StartDrama inside it fills these same members.
  ClearRestoreVariable();
  _onGetResultMessage = {};
  _onSavePoint = {};
  std::exchange(_onEventCompleted, {})(_eventId, resultId);  // it may start the next story
}

// --- Variables ---

bool DramaController::IsInRun() {
  const auto& running = CV::GameStateController::GetInstance()->currentState();
  return running && running->state == IGameState::State::GrowthState;
}

engine::Value DramaController::GetVariable(int32_t key) const {
  auto stored = _variableTable.find(key);
  const bool isStored = stored != _variableTable.end();
  // In a run the stored value wins. Elsewhere the player's first hero replaces a stored name or
  // image, and the stored one only serves where there is no hero.
  if (isStored && IsInRun()) return stored->second;
  if (key == MonsterName || (key == MonsterId && isStored))
    if (std::shared_ptr<Hero> hero = PlayersHero())
      return key == MonsterName ? engine::Value(hero->name()) : engine::Value(hero->imageId());
  if (isStored) return stored->second;
  switch (key) {
    case EventTutors:
      return std::vector<int32_t>();
    case NextEvent:
    case TrainBattle:
    case DramaRestoreLine:
    case DramaRestoreEnd:
      return 0;
    case MonsterId:
      // Reached only when no image is stored: empty if the player has a hero, otherwise the
      // default figure.
      return PlayersHero() ? engine::Value() : engine::Value(HeroFigure::Boy);
    case IsMale:
    case IsWin:
      return true;
    default:
      return {};
  }
}

void DramaController::RestoreProgress(const std::optional<Variables>& table) {
  // Replaces the whole table, including variables that have nothing to do with the stage; without
  // a table the current ones stay.
  if (table) _variableTable = *table;
}

void DramaController::ClearRestoreVariable() {
  // Runs over the enumerators by number, 256 to 266, so one that is inserted between them is
  // cleared too.
  for (int32_t key = DramaRestoreLine; key <= DramaRestoreResultAbility; ++key) SetVariable(key, {});
  // The loop stores empty values rather than erasing the keys, which keeps GetVariable from
  // reaching its defaults; these two need their 0 set explicitly.
  SetVariable(DramaRestoreLine, 0);
  SetVariable(DramaRestoreEnd, 0);
}

std::string DramaController::GetBKFileName(const std::string& name) const {
  for (const auto& background : ChapterBackgrounds)
    if (name == background.name || name == background.otherName)
      return MParser::ToString(GetText(background.variable), background.otherwise);
  return name;
}

// --- Speed and log ---

void DramaController::SetFastMode(bool on) {
  // Kept even while no view is open; only an open one is told to change its pace.
  fastMode = on;
  if (engine::Ref<DramaView> view = DramaView::Open()) on ? view->StartFastMode() : view->StopFastMode();
}

void DramaController::LogAdd(LogType type, std::string content, bool visible) {
  // Black colour marks become white before the text is stored, so readers of the log get the
  // changed text.
  Common::Locale::ReplaceAll(&content, "[000000]", "[FFFFFF]");  // the log is dark
  _logList.push_back({type, std::move(content), visible});
}
