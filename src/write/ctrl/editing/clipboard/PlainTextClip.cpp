#include "write/ctrl/editing/clipboard/PlainTextClip.h"

#include <string>
#include <utility>

#include "text/nodes/ContentNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_write_ctrl {

using qro_text::NodeUtils;

namespace {

// They stand for shapes, comments and the marks of fields.
constexpr std::u16string_view PLACEHOLDERS = u"\x01\x05\x13\x14\x15";

}  // namespace

std::unique_ptr<ClipContents> makePlainTextClip(std::u16string_view text,
                                                const qro_write::FormatManager& formats,
                                                qro_write::TextSurroundings place,
                                                int paragraphFormat, int runFormat) {
    auto content = std::make_unique<qro_text::ContentNode>(1, -1);
    std::u16string line;
    const std::u16string behind = std::exchange(place.behind, {});
    const auto addLine = [&](bool withMark) {
        auto* paragraph = NodeUtils::CreateParagraphNode(false, -1, paragraphFormat);
        if (!withMark)
            place.behind = behind;
        qro_write::appendDirectedText(*paragraph, line, runFormat, formats, place);
        if (withMark)
            NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, runFormat);
        content->AppendChildNode(paragraph);
        line.clear();
        place.before.clear();
    };
    char16_t previous = 0;
    for (const char16_t unit : text) {
        const bool isSecondHalf = unit == u'\n' && previous == u'\r';
        previous = unit;
        if (isSecondHalf)
            continue;
        if (unit == u'\n' || unit == u'\r')
            addLine(true);
        else if (PLACEHOLDERS.find(unit) == std::u16string_view::npos)
            line += unit;
    }
    if (!line.empty())
        addLine(false);
    if (content->GetSize() == 0)
        return nullptr;
    auto clip = std::make_unique<ClipContents>(ClipContents::TEXT, false);
    clip->SetContent(std::move(content));
    return clip;
}

}  // namespace qro_write_ctrl
