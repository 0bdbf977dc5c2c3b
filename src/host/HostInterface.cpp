/*
 * Turns the engine's events into state that the host can ask for, and joins the engine with its
 * word processor module. Events change that state under one mutex, and the end of an import or
 * export also wakes whoever waits in TakeEndStatus.
 */
#include "host/HostInterface.h"

#include <utility>

#include "ctrl/actions/EventCodes.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace qro_host {

using qro_ctrl::EventCode;

void HostNotifier::NotifyEvent(int code, int docId, int a, int b) {
    const std::lock_guard lock(mutex_);
    switch (code) {
        case EventCode::SESSION_CREATED:
            documentId_ = docId;
            break;
        case EventCode::IMPORT_STARTED:
        case EventCode::EXPORT_STARTED:
            // Kept for the progress events that follow, from which just the number of steps done
            // is read.
            stepTotal_ = b;
            break;
        case EventCode::IMPORT_PROGRESS:
        case EventCode::EXPORT_PROGRESS:
            progress_.Advance(b, stepTotal_);
            break;
        case EventCode::LAYOUT_PROGRESS:
            // A total of 0 makes the line show the bare count.
            progress_.Advance(a, 0);
            break;
        case EventCode::LAYOUT_ENDED:
            hasAllPages_ = b != 0;
            break;
        case EventCode::IMPORT_ENDED:
        case EventCode::EXPORT_ENDED:
            endStatus_ = b;
            ended_.notify_all();
            break;
        default:
            break;
    }
}

int HostNotifier::TakeEndStatus() {
    std::unique_lock lock(mutex_);
    ended_.wait(lock, [this] { return endStatus_.has_value(); });
    // Emptying the status makes the next call wait for the next end instead of answering this one
    // again.
    return *std::exchange(endStatus_, std::nullopt);
}

HostInterface::HostInterface(qro_ctrl::INativeEventNotifier& notifier) {
    SetEventNotifier(&notifier);
    RegisterActionContext(0, new qro_write_ctrl::WriteActionContext(*this));
    RegisterModuleNativeInterface(0, new qro_write_ctrl::WriteNativeInterface(*this));
}

}  // namespace qro_host
