#pragma once

#include <condition_variable>
#include <mutex>
#include <optional>

#include "ctrl/INativeEventNotifier.h"
#include "ctrl/NativeInterface.h"
#include "host/Progress.h"

namespace qro_host {

// Keeps what the engine tells about the one document of this program.
class HostNotifier : public qro_ctrl::INativeEventNotifier {
public:
    explicit HostNotifier(Progress& progress) : progress_(progress) {}

    void NotifyEvent(int code, int docId, int a, int b) override;
    void NotifyEvent(int /*code*/, int /*docId*/, float /*a*/, float /*b*/) override {}
    bool IsValid() const override { return true; }

    // Negative until the engine has begun to open the document.
    int GetDocumentId() const { return documentId_; }
    // Waits for the end of an import or export that has begun, and answers how it ended. Every end
    // must be taken before the next beginning.
    int TakeEndStatus();
    // Whether the last layout has come to the end of the document.
    bool HasAllPages() const { return hasAllPages_; }

private:
    Progress& progress_;
    std::mutex mutex_;
    std::condition_variable ended_;
    std::optional<int> endStatus_;
    int documentId_ = -1;
    bool hasAllPages_ = false;
    int stepTotal_ = 0;
};

// The engine with its one module, the word processor.
class HostInterface : public qro_ctrl::NativeInterface {
public:
    explicit HostInterface(qro_ctrl::INativeEventNotifier& notifier);
    ~HostInterface() { Exit(); }

    qro_base::IResourceLoader* CreateResourceLoader() override { return nullptr; }
};

}  // namespace qro_host
