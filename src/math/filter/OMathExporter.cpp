/*
 * Writes an equation of a paragraph as nested XML elements. Write finds how far the equation
 * reaches, and WriteContainer then writes an element with its properties and content, calling
 * itself for the containers inside and WriteRuns for the text between them. Run formats, run
 * content and marks are left to the OMathContentExporter that the caller passes in. An XMLElement
 * object closes its element when it goes out of scope, so the nesting in the output follows the
 * scopes, and its order follows the order of the calls.
 */
#include "math/filter/OMathExporter.h"

#include <algorithm>
#include <memory>

#include "base/xml/XMLWriter.h"
#include "math/filter/OMathAttributes.h"
#include "math/filter/OMathContentExporter.h"
#include "math/filter/OMathProperty.h"
#include "math/filter/OMathRunProperties.h"
#include "math/filter/OMathStructures.h"
#include "math/model/MathMNode.h"
#include "math/model/MathRunContainerNode.h"
#include "math/model/MathTextNode.h"
#include "text/nodes/NodeEnd.h"
#include "text/nodes/ParagraphNode.h"

namespace qro_math_filter {

using namespace qro_math;
using qro_text::Node;
using qro_xml::XMLElement;
using qro_xml::XMLWriter;

namespace {

// Its dotted square is for the eye only.
bool IsEmptyArgument(const MathContainerNode& node) {
    // The span counts the positions behind the container's own, and an empty argument has at most
    // its one placeholder there. The flag alone is not enough: an argument that holds more has to
    // be written even if the flag is still set.
    return node.isImportableRun() && node.GetSpan() <= 1 &&
           static_cast<const MathRunContainerNode&>(node).GetIsEmpty();
}

void WriteProperty(const OMathProperty& property, int value, XMLWriter& xml) {
    switch (property.kind) {
        case OMathProperty::FLAG:
        case OMathProperty::NUMBER:
            // A flag that is off goes out as 0, which ReadFlag takes as off.
            xml.Empty(property.element, "m:val", value);
            break;
        case OMathProperty::WORD:
            xml.Empty(property.element, "m:val", value_names::GetWord(property.names, value));
            break;
        case OMathProperty::CHARACTER:
            xml.Empty(property.element, "m:val", WriteCharacter(static_cast<char32_t>(value)));
            break;
        case OMathProperty::LINE_BREAK:
            WriteLineBreak(value, xml);
            break;
    }
}

// An argument that is missing, with those that it must have itself.
void WriteEmpty(int nodeType, XMLWriter& xml) {
    // The type must be in the table, as the result is used unchecked. No type may be its own
    // argument there, directly or through others, or the recursion would not end.
    const OMathStructure& structure = *FindStructure(nodeType);
    const XMLElement element(xml, structure.element);
    for (const int argument : structure.arguments) {
        if (argument != 0)
            WriteEmpty(argument, xml);
    }
}

void WriteColumns(const MathMNode& matrix, XMLWriter& xml) {
    if (matrix.GetMcPrs().empty())
        return;
    const XMLElement list(xml, "m:mcs");
    for (const MathMNode::MatrixColumnProp& columns : matrix.GetMcPrs()) {
        const XMLElement record(xml, "m:mc");
        const XMLElement properties(xml, "m:mcPr");
        xml.Empty("m:count", "m:val", columns.count);
        xml.Empty("m:mcJc", "m:val",
                  value_names::GetWord(value_names::COLUMN_JUSTIFICATION, columns.justification));
    }
}

}  // namespace

int OMathExporter::Write(const qro_text::ParagraphNode& paragraph, int childIndex,
                         OMathContentExporter& content) {
    auto& container = static_cast<MathContainerNode&>(*paragraph.GetChildNode(childIndex));
    Item whole = MathContent::GetItem(paragraph, container);
    // A run that reaches beyond the equation has nowhere else to go.
    const int lastIndex = paragraph.SearchChildIndex(whole.end - 1);
    // If the equation ends at 20 but the run that holds position 19 goes on to 25, the end becomes
    // 25, and the run is written and counted as a whole.
    whole.end = qro_text::GetEnd(*paragraph.GetChildNode(lastIndex));
    WriteContainer({paragraph, content}, whole);
    // The last child is included: children 4 to 9 make 6.
    return lastIndex + 1 - childIndex;
}

void OMathExporter::WriteContainer(const Source& source, const Item& item) {
    MathContainerNode& node = *item.container;
    const XMLElement element(xml_, FindStructure(node.GetNodeType())->element);
    // The element is already open, so an empty argument still leaves its empty element behind, but
    // without the placeholder character.
    if (IsEmptyArgument(node))
        return;
    WriteProperties(source, node);
    std::vector<Item> content = MathContent::GetItems(source.paragraph, item);
    auto next = content.begin();
    // No other containers may hold marks.
    const bool holdsMarks = node.isImportableRun();
    // Writes the items from `next` up to `end` and moves `next` along, so that none is written
    // twice. Marks before a container must be out before its element opens; for text, WriteRuns
    // sees to them itself.
    const auto writeUpTo = [&](std::vector<Item>::iterator end) {
        for (; next != end; ++next) {
            if (next->container && holdsMarks)
                source.content.ExportMarks(next->start);
            if (next->container)
                WriteContainer(source, *next);
            else
                WriteRuns(source, *next, holdsMarks);
        }
    };
    // Arguments have fixed places. Some programs put them elsewhere or leave them out, and others
    // then refuse the file.
    for (const int argument : FindStructure(node.GetNodeType())->arguments) {
        // Brings the children of the wanted type to the front of what is left and keeps the order
        // within both groups. If den stands before num and the table asks for num first, num moves
        // ahead and is written in this turn, and den waits for its own.
        const auto end = std::stable_partition(next, content.end(), [&](const Item& child) {
            return child.container && child.container->GetNodeType() == argument;
        });
        // `next` has not moved since the partition, so equality means that no child of this type
        // was found. An entry of 0 is an unused place in the table and asks for nothing.
        if (argument != 0 && next == end)
            WriteEmpty(argument, xml_);
        writeUpTo(end);
    }
    // Whatever no argument type has claimed follows in its old order instead of being lost.
    writeUpTo(content.end());
    if (holdsMarks)
        source.content.ExportEndMarks(item.start, item.end);
}

// A property is written when it differs from that of a new node.
void OMathExporter::WriteProperties(const Source& source, MathContainerNode& node) {
    if (node.isImportableRun()) {
        const int size = static_cast<MathRunContainerNode&>(node).GetArgSize();
        if (size != 0) {
            const XMLElement properties(xml_, "m:argPr");
            xml_.Empty("m:argSz", "m:val", size);
        }
        return;
    }
    const std::string_view name = FindStructure(node.GetNodeType())->properties;
    if (name.empty())
        return;

    const XMLElement properties(xml_, name);
    // A new node of the same type supplies the defaults, so there is no second list of them to
    // keep in step. A property that falls back on the document's settings is written regardless,
    // as being equal to a new node says nothing about those settings.
    const std::unique_ptr<MathContainerNode> plain(node.Create());
    for (const OMathProperty& property : GetProperties(node.GetNodeType())) {
        const int value = property.get(node);
        if (value != property.get(*plain) || property.bare == OMathProperty::DOCUMENT_DEFAULT)
            WriteProperty(property, value, xml_);
    }
    // The schema wants the columns behind the simple properties and before m:ctrlPr.
    if (node.GetNodeType() == qro_text::NODE_RUN_MATH_M)
        WriteColumns(static_cast<MathMNode&>(node), xml_);
    // The paragraph around equations has no signs of its own.
    if (node.GetFormatIndex() >= 0 && node.GetNodeType() != qro_text::NODE_RUN_MATH_OMATH_PARA) {
        const XMLElement signs(xml_, "m:ctrlPr");
        source.content.ExportRunFormat(node.GetFormatIndex());
    }
}

// One run of text may be written in pieces, the last of them behind the structure that it began in.
void OMathExporter::WriteRuns(const Source& source, const Item& stretch, bool withMarks) {
    for (int position = stretch.start; position < stretch.end;) {
        Node& node = *source.paragraph.GetChildNode(source.paragraph.SearchChildIndex(position));
        // A piece ends at the nearest of the node's end, the stretch's end and the next mark. A
        // stretch from 10 to 20, over a node that ends at 16 and with a mark at 13, becomes 10 to
        // 13, 13 to 16 and 16 to 20. The answer of ExportMarks must lie behind `position`, or the
        // loop would not move on.
        int end = std::min(qro_text::GetEnd(node), stretch.end);
        if (withMarks)
            end = std::min(end, source.content.ExportMarks(position));
        // Not between the halves of a character.
        if (end < stretch.end && (source.paragraph.GetText().At(end) & 0xFC00) == 0xDC00)
            ++end;
        const XMLElement run(xml_, "m:r");
        const auto* text = dynamic_cast<const MathTextNode*>(&node);
        // An index below 0 means that the text has no math format. The math properties have to
        // come before the common run format, and both before the content.
        if (text && text->GetMathRunFormatIndex() >= 0)
            WriteRunProperties(*runFormats_.Get(text->GetMathRunFormatIndex()), xml_);
        source.content.ExportRunFormat(node.GetFormatIndex());
        source.content.ExportRunContent(node, position, end);
        position = end;
    }
}

}  // namespace qro_math_filter
