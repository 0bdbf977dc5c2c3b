/*
 * Opens a word processing package from the session's file path and fills the session's document.
 * An encrypted package is first decrypted into a nameless copy and the path is switched to that
 * copy, so both kinds go through the same reading code. Reading then finds the main part and hands
 * the work to DocxPackageReader. The password stays in the filter between these stages, because
 * the document receives it only after a successful read. The first stage that answers with
 * anything but IFilterListener::SUCCESS ends the import.
 */
#include "write/filter/docx/read/DocxImportFilter.h"

#include <memory>

#include "base/Log.h"
#include "base/characters/Utf8.h"
#include "base/io/UnnamedFile.h"
#include "base/xml/XMLSource.h"
#include "base/zip/ZipFile.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "ctrl/filter/IFilterListener.h"
#include "openxml/EncryptedOpenXMLManager.h"
#include "openxml/PackageParts.h"
#include "text/formats/ParagraphFormat.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/filter/docx/read/DocxPackageReader.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/settings/DocProperties.h"

namespace qro_write_filter {

using qro_filter::IFilterListener;

namespace {

// The session holds the copy as an untyped pointer, and deleting a void pointer would not run the
// destructor. The cast must name the type that Decrypt puts into the slot.
void DeleteFile(void* file) {
    delete static_cast<qro_base::UnnamedFile*>(file);
}

}  // namespace

int DocxImportFilter::GetType() {
    return WriteImportFilterFactory::DOCX;
}

int DocxImportFilter::Read(const qro_filter::ImportRequest& request,
                           const qro_filter::FilterProgress& progress) {
    password_ = request.password;
    std::string path = session_->GetFilePath();
    {
        qro_filter_import_openxml::EncryptedOpenXMLManager manager;
        if (!manager.IsEncrypted(path.c_str())) {
            // Left in place, a password given for a plain package would become the document's open
            // password in ReadPackage.
            password_.clear();
        } else if (const int status = Decrypt(manager, progress, path)) {
            return status;
        }
    }
    qro_base::ZipFile package(path.c_str(), true);
    package.SetStopCheck([&progress] { return progress.IsStopRequested(); });
    return ReadPackage(package, progress);
}

int DocxImportFilter::Decrypt(qro_filter_import_openxml::EncryptedOpenXMLManager& manager,
                              const qro_filter::FilterProgress& progress, std::string& path) {
    if (password_.empty())
        return IFilterListener::PASSWORD_MISSING;
    // Verify fails for a wrong password and also when it is stopped, so the stop request is asked
    // about before the password is blamed.
    if (!manager.Verify(password_, [&progress] { return progress.IsStopRequested(); })) {
        return progress.IsStopRequested() ? IFilterListener::STOPPED
                                          : IFilterListener::PASSWORD_WRONG;
    }
    const std::unique_ptr<qro_base::Binary> package(manager.Decrypt());
    if (!package)
        return IFilterListener::BAD_CONTENT;

    // What the password protects must not stay behind, however the program ends.
    const std::string_view bytes(reinterpret_cast<const char*>(package->bytes),
                                 static_cast<size_t>(package->length));
    auto copy = qro_base::UnnamedFile::Create(session_->GetTransientStoragePath(), bytes);
    if (!copy)
        copy = qro_base::UnnamedFile::CreateInMemory(bytes);
    if (!copy) {
        qro_base::Log(qro_base::LogPriority::Error, "QRO-FILTER",
                      "Error: Temp file cannot be written.");
        return IFilterListener::BAD_CONTENT;
    }
    // The path is taken before release() empties the pointer. The session then owns the file,
    // which has to outlive this method: Read opens the path after it returns.
    path = copy->GetPath();
    session_->SetActualPath(path);
    session_->PutData(DECRYPTED_COPY, copy.release(), DeleteFile);
    return IFilterListener::SUCCESS;
}

int DocxImportFilter::ReadPackage(qro_base::ZipFile& package,
                                  const qro_filter::FilterProgress& progress) {
    const std::string mainPart = qro_filter_import_openxml::PackageParts(package).GetMainPart();
    if (mainPart.empty())
        return IFilterListener::BAD_CONTENT;
    DocxPackageReader reader(package, mainPart, *session_, listener_);
    if (const int status = reader.Read(progress))
        return status;
    // The package reader reports steps 1 to 9. This is the tenth, and a stop here still ends the
    // import before the session hears of a success.
    if (!progress.Step(GetStepTotal()))
        return IFilterListener::STOPPED;
    // The next save encrypts the package with the same password.
    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    if (!password_.empty())
        document.GetDocProperties().SetOpenPassword(qro_base::ToUtf16(password_));
    session_->OnDocumentOpenSuccessed();
    return IFilterListener::SUCCESS;
}

void DocxImportFilter::ConfirmDefaultFormats(qro_write::Document& document) {
    constexpr int LEFT = 0;
    const qro_write::FormatManager& formats = document.GetFormatManager();
    qro_write::DocProperties& settings = document.GetDocProperties();
    // Whether the file brought its own defaults has to be recorded first: the code below fills in
    // missing indices, after which this test could no longer tell.
    settings.SetNamesDefaultRunFormat(document.GetDefaultRunFormatIndex() >= 0);
    settings.SetNamesDefaultParagraphFormat(document.GetDefaultParagraphFormatIndex() >= 0);
    if (!settings.GetNamesDefaultRunFormat()) {
        document.SetDefaultRunFormatIndex(
            formats.GetRunFormats().Register(MakeDefaultRunFormat(formats)));
    }
    if (!settings.GetNamesDefaultParagraphFormat()) {
        qro_text::ParagraphFormat format;
        format.SetLogicalAlign(LEFT);
        // The paragraph default points at the run default, so that index must be settled before
        // this line.
        format.SetRunIndex(document.GetDefaultRunFormatIndex());
        document.SetDefaultParagraphFormatIndex(formats.GetParagraphFormats().Register(format));
    }
}

}  // namespace qro_write_filter
