/*
 * Turns a document, a single story or the blocks of its body into indented plain text, so that
 * tests can compare documents by what they show. A StoryDescription walks the node tree depth
 * first. It pushes each visited node on its format resolver and pops it afterwards, so what it
 * prints are resolved values instead of format indexes. Notes, comments, text boxes, headers and
 * footers are stories too; each is written one level deeper by a StoryDescription of its own. The
 * depth, the current story and the last header and footer are kept in the object between nodes.
 */
#include "support/DocumentContent.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <vector>

#include "base/characters/Utf8.h"
#include "drawing/model/AutoShape.h"
#include "fonts/FontManager.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"
#include "write/model/Placeholder.h"
#include "write/model/Story.h"
#include "write/model/annotations/Bookmark.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableGrid.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/nodes/ShapeNode.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/resolvers/ShownFont.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"
#include "write/model/styles/NumberingManager.h"

using qro_text::CompositeNode;
using qro_text::Node;
using qro_text::RunFormat;

namespace test_support {

namespace {

// Start and end are offsets within the node, the end exclusive. FillContents takes a length
// instead of an end, so 3 to 7 asks for 4 units from 3 on. The end must not lie before the start,
// or the unsigned length becomes huge.
std::string ReadText(const CompositeNode& node, int start, int end) {
    std::u16string text;
    auto remaining = static_cast<uint64_t>(end - start);
    node.FillContents(text, static_cast<uint64_t>(start), remaining);
    // Bookmarks may cover several paragraphs, and have a line.
    std::ranges::replace(text, u'\n', u'/');
    return qro_base::ToUtf8(text);
}

// State of one walk. A nested story gets a new object with an empty resolver stack, so neither the
// formats around its anchor nor the header and footer carried by the outer walk reach it.
class StoryDescription {
public:
    StoryDescription(qro_write::Document& document, std::ostream& out, int depth)
        : document_(document), formats_(document), out_(out), depth_(depth) {}

    // The id is set before the walk because WriteStory compares against it. Bookmarks follow the
    // nodes and stand at the depth the story began with, since WriteNode restores the depth it
    // found.
    void Write(const qro_write::Story& story) {
        storyId_ = story.GetId();
        WriteNode(*story.GetRootNode());
        if (!story.GetBookmarkManager())
            return;
        for (const qro_write::Bookmark* bookmark : story.GetBookmarkManager()->GetBookmarks()) {
            // The range counts from the start of the story, which is why its text is read from the
            // root node and not from a paragraph.
            const qro_text::NodeRange& range = bookmark->GetRange();
            // Files have these around whole paragraphs.
            if (bookmark->GetKept())
                continue;
            StartLine() << "bookmark " << qro_base::ToUtf8(bookmark->GetName()) << ": "
                        << ReadText(*story.GetRootNode(), range.GetStart(), range.GetEnd()) << '\n';
        }
    }

    // The section isn't described.
    void WriteBlock(const Node& section, const Node& block) {
        // The section is pushed without going through WriteNode: the block's formats are resolved
        // beneath it, but no page line and no header or footer is printed. The block itself pushes
        // and pops its own node.
        formats_.PushNode(&section);
        WriteNode(block);
        formats_.PopNode();
    }

private:
    // Two spaces a level, so depth 3 indents by six. It returns the stream to let the caller go on
    // with the same line.
    std::ostream& StartLine() { return out_ << std::string(static_cast<size_t>(2 * depth_), ' '); }

    // A negative or unknown id gives "is missing". A story that refers to itself gives "around it"
    // instead of being entered again, which would never end: a text box in story 5 that names
    // story 5 prints "text box around it".
    void WriteStory(const std::string& name, int id) {
        const qro_write::Story* story = id < 0 ? nullptr : document_.GetStory(id);
        if (!story || id == storyId_) {
            StartLine() << name << (story ? " around it" : " is missing") << '\n';
            return;
        }
        StartLine() << name << '\n';
        StoryDescription(document_, out_, depth_ + 1).Write(*story);
    }

    void WriteNode(const Node& node) {
        // The push comes before the switch because the cell case already asks the resolver. It has
        // to be matched by the pop at the end, so no case may return early.
        formats_.PushNode(&node);
        // Tables, rows and cells raise the depth for their children; the saved value undoes that,
        // whichever case ran.
        const int depth = depth_;
        switch (node.GetNodeType()) {
            case qro_text::NODE_SECTION:
                WriteSection(static_cast<const qro_write::SectionNode&>(node));
                break;
            case qro_text::NODE_TABLE:
                StartLine() << "table";
                // A table without a grid prints just "table". Widths are rounded, so 99.6 and
                // 100.2 both read 100 and small float differences don't count.
                if (const auto* grid =
                        static_cast<const qro_write::TableNode&>(node).GetTableGrid()) {
                    for (const float width : grid->GetWidths())
                        out_ << ' ' << std::lround(width);
                }
                out_ << '\n';
                ++depth_;
                break;
            case qro_text::NODE_ROW:
                StartLine() << "row\n";
                ++depth_;
                break;
            case qro_text::NODE_CELL: {
                const auto& cell = formats_.GetCellResolver();
                StartLine() << "cell of " << cell.GetGridSpan();
                // Merge and alignment appear when they differ from no merge and top, so a plain
                // cell reads "cell of 1" and nothing more.
                if (cell.GetVMerge() != qro_write::CellFormat::MERGE_NONE)
                    out_ << (cell.GetVMerge() == qro_write::CellFormat::MERGE_RESTART
                                 ? " begins a merge"
                                 : " is merged");
                if (cell.GetAlign() != qro_write::CellFormat::ALIGN_TOP)
                    out_ << " aligned " << cell.GetAlign();
                WriteShade(cell.GetShadeIndex());
                out_ << '\n';
                ++depth_;
                break;
            }
            default:
                break;
        }
        // A paragraph handles its runs itself, since they share one line. Other composite nodes
        // are walked child by child, and a leaf outside a paragraph leaves no trace.
        if (node.GetNodeType() == qro_text::NODE_PARAGRAPH) {
            WriteParagraph(static_cast<const qro_text::ParagraphNode&>(node));
        } else if (const auto* parent = dynamic_cast<const CompositeNode*>(&node)) {
            for (int index = 0; index < parent->GetChildCount(); ++index)
                WriteNode(*parent->GetChildNode(index));
        }
        depth_ = depth;
        formats_.PopNode();
    }

    // Without properties nothing is printed, not even a header or footer carried over from an
    // earlier section.
    void WriteSection(const qro_write::SectionNode& section) {
        const qro_write::SectionProperties* properties = section.GetSectionProperties();
        if (!properties)
            return;
        StartLine() << "pages " << properties->GetPageWidth() << 'x' << properties->GetPageHeight()
                    << " margin " << properties->GetLeftMargin() << " columns "
                    << properties->GetCols().GetCount() << " type " << properties->GetSectionType()
                    << '\n';
        // A section without its own goes on with those of the last one.
        if (HasStory(properties->GetDefaultHeader()))
            header_ = properties->GetDefaultHeader();
        if (HasStory(properties->GetDefaultFooter()))
            footer_ = properties->GetDefaultFooter();
        // The ids outlive the section. If the first section names header story 7 and the second
        // has properties but no header, story 7 is described under both.
        if (header_ >= 0)
            WriteStory("header", header_);
        if (footer_ >= 0)
            WriteStory("footer", footer_);
    }

    // A placeholder story counts as no story, so it doesn't replace the carried one. An id of 0 or
    // more whose story can't be found does count, so that WriteStory reports it as missing instead
    // of hiding it.
    bool HasStory(int id) const {
        const qro_write::Story* story = id < 0 ? nullptr : document_.GetStory(id);
        return id >= 0 && !(story && qro_write::isPlaceholder(*story));
    }

    void WriteParagraph(const qro_text::ParagraphNode& paragraph) {
        constexpr int SINGLE_LINE = 240;
        const auto& format = formats_.GetParagraphResolver();
        // Alignment and the left and right indents are asked for by direction, so the direction
        // has to be known first.
        const bool rightToLeft = format.IsBidi();
        StartLine() << "paragraph";
        // Zero isn't printed, so a value set to 0 and one that was never set look the same.
        const auto write = [this](const char* name, int value) {
            if (value != 0)
                out_ << ' ' << name << ' ' << value;
        };
        write("aligned", format.GetAlign(rightToLeft));
        write("left", format.GetLeftIndent(rightToLeft));
        write("first line", format.GetFirstLineIndent());
        // Where the text decides itself, the number says nothing.
        write("before", format.IsSpacingBeforeAuto() ? -1 : format.GetSpacingBeforeValue());
        // Automatic spacing reads "after -1", whatever number is stored beside it; the spacing
        // before works alike.
        write("after", format.IsSpacingAfterAuto() ? -1 : format.GetSpacingAfterValue());
        write("right", format.GetRightIndent(rightToLeft));
        if (format.GetSpacingLine() != SINGLE_LINE)
            out_ << " lines " << format.GetSpacingLine() << '/' << format.GetSpacingRule();
        out_ << (format.IsKeepNext() ? " kept with next" : "")
             << (format.IsPageBreakBefore() ? " on a new page" : "");
        // This needs the paragraph still on top of the resolver stack, and it must come before the
        // colon that separates the properties from the text.
        WriteListLevel();
        out_ << ':';
        // Holds the look of the last text run, so neighbouring runs that look alike share one mark
        // even if their format indexes differ. It starts empty while a look begins with the font
        // size, so the first text gets its mark.
        std::string lastLook;
        std::vector<const Node*> anchors;
        for (int index = 0; index < paragraph.GetChildCount(); ++index) {
            const Node& run = *paragraph.GetChildNode(index);
            if (run.GetNodeType() == qro_text::NODE_TEXT) {
                // The run is on the stack just while its look is read. Tabs, breaks and field
                // marks skip this and leave the last look as it was.
                formats_.PushNode(&run);
                const std::string look = DescribeLook();
                formats_.PopNode();
                if (look != lastLook)
                    out_ << " <" << look << '>';
                lastLook = look;
            }
            WriteRun(paragraph, run);
            anchors.push_back(&run);
        }
        // The line must end before the anchored stories are written, as these start lines of their
        // own. They stand one level below the paragraph, in the order of their marks.
        out_ << '\n';
        ++depth_;
        for (const Node* anchor : anchors)
            WriteAnchored(*anchor);
        --depth_;
    }

    void WriteShade(int index) {
        // A negative index means no shade, and an automatic fill isn't mentioned either. Colours
        // are hexadecimal without leading zeros, so 0x00FF00 reads "#ff00". The stream must go
        // back to decimal, or later sizes and widths would come out in hexadecimal too.
        const qro_write::Shade* shade =
            index < 0 ? nullptr : document_.GetFormatManager().GetShades().Get(index);
        if (shade && !shade->GetFill().IsAutomatic())
            out_ << " filled #" << std::hex
                 << (shade->GetFill().GetRGB(nullptr, nullptr).Pack() & 0xFFFFFF) << std::dec;
    }

    void WriteListLevel() {
        const qro_write::NumberingManager& numbering = document_.GetNumberingManager();
        // The paragraph leads to a numbering reference, and the reference to an index into the
        // numbering formats. That index isn't the level printed after "listed at", which comes
        // from the reference. If either step gives a negative number, the paragraph counts as not
        // listed.
        const int reference =
            formats_.GetParagraphResolver().GetNumberingRefIndex(numbering.GetNumberingRefs());
        const int level =
            reference < 0 ? -1 : qro_write::GetNumberingLevelIndex(reference, document_);
        if (level < 0)
            return;
        const qro_text::NumberingFormat& format = *numbering.GetNumberingFormats().Get(level);
        out_ << " listed at " << numbering.GetNumberingRefs().Get(reference)->GetLevel() << " as \""
             << qro_base::ToUtf8(format.GetLevelText()) << "\" " << format.GetNumberFormat();
    }

    // Builds the text between the angle brackets. The size is there in any case, the rest when it
    // departs from plain text, in a fixed order so that equal looks give equal strings.
    std::string DescribeLook() {
        const auto& run = formats_.GetRunResolver();
        std::ostringstream look;
        // Size, bold and italic are taken from ShownFont and not from the run resolver directly;
        // the other properties come from the resolver.
        const qro_write_filter::ShownFont shown(run);
        look << shown.size << (shown.bold ? " bold" : "") << (shown.italic ? " italic" : "")
             << (run.IsRtl() ? " leftwards" : "") << (run.IsStrike() ? " struck" : "")
             << (run.IsSmallCaps() ? " small capitals" : "") << (run.IsVanish() ? " hidden" : "");
        if (run.GetSpacing() != 0)
            look << " spaced " << run.GetSpacing();
        if (run.GetHightlightColor() != 0)
            look << " marked " << run.GetHightlightColor();
        // Without fonts the name is left out. With them, the name behind the ASCII font is looked
        // up, for which FontManager::instance must be set up.
        const int fonts = run.GetFontIndex(document_.GetFormatManager().GetRunFonts());
        const std::string* font =
            fonts < 0 ? nullptr
                      : qro_common::FontManager::instance->GetFontName(
                            document_.GetFormatManager().GetRunFonts().Get(fonts)->GetAscii());
        if (font)
            look << ' ' << *font;
        const int underline = run.GetUnderlineIndex();
        if (underline >= 0 &&
            document_.GetFormatManager().GetUnderlines().Get(underline)->GetType() !=
                qro_text::Underline::NONE)
            look << " underlined";
        if (run.GetVertAlign() != RunFormat::BASELINE)
            look << (run.GetVertAlign() == RunFormat::SUPERSCRIPT ? " raised" : " lowered");
        // Black is 0 after the mask and stays unmentioned. The colour comes last on a stream of
        // its own, so the switch to hexadecimal affects nothing else.
        const unsigned int color = run.GetColor().GetRGB(nullptr, nullptr).Pack() & 0xFFFFFF;
        if (color != 0)
            look << " #" << std::hex << color;
        return look.str();
    }

    // Writes a run as text or as a short sign, so that a paragraph stays on one line: a field with
    // the code PAGE and the result 3 reads {PAGE|3}. The closing break of a paragraph prints
    // nothing.
    void WriteRun(const qro_text::ParagraphNode& paragraph, const Node& run) {
        switch (run.GetNodeType()) {
            case qro_text::NODE_TEXT:
                // Run positions count from the start of the paragraph: a run at 4 with size 3
                // reads 4 to 7 of it.
                out_ << ReadText(paragraph, run.GetStart(),
                                 run.GetStart() + static_cast<int>(run.GetSize()));
                break;
            case qro_text::NODE_TAB:
                out_ << "\\t";
                break;
            case qro_text::NODE_LINE_BREAK:
                out_ << "\\n";
                break;
            case qro_text::NODE_BEGIN_FIELD:
                out_ << '{';
                break;
            case qro_text::NODE_SEPARATE_FIELD:
                out_ << '|';
                break;
            case qro_text::NODE_END_FIELD:
                out_ << '}';
                break;
            case qro_text::NODE_PARAGRAPH_BREAK:
            case qro_text::NODE_SECTION_BREAK:
                break;
            case qro_text::NODE_COMMENT_REF:
                out_ << "[comment]";
                break;
            default:
                // Notes and shapes show as this sign in the text; WriteAnchored tells what they
                // hold below the paragraph.
                out_ << "[*]";
        }
    }

    // What stands behind a mark of the text.
    void WriteAnchored(const Node& mark) {
        // Called for each child of a paragraph once its line is finished. Runs that anchor nothing
        // fall through to the default, and so does a mark whose note or comment is null print
        // nothing.
        switch (mark.GetNodeType()) {
            case qro_text::NODE_FOOTNOTE_REF:
            case qro_text::NODE_ENDNOTE_REF:
                if (const auto* note = static_cast<const qro_write::NoteRefNode&>(mark).GetNote())
                    WriteStory("note", note->GetId());
                break;
            case qro_text::NODE_COMMENT_REF:
                if (const auto* comment =
                        static_cast<const qro_write::CommentRefNode&>(mark).GetComment()) {
                    // The length of the commented range goes into the name, not its position.
                    const std::string name = "comment of " +
                                             qro_base::ToUtf8(comment->GetAuthor()) + " on " +
                                             std::to_string(comment->GetRange().GetSize());
                    WriteStory(name, comment->GetId());
                }
                break;
            case qro_text::NODE_SHAPE:
                WriteShape(static_cast<const qro_write::ShapeNode&>(mark));
                break;
            default:
                break;
        }
    }

    void WriteShape(const qro_write::ShapeNode& anchor) {
        // The node holds just an id; size, picture and text belong to the shape in the drawing
        // container. If no shape has the id, the sign in the paragraph is all that shows.
        const qro_drawing::Shape* shape =
            document_.GetDrawingGroupContainer().FindShape(anchor.GetShapeId());
        if (!shape)
            return;
        StartLine() << "shape " << std::lround(shape->GetBounds().width) << 'x'
                    << std::lround(shape->GetBounds().height) << " wrapped "
                    << anchor.GetShapePosition().GetWrapType()
                    << (shape->HasImageFormatIndex() ? " picture" : "") << '\n';
        // The text box keeps the id of a story, which is described like any other. The cast relies
        // on client text boxes of these documents being WriteTextBox objects.
        const qro_drawing::AutoShape* box = shape->AsAutoShape();
        if (box && box->GetClientTextbox())
            WriteStory(
                "text box",
                static_cast<const qro_write::WriteTextBox*>(box->GetClientTextbox())->GetStoryId());
    }

    qro_write::Document& document_;
    qro_write_filter::WriteFormatResolveHandler formats_;
    std::ostream& out_;
    int depth_;
    // Stays -1 until Write is called, so WriteBlock never takes a story for the one it is in.
    int storyId_ = -1;
    int header_ = -1;
    int footer_ = -1;
};

}  // namespace

std::string DescribeContent(qro_write::Document& document) {
    return DescribeContent(document, *document.GetMainStory());
}

std::string DescribeContent(qro_write::Document& document, const qro_write::Story& story) {
    std::ostringstream out;
    StoryDescription(document, out, 0).Write(story);
    return out.str();
}

// Blocks of successive sections run on in one list: a section with two paragraphs and one with a
// table give three strings. A block's string includes the stories anchored in it. The body's
// children must be composite nodes, as they are cast unchecked.
std::vector<std::string> DescribeBlocks(qro_write::Document& document) {
    std::ostringstream out;
    StoryDescription description(document, out, 0);
    std::vector<std::string> blocks;
    const CompositeNode& body = *document.GetMainStory()->GetRootNode();
    for (int index = 0; index < body.GetChildCount(); ++index) {
        const auto& section = static_cast<const CompositeNode&>(*body.GetChildNode(index));
        for (int child = 0; child < section.GetChildCount(); ++child) {
            description.WriteBlock(section, *section.GetChildNode(child));
            // The description keeps writing to the same stream, so the text is copied out and the
            // stream emptied after each block; otherwise each string would repeat the blocks
            // before it.
            blocks.push_back(out.str());
            out.str("");
        }
    }
    return blocks;
}

}  // namespace test_support
