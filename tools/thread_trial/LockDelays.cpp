// Loaded ahead of a program (LD_PRELOAD), it delays threads at random around their locks. They then
// meet where they would in one run of hundreds. LOCK_DELAYS=N delays one step in N; 50 when unset.

#include <cstdint>
#include <cstdlib>
#include <ctime>

#include <dlfcn.h>
#include <pthread.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace {

using LockFunction = int (*)(pthread_mutex_t*);

// Asks the system itself, as the sanitizer has these functions, too, and takes locks in them.
void delay() {
    constexpr uint64_t LONGEST = 1000000;  // nanoseconds
    static const char* const setting = std::getenv("LOCK_DELAYS");
    static const int given = setting ? std::atoi(setting) : 0;
    static const auto rate = static_cast<uint64_t>(given > 0 ? given : 50);
    static thread_local uint64_t state __attribute__((tls_model("initial-exec"))) = 0;
    if (state == 0) {
        timespec now{};
        syscall(SYS_clock_gettime, CLOCK_MONOTONIC, &now);
        state = (static_cast<uint64_t>(now.tv_nsec) ^ reinterpret_cast<uintptr_t>(&state)) | 1;
    }
    state ^= state << 13;
    state ^= state >> 7;
    state ^= state << 17;
    if ((state >> 20) % rate != 0)
        return;
    const timespec pause{0, static_cast<long>((state >> 33) % LONGEST)};
    syscall(SYS_nanosleep, &pause, nullptr);
}

LockFunction findNext(const char* name) {
    return reinterpret_cast<LockFunction>(dlsym(RTLD_NEXT, name));
}

}  // namespace

extern "C" int pthread_mutex_lock(pthread_mutex_t* mutex) noexcept {
    static const LockFunction lock = findNext("pthread_mutex_lock");
    delay();
    return lock(mutex);
}

extern "C" int pthread_mutex_unlock(pthread_mutex_t* mutex) noexcept {
    static const LockFunction unlock = findNext("pthread_mutex_unlock");
    const int result = unlock(mutex);
    delay();
    return result;
}
