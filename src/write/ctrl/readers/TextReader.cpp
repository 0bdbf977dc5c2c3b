/*
 * Hands out the characters of a story range one by one, taken from a paragraph reader that keeps
 * hidden text in. Init has to answer true before the first Read: it binds the resolver and the
 * reader to the story and remembers the end. Both forms of Read first step over a table where the
 * reader stands, then fetch a character and hold its position against that end.
 */
#include "write/ctrl/readers/TextReader.h"

#include "write/model/Story.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/TableNode.h"

namespace qro_write_ctrl {

using qro_write::NodeUtils;

TextReader::TextReader(qro_write::Document& document)
    : document_(document), resolver_(document), reader_(resolver_, false) {}

bool TextReader::Init(int storyId, int start, int end, bool forceFieldResult) {
    reader_.Clear();
    resolver_.Reset();
    reader_.SetForceFieldResult(forceFieldResult);
    reader_.SetEnd(end);
    end_ = end;

    const qro_write::Story* story = document_.GetStory(storyId);
    if (!story)
        return false;
    qro_text::CompositeNode& root = *story->GetRootNode();
    const qro_text::Node* leaf = root.GetChildNode(start, qro_text::NODE_NONE);
    return leaf && reader_.Init(root, *NodeUtils::GetTopNode(*leaf), start);
}

bool TextReader::Read(char16_t& code) {
    int nodeType = qro_text::NODE_NONE;
    do {
        if (reader_.CheckState() == VisibleParagraphReader::STATE_TABLE && !PassTable())
            return false;
        if (!ReadCharacter(code, nodeType))
            return false;
    } while (nodeType == qro_text::NODE_BINDATA);
    return true;
}

bool TextReader::Read(char16_t& code, int& nodeType) {
    while (reader_.CheckState() == VisibleParagraphReader::STATE_TABLE)
        PassTable();
    return ReadCharacter(code, nodeType);
}

bool TextReader::ReadCharacter(char16_t& code, int& nodeType) {
    qro_text_ctrl::CharInfo info;
    bool formatChanged = false;
    if (!reader_.Read(info, nodeType, formatChanged))
        return false;
    code = static_cast<char16_t>(info.code);
    // With an end of 10, the character at 9 is answered; the one at 10 is still taken from the
    // reader and stored, but gives false.
    return info.pos < end_;
}

bool TextReader::PassTable() {
    const qro_write::TableNode& table = *reader_.GetTableNode();
    // With GetPos at 40 and a table size of 25, the reader starts anew at 65.
    reader_.Init(reader_.GetPos() + static_cast<int>(table.GetSize()));
    return reader_.GetState() == VisibleParagraphReader::STATE_PARAGRAPH;
}

}  // namespace qro_write_ctrl
