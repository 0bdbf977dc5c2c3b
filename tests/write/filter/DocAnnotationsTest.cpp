/*
 * Builds small binary documents, opens them and checks that notes, comments and embedded objects
 * arrive in the model. In the first two tests the text goes into a TestDocFile part by part,
 * tables from MakeTable tie records to character positions in it, and Open writes the file to
 * folder_ and imports it into session_. The tables repeat positions that follow from the text, so
 * a changed string means new numbers in them. The test of embedded objects bypasses Open and reads
 * a compound file through DocReader.
 */
#include <gtest/gtest.h>

#include <array>
#include <map>
#include <memory>

#include "base/io/ByteWriter.h"
#include "common/OleData.h"
#include "olefs/BufferOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"
#include "platform/StartUp.h"
#include "support/DocumentState.h"
#include "support/TemporaryFolder.h"
#include "support/TestDocFile.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/doc/read/DocObjects.h"
#include "write/filter/doc/read/DocReader.h"
#include "write/filter/doc/records/ATNBE.h"
#include "write/filter/doc/records/ATRDPost10.h"
#include "write/filter/doc/records/ATRDPre10.h"
#include "write/filter/doc/records/FBKF.h"
#include "write/filter/doc/records/Xst.h"
#include "write/model/annotations/Comment.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/annotations/Note.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write_filter {
namespace {

using qro_base::ByteWriter;
using test_support::TestDocFile;
using test_support::TestFilterSession;

using Bytes = TestDocFile::Bytes;

// Records behind positions in the text.
template <typename... Records>
Bytes MakeTable(std::initializer_list<int32_t> positions, const Records&... records) {
    // A table that has both needs one position more than records, as the last position only ends
    // the last record. Either list may be empty: the texts of notes need positions only, the names
    // of authors records only.
    ByteWriter out;
    for (const int32_t position : positions)
        out.WriteInt32(position);
    if constexpr (sizeof...(records) > 0)
        out.Write(records...);
    return out.TakeBytes();
}

class DocAnnotations : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Must run before anything reads session_. ASSERT_EQ works here because the function returns
    // void, and when it fails it leaves only Open.
    void Open(const TestDocFile& file) {
        session_ = std::make_unique<TestFilterSession>(folder_.Write("a.doc", file.Make()));
        DocImportFilter filter;
        ASSERT_EQ(session_->Import(filter), 0);
        for (const auto& [id, story] : session_->document.GetStories())
            EXPECT_EQ(test_support::FindBrokenNode(*story), "") << id;
    }
    std::u16string GetText(int storyId) const {
        std::u16string text;
        uint64_t remaining = UINT64_MAX;
        session_->document.GetStory(storyId)->GetRootNode()->FillContents(text, 0, remaining);
        return text;
    }

    // Members are destroyed in reverse order, so session_ goes while folder_, which holds its
    // file, still exists.
    test_support::TemporaryFolder folder_;
    std::unique_ptr<TestFilterSession> session_;
};

// Formatting that is passed along with text. The marks 2 and 5 of notes and comments are written
// with SPECIAL, while text written with DELETED must not reach the model.
const Bytes SPECIAL = {0x55, 0x08, 1};
const Bytes DELETED = {0x00, 0x08, 1};

// The body has 8 characters, with marks at 1, 2 and 6 and a star at 4. The footnote at 1 is
// deleted and the one at 10 lies past the end, so two of four remain. Dropping the character at 1
// moves the mark at 2 to 1. The star moves to 3, where a mark is put in front of it, and this
// added character brings the endnote back to 6.
TEST_F(DocAnnotations, ReadsNotes) {
    TestDocFile file;
    file.AddBytes("a").AddBytes("\x02", DELETED).AddBytes("\x02", SPECIAL).AddBytes("b*c");
    file.AddBytes("\x02", SPECIAL).AddBytes("\r").EndParagraph();
    file.BeginPart(FIB::FOOTNOTES);
    file.AddBytes("gone\r").AddBytes("\x02", SPECIAL).AddBytes("one\r* two\r\r").EndParagraph();
    file.BeginPart(FIB::ENDNOTES);
    file.AddBytes("end\r\r").EndParagraph();
    constexpr int16_t NUMBERED = 1;
    constexpr int16_t CUSTOM = 0;
    // The last one stands behind the text.
    file.SetTable(FIB::PLCFFND_REF,
                  MakeTable({1, 2, 4, 10, 11}, NUMBERED, NUMBERED, CUSTOM, CUSTOM));
    // Cuts the part into texts: 0 to 5 is "gone", 5 to 10 the mark and "one", 10 to 16 "* two",
    // each with its paragraph end. The fourth note has an empty text at 16.
    file.SetTable(FIB::PLCFFND_TXT, MakeTable({0, 5, 10, 16, 16, 17}));
    file.SetTable(FIB::PLCFEND_REF, MakeTable({6, 8}, NUMBERED));
    file.SetTable(FIB::PLCFEND_TXT, MakeTable({0, 4, 5}));
    Open(file);

    const qro_write::NoteManager& notes = session_->document.GetNoteManager();
    ASSERT_EQ(notes.GetFootNoteCount(), 2);
    ASSERT_EQ(notes.GetEndNoteCount(), 1);
    // The literal is split because \x02b would be read as one hexadecimal escape.
    EXPECT_EQ(session_->GetBodyText(),
              u"a\x02"
              u"b\x02*c\x02\n");
    const struct {
        const qro_write::Note& note;
        int position;
        bool customMark;
        std::u16string text;
    } cases[] = {
        {*notes.GetFootNotes()[0], 1, false, u"\x02one\n"},
        {*notes.GetFootNotes()[1], 3, true, u"* two\n"},
        {*notes.GetEndNotes()[0], 6, false, u"end\n"},
    };
    for (const auto& [note, position, customMark, text] : cases) {
        EXPECT_EQ(note.GetPos(), position);
        EXPECT_EQ(note.GetNoteRefNode()->GetCustomMark(), customMark);
        EXPECT_EQ(GetText(note.GetId()), text);
    }
}

TEST_F(DocAnnotations, ReadsComments) {
    TestDocFile file;
    file.AddBytes("a").AddBytes("xx", DELETED).AddBytes("outer inner").AddBytes("\x05", SPECIAL);
    file.AddBytes(" rest").AddBytes("\x05", SPECIAL).AddBytes(".").AddBytes("\x05", SPECIAL);
    file.AddBytes("\r").EndParagraph();
    file.BeginPart(FIB::COMMENTS);
    file.AddBytes("\x05", SPECIAL).AddBytes("first\rsecond\rthird\r\r").EndParagraph();

    file.SetTable(FIB::GRP_XST_ATN_OWNERS, MakeTable({}, Xst{u"Smith, John"}, Xst{u"Doe"}));
    constexpr int32_t INNER = 7;
    constexpr int32_t OUTER = 5;
    constexpr int32_t NO_RANGE = -1;
    constexpr uint16_t UNKNOWN_AUTHOR = 9;
    // The marks stand at 14, 20 and 22, and the text ends at 24. The second field picks a name
    // from the list of owners, so 9 finds none and must give an empty author, not a failed import.
    file.SetTable(FIB::PLCFAND_REF, MakeTable({14, 20, 22, 24}, ATRDPre10{u"JS", 0, 0, 0, INNER},
                                              ATRDPre10{u"D", 1, 0, 0, OUTER},
                                              ATRDPre10{u"", UNKNOWN_AUTHOR, 0, 0, NO_RANGE}));
    file.SetTable(FIB::PLCFAND_TXT, MakeTable({0, 7, 14, 20, 21}));
    // Only the first comment has this record, so the dates of the others must read as 0. The time
    // is a whole number of minutes, as DTTM keeps nothing finer.
    ATRDPost10 extension;
    extension.dttm = DTTM::FromUTCTime(1'000'000'020'000);
    file.SetTable(FIB::ATRD_EXTRA, MakeTable({}, extension));
    // Ranges stand in the order of their starts, and name their ends.
    const Bytes starts = MakeTable({3, 9, 24}, FBKF{1, 0}, FBKF{0, 0});
    // The range at 3 names end 1, which is 20, and the one at 9 names end 0, which is 14. So the
    // outer range encloses the inner one.
    const Bytes ends = MakeTable({14, 20, 24});
    constexpr uint16_t WIDE_TEXT = 0xFFFF;
    const std::array<uint16_t, 3> header = {WIDE_TEXT, 2, 10};
    const uint16_t noText = 0;
    // Entries follow the order of the starts, so OUTER belongs to the range at 3 and INNER to the
    // one at 9. Comments find their range by this tag and not by their own order, as the first
    // comment has INNER. The 2 in the header matches the two entries.
    const Bytes tags =
        MakeTable({}, header, noText, ATNBE{0x100, OUTER, 0}, noText, ATNBE{0x100, INNER, 0});
    file.SetTable(FIB::PLCF_ATN_BKF, starts);
    file.SetTable(FIB::PLCF_ATN_BKL, ends);
    file.SetTable(FIB::STTBF_ATN_BKMK, tags);
    Open(file);

    // Keyed by text, so the order in which the manager lists comments doesn't matter.
    std::map<std::u16string, const qro_write::Comment*> comments;
    for (const qro_write::Comment* comment : session_->document.GetCommentManager().GetComments())
        comments[GetText(comment->GetId())] = comment;
    const struct {
        std::u16string text;
        std::u16string author;
        std::u16string initials;
        int64_t date;
        std::u16string range;
    } cases[] = {
        {u"\x05"
         u"first\n",
         u"Smith, John", u"JS", 1'000'000'020'000, u"inner"},
        {u"second\n", u"Doe", u"D", 0, u"outer inner\x05 rest"},
        {u"third\n", u"", u"", 0, u""},
    };
    // Stands before the loop because looking up a missing text there would add an entry.
    ASSERT_EQ(comments.size(), std::size(cases));
    for (const auto& [text, author, initials, date, range] : cases) {
        const qro_write::Comment* comment = comments[text];
        ASSERT_TRUE(comment);
        EXPECT_EQ(comment->GetAuthor(), author);
        EXPECT_EQ(comment->GetInitials(), initials);
        EXPECT_EQ(comment->GetDate(), date);
        const qro_text::NodeRange& place = comment->GetRange();
        // Positions count the imported text, from which the two deleted characters are gone. A
        // comment without a range has no start node and covers nothing.
        const std::u16string covered =
            place.GetStartNode()
                ? session_->GetBodyText().substr(static_cast<size_t>(place.GetStart()),
                                                 static_cast<size_t>(place.GetSize()))
                : u"";
        EXPECT_EQ(covered, range);
    }
}

TEST_F(DocAnnotations, ReadsEmbeddedObjects) {
    qro_olefs::BufferOleSource source;
    {
        qro_olefs::OleFileSystem file(&source);
        qro_olefs::StorageEntry& root = *file.CreateRootStorage();
        const auto add = [&](qro_olefs::StorageEntry& parent, const std::string& name,
                             const std::string& bytes) {
            const std::unique_ptr<qro_olefs::OleOutputStream> out(
                file.CreateStreamEntry(parent, name)->CreateOutputStream(file));
            out->Write(bytes.data(), bytes.size());
            out->Close();
        };
        // The streams of an ordinary document let ReadDoc succeed; the pool of objects is added
        // beside them.
        for (const auto& [name, bytes] : TestDocFile().AddBytes("a\r").MakeStreams())
            add(root, name, bytes);
        qro_olefs::StorageEntry& pool = *file.CreateStorageEntry(root, "ObjectPool");
        add(*file.CreateStorageEntry(pool, "_123"), "CONTENTS", "of the object");
        add(pool, "_5", "no storage");
        ASSERT_TRUE(file.Save());
    }
    const std::string bytes(source.GetBytes().begin(), source.GetBytes().end());
    DocReader reader(folder_.Write("a.doc", bytes), "");
    ASSERT_EQ(reader.ReadDoc(), 0);

    const auto object = DocObjects::Read(reader, 123);
    ASSERT_TRUE(object);
    // The data is a compound file of its own, with the content of the storage _123 at its root.
    qro_olefs::BufferOleSource copy(object->GetData());
    qro_olefs::OleFileSystem file(&copy);
    ASSERT_TRUE(file.isValid);
    const qro_olefs::StreamEntry* stream = file.root->FindStream("CONTENTS");
    ASSERT_TRUE(stream);
    const auto content = stream->ReadAll(file);
    EXPECT_EQ(std::string(content.begin(), content.end()), "of the object");
    // Number 5 exists only as a stream and 6 not at all, and neither gives an object.
    EXPECT_FALSE(DocObjects::Read(reader, 5));
    EXPECT_FALSE(DocObjects::Read(reader, 6));
}

}  // namespace
}  // namespace qro_write_filter
