/*
 * Walks a layout tree and reads the characters behind each text layout from the model. A paragraph
 * sets the reader to its start, and the text layouts in it then move that reader by position. When
 * a character is an inline shape with a layout in the view, that layout is scanned by the same
 * scanner, so the walk goes on into text boxes and the shapes in them. A stack of format contexts
 * keeps the reader of the outer text in place meanwhile.
 */
#include "write/ctrl/layout/floating/WriteLayoutScanner.h"

#include <utility>

#include "text/nodes/CompositeNode.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/lines/WriteTextLayout.h"
#include "write/ctrl/layout/query/M2VParam.h"
#include "write/ctrl/layout/table/RowLayout.h"
#include "write/ctrl/layout/table/RowsLayoutRef.h"
#include "write/ctrl/layout/table/TableLayout.h"
#include "write/ctrl/readers/IParagraphReaderFactory.h"
#include "write/ctrl/readers/IWriteParagraphReader.h"
#include "write/model/Story.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_ctrl::LayoutType;
using qro_text::NodeUtils;

struct WriteLayoutScanner::FormatContext {
    explicit FormatContext(qro_write::Document& document)
        : resolver(document),
          reader(qro_text_ctrl::IParagraphReaderFactory::singleInstance->Create(resolver, true)) {}

    // Has to stay above the reader: members are built in this order, and the reader is created
    // from the resolver.
    qro_write_filter::WriteFormatResolveHandler resolver;
    std::unique_ptr<IWriteParagraphReader> reader;
};

WriteLayoutScanner::WriteLayoutScanner(PagedSession& session)
    : session_(session), document_(*session.GetDocument()) {
    // The context of the outermost text. It is never popped by a text box, so back() is valid
    // throughout the scan.
    PushFormatContext();
}

// Defined here because the unique pointers need the complete FormatContext to delete it.
WriteLayoutScanner::~WriteLayoutScanner() = default;

void WriteLayoutScanner::PushFormatContext() {
    formatContexts_.push_back(std::make_unique<FormatContext>(document_));
}

void WriteLayoutScanner::PopFormatContext() {
    formatContexts_.pop_back();
}

void WriteLayoutScanner::ScanStarted(qro_ctrl::AbstractLayout& layout) {
    if (!GetTopLayout())
        root_ = &layout;
    LayoutScanner::ScanStarted(layout);
    switch (layout.GetType()) {
        case LayoutType::AUTO_SHAPE:
        case LayoutType::GROUP_SHAPE:
            // Finding the place reads the whole line, and there may be very many shapes in it. Only
            // what stands in the shape needs it.
            if (static_cast<const qro_ctrl::CompositeLayout&>(layout).GetChildCount() > 0)
                PlaceInlineShape();
            break;
        case LayoutType::SHAPE_TEXT_BOX:
            PushFormatContext();
            break;
        case LayoutType::TEXT:
            ScanTextLayout(static_cast<const WriteTextLayout&>(layout));
            break;
        case LayoutType::PARAGRAPH:
            InitParagraphReader(static_cast<qro_text::ParagraphNode&>(*layout.GetNode()));
            break;
        case LayoutType::ROWS_REF: {
            // The rows are placed in the whole table.
            const auto& rows = static_cast<const RowsLayoutRef&>(layout);
            // Example: the reference stands at 500 and its first row at 200 in the table. The
            // origin becomes 300, and the row lands on 500 again.
            if (const RowLayout* first = rows.GetTableLayout().GetRow(rows.GetFirstRow()))
                SetLayoutY(GetLayoutY() - first->GetY());
            break;
        }
        default:
            break;
    }
}

void WriteLayoutScanner::ScanEnded(qro_ctrl::AbstractLayout& layout) {
    LayoutScanner::ScanEnded(layout);
    if (layout.GetType() == LayoutType::SHAPE_TEXT_BOX)
        PopFormatContext();
}

void WriteLayoutScanner::InitParagraphReader(qro_text::ParagraphNode& node) {
    auto& root = static_cast<qro_text::CompositeNode&>(*NodeUtils::GetRootNode(node));
    formatContexts_.back()->reader->Init(root, *NodeUtils::GetTopNode(node),
                                         NodeUtils::GetAbsStart(node));
}

void WriteLayoutScanner::PlaceInlineShape() {
    // Taken out, so that only the outermost layout of the shape is placed. The members of a group
    // find null here and keep their offsets from the group.
    const qro_write::ShapeNode* node = std::exchange(inlineShapeNode_, nullptr);
    const qro_write::Story* story =
        node ? document_.GetStory(*NodeUtils::GetRootNode(*node)) : nullptr;
    if (!story)
        return;
    M2VParam query(session_, story->GetId(), NodeUtils::GetAbsStart(*node), true);
    if (query.shapeId < 0)
        query.shapeId = node->GetShapeId();
    root_->ModelToView(query);
    const LayoutParamContext::ShapeInfo* shape = query.context.GetShapeInfo();
    // An answer for another shape is dropped, and the place that the scan had worked out stays.
    if (!shape || shape->id != node->GetShapeId())
        return;
    SetLayoutX(shape->bounds.x);
    SetLayoutY(shape->bounds.y);
}

void WriteLayoutScanner::ScanTextLayout(const WriteTextLayout& text) {
    // The text of a list number isn't part of the story.
    const int count = text.GetVisibleSize();
    if (count < 1 || text.IsNumberingBlock())
        return;
    // The reference stays good when a text box pushes a context during the loop: the vector may
    // move its pointers, but not the contexts they own.
    IWriteParagraphReader& reader = *formatContexts_.back()->reader;
    reader.Init(text.GetPos(), count);
    qro_text_ctrl::CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    for (int index = 0; index < count && reader.Read(info, nodeType, formatChanged); ++index)
        OnCharacterReaded(reader, nodeType, info);
}

void WriteLayoutScanner::OnCharacterReaded(IWriteParagraphReader& reader, int nodeType,
                                           const qro_text_ctrl::CharInfo& /*info*/) {
    if (nodeType != qro_text::NODE_SHAPE)
        return;
    const auto& node = static_cast<const qro_write::ShapeNode&>(*reader.GetRunNode());
    if (node.GetShapePosition().GetWrapType() != qro_write::ShapePositionValue::INLINE)
        return;
    const qro_drawing::Shape* shape =
        document_.GetDrawingGroupContainer().FindShape(node.GetShapeId());
    qro_ctrl::AbstractLayout* layout =
        shape ? session_.GetDocumentView()->GetShapeLayouts().Find(shape) : nullptr;
    if (!layout)
        return;
    // Handed to ScanStarted, which uses it if the shape has children.
    inlineShapeNode_ = &node;
    layout->Scan(*this);
    // A shape without children hasn't used it up. Left set, it would give this shape's place to
    // the next shape that is entered another way.
    inlineShapeNode_ = nullptr;
}

}  // namespace qro_write_ctrl
