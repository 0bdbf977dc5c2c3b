#pragma once

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"
#include "write/ctrl/layout/LayoutTypes.h"
#include "write/ctrl/layout/lines/RunMeasurer.h"

namespace qro_write_ctrl {

class LineContext;
struct ParagraphText;
struct TabInfo;
class WriteTextLayout;

// Measures the characters of a paragraph and makes texts of them that fit into a line. Reset starts
// a line block, and each Build adds a text to it.
class WriteTextLayoutBuilder : public qro_base::NonCopyable {
public:
    enum Mode : int {
        PARAGRAPH = 0,
        MATH = 3  // the text of an equation
    };

    struct Request {
        const ParagraphText& paragraph;
        int start;  // in the story, as is the stop
        TabInfo& tab;
        // The place in the line block, and what the block has left.
        qro_graphics::Rect area;
        bool numberLabel = false;
        int stop = -1;  // the text ends before it, unless that is -1
        float fontScale = 1;
    };

    WriteTextLayoutBuilder(LineContext& context, Mode mode);
    ~WriteTextLayoutBuilder() override;

    void Reset();

    // Null when there is nothing to read, or when the text belongs whole on the next line. The
    // caller owns the text.
    WriteTextLayout* Build(const Request& request, LayoutResult& result);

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

    // The spaces at the end of the last text that run against the paragraph's direction.
    float GetOpposedWidth() const { return opposedWidth_; }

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

    LineContext& context_;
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
    float opposedWidth_ = 0;
};

}  // namespace qro_write_ctrl
