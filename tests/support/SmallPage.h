#pragma once

#include "text/formats/Border.h"
#include "text/formats/BorderLine.h"
#include "text/formats/ParagraphFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"

namespace test_support {

// A page with room for ten lines of 400 twips, 6000 twips wide, at (1000, 1000). The header is a
// story's id.
inline qro_write::SectionProperties MakeSmallPage(int header = -1) {
    qro_write::SectionProperties properties;
    properties.SetPageWidth(8000);
    properties.SetPageHeight(6000);
    properties.SetLeftMargin(1000);
    properties.SetRightMargin(1000);
    properties.SetTopMargin(1000);
    properties.SetBottomMargin(1000);
    properties.SetHeaderDistance(300);
    properties.SetFooterDistance(300);
    properties.SetDefaultHeader(header);
    return properties;
}

// Lines of a height that no font changes.
inline qro_text::ParagraphFormat MakeExactLines(int height = 400) {
    qro_text::ParagraphFormat format;
    format.SetSpacingRule(qro_text::ParagraphFormat::RULE_EXACT);
    format.SetSpacingLine(static_cast<uint16_t>(height));
    return format;
}

// The same in a box, whose border takes 100 twips on each side.
inline qro_text::ParagraphFormat MakeBoxedLines(qro_write::FormatManager& formats) {
    using qro_text::BORDER_TYPE;
    qro_text::BorderLine line;
    line.SetStyle(qro_text::BORDER_STYLE::SINGLE);
    line.SetWidth(20);
    line.SetSpace(80);
    const int lineIndex = formats.GetBorderLines().Register(line);
    qro_text::Border border;
    for (const auto side :
         {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT})
        border.SetBorderIndex(side, lineIndex);
    qro_text::ParagraphFormat format = MakeExactLines();
    format.SetBorderIndex(formats.GetBorders().Register(border));
    return format;
}

}  // namespace test_support
