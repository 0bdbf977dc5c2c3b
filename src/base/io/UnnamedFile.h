#pragma once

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
    ~UnnamedFile() override;

    // Under which this process opens it, as long as this object lives.
    std::string GetPath() const;

private:
    explicit UnnamedFile(int descriptor) : descriptor_(descriptor) {}

    const int descriptor_;
};

}  // namespace qro_base
