#include "write/model/fields/FieldSwitch.h"

#include <string_view>

#include "write/model/fields/FieldType.h"

namespace qro_write {

namespace {

struct KnownSwitches {
    int type;
    std::u16string_view alone;
    std::u16string_view withArgument;
};

constexpr KnownSwitches GENERAL = {FieldType::NONE, u"!", u"#*@"};

constexpr KnownSwitches SPECIFIC[] = {
    {FieldType::HYPERLINK, u"n", u"lmot"}, {FieldType::INCLUDEPICTURE, u"dxy", u"c"},
    {FieldType::NOTEREF, u"fhp", u""},     {FieldType::PAGEREF, u"hp", u""},
    {FieldType::REF, u"fhnprtw", u"d"},    {FieldType::TOC, u"huwxz", u"abcdflnopst"},
    {FieldType::SYMBOL, u"ahju", u"fs"},
};

}  // namespace

bool isFieldSwitch(int type, char16_t character, bool& takesArgument) {
    const auto isIn = [&](const KnownSwitches& known) {
        const bool hasArgument = known.withArgument.find(character) != std::u16string_view::npos;
        if (!hasArgument && known.alone.find(character) == std::u16string_view::npos)
            return false;
        takesArgument = hasArgument;
        return true;
    };
    const auto* specific =
        std::find_if(std::begin(SPECIFIC), std::end(SPECIFIC),
                     [type](const KnownSwitches& known) { return known.type == type; });
    return (specific != std::end(SPECIFIC) && isIn(*specific)) || isIn(GENERAL);
}

}  // namespace qro_write
