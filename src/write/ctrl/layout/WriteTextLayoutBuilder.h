#pragma once

#include "base/NonCopyable.h"
#include "common/JCValue.h"
#include "text/CharInfo.h"
#include "text/TextDirectionValue.h"
#include "write/ctrl/layout/LayoutTypes.h"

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
    int GetJustifyStart() const { return lastLeadingWhitespace_; }
    float GetUsedWidth() const { return usedWidth_; }
    int GetCharacterCount() const { return characterCount_; }
    bool GetRightToLeft() const { return rightToLeft_; }
    // The white space and marks at its end.
    int GetTrailingSpaceCount() const { return trailingSpaceCount_; }
    void SetTrailingSpaceCount(int count) { trailingSpaceCount_ = count; }
    float GetTrailingWidth() const { return trailingWidth_; }
    void SetTrailingWidth(float width) { trailingWidth_ = width; }

private:
    // A character with its place. Bits of `flags` are those of the readers.
    struct CharLayoutInfo : qro_text_ctrl::CharInfo {
        int index = -1;      // in the text being built
        float width = 0;     // before scaling, spacing and the grid
        float endX = 0;      // the pen behind it
        bool breakable = true;  // the line may end behind it
    };
    struct RunLayoutInfo;
    struct Building;

    LayoutContext& context_;
    Mode mode_;

    // The line block.
    bool justify_ = false;
    bool rightToLeft_ = false;
    int spaceCount_ = 0;
    int characterCount_ = 0;
    int trailingSpaceCount_ = 0;
    float trailingWidth_ = 0;
    float usedWidth_ = 0;
    int lastLeadingWhitespace_ = -1;
    bool leadingWhitespace_ = false;
    CharLayoutInfo previousLineEnd_;
};

}  // namespace qro_write_ctrl
