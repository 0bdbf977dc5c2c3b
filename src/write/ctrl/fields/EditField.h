#pragma once

#include <memory>
#include <string>

#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Forward.h"
#include "write/model/annotations/Field.h"

namespace qro_text {
class CompositeNode;
}

namespace qro_write_ctrl {

class FieldContext;

// A field that knows its kind, and can work out its result. It takes the place of the plain field
// that a filter has read.
class EditField : public qro_write::Field {
public:
    using Field::Field;

    EditField* Clone() const override { return new EditField(*this); }
    bool IsEditable() const override { return true; }

    // Takes over the state and the data of the field whose place this one takes.
    void OnActualized(qro_write::Field& previous);
    // Tells the field what its instruction says.
    virtual void Inform(const FieldArguments&, const FieldSwitches&) {}
    // Brings the result up to date. Answers 0, or the FieldError that kept it from that.
    virtual uint16_t Update(FieldContext&, const FieldArguments&, const FieldSwitches&) {
        return 0;
    }

protected:
    // Whether there is anything between the marks around the result.
    bool HasResult() const;
    // The formats for a new result: those of the paragraph, and of the instruction.
    void ResolveFormat(const FieldContext& context, int& paragraphFormat, int& runFormat) const;
    // Puts a text in the place of the result. False when that stays as it is: for a field without a
    // result, and, when it can't be undone, for a result that holds more than text.
    bool ReplaceResult(const FieldContext& context, const std::u16string& text, int paragraphFormat,
                       int runFormat) const;
    // The same for paragraphs. A last one without a mark goes on in the text behind the field; the
    // caller lists the fields in the content afterwards.
    bool ReplaceResult(const FieldContext& context,
                       std::unique_ptr<qro_text::CompositeNode> content) const;
};

}  // namespace qro_write_ctrl
