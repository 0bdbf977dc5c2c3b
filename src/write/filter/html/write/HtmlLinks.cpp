#include "write/filter/html/write/HtmlLinks.h"

#include <utility>

#include "base/characters/Utf8.h"
#include "write/filter/html/names/Keyword.h"
#include "write/model/annotations/Field.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/fields/FieldType.h"
#include "write/model/fields/HyperlinkTarget.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_filter {

namespace {

// Browsers run such an address in the page instead of going there. They pass over control
// characters and blanks in its name.
bool IsScript(std::u16string_view address) {
    std::u16string scheme;
    for (const char16_t c : address.substr(0, address.find(u':'))) {
        if (c > u' ')
            scheme += c;
    }
    return isKeyword(scheme, "javascript") || isKeyword(scheme, "vbscript");
}

// Empty for a field that is no link, or leads nowhere.
std::u16string ReadAddress(std::u16string_view instruction, int toldType) {
    using qro_write::HyperlinkTarget;
    const auto field = qro_write::FieldInstruction::Parse(instruction, toldType);
    if (field.type != qro_write::FieldType::HYPERLINK)
        return {};
    const auto target = HyperlinkTarget::Read(field.arguments, field.switches);
    std::u16string address = HyperlinkTarget::MakeFullUrl(target.address, {});
    // Mail and files beside the document.
    if (address.empty())
        address = target.address;
    if (!target.location.empty() && address.find(u'#') == address.npos)
        address += u'#' + target.location;
    return IsScript(address) ? std::u16string() : address;
}

}  // namespace

void HtmlLinks::Follow(const qro_write::FieldNode& mark) {
    const bool wasInside = instructions_.IsInside(mark);
    instructions_.Follow(mark);
    const bool isInside = instructions_.IsInside(mark);
    if (isInside && !wasInside) {
        instruction_.clear();
    } else if (wasInside && !isInside && mark.GetNodeType() == qro_text::NODE_SEPARATE_FIELD) {
        if (const std::u16string address =
                ReadAddress(instruction_, mark.GetField()->GetToldType());
            !address.empty())
            links_.push_back({mark.GetField(), qro_base::ToUtf8(address)});
    } else if (mark.GetNodeType() == qro_text::NODE_END_FIELD) {
        std::erase_if(links_, [&](const Link& link) { return link.field == mark.GetField(); });
    }
}

}  // namespace qro_write_filter
