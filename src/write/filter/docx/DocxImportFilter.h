#pragma once

#include <string>

#include "ctrl/ImportFilter.h"
#include "write/filter/openxml/RelationshipMap.h"

namespace qro_base {
class ZipFile;
}
namespace qro_drawing_filter {
class DrawingMLFilterContext;
}
namespace qro_write {
class Document;
}

namespace qro_write_filter {

class DocxFilterContext;

// Opens a DOCX package, also one that is encrypted with a password.
class DocxImportFilter final : public qro_filter::ImportFilter {
public:
    int GetType() override;
    void Init(qro_filter::DocumentSession* session, qro_common::Params* params,
              qro_filter::IFilterListener* listener) override;
    bool DoFilter() override;
    int GetStepTotal() override { return 10; }

    // Gives a document that brings no defaults those of this program.
    static void ConfirmDefaultFormats(qro_write::Document& document);
    // Loads the pictures and the embedded objects that a part refers to. In the standard layout the
    // parts lie in the folder "word".
    static void LoadObject(qro_base::ZipFile& package, bool standardLayout,
                           const qro_filter_import_openxml::RelationshipMap& relationships,
                           DocxFilterContext& context,
                           qro_drawing_filter::DrawingMLFilterContext& drawingContext);

private:
    std::string password_;
};

}  // namespace qro_write_filter
