/*
 * Updates a field whose result is a single text: it settles the formats, has MakeResult produce
 * the text and replaces the old result with it.
 */
#include "write/ctrl/fields/TextField.h"

#include <algorithm>

#include "text/nodes/CompositeNode.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

namespace {

bool keepsLook(const FieldSwitches& switches) {
    return std::any_of(switches.begin(), switches.end(), [](const FieldSwitch& item) {
        return item.character == u'*' && item.argument &&
               convertToFormattingSwitch(*item.argument) == FORMAT_MERGEFORMAT;
    });
}

}  // namespace

uint16_t TextField::Update(FieldContext& context, const FieldArguments& arguments,
                           const FieldSwitches& switches) {
    int paragraphFormat = -1;
    int runFormat = -1;
    ResolveFormat(context, paragraphFormat, runFormat);
    // Comes before MakeResult, and uses the resolved format even if the old result's look replaces
    // it below.
    context.SetLang(runFormat);
    // Only the user's own update gives a result the look of its instruction.
    if (!context.edit && HasResult() && keepsLook(switches))
        runFormat = context.GetStory()
                        ->GetRootNode()
                        ->GetChildNode(GetSeparatorPos() + 1, qro_text::NODE_NONE)
                        ->GetFormatIndex();
    std::u16string result;
    // An error text is shown only where the field has no result yet. Without an error, even an
    // empty text replaces the old one.
    const uint16_t error = MakeResult(result, context, arguments, switches);
    // What was a good result once isn't lost to an error text.
    if (error && (result.empty() || HasResult()))
        return error;
    // If the replacement fails, the lock flag stays as it was.
    if (ReplaceResult(context, result, paragraphFormat, runFormat)) {
        Reset();
        SetFlag(FLAG_LOCKED, findSwitch(switches, u'!') != nullptr);
    }
    return error;
}

}  // namespace qro_write_ctrl
