#pragma once

#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LineContext.h"

namespace qro_ctrl {
class AbstractLayout;
}

namespace qro_write_ctrl {

class ParagraphLayout;

// The paragraph being laid out: what it takes over from those above it, and what its column, cell
// or note wants of it.
class ParagraphContext : public LineContext {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    struct ParagraphIndentInfo {
        float left = 0;
        float right = 0;
        float firstLine = 0;  // negative for a hanging indent
        float otherLines = 0;
    };

    // Consecutive paragraphs with the same border and indents stand in one box.
    struct ParagraphBorderInfo {
        int index = -1;  // in the border pool, -1 while no box is open
        float left = 0;  // the indents
        float right = 0;
        float firstLine = 0;
        float leftSpace = 0;  // what each side takes
        float topSpace = 0;
        float rightSpace = 0;
        float bottomSpace = 0;
        ParagraphLayout* lastParagraph = nullptr;
        bool topPending = false;  // the next paragraph draws the upper edge
    };

    // Consecutive shaded paragraphs with the same indents touch.
    struct ParagraphShadeInfo {
        int index = -1;  // -1 while no group is open
        float left = 0;
        float right = 0;
        float firstLine = 0;
        ParagraphLayout* lastParagraph = nullptr;
    };

    // The last paragraph, which can still give back its space after. The cursors are the
    // container's own variables; null where it gave none.
    struct PreviousParagraph {
        ParagraphLayout* layout = nullptr;
        DIRECTION direction = qro_text::TextDirectionValue::LR_TB;
        float* x = nullptr;
        float* y = nullptr;
        float* remaining = nullptr;
        bool interrupted = false;  // something else stands between it and the next paragraph
        bool contextualSpacing = false;
        bool spaceAfterAuto = false;
        float spaceAfter = 0;
        int styleIndex = -1;
        int numberingIndex = -1;
    };

    ParagraphIndentInfo indentInfo;
    ParagraphBorderInfo borderInfo;
    ParagraphShadeInfo shadeInfo;
    PreviousParagraph previousParagraph;
    // No paragraph stands above what follows, and no box or shade is open.
    void ResetParagraphs() {
        borderInfo = {};
        shadeInfo = {};
        previousParagraph = {};
    }
    bool clearingBreak = false;  // the line before ended with RESULT_CLEARING_BREAK

    float pageBodyHeight = 0;  // -1 when the margins leave none
    int gridType = 2;          // a SectionProperties::GRID_TYPE
    int gridLinePitch = 0;     // twips
    // Where the column has to end, whatever room it has; -1 for nowhere.
    int columnEnd = -1;
    bool notesDeferred = false;  // whoever places the text also places its footnotes
    // The layout whose width notes take; null for that of the paragraph.
    const qro_ctrl::AbstractLayout* noteWidthLayout = nullptr;

protected:
    using LineContext::LineContext;
};

}  // namespace qro_write_ctrl
