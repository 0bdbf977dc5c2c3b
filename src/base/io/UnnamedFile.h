#pragma once

#include <sys/types.h>

#include <memory>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"

namespace qro_base {

// A temporary file that has no name: no other process finds it, and however this one ends, nothing
// stays on the disk.
class UnnamedFile : public NonCopyable {
public:
    // Null when the folder, which is made if need be, takes no such file.
    static std::unique_ptr<UnnamedFile> Create(const std::string& folder, std::string_view bytes);
    // Null when the system has no such files, or not the memory.
    static std::unique_ptr<UnnamedFile> CreateInMemory(std::string_view bytes);
    // In whichever folder of the program has room for so many bytes, or else in memory. Null when
    // there is no place.
    static std::unique_ptr<UnnamedFile> CreateAnywhere(off_t size = 0);
    // A file of the usual permissions that may get a name. Null where the file system has none.
    static std::unique_ptr<UnnamedFile> CreateNameable(const std::string& folder);
    ~UnnamedFile() override;

    // Under which this process opens it, as long as this object lives.
    std::string GetPath() const;
    // Whether the file could grow much, and by so many bytes.
    bool HasRoom(off_t size = 0) const;
    // False when the system doesn't allow it, or when another file has the name.
    bool SetName(const std::string& path) const;

private:
    explicit UnnamedFile(int descriptor) : descriptor_(descriptor) {}
    bool Write(std::string_view bytes) const;

    const int descriptor_;
};

}  // namespace qro_base
