/*
 * Checks how a NoteManager orders, numbers, finds, releases and copies notes, and how it pools
 * their formats. The fixture builds a body of two sections with references to three footnotes,
 * registers the notes and calls UpdateNotes, which the numbering relies on. A note gets its place
 * from its reference node, so that has to be in the body first. NoteOrder has to give the same
 * numbers as the manager when it is asked for one note after another.
 */
#include <gtest/gtest.h>

#include "support/StoryNodes.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/annotations/NoteOrder.h"
#include "write/model/nodes/BodyNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"
#include "write/model/nodes/SectionNode.h"

using namespace qro_write;
using test_support::MakeParagraph;

namespace {

using Notes = std::vector<Note*>;

// Three footnotes, one of them in the first section.
class NoteManagerTest : public testing::Test {
protected:
    NoteManagerTest() {
        AddParagraph(*section_, 5, first_);
        AddParagraph(*section_, 20, nullptr);
        auto* nextSection = new SectionNode(4, 0);
        body_.Append(nextSection, nullptr);
        AddParagraph(*nextSection, 10, second_);
        AddParagraph(*nextSection, 10, third_);
        // Added out of order and with first_ twice, the notes must still be listed once each and
        // in the order of the text.
        for (Note* note : {third_, first_, second_, first_})
            manager_.AddFootNote(*note);
        manager_.UpdateNotes();
    }

    void AddParagraph(SectionNode& section, int length, Note* note) {
        auto* paragraph = MakeParagraph(std::u16string(length, u'x'), false);
        section.Append(paragraph, nullptr);
        // The reference node gets the note and the note gets the node, so each can be reached from
        // the other. Without a note the paragraph is plain text.
        if (note)
            note->SetNoteRefNode(
                qro_write::NodeUtils::AppendFootnoteRefNode(*paragraph, nullptr, 0, note, false));
        qro_write::NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, 0);
    }

    static SectionNode* AddSection(BodyNode& body) {
        qro_write::NodeUtils::AddDefaultSectionNode(&body);
        return static_cast<SectionNode*>(body.GetChildNode(0));
    }

    BodyNode body_{3, -1};
    // Runs as a member initializer, so body_ has to be declared before section_.
    SectionNode* section_ = AddSection(body_);
    Note* first_ = new Note(11, Note::FOOTNOTE);
    Note* second_ = new Note(12, Note::FOOTNOTE);
    Note* third_ = new Note(13, Note::FOOTNOTE);
    NoteManager manager_;
};

TEST_F(NoteManagerTest, CountsThroughSectionsAndTheDocument) {
    ASSERT_EQ(manager_.GetFootNotes(), (Notes{first_, second_, third_}));
    // The section order starts again at 0 in each section: second_ is the first note of its
    // section, but the second of the document.
    EXPECT_EQ(manager_.GetSectionOrder(*first_), 0);
    EXPECT_EQ(manager_.GetSectionOrder(*second_), 0);
    EXPECT_EQ(manager_.GetSectionOrder(*third_), 1);
    EXPECT_EQ(manager_.GetDocumentOrder(*third_), 2);

    // A note with a mark of its own uses up no number, so third_ moves from 2 to 1 in the document
    // and from 1 to 0 in its section.
    second_->GetNoteRefNode()->SetCustomMark(true);
    EXPECT_EQ(manager_.GetDocumentOrder(*third_), 1);
    EXPECT_EQ(manager_.GetSectionOrder(*third_), 0);

    // Its type is neither footnote nor endnote, so there is no list to count in. The endnote below
    // has a list, which is empty, and therefore gets 0 although it was not added.
    const Note stranger(1, 3);
    EXPECT_EQ(manager_.GetSectionOrder(stranger), -1);
    EXPECT_EQ(manager_.GetDocumentOrder(stranger), -1);
    const Note endnote(1, Note::ENDNOTE);
    EXPECT_EQ(manager_.GetDocumentOrder(endnote), 0);
}

TEST_F(NoteManagerTest, NumbersNotesInWhicheverOrderTheyAreMet) {
    second_->GetNoteRefNode()->SetCustomMark(true);
    Note* fourth = new Note(14, Note::FOOTNOTE);
    AddParagraph(*section_, 3, fourth);  // the first section has two now
    manager_.AddFootNote(*fourth);
    // The new note was added last but stands in the first section, so the list has to be put in
    // order again before anything is counted.
    manager_.UpdateNotes();
    NoteOrder order;
    // One NoteOrder serves all these calls. The sequence repeats a note, jumps back and forth
    // between the sections and includes the one with a custom mark, so that whatever it keeps from
    // one call to the next is put to the test.
    for (const Note* note :
         {third_, third_, first_, fourth, second_, third_, second_, fourth, first_}) {
        EXPECT_EQ(order.GetDocumentOrder(manager_, *note), manager_.GetDocumentOrder(*note))
            << note->GetId();
        EXPECT_EQ(order.GetSectionOrder(manager_, *note), manager_.GetSectionOrder(*note))
            << note->GetId();
    }
    // A note that the document doesn't have leaves the others their numbers.
    order.GetDocumentOrder(manager_, Note(1, Note::FOOTNOTE));
    EXPECT_EQ(order.GetDocumentOrder(manager_, *first_), 0);
}

TEST_F(NoteManagerTest, FindsNotesByRangeIdAndIndex) {
    const int position = third_->GetPos();
    ASSERT_EQ(*manager_.FindFootNotes(body_, second_->GetPos() + 1, 100), Notes{third_});
    // The length ends the range directly before third_, and second_ lies before its start, so
    // nothing is found.
    EXPECT_EQ(
        manager_.FindFootNotes(body_, second_->GetPos() + 1, position - second_->GetPos() - 1),
        nullptr);
    EXPECT_EQ(manager_.FindFootNotes(body_, position + 1, 5), nullptr);
    EXPECT_EQ(manager_.FindEndNotes(body_, 0, 100), nullptr);
    // Another body has none of these notes, even where the positions would match.
    EXPECT_EQ(manager_.FindFootNotes(BodyNode(1, -1), 0, 100), nullptr);
    EXPECT_EQ(manager_.GetFootNote(12), second_);
    // Footnotes and endnotes are looked up separately, so the id of a footnote finds no endnote.
    EXPECT_EQ(manager_.GetEndNote(12), nullptr);
    EXPECT_EQ(manager_.GetFootNoteFromIndex(2), third_);
    EXPECT_EQ(manager_.GetFootNoteFromIndex(3), nullptr);
    EXPECT_EQ(manager_.GetFootNoteFromIndex(-1), nullptr);

    manager_.RemoveFootNotes({first_});
    // first_ has already left the list, and naming it again must do no harm. second_ is only taken
    // off the list and has to be deleted here.
    manager_.ClearFootNotes({second_, first_});
    delete second_;
    EXPECT_EQ(manager_.GetFootNotes(), Notes{third_});
}

TEST_F(NoteManagerTest, CopiesFollowTheCopiedBodyAndShareFormats) {
    // A note in a text box, whose place in its own story is that of a note in the body.
    qro_text::ContentNode textBox(2, -1);
    // Five characters stand before the reference, just as before that of first_ in the body, so
    // the position alone can't tell the two notes apart.
    auto* paragraph = MakeParagraph(u"xxxxx", false);
    textBox.Append(paragraph, nullptr);
    auto* boxed = new Note(14, Note::FOOTNOTE);
    boxed->SetNoteRefNode(
        qro_write::NodeUtils::AppendFootnoteRefNode(*paragraph, nullptr, 0, boxed, false));
    manager_.AddFootNote(*boxed);

    const std::unique_ptr<BodyNode> body(body_.Clone());
    // Tells the copying manager which body takes the place of the original one. For a node outside
    // body_, such as the one in the text box, the answer is null and its note isn't copied.
    const auto findBody = [&](const qro_text::Node& original) {
        return qro_write::NodeUtils::GetRootNode(original) == &body_ ? body.get() : nullptr;
    };
    auto copy = std::make_unique<NoteManager>(manager_, findBody);
    ASSERT_EQ(copy->GetFootNoteCount(), 3);
    EXPECT_EQ(copy->GetFootNote(14), nullptr);
    const Note* copied = copy->GetFootNote(12);
    EXPECT_EQ(copied->GetPos(), second_->GetPos());
    // The reference in the copied body must lead to the copied note, while the original reference
    // keeps its own.
    EXPECT_EQ(copied->GetNoteRefNode()->GetNote(), copied);
    EXPECT_EQ(second_->GetNoteRefNode()->GetNote(), second_);

    const auto findNothing = [](const qro_text::Node&) { return nullptr; };
    EXPECT_EQ(NoteManager(manager_, findNothing).GetFootNoteCount(), 0);
    const int index = copy->AddNoteFormat(NoteFormat(1, NoteFormat::BENEATH_TEXT, 0, 0));
    // The format was added through the copy and is read through the original after the copy is
    // gone, so the pool can't belong to the copy alone.
    copy.reset();
    EXPECT_EQ(manager_.GetNoteFormat(index)->GetPosition(), NoteFormat::BENEATH_TEXT);
}

TEST(NoteFormatTest, DefaultsArePooledOnce) {
    NoteManager manager;
    NoteFormat format(5, 1, 2, 3);
    format.Reset(true);
    EXPECT_EQ(manager.AddNoteFormat(format), manager.GetDefaultFootNoteFormatIndex());
    format.SetPosition(NoteFormat::DOCUMENT_END);
    // A new manager already holds two formats, at 0 and 1, so the first one that differs from both
    // gets index 2.
    EXPECT_EQ(manager.AddNoteFormat(format), 2);
    format.Reset(false);
    EXPECT_EQ(manager.AddNoteFormat(format), manager.GetDefaultEndNoteFormatIndex());
    EXPECT_EQ(manager.GetNoteFormat(1)->GetNumberFormat(), 2);
    EXPECT_EQ(manager.GetNoteFormat(-1), nullptr);
    EXPECT_EQ(manager.GetNoteFormat(3), nullptr);
}

}  // namespace
