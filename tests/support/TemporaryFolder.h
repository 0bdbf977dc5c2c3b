#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>
#include <stdlib.h>
#include <string>
#include <string_view>

namespace test_support {

// A new empty folder that goes away with everything in it.
class TemporaryFolder {
public:
    TemporaryFolder() {
        std::string path = std::filesystem::temp_directory_path() / "qro-XXXXXX";
        path_ = mkdtemp(path.data());
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }

    // The path of a file in the folder, or of the folder itself.
    std::string GetPath(std::string_view name = {}) const {
        return name.empty() ? path_.string() : (path_ / name).string();
    }

    // Writes a file and answers its path.
    std::string Write(std::string_view name, std::string_view bytes) const {
        const std::string path = GetPath(name);
        std::ofstream(path, std::ios::binary).write(bytes.data(), bytes.size());
        return path;
    }

    std::string Read(std::string_view name) const {
        std::ifstream in(GetPath(name), std::ios::binary);
        return {std::istreambuf_iterator<char>(in), {}};
    }

private:
    std::filesystem::path path_;
};

} // namespace test_support
