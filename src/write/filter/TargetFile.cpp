#include "write/filter/TargetFile.h"

#include <memory>

#include "base/io/CopyFile.h"
#include "base/io/ReplaceFile.h"
#include "base/io/UnnamedFile.h"
#include "ctrl/DocumentSession.h"

namespace qro_write_filter {

bool WriteTargetFile(const qro_filter::DocumentSession& session, const std::string& path,
                     const std::function<bool(const std::string& temporary)>& write) {
    const std::unique_ptr<qro_base::UnnamedFile> file =
        qro_base::UnnamedFile::Create(session.GetTransientStoragePath(), {});
    return file && write(file->GetPath()) &&
           qro_base::ReplaceFile(path, [&](qro_base::OutputStream& out) {
               return qro_base::CopyFile(file->GetPath(), out);
           });
}

}  // namespace qro_write_filter
