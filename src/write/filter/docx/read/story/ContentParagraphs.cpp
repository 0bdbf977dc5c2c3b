/*
 * Builds the paragraphs of a story from their elements: opens and closes them, and appends breaks,
 * tabs, hyphens and symbols with the format of the current run. An open paragraph lives as a frame
 * in text_.frames. CloseParagraph ends it with a break node, pops it and appends it to the
 * container below. The handlers share text_.state, whose format indexes come from the property
 * handlers, so it has to be reset between paragraphs. Deleted content is first read like the rest
 * and then cut out by position when the deletion ends.
 */
#include "write/filter/docx/read/story/ContentFileHandler.h"

#include <memory>
#include <utility>

#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::ParagraphNode;
using qro_write::NodeUtils;

namespace {

// Room for a paragraph while it is read, and what is left of it afterwards. Much room would leave
// gaps in the heap, which slow down whatever is allocated later.
constexpr size_t TEXT_CAPACITY = 100;
constexpr size_t CHILD_CAPACITY = 10;
constexpr int SPARE = 3;

constexpr char16_t NON_BREAKING_HYPHEN = 0x2011;

// Resets what belongs to a single paragraph, with -1 for no format. It runs when a paragraph is
// closed, dropped or joined with the next; otherwise the next one would inherit formats or an open
// deletion. The run level, the directions and the character mode outlive a paragraph and are left
// alone.
void ForgetParagraph(StoryText::State& state) {
    state.paragraphFormatIndex = -1;
    state.paragraphMarkFormatIndex = -1;
    state.runFormatIndex = -1;
    state.mathRunFormatIndex = -1;
    state.deletionStart = -1;
    state.deletionDepth = 0;
    state.markDeleted = false;
    state.joinsNext = false;
    state.holdsRangeEnds = false;
    state.equationOwnsParagraph = false;
}

}  // namespace

// A paragraph whose end is missing ends where the next one begins.
void ContentFileHandler::StartP(std::u16string& prefix, std::u16string& localName, XMLAttributes&) {
    // A paragraph whose mark was deleted is left open on purpose and must not be ended here. EndP
    // may itself set joinsNext, which is why the flag is tested again below instead of in an else
    // branch.
    if (GetParagraph() && !text_.state.joinsNext)
        EndP(prefix, localName);
    // The text of this paragraph goes on in the open one. The format of the first part is dropped,
    // so the properties of the second part decide how the joined paragraph looks.
    if (text_.state.joinsNext) {
        ForgetParagraph(text_.state);
        GetParagraph()->SetFormatIndex(-1);
        return;
    }
    // In a table only cells hold text.
    const ContentFrames::KIND container = text_.frames.GetKind();
    // Without a frame GetParagraph() stays null, and the handlers for breaks, tabs and symbols
    // then leave their content out.
    if (container == ContentFrames::NONE || container == ContentFrames::TABLE ||
        container == ContentFrames::ROW) {
        return;
    }
    text_.frames.Push(ContentFrames::PARAGRAPH,
                      std::make_unique<ParagraphNode>(TEXT_CAPACITY, CHILD_CAPACITY, -1));
}

void ContentFileHandler::EndP(std::u16string&, std::u16string&) {
    CloseParagraph(false);
}

// True means that a paragraph was open, not that it has reached its container: it may have been
// kept for joining or dropped. With endsSection both of these ways are barred, so the caller can
// close the section right after.
bool ContentFileHandler::CloseParagraph(bool endsSection) {
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return false;
    equations_.CloseParagraph();
    // The flag is cleared in either case, but a paragraph that ends a section is kept even if its
    // mark was deleted, because it has to carry the section's break.
    if (std::exchange(text_.state.markDeleted, false) && !endsSection) {
        text_.state.joinsNext = true;
        return true;
    }
    // The paragraphs that cells and text boxes must have are nothing to see outside of them.
    const bool isFlattening = tables_.GetTables().IsFlattening() || text_.flattenedTextBoxes > 0;
    if (isFlattening && !endsSection && DropEmptyParagraph())
        return true;
    if (endsSection) {
        NodeUtils::AppendSectionBreakNode(*paragraph, nullptr,
                                          text_.state.paragraphMarkFormatIndex);
    } else {
        NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr,
                                            text_.state.paragraphMarkFormatIndex);
    }
    // The break node is in by now, so the paragraph can give back the room that it was created
    // with.
    paragraph->Pack(SPARE);
    paragraph->GetText().Pack(SPARE);

    // The paragraph must be popped first, so that GetNode() gives the container and not the
    // paragraph itself. The container owns the node only if Append returns true; otherwise the
    // unique_ptr deletes it.
    std::unique_ptr<CompositeNode> node = text_.frames.Pop(ContentFrames::PARAGRAPH);
    if (text_.frames.GetNode()->Append(node.get(), nullptr))
        node.release();
    ForgetParagraph(text_.state);
    CheckStopRequest();
    return true;
}

// Between two tables there must be one, or they would be the same.
bool ContentFileHandler::DropEmptyParagraph() {
    // Size 0 is not enough to drop a paragraph: range ends may be held by it, and they need a
    // place.
    if (text_.state.holdsRangeEnds || GetParagraph()->GetSize() > 0)
        return false;
    // Taken off for a look at what stands before it in the container. If that is a table, the same
    // paragraph goes back on the stack and its state is left as it was.
    std::unique_ptr<CompositeNode> paragraph = text_.frames.Pop(ContentFrames::PARAGRAPH);
    if (text_.frames.EndsWithTable()) {
        text_.frames.Push(ContentFrames::PARAGRAPH, std::move(paragraph));
        return false;
    }
    ForgetParagraph(text_.state);
    return true;
}

// Equations may also stand where paragraphs do.
void ContentFileHandler::StartEquation(std::u16string& prefix, std::u16string& localName,
                                       XMLAttributes& attributes) {
    // An equation inside a paragraph leaves the flag alone. Otherwise StartP is asked for one, and
    // the flag is true only if it could open it, which it does not directly in a table or row.
    if (!GetParagraph()) {
        StartP(prefix, localName, attributes);
        text_.state.equationOwnsParagraph = GetParagraph();
    }
    equations_.StartMath(prefix, localName, attributes);
}

void ContentFileHandler::EndEquation(std::u16string& prefix, std::u16string& localName) {
    equations_.EndMath(prefix, localName);
    // Equation elements can be nested, so the paragraph is closed only when no math mode is left,
    // that is, after the outermost one.
    if (text_.state.equationOwnsParagraph && !text_.frames.GetMathMode())
        EndP(prefix, localName);
}

// A run without properties of its own must not take over the format of the run before it. The run
// level makes a tab a character and lets EndRPr store its format for the run instead of the
// paragraph mark.
void ContentFileHandler::StartR(std::u16string&, std::u16string&, XMLAttributes&) {
    text_.state.runFormatIndex = -1;
    text_.state.mathRunFormatIndex = -1;
    text_.state.runLevel = true;
}

void ContentFileHandler::EndR(std::u16string&, std::u16string&) {
    text_.state.runLevel = false;
}

void ContentFileHandler::StartT(std::u16string&, std::u16string&, XMLAttributes&) {
    // A mode other than IGNORED was set for some other purpose and is kept.
    if (text_.state.characters == StoryText::Characters::IGNORED)
        text_.state.characters = StoryText::Characters::TEXT;
}

void ContentFileHandler::EndT(std::u16string&, std::u16string&) {
    text_.state.characters = StoryText::Characters::IGNORED;
}

void ContentFileHandler::StartBr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return;
    // A break without a type is a line break. The clear value is read for each type, but only the
    // line break uses it.
    int type = qro_text::NODE_LINE_BREAK;
    int clear = qro_text::NodeValue::CLEAR_NONE;
    if (const std::u16string* value = FindValue(attributes, u"type"))
        type = context_.valueImporter.GetBrType(*value);
    if (const std::u16string* value = FindValue(attributes, u"clear"))
        clear = context_.valueImporter.GetBrClear(*value);
    switch (type) {
        case qro_text::NODE_COLUMN_BREAK:
            NodeUtils::AppendColumnBreakNode(*paragraph, nullptr, text_.state.runFormatIndex);
            break;
        case qro_text::NODE_PAGE_BREAK:
            NodeUtils::AppendPageBreakNode(*paragraph, nullptr, text_.state.runFormatIndex, true);
            break;
        default:
            NodeUtils::AppendLineBreakNode(*paragraph, nullptr,
                                           static_cast<qro_text::NodeValue::BrClear>(clear),
                                           text_.state.runFormatIndex);
            break;
    }
}

void ContentFileHandler::StartCr(std::u16string&, std::u16string&, XMLAttributes&) {
    if (ParagraphNode* paragraph = GetParagraph()) {
        NodeUtils::AppendLineBreakNode(*paragraph, nullptr, qro_text::NodeValue::CLEAR_NONE,
                                       text_.state.runFormatIndex);
    }
}

void ContentFileHandler::StartTab(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    // StartPPr turns the run level off, so a tab among the paragraph's properties goes to the
    // format reader as a tab stop.
    if (!text_.state.runLevel) {
        DocxFormatReader::StartTab(prefix, localName, attributes);
    } else if (ParagraphNode* paragraph = GetParagraph()) {
        NodeUtils::AppendTabNode(*paragraph, nullptr, text_.state.runFormatIndex);
    }
}

void ContentFileHandler::StartPTab(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    using qro_text::TabNode;
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return;
    // The tab is appended first and then set up through the reference. A missing or other
    // alignment than center or right counts as the start of the line.
    TabNode& tab = NodeUtils::AppendTabNode(*paragraph, nullptr, text_.state.runFormatIndex);
    const std::u16string* alignment = FindValue(attributes, u"alignment");
    tab.SetTarget(alignment && *alignment == u"center"  ? TabNode::LINE_CENTER
                  : alignment && *alignment == u"right" ? TabNode::LINE_END
                                                        : TabNode::LINE_START);
    if (const std::u16string* leader = FindValue(attributes, u"leader"))
        tab.SetLeader(context_.valueImporter.GetTabLeader(*leader));
}

void ContentFileHandler::StartSoftHyphen(std::u16string&, std::u16string&, XMLAttributes&) {
    if (ParagraphNode* paragraph = GetParagraph())
        NodeUtils::AppendSoftHyphenNode(*paragraph, nullptr, text_.state.runFormatIndex);
}

void ContentFileHandler::StartNoBreakHyphen(std::u16string&, std::u16string&, XMLAttributes&) {
    text_.Append({&NON_BREAKING_HYPHEN, 1});
}

void ContentFileHandler::StartSym(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return;
    // Stays -1 when the symbol names no font. A named font is registered with the font manager and
    // the document, then put into the four font slots alike, so that it applies whichever of them
    // is used.
    int runFontsIndex = -1;
    if (const std::u16string* value = FindValue(attributes, u"font")) {
        const std::string name = qro_base::ToUtf8(*value);
        const int font = qro_common::FontManager::instance->Register(name.c_str());
        document_.RegisterFont(font, name);
        runFontsIndex =
            formatManager_.GetRunFonts().Register(qro_text::RunFonts(font, font, font, font, 0, 0));
    }
    // The code is hexadecimal: "F0B7" gives 0xF0B7. Without the attribute the symbol is still
    // appended, with character 0.
    char16_t character = 0;
    if (const std::u16string* value = FindValue(attributes, u"char"))
        character = Narrow<uint16_t>(ReadHexadecimal(*value));
    NodeUtils::AppendSymbolNode(*paragraph, runFontsIndex, character, text_.state.runFormatIndex,
                                nullptr);
}

// What has moved away is read at its new place. Inside properties it is the mark of the paragraph.
void ContentFileHandler::StartMoveFrom(std::u16string&, std::u16string&, XMLAttributes&) {
    NoteDeletedMark();
    elements_.Skip();
}

// Run properties outside the run level are those of the paragraph mark, since StartPPr has cleared
// that level. In a run's own properties nothing is noted. CloseParagraph acts on the flag later.
void ContentFileHandler::NoteDeletedMark() {
    if (GetParagraph() && GetScope() == RUN_SCOPE && !text_.state.runLevel)
        text_.state.markDeleted = true;
}

// What follows is read like any text and taken out at the end. A deletion inside properties is that
// of a paragraph mark or a row.
void ContentFileHandler::StartDel(std::u16string&, std::u16string&, XMLAttributes&) {
    NoteDeletedMark();
    if (GetScope() == ROW_SCOPE)
        tables_.GetTables().DeleteRow();
    const ParagraphNode* paragraph = GetParagraph();
    if (!paragraph || GetScope() != NO_SCOPE)
        return;
    // Only the outermost of nested deletions sets the start. In a paragraph of size 12 it is 12,
    // and an inner deletion merely raises the depth to 2.
    if (text_.state.deletionDepth++ == 0)
        text_.state.deletionStart = static_cast<int>(paragraph->GetSize());
}

void ContentFileHandler::EndDel(std::u16string&, std::u16string&) {
    ParagraphNode* paragraph = GetParagraph();
    // The same conditions as in StartDel keep the depth balanced. If the paragraph was closed in
    // between, the depth is 0 again and this end tag does nothing.
    if (!paragraph || GetScope() != NO_SCOPE || text_.state.deletionDepth == 0 ||
        --text_.state.deletionDepth > 0) {
        return;
    }
    const int start = std::exchange(text_.state.deletionStart, -1);
    equations_.CloseStructures(start);
    // The marks that stand here belong to fields that began before the deletion: these would lose
    // their result or never end.
    int end = static_cast<int>(paragraph->GetSize());
    // Goes from the back, so that a cut does not shift the children still to be looked at. With
    // start 10, end 30 and a field mark at 18, it cuts 19 to 30, then the last call cuts 10 to 18,
    // and only the mark remains.
    for (int index = paragraph->GetChildCount() - 1; index >= 0 && end > start; --index) {
        const qro_text::Node* child = paragraph->GetChildNode(index);
        if (!child->IsField() || child->GetStart() < start)
            continue;
        DeleteRange(*paragraph, child->GetStart() + 1, end);
        end = child->GetStart();
    }
    DeleteRange(*paragraph, start, end);
}

void ContentFileHandler::DeleteRange(ParagraphNode& paragraph, int start, int end) {
    if (start >= end)
        return;
    int depth = 0;
    // Extract takes a length, not an end. The nodes taken out are owned here and die on return, so
    // DeleteRefRun has to see them before that.
    const std::unique_ptr<CompositeNode> removed(
        paragraph.Extract(start, end - start, depth, nullptr));
    if (removed)
        DeleteRefRun(*removed);
}

void ContentFileHandler::StartDir(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = FindValue(attributes, u"val");
    // An entry is pushed even without a value, so that each end tag takes off its own. "rtl" gives
    // true; StartRPr looks at the innermost entry only.
    text_.state.directions.push_back(value && value->starts_with(u'r'));
}

void ContentFileHandler::EndDir(std::u16string&, std::u16string&) {
    if (!text_.state.directions.empty())
        text_.state.directions.pop_back();
}

}  // namespace qro_write_filter
