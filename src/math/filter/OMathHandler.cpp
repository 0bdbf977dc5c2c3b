/*
 * Builds the nodes of equations in a paragraph from the starts and ends of XML elements.
 * StartElement pushes a level for each element in the table of structures and appends its node,
 * and it applies other elements as properties to the node on top. EndElement closes the level,
 * which is when the span of the node is known, and pops it. An element that may not have a node
 * where it stands still gets a level, with a null node, so that starts and ends stay paired.
 */
#include "math/filter/OMathHandler.h"

#include <algorithm>

#include "base/characters/NumberText.h"
#include "math/filter/OMathAttributes.h"
#include "math/filter/OMathProperty.h"
#include "math/filter/OMathStructures.h"
#include "math/model/MathFNode.h"
#include "math/model/MathMNode.h"
#include "math/model/MathNaryNode.h"
#include "math/model/MathProperties.h"
#include "math/model/MathRunContainerNode.h"
#include "math/model/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math_filter {

using namespace qro_math;
using qro_text::ParagraphNode;
using qro_xml::XMLAttributes;

namespace {

constexpr char16_t INTEGRAL = u'\u222B';
constexpr int LARGEST_ARGUMENT_SIZE = 2;
constexpr int MAX_COLUMNS = 255;

// The limits hold for the substitute of a missing value too. With limits of -2 and 2, a 5 becomes
// 2.
int ReadNumber(const XMLAttributes& attributes, int missing, int least, int most) {
    const std::u16string* value = FindValue(attributes);
    const int number = value ? qro_base::atoi_utf16(value->c_str()) : missing;
    return std::clamp(number, least, most);
}

// Whether nodes of the type are arguments of structures, or rows of them.
bool IsPart(int nodeType) {
    switch (nodeType) {
        case qro_text::NODE_RUN_MATH_NUM:
        case qro_text::NODE_RUN_MATH_DEN:
        case qro_text::NODE_RUN_MATH_E:
        case qro_text::NODE_RUN_MATH_SUB:
        case qro_text::NODE_RUN_MATH_SUP:
        case qro_text::NODE_RUN_MATH_DEG:
        case qro_text::NODE_RUN_MATH_LIM:
        case qro_text::NODE_RUN_MATH_FNAME:
        case qro_text::NODE_RUN_MATH_MR:
            return true;
        default:
            return false;
    }
}

// Whether the text of an argument is set smaller than that around its structure.
bool IsScript(int argumentType, const MathContainerNode* structure) {
    switch (argumentType) {
        case qro_text::NODE_RUN_MATH_SUB:
        case qro_text::NODE_RUN_MATH_SUP:
        case qro_text::NODE_RUN_MATH_DEG:
        case qro_text::NODE_RUN_MATH_LIM:
            return true;
        case qro_text::NODE_RUN_MATH_NUM:
        // The answer depends on the fraction's type at the moment when the numerator or
        // denominator starts, so the properties of the fraction must have been read by then.
        // Without a structure the cast gives null and the answer is no.
        case qro_text::NODE_RUN_MATH_DEN: {
            const auto* fraction = dynamic_cast<const MathFNode*>(structure);
            return fraction && (fraction->GetFractionType() == MathValue::FRACTION_BAR ||
                                fraction->GetFractionType() == MathValue::FRACTION_NO_BAR);
        }
        default:
            return false;
    }
}

// Whether a node is made for an element. `around` is the innermost open container, and the
// element's parent may have got no node itself.
bool IsPlaced(int nodeType, const MathContainerNode* around, bool parentIsMade) {
    const bool isWhole =
        nodeType == qro_text::NODE_RUN_MATH_OMATH_PARA || nodeType == qro_text::NODE_RUN_MATH_OMATH;
    // Outside of any container only an equation or a paragraph of equations can begin.
    if (!around)
        return isWhole;
    // Damaged files have arguments in arguments, at any depth.
    if (nodeType == qro_text::NODE_RUN_MATH_MR)
        return parentIsMade && around->GetNodeType() == qro_text::NODE_RUN_MATH_M;
    // An argument stands directly in a structure. When its structure got no node, it gets none
    // either, and its content falls to the container that is open around both.
    if (IsPart(nodeType))
        return parentIsMade && !around->isImportableRun() &&
               around->GetNodeType() != qro_text::NODE_RUN_MATH_OMATH_PARA;
    // Below a structure there are arguments, and in a matrix rows between the two.
    return around->GetDepth() + 3 < OMathHandler::MAX_OPEN_CONTAINERS;
}

void ReadArgumentProperty(std::u16string_view localName, const XMLAttributes& attributes,
                          MathRunContainerNode& argument) {
    if (localName == u"argSz") {
        argument.SetArgSize(
            ReadNumber(attributes, 0, -LARGEST_ARGUMENT_SIZE, LARGEST_ARGUMENT_SIZE));
    }
}

void ReadColumnProperty(std::u16string_view localName, const XMLAttributes& attributes,
                        MathMNode& matrix) {
    // m:mcs starts the list afresh, m:mc adds a record, and the elements behind it fill the record
    // added last. Without a record they are ignored.
    if (localName == u"mcs") {
        matrix.ClearMcPrs();
    } else if (localName == u"mc") {
        matrix.AddMcPr({});
    } else if (MathMNode::MatrixColumnProp* columns = matrix.GetLastMcPr()) {
        if (localName == u"count") {
            columns->count = ReadNumber(attributes, 1, 1, MAX_COLUMNS);
        } else if (localName == u"mcJc") {
            const std::u16string* value = FindValue(attributes);
            columns->justification =
                value ? value_names::GetCode(value_names::COLUMN_JUSTIFICATION, *value) : 0;
        }
    }
}

}  // namespace

void OMathHandler::StartElement(std::u16string_view localName, const XMLAttributes& attributes,
                                ParagraphNode* paragraph) {
    // EndElement asks the same table, so every push here has its pop there. Leaving out the level
    // of an element without a node would make its end close the wrong container.
    if (const OMathStructure* structure = FindStructure(localName)) {
        levels_.push_back(MakeLevel(*structure, paragraph));
        return;
    }
    // This is the node of the current element, not the innermost one around it, which would
    // otherwise receive the properties of an element that got no node.
    MathContainerNode* node = levels_.empty() ? nullptr : levels_.back().node;
    if (!node)
        return;
    for (const OMathProperty& property : GetProperties(node->GetNodeType())) {
        if (IsNamed(property.element, localName))
            return ReadProperty(property, attributes, *node);
    }
    if (node->isImportableRun())
        ReadArgumentProperty(localName, attributes, static_cast<MathRunContainerNode&>(*node));
    else if (node->GetNodeType() == qro_text::NODE_RUN_MATH_M)
        ReadColumnProperty(localName, attributes, static_cast<MathMNode&>(*node));
}

void OMathHandler::EndElement(std::u16string_view localName) {
    // Ends of property elements arrive here as well and must not pop a level.
    if (levels_.empty() || !FindStructure(localName))
        return;
    Close(levels_.back());
    levels_.pop_back();
}

// The ends of the elements are still to come.
void OMathHandler::CloseParagraph(const ParagraphNode& paragraph, int start) {
    // From the inside out, because closing an empty argument appends a character that the spans of
    // the containers around it have to count. The paragraph is compared first: a level that
    // matches it has an innermost container to ask.
    for (auto level = levels_.rbegin(); level != levels_.rend(); ++level) {
        if (level->paragraph != &paragraph || level->innermost->GetStart() < start)
            continue;
        // The level is emptied and not removed, as its end will still pop it. Closing it again
        // then does nothing, because its node is null.
        Close(*level);
        *level = {};
    }
}

bool OMathHandler::IsInEquation(const ParagraphNode* paragraph) const {
    return paragraph && !levels_.empty() && levels_.back().paragraph == paragraph;
}

void OMathHandler::SetFormatIndexOfLastMathNode(int runFormatIndex) {
    MathContainerNode* node = levels_.empty() ? nullptr : levels_.back().node;
    if (node && !node->isImportableRun())
        node->SetFormatIndex(runFormatIndex);
}

OMathHandler::Level OMathHandler::MakeLevel(const OMathStructure& structure,
                                            ParagraphNode* paragraph) const {
    // The copy carries the paragraph, the innermost container and the run depth inwards. In
    // another paragraph the level starts from nothing, so an equation there does not count as
    // nested. The copied node is that of the parent and is cleared once its presence is noted.
    Level level = IsInEquation(paragraph) ? levels_.back() : Level();
    const bool parentIsMade = level.node;
    const MathContainerNode* around = level.innermost;
    level.node = nullptr;
    if (!paragraph || !IsPlaced(structure.nodeType, around, parentIsMade))
        return level;

    level.node = structure.create();
    level.innermost = level.node;
    level.paragraph = paragraph;
    level.node->SetDepth(around ? around->GetDepth() + 1 : 0);
    // Counts how many times the text has been made smaller: a superscript inside a superscript is
    // two steps above the text around both.
    if (IsScript(structure.nodeType, around))
        ++level.runDepth;
    NodeUtils::AppendMathContainerNode(*paragraph, level.node);
    return level;
}

void OMathHandler::Close(const Level& level) {
    if (!level.node)
        return;
    MathContainerNode& node = *level.node;
    // The container's own position does not count: a node that starts at 10 in a paragraph of size
    // 15 spans 4, the positions 11 to 14.
    node.SetSpan(static_cast<int>(level.paragraph->GetSize()) - node.GetStart() - 1);
    if (!node.isImportableRun())
        return;
    auto& argument = static_cast<MathRunContainerNode&>(node);
    argument.SetRunDepth(level.runDepth);
    if (argument.GetSpan() > 0)
        return;
    // An argument without content gets a placeholder character. The span was worked out before
    // this was appended and is therefore set to 1 by hand, and the flag lets the exporter leave
    // the character out.
    NodeUtils::AppendMathTextNode(*level.paragraph, {&MathRunContainerNode::EMPTY_CHARACTER, 1},
                                  nullptr, -1, -1);
    argument.SetSpan(1);
    argument.SetIsEmpty(true);
}

void OMathHandler::ReadProperty(const OMathProperty& property, const XMLAttributes& attributes,
                                MathContainerNode& node) const {
    const std::u16string* value = FindValue(attributes);
    int code = property.bare;
    // Integrals have a setting of their own, apart from the other operators, so the operator's
    // character must have been read before this property. The cast requires that only properties
    // of n-ary nodes use this marker.
    if (property.bare == OMathProperty::DOCUMENT_DEFAULT) {
        code = static_cast<const MathNaryNode&>(node).GetCharacter() == INTEGRAL
                   ? properties_.integralLimitLocation
                   : properties_.naryLimitLocation;
    }
    switch (property.kind) {
        case OMathProperty::FLAG:
            // ReadFlag has its own answer for a missing value, so `bare` plays no part for flags.
            code = ReadFlag(attributes);
            break;
        case OMathProperty::WORD:
            if (value)
                code = value_names::GetCode(property.names, *value);
            break;
        case OMathProperty::NUMBER:
            code = ReadNumber(attributes, property.bare, 0, property.most);
            break;
        case OMathProperty::CHARACTER:
            if (value)
                code = static_cast<int>(ReadCharacter(*value));
            break;
        case OMathProperty::LINE_BREAK:
            code = ReadLineBreak(attributes);
            break;
    }
    property.set(node, code);
}

}  // namespace qro_math_filter
