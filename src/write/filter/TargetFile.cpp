#include "write/filter/TargetFile.h"

#include <memory>

#include "base/io/CopyFile.h"
#include "base/io/FileReplacement.h"
#include "base/io/ReplaceFile.h"
#include "base/io/UnnamedFile.h"
#include "ctrl/DocumentSession.h"

namespace qro_write_filter {

bool WriteTargetFile(const qro_filter::DocumentSession& session, const std::string& path,
                     const std::function<bool(const std::string& temporary)>& write) {
    {
        const std::unique_ptr<qro_base::UnnamedFile> file =
            qro_base::UnnamedFile::Create(session.GetTransientStoragePath(), {});
        const auto copy = [&](qro_base::OutputStream& out) {
            return qro_base::CopyFile(file->GetPath(), out);
        };
        if (file && write(file->GetPath()) && qro_base::ReplaceFile(path, copy))
            return true;
    }
    if (session.IsStopRequested())
        return false;
    // The storage of the application may be full, but not that of the document; or both are one,
    // which has room for the new file, but not twice.
    qro_base::FileReplacement replacement(path);
    return replacement.WriteByPath(write) && replacement.Finish();
}

}  // namespace qro_write_filter
