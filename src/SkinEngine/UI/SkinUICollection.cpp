#include "SkinEngine/UI/SkinUICollection.h"

#include "SkinEngine/ModelSharing.h"
#include "core/system/ThreadInvoker.h"
#include "core/system/TimerProvider.h"

#include <utility>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

CSkinUICollectionItem::CSkinUICollectionItem(ISkinUI& parent, Core::IMessageLog* log,
                                             std::weak_ptr<CWidgetOpenList> openList)
    : parent_(parent),
      openList_(std::move(openList)),
      skin_(parent.GetSkinModel().GetTimerProvider(), parent.GetSkinModel().GetThreadInvoker(),
            log) {
    skin_.SetRefreshPriority(parent.GetRefreshPriority());
    parent_.AddCaptureSource(skin_);
}

void CSkinUICollectionItem::Disconnect() {
    if (!std::exchange(isConnected_, false)) return;
    if (const auto openList = openList_.lock()) {
        for (const auto& widget : skin_.GetWidgets()) openList->Remove(*widget);
    }
    // Disconnects the widgets outside the item that show its objects.
    RemoveModelObjects(parent_.GetSkinModel(), skin_.GetSkinModel());
    skin_.Disconnect();
    parent_.RemoveCaptureSource(skin_);
}

CSkinUICollectionItemFactory::CSkinUICollectionItemFactory(CSkinUIElementsHandler& handler,
                                                           std::unique_ptr<IParsedTemplate> content)
    : skin_(handler.GetPublishingSkinUI()),
      resources_(handler.GetResources()),
      content_(std::move(content)),
      state_(handler.GetState()),
      isLightMode_(handler.IsLightMode()),
      shared_(handler.GetParser().GetShared()),
      loadLog_(handler.GetMessageLog()),
      openList_(handler.GetOpenList()) {
    handler.GetParser().GetPublicState().Serialize(parserState_);
    items_->start = handler.GetPlace();
    items_->below = handler.GetStackPlace();
    if (!state_.parents.light) return;
    state_.parents.AddLightWidget(layer_);
    state_.parents.layer = &layer_;
}

CSkinUICollectionItemFactory::~CSkinUICollectionItemFactory() {
    StopTimer();
    removed_.clear();
    // Content after this collection may still be placed relative to `items_->start`, so destroy
    // only the items.
    items_->items.clear();
}

void CSkinUICollectionItemFactory::PrepareItems(int difference) {
    if (state_.group) {
        wasLayoutActive_ = state_.group->IsLayoutActive();
        state_.group->SetLayoutActive(false);
    }
    if (difference > 0) items_->items.resize(items_->items.size() + difference);
}

void CSkinUICollectionItemFactory::FinishItems(int difference) {
    if (difference < 0) items_->items.resize(items_->items.size() + difference);
    if (state_.group) state_.group->SetLayoutActive(wasLayoutActive_);
    ReportErrors();
}

void CSkinUICollectionItemFactory::CreateItem(int index, const IConstNamedAttributes& attributes) {
    if (CSkinSize(shared_.size).IsTooLarge()) return;  // the parser accepts no more elements
    const std::shared_ptr<CWidgetOpenList> openList = openList_.lock();
    Core::IMessageLog* const log = openList ? loadLog_ : &log_;
    auto item = std::make_unique<CSkinUICollectionItem>(skin_, log, openList_);

    CSkinParser parser(log, shared_);
    parser.GetPublicState().DeSerialize(parserState_);
    CSkinUIElementsHandler handler(log, parser, item->GetSkinUI(), resources_, &skin_);
    const CSkinUICollectionItem* const previous = index > 0 ? GetItem(index - 1) : nullptr;
    handler.ContinueAt(previous ? previous->end : items_->start, state_, isLightMode_,
                       previous ? previous->top : items_->below, openList);

    // The content looks for objects in the dictionary of the whole skin, which must meanwhile
    // report errors to the item's log.
    CDynamicObjectsDictionary& objects = skin_.GetSkinModel().GetObjectsDictionary();
    Core::IMessageLog* const skinLog = objects.SetMessageLog(log);
    handler.GetModelFactory().OnModelOpen(Containers::CNamedAttributes());
    content_->CreateInstance(attributes, parser);
    handler.BuildWidgets();
    objects.SetMessageLog(skinLog);

    item->end = handler.GetPlace();
    item->top = handler.GetStackPlace();
    items_->items[index] = std::move(item);
}

void CSkinUICollectionItemFactory::DeleteItem(int index) {
    std::unique_ptr<CSkinUICollectionItem> item = std::move(items_->items[index]);
    System::ITimerProvider* const timers = skin_.GetSkinModel().GetTimerProvider();
    if (!item || !timers) return;
    item->Disconnect();
    if (removed_.empty()) timers->StartTimer(10, &destroyRemoved_);
    removed_.push_back(std::move(item));
}

void CSkinUICollectionItemFactory::DestroyRemoved() {
    if (removed_.empty()) return;
    // This can run in the message loop of an open menu or dialog. The code that opened the menu or
    // dialog may still use the items that existed then.
    const std::uint64_t interrupted = GUI::CNativeObject::GetInterruptedMessageNumber();
    std::vector<std::unique_ptr<CSkinUICollectionItem>> used, unused;
    for (auto& item : removed_) {
        const bool isOlder = interrupted > 0 && item->message <= interrupted;
        (isOlder ? used : unused).push_back(std::move(item));
    }
    if (used.empty()) StopTimer();
    removed_ = std::move(used);
}

void CSkinUICollectionItemFactory::StopTimer() {
    if (removed_.empty()) return;
    Core::ICommand* tick = &destroyRemoved_;
    skin_.GetSkinModel().GetTimerProvider()->StopTimer(tick, false);
}

/// Shows the errors later, since the message box runs a message loop in which the count may change
/// again. Shows only the first errors of each skin, since each new item may have the same ones.
void CSkinUICollectionItemFactory::ReportErrors() {
    if (log_.GetMessagesCount(Core::IMessageLog::kError) > 0 &&
        shared_.files->IsFirstReport("COLLECTION")) {
        const CWidgetParents& parents = state_.parents;
        const HWND owner = parents.light    ? parents.light->GetOwnerWindowHandle()
                           : parents.native ? parents.native->GetOwnerWindowHandle()
                                            : nullptr;
        auto report = Core::MakeCommand(
            [log = log_, owner]() mutable { ReportSkinParseMessages(log, owner, true, true); });
        if (System::IThreadInvoker* const invoker = skin_.GetSkinModel().GetThreadInvoker()) {
            invoker->InvokeAsync(std::move(report));
        } else {
            report->Execute();
        }
    }
    log_.ClearAll();
}

}  // namespace Orvel::SkinEngine
