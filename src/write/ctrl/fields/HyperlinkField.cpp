/*
 * Reads the target of a link from its instruction and leaves an existing result alone. Only a link
 * without a target and without a result gets an error text.
 */
#include "write/ctrl/fields/HyperlinkField.h"

#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"

namespace qro_write_ctrl {

void HyperlinkField::Inform(const FieldArguments& arguments, const FieldSwitches& switches) {
    // The switch can only set the lock; its absence doesn't clear one set earlier.
    if (findSwitch(switches, u'!'))
        SetFlag(FLAG_LOCKED, true);
    target_ = qro_write::HyperlinkTarget::Read(arguments, switches);
}

uint16_t HyperlinkField::Update(FieldContext& context, const FieldArguments& arguments,
                                const FieldSwitches& switches) {
    Inform(arguments, switches);
    SetFlag(FLAG_RESULT_DIRTY, false);
    SetFlag(FLAG_CODE_SHOWN, false);
    if (!target_.IsEmpty())
        return FieldError::NONE;
    // An old result survives even here, though the error is still answered.
    if (!HasResult()) {
        int paragraphFormat = -1;
        int runFormat = -1;
        ResolveFormat(context, paragraphFormat, runFormat);
        ReplaceResult(context, makeFieldErrorText(FieldError::INVALID_HYPERLINK), paragraphFormat,
                      runFormat);
    }
    return FieldError::INVALID_HYPERLINK;
}

}  // namespace qro_write_ctrl
