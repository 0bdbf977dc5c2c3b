#include "write/ctrl/fields/NumberField.h"

#include <algorithm>

#include "write/ctrl/fields/FieldResults.h"

namespace qro_write_ctrl {

uint16_t NumberField::Update(FieldContext& context, const FieldArguments&,
                             const FieldSwitches& switches) {
    Reset();
    const bool locked = std::any_of(switches.begin(), switches.end(),
                                    [](const FieldSwitch& item) { return item.character == u'!'; });
    SetFlag(FLAG_LOCKED, locked);
    int paragraphFormat = -1;
    int runFormat = -1;
    ResolveFormat(context, paragraphFormat, runFormat);
    std::u16string result;
    makeNumberFieldFlexibleFormattedResult(result, context, GetType(), switches);
    ReplaceResult(context, result, paragraphFormat, runFormat);
    return 0;
}

}  // namespace qro_write_ctrl
