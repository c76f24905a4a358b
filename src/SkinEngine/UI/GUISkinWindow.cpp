#include "SkinEngine/UI/GUISkinWindow.h"

#include "SkinEngine/SkinModelState.h"
#include "core/Change.h"
#include "datamodel/capture/CaptureParamTimeLink.h"
#include "gui/Cursor.h"
#include "gui/ResourcesManager.h"
#include "gui/WindowFunctions.h"
#include "math/Function.h"
#include "serialization/incremental/HistoryManager.h"

#include <utility>

namespace Orvel::SkinEngine {

using Core::CAutoLock;

CSkinWindowState::CSkinWindowState() : values(std::make_shared<CSkinModelState>()) {}

bool CSkinWindowState::Serialize(Serialization::IWriteDataStream& stream) const {
    return stream.WriteInt("version", 2) && stream.WriteObject("state", *values);
}

bool CSkinWindowState::DeSerialize(const Serialization::IReadDataStream& stream) {
    auto state = std::make_shared<CSkinModelState>();
    if (!stream.ReadObject("state", *state)) state->Clear();
    values = std::move(state);
    return true;
}

CGUISkinWindow::CGUISkinWindow()
    : CWidgetEventsTarget(CCustomWidget::GetEventsTarget()),
      CMouseTarget(&CCustomWidget::GetMouseTarget()),
      factory_(&log_, parser_, *this, GUI::CResourcesManager::GetInstance()) {}

CGUISkinWindow::~CGUISkinWindow() {
    Destroy();
    UnloadSkin();
    modelTimers_.SetEnabled(false);
    GUI::CResourcesManager::GetInstance().ReleaseResources(false);
}

CSkinModelExposure* CGUISkinWindow::PreParseSkin(const char* path, HWND owner) {
    showInfo_ = false;  // the previous skin may have set this
    const bool succeeded =
        factory_.PreParseSkin(path) && log_.GetMessagesCount(Core::IMessageLog::kError) == 0;
    if (succeeded) {
        log_.ClearAll();  // `Open` reads the skin again, and logs the same warnings
        return &skin_.GetSkinModel().GetExposure();
    }
    ReportMessages(owner);
    return nullptr;
}

bool CGUISkinWindow::Open(GUI::IWidget& parent, const char* path) {
    file_ = path;
    // The previous skin may have changed these.
    Show(true);
    SetEnabled(true);
    SetOpacity(1.0f);
    SetCursor(GUI::CreateSystemCursor(GUI::ECursorKind::kArrow).get());
    return CreateInWidget(parent);
}

/// Call this last, since the window may be closed while the message box is open.
void CGUISkinWindow::ReportMessages(HWND owner) {
    CoreUtilities::CMemMessageLog shown(log_);
    log_.ClearAll();
    if (showMessages_) ReportSkinParseMessages(shown, owner, showWarnings_, showInfo_);
}

// Loading.

bool CGUISkinWindow::OnCreate(const GUI::IWindowCreateEvent& event) {
    opacity_ = 1.0;
    const bool isCreated = CWidgetEventsTarget::OnCreate(event);
    SetAutoFocus(false);
    return isCreated && LoadSkin();
}

bool CGUISkinWindow::LoadSkin() {
    CSkinModel& model = skin_.GetSkinModel();
    auto modelThread = std::make_unique<Runtime::CDynamicObject>();
    modelThread->AddInterface<Core::IRefreshTime>(&modelInvoker_);
    model.GetObjectsDictionary().AddObject("model_thread", modelThread.release(), Core::kOwned);

    const bool succeeded = factory_.ParseSkin(file_.GetString()) &&
                           log_.GetMessagesCount(Core::IMessageLog::kError) == 0;
    factory_.Reset();
    if (succeeded) {
        StartSkin();
    } else {
        UnloadSkin();
    }
    ReportMessages(GetHandle());
    return succeeded;
}

void CGUISkinWindow::StartSkin() {
    CSkinModel& model = skin_.GetSkinModel();
    if (GetSize().GetWidth() == 0 || GetSize().GetHeight() == 0) SetSize({20, 20});
    GUI::CResourcesManager::GetInstance().ReleaseResources(false);
    // Twice, since the links that the first call activates may overwrite restored values.
    for (int i = 0; i < 2; ++i) model.ApplyState(*GetSavedState().values);
    model.GetPersistentChangedEventProvider().AddListener(postStateChanged_);
    model.GetNotifiedChangedEventProvider().AddListener(markChanged_);
    modelInvoker_.Start();
    if (skin_.GetRefreshPriority() != ISkinUI::kLow) threadedTimer_.SetEnabled(true);
    loaded_ = true;
    loadedChanged_.Notify();
}

void CGUISkinWindow::UnloadSkin() {
    threadedTimer_.SetEnabled(false);
    modelInvoker_.Stop();
    modelInvoker_.Clear();
    CSkinModel& model = skin_.GetSkinModel();
    model.GetPersistentChangedEventProvider().RemoveListener(&postStateChanged_);
    model.GetNotifiedChangedEventProvider().RemoveListener(&markChanged_);
    skin_.Clear();
    graphics_.reset();
    modelInvoker_.Clear();
    ReleaseTopLevelWindow();
    if (loaded_.exchange(false)) loadedChanged_.Notify();
}

void CGUISkinWindow::OnDestroy(const GUI::IEvent& event) {
    WhileAlive(
        [&] {
            if (loaded_) skin_.GetSkinModel().FinishGlides();
        },
        [&] {
            // A skin that failed to load does not have the user's values.
            if (loaded_) CaptureState();
            CWidgetEventsTarget::OnDestroy(event);
        },
        [&] { UnloadSkin(); },
        [&] { log_.ClearAll(); });  // old messages do not concern the next skin
}

void CGUISkinWindow::SetGraphics(std::unique_ptr<Graphics::I2DGraphics> graphics) {
    graphics_ = std::move(graphics);
    if (graphics_) graphics_->SetSize(GetSize());
}

void CGUISkinWindow::SetRefreshPriority(int priority) {
    if (priority == skin_.GetRefreshPriority()) return;
    skin_.SetRefreshPriority(priority);
    const bool isThreaded = priority == ISkinUI::kNormal || priority == ISkinUI::kHigh;
    modelTimers_.SetTimerProvider(isThreaded ? static_cast<System::ITimerProvider*>(&threadedTimer_)
                                             : &GetTimerProvider());
}

// Clicks and gestures.

void CGUISkinWindow::OnLeftButtonClick(const GUI::IMouseEvent& event) {
    if (event.IsModifierPressed(GUI::EModifierKey::kControl)) OnRightButtonClick(event);
}

void CGUISkinWindow::OnRightButtonClick(const GUI::IMouseEvent& /*event*/) {
    if (contextCommand_) contextCommand_->Execute();
}

void CGUISkinWindow::MarkChanged() {
    changedInGesture_ = true;
    // An animated value changes only after a short gesture, such as a notch of the wheel.
    if (DataModel::Objects::CCaptureParamTimeLink::IsGlidingInGesture()) {
        GetThreadInvoker().InvokeAsync(Core::MakeCommand(this, &CGUISkinWindow::OnLateChange));
    }
}

void CGUISkinWindow::OnEndCapture() {
    // Notches that follow each other while the value is still moving are one undo step.
    isStepDue_ = !changedInGesture_ && !IsGliding();
    CommitChange();
}

/// Saves the undo step at the first change. The history updates it before the next step.
void CGUISkinWindow::OnLateChange() {
    if (skin_.IsCaptured()) return;
    lastLateChange_.emplace().Start();
    if (std::exchange(isStepDue_, false)) CommitChange();
}

bool CGUISkinWindow::IsGliding() const {
    constexpr int kMaxPauseMs = 100;  // animations change their value every 50 ms by default
    return lastLateChange_ && lastLateChange_->GetElapsedTicks() * 1000 <
                                  kMaxPauseMs * lastLateChange_->GetFrequency();
}

void CGUISkinWindow::CommitChange() {
    if (!changedInGesture_.exchange(false)) return;
    changeCommitted_.Notify();
    if (history_) history_->SaveState();
}

// The state. Only the window's thread uses the model. Other threads use the last state that was
// captured.

CSkinWindowState CGUISkinWindow::GetSavedState() const {
    const CAutoLock lock(&stateLock_);
    return savedState_;
}

void CGUISkinWindow::CaptureState() const {
    std::shared_ptr<const CSkinModelState> old;  // destroyed after the lock is released
    auto state = std::make_shared<CSkinModelState>();
    skin_.GetSkinModel().CaptureState(*state);
    const CAutoLock lock(&stateLock_);
    old = std::exchange(savedState_.values, std::move(state));
}

void CGUISkinWindow::PostStateChanged() {
    isStateStale_ = true;
    GetThreadInvoker().InvokeAsync(Core::MakeCommand(this, &CGUISkinWindow::NotifyStateChanged));
}

void CGUISkinWindow::NotifyStateChanged() {
    if (loaded_ && isStateStale_.exchange(false)) CaptureState();
    stateChanged_.Notify();
}

bool CGUISkinWindow::Serialize(Serialization::IWriteDataStream& stream) const {
    if (loaded_ && !IsOnOtherThread()) CaptureState();
    return GetSavedState().Serialize(stream);
}

bool CGUISkinWindow::DeSerialize(const Serialization::IReadDataStream& stream) {
    CSkinWindowState state;
    state.DeSerialize(stream);
    RestoreState(std::move(state));
    return true;
}

void CGUISkinWindow::RestoreState(CSkinWindowState state) {
    {
        const CAutoLock lock(&stateLock_);
        std::swap(savedState_, state);  // the old state is destroyed after the lock is released
    }
    isStepDue_ = false;
    lastLateChange_.reset();
    if (!loaded_) return;
    CSkinModel& model = skin_.GetSkinModel();
    // Restored values are not changes by the user.
    model.GetNotifiedChangedEventProvider().RemoveListener(&markChanged_);
    model.ApplyState(*GetSavedState().values);
    model.GetNotifiedChangedEventProvider().AddListener(markChanged_);
}

// The opacity of the top-level window.

void CGUISkinWindow::SetWindowOpacity(double opacity) {
    const bool isChanged = Core::Change(opacity_, opacity);
    UpdateOpacity();
    if (isChanged) windowOpacityChanged_.Notify();
}

double CGUISkinWindow::GetWindowOpacity() const {
    const HWND window = GetOwnerWindowHandle();
    return window && !GUI::HasStyle(window, GWL_EXSTYLE, WS_EX_LAYERED) ? 1.0 : opacity_;
}

void CGUISkinWindow::UpdateOpacity() {
    const HWND window = GetOwnerWindowHandle();
    if (window != topLevelWindow_) {
        ReleaseTopLevelWindow();
        topLevelWindow_ = window;
        BYTE alpha = 255;
        const BOOL isLayered = GetLayeredWindowAttributes(window, nullptr, &alpha, nullptr);
        alphaBefore_ = isLayered ? std::optional(alpha) : std::nullopt;
    }
    const double alpha = std::clamp(opacity_, 0.0, 1.0) * 220.0 + 35.5;
    if (window) GUI::SetLayeredAlpha(window, static_cast<float>(alpha) * (1.0f / 255.0f));
}

/// Restores the opacity that the top-level window had before.
void CGUISkinWindow::ReleaseTopLevelWindow() {
    const HWND window = std::exchange(topLevelWindow_, nullptr);
    if (!IsWindow(window)) return;
    GUI::SetStyle(window, GWL_EXSTYLE, WS_EX_LAYERED, alphaBefore_.has_value());
    if (alphaBefore_) SetLayeredWindowAttributes(window, 0, *alphaBefore_, LWA_ALPHA);
}

}  // namespace Orvel::SkinEngine
