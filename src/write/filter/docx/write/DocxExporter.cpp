#include "write/filter/docx/write/DocxExporter.h"

#include <cstdio>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/io/File.h"
#include "base/io/FileInputStream.h"
#include "base/io/ReplaceFile.h"
#include "base/io/WritePrivateFile.h"
#include "common/DateUtil.h"
#include "ctrl/DocumentSession.h"
#include "openxml/EncryptedOpenXMLManager.h"
#include "write/filter/FilterProgress.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/DocxPackageWriter.h"
#include "write/filter/docx/write/DocxStoryParts.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

namespace {

// A file that only its owner may read, as long as it is needed.
class WorkFile : public qro_base::NonCopyable {
public:
    explicit WorkFile(std::string path)
        : path_(std::move(path)), created_(qro_base::WritePrivateFile(path_, {})) {}
    ~WorkFile() override { std::remove(path_.c_str()); }

    const std::string& GetPath() const { return path_; }
    bool IsCreated() const { return created_; }

private:
    const std::string path_;
    const bool created_;
};

bool CopyFile(const std::string& path, qro_base::OutputStream& out) {
    qro_base::FileInputStream in(path, false);
    std::vector<char> buffer(1 << 16);
    for (unsigned long left = in.Available(); left > 0;) {
        const unsigned long count = in.Read(buffer.data(), std::min(left, buffer.size()));
        if (count == 0 || !out.Write(buffer.data(), count))
            return false;
        left -= count;
    }
    return in.IsOpen();
}

}  // namespace

void DocxExporter::Init(qro_filter::DocumentSession* session,
                        qro_filter::IBitmapBuilder* bitmapBuilder, std::string path,
                        IFilterListener* listener) {
    session_ = session;
    bitmapBuilder_.reset(bitmapBuilder);
    path_ = std::move(path);
    listener_ = listener;
    lastStep_ = 0;
}

bool DocxExporter::DoFilter() {
    const FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    progress.Start(GetStepTotal());
    const int64_t time = qro_common::getCurrentTime();
    const bool saved = Save(time);
    if (saved) {
        auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
        document.GetSummaryProperties().SetLastSaved(time);
        NotifyFilterState(GetStepTotal() + 1);
    }
    progress.End(saved ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT);
    return saved;
}

void DocxExporter::NotifyFilterState(int step) {
    const FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    while (lastStep_ < step)
        progress.Step(lastStep_++);
}

bool DocxExporter::Save(int64_t time) {
    const std::string& folder = session_->GetTransientStoragePath();
    if (!qro_base::confirmFilePathExists(folder.c_str()))
        return false;
    const WorkFile package(folder + "/saved");
    if (!package.IsCreated() || !WritePackage(package.GetPath(), time))
        return false;

    const auto& document = static_cast<const qro_write::Document&>(*session_->GetDocument());
    const std::string password = qro_base::ToUtf8(document.GetDocProperties().GetOpenPassword());
    const WorkFile encrypted(folder + "/encrypted");
    if (!password.empty() && !qro_filter_import_openxml::EncryptedOpenXMLManager().Encrypt(
                                 encrypted.GetPath(), package.GetPath(), password))
        return false;
    return qro_base::ReplaceFile(path_, [&](qro_base::OutputStream& out) {
        return CopyFile((password.empty() ? package : encrypted).GetPath(), out);
    });
}

bool DocxExporter::WritePackage(const std::string& path, int64_t time) {
    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    DocxExportContext context(*session_, bitmapBuilder_.get());
    DocxPackageFile package(path);
    const std::unique_ptr<DocxStoryParts> parts =
        makeStoryParts_(document, context, package.GetXML(), *this);
    DocxPackageWriter(package, context, *parts, *this).Write(time);
    return package.Finish();
}

}  // namespace qro_write_filter
