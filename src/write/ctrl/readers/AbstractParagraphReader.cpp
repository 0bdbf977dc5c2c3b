#include "write/ctrl/readers/AbstractParagraphReader.h"

#include "base/characters/CharacterType.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/nodes/FieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/VisibleText.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::ParagraphNode;
using qro_write::NodeUtils;

AbstractParagraphReader::AbstractParagraphReader(
    qro_write_filter::WriteFormatResolveHandler& resolver, bool skipHidden, Step step)
    : resolver_(resolver), skipHidden_(skipHidden), step_(step) {}

void AbstractParagraphReader::Init(CompositeNode& root, CompositeNode& top) {
    if (&top != top_) {
        Release();
        state_ = STATE_READY;
        root_ = &root;
        top_ = &top;
    }
    topStart_ = NodeUtils::GetAbsStart(top);
}

bool AbstractParagraphReader::Init(CompositeNode& root, CompositeNode& top, int pos) {
    Init(root, top);
    return Init(pos);
}

bool AbstractParagraphReader::Init(CompositeNode& root, CompositeNode& top, int pos, int) {
    return Init(root, top, pos);
}

bool AbstractParagraphReader::Init(int pos, int) {
    return Init(pos);
}

bool AbstractParagraphReader::Init(int pos) {
    if (pos < 0)
        return false;
    formatChanged_ = true;
    if (state_ == STATE_PARAGRAPH && GetPos() == pos) {
        if (IsRunEnd())
            MoveToVisibleRunNode();
        return true;
    }

    if (state_ == STATE_PARAGRAPH && IsInShownRun(pos)) {
        start_ = pos;
        offset_ = pos - paragraphStart_;
        return true;
    }

    state_ = pos < static_cast<int>(root_->GetSize()) ? Locate(pos) : STATE_END;
    if (state_ != STATE_PARAGRAPH) {
        Release();
        return state_ == STATE_TABLE;
    }
    start_ = pos;
    if (IsInitRunHidden())
        MoveToVisibleRunNode();
    return true;
}

bool AbstractParagraphReader::IsInShownRun(int pos) const {
    const int offset = pos - paragraphStart_ - run_->GetStart();
    return offset >= 0 && offset < static_cast<int>(run_->GetSize()) && !IsRunHidden() &&
           !run_->IsField();
}

bool AbstractParagraphReader::IsInitRunHidden() {
    if (IsRunHidden())
        return true;
    if (!run_->IsField())
        return false;
    const qro_write::Field* field = GetField();
    return !field || HandleInitFieldState(*field, IsCodeShown(*field));
}

int AbstractParagraphReader::Locate(int pos) {
    // Sections and the like lie between the top node and its paragraphs.
    Node* node = top_;
    int offset = pos - topStart_;
    while (node && !node->IsLeaf() && node->GetNodeType() != qro_text::NODE_PARAGRAPH) {
        const auto* parent = static_cast<CompositeNode*>(node);
        node = parent->GetChildNode(parent->GetChildIndex(offset));
        if (!node)
            break;
        if (node->GetNodeType() == qro_text::NODE_TABLE) {
            table_ = static_cast<qro_write::TableNode*>(node);
            return STATE_TABLE;
        }
        offset -= node->GetStart();
    }
    if (!node || node->IsLeaf())
        return STATE_CLEARED;

    auto& paragraph = static_cast<ParagraphNode&>(*node);
    const int run = paragraph.GetChildIndex(offset);
    if (run < 0)
        return STATE_CLEARED;
    SetParagraph(paragraph);
    SetRun(run);
    offset_ = offset;
    return STATE_PARAGRAPH;
}

bool AbstractParagraphReader::Read(qro_text_ctrl::CharInfo& info, int& nodeType,
                                   bool& formatChanged) {
    if (state_ != STATE_PARAGRAPH || (IsRunEnd() && !MoveOn()))
        return false;
    ReadCharacter(info, nodeType, formatChanged);
    offset_ += step_;
    return true;
}

int AbstractParagraphReader::CheckState() {
    if (state_ == STATE_PARAGRAPH && IsRunEnd()) {
        // Backward, a single character in front of the run is left out too: callers count on it.
        const bool goesOn =
            step_ == FORWARD ? GetPos() < static_cast<int>(root_->GetSize()) : GetPos() > 0;
        if (goesOn)
            MoveToVisibleRunNode();
        else
            state_ = STATE_END;
    }
    if (state_ == STATE_END)
        Release();
    return state_;
}

int AbstractParagraphReader::GetPos() const {
    switch (state_) {
        case STATE_TABLE:
            return GetAbsStartFromTop(*table_);
        case STATE_PARAGRAPH:
            return paragraphStart_ + offset_;
        default:
            return -1;
    }
}

void AbstractParagraphReader::Clear() {
    Release();
    state_ = STATE_CLEARED;
}

int AbstractParagraphReader::GetAbsStartFromTop(const Node& node) const {
    return topStart_ + NodeUtils::GetAbsStart(*top_, node);
}

bool AbstractParagraphReader::IsTableVisible(const qro_write::TableNode& table) const {
    return !qro_write_filter::isTableHidden(resolver_.GetDocument(), table);
}

void AbstractParagraphReader::MoveToRunNode(Node& run, bool atEnd) {
    SetParagraph(static_cast<ParagraphNode&>(*run.GetParent()));
    ReleaseRun();
    PushRun(run);
    runIndex_ = paragraph_->GetIndexOfChild(&run);
    if (atEnd)
        MoveToRunEnd();
    else
        ResetRunOffset();
}

bool AbstractParagraphReader::MoveToVisibleRunNode() {
    while (MoveToNeighbourRun()) {
        if (GetPos() >= end_)
            return true;
        if (IsRunHidden() || IsRunEnd())
            continue;
        if (!run_->IsField())
            return true;
        const qro_write::Field* field = GetField();
        if (field && HandleFieldMark(*field, IsCodeShown(*field)))
            return true;
    }
    return false;
}

bool AbstractParagraphReader::IsRunEnd() const {
    return step_ == FORWARD ? offset_ >= run_->GetStart() + static_cast<int>(run_->GetSize())
                            : offset_ < run_->GetStart();
}

void AbstractParagraphReader::ResetRunOffset() {
    offset_ = run_->GetStart();
    if (step_ == BACKWARD)
        offset_ += static_cast<int>(run_->GetSize()) - 1;
}

void AbstractParagraphReader::MoveToRunEnd() {
    offset_ = run_->GetStart() + (step_ == FORWARD ? static_cast<int>(run_->GetSize()) : -1);
}

bool AbstractParagraphReader::MoveToNeighbourRun() {
    int index = runIndex_ + step_;
    while (index < 0 || index >= paragraph_->GetChildCount()) {
        ParagraphNode* paragraph = FindParagraphNode(*container_, paragraphIndex_ + step_);
        if (!paragraph) {
            if (state_ == STATE_TABLE)
                Release();
            return false;
        }
        SetParagraph(*paragraph);
        index = step_ == FORWARD ? 0 : paragraph->GetChildCount() - 1;
    }
    SetRun(index);
    ResetRunOffset();
    return true;
}

ParagraphNode* AbstractParagraphReader::FindParagraphNode(CompositeNode& container, int index) {
    CompositeNode* node = &container;
    while (true) {
        Node* child = node->GetChildNode(index);
        if (!child) {
            if (node == top_ || !node->GetParent()) {
                state_ = STATE_END;
                return nullptr;
            }
            index = NodeUtils::GetIndexInParent(*node) + step_;
            node = node->GetParent();
            continue;
        }
        if (child->GetNodeType() == qro_text::NODE_PARAGRAPH)
            return static_cast<ParagraphNode*>(child);
        if (child->GetNodeType() == qro_text::NODE_TABLE) {
            auto* table = static_cast<qro_write::TableNode*>(child);
            if (IsTableVisible(*table)) {
                table_ = table;
                state_ = STATE_TABLE;
                return nullptr;
            }
            index += step_;
        } else if (child->IsLeaf()) {
            index += step_;
        } else {
            node = static_cast<CompositeNode*>(child);
            index = step_ == FORWARD ? 0 : node->GetChildCount() - 1;
        }
    }
}

void AbstractParagraphReader::ReadCharacter(qro_text_ctrl::CharInfo& info, int& nodeType,
                                            bool& formatChanged) {
    const char16_t code = paragraph_->GetText()[offset_];
    info.code = code;
    info.pos = paragraphStart_ + offset_;
    info.isCharacter = true;
    info.charType = qro_base::CharacterType::charTypes[code] & qro_base::CharacterType::TYPE_MASK;
    info.glyph = -1;
    info.glyphMetrics = {};
    info.langCode = 0;
    info.flags = 0;
    nodeType = run_->GetNodeType();
    formatChanged = formatChanged_;
    formatChanged_ = false;
}

void AbstractParagraphReader::ReadWholeRun(int& runStart, int& runLength, int& nodeType,
                                           bool& formatChanged) {
    runStart = paragraphStart_ + run_->GetStart();
    runLength = static_cast<int>(run_->GetSize());
    nodeType = run_->GetNodeType();
    formatChanged = formatChanged_;
    formatChanged_ = false;
    MoveToRunEnd();
}

const qro_write::Field* AbstractParagraphReader::GetField() const {
    return run_->IsField() ? static_cast<const qro_write::FieldNode*>(run_)->GetField() : nullptr;
}

bool AbstractParagraphReader::IsCodeShown(const qro_write::Field& field) const {
    return !forceFieldResult_ && field.HasFlag(qro_write::Field::FLAG_CODE_SHOWN);
}

bool AbstractParagraphReader::CanJumpTo(const Node* mark) const {
    if (!mark || !mark->GetParent() || NodeUtils::GetTopNode(*mark) != NodeUtils::GetTopNode(*run_))
        return false;
    const int distance = NodeUtils::GetAbsStart(*mark) - NodeUtils::GetAbsStart(*run_);
    return step_ == FORWARD ? distance > 0 : distance < 0;
}

void AbstractParagraphReader::SetParagraph(ParagraphNode& paragraph) {
    if (!paragraph_ || paragraph.GetFormatIndex() != paragraphFormat_) {
        Release();
        resolver_.PushNode(&paragraph);
        paragraphFormat_ = paragraph.GetFormatIndex();
    }
    paragraph_ = &paragraph;
    paragraphStart_ = GetAbsStartFromTop(paragraph);
    container_ = paragraph.GetParent();
    paragraphIndex_ = NodeUtils::GetIndexInParent(paragraph);
}

void AbstractParagraphReader::SetRun(int index) {
    Node& run = *paragraph_->GetChildNode(index);
    if (run_ && run.GetFormatIndex() == runFormat_) {
        run_ = &run;
    } else {
        ReleaseRun();
        PushRun(run);
    }
    runIndex_ = index;
}

void AbstractParagraphReader::PushRun(Node& run) {
    resolver_.PushNode(&run);
    run_ = &run;
    runFormat_ = run.GetFormatIndex();
    ++formatCount_;
    vanished_ = skipHidden_ && resolver_.GetRunResolver().IsVanish();
}

void AbstractParagraphReader::ReleaseRun() {
    if (!run_)
        return;
    formatChanged_ = true;
    resolver_.PopNode();
    run_ = nullptr;
}

void AbstractParagraphReader::Release() {
    ReleaseRun();
    if (!paragraph_)
        return;
    resolver_.PopNode();
    paragraph_ = nullptr;
}

}  // namespace qro_write_ctrl
