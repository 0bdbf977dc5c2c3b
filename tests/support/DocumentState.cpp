/*
 * Writes the stored state of a document as text and checks that its node trees and tables are well
 * formed. DescribeDocument prints ids, format indexes and positions of stories, annotations, lists
 * and shapes, so that two states can be compared exactly, and FindDifference reports where two
 * such texts part. FindBrokenNode and FindTableFault look for broken rules instead; they answer
 * with the first fault they meet, or with an empty string if there is none. The description is
 * taken under the session's layout lock, whereas the checks take no lock themselves.
 */
#include "support/DocumentState.h"

#include <algorithm>
#include <mutex>
#include <sstream>
#include <vector>

#include "base/characters/Utf8.h"
#include "drawing/model/GroupShape.h"
#include "math/filter/OMathStructures.h"
#include "math/model/MathContainerNode.h"
#include "support/StoryNodes.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/story/GridPlaces.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/RowNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/styles/NumberingManager.h"

using namespace qro_write;
using qro_text::CompositeNode;
using qro_text::Node;

namespace test_support {

namespace {

// The text is fetched once for the whole paragraph and cut up by the start and size of the runs,
// which count from the paragraph's start.
void DescribeParagraph(const qro_text::ParagraphNode& paragraph, std::ostream& out) {
    std::u16string text;
    // The largest value means no limit, so the text is fetched to its end.
    uint64_t remaining = UINT64_MAX;
    paragraph.FillContents(text, 0, remaining);
    const Node* previous = nullptr;
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const Node& run = *paragraph.GetChildNode(index);
        // A new mark with type and format index appears where a run can't join the one before it.
        // Text that is merely split into several joinable runs therefore reads the same as text in
        // one run.
        if (!previous || !previous->CanJoin(&run))
            out << " <" << run.GetNodeType() << ":" << run.GetFormatIndex() << ">";
        std::u16string part = text.substr(static_cast<size_t>(run.GetStart()), run.GetSize());
        // Control characters, such as tabs and paragraph marks, become "~", so that a paragraph
        // keeps to one line: an "a", a tab and a "b" read "a~b".
        for (char16_t& unit : part)
            unit = unit < u' ' ? u'~' : unit;
        out << qro_base::ToUtf8(part);
        previous = &run;
    }
}

// Adds what sections and tables store in the node itself, which the format index wouldn't reveal.
// Properties, position and grid may each be null and are then left out.
void DescribeOwnProperties(const CompositeNode& node, std::ostream& out) {
    if (node.GetNodeType() == qro_text::NODE_SECTION) {
        const auto* properties = static_cast<const SectionNode&>(node).GetSectionProperties();
        if (properties)
            out << " page " << properties->GetPageWidth() << " type "
                << properties->GetSectionType() << " columns " << properties->GetCols().GetCount()
                << " rtl " << properties->GetRightToLeft() << " header "
                << properties->GetDefaultHeader();
    } else if (node.GetNodeType() == qro_text::NODE_TABLE) {
        const auto& table = static_cast<const TableNode&>(node);
        if (table.GetTablePosition())
            out << " at " << table.GetTablePosition()->GetX();
        if (table.GetTableGrid()) {
            for (float width : table.GetTableGrid()->GetWidths())
                out << " " << width;
        }
    }
}

// One line a node, indented by one space a level: type number, format index, then the content or
// own properties.
void DescribeNode(const Node& node, int depth, std::ostream& out) {
    out << std::string(static_cast<size_t>(depth), ' ') << node.GetNodeType() << " format "
        << node.GetFormatIndex();
    if (node.GetNodeType() == qro_text::NODE_PARAGRAPH)
        DescribeParagraph(static_cast<const qro_text::ParagraphNode&>(node), out);
    // The leaf test guards the cast, which is unchecked.
    const auto* parent = node.IsLeaf() ? nullptr : static_cast<const CompositeNode*>(&node);
    if (parent)
        DescribeOwnProperties(*parent, out);
    out << "\n";
    // The runs of a paragraph are already on its line, so the walk stops there.
    if (!parent || node.GetNodeType() == qro_text::NODE_PARAGRAPH)
        return;
    for (int index = 0; index < parent->GetChildCount(); ++index)
        DescribeNode(*parent->GetChildNode(index), depth + 1, out);
}

// Ends the line itself; callers put their label in front and add no newline.
void DescribeRange(const qro_text::NodeRange& range, std::ostream& out) {
    out << " " << range.GetStart() << " to " << range.GetEnd() << "\n";
}

// Prints the number each list paragraph gets, going through list instances, then levels, then
// paragraphs. The session must have a numbering context for the story, as it is used without a
// check.
void DescribeLists(qro_write_ctrl::WriteDocumentSession& session, const Story& story,
                   std::ostream& out) {
    const NumberingManager& numbering = session.GetDocument()->GetNumberingManager();
    const qro_write_ctrl::NumberingContext& context = *session.GetNumberingContext(story.GetId());
    for (int list = 0; list < numbering.GetNumberingInstances().GetSize(); ++list) {
        const NumberingIns& instance = *numbering.GetNumberingInstances().Get(list);
        for (int level = 0; level < NumberingDef::LEVEL_COUNT; ++level) {
            // Paragraphs are kept by definition and level, not by instance. Two instances of one
            // definition therefore visit the same paragraphs, and GetOrder is asked for each
            // instance in turn.
            const auto& items = context.GetNumberingOrderInfo(instance.GetDefinitionIndex(), level);
            for (int index = 0; index < items.GetParagraphNodeCount(); ++index) {
                const int position = NodeUtils::GetAbsStart(*items.GetParagraphNodeByIndex(index));
                out << "list " << list << " level " << level << " at " << position << ": "
                    << context.GetOrder(instance, position, level) << "\n";
            }
        }
    }
}

void DescribeShape(const qro_drawing::Shape& shape, std::ostream& out) {
    const qro_drawing::ShapeBounds& bounds = shape.GetBounds();
    // A shape without a parent shows -1 as its holder.
    out << "drawn shape " << shape.GetShapeId() << " in "
        << (shape.GetParent() ? shape.GetParent()->GetShapeId() : -1) << " at " << bounds.x << " "
        << bounds.y << " size " << bounds.width << " " << bounds.height << " turned "
        << shape.GetRotation() << " locked " << shape.GetLockAspectRatio() << " formats";
    // The indexes have no labels and are told apart by their place in this list, so the order
    // matters when reading a difference. A kind of format that isn't listed here goes unnoticed
    // when it changes.
    for (const int format :
         {shape.GetFillFormatIndex(), shape.GetLineFormatIndex(), shape.GetImageFormatIndex(),
          shape.GetTextFormatIndex(), shape.GetGeoTextFormatIndex(), shape.GetSoftEdgeFormatIndex(),
          shape.GetGlowFormatIndex(), shape.GetInnerShadowFormatIndex(),
          shape.GetOuterShadowFormatIndex(), shape.GetReflectionFormatIndex(),
          shape.GetSp3dFormatIndex(), shape.GetScene3dFormatIndex()})
        out << " " << format;
    out << "\n";
}

void DescribeStory(qro_write_ctrl::WriteDocumentSession& session, const Story& story,
                   std::ostream& out) {
    out << "story " << story.GetId() << "\n";
    // The nodes come first, then fields, bookmarks, shape anchors and lists. This order is fixed,
    // since FindDifference compares line by line.
    DescribeNode(*story.GetRootNode(), 1, out);
    for (const Field* field : story.GetFieldManager().GetAllFields())
        out << "field " << field->GetBeginPos() << " " << field->GetSeparatorPos() << " "
            << field->GetEndPos() << "\n";
    if (story.GetBookmarkManager()) {
        for (const Bookmark* bookmark : story.GetBookmarkManager()->GetBookmarks()) {
            out << "bookmark " << qro_base::ToUtf8(bookmark->GetName());
            DescribeRange(bookmark->GetRange(), out);
        }
    }
    for (const ShapeNode* node : story.GetShapeNodeList()) {
        const ShapePosition& position = node->GetShapePosition();
        // The "height" printed here is the place in the z-order; the size of a shape stands in its
        // "drawn shape" line.
        out << "shape " << node->GetShapeId() << " at " << NodeUtils::GetAbsStart(*node) << " wrap "
            << position.GetWrapType() << " offset " << position.GetXOffset() << " "
            << position.GetYOffset() << " height " << position.GetZOrder() << "\n";
    }
    DescribeLists(session, story, out);
}

// What the last child of a node must be; -1 for any.
int GetLastType(const CompositeNode& node, bool isLastSection) {
    // The last section has to end with a paragraph. The other sections get -1 here, and
    // FindBrokenNode checks them for their section break instead.
    switch (node.GetNodeType()) {
        case qro_text::NODE_ROW:
            return qro_text::NODE_ROW_BREAK;
        case qro_text::NODE_CELL:
            return qro_text::NODE_PARAGRAPH;
        case qro_text::NODE_SECTION:
            return isLastSection ? qro_text::NODE_PARAGRAPH : -1;
        default:
            return -1;
    }
}

// What holds a row or a cell; -1 for nodes that stand in several others.
int GetHolderType(const qro_text::Node& node) {
    const int type = node.GetNodeType();
    return type == qro_text::NODE_ROW    ? qro_text::NODE_TABLE
           : type == qro_text::NODE_CELL ? qro_text::NODE_ROW
                                         : -1;
}

// Arguments stand in structures that have such ones, and nothing reaches beyond what it is in.
std::string FindBrokenEquation(const qro_text::ParagraphNode& paragraph) {
    using qro_math_filter::FindStructure;
    // A container that has begun and not yet ended; the end is the first position behind it.
    struct Part {
        const qro_math::MathContainerNode* node;
        int end;
    };
    // A stack with the innermost container last. Each end was checked against the one below it, so
    // ends never grow towards the top, and looking at the last entry is enough.
    std::vector<Part> open;
    // The paragraph mark takes the last position and can't belong to an equation: with a size of
    // 12, containers may end at 11 at the latest.
    const int textEnd = static_cast<int>(paragraph.GetSize()) - 1;
    for (int index = 0; index < paragraph.GetChildCount(); ++index) {
        const auto* node =
            dynamic_cast<const qro_math::MathContainerNode*>(paragraph.GetChildNode(index));
        if (!node)
            continue;
        // Closes what ended before this node. A container that ends at 8 still holds a node at 7
        // but not one at 8.
        while (!open.empty() && open.back().end <= node->GetStart())
            open.pop_back();
        // A container takes one position for itself and its span for the content: at 2 with span 5
        // it ends at 8.
        const int end = node->GetStart() + 1 + node->GetSpan();
        const std::string name =
            " has a part of an equation at " + std::to_string(node->GetStart());
        // The limit is the innermost open container, or the text if none is open. Within one that
        // ends at 8, a node at 5 with span 3 would end at 9 and is reported.
        if (node->GetSpan() < 0 || end > (open.empty() ? textEnd : open.back().end))
            return name + " that ends at " + std::to_string(end);
        const int type = node->GetNodeType();
        const bool isWhole =
            type == qro_text::NODE_RUN_MATH_OMATH_PARA || type == qro_text::NODE_RUN_MATH_OMATH;
        // Arguments are importable runs other than whole equations, and also matrix rows, which
        // are named separately here.
        const bool isArgument =
            (node->isImportableRun() && !isWhole) || type == qro_text::NODE_RUN_MATH_MR;
        // With nothing open, only a whole equation may begin. Inside a container, an argument must
        // be among those listed for the type of the innermost one; other nodes may stand in any.
        if (open.empty()
                ? !isWhole
                : isArgument &&
                      std::ranges::count(FindStructure(open.back().node->GetNodeType())->arguments,
                                         type) == 0)
            return name + " in a wrong place";
        // Containers without content are pushed as well. With span 0 at position 4 the end is 5,
        // so the next node closes it.
        open.push_back({node, end});
    }
    return "";
}

// Checks the node's own rules before those of its children, so the outermost fault on the way down
// is reported. The flag matters for sections alone; other nodes ignore it.
std::string FindBrokenNode(const CompositeNode& node, bool isLastSection) {
    const std::string name = "type " + std::to_string(node.GetNodeType()) + " at " +
                             std::to_string(NodeUtils::GetAbsStart(node));
    const int count = node.GetChildCount();
    if (count == 0)
        return name + " is empty";
    const Node& last = *node.GetChildNode(count - 1);
    const int lastType = GetLastType(node, isLastSection);
    if (lastType >= 0 && last.GetNodeType() != lastType)
        return name + " ends with type " + std::to_string(last.GetNodeType());
    // The last child is known to be the row break by now, so a single child means there is nothing
    // but the break.
    if (node.GetNodeType() == qro_text::NODE_ROW && count == 1)
        return name + " has no cell";
    // The last section must have no section break and the others must have one. Both faults show
    // as equal values: complete and last, or incomplete and not last.
    if (node.GetNodeType() == qro_text::NODE_SECTION &&
        NodeUtils::IsSectionComplete(node) == isLastSection)
        return name + (isLastSection ? " ends with a section break" : " has no section break");
    if (node.GetNodeType() != qro_text::NODE_PARAGRAPH) {
        for (int index = 0; index < count; ++index) {
            const Node& child = *node.GetChildNode(index);
            // Tests that rows stand in tables and cells in rows, before going down into the child.
            const int holder = GetHolderType(child);
            if (holder >= 0 && node.GetNodeType() != holder)
                return name + " has a child of type " + std::to_string(child.GetNodeType());
            // Leaves have no children to check and would count as empty, so they are passed over.
            // The last child is told that it is last, which is how the final section is
            // recognised.
            const std::string fault =
                child.IsLeaf()
                    ? ""
                    : FindBrokenNode(static_cast<const CompositeNode&>(child), &child == &last);
            if (!fault.empty())
                return fault;
        }
        return "";
    }
    // Exactly the last child must be a paragraph or section break: with four children, index 3
    // closes and 0 to 2 don't.
    for (int index = 0; index < count; ++index) {
        const int type = node.GetChildNode(index)->GetNodeType();
        const bool closes =
            type == qro_text::NODE_PARAGRAPH_BREAK || type == qro_text::NODE_SECTION_BREAK;
        if (closes != (index == count - 1))
            return name + (closes ? " goes on behind its mark" : " has no mark");
    }
    // This has to follow the check of the mark, since FindBrokenEquation takes the last position
    // of the paragraph for it.
    const std::string fault = FindBrokenEquation(static_cast<const qro_text::ParagraphNode&>(node));
    return fault.empty() ? "" : name + fault;
}

}  // namespace

std::string FindBrokenNode(const Story& story) {
    // The rules of the tree are looked at once FindInconsistency has found nothing; otherwise its
    // answer is returned unchanged.
    const std::string fault = FindInconsistency(*story.GetRootNode());
    return fault.empty() ? FindBrokenNode(*story.GetRootNode(), false) : fault;
}

// Compares each row with the grid and with the row directly above. The children are cast to rows
// unchecked, so the table must hold nothing else.
std::string FindTableFault(const Document& document, const qro_write::TableNode& table) {
    using qro_write::CellFormat;
    using qro_write_ctrl::GridPlace;
    const auto& formats = document.GetFormatManager();
    // Without a grid the table counts as having no columns, so a row that covers any doesn't fit.
    const int columnCount = table.GetTableGrid() ? table.GetTableGrid()->GetWidthCount() : 0;
    // Empty for the first row, so a cell that continues a merge there is reported as loose.
    std::vector<GridPlace> above;
    for (int index = 0; index < table.GetChildCount(); ++index) {
        const auto& row = static_cast<const qro_write::RowNode&>(*table.GetChildNode(index));
        const std::string name = "row " + std::to_string(index);
        if (qro_write_ctrl::CountGridColumns(formats, row) != columnCount)
            return name + " doesn't fit";
        std::vector<GridPlace> places = qro_write_ctrl::FindGridPlaces(formats, row, false);
        for (const GridPlace& place : places) {
            const bool isMerged =
                std::any_of(above.begin(), above.end(), [&place](const GridPlace& other) {
                    // The cell above must cover the same columns and be part of a merge, either
                    // its start or a continuation, which lets merges run over many rows. A
                    // continuing cell from 1 to 3 below one from 1 to 2 is loose.
                    return other.start == place.start && other.end == place.end &&
                           other.vMerge != CellFormat::MERGE_NONE;
                });
            if (place.vMerge == CellFormat::MERGE_CONTINUE && !isMerged)
                return name + " has a loose cell";
        }
        // Replaced after the whole row is checked. A row without a merged cell at that place thus
        // ends the merge for the rows below.
        above = std::move(places);
    }
    return "";
}

std::string DescribeDocument(qro_write_ctrl::WriteDocumentSession& session) {
    // The background copies headers for the pages that it lays out.
    const std::lock_guard lock(session.GetLayoutTreeMutex());
    std::ostringstream out;
    const Document& document = *session.GetDocument();
    for (const auto& [id, story] : document.GetStories()) {
        if (!story->GetCopiedInstance())
            DescribeStory(session, *story, out);
    }
    // Footnotes come before endnotes. Their text isn't repeated here, just id and position.
    for (const auto* notes :
         {&document.GetNoteManager().GetFootNotes(), &document.GetNoteManager().GetEndNotes()}) {
        for (const Note* note : *notes)
            out << "note " << note->GetId() << " at " << note->GetPos() << "\n";
    }
    for (const Comment* comment : document.GetCommentManager().GetComments()) {
        out << "comment " << comment->GetId() << " at " << comment->GetPos();
        DescribeRange(comment->GetRange(), out);
    }
    // Drawn shapes are taken from the body's container; anchors were already listed with their
    // stories.
    const auto* drawing =
        document.GetDrawingGroupContainer().GetDrawingContainer(DrawingGroupContainer::BODY);
    for (const auto& [id, shape] : drawing->GetShapeMap())
        DescribeShape(*shape, out);
    return out.str();
}

// Compares by line number without lining the texts up again, so one inserted line can make those
// after it differ as well. Equal texts give an empty string.
std::string FindDifference(const std::string& expected, const std::string& actual) {
    std::istringstream left(expected);
    std::istringstream right(actual);
    std::string difference;
    std::string wanted;
    std::string found;
    // Counts differences and lines separately: the report stops after six differing lines, while
    // the number printed is the line's place in the text, starting at 1.
    for (int count = 0, line = 1; count < 6; ++line) {
        const bool hasWanted = static_cast<bool>(std::getline(left, wanted));
        const bool hasFound = static_cast<bool>(std::getline(right, found));
        if (!hasWanted && !hasFound)
            break;
        if (hasWanted && hasFound && wanted == found)
            continue;
        difference += std::to_string(line) + " expected: " + (hasWanted ? wanted : "(end)") +
                      "\n   actual: " + (hasFound ? found : "(end)") + "\n";
        ++count;
    }
    return difference;
}

}  // namespace test_support
