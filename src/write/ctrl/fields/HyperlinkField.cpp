#include "write/ctrl/fields/HyperlinkField.h"

#include "base/characters/CharacterType.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"

namespace qro_write_ctrl {

namespace {

std::u16string getArgument(const FieldSwitch* item) {
    return item ? item->argument.value_or(std::u16string()) : std::u16string();
}

}  // namespace

bool HyperlinkField::CheckSpecificSwitch(uint16_t character, bool& takesArgument) const {
    switch (character) {
        case u'n':
            takesArgument = false;
            return true;
        case u'l':
        case u'm':
        case u'o':
        case u't':
            takesArgument = true;
            return true;
        default:
            return EditField::CheckSpecificSwitch(character, takesArgument);
    }
}

void HyperlinkField::Inform(const FieldArguments& arguments, const FieldSwitches& switches) {
    if (findSwitch(switches, u'!'))
        SetFlag(FLAG_LOCKED, true);
    address_ = arguments.empty() ? std::u16string() : arguments.front();
    location_ = getArgument(findSwitch(switches, u'l'));
    targetFrame_ = getArgument(findSwitch(switches, u't'));
    // An empty tip is wanted that way.
    if (const FieldSwitch* tip = findSwitch(switches, u'o'))
        screenTip_ = getArgument(tip);
    else
        screenTip_ = address_.empty() ? location_ : address_;
}

uint16_t HyperlinkField::Update(FieldContext& context, const FieldArguments& arguments,
                                const FieldSwitches& switches) {
    Inform(arguments, switches);
    SetFlag(FLAG_RESULT_DIRTY, false);
    SetFlag(FLAG_CODE_SHOWN, false);
    if (!address_.empty() || !location_.empty())
        return FieldError::NONE;
    if (!HasResult()) {
        int paragraphFormat = -1;
        int runFormat = -1;
        ResolveFormat(context, paragraphFormat, runFormat);
        ReplaceResult(context, makeFieldErrorText(FieldError::INVALID_HYPERLINK), paragraphFormat,
                      runFormat);
    }
    return FieldError::INVALID_HYPERLINK;
}

std::u16string HyperlinkField::MakeFullUrl(const std::u16string& address,
                                           const std::u16string& location) {
    // A single letter before the colon is a drive.
    constexpr size_t SHORTEST_SCHEME = 3;
    const size_t scheme = address.find(u"://");
    if (scheme != std::u16string::npos && scheme >= SHORTEST_SCHEME)
        return address;
    std::u16string lower = address;
    for (char16_t& c : lower)
        c = qro_base::CharacterType::ToLowerCase(c);
    if (lower.find(u"www.") != std::u16string::npos)
        return u"http://" + address;
    return location.empty() ? std::u16string() : u'#' + location;
}

}  // namespace qro_write_ctrl
