#include "write/model/fields/HyperlinkTarget.h"

#include "base/characters/CharacterType.h"

namespace qro_write {

namespace {

std::u16string getArgument(const FieldSwitch* item) {
    return item ? item->argument.value_or(std::u16string()) : std::u16string();
}

}  // namespace

HyperlinkTarget::HyperlinkTarget(const FieldArguments& arguments, const FieldSwitches& switches)
    : address(arguments.empty() ? std::u16string() : arguments.front()),
      location(getArgument(findSwitch(switches, u'l'))),
      targetFrame(getArgument(findSwitch(switches, u't'))) {
    // An empty tip is wanted that way.
    if (const FieldSwitch* tip = findSwitch(switches, u'o'))
        screenTip = getArgument(tip);
    else
        screenTip = address.empty() ? location : address;
}

std::u16string HyperlinkTarget::MakeFullUrl(const std::u16string& address,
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

}  // namespace qro_write
