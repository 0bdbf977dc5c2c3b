// Tries documents that libFuzzer invents. The variable FUZZ_TARGET says what its bytes stand for.

#include <unistd.h>
#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <random>
#include <string>

#include <zlib.h>

#include "FuzzedFile.h"
#include "Mutations.h"
#include "TriedDocument.h"
#include "base/Log.h"
#include "base/environment/Environment.h"
#include "host/FontCache.h"

namespace {

namespace fs = std::filesystem;

// These three are set once in LLVMFuzzerInitialize and only read by the later callbacks.
fuzzing::Target target;
fuzzing::Syntax syntax;
std::string folder;

// Answers the new size, as libFuzzer wants it.
size_t handOver(const std::string& input, uint8_t* data, size_t maxSize) {
    // What doesn't fit is cut off: 5000 bytes with room for 4096 become 4096.
    const size_t size = std::min(input.size(), maxSize);
    std::copy_n(input.begin(), size, data);
    return size;
}

std::string toString(const uint8_t* data, size_t size) {
    return {reinterpret_cast<const char*>(data), size};
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int* /*count*/, char*** /*arguments*/) {
    const char* name = std::getenv("FUZZ_TARGET");
    target = fuzzing::FindTarget(name ? name : "");
    syntax = fuzzing::FindSyntax(name);
    qro_base::SetLogging(std::getenv("QRO_LOG"));
    // The process id keeps fuzzers that run side by side out of each other's files. The slash at
    // the end is needed, as file names are simply appended.
    folder = (fs::temp_directory_path() / ("fuzzing-" + std::to_string(getpid()))).string() + "/";
    fs::create_directories(folder);
    // The handler can't capture anything, as atexit takes a plain function, so it reads the global
    // folder. An abort skips it and leaves the folder with its files behind.
    std::atexit([] {
        std::error_code ignored;
        fs::remove_all(folder, ignored);
    });
    qro_base::Environment::GetInstance()->SetClipboardPath(new std::string(folder));
    if (!qro_host::StartFonts(folder))
        std::exit(1);
    return 0;
}

extern "C" size_t LLVMFuzzerCustomMutator(uint8_t* data, size_t size, size_t maxSize,
                                          unsigned int seed) {
    // Works on a copy, since the changed input may grow beyond the buffer before handOver cuts it.
    std::string input = toString(data, size);
    std::mt19937 random(seed);
    fuzzing::Mutate(input, syntax, random);
    return handOver(input, data, maxSize);
}

extern "C" size_t LLVMFuzzerCustomCrossOver(const uint8_t* first, size_t firstSize,
                                            const uint8_t* second, size_t secondSize, uint8_t* data,
                                            size_t maxSize, unsigned int seed) {
    std::string input = toString(first, firstSize);
    std::mt19937 random(seed);
    fuzzing::Join(input, toString(second, secondSize), syntax, random);
    return handOver(input, data, maxSize);
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Each input overwrites the file of the one before.
    const std::string path = folder + "document";
    if (fuzzing::WriteDocument(target, {reinterpret_cast<const char*>(data), size}, path)) {
        // The seed comes from the bytes themselves, so running a stored input again repeats the
        // same edits and the same format.
        const auto seed = crc32(0, data, static_cast<unsigned int>(size));
        fuzzing::TryDocument(path, folder, static_cast<unsigned int>(seed));
    }
    return 0;
}
