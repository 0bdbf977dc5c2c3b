#pragma once

#include <string>

#include "write/ctrl/fields/FieldSwitch.h"
#include "write/model/Forward.h"
#include "write/model/annotations/Field.h"

namespace qro_write_ctrl {

class FieldContext;

// A field that knows its kind, and can work out its result. It takes the place of the plain field
// that a filter has read.
class EditField : public qro_write::Field {
public:
    using Field::Field;

    EditField* Clone() const override { return new EditField(*this); }
    bool IsEditable() const override { return true; }

    // Takes over the state of the field whose place this one takes.
    virtual void OnActualized(const qro_write::Field& previous);
    // Tells the field what its instruction says.
    virtual void Inform(const FieldArguments&, const FieldSwitches&) {}
    // Brings the result up to date. Answers 0, or the code of an error text that it shows.
    virtual uint16_t Update(FieldContext&, const FieldArguments&, const FieldSwitches&) {
        return 0;
    }

protected:
    // The formats for a new result: those of the paragraph, and of the instruction.
    void ResolveFormat(const FieldContext& context, int& paragraphFormat, int& runFormat) const;
    // Puts a text in the place of the result. Nothing can be undone afterwards. A field without a
    // result stays as it is, and so does a result that holds more than text.
    void ReplaceResult(const FieldContext& context, const std::u16string& text, int paragraphFormat,
                       int runFormat) const;
};

}  // namespace qro_write_ctrl
