#pragma once

#include <string_view>
#include <vector>

#include "base/NonCopyable.h"
#include "base/xml/XMLAttribute.h"

namespace qro_math {
class MathContainerNode;
class MathMNode;
class MathProperties;
}  // namespace qro_math
namespace qro_text {
class ParagraphNode;
}

namespace qro_math_filter {

struct OMathProperty;
struct OMathStructure;

// Builds the nodes of equations. The readers of stories hand it the elements of equations, by their
// local names and in document order, and add the text themselves.
class OMathHandler : public qro_base::NonCopyable {
public:
    // Structures that would need more make no nodes; their text stays.
    static constexpr int MAX_OPEN_CONTAINERS = 100;

    explicit OMathHandler(const qro_math::MathProperties& properties) : properties_(properties) {}

    // Forgets what a damaged part has left open.
    void Reset() { levels_.clear(); }

    // The paragraph receives the nodes; without one no node is made. A text box inside an equation
    // has paragraphs of its own, and perhaps equations in them.
    void StartElement(std::u16string_view localName, const qro_xml::XMLAttributes& attributes,
                      qro_text::ParagraphNode* paragraph);
    void EndElement(std::u16string_view localName);
    // Ends what is still open in a paragraph from a position on. To be called before the paragraph
    // gets its mark, and before anything is taken out of it.
    void CloseParagraph(const qro_text::ParagraphNode& paragraph, int start = 0);

    // Whether what is now appended to the paragraph becomes part of an equation.
    bool IsInEquation(const qro_text::ParagraphNode* paragraph) const;
    // Sets the run format of the signs of the structure whose properties are being read.
    void SetFormatIndexOfLastMathNode(int runFormatIndex);

private:
    // An open element that stands for a container.
    struct Level {
        // Null when the element makes no node.
        qro_math::MathContainerNode* node = nullptr;
        // The innermost open container, and the scripts around its text.
        qro_math::MathContainerNode* innermost = nullptr;
        int runDepth = 0;
        // The paragraph of the innermost container.
        qro_text::ParagraphNode* paragraph = nullptr;
    };

    Level MakeLevel(const OMathStructure& structure, qro_text::ParagraphNode* paragraph) const;
    static void Close(const Level& level);
    void ReadProperty(const OMathProperty& property, const qro_xml::XMLAttributes& attributes,
                      qro_math::MathContainerNode& node) const;

    const qro_math::MathProperties& properties_;
    std::vector<Level> levels_;
};

}  // namespace qro_math_filter
