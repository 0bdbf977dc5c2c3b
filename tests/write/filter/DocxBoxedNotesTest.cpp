/*
 * Saves a document as DOCX whose two footnotes stand inside a text box, and reads it back. One
 * session holds the built document and also listens to the export, while a second one on the same
 * path imports the result. The test then checks that the marks have moved into the main text,
 * directly behind the shape.
 */
#include <gtest/gtest.h>

#include "ctrl/filter/ExportFilter.h"
#include "drawing/model/AutoShape.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "text/nodes/NodeUtils.h"
#include "write/filter/WriteExportFilterFactory.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/formats/ShapePosition.h"
#include "write/model/nodes/NoteRefNode.h"

namespace {

// Other programs can't open files with the marks of notes in text boxes.
TEST(DocxBoxedNotesTest, NotesOfTextBoxesComeBehindTheirShapes) {
    qro_ni::StartUp();
    test_support::StartTestFonts();
    const test_support::TemporaryFolder folder;
    const std::string path = folder.GetPath("saved.docx");
    test_support::TestFilterSession session(path, folder.GetPath());
    test_support::DocumentBuilder builder(session.document);
    builder.BeginParagraph();
    builder.AddText(u"one");
    qro_write::ShapePosition position;
    position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
    const qro_write::Story& box =
        builder.AddTextBox(builder.AddShape(3000, 2000, &position), u"box");
    builder.AddText(u"two");
    builder.EndParagraph();
    // The box has a story of its own, so these notes start out outside the main text.
    builder.BeginStory(box);
    builder.BeginParagraph();
    builder.AddFootnote(u"first");
    builder.AddFootnote(u"second");
    builder.EndParagraph();
    builder.EndStory();

    const std::unique_ptr<qro_filter::ExportFilter> filter(
        qro_write_filter::WriteExportFilterFactory().Create(
            qro_write_filter::WriteExportFilterFactory::DOCX));
    filter->Init(&session, nullptr, path, &session);
    ASSERT_TRUE(filter->DoFilter());
    test_support::TestFilterSession saved(path, folder.GetPath());
    qro_write_filter::DocxImportFilter import;
    ASSERT_EQ(saved.Import(import), qro_filter::IFilterListener::SUCCESS);
    std::vector<int> places;
    for (const qro_write::Note* note : saved.document.GetNoteManager().GetFootNotes()) {
        // A mark belongs to the main text when the topmost node above it is the root of the main
        // story.
        EXPECT_EQ(qro_text::NodeUtils::GetRootNode(*note->GetNoteRefNode()),
                  saved.document.GetMainStory()->GetRootNode());
        places.push_back(note->GetPos());
    }
    // The text "one" fills the places 0 to 2 and the anchor of the shape 3, so the marks take 4
    // and 5, before "two".
    EXPECT_EQ(places, (std::vector{4, 5}));
}

}  // namespace
