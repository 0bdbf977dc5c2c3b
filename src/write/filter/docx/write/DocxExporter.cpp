#include "write/filter/docx/write/DocxExporter.h"

#include "base/characters/Utf8.h"
#include "base/io/UnnamedFile.h"
#include "common/DateUtil.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "openxml/EncryptedOpenXMLManager.h"
#include "write/filter/TargetFile.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/DocxPackageWriter.h"
#include "write/filter/docx/write/DocxStoryParts.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_filter::FilterProgress;
using qro_filter::IFilterListener;

bool DocxExporter::DoFilter() {
    lastStep_ = 0;
    const FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    progress.Start(GetStepTotal());
    const int64_t time = qro_common::getCurrentTime();
    const bool saved = WriteTargetFile(*session_, path_,
                                       [&](const std::string& path) { return Save(path, time); });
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

bool DocxExporter::Save(const std::string& path, int64_t time) {
    const auto& document = static_cast<const qro_write::Document&>(*session_->GetDocument());
    const std::string password = qro_base::ToUtf8(document.GetDocProperties().GetOpenPassword());
    if (password.empty())
        return WritePackage(path, time);
    const auto protect = [&](const std::unique_ptr<qro_base::UnnamedFile>& package) {
        return package && WritePackage(package->GetPath(), time) &&
               qro_filter_import_openxml::EncryptedOpenXMLManager().Encrypt(
                   path, package->GetPath(), password);
    };
    if (protect(qro_base::UnnamedFile::Create(session_->GetTransientStoragePath(), {})))
        return true;
    // The disk may have room for one of the two files. The first package has given its back.
    return !session_->IsStopRequested() && protect(qro_base::UnnamedFile::CreateInMemory({}));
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
