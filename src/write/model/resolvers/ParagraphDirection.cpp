/*
 * Finds the direction that a paragraph of the given format would have by resolving a temporary
 * one. If it is the wanted one, the index comes back unchanged, even -1; otherwise a copy of the
 * format with the direction set is registered.
 */
#include "write/model/resolvers/ParagraphDirection.h"

#include <memory>

#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_filter {

int chooseDirection(qro_write::Document& document, int paragraphFormat, bool rightToLeft) {
    const std::unique_ptr<qro_text::ParagraphNode> paragraph(
        qro_write::NodeUtils::CreateParagraphNode(false, -1, paragraphFormat));
    WriteFormatResolveHandler resolver(document);
    resolver.PushNode(paragraph.get());
    if (resolver.GetParagraphResolver().IsBidi() == rightToLeft)
        return paragraphFormat;
    auto& formats = document.GetFormatManager().GetParagraphFormats();
    qro_text::ParagraphFormat format;
    // Without a format to copy, the new one sets nothing but the direction.
    if (paragraphFormat >= 0)
        format = *formats.Get(paragraphFormat);
    format.SetBidi(rightToLeft);
    return formats.Register(format);
}

}  // namespace qro_write_filter
