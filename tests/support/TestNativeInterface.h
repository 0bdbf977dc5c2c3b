#pragma once

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <mutex>
#include <ostream>
#include <vector>

#include "ctrl/INativeEventNotifier.h"
#include "ctrl/NativeInterface.h"

namespace test_support {

// What the host was told.
struct HostEvent {
    int code;
    int docId;
    float a;
    float b;

    friend bool operator==(const HostEvent&, const HostEvent&) = default;
    friend std::ostream& operator<<(std::ostream& out, const HostEvent& event) {
        return out << "(" << event.code << ", " << event.docId << ", " << event.a << ", " << event.b
                   << ")";
    }
};

// Keeps what the host would be told, by whichever thread.
class RecordingNotifier : public qro_ctrl::INativeEventNotifier {
public:
    void NotifyEvent(int code, int docId, int a, int b) override {
        NotifyEvent(code, docId, static_cast<float>(a), static_cast<float>(b));
    }
    void NotifyEvent(int code, int docId, float a, float b) override {
        {
            const std::lock_guard lock(mutex_);
            events_.push_back({code, docId, a, b});
        }
        added_.notify_all();
    }
    bool IsValid() const override { return true; }

    // The events since the last call.
    std::vector<HostEvent> Take() {
        const std::lock_guard lock(mutex_);
        return std::exchange(events_, {});
    }

    // Whether the event has come, or comes within half a minute.
    bool WaitFor(int code, int docId) {
        std::unique_lock lock(mutex_);
        return added_.wait_for(lock, std::chrono::seconds(30), [&] {
            return std::any_of(events_.begin(), events_.end(), [&](const HostEvent& event) {
                return event.code == code && event.docId == docId;
            });
        });
    }

private:
    std::mutex mutex_;
    std::condition_variable added_;
    std::vector<HostEvent> events_;
};

// A native interface whose host only listens.
class TestNativeInterface : public qro_ctrl::NativeInterface {
public:
    TestNativeInterface() { SetEventNotifier(&notifier); }

    qro_base::IResourceLoader* CreateResourceLoader() override { return nullptr; }

    RecordingNotifier notifier;
};

}  // namespace test_support
