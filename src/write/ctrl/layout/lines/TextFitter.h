#pragma once

#include <memory>
#include <vector>

#include "text/shaping/CharInfo.h"
#include "write/ctrl/layout/lines/LineEdges.h"
#include "write/ctrl/layout/lines/TextPen.h"
#include "write/ctrl/layout/lines/UsedFonts.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/lines/WriteTextLayoutBuilder.h"
#include "write/model/Forward.h"

namespace qro_drawing {
class Shape;
}
namespace qro_text {
class Node;
}

namespace qro_write_ctrl {

class FloatingContainerLayout;
class FloatingLayout;

// The work of one Build: takes character after character, until the line block is full or something
// ends the text. Positions count from the start of the text.
class WriteTextLayoutBuilder::Fitter {
public:
    Fitter(WriteTextLayoutBuilder& builder, const Request& request);

    // Null when the text belongs whole on the next line.
    std::unique_ptr<WriteTextLayout> Fit(LayoutResult& result);

private:
    enum Step {
        GO_ON,
        END,     // the text goes to the line end
        ABANDON  // the line ends before the text
    };

    // A character with its place.
    struct CharLayoutInfo {
        int pos = -1;  // in the story
        int index = -1;
        uint32_t code = 0;
        uint32_t flags = 0;        // those of the readers
        float width = 0;           // before scaling, spacing and the grid
        float endX = 0;            // the pen behind it
        float gridBase = 0;        // where the grid cells behind it begin
        float spaces = 0;          // up to it, those that run against the paragraph's direction
        bool breakable = true;     // the line may end behind it
        bool dividesWord = false;  // as an optional hyphen that shows
    };
    struct BreakOpportunity {
        CharLayoutInfo lineEnd;
        Gaps gaps;
    };
    // A stretch of one format.
    struct RunLayoutInfo {
        int start;
        const RunMeasure* measure;
        UsedFonts usedFonts = {};
        bool visible = false;  // holds text, not marks alone
    };
    struct InlineObject {
        int pos;
        float height;
    };
    struct NoteReference {
        int pos;
        qro_write::Note* note;
    };
    struct Cluster {
        int pos;
        int index;
        float x;
    };

    // TextFitter.cpp: text, and how a line ends.

    Step AddCharacter();
    void BeginText();
    bool IsForeign();
    bool CheckSeparateLayout();
    Step AddByType();
    Step AddText();
    Step AddVisible();
    Step AddSpace(float advance);
    Step AddInvisible(bool breakable = true);
    Step AddSoftHyphen();
    bool FollowsDivisibleText() const;
    Step Accept();
    void AllowBreak();
    bool BreaksAnywhere();
    bool StaysWithPrevious(bool breaksAnywhere);
    bool BeginsWord() const;
    bool IsSignedNumber() const;
    bool FollowsLetter() const;
    bool IsJustified(uint32_t code) const;
    bool SqueezePunctuation(float compressibleWidth);
    Step EndFullLine(bool breaksAnywhere);
    Step EndBeforeNextText();
    // Whether the word that goes on with the current character has room for that.
    bool FitsRestOfWord();
    // How wide the text is that the pending tab aligns behind this one.
    float MeasureNextItems();
    bool CalcReshapedText();
    void CalcDistributeCharCount();
    void CloseSpaceRun();
    void LeaveSpaces();
    bool IsStopped() const;

    // Whether the character must be taken although there is no room, for layout to get on.
    bool MustStand() const {
        const bool beginsLine = info_.isCharacter ? previous_.endX <= 0 : beforeCluster_.pos < 0;
        return beginsLine && builder_.characterCount_ == 0;
    }
    bool HoldsSpaces() const { return builder_.spaceCount_ + spaceCount_ > 0; }
    const CharLayoutInfo& GetLastBreakable() const {
        return previous_.breakable || breakable_.pos < 0 ? previous_ : breakable_;
    }
    Step EndAt(const CharLayoutInfo& lineEnd);
    Step EndAt(const BreakOpportunity& opportunity);

    // TextFitterObjects.cpp: what stands between the text.

    Step AddTab();
    Step AddShape();
    Step AddInlineShape(qro_drawing::Shape& shape);
    Step AddFloatingShape(FloatingContainerLayout& container, qro_write::ShapeNode& node,
                          qro_drawing::Shape& shape);
    void FollowText(const FloatingContainerLayout& container, FloatingLayout& layout);
    bool BelongsToNextColumn(const FloatingLayout& layout) const;
    void RestartLine(FloatingContainerLayout& container);
    Step AddNoteReference();
    void AddShapeNotes(const qro_write::ShapeNode& node);
    void UpdateNoteNumber(qro_write::Note& note);
    void AddMark(char16_t mark);
    Step AddLineBreak();
    Step AddParagraphMark();
    Step AddColumnBreak();
    Step AddSectionBreak();
    Step AddPageBreak();
    // Whether a page break leaves the character behind it on its line.
    bool DoNotApplyPageBreak() const;

    // TextFitterMetrics.cpp: formats, and the size of the text.

    TextPen::Settings MakePenSettings() const;
    void UpdateRunFormat();
    std::unique_ptr<WriteTextLayout> Finish(LayoutResult& result);
    bool IsVisible() const;
    void CountGaps();
    void ApplyFontMetrics(float& ascent, float& descent) const;
    float CalcLayoutHeight(float ascent, float descent) const;
    void SetTextLayoutBounds(float height);
    void HandOverNotes();

    WriteTextLayoutBuilder& builder_;
    LineContext& context_;
    const Request& request_;
    const ParagraphText& paragraph_;
    Gaps gaps_;  // the builder's, until the text is finished
    const bool compressesPunctuation_;
    const LineEdges lineEdges_;

    std::unique_ptr<WriteTextLayout> layout_;
    LayoutResult result_ = RESULT_NEXT;
    TextPen pen_;
    float limit_;  // for the pen
    int spaceCount_ = 0;

    // The character being added.
    qro_text_ctrl::CharInfo info_;
    int nodeType_ = 0;
    bool runChanged_ = false;
    CharLayoutInfo current_;

    CharLayoutInfo previous_;   // the last one that was accepted
    CharLayoutInfo breakable_;  // the last one before those behind which the line can't end
    CharLayoutInfo lineEnd_;
    BreakOpportunity opportunity_;  // the last one
    BreakOpportunity earlierOpportunity_;
    int signPos_ = -1;  // of the last hyphen that began a word
    // Where the text ends if what follows isn't a number after all.
    BreakOpportunity numberEnd_;
    bool pageBreakPending_ = false;
    bool markKept_ = false;  // behind that page break

    const qro_text::Node* runNode_ = nullptr;
    int previousType_ = -1;
    int wordWrap_ = -1;  // of the paragraph, -1 until it is needed
    int kinsoku_ = -1;   // the same: whether punctuation may not begin or end a line
    std::vector<RunLayoutInfo> runs_;
    std::vector<InlineObject> inlineObjects_;
    std::vector<NoteReference> notes_;
    std::vector<Cluster> clusters_;  // of shaped text
    CharLayoutInfo beforeCluster_;   // the last character before the last of them
};

}  // namespace qro_write_ctrl
