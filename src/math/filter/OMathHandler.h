#pragma once

#include <map>
#include <string>

#include "base/xml/XMLHandler.h"
#include "math/filter/OMathElements.h"

namespace qro_math {
class MathProperties;
}
namespace qro_text {
class ParagraphNode;
}

namespace qro_math_filter {

class OMathFilterContext;

// Builds the nodes of equations. The readers of stories call its operations as they meet the
// elements, in document order, and add the text themselves.
class OMathHandler : public qro_xml::XMLHandler {
public:
    using Attributes = qro_xml::XMLAttributes;
    using Relationships = std::map<std::u16string, std::u16string>;

    OMathHandler(OMathFilterContext& context, qro_math::MathProperties& properties);

    void StartDocument() override {}
    void EndDocument() override {}
    void StartTag(std::u16string&, std::u16string&, Attributes&) override {}
    void EndTag(std::u16string&, std::u16string&) override {}
    void Text(std::u16string&) override {}

    OMathFilterContext& GetContext() const { return context_; }
    qro_math::MathProperties& GetMathProperties() const { return properties_; }

    // Forgets what the part before has left.
    void Reset() { targetParagraph_ = nullptr; }
    // The paragraph that receives the nodes; null outside equations.
    qro_text::ParagraphNode* GetTargetParagraph() const { return targetParagraph_; }
    void SetTargetParagraph(qro_text::ParagraphNode* paragraph) { targetParagraph_ = paragraph; }
    // Whether a paragraph of equations is open, and not just one equation in a line.
    bool GetMathParagraphOpen() const { return mathParagraphOpen_; }
    void SetMathParagraphOpen(bool open) { mathParagraphOpen_ = open; }

    // These change the innermost open node.
    void IncreaseChildCountOfLastMathNode() {}
    void SetFormatIndexOfLastMathNode(int /*index*/) {}

    // Read the "val" attribute; false, and the value untouched, when there is none.
    static bool GetAttrBooleanValue(const Attributes& attributes, bool& value);
    static bool GetAttrIntValue(const Attributes& attributes, int& value);
    static bool GetAttrStringValue(const Attributes& attributes, std::u16string& value);

    void StartOMathPara(std::u16string&, std::u16string&, Attributes&) {}
    void EndOMathPara(std::u16string&, std::u16string&) {}
    void StartOMath(std::u16string&, std::u16string&, Attributes&) {}
    void EndOMath(std::u16string&, std::u16string&) {}
    void StartF(std::u16string&, std::u16string&, Attributes&) {}
    void EndF(std::u16string&, std::u16string&) {}
    void StartBar(std::u16string&, std::u16string&, Attributes&) {}
    void EndBar(std::u16string&, std::u16string&) {}
    void StartPos(std::u16string&, std::u16string&, Attributes&) {}
    void StartType(std::u16string&, std::u16string&, Attributes&) {}
    void StartJc(std::u16string&, std::u16string&, Attributes&) {}
    void StartAln(std::u16string&, std::u16string&, Attributes&) {}
    void StartBrk(std::u16string&, std::u16string&, Attributes&) {}

#define QRO_DECLARE_START(name, Name) \
    void Start##Name(std::u16string&, std::u16string&, Attributes&) {}
#define QRO_DECLARE_BOTH(name, Name) \
    QRO_DECLARE_START(name, Name)    \
    void End##Name(std::u16string&, std::u16string&) {}
    QRO_MATH_PROPERTIES_ELEMENTS(QRO_DECLARE_BOTH)
    QRO_MATH_ELEMENTS(QRO_DECLARE_BOTH)
    QRO_MATH_EMPTY_ELEMENTS(QRO_DECLARE_START)
#undef QRO_DECLARE_START
#undef QRO_DECLARE_BOTH

private:
    OMathFilterContext& context_;
    qro_math::MathProperties& properties_;
    qro_text::ParagraphNode* targetParagraph_ = nullptr;
    bool mathParagraphOpen_ = false;
};

}  // namespace qro_math_filter
