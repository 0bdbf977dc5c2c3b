#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"
#include "drawing/filter/drawingml/DrawingMLHandler.h"
#include "drawing/filter/vml/VMLHandler.h"
#include "openxml/PackageParts.h"
#include "openxml/RelationshipMap.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/KeptPartsReader.h"
#include "write/filter/docx/read/story/WriteVMLLayoutHandler.h"
#include "write/model/Forward.h"

namespace qro_base {
class ZipFile;
}
namespace qro_filter {
class FilterProgress;
class IFilterListener;
}  // namespace qro_filter
namespace qro_filter_import_openxml {
class OpenXMLSourceHandler;
}

namespace qro_write_filter {

class FontTableFileHandler;

// Reads the parts of one package into a document, each after those that it refers to.
class DocxPackageReader : public qro_base::NonCopyable {
public:
    DocxPackageReader(qro_base::ZipFile& package, const std::string& mainPart,
                      qro_filter::DocumentSession& session, qro_filter::IFilterListener* listener);

    // Answers how the reading ended, as an IFilterListener::STATUS.
    int Read(const qro_filter::FilterProgress& progress);

private:
    // The steps, in their order.
    void ReadProperties();
    void ReadFonts();
    void KeepFonts(const std::string& fontTable, const FontTableFileHandler& fonts);
    void KeepTheme(const std::string& part);
    void KeepParts();
    void ReadStyles();
    void FindTemplate(const std::string& settings);
    void ReadLists();
    void ReadDiagrams();
    void ReadHeadersAndFooters();
    void ReadNotesAndComments();
    void ReadBody();
    void CompleteDocument();

    template <typename Reader>
    void ReadNotes(std::u16string_view kind, std::u16string_view usualName);
    // Calls the function with the id and the name of each part of this kind that the main part
    // refers to. Where the package doesn't say the kind, the usual beginning of its name tells it.
    template <typename Function>
    void ForEachPart(std::u16string_view kind, std::u16string_view usualPrefix,
                     Function function) const;
    // The one part of this kind: what the main part refers to, else the part of the usual name.
    std::string FindPart(std::u16string_view kind, std::u16string_view usualName) const;
    // Loads the pictures and the objects of the reader's part.
    void LoadObjectsOf(const qro_filter_import_openxml::OpenXMLSourceHandler& reader);

    static constexpr int BODY_STEP = 8;

    qro_base::ZipFile& package_;
    const qro_filter_import_openxml::PackageParts parts_;
    const std::string mainPart_;
    qro_filter::IFilterListener* listener_;
    qro_write::Document& document_;
    DocxFilterContext context_;
    qro_drawing_filter::DrawingMLHandler drawingMLHandler_;
    WriteVMLLayoutHandler vmlLayoutHandler_;
    qro_drawing_filter::VMLHandler vmlHandler_;
    // Those of the main part, until its reader takes them; may be null.
    std::unique_ptr<qro_filter_import_openxml::RelationshipMap> relationships_;
    KeptPartsReader keptParts_;
    qro_filter_import_openxml::RelationshipKinds kinds_;
    // A part of the text is cut off: saving half of it would destroy the other half.
    bool damaged_ = false;
};

}  // namespace qro_write_filter
