/*
 * Brings comments from the file into the document. Read first makes a comment and a story for each
 * usable reference, keyed by the reference's position, and reads the comment's text. While the
 * body is read, AppendReference finds the comment by position and links it with its node.
 * SetRanges then anchors the comments to the text they are about and hands the linked ones to the
 * document's manager; the destructor gives the rest to the document.
 */
#include "write/filter/doc/read/DocComments.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "ctrl/filter/FilterProgress.h"
#include "text/nodes/NodeType.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/read/PositionTable.h"
#include "write/filter/doc/read/StringTable.h"
#include "write/filter/doc/read/TextRange.h"
#include "write/filter/doc/records/ATNBE.h"
#include "write/filter/doc/records/ATRDPost10.h"
#include "write/filter/doc/records/ATRDPre10.h"
#include "write/filter/doc/records/FBKF.h"
#include "write/filter/doc/records/Xst.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/CommentManager.h"
#include "write/model/nodes/CommentRefNode.h"
#include "write/model/nodes/NodeUtils.h"

namespace qro_write_filter {

using qro_write::Comment;

namespace {

// The table has no count, so names are read until it ends. Comments refer to them by index.
std::vector<std::u16string> ReadAuthors(const DocReader& reader) {
    const std::vector<uint8_t> table = reader.ReadTable(FIB::GRP_XST_ATN_OWNERS);
    qro_base::ByteReader in(table);
    std::vector<std::u16string> authors;
    while (!in.IsAtEnd()) {
        Xst author;
        in.Read(author);
        authors.push_back(std::move(author.text));
    }
    return authors;
}

// The commented ranges of the main text. Comments name them by tags.
class CommentedRanges {
public:
    // Start, tag and end belong together as for bookmarks: start and tag share an index, and ibkl
    // leads to the end. With tags, starts beyond the last tag are left out, as no comment could
    // name them.
    explicit CommentedRanges(const DocReader& reader) {
        const PositionTable starts(reader.ReadTable(FIB::PLCF_ATN_BKF), sizeof(FBKF));
        const PositionTable ends(reader.ReadTable(FIB::PLCF_ATN_BKL), 0);
        const std::vector<uint8_t> tagTable = reader.ReadTable(FIB::STTBF_ATN_BKMK);
        const std::vector<StringTable::Entry> tags = StringTable::Read(tagTable);
        hasTags_ = !tags.empty();
        for (size_t index = 0; index < starts.GetCount(); ++index) {
            // Without tags, ranges and comments have the same order.
            auto tag = static_cast<int32_t>(index);
            if (index < tags.size()) {
                ATNBE name;
                qro_base::ByteReader(tags[index].data).Read(name);
                tag = name.lTag;
            } else if (hasTags_) {
                break;
            }
            FBKF start;
            starts.GetRecord(index).Read(start);
            if (start.ibkl < ends.GetCount())
                ranges_[tag] = {starts.GetPosition(index), ends.GetPosition(start.ibkl)};
        }
    }

    // Has to be called once for every comment in the order of the file. Without tags it counts: if
    // the tags are 0, -1, 0, the first comment gets range 0, the second none and the third range
    // 1. With tags the count isn't used.
    std::optional<TextRange> TakeNext(int32_t tag) {
        constexpr int32_t NO_RANGE = -1;
        if (tag == NO_RANGE)
            return std::nullopt;
        const auto found = ranges_.find(hasTags_ ? tag : nextRange_++);
        return found != ranges_.end() ? std::optional(found->second) : std::nullopt;
    }

private:
    std::map<int32_t, TextRange> ranges_;
    bool hasTags_ = false;
    int32_t nextRange_ = 0;
};

}  // namespace

// Comments whose references have no place in the document stay out of it, but the marks in their
// own texts still name them.
DocComments::~DocComments() {
    for (auto& [position, entry] : comments_)
        document_.Keep(std::move(entry.comment));
}

bool DocComments::Read(DocImportContext& context) {
    const DocReader& reader = context.reader;
    const int64_t mainLength = reader.GetFIB().GetTextLength();
    const PositionTable references(reader.ReadTable(FIB::PLCFAND_REF), ATRDPre10::SIZE);
    const std::vector<uint8_t> extensions = reader.ReadTable(FIB::ATRD_EXTRA);
    qro_base::ByteReader extensionReader(extensions);
    const std::vector<std::u16string> authors = ReadAuthors(reader);
    CommentedRanges ranges(reader);
    const std::vector<TextRange> texts =
        TextRange::ReadAll(reader, FIB::PLCFAND_TXT, FIB::COMMENTS);

    for (size_t index = 0; index < std::min(references.GetCount(), texts.size()); ++index) {
        ATRDPre10 description;
        references.GetRecord(index).Read(description);
        // Extensions have no positions of their own and run parallel to the references. This one
        // and the range are therefore taken before a comment may be skipped; otherwise the
        // following comments would get those of their predecessors.
        ATRDPost10 extension;
        extensionReader.Read(extension);
        const std::optional<TextRange> range = ranges.TakeNext(description.lTagBkmk);
        const int position = references.GetPosition(index);
        // A reference has to lie in the main text, and a second one at the same position would
        // replace a comment whose story already exists.
        if (position >= mainLength || comments_.contains(position))
            continue;

        qro_write::Story& story = StoryBuilder::AddStory(document_, qro_text::NODE_COMMENT_STORY);
        auto comment = std::make_unique<Comment>(story.GetId());
        // Both maps are filled before the text is read, because that reading may call
        // AppendReference for the comment's own mark. The plain pointer stays valid when the
        // unique_ptr moves into the other map.
        stories_[story.GetId()] = comment.get();
        if (description.ibst < authors.size())
            comment->SetAuthor(authors[description.ibst]);
        comment->SetInitials(description.initials);
        if (extension.dttm.value != 0)
            comment->SetDate(extension.dttm.GetUTCTime());
        comments_[position] = {std::move(comment), range};
        if (!DocStoryReader(context, story).Read(texts[index].start, texts[index].end))
            return false;
    }
    return true;
}

// Looks at the story first, since positions only identify comments in the main text. The mark in a
// comment's own text isn't set as its reference node, so it alone doesn't count as a place in the
// document.
bool DocComments::AppendReference(StoryBuilder& story, int position, int runFormat) {
    const auto append = [&](Comment& comment) {
        return qro_write::NodeUtils::AppendCommentRefNode(story.GetParagraph(), nullptr, runFormat,
                                                          &comment);
    };
    if (const auto own = stories_.find(story.GetStory().GetId()); own != stories_.end()) {
        append(*own->second);
        return true;
    }
    const auto found = comments_.find(position);
    if (found == comments_.end())
        return false;
    found->second.comment->SetReferenceNode(append(*found->second.comment));
    return true;
}

// Needs the body to have been read, as FindRange searches it and the reference nodes come from
// there. A comment without a range is still added, just not anchored.
void DocComments::SetRanges(const DocStoryReader& body,
                            const qro_filter::FilterProgress& progress) {
    qro_write::CommentManager& manager = document_.GetCommentManager();
    for (auto& [position, entry] : comments_) {
        if (progress.IsStopRequested())
            return;
        if (!entry.comment->GetReferenceNode())
            continue;
        if (entry.range)
            body.FindRange(entry.range->start, entry.range->end).Anchor(entry.comment->GetRange());
        manager.AddComment(entry.comment.release());
    }
    // Comments given away have left null behind. The entries that remain are those without a
    // reference node.
    std::erase_if(comments_, [](const auto& entry) { return !entry.second.comment; });
    manager.UpdateComments();
}

}  // namespace qro_write_filter
