#pragma once

#include <sys/types.h>

#include <functional>
#include <memory>
#include <string>

#include "base/NonCopyable.h"

namespace qro_base {

class OutputStream;
class UnnamedFile;

// A new file that waits until it may take the place of an old one, so that several can do so
// together. Symbolic links stay, and lead to the new file.
class FileReplacement : public NonCopyable {
public:
    using PathWriter = std::function<bool(const std::string& path)>;

    explicit FileReplacement(const std::string& path);
    // Removes what still waits.
    ~FileReplacement() override;

    // Whether the file is one that this process or another holds open, and has no folder to us.
    bool IsDescriptor() const { return kind_ == Kind::DESCRIPTOR; }

    // Makes the whole file and waits until it is on the disk. False when the writer or the file
    // system fails, or when the old file may not be written to. A pipe or a device gets the bytes
    // at once.
    bool Write(const std::function<bool(OutputStream&)>& write);
    // The same for a writer that needs the path of a file, which is there and empty.
    bool WriteByPath(const PathWriter& write);
    // Takes the place of the old file. When that fails, the old one is as it was.
    bool Finish();
    // The same without waiting until the folder is on the disk, for a file that another one in the
    // same folder follows.
    bool TakePlace();

private:
    enum class Kind {
        FILE,        // or none yet
        DESCRIPTOR,  // whoever holds it would never see a file that takes the place
        DEVICE       // or a folder
    };

    static Kind FollowLinks(std::string& path);
    bool WriteUnnamed(const UnnamedFile& file, const PathWriter& write);
    bool WriteNamed(const PathWriter& write);
    bool CreateNamed();
    // Not every file system has any.
    void CopyPermissions(const std::string& path) const;

    std::string path_;  // behind the links
    const Kind kind_;
    bool exists_ = false;
    mode_t permissions_ = 0;
    std::string temporary_;                   // beside the old file; empty when none waits there
    std::unique_ptr<UnnamedFile> elsewhere_;  // what will be copied over the old file
};

}  // namespace qro_base
