#include <chrono>
#include <thread>

// The end of the process takes its time, so that threads of the engine meet what it has left.

namespace {

struct SlowEnd {
    ~SlowEnd() { std::this_thread::sleep_for(std::chrono::seconds(1)); }
} slowEnd;

}  // namespace
