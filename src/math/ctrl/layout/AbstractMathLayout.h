#pragma once

#include <vector>

#include "common/graphics/Point.h"
#include "ctrl/layout/CompositeLayout.h"
#include "math/model/MathContent.h"

namespace qro_math_ctrl {

// A part of an equation: the equation itself, one of its structures or an argument. Its children
// are the layouts of its arguments and its text. It knows all that is drawn besides them, so that
// drawing needs no knowledge of mathematics.
class AbstractMathLayout final : public qro_ctrl::CompositeLayout {
public:
    // A sign that fits what it belongs to, in a rectangle within the layout.
    struct Sign {
        enum Fit {
            STRETCHED,  // fills the rectangle
            RADICAL     // the same, but its strokes keep their width
        };

        char32_t character;
        qro_graphics::Rect rect;
        Fit fit = STRETCHED;
        float em = 0;  // of a radical: the side of a square that it would fill
    };
    struct Line {
        qro_graphics::Point from;
        qro_graphics::Point to;
    };

    // A place before a child where a row may end, or has to.
    struct Break {
        int child;
        bool forced;
    };

    // Of a container and all that it encloses. The layout needs the container no more afterwards.
    AbstractMathLayout(qro_text::ParagraphNode& paragraph, const qro_math::MathContent::Item& item,
                       float fontSize, float fontScale, bool displayed);

    AbstractMathLayout* Clone() const override { return new AbstractMathLayout(*this); }
    int GetPos() const override;
    int GetSize() const override { return size_; }
    // By the kind of container. A box and a border box share one.
    unsigned char GetType() const override { return type_; }
    const char* GetName() const override { return "MathLayout"; }
    // The paragraph, as that of text.
    qro_text::Node* GetNode() const override;

    // Of an equation displayed as a paragraph: 0 centred as a group, 1 centred, 2 left, 3 right; -1
    // for anything else.
    int GetJustification() const { return justification_; }
    // Whether its last character is a line break.
    bool EndsLine() const { return endsLine_; }
    // Whether this is an argument that holds nothing but a placeholder.
    bool IsEmpty() const { return isEmpty_; }
    // That of its text, in points and before the scale.
    float GetFontSize() const { return fontSize_; }
    // How large its text is drawn, compared with text outside of equations.
    float GetFontScale() const { return fontScale_; }
    // Whether it has as much room as it needs, as equations on lines of their own do.
    bool IsDisplayed() const { return displayed_; }

    float GetAscent() const { return ascent_; }
    float GetDescent() const { return descent_; }
    // The baseline is measured from the top.
    void SetSize(float width, float height, float baseLine) {
        SetWidth(width);
        SetHeight(height);
        SetBaseLine(height, baseLine);
    }
    // Divides a height at its baseline.
    void SetBaseLine(float height, float baseLine) {
        ascent_ = baseLine;
        descent_ = height - baseLine;
    }

    const std::vector<Sign>& GetSigns() const { return signs_; }
    std::vector<Sign>& GetSigns() { return signs_; }
    const std::vector<Line>& GetLines() const { return lines_; }
    std::vector<Line>& GetLines() { return lines_; }
    // In order.
    const std::vector<Break>& GetBreaks() const { return breaks_; }
    std::vector<Break>& GetBreaks() { return breaks_; }
    // The children before which a row of an array has its marks, in order. A child may have
    // several, and the last ones can stand behind all children.
    const std::vector<int>& GetAlignmentMarks() const { return alignmentMarks_; }
    std::vector<int>& GetAlignmentMarks() { return alignmentMarks_; }
    // The child with which the number of an equation begins; -1 when the row has none.
    int GetNumberStart() const { return numberStart_; }
    void SetNumberStart(int child) { numberStart_ = child; }
    // A hidden part takes its room, but nothing of it is drawn.
    bool IsHidden() const { return hidden_; }
    void Hide() { hidden_ = true; }

private:
    AbstractMathLayout(const AbstractMathLayout&) = default;

    qro_text::ParagraphNode& paragraph_;
    const int start_;
    const int size_;
    const unsigned char type_;
    bool endsLine_ = false;
    bool isEmpty_ = false;
    bool hidden_ = false;
    int justification_ = -1;
    const float fontSize_;
    const float fontScale_;
    const bool displayed_;

    float ascent_ = 0;
    float descent_ = 0;
    std::vector<Sign> signs_;
    std::vector<Line> lines_;
    std::vector<Break> breaks_;
    std::vector<int> alignmentMarks_;
    int numberStart_ = -1;
};

}  // namespace qro_math_ctrl
