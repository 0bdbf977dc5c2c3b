/*
 * Writes the tables of the comments: commented ranges, authors, references, dates and texts. The
 * tables of references and dates follow the order of references_, with one record for each
 * comment. The ranges go first, because they yield the tags that the references use to point to
 * them.
 */
#include "write/filter/doc/write/CommentTables.h"

#include <iterator>
#include <set>
#include <string>

#include "write/filter/doc/records/ATNBE.h"
#include "write/filter/doc/records/ATRDPost10.h"
#include "write/filter/doc/records/ATRDPre10.h"
#include "write/filter/doc/records/Xst.h"
#include "write/filter/doc/write/PlcWriter.h"
#include "write/filter/doc/write/RangeTables.h"
#include "write/filter/doc/write/SttbWriter.h"
#include "write/filter/doc/write/TextPositions.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Comment.h"

namespace qro_write_filter {

using qro_write::Comment;

// Past this check references_ isn't empty, which WriteReferences needs for its call of back().
void CommentTables::Write(DocExportContext& context, const TextPositions& positions) const {
    if (references_.empty())
        return;
    WriteReferences(context, WriteRanges(context, positions));
    WriteDates(context);
    texts_.Write(context, FIB::PLCFAND_TXT);
}

// Returns one tag for each reference, in the same order, with -1 for a comment without a range. If
// the second of three comments isn't on the main text and the others have valid ranges, the tags
// are 0, -1, 1.
std::vector<int32_t> CommentTables::WriteRanges(DocExportContext& context,
                                                const TextPositions& positions) const {
    constexpr int32_t NO_RANGE = -1;
    // The file knows such ranges only in the main text.
    const qro_text::Node* body = context.document.GetMainStory()->GetRootNode();
    RangeTables ranges;
    int32_t nextTag = 0;
    std::vector<int32_t> tags;
    for (const auto& [position, comment] : references_) {
        tags.push_back(NO_RANGE);
        if (comment->GetCommentedRoot() != body)
            continue;
        const auto start = positions.Find(*body, comment->GetRange().GetStart());
        const auto end = positions.Find(*body, comment->GetRange().GetEnd());
        // The tag counts up only for accepted ranges, so it equals the index that GetOrder uses
        // for the range below.
        if (start && end && *start <= *end && ranges.Add(*start, *end))
            tags.back() = nextTag++;
    }
    ranges.Write(context, FIB::PLCF_ATN_BKF, FIB::PLCF_ATN_BKL, 1);

    constexpr uint16_t COMMENT_BOOKMARK = 0x100;
    constexpr uint16_t TAG_SIZE = 10;
    SttbWriter names(TAG_SIZE);
    // The names follow the order of the ranges, and each carries the tag by which its comment's
    // reference finds it.
    for (const size_t tag : ranges.GetOrder())
        names.Add({}, ATNBE{COMMENT_BOOKMARK, static_cast<int32_t>(tag), -1});
    qro_base::ByteWriter table;
    names.Write(table);
    context.AddTable(FIB::STTBF_ATN_BKMK, table.GetBytes());
    return tags;
}

void CommentTables::WriteReferences(DocExportContext& context,
                                    const std::vector<int32_t>& tags) const {
    // The set drops repeated authors and fixes their order. An author's number is the place in it,
    // so the table must be written in the same order: authors B, A, B give the table A, B and the
    // numbers 1, 0, 1.
    std::set<std::u16string> authors;
    for (const auto& [position, comment] : references_)
        authors.insert(comment->GetAuthor());
    qro_base::ByteWriter authorTable;
    for (const std::u16string& author : authors)
        Xst{author}.Write(authorTable);
    context.AddTable(FIB::GRP_XST_ATN_OWNERS, authorTable.GetBytes());

    PlcWriter<ATRDPre10> references;
    for (size_t index = 0; index < references_.size(); ++index) {
        const auto& [position, comment] = references_[index];
        const auto author = std::distance(authors.begin(), authors.find(comment->GetAuthor()));
        references.Add(position,
                       {comment->GetInitials(), static_cast<uint16_t>(author), 0, 0, tags[index]});
    }
    qro_base::ByteWriter table;
    // The last position closes the table, one behind the last reference.
    references.Write(table, references_.back().first + 1);
    context.AddTable(FIB::PLCFAND_REF, table.GetBytes());
}

void CommentTables::WriteDates(DocExportContext& context) const {
    qro_base::ByteWriter table;
    for (const auto& [position, comment] : references_) {
        ATRDPost10 record;
        // A comment without a date still gets a record, with the default dttm. Leaving it out
        // would shift the dates of the comments behind it.
        if (comment->GetDate() != 0)
            record.dttm = DTTM::FromUTCTime(comment->GetDate());
        table.Write(record);
    }
    context.AddTable(FIB::ATRD_EXTRA, table.GetBytes());
}

}  // namespace qro_write_filter
