#pragma once

#include <string>

#include "openxml/RelationshipMap.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/docx/read/story/FormDataReader.h"
#include "write/filter/story/StoryFields.h"
#include "write/filter/story/StoryText.h"

namespace qro_write {
class FieldNode;
}

namespace qro_write_filter {

class DocxFilterContext;

// Reads fields, and hyperlinks, which are fields in a story.
class FieldReader {
public:
    using RelationshipMap = qro_filter_import_openxml::RelationshipMap;

    // The relationships are those of the part, or null.
    FieldReader(StoryText& text, const qro_write::FormatManager& formats,
                const DocxFilterContext& context, const RelationshipMap* relationships)
        : text_(text),
          context_(context),
          relationships_(relationships),
          fields_(text.frames, formats) {}

    QRO_DOCX_START(FldChar);
    QRO_DOCX_START(InstrText);
    QRO_DOCX_END(InstrText);
    QRO_DOCX_START(FldSimple);
    QRO_DOCX_END(FldSimple);
    QRO_DOCX_START(PgNum);
    QRO_DOCX_START(FFData);
    QRO_DOCX_END(FFData);
    // What the program that made the field keeps with it.
    QRO_DOCX_START(FldData);
    QRO_DOCX_END(FldData);
    QRO_DOCX_START(Hyperlink);
    QRO_DOCX_END(Hyperlink);

    // While it reads, it gets all elements.
    FormDataReader& GetFormData() { return formData_; }

    // Each appends a mark to the paragraph and answers it, null when there is none to append.
    qro_write::FieldNode* Begin();
    qro_write::FieldNode* Separate();
    qro_write::FieldNode* End();

    StoryFields& GetFields() { return fields_; }

private:
    StoryText& text_;
    const DocxFilterContext& context_;
    const RelationshipMap* const relationships_;
    StoryFields fields_;
    FormDataReader formData_;
    std::u16string addedData_;
};

}  // namespace qro_write_filter
