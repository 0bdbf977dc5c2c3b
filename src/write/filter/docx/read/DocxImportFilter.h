#pragma once

#include <string>

#include "ctrl/filter/ImportFilter.h"
#include "openxml/RelationshipMap.h"

namespace qro_base {
class ZipFile;
}
namespace qro_filter_import_openxml {
class EncryptedOpenXMLManager;
}
namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocxFilterContext;

// Opens a DOCX package, also one that is encrypted with a password.
class DocxImportFilter final : public qro_filter::ImportFilter {
public:
    // The session's slot for the decrypted copy of a package, a qro_base::UnnamedFile.
    static constexpr int DECRYPTED_COPY = 101;

    int GetType() override;
    int GetStepTotal() override { return 10; }

    // Gives a document that brings no defaults those of this program.
    static void ConfirmDefaultFormats(qro_write::Document& document);
    // Loads the pictures and the embedded objects that a part refers to.
    static void LoadObject(qro_base::ZipFile& package,
                           const qro_filter_import_openxml::RelationshipMap& relationships,
                           const qro_filter_import_openxml::RelationshipKinds& kinds,
                           DocxFilterContext& context);

private:
    int Read(const qro_filter::ImportRequest& request,
             const qro_filter::FilterProgress& progress) override;
    // These answer how the import ends: IFilterListener::SUCCESS, or what stands in its way.
    int ReadPackage(qro_base::ZipFile& package, const qro_filter::FilterProgress& progress);
    // Decrypts the package into a file without a name, and answers how to open that one.
    int Decrypt(qro_filter_import_openxml::EncryptedOpenXMLManager& manager,
                const qro_filter::FilterProgress& progress, std::string& path);

    std::string password_;
};

}  // namespace qro_write_filter
