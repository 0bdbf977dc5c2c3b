#pragma once

#include "base/NonCopyable.h"
#include "common/JCValue.h"
#include "text/formats/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/lines/RunMeasurer.h"

namespace qro_text {
class ParagraphNode;
}
namespace qro_write_filter {
class TabsInfo;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class LayoutContext;
struct TabInfo;
class WriteTextLayout;

// Measures the characters of a paragraph and makes texts of them that fit into a line. Reset starts
// a line block, and each Build adds a text to it.
class WriteTextLayoutBuilder : public qro_base::NonCopyable {
public:
    using DIRECTION = qro_text::TextDirectionValue::DIRECTION;

    enum Mode : int {
        PARAGRAPH = 0,
        MATH = 3  // the text of an equation
    };

    WriteTextLayoutBuilder(LayoutContext& context, Mode mode);
    ~WriteTextLayoutBuilder() override;

    void Reset();

    // The text that starts at the position; the caller owns it. Null when there is nothing to read,
    // or when the text belongs whole on the next line. x and y are its place in the line block, the
    // width is what the block has left. The text ends before `stopPosition`, unless that is -1.
    WriteTextLayout* Build(qro_text::ParagraphNode& paragraph, IWriteParagraphReader& reader,
                           const qro_write_filter::TabsInfo* tabs, DIRECTION direction,
                           qro_common::JCValue::TYPE alignment, bool rightToLeft, int startPosition,
                           int paragraphStart, TabInfo& tab, float x, float y, float width,
                           float height, bool numberLabel, LayoutResult& result,
                           int stopPosition = -1, float fontScale = 1);

    // The line block so far.

    // Whether justification may widen it.
    bool GetJustify() const { return justify_; }
    // From this position on; -1 for all of it.
    int GetJustifyStart() const { return gaps_.lastLeadingWhitespace; }
    float GetUsedWidth() const { return usedWidth_; }
    int GetCharacterCount() const { return characterCount_; }
    bool GetRightToLeft() const { return rightToLeft_; }
    // The white space and marks at its end.
    int GetTrailingSpaceCount() const { return gaps_.trailingSpaceCount; }
    void SetTrailingSpaceCount(int count) { gaps_.trailingSpaceCount = count; }
    float GetTrailingWidth() const { return gaps_.trailingWidth; }
    void SetTrailingWidth(float width) { gaps_.trailingWidth = width; }

    // For the widths of single characters.
    RunMeasurer& GetRunMeasurer() { return measurer_; }

private:
    class Fitter;

    // The white space and the gaps that the line block has so far. A place where the line may break
    // keeps a copy, to which the count goes back.
    struct Gaps {
        int justifiable = 0;  // in the text being built, before the run of spaces at its end
        int spaceCount = 0;   // in that run
        float spaceWidth = 0;
        int lastSpace = -1;
        bool inSpaces = true;         // nothing else stands behind the run, or the text begins
        float compressibleWidth = 0;  // of punctuation
        int lastLeadingWhitespace = -1;
        bool leadingWhitespace = true;  // nothing has been placed since the line or a tab began
        int trailingSpaceCount = 0;
        float trailingWidth = 0;
    };

    LayoutContext& context_;
    const Mode mode_;
    RunMeasurer measurer_;

    // The line block.
    Gaps gaps_;
    bool justify_ = false;
    bool rightToLeft_ = false;
    bool endedBreakable_ = false;  // the text before, if there is one
    int spaceCount_ = 0;
    int characterCount_ = 0;  // without the number
    float usedWidth_ = 0;
};

}  // namespace qro_write_ctrl
