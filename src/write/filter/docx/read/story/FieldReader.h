#pragma once

#include <map>
#include <string>
#include <vector>

#include "openxml/RelationshipMap.h"
#include "write/filter/docx/read/DocxElementTable.h"
#include "write/filter/docx/read/story/FormDataReader.h"

namespace qro_write {
class Document;
class Field;
class FieldNode;
}  // namespace qro_write

namespace qro_write_filter {

class DocxFilterContext;
class StoryText;

// Reads fields, and hyperlinks, which are fields in a story.
class FieldReader {
public:
    using RelationshipMap = qro_filter_import_openxml::RelationshipMap;

    // The relationships are those of the part, or null.
    FieldReader(StoryText& text, const DocxFilterContext& context,
                const RelationshipMap* relationships)
        : text_(text), context_(context), relationships_(relationships) {}

    QRO_DOCX_START(FldChar);
    QRO_DOCX_START(InstrText);
    QRO_DOCX_END(InstrText);
    QRO_DOCX_START(FldSimple);
    QRO_DOCX_END(FldSimple);
    QRO_DOCX_START(FFData);
    QRO_DOCX_END(FFData);
    QRO_DOCX_START(Hyperlink);
    QRO_DOCX_END(Hyperlink);

    // While it reads, it gets all elements.
    FormDataReader& GetFormData() { return formData_; }

    // Each appends a mark to the paragraph and answers it, null when there is none to append.
    qro_write::FieldNode* Begin();
    qro_write::FieldNode* Separate();
    qro_write::FieldNode* End();

    // For the text of a shape inside a field, see StoryText.
    void Save();
    void Restore();

    // Hands the fields to the stories that they are in.
    void Register(const qro_write::Document& document);
    // Called with a mark that is about to be deleted.
    void Forget(qro_write::FieldNode& mark);

private:
    // `depth` is the count of open fields with its own.
    struct CheckBox {
        size_t depth;
        bool checked;
    };

    struct State {
        // The fields that haven't ended, innermost last. One that began in a tracked deletion is
        // null: its other marks are passed over.
        std::vector<qro_write::Field*> openFields;
        // Those of them that are check boxes of a form, innermost last.
        std::vector<CheckBox> checkBoxes;
    };

    // The innermost open field, or null.
    qro_write::Field* GetOpen() const;
    void ShowCheckBox();

    StoryText& text_;
    const DocxFilterContext& context_;
    const RelationshipMap* const relationships_;
    State state_;
    std::vector<State> savedStates_;
    FormDataReader formData_;
    // By the ids of their stories, in document order.
    std::map<int, std::vector<qro_write::Field*>> fields_;
};

}  // namespace qro_write_filter
