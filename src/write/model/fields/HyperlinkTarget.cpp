/*
 * Turns the parsed arguments and switches of a link into a target, and a target back into an
 * instruction, and derives a URL from an address and a location. Read and MakeInstruction share
 * the three switch letters below; switches with other letters pass through `others`, so that a
 * link keeps them when it is read and written again.
 */
#include "write/model/fields/HyperlinkTarget.h"

#include <algorithm>
#include <iterator>

#include "base/characters/CharacterType.h"

namespace qro_write {

namespace {

constexpr char16_t LOCATION = u'l';
constexpr char16_t SCREEN_TIP = u'o';
constexpr char16_t TARGET_FRAME = u't';

std::u16string getArgument(const FieldSwitch* item) {
    return item ? item->argument.value_or(std::u16string()) : std::u16string();
}

std::u16string writeSwitch(char16_t character, const std::u16string& argument) {
    return std::u16string(u"\\") + character + u' ' + quoteFieldArgument(argument, true) + u' ';
}

}  // namespace

HyperlinkTarget HyperlinkTarget::Read(const FieldArguments& arguments,
                                      const FieldSwitches& switches) {
    HyperlinkTarget target;
    // Further arguments are dropped.
    if (!arguments.empty())
        target.address = arguments.front();
    target.location = getArgument(findSwitch(switches, LOCATION));
    // A switch without an argument gives an empty tip, not an absent one, so MakeInstruction still
    // writes the switch.
    if (const FieldSwitch* tip = findSwitch(switches, SCREEN_TIP))
        target.screenTip = getArgument(tip);
    target.targetFrame = getArgument(findSwitch(switches, TARGET_FRAME));
    std::ranges::copy_if(switches, std::back_inserter(target.others), [](const FieldSwitch& item) {
        return item.character != LOCATION && item.character != SCREEN_TIP &&
               item.character != TARGET_FRAME;
    });
    return target;
}

std::u16string HyperlinkTarget::MakeInstruction() const {
    std::u16string text = u" HYPERLINK ";
    if (!address.empty())
        text += quoteFieldArgument(address, true) + u' ';
    if (!location.empty())
        text += writeSwitch(LOCATION, location);
    if (screenTip)
        text += writeSwitch(SCREEN_TIP, *screenTip);
    if (!targetFrame.empty())
        text += writeSwitch(TARGET_FRAME, targetFrame);
    for (const FieldSwitch& item : others)
        text += item.argument ? writeSwitch(item.character, *item.argument)
                              : std::u16string(u"\\") + item.character + u' ';
    return text;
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
    // Any other address, such as a plain file name, has no part in the result.
    return location.empty() ? std::u16string() : u'#' + location;
}

}  // namespace qro_write
