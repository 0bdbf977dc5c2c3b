#include "write/ctrl/editing/edits/ArrangeCellsEdit.h"

#include <algorithm>
#include <limits>
#include <unordered_map>

#include "text/nodes/NodeUtils.h"
#include "write/ctrl/editing/edits/ShapeAnchoring.h"
#include "write/ctrl/layout/ForgetNodes.h"
#include "write/ctrl/layout/ParagraphNumberingHandler.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/Story.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::NodeUtils;

namespace {

int getStoryId(WriteDocumentSession& session, const CompositeNode& node) {
    const qro_write::Story* story = session.GetDocument()->GetStory(*NodeUtils::GetRootNode(node));
    return story ? story->GetId() : -1;
}

CompositeNode& asComposite(Node* node) {
    return static_cast<CompositeNode&>(*node);
}

// The mark at the end of a row is no cell.
int countCells(const CompositeNode& row) {
    int count = row.GetChildCount();
    while (count > 0 && row.GetChildNode(count - 1)->IsLeaf())
        --count;
    return count;
}

CellArrangement readArrangement(const CompositeNode& table, int firstRow, int rowCount) {
    CellArrangement arrangement;
    for (int index = firstRow; index < firstRow + rowCount; ++index) {
        CompositeNode& row = asComposite(table.GetChildNode(index));
        arrangement.rows.push_back({&row, {}});
        for (int cell = 0; cell < countCells(row); ++cell) {
            CompositeNode& node = asComposite(row.GetChildNode(cell));
            arrangement.rows.back().cells.push_back({&node, getCellContent(node)});
        }
    }
    return arrangement;
}

// What the rows hold, with their marks, in the order of the text.
std::vector<const Node*> findTexts(const CompositeNode& table, int firstRow, int rowCount) {
    std::vector<const Node*> texts;
    for (int index = firstRow; index < firstRow + rowCount; ++index) {
        const CompositeNode& row = asComposite(table.GetChildNode(index));
        for (int child = 0; child < row.GetChildCount(); ++child) {
            Node* node = row.GetChildNode(child);
            if (node->IsLeaf()) {
                texts.push_back(node);
            } else {
                const std::vector<Node*> content = getCellContent(asComposite(node));
                texts.insert(texts.end(), content.begin(), content.end());
            }
        }
    }
    return texts;
}

// The nodes above them shrink.
std::vector<Node*> takeChildren(CompositeNode& parent, int first, int count) {
    parent.UpdateSizeAndStartOfRightSideChildren(-parent.GetChildSize(first, count), first + count);
    std::vector<Node*> children;
    for (int index = first; index < first + count; ++index) {
        children.push_back(parent.GetChildNode(index));
        children.back()->SetParent(nullptr);
    }
    parent.ForgetChildren(first, count);
    return children;
}

}  // namespace

std::vector<Node*> getCellContent(const CompositeNode& cell) {
    std::vector<Node*> content;
    for (int index = 0; index < cell.GetChildCount(); ++index)
        content.push_back(cell.GetChildNode(index));
    return content;
}

ArrangeCellsEdit::ArrangeCellsEdit(WriteDocumentSession& session, const CompositeNode& table,
                                   int firstRow, int rowCount, const CellArrangement& after,
                                   const CompositeNode& heir)
    : StoryEdit(session, getStoryId(session, table)), table_(table), firstRow_(firstRow) {
    std::unordered_map<const Node*, int> numbers;
    const auto getOrder = [&numbers](const CellArrangement& arrangement) {
        const auto number = [&numbers](const Node* node) {
            return numbers.try_emplace(node, static_cast<int>(numbers.size())).first->second;
        };
        Order order;
        for (const CellArrangement::Row& row : arrangement.rows) {
            order.push_back({Place::ROW, number(row.node)});
            for (const CellArrangement::Cell& cell : row.cells) {
                order.push_back({Place::CELL, number(cell.node)});
                for (const Node* content : cell.content)
                    order.push_back({Place::CONTENT, number(content)});
            }
        }
        return order;
    };
    before_ = getOrder(readArrangement(table, firstRow, rowCount));
    const size_t oldCount = numbers.size();
    after_ = getOrder(after);
    heir_ = numbers.at(&heir);

    nodes_.resize(numbers.size());
    const auto adopt = [&](Node* node) {
        const size_t number = numbers.at(node);
        if (number < oldCount)
            return false;
        nodes_[number].reset(node);
        return true;
    };
    for (const CellArrangement::Row& row : after.rows) {
        for (const CellArrangement::Cell& cell : row.cells) {
            if (adopt(cell.node))
                takeChildren(*cell.node, 0, cell.node->GetChildCount());
            std::ranges::for_each(cell.content, adopt);
        }
    }
    Redo();
}

void ArrangeCellsEdit::Redo() {
    qro_write::Story* story = GetStory();
    if (!story)
        return;
    const qro_write::Document& document = *GetSession().GetDocument();
    const CompositeNode& root = *story->GetRootNode();
    const CompositeNode& table = table_.Follow(*story->GetRootNode());
    const int rowCount = CountRows(before_);
    const int start = NodeUtils::GetAbsStart(*table.GetChildNode(firstRow_));
    const int end = start + table.GetChildSize(firstRow_, rowCount);
    const int oldSize = static_cast<int>(root.GetSize());
    places_ = AnnotationPlaces(document, *story, start, end);
    std::vector<const Node*> texts;
    std::vector<MovedText> moved{{0, start, 0}};
    if (!places_.IsEmpty())
        texts = findTexts(table, firstRow_, rowCount);
    for (const Node* text : texts) {
        const int textStart = NodeUtils::GetAbsStart(*text);
        moved.push_back({textStart, textStart + static_cast<int>(text->GetSize()), -1});
    }

    const CompositeNode& heir = Arrange(*story, before_, after_);
    for (size_t index = 0; index < texts.size(); ++index) {
        if (NodeUtils::GetRootNode(*texts[index]) == &root)
            moved[index + 1].newStart = NodeUtils::GetAbsStart(*texts[index]);
    }
    moved.push_back(
        {end, std::numeric_limits<int>::max(), end + static_cast<int>(root.GetSize()) - oldSize});
    places_.Rearrange(document, *story, moved, NodeUtils::GetAbsStart(heir));
}

void ArrangeCellsEdit::Undo() {
    qro_write::Story* story = GetStory();
    if (!story)
        return;
    Arrange(*story, after_, before_);
    places_.Restore(*GetSession().GetDocument(), *story);
}

const CompositeNode& ArrangeCellsEdit::Arrange(qro_write::Story& story, const Order& from,
                                               const Order& to) {
    const int storyId = story.GetId();
    CompositeNode& root = *story.GetRootNode();
    CompositeNode& table = table_.Follow(root);
    const int start = NodeUtils::GetAbsStart(*table.GetChildNode(firstRow_));
    const int oldSize = table.GetChildSize(firstRow_, CountRows(from));
    ForgetTables(GetSession(), root, start, start + oldSize);
    ParagraphNumberingHandler numbering(GetSession());
    numbering.Deregister(storyId, start, start + oldSize - 1);

    TakeApart(table, from);
    const CompositeNode& heir = asComposite(nodes_[heir_].get());
    PutTogether(table, to);

    // What is kept in the order of the text has moved with it.
    story.UpdateShapeNodeList();
    story.GetFieldManager().UpdateFields();
    sortNotesAndComments(*GetSession().GetDocument());
    const int size = table.GetChildSize(firstRow_, CountRows(to));
    numbering.Register(storyId, start, start + size - 1);
    GetSession().GetLayoutChanges().Add(storyId, start, start + size);
    return heir;
}

void ArrangeCellsEdit::TakeApart(CompositeNode& table, const Order& order) {
    auto place = order.begin();
    const auto hold = [&](Node* node) { nodes_[place++->node].reset(node); };
    for (Node* row : takeChildren(table, firstRow_, CountRows(order))) {
        hold(row);
        for (Node* cell : takeChildren(asComposite(row), 0, countCells(asComposite(row)))) {
            hold(cell);
            const int count = asComposite(cell).GetChildCount();
            std::ranges::for_each(takeChildren(asComposite(cell), 0, count), hold);
        }
    }
}

void ArrangeCellsEdit::PutTogether(CompositeNode& table, const Order& order) {
    int rowIndex = firstRow_;
    int cellIndex = 0;
    CompositeNode* row = nullptr;
    CompositeNode* cell = nullptr;
    for (const Place& place : order) {
        Node* node = nodes_[place.node].release();
        switch (place.level) {
            case Place::ROW:
                row = &asComposite(node);
                table.InsertChildNode(row, rowIndex++);
                cellIndex = 0;
                break;
            case Place::CELL:
                cell = &asComposite(node);
                row->InsertChildNode(cell, cellIndex++);
                break;
            case Place::CONTENT:
                cell->AppendChildNode(node);
                break;
        }
    }
}

int ArrangeCellsEdit::CountRows(const Order& order) {
    return static_cast<int>(std::ranges::count(order, Place::ROW, &Place::level));
}

}  // namespace qro_write_ctrl
