/*
 * Turns the paragraph and run elements of a story into the nodes of a ParagraphNode. StartP()
 * pushes a paragraph as a frame, the content handlers append nodes to what GetParagraph() returns,
 * and CloseParagraph() adds the break, trims the buffers and hands the node to its container.
 * Formats travel through state_: the property handlers leave an index there and the nodes appended
 * afterwards take it, so properties have to be read before the content they apply to. Deleted
 * content is appended first and cut out when the deletion ends.
 */
#include "write/filter/docx/story/ContentFileHandler.h"

#include <memory>
#include <utility>

#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "math/filter/OMathHandler.h"
#include "text/formats/RunFonts.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/filter/docx/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_text::ParagraphNode;
using qro_write::NodeUtils;

namespace {

// Room for a paragraph while it is read, and what is left of it afterwards.
constexpr size_t TEXT_CAPACITY = 1000;
constexpr size_t CHILD_CAPACITY = 300;
constexpr int SPARE = 3;

constexpr char16_t NON_BREAKING_HYPHEN = 0x2011;

}  // namespace

// dir and bdo share a pair of handlers, since both just put a direction on a stack. Entries with a
// single handler have nothing to do at their end.
void ContentFileHandler::AddParagraphElements() {
    elements_.Add({
        {u"p", &ContentFileHandler::StartP, &ContentFileHandler::EndP},
        {u"r", &ContentFileHandler::StartR, &ContentFileHandler::EndR},
        {u"t", &ContentFileHandler::StartT, &ContentFileHandler::EndT},
        {u"br", &ContentFileHandler::StartBr},
        {u"cr", &ContentFileHandler::StartCr},
        {u"tab", &ContentFileHandler::StartTab},
        {u"ptab", &ContentFileHandler::StartPTab},
        {u"softHyphen", &ContentFileHandler::StartSoftHyphen},
        {u"noBreakHyphen", &ContentFileHandler::StartNoBreakHyphen},
        {u"sym", &ContentFileHandler::StartSym},
        {u"del", &ContentFileHandler::StartDel, &ContentFileHandler::EndDel},
        {u"dir", &ContentFileHandler::StartDir, &ContentFileHandler::EndDir},
        {u"bdo", &ContentFileHandler::StartDir, &ContentFileHandler::EndDir},
        {u"aln", &ContentFileHandler::StartAln},
        {u"brk", &ContentFileHandler::StartBrk},
    });
}

// A paragraph whose end is missing ends where the next one begins.
void ContentFileHandler::StartP(std::u16string& prefix, std::u16string& localName, XMLAttributes&) {
    // Closing through EndP() also resets the format indices, so the new paragraph doesn't inherit
    // those of the unfinished one.
    if (GetParagraph())
        EndP(prefix, localName);
    // In a table only cells hold text.
    const ContentFrames::KIND container = frames_.GetKind();
    // Nothing is pushed for such a paragraph. The handlers below test GetParagraph() for null and
    // then drop their content.
    if (container == ContentFrames::NONE || container == ContentFrames::TABLE ||
        container == ContentFrames::ROW) {
        return;
    }
    // The frame owns the node until CloseParagraph() takes it back with Pop().
    frames_.Push(ContentFrames::PARAGRAPH,
                 std::make_unique<ParagraphNode>(TEXT_CAPACITY, CHILD_CAPACITY, -1));
}

void ContentFileHandler::EndP(std::u16string&, std::u16string&) {
    CloseParagraph(false);
}

// Finishes the open paragraph, or returns false if there is none, so a stray end changes nothing.
// The break goes in before Pack(), which then trims the buffers to the final content. It carries
// the format of the paragraph mark, or -1 if no properties gave one.
bool ContentFileHandler::CloseParagraph(bool endsSection) {
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return false;
    if (endsSection) {
        NodeUtils::AppendSectionBreakNode(*paragraph, nullptr, state_.paragraphMarkFormatIndex);
    } else {
        NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, state_.paragraphMarkFormatIndex);
    }
    paragraph->Pack(SPARE);
    paragraph->GetText().Pack(SPARE);

    std::unique_ptr<CompositeNode> node = frames_.Pop(ContentFrames::PARAGRAPH);
    // Append() takes a plain pointer and reports success. Only then is the node released to the
    // container; after a failure the unique_ptr still owns it and deletes it.
    if (frames_.GetNode()->Append(node.get(), nullptr))
        node.release();
    // -1 stands for no format. The deletion marks must go too: deletionStart is an offset into the
    // paragraph just closed and would point at unrelated text in the next one. A deletion still
    // open here ends with the paragraph, as EndDel() then finds a depth of 0 and returns.
    state_.paragraphFormatIndex = -1;
    state_.paragraphMarkFormatIndex = -1;
    state_.runFormatIndex = -1;
    state_.mathRunFormatIndex = -1;
    state_.deletionStart = -1;
    state_.deletionDepth = 0;
    // Checked once per finished paragraph, when the node has its owner and the state is reset.
    CheckStopRequest();
    return true;
}

// A run without properties must not take the format of the run before it, so both indices start at
// -1. runLevel makes EndRPr() store its format for the run instead of the paragraph mark, and
// StartTab() append a tab instead of passing the element to DocxFormatReader.
void ContentFileHandler::StartR(std::u16string&, std::u16string&, XMLAttributes&) {
    state_.runFormatIndex = -1;
    state_.mathRunFormatIndex = -1;
    state_.runLevel = true;
}

void ContentFileHandler::EndR(std::u16string&, std::u16string&) {
    state_.runLevel = false;
}

// A mode that is already set is kept. Otherwise the text goes where runTextMode sends it.
void ContentFileHandler::StartT(std::u16string&, std::u16string&, XMLAttributes&) {
    if (state_.textMode == NO_TEXT)
        state_.textMode = state_.runTextMode;
}

// Characters between the elements, such as the line breaks of indented XML, then meet NO_TEXT and
// are dropped.
void ContentFileHandler::EndT(std::u16string&, std::u16string&) {
    state_.textMode = NO_TEXT;
}

void ContentFileHandler::Text(std::u16string& text) {
    if (elements_.IsSkipping())
        return;
    switch (state_.textMode) {
        case NO_TEXT:
            break;
        case RUN_TEXT:
            // The equation counts its children, and the text appended next is one of them.
            if (GetCurrentMathMode() && oMathHandler_)
                oMathHandler_->IncreaseChildCountOfLastMathNode();
            AppendText(text);
            break;
        case HORIZONTAL_POSITION_TEXT:
        case VERTICAL_POSITION_TEXT:
            // Positions and ruby are collected by appending, so text that arrives in several calls
            // ends up whole.
            elementText_ += text;
            break;
        case RUBY_TEXT:
            ruby_.text += text;
            break;
        case RUBY_BASE_TEXT:
            ruby_.baseText += text;
            break;
        case FIELD_CODE_TEXT:
            elementText_ += text + u' ';
            state_.textMode = NO_TEXT;
            break;
    }
}

// Callers needn't check for a paragraph first: without one the text is dropped.
void ContentFileHandler::AppendText(std::u16string_view text, int runFormatIndex) {
    if (ParagraphNode* paragraph = GetParagraph())
        NodeUtils::AppendTextNode(*paragraph, text, nullptr, runFormatIndex);
}

void ContentFileHandler::StartBr(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return;
    // A br without attributes is a line break that clears nothing; the attributes override these
    // defaults. Column and page breaks make no use of clear.
    int type = qro_text::NODE_LINE_BREAK;
    int clear = qro_text::NodeValue::CLEAR_NONE;
    if (const std::u16string* value = FindValue(attributes, u"type"))
        type = context_.valueImporter.GetBrType(*value);
    if (const std::u16string* value = FindValue(attributes, u"clear"))
        clear = context_.valueImporter.GetBrClear(*value);
    switch (type) {
        case qro_text::NODE_COLUMN_BREAK:
            NodeUtils::AppendColumnBreakNode(*paragraph, nullptr, state_.runFormatIndex);
            break;
        case qro_text::NODE_PAGE_BREAK:
            NodeUtils::AppendPageBreakNode(*paragraph, nullptr, state_.runFormatIndex, true);
            break;
        // Every other type ends here, so an unexpected one still leaves a break in the text.
        default:
            NodeUtils::AppendLineBreakNode(*paragraph, nullptr,
                                           static_cast<qro_text::NodeValue::BrClear>(clear),
                                           state_.runFormatIndex);
            break;
    }
}

void ContentFileHandler::StartCr(std::u16string&, std::u16string&, XMLAttributes&) {
    if (ParagraphNode* paragraph = GetParagraph()) {
        // The same node as for a br without attributes.
        NodeUtils::AppendLineBreakNode(*paragraph, nullptr, qro_text::NodeValue::CLEAR_NONE,
                                       state_.runFormatIndex);
    }
}

void ContentFileHandler::StartTab(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    // tab is a tab stop in paragraph properties and a tab character in a run. runLevel tells them
    // apart: StartPPr() clears it and StartR() sets it.
    if (!state_.runLevel) {
        DocxFormatReader::StartTab(prefix, localName, attributes);
    } else if (ParagraphNode* paragraph = GetParagraph()) {
        NodeUtils::AppendTabNode(*paragraph, nullptr, state_.runFormatIndex);
    }
}

void ContentFileHandler::StartPTab(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    using qro_text::TabNode;
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return;
    TabNode& tab = NodeUtils::AppendTabNode(*paragraph, nullptr, state_.runFormatIndex);
    const std::u16string* alignment = FindValue(attributes, u"alignment");
    // A missing alignment, left and unknown values all give LINE_START.
    tab.SetTarget(alignment && *alignment == u"center"  ? TabNode::LINE_CENTER
                  : alignment && *alignment == u"right" ? TabNode::LINE_END
                                                        : TabNode::LINE_START);
    if (const std::u16string* leader = FindValue(attributes, u"leader"))
        tab.SetLeader(context_.valueImporter.GetTabLeader(*leader));
}

void ContentFileHandler::StartSoftHyphen(std::u16string&, std::u16string&, XMLAttributes&) {
    if (ParagraphNode* paragraph = GetParagraph())
        NodeUtils::AppendSoftHyphenNode(*paragraph, nullptr, state_.runFormatIndex);
}

void ContentFileHandler::StartNoBreakHyphen(std::u16string&, std::u16string&, XMLAttributes&) {
    // The length is given because the constant is a single character with no terminator. This
    // hyphen becomes ordinary text, where the soft hyphen gets a node of its own.
    AppendText({&NON_BREAKING_HYPHEN, 1});
}

void ContentFileHandler::StartSym(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ParagraphNode* paragraph = GetParagraph();
    if (!paragraph)
        return;
    // With -1 the symbol has no font of its own.
    int runFontsIndex = -1;
    if (const std::u16string* value = FindValue(attributes, u"font")) {
        // Three steps lead from the name to the index the node takes: the font manager gives the
        // name a number, the document records both, and the number is registered as RunFonts in
        // all four font positions.
        const std::string name = qro_base::ToUtf8(*value);
        const int font = qro_common::FontManager::instance->Register(name.c_str());
        document_.RegisterFont(font, name);
        runFontsIndex =
            formatManager_.GetRunFonts().Register(qro_text::RunFonts(font, font, font, font, 0, 0));
    }
    char16_t character = 0;
    // The value is read as hexadecimal: F0B7 gives 0xF0B7.
    if (const std::u16string* value = FindValue(attributes, u"char"))
        character = Narrow<uint16_t>(ReadHexadecimal(*value));
    NodeUtils::AppendSymbolNode(*paragraph, runFontsIndex, character, state_.runFormatIndex,
                                nullptr);
}

// What follows is read like any text and taken out at the end. A deletion inside properties is that
// of a paragraph mark or a row.
void ContentFileHandler::StartDel(std::u16string&, std::u16string&, XMLAttributes&) {
    const ParagraphNode* paragraph = GetParagraph();
    if (!paragraph || GetScope() != NO_SCOPE)
        return;
    // Deletions can nest, and only the outermost one notes where it begins. With a second one
    // inside, the depth goes from 0 to 1 to 2 while deletionStart stays that of the first.
    if (state_.deletionDepth++ == 0)
        state_.deletionStart = static_cast<int>(paragraph->GetSize());
}

void ContentFileHandler::EndDel(std::u16string&, std::u16string&) {
    ParagraphNode* paragraph = GetParagraph();
    // The same tests as in StartDel(), so that an end whose start wasn't counted doesn't lower the
    // depth. The decrement stands last and runs only for a depth above 0; an inner deletion stops
    // here and leaves the cutting to the outermost one.
    if (!paragraph || GetScope() != NO_SCOPE || state_.deletionDepth == 0 ||
        --state_.deletionDepth > 0) {
        return;
    }
    const int start = std::exchange(state_.deletionStart, -1);
    // The marks that stand here belong to fields that began before the deletion: these would lose
    // their result or never end.
    int end = static_cast<int>(paragraph->GetSize());
    // Cuts around each mark, from back to front, so that a cut never shifts the positions still to
    // be looked at. For a deletion from 10 to 30 with a mark at 18, the loop removes 19 to 30 and
    // sets end to 18; the call after it removes 10 to 18. The mark alone is left, now at 10.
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
    // A mark at the very start or end of a deletion, or next to another mark, leaves an empty
    // range.
    if (start >= end)
        return;
    int depth = 0;
    // Extract() hands over the nodes it cuts out. DeleteRefRun() needs them, so it runs before the
    // unique_ptr frees them on return.
    const std::unique_ptr<CompositeNode> removed(
        paragraph.Extract(start, end - start, depth, nullptr));
    if (removed)
        DeleteRefRun(*removed);
}

void ContentFileHandler::StartDir(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    const std::u16string* value = FindValue(attributes, u"val");
    // True stands for right to left and is decided by the first letter: rtl gives true, ltr or a
    // missing value false. An entry is pushed in each case because EndDir() pops one for each end.
    // StartRPr() reads the top one.
    state_.directions.push_back(value && value->starts_with(u'r'));
}

void ContentFileHandler::EndDir(std::u16string&, std::u16string&) {
    // pop_back() on an empty stack is undefined, so an end without a start is ignored.
    if (!state_.directions.empty())
        state_.directions.pop_back();
}

void ContentFileHandler::StartAln(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    // In run properties aln is a flag of the math run format; elsewhere it belongs to the equation
    // itself.
    if (state_.insideRunProperties) {
        bool aligned = true;
        qro_math_filter::OMathHandler::GetAttrBooleanValue(attributes, aligned);
        formats_.mathRun.SetAlignmentPoint(aligned);
    } else if (oMathHandler_) {
        oMathHandler_->StartAln(prefix, localName, attributes);
    }
}

void ContentFileHandler::StartBrk(std::u16string& prefix, std::u16string& localName,
                                  XMLAttributes& attributes) {
    if (state_.insideRunProperties) {
        // This starts as false where StartAln() starts as true; the start value stands if the
        // attributes don't change it.
        bool breaks = false;
        qro_math_filter::OMathHandler::GetAttrBooleanValue(attributes, breaks);
        formats_.mathRun.SetBreak(breaks);
    } else if (oMathHandler_) {
        oMathHandler_->StartBrk(prefix, localName, attributes);
    }
}

}  // namespace qro_write_filter
