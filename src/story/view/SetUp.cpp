// The story view's parts, its way in and out, and the beginning of each story.
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_DialogBase.h"
#include "frontend2/header/HeaderManager.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "render2d/screen/ColorLayer.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "story/stage/DramaAbilityBox.h"
#include "story/stage/DramaOption.h"
#include "story/view/DramaView.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/CardIconManager.h"

using engine::Label;
using engine::Panel;
using engine::Pivot;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;
using engine::Tween;
using engine::Vector3;
using Motion = CV::TransitionShortcutExtensions;
using Shortcuts = CV::ShortcutExtensions;

DESCRIBE(DramaView, BaseView)

namespace {

// Above the view's own panel.
constexpr int OptionDepth = 2, FrontDepth = 3;
constexpr int BarDepth = 10;         // before the characters
constexpr float StageScale = 0.76f;  // so that two standing pictures have room side by side

// By the training type.
constexpr const char* ElementFrames[] = {"FOOTER_ELEMENT_WATER", "FOOTER_ELEMENT_FIRE",
                                         "FOOTER_ELEMENT_GRASS", "FOOTER_ELEMENT_LIGHT",
                                         "FOOTER_ELEMENT_DARK",  "FOOTER_ELEMENT_NONE"};

// The copy takes over the sprite's settings, flips and depth included, so callers change only what
// differs.
Ref<SpriteWidget> CopyOf(const Ref<SpriteWidget>& sprite, const Ref<SceneObject>& parent, const char* name) {
  Ref<SceneObject> copy = sprite->Object()->Copy(parent);
  copy->SetName(name);
  return copy->GetComponent<SpriteWidget>();
}

}  // namespace

// Pushes no view: it finds the one that is there. Null means that there is none or that it is
// already on its way out, so callers have to check.
Ref<DramaView> DramaView::Open() {
  Ref<BaseView> view = CV::ViewController::GetInstance()->GetView("DramaView");
  return view && !view->_InternalIsInExitingStates() ? view.As<DramaView>() : Ref<DramaView>();
}

// --- Its parts ---

void DramaView::Init() {
  footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Hide;
  _controller = DramaController::GetInstance();
  _infoGroup = PsdUIInfoLoader::LoadUIInfoGroup("UI_C09", "UI_C05");
  _infoGroup->ParseWidgetType();
  // Has to come before BuildAll: these three folders are looked up as objects of their own, here
  // and in _BuildBubbles.
  _infoGroup->AddIsGOFolderName({"DIALOG_SCRIPT", "FOOTER", "HEADER"});
  widgets = PsdUIBuilder::BuildAll(*_infoGroup, Object());
  _headerGo = widgets.Item("HEADER")->Object();
  _footerGo = widgets.Item("FOOTER")->Object();
  Object()->AddComponent<engine::TouchEvents>()->onClick.Add(
      engine::Action<>(this, &DramaView::OnClickScreen));

  // The order matters. _BuildPanels copies the background made first to get _CG, and _BuildBubbles
  // hangs its bubbles in the front and back panels that _BuildPanels makes.
  _BuildBackground();
  _BuildFooter();
  _BuildPanels();
  _BuildOptions();
  _BuildBubbles();
  _BuildSlots();
  // A pattern only: _getDramaAbilityBox copies it whenever no finished box is free.
  _sampleBox = DramaAbilityBox::Build(Object());
}

DramaView::Thing DramaView::_MakeChild(const std::string& name) {
  Thing child = SceneObject::Create(name, Object());
  child->SetLayer(Object()->Layer());
  return child;
}

void DramaView::_BuildBackground() {
  _footerBar = _Layer("BG_IMG_FOOTERBAR")->uiSprite;
  _footerBar->SetDepth(BarDepth);
  // The bar's resting place, measured before anything moves it; OnTransitionIn slides it back to
  // here.
  _footerPos = _footerBar->Object()->LocalPosition();
  const auto barHeight = static_cast<float>(_footerBar->Height());

  // The background begins as a copy of the bar with its sprite taken away; _ChangeBK fills it
  // later. Depth 0 puts it behind the bars.
  _BK = CopyOf(_footerBar, Object(), "BK");
  _BK->SetSprite("");
  _BK->SetDepth(0);
  _BK->Object()->SetLocalPosition(_PlaceOf("REF_BK"));

  _headerBar = CopyOf(_footerBar, Object(), "HeaderBar");
  _headerBar->SetFlippedX(true);
  _headerBar->SetFlippedY(true);
  // The bar may be higher than the space meant for it, and half the surplus lifts it. A bar of 101
  // over a reference of 80 goes up by 10, the 10.5 being cut to a whole number.
  const float overhang = barHeight - _infoGroup->GetUIInfo("BG_REF_HEADERBAR")->height();
  _headerPos = _PlaceOf("BG_REF_HEADERBAR") + Vector3{0, std::trunc(overhang / 2), 0};

  // While a bar comes in, its mirror image fills the screen's edge.
  Thing mirror = CopyOf(_footerBar, Object(), "Mirror")->Object();
  // The mirror is hung on the footer bar only now, after the background and the header bar have
  // been copied from it; made sooner, it would be copied along with them. As a child it follows
  // the bar's movement.
  mirror->SetParent(_footerBar->Object());
  // One bar height lower and upside down, so that the two images meet edge to edge.
  mirror->SetLocalPosition({0, -barHeight, 0});
  mirror->SetLocalScale({1, -1, 1});
}

void DramaView::_BuildFooter() {
  PsdUITools::AdjustDepth(_footerGo, BarDepth + 1);
  // Measured before _SetEventTitle ever lowers the footer. It is both the end of that rise and the
  // origin from which the icons are placed.
  _footerHome = _footerGo->LocalPosition();
  _eventLbl = _Layer("FOOTER_TXT_NAME")->uiLabel;
  _eventElemFrame = _Layer("FOOTER_ELEMENT_NONE")->uiSprite;
  for (size_t i = 0; i < FooterIcons; ++i) {
    auto place = _infoGroup->GetUIInfo("FOOTER_CARDICON_REF_" + std::to_string(i + 1));
    Ref<CardIcon> icon = _eventCardIcons[i] = CardIconManager::GetInstance()->Get();
    icon->Object()->SetParent(_footerGo, SceneObject::Keep::Local);
    // The reference is given in the view's coordinates, but the icon is a child of the footer, so
    // the footer's own place is taken off.
    icon->Object()->SetLocalPosition(place->GetPos(0) - _footerHome);
    icon->ButtonDisable(false);
    icon->LetTouchesThrough();
    icon->ShowLevel(false);
    icon->SetDepth(100);
    icon->SetIconSize(std::trunc(place->width()));
    // _SetEventTitle fades each icon through its Widget and does not check for one, so it must
    // exist from here on.
    if (!icon->Object()->GetComponent<engine::Widget>()) icon->Object()->AddComponent<engine::Widget>();
    Thing emotion = (_eventTutorCardEmojis[i] = EmotionIcon::GetIcon(icon->Object()))->Object();
    emotion->SetLocalScale({0.7f, 0.7f, 1});
    emotion->SetLocalPosition({0, 100, 0});
    // Whatever goes into this list is hidden by EnableScenarioStoryObject in a scenario story: the
    // icons, and below them the bar, the name and the element.
    _scenarioStoryIgnorList.push_back(icon->Object());
  }
  for (const char* layer : {"FOOTER_IMG_BAR", "FOOTER_TXT_NAME", "FOOTER_ELEMENT_NONE"})
    _scenarioStoryIgnorList.push_back(_Layer(layer)->Object());
}

// A mask lies behind the header, and so behind the bubbles too.
void DramaView::_BuildPanels() {
  _headerGo->AddComponent<Panel>()->SetDepth(FrontDepth);
  _Layer("HEADER_BTNR_LOG")->Object()->SetName("BTN_LOG");
  _fastForwardButton = _Layer("HEADER_BTNR_FAST")->uiButton;

  // The front panel holds the speaking bubble, the full-screen picture and its caption; the back
  // panel takes the bubble that was spoken before.
  _frontPanel = _MakeChild("FrontPanel");
  _frontPanel->AddComponent<Panel>()->SetDepth(FrontDepth);
  _backPanel = _MakeChild("BackPanel");
  _fastForwardLbl = _Layer("FOOTER_TXT_FAST")->uiLabel;
  _fastForwardLbl->Object()->SetParent(_headerGo);  // it goes where its button goes
  Shortcuts::AddOutline(_fastForwardLbl);

  // Copied while the background has no sprite yet, so the picture starts empty as well.
  _CG = CopyOf(_BK, _frontPanel, "CG");
  Ref<Label> caption = _Layer("StoryLabel")->uiLabel;
  caption->Object()->SetName("StoryLabel");
  caption->Object()->SetParent(_frontPanel);
  caption->SetOverflow(Label::Overflow::Clamp);
  Shortcuts::AddOutline(caption);
  // Made a DialogBubble so that _SetCGMode can put it in the place of _currDialog and the typing
  // code need not tell them apart. Only contentL is set, so it has no name frame, shapes or arrow
  // to use.
  _cgDialog = caption->Object()->AddComponent<DialogBubble>();
  _cgDialog->contentL = caption;
}

void DramaView::_BuildOptions() {
  _option = _MakeChild("dramaOption")->AddComponent<DramaOption>();
  _option->panel = _option->Object()->AddComponent<Panel>();
  // Below the front panel, so a bubble stays in sight over the options and their dimming.
  _option->panel->SetDepth(OptionDepth);
  Ref<UIColorLayer> dimming = UIColorLayer::Create({0, 0, 0, 0.45f});
  dimming->Object()->SetParent(_option->Object());
  dimming->panelInFrontOfMe = _option->panel;

  // The shared button is just a pattern for the rows. It is destroyed as soon as Init has
  // returned, so nothing may hold on to it.
  Thing button =
      CV::SharedComponents::ShareGameObject({}, {}, 1, "option", DialogButton::ButtonType::Menu, "");
  auto row = button->AddComponent<DramaOptionItem>();
  row->contentL = button->GetComponentBelow<Label>();
  engine::Destroy(row->contentL->Object()->GetComponent<engine::LocalizedText>());
  _option->Init(row, *_infoGroup->GetUIInfo("MC_REF_SCROLLVIEW"));
  engine::Destroy(button);
}

void DramaView::_BuildBubbles() {
  constexpr int TextWidth = 400, TextHeight = 141;
  auto part = [this](const std::string& name) { return _Layer("DIALOG_SCRIPT_" + name); };
  auto place = [this](const std::string& name) { return _PlaceOf("DIALOG_SCRIPT_" + name); };
  // Sets a shape's pivot to the corner or edge given and hands the sprite back for the bubble to
  // keep.
  auto shape = [&](const char* name, Pivot tip) {
    part(name)->uiSprite->SetPivot(tip);
    return part(name)->uiSprite;
  };
  Thing object = widgets.Item("DIALOG_SCRIPT")->Object();
  object->SetName("Dialog1");
  PsdUITools::AdjustDepth(object, BarDepth + 1);
  object->AddComponent<engine::Widget>();  // to fade as a whole
  Ref<DialogBubble> bubble = _currDialog = object->AddComponent<DialogBubble>();
  bubble->topParent = _frontPanel;
  bubble->botParent = _backPanel;
  bubble->bubbleL1 = shape("LEFT_DIALOG_1", Pivot::TopLeft);
  bubble->bubbleR1 = shape("RIGHT_DIALOG_1", Pivot::TopRight);
  bubble->bubbleL2 = shape("LEFT_DIALOG_2", Pivot::TopLeft);
  bubble->bubbleR2 = shape("RIGHT_DIALOG_2", Pivot::TopRight);
  bubble->bubble0 = shape("DIALOG_0", Pivot::Top);
  bubble->bubbleTopPos = object->LocalPosition();
  // The lower places are the upper one plus the way from the first left shape to the reference.
  // With the bubble at y = 100, the shape at 120 and the reference at 40, the bubble goes down to
  // 20. The right side is measured from the left shape as well.
  bubble->bubbleBotLPos = bubble->bubbleTopPos + place("REF_LEFT_DOWN") - place("LEFT_DIALOG_1");
  bubble->bubbleBotRPos = bubble->bubbleTopPos + place("REF_RIGHT_DOWN") - place("LEFT_DIALOG_1");
  bubble->arrow = part("ARROW")->Object();
  bubble->arrowPosition = bubble->arrow->LocalPosition();

  bubble->nameFrame = part("IMG_NAMEBG")->uiSprite;
  bubble->nameFrameWidth = bubble->nameFrame->Width();
  bubble->nameGo = bubble->nameFrame->Object();
  // Places of the name frame are kept relative to the bubble, so they hold wherever it stands.
  bubble->nameLPos = place("IMG_NAMEBG") - bubble->bubbleTopPos;
  bubble->nameRPos = place("REF_NAME_FRAME_R") - bubble->bubbleTopPos;
  Ref<Label> name = bubble->nameLbl = part("TXT_NAME")->uiLabel;
  name->SetOverflow(Label::Overflow::Free);
  name->SetPivot(Pivot::Center);
  // Marks are switched off, so a name is shown as written even if it contains signs that would
  // format other text.
  name->SetMarks(false);
  name->Object()->SetParent(bubble->nameGo);
  name->Object()->SetLocalPosition({0, -2, 0});
  Shortcuts::AddOutline(name, Shortcuts::ToColor("4574AF"));

  // Marks colour its text, so it is white itself.
  Ref<Label> content = bubble->contentL = part("TXT_CONTENT")->uiLabel;
  // The designed colour has to be read before the label turns white; _ShowText gives it to the
  // text of ordinary bubbles.
  _baseColor = content->GetColor();
  content->SetColor({1, 1, 1, 1});
  // Shrinking within the fixed size below is what _TellEach watches to find out that its lines no
  // longer fit.
  content->SetOverflow(Label::Overflow::Shrink);
  content->SetPivot(Pivot::TopLeft);
  content->SetSize(TextWidth, TextHeight);
  content->Object()->SetLocalPosition({-210, 35, 0});

  object->SetParent(_frontPanel);
  // Comes last, so that the second bubble is copied with everything set above. _Talk lets the two
  // take turns.
  _backDialog = object->Copy(_frontPanel)->GetComponent<DialogBubble>();
}

void DramaView::_BuildSlots() {
  // Gives the slots' places by mixing the left and right references: shares 0, 0.5 and 1 for three
  // slots. Dividing by the scale makes up for the stage's shrinking: with references at -190 and
  // 190 the slots get -250, 0 and 250, which show at -190, 0 and 190.
  auto between = [this](const char* suffix, size_t index) {
    const float share = static_cast<float>(index) / 2;
    return _PlaceOf(std::string("CHARACTER_REF_L_CHAR") + suffix) * ((1 - share) / StageScale) +
           _PlaceOf(std::string("CHARACTER_REF_R_CHAR") + suffix) * (share / StageScale);
  };
  Thing stage = _MakeChild("Stage");
  stage->SetLocalScale({StageScale, StageScale, 1});
  for (size_t i = 0; i < _char.size(); ++i) {
    _char[i] = _MakeChild("char_" + std::to_string(i))->AddComponent<DramaCharacter>();
    // Keeps its local values, so that the stage's scale applies to the character instead of being
    // compensated.
    _char[i]->Object()->SetParent(stage, SceneObject::Keep::Local);
    _char[i]->defaultPosition = between("", i);
    // Stored as an offset from the character, not as a place on the stage.
    _char[i]->defaultEmojiPosition = between("_EMOJI", i) - _char[i]->defaultPosition;
  }
}

// --- Each story ---

void DramaView::Reset(const CV::ViewOptions& options) {
  _StopStory();
  // OnEnterDidFinish begins a story only from this phase.
  _phase = Phase::Set;
  _log = {};
  _controller->fastMode = _isFadedOut = false;
  HeaderManager::Instance()->HideHeader();
  _eventId = _controller->eventId();
  // Has to be known before the title, the partners and the header are set, as they depend on it.
  _disableGrowthHeader = options.IsKeyExist("is_scenario_story");
  EnableScenarioStoryObject(!_disableGrowthHeader);
  _SetCGMode(false);
  _CG->Object()->SetActive(false);
  _SetEventTitle();
  _fastForwardLbl->SetText(Common::Locale::Get("UI_C05_16"));

  for (const Slot& slot : _char) {
    slot->Clear();
    slot->Object()->SetActive(false);
  }
  for (const Ref<DramaAbilityBox>& box : _boxes) box->Object()->SetActive(false);
  _oldCharacters.clear();
  _talkContent.clear();
  StopFastMode();
  // After the clearing above, which would otherwise wipe out the restored characters.
  _LoadRestoreData();
  // A view that is still off screen begins its story when its entry is done. One already shown
  // gets no new entry, so the header is fitted and the beginning called by hand.
  if (_isExited) return;
  _FitHeader();
  OnEnterDidFinish();
}

void DramaView::EnableScenarioStoryObject(bool on) {
  for (const Thing& object : _scenarioStoryIgnorList) object->SetActive(on);
}

void DramaView::_SetEventTitle() {
  constexpr double Rise = 0.5, Fade = 1;
  // May be null for an event without information: the title then stays blank and the element frame
  // shows None.
  _info = Growth::GrowthInfoController::GetInstance()->GetEvent(_eventId);
  _eventLbl->SetText(_info ? _info->eventName() : "");
  // The training type is the index, so ElementFrames must keep the order of that enum.
  _eventElemFrame->SetSprite(
      ElementFrames[static_cast<size_t>(_info ? _info->trainingType : Game::Growth::TrainingType::None)]);
  _ShowPartners();

  // A story may follow while the last title is still moving, and two sequences would pull at the
  // same footer.
  if (_titleTween) _titleTween->Kill();
  Ref<engine::Sequence> title = engine::Sequence::Make(this);
  // The footer starts 300 lower and rises for half a second; then name and icons fade in together
  // for one second, so the title stands after 1.5.
  _footerGo->SetLocalPosition(_footerHome - Vector3{0, 300, 0});
  title->Append(Tween::Move(_footerGo, _footerHome, Rise));
  auto fadeIn = [&](const Ref<engine::Widget>& widget) {
    widget->SetAlpha(0);
    title->Insert(Rise, Tween::To(widget, &engine::Widget::Alpha, &engine::Widget::SetAlpha, 1, Fade));
  };
  fadeIn(_eventLbl);
  for (const Ref<CardIcon>& icon : _eventCardIcons) fadeIn(icon->Object()->GetComponent<engine::Widget>());
  title->Play();
  _titleTween = title;
}

// The tutors and rivals who take part in a run's event.
void DramaView::_ShowPartners() {
  const auto run =
      _info && !_disableGrowthHeader ? Growth::GrowthController::GetInstance()->GetProgress() : nullptr;
  std::vector<int32_t> ids;
  // Without a run the list stays empty, and so the loop below never touches the null pointer.
  if (run) ids = _controller->GetVariable(DramaController::EventTutors).Or(ids);
  for (size_t i = 0; i < FooterIcons; ++i) {
    // An id is looked up among the tutors first and then among the other characters. With two ids
    // the first two icons are filled, and the rest are set up with null so that no former partner
    // remains.
    std::shared_ptr<GrowthTutor> partner = i < ids.size() ? run->GetTutor(ids[i]) : nullptr;
    if (!partner && i < ids.size()) partner = run->GetNPC(ids[i]);
    _eventCardIcons[i]->SetupGrowthTutor(partner);
  }
  SetupTutorCardEmoji(ids.size());
}

// Sets the stage as it was at the save point.
void DramaView::_LoadRestoreData() {
  using C = DramaController;
  if (_controller->GetNumber(C::DramaRestoreLine) == 0) return;
  // One failure ends the whole restoring: if the background throws, the characters already placed
  // remain but the music is not started.
  try {
    for (DramaPosition place : {DramaPosition::L, DramaPosition::M, DramaPosition::R}) {
      // The place is added to the first variable, so the variables for L, M and R must follow one
      // another in the same order as the positions.
      const std::string character = _controller->GetText(C::DramaRestoreCharL + static_cast<int32_t>(place));
      const std::string face = _controller->GetText(C::DramaRestoreCharFaceL + static_cast<int32_t>(place));
      if (character.empty()) continue;
      _SetCharacter(place, character);
      if (!face.empty()) _ChangeFace(face, place);
      _SlotAt(place)->SetColor({1, 1, 1, 1});
      _SlotAt(place)->Object()->SetActive(true);
    }
    _SetFocus(DramaPosition::ALL);
    if (std::string name = _controller->GetText(C::DramaRestoreBG); !name.empty()) _ChangeBK(name);
    if (std::string name = _controller->GetText(C::DramaRestoreBGM); !name.empty()) _PlayBGM(name);
  } catch (const std::exception&) {
    engine::ReportError(this);  // the story goes on, on a barer stage
  }
}

// One that had reached its end at the save point only tells its outcome again.
engine::Routine DramaView::_Begin() {
  using C = DramaController;
  // A stored ending counts only together with a saved line; without one it is ignored and the
  // story starts from its beginning.
  const int32_t ending =
      _controller->GetNumber(C::DramaRestoreLine) == 0 ? 0 : _controller->GetNumber(C::DramaRestoreEnd);
  co_await engine::Seconds(ending > 0 ? 0.2 : 0);
  if (ending > 0) {
    _phase = Phase::Told;
    // No StoryPace is made on this path, as no line will be played. Missing gains become an empty
    // list, and _TellOutcome goes on to black.
    StartRoutine(
        _TellOutcome(_controller->GetVariable(C::DramaRestoreResultAbility).Or(Growth::Gains()), ending));
    co_return;
  }
  _story = std::make_unique<StoryPace>();
  // Reset clears fastMode, so it is true here only if it was switched on since then.
  if (_controller->fastMode)
    StartFastMode();
  else
    _PlayNextLine();
}

// --- In and out ---

void DramaView::OnEnter() {
  auto views = CV::ViewController::GetInstance();
  // The header has to be fetched before _FitHeader, which uses it unchecked.
  headerView = views->GetGrowthHeaderView().As<GrowthHeaderView>();
  headerView->OnGrowthViewEnter();
  views->BringGrowthHeaderViewToFront();
  _FitHeader();
}

void DramaView::_FitHeader() {
  if (_disableGrowthHeader) return headerView->SetDramaInfo();
  headerView->SetGrowthInfo();
  headerView->SetSettingButton(false);
}

engine::Routine DramaView::OnTransitionIn() {
  CV::ViewController::GetInstance()->HideBackground();
  // The header bar rises by 200 into its place while the footer bar sinks by 200 into its own,
  // both moving outwards from the middle.
  Motion::Move(_headerBar->Object(), _headerPos - Vector3{0, 200, 0}, _headerPos, transitionDuration);
  Motion::Move(_footerBar->Object(), _footerPos + Vector3{0, 200, 0}, _footerPos, transitionDuration);
  // Sets the mask to black at once, so the bars begin to move behind it.
  _MaskOut({});
  return BaseView::OnTransitionIn();
}

void DramaView::OnEnterDidFinish() {
  _isExited = false;
  // Reset may call this as well as the end of the entry. The first call moves the phase on, so a
  // story is begun once for each Reset.
  if (_phase != Phase::Set) return;
  _phase = Phase::Played;
  StartRoutine(_Begin());
}

// An invitation may lead away while the log is read.
void DramaView::OnLeave() {
  // The member is emptied before the log is closed, so a call coming back here meanwhile finds
  // nothing to close.
  if (_log) std::exchange(_log, {})->PopOut();
}

// A new login may take the screen from a story, whose mask must not stay over the next one.
void DramaView::OnExit() {
  // Any phase but Over may have left a mask on the screen, for instance the black of _TellOutcome.
  // A second exit finds Over and leaves the mask alone.
  if (std::exchange(_phase, Phase::Over) != Phase::Over) ColorLayer::Fade({0, 0, 0, 0}, MaskDuration);
  _StopStory();
  BaseView::OnExit();
  headerView->OnGrowthViewExit();
}

void DramaView::OnExitDidFinish() {
  BaseView::OnExitDidFinish();
  _isExited = true;
  // Takes the last picture away, so the next entry does not open on an old background.
  _BK->SetSprite("");
}
