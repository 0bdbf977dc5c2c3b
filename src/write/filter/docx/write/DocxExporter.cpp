#include "write/filter/docx/write/DocxExporter.h"

#include "base/characters/Utf8.h"
#include "base/io/CopyFile.h"
#include "base/io/ReplaceFile.h"
#include "base/io/UnnamedFile.h"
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

using qro_base::UnnamedFile;
using qro_filter::IFilterListener;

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
    const std::unique_ptr<UnnamedFile> package = UnnamedFile::Create(folder, {});
    if (!package || !WritePackage(package->GetPath(), time))
        return false;

    const auto& document = static_cast<const qro_write::Document&>(*session_->GetDocument());
    const std::string password = qro_base::ToUtf8(document.GetDocProperties().GetOpenPassword());
    if (password.empty())
        return Replace(package->GetPath());
    const std::unique_ptr<UnnamedFile> encrypted = UnnamedFile::Create(folder, {});
    return encrypted &&
           qro_filter_import_openxml::EncryptedOpenXMLManager().Encrypt(
               encrypted->GetPath(), package->GetPath(), password) &&
           Replace(encrypted->GetPath());
}

bool DocxExporter::Replace(const std::string& saved) const {
    return qro_base::ReplaceFile(
        path_, [&](qro_base::OutputStream& out) { return qro_base::CopyFile(saved, out); });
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
