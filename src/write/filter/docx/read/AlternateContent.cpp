/*
 * Decides which branch of an alternate content block is read, as its elements open and close.
 * Start pushes a flag for each block and End pops it, so a nested block doesn't disturb the choice
 * made in the outer one. Elements outside a block pass.
 */
#include "write/filter/docx/read/AlternateContent.h"

#include "base/xml/XMLHandler.h"

namespace qro_write_filter {

namespace {

constexpr std::u16string_view ALTERNATES = u"AlternateContent";

// Whether the prefixes in the list all stand for something that is read here.
bool IsUnderstood(const qro_xml::XMLHandler& handler, std::u16string_view prefixes) {
    constexpr std::u16string_view BLANKS = u" \t\r\n";
    // Stays false for an empty or blank list, so a choice that requires nothing is not taken.
    bool understood = false;
    for (size_t start; (start = prefixes.find_first_not_of(BLANKS)) != prefixes.npos;) {
        prefixes.remove_prefix(start);
        const std::u16string_view prefix = prefixes.substr(0, prefixes.find_first_of(BLANKS));
        if (handler.FindVocabulary(prefix) == qro_xml::XMLVocabulary::UNKNOWN)
            return false;
        understood = true;
        prefixes.remove_prefix(prefix.size());
    }
    return understood;
}

}  // namespace

bool AlternateContent::Start(const qro_xml::XMLHandler& handler, std::u16string_view localName,
                             const XMLAttributes& attributes) {
    if (localName == ALTERNATES) {
        hasRead_.push_back(false);
        return true;
    }
    if (hasRead_.empty())
        return true;
    if (localName == u"Fallback")
        return !hasRead_.back();
    if (localName != u"Choice")
        return true;
    const std::u16string* required = FindValue(attributes, u"Requires");
    if (hasRead_.back() || !required || !IsUnderstood(handler, *required))
        return false;
    // Set before the content is read: later choices and the fallback of this block are then
    // refused.
    hasRead_.back() = true;
    return true;
}

void AlternateContent::End(std::u16string_view localName) {
    if (localName == ALTERNATES && !hasRead_.empty())
        hasRead_.pop_back();
}

}  // namespace qro_write_filter
