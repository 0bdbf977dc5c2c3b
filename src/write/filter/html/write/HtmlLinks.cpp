#include "write/filter/html/write/HtmlLinks.h"

#include <utility>

#include "base/characters/Utf8.h"
#include "write/model/fields/FieldInstruction.h"
#include "write/model/fields/FieldType.h"
#include "write/model/fields/HyperlinkTarget.h"
#include "write/model/nodes/FieldNode.h"

namespace qro_write_filter {

namespace {

// Empty for a field that is no link, or leads nowhere.
std::u16string ReadAddress(std::u16string_view instruction) {
    using qro_write::HyperlinkTarget;
    const auto field = qro_write::FieldInstruction::Parse(instruction);
    if (field.type != qro_write::FieldType::HYPERLINK)
        return {};
    const HyperlinkTarget target(field.arguments, field.switches);
    std::u16string address = HyperlinkTarget::MakeFullUrl(target.address, {});
    // Mail and files beside the document.
    if (address.empty())
        address = target.address;
    if (!target.location.empty() && address.find(u'#') == address.npos)
        address += u'#' + target.location;
    return address;
}

}  // namespace

void HtmlLinks::Follow(const qro_write::FieldNode& mark) {
    const bool wasInside = instructions_.IsInside();
    instructions_.Follow(mark);
    const bool isInside = instructions_.IsInside();
    if (isInside && !wasInside) {
        instruction_.clear();
    } else if (wasInside && !isInside && mark.GetNodeType() == qro_text::NODE_SEPARATE_FIELD) {
        if (const std::u16string address = ReadAddress(instruction_); !address.empty())
            links_.push_back({mark.GetField(), qro_base::ToUtf8(address)});
    } else if (mark.GetNodeType() == qro_text::NODE_END_FIELD) {
        std::erase_if(links_, [&](const Link& link) { return link.field == mark.GetField(); });
    }
}

}  // namespace qro_write_filter
