/*
 * Saves the document of the session as an OLE file with a main, a table, a data and a summary
 * stream. DoFilter checks the password and hands Save to WriteTargetFile; Save lets WriteStreams
 * make the streams, then adds the entries kept from an opened file and the company's properties,
 * and writes the file out last. WriteDocument fills the main stream, while the tables gather in a
 * DocExportContext and can be written only after it has finished. A failure on the way comes back
 * as false and ends as BAD_CONTENT.
 */
#include "write/filter/doc/write/DocExporter.h"

#include <memory>
#include <vector>

#include "base/io/ByteWriter.h"
#include "common/DateUtil.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "olefs/CopyStorage.h"
#include "olefs/FileOleSource.h"
#include "olefs/MemoryOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleOutputStream.h"
#include "olefs/StreamEntry.h"
#include "write/filter/TargetFile.h"
#include "write/filter/doc/DocumentSummaryInformation.h"
#include "write/filter/doc/KeptTables.h"
#include "write/filter/doc/SummaryInformation.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/DocSettingsWriter.h"
#include "write/filter/doc/write/DocTextWriter.h"
#include "write/filter/doc/write/FontTableWriter.h"
#include "write/filter/doc/write/ListWriter.h"
#include "write/filter/doc/write/StyleSheetWriter.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

using qro_filter::FilterProgress;
using qro_filter::IFilterListener;
using qro_olefs::OleFileSystem;
using qro_olefs::OleOutputStream;
using qro_olefs::StorageEntry;

namespace {

// Tells other programs that the file is a text document.
constexpr StorageEntry::ClassId CLASS_ID = {0x06, 0x09, 0x02, 0, 0, 0, 0, 0,
                                            0xC0, 0,    0,    0, 0, 0, 0, 0x46};

// The DOC format prescribes these names, and readers look the streams up by them.
constexpr char MAIN_STREAM[] = "WordDocument";
constexpr char TABLE_STREAM[] = "1Table";
constexpr char DATA_STREAM[] = "Data";

bool Write(qro_base::SeekableOutputStream& out, std::span<const uint8_t> bytes) {
    return out.Write(reinterpret_cast<const char*>(bytes.data()), bytes.size());
}

// Other programs expect the streams among the normal sectors, where short ones can't be.
bool Close(OleOutputStream& stream) {
    // The stream may stand elsewhere than at its end: WriteDocument goes back to the start of the
    // main stream, so Tell alone would give too small a size there. With a limit of 4096, a stream
    // of 1000 bytes gets 3096 more, and an empty data stream is filled up as well.
    if (!stream.Seek(0, SEEK_END))
        return false;
    const unsigned long size = stream.Tell();
    return (size >= OleFileSystem::MINI_STREAM_LIMIT ||
            stream.Skip(OleFileSystem::MINI_STREAM_LIMIT - size)) &&
           stream.Close();
}

}  // namespace

bool DocExporter::DoFilter() {
    lastStep_ = 0;
    const FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    progress.Start(GetStepTotal());
    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    // Taken once, so that the summary in the file and the open document tell the same time.
    const int64_t time = qro_common::getCurrentTime();
    // A password stops the export here, before WriteTargetFile is called. The time goes into the
    // document only after success, so a failed export leaves it as it was.
    const bool saved = document.GetDocProperties().GetOpenPassword().empty() &&
                       WriteTargetFile(*session_, path_,
                                       [&](const std::string& path) { return Save(path, time); });
    if (saved) {
        document.GetSummaryProperties().SetLastSaved(time);
        ReportSteps(100);
    }
    progress.End(saved ? IFilterListener::SUCCESS : IFilterListener::BAD_CONTENT);
    return saved;
}

bool DocExporter::Save(const std::string& path, int64_t time) {
    qro_olefs::FileOleSource source(path);
    OleFileSystem file(&source);
    StorageEntry& root = *file.CreateRootStorage(CLASS_ID);
    if (!WriteStreams(file, root, time))
        return false;
    // The kept entries must be there before WriteCompany, which looks among them for a stream of
    // its own name and then writes none.
    AddKeptEntries(file, root);
    return WriteCompany(file, root) && file.Save();
}

bool DocExporter::WriteStreams(OleFileSystem& file, StorageEntry& root, int64_t time) {
    const auto createStream = [&](const char* name) {
        return std::unique_ptr<OleOutputStream>(
            file.CreateStreamEntry(root, name)->CreateOutputStream(file));
    };
    const std::unique_ptr<OleOutputStream> tables = createStream(TABLE_STREAM);
    const std::unique_ptr<OleOutputStream> main = createStream(MAIN_STREAM);
    const std::unique_ptr<OleOutputStream> data = createStream(DATA_STREAM);
    const std::unique_ptr<OleOutputStream> summary = createStream(SummaryInformation::STREAM_NAME);

    DocExportContext context(*session_, bitmapBuilder_.get());
    // The context only borrows the stream, which is declared before it and so outlives it.
    context.data = data.get();
    // The order matters: WriteDocument adds to the tables up to its end, so their bytes are
    // complete only after it. If one of these writes fails, those after it are left out.
    const bool written =
        WriteDocument(context, *main) && Write(*tables, context.GetTables().GetBytes()) &&
        Write(*summary, SummaryInformation::Write(context.document.GetSummaryProperties(), time));
    ReportSteps(80);
    context.objects.Write(file, root);
    if (!written || !Close(*main) || !Close(*tables) || !Close(*data) || !Close(*summary))
        return false;
    ReportSteps(90);
    return true;
}

bool DocExporter::WriteDocument(DocExportContext& context, qro_base::SeekableOutputStream& main) {
    StyleSheetWriter styles(context);
    // Paragraphs name their styles by number, so the numbers must be settled before MakeText,
    // though the styles themselves are written later.
    styles.SetStyleNumbers();
    ReportSteps(10);
    DocTextWriter text(context);
    text.MakeText();
    ReportSteps(30);

    // The block stands in front of the text, and is known last.
    qro_base::ByteWriter block;
    // This first block keeps the room free. The text follows it directly, while its offsets count
    // from DocTextWriter::TEXT_START, so the block has to fill exactly that space.
    context.fib.Write(block);
    if (!Write(main, block.GetBytes()) || !text.Write(main))
        return false;
    ReportSteps(50);
    styles.Write();
    ListWriter(context).Write();
    DocSettingsWriter::Write(context);
    // A font gets its number at the first reference to it, so the font table comes after the text,
    // the styles and the lists.
    FontTableWriter::Write(context);
    ReportSteps(70);

    // The size has to be taken while the stream still stands at its end. The second block then
    // replaces the first one and must be of the same length, or it would run into the text.
    context.fib.SetMainSize(static_cast<uint32_t>(main.Tell()));
    block = {};
    context.fib.Write(block);
    return main.Seek(0, SEEK_SET) && Write(main, block.GetBytes());
}

void DocExporter::AddKeptEntries(OleFileSystem& file, StorageEntry& root) const {
    const auto* kept =
        static_cast<const std::vector<uint8_t>*>(session_->GetData(KEPT_ENTRIES_SLOT));
    if (!kept)
        return;
    qro_olefs::MemoryOleSource source(*kept);
    OleFileSystem entries(&source);
    // Kept bytes that can't be read as an OLE file are passed over, and the export goes on without
    // them.
    if (entries.isValid)
        CopyStorage(entries, *entries.root, file, root);
}

bool DocExporter::WriteCompany(OleFileSystem& file, StorageEntry& root) const {
    constexpr const char* NAME = DocumentSummaryInformation::STREAM_NAME;
    if (root.FindStream(NAME))
        return true;
    const std::vector<uint8_t> bytes = DocumentSummaryInformation::Write(
        static_cast<const qro_write::Document&>(*session_->GetDocument()));
    // Having nothing to write counts as success; false is left for a stream that fails.
    if (bytes.empty())
        return true;
    const std::unique_ptr<OleOutputStream> stream(
        file.CreateStreamEntry(root, NAME)->CreateOutputStream(file));
    return Write(*stream, bytes) && Close(*stream);
}

void DocExporter::ReportSteps(int step) {
    constexpr int STEP = 10;
    const FilterProgress progress(*session_, listener_, IFilterListener::EXPORT);
    // After a report of 10, a call with 30 reports 20 and 30. A call with a step that was already
    // reached reports nothing.
    while (lastStep_ < step)
        progress.Step(lastStep_ += STEP);
}

}  // namespace qro_write_filter
