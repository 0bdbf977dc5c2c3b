#include "write/ctrl/fields/TextField.h"

#include "write/ctrl/fields/FieldContext.h"

namespace qro_write_ctrl {

uint16_t TextField::Update(FieldContext& context, const FieldArguments& arguments,
                           const FieldSwitches& switches) {
    int paragraphFormat = -1;
    int runFormat = -1;
    ResolveFormat(context, paragraphFormat, runFormat);
    context.SetLang(runFormat);
    std::u16string result;
    const uint16_t error = MakeResult(result, context, arguments, switches);
    // What was a good result once isn't lost to an error text.
    if (error && (result.empty() || HasResult()))
        return error;
    if (ReplaceResult(context, result, paragraphFormat, runFormat)) {
        Reset();
        SetFlag(FLAG_LOCKED, findSwitch(switches, u'!') != nullptr);
    }
    return error;
}

}  // namespace qro_write_ctrl
