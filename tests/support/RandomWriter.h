/*
 * Fills a document with pseudo-random sections, paragraphs, tables, notes, shapes and frames, to
 * be laid out by a test. Write drives it: it settles the endnote format and the header, opens the
 * first section and then adds blocks through the builder. Choices come from one generator by way
 * of Pick, so a seed replays the same document within one build, and a draw that is added, dropped
 * or moved changes what follows it. Formats and notes are registered with the document while nodes
 * go in through the builder, so both must belong together.
 */
#pragma once

#include <random>
#include <string>

#include "support/TestLayout.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/fields/PageFields.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/TableNode.h"
#include "write/model/settings/DocProperties.h"

namespace test_support {

// Writes a document of everything that layout has to carry from page to page.
class RandomWriter {
public:
    // The session must already hold a document, since the pointer is dereferenced here.
    RandomWriter(TestLayout& layout, unsigned int seed, int maximumColumnCount = 3)
        : RandomWriter(*layout.session.GetDocument(), layout.builder, seed, maximumColumnCount) {}
    // Keeps references to the document and the builder, so both must outlive the writer.
    RandomWriter(qro_write::Document& document, DocumentBuilder& builder, unsigned int seed,
                 int maximumColumnCount = 3)
        : document_(document),
          builder_(builder),
          random_(seed),
          maximumColumnCount_(maximumColumnCount) {}

    // Even a count of 0 gives one section with a short paragraph.
    void Write(int blockCount = 60) {
        if (Pick(2) == 0) {
            document_.GetDocProperties().SetEndnoteFormat(document_.GetNoteManager().AddNoteFormat(
                qro_write::NoteFormat(1, qro_write::NoteFormat::SECTION_END, 0, 0)));
        }
        // This comes before the first MakeSection, which puts header_ into the properties;
        // sections made earlier would lack the header.
        if (Pick(2) == 0)
            header_ = WriteHeader();
        builder_.SetSectionProperties(MakeSection());
        for (int block = 0; block < blockCount; ++block) {
            // Of 20 values, 0 begins a section, 1 to 3 write a table and the other 16 write a
            // paragraph.
            const int kind = Pick(20);
            if (kind == 0)
                builder_.BeginSection(MakeSection());
            else if (kind <= 3)
                WriteTable(0);
            else
                WriteParagraph(400);
        }
        // Puts a paragraph at the end, so the document does not stop at a table or at a section
        // that was just begun.
        WriteParagraph(10);
    }

private:
    // Gives 0 to count - 1. The count must be above 0 because of the remainder, and Pick(1) still
    // uses up a draw.
    int Pick(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }

    std::u16string MakeText(int length) {
        std::u16string text;
        for (int index = 0; index < length; ++index)
            text += Pick(6) == 0 ? u' ' : static_cast<char16_t>(u'a' + Pick(26));
        return text;
    }

    qro_write::SectionProperties MakeSection() {
        using qro_write::SectionProperties;
        // CONTINUOUS stands twice, so it comes up in two of six sections.
        constexpr int TYPES[] = {SectionProperties::NEXT_PAGE,  SectionProperties::CONTINUOUS,
                                 SectionProperties::CONTINUOUS, SectionProperties::ODD_PAGE,
                                 SectionProperties::EVEN_PAGE,  SectionProperties::NEXT_COLUMN};
        SectionProperties properties;
        properties.SetPageWidth(8000);
        properties.SetPageHeight(7000);
        properties.SetSectionType(TYPES[Pick(6)]);
        // With the default maximum of 3 this gives 1 to 3 columns; a maximum below 1 would break
        // Pick.
        properties.GetCols().SetCount(1 + Pick(maximumColumnCount_));
        properties.SetRightToLeft(Pick(5) == 0);
        properties.SetDefaultHeader(header_);
        return properties;
    }

    // Shows the number of the page.
    int WriteHeader() {
        qro_write::Story& story = builder_.AddStory(qro_text::NODE_HEADER, u"page ");
        // The cast relies on the first child of the new story being a paragraph.
        auto& paragraph =
            static_cast<qro_text::ParagraphNode&>(*story.GetRootNode()->GetChildNode(0));
        qro_write_ctrl::insertPageFieldToHeaderFooter(document_, story, paragraph, 0, 0);
        return story.GetId();
    }

    // The story comes first because the note is made from its id. The note and its reference node
    // are then linked before the manager gets the note and updates.
    void AddEndnote(qro_text::ParagraphNode& paragraph) {
        using qro_write::Note;
        const int story =
            builder_.AddStory(qro_text::NODE_ENDNOTE_STORY, MakeText(Pick(900))).GetId();
        auto* note = new Note(story, Note::ENDNOTE);
        note->SetNoteRefNode(
            qro_write::NodeUtils::AppendEndnoteRefNode(paragraph, nullptr, 0, note, false));
        document_.GetNoteManager().AddEndNote(*note);
        document_.GetNoteManager().UpdateNotes();
    }

    void AddFloatingShape() {
        qro_write::ShapePosition position;
        // The raw values 0 to 6 are cast, so this depends on the numbering of WrapType.
        position.SetWrapType(static_cast<qro_write::ShapePositionValue::WrapType>(Pick(7)));
        position.SetXOffset(static_cast<float>(Pick(5000)));
        position.SetYOffset(static_cast<float>(Pick(3000)));
        builder_.AddShape(static_cast<float>(Pick(5000)), static_cast<float>(Pick(3000)),
                          &position);
    }

    // Returns the index from the registration, which WriteParagraph stores in its format.
    int MakeFrame() {
        qro_write::Frame frame;
        frame.SetWidth(static_cast<float>(1000 + Pick(2000)));
        frame.SetAutomaticWidth(0);
        frame.SetX(static_cast<float>(Pick(4000)));
        if (Pick(3) == 0) {
            frame.SetDropCap(qro_write::Frame::DROP_CAP_DROP);
            frame.SetLines(2);
        }
        return document_.GetFormatManager().GetFrames().Register(frame);
    }

    // The limit holds for each of two texts: with 400, a paragraph has up to 2 * 399 characters.
    // Notes, shapes and breaks go between the texts, so that content can follow them.
    void WriteParagraph(int maximumLength) {
        qro_text::ParagraphFormat format;
        format.SetSpacingBefore(static_cast<uint16_t>(Pick(3) * 120));
        format.SetSpacingAfter(static_cast<uint16_t>(Pick(3) * 120));
        if (Pick(25) == 0)
            format.SetPageBreakBefore(true);
        if (Pick(10) == 0)
            format.SetBidi(true);
        if (Pick(15) == 0)
            format.SetFrameIndex(MakeFrame());
        qro_text::ParagraphNode& paragraph = builder_.BeginParagraph(builder_.Add(format));
        builder_.AddText(MakeText(Pick(maximumLength)));
        if (Pick(6) == 0)
            builder_.AddFootnote(MakeText(Pick(600)));
        if (Pick(12) == 0)
            AddEndnote(paragraph);
        if (Pick(8) == 0)
            AddFloatingShape();
        if (Pick(30) == 0)
            qro_write::NodeUtils::AppendPageBreakNode(paragraph, nullptr, 0, true);
        if (Pick(30) == 0)
            qro_write::NodeUtils::AppendColumnBreakNode(paragraph, nullptr, 0);
        builder_.AddText(MakeText(Pick(maximumLength)));
        builder_.EndParagraph();
    }

    void WriteTable(int depth) {
        const int columns = 1 + Pick(3);
        // The columns share a width of 4000, so two of them get 2000 each.
        qro_write::TableNode& table = builder_.BeginTable(
            -1, std::vector<float>(static_cast<size_t>(columns), 4000.0f / columns));
        if (Pick(3) == 0)
            table.SetTablePosition(new qro_write::TablePosition);
        for (int row = 1 + Pick(8); row > 0; --row) {
            builder_.BeginRow();
            for (int cell = 0; cell < columns; ++cell) {
                builder_.BeginCell();
                // Depth 0 and 1 may nest, which allows three levels of tables. The nested table
                // precedes the paragraph, so a cell ends with a paragraph.
                if (depth < 2 && Pick(10) == 0)
                    WriteTable(depth + 1);
                // The inner draw picks the limit: one cell in eight may have up to 899 characters,
                // the others up to 59.
                builder_.AddParagraph(MakeText(Pick(Pick(8) == 0 ? 900 : 60)));
                builder_.EndCell();
            }
            builder_.EndRow();
        }
        builder_.EndTable();
    }

    qro_write::Document& document_;
    test_support::DocumentBuilder& builder_;
    std::mt19937 random_;
    const int maximumColumnCount_;  // of a section
    // Stays -1 when Write makes no header.
    int header_ = -1;
};

}  // namespace test_support
