// Opens documents side by side, each with a busy host, and closes them at any moment:
//   thread_trial SEED FILE...

#include <chrono>
#include <condition_variable>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include <unistd.h>

#include "BusyHost.h"
#include "base/Log.h"
#include "base/environment/Environment.h"
#include "ctrl/INativeEventNotifier.h"
#include "ctrl/actions/EventCodes.h"
#include "host/FontCache.h"
#include "host/HostInterface.h"

namespace {

namespace fs = std::filesystem;
using qro_ctrl::EventCode;
using thread_trial::BusyHost;

constexpr int WORD_PROCESSOR = 0;

// One notifier serves all documents. It tells the opening thread the id of its new document and
// lets threads wait until a given document has been read.
class Notifier : public qro_ctrl::INativeEventNotifier {
public:
    void NotifyEvent(int code, int docId, int /*a*/, int /*b*/) override {
        // The id is stored per thread, so this event has to arrive on the thread that called Open.
        if (code == EventCode::SESSION_CREATED)
            openedDocument = docId;
        if (code != EventCode::IMPORT_ENDED)
            return;
        const std::lock_guard lock(mutex_);
        read_.insert(docId);
        // Wakes all waiting threads, as each may wait for a different document.
        added_.notify_all();
    }
    void NotifyEvent(int /*code*/, int /*docId*/, float /*a*/, float /*b*/) override {}
    bool IsValid() const override { return true; }

    void WaitUntilRead(int docId) {
        std::unique_lock lock(mutex_);
        // Ids stay in the set, so a document that was read before the wait began is found at once.
        added_.wait(lock, [&] { return read_.contains(docId); });
    }

    // One for each thread; a shared variable would mix up documents that are opened at the same
    // time.
    static inline thread_local int openedDocument = -1;

private:
    std::mutex mutex_;
    std::condition_variable added_;
    std::set<int> read_;
};

void liveThrough(qro_ctrl::NativeInterface& engine, Notifier& notifier, const std::string& path,
                 const std::string& folder, BusyHost::Random& random) {
    auto& word = static_cast<qro_write_ctrl::WriteNativeInterface&>(
        *engine.GetModuleNativeInterface(WORD_PROCESSOR));
    // Reset so that a refused document, which sets no id, isn't taken for one this thread opened
    // earlier.
    Notifier::openedDocument = -1;
    engine.Open(WORD_PROCESSOR, path.c_str(), "", word.GetFileType(path.c_str()), "UTF-8",
                folder.c_str(), true);
    const int id = Notifier::openedDocument;
    if (id < 0) {
        std::printf("%s: refused\n", path.c_str());
        return;
    }
    // Some hosts don't wait.
    if (random() % 4)
        notifier.WaitUntilRead(id);
    engine.OnSizeChanged(600, 800);
    word.Layout(id, true, 0);

    // The threads hold a reference to the host, so they must be joined before it goes out of
    // scope.
    BusyHost host(engine, id, folder);
    std::vector<std::thread> threads;
    for (const auto work : {&BusyHost::Show, &BusyHost::DrawPictures, &BusyHost::Edit,
                            &BusyHost::Select, &BusyHost::Ask, &BusyHost::Save}) {
        // The seed is drawn here, on the creating thread, because a generator must not be used by
        // several threads at once. Each thread then has its own.
        threads.emplace_back([&host, work, seed = random()] {
            BusyHost::Random own(seed);
            (host.*work)(own);
        });
    }
    // Anything from 0 to 7999 milliseconds, so the document may be closed before the threads have
    // really begun.
    std::this_thread::sleep_for(std::chrono::milliseconds(random() % 8000));
    // Closes while the threads are still at work, which is what is being tried. With End first,
    // the loops could run out before the document is closed.
    engine.Close(WORD_PROCESSOR, id);
    host.End();
    for (std::thread& thread : threads)
        thread.join();
}

}  // namespace

int main(int argc, char** argv) {
    if (argc < 3) {
        std::fputs("thread_trial SEED FILE...\n", stderr);
        return 1;
    }
    qro_base::SetLogging(std::getenv("QRO_LOG"));
    const std::string folder =
        (fs::temp_directory_path() / ("thread-trial-" + std::to_string(getpid()))).string() + "/";
    fs::create_directories(folder);
    qro_base::Environment::GetInstance()->SetClipboardPath(new std::string(folder));
    if (!qro_host::StartFonts(folder))
        return 1;
    {
        // The block destroys the engine and then the notifier before the folder is removed.
        Notifier notifier;
        qro_host::HostInterface engine(notifier);
        std::vector<std::thread> hosts;
        // The files start at 2, after the program's name and the seed.
        for (int file = 2; file < argc; ++file) {
            hosts.emplace_back([&, file] {
                // Each host writes files of the same names, so each gets a folder of its own.
                const std::string own = folder + std::to_string(file) + "/";
                fs::create_directories(own);
                // With a seed of 7 the first file gets 9 and the second 10, so the hosts don't all
                // do the same.
                BusyHost::Random random(std::atoi(argv[1]) + file);
                liveThrough(engine, notifier, argv[file], own, random);
            });
        }
        for (std::thread& host : hosts)
            host.join();
    }
    fs::remove_all(folder);
    return 0;
}
