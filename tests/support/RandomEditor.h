/*
 * Fills a document with random contents and then changes it, one random edit a call. The
 * constructor writes the blocks, the list and the bookmarks, and leaves behind the formats that
 * later edits pick from. Choices come from one seeded generator, so a seed repeats its run in the
 * same build; an added or removed Pick shifts all choices after it.
 */
#pragma once

#include <algorithm>
#include <memory>
#include <random>
#include <vector>

#include "ctrl/actions/CompoundEdit.h"
#include "drawing/model/AutoShape.h"
#include "support/RandomWriter.h"
#include "text/nodes/ContentNode.h"
#include "write/ctrl/editing/edits/RangeEditing.h"
#include "write/ctrl/story/Range.h"

namespace test_support {

// Writes lists, comments, bookmarks and fields into a random document, and edits it at random.
class RandomEditor {
public:
    RandomEditor(qro_write_ctrl::WriteDocumentSession& session, DocumentBuilder& builder,
                 unsigned int seed, int blockCount)
        : session_(session), builder_(builder), random_(seed) {
        RandomWriter(*session.GetDocument(), builder, seed, 1).Write(blockCount);
        WriteList();
        // Bookmarks come last, as their places are picked from the finished length. They are named
        // "marka" to "markl" and are cut off at the last position.
        for (int index = 0; index < 12; ++index) {
            const int start = Pick(GetLength() - 1);
            builder_.AddBookmark(u"mark" + std::u16string(1, static_cast<char16_t>(u'a' + index)),
                                 start, std::min(start + Pick(60), GetLength() - 1));
        }
    }

    // One edit at a place that it answers; -1 when it did nothing.
    int Edit(qro_ctrl::CompoundEdit& edit) {
        const int start = Pick(GetLength() - 1);
        // About one edit in three may reach over a quarter of the document; the others cover 1 to
        // 40 positions.
        const int length = 1 + Pick(Pick(3) == 0 ? GetLength() / 4 : 40);
        bool done = false;
        // Removing and inserting have two chances in six each, formatting and moving one each.
        switch (Pick(6)) {
            case 0:
            case 1:
                done = qro_write_ctrl::RemoveNodes(session_, -1, start, length, &edit);
                break;
            case 2:
            case 3:
                done = qro_write_ctrl::insertContentsTo(
                    session_, -1, start, MakeContent(), &edit,
                    Pick(2) == 0 ? qro_write_ctrl::BookmarksAtStart::COVER
                                 : qro_write_ctrl::BookmarksAtStart::FOLLOW);
                break;
            case 4:
                qro_write_ctrl::ApplyNewRunFormat(session_, -1, start, length, runFormats_[Pick(3)],
                                                  &edit);
                // Success is read from the edit's own count, so the caller has to pass an edit
                // that is still empty.
                done = edit.GetEditCount() > 0;
                break;
            default:
                done = qro_write_ctrl::MoveNodes(
                    session_,
                    qro_write_ctrl::Range(-1, start, std::min(start + length, GetLength() - 1),
                                          qro_write_ctrl::Range::FORWARD,
                                          qro_write_ctrl::Range::FORWARD, -1, -1),
                    -1, Pick(GetLength()), &edit);
                break;
        }
        return done ? start : -1;
    }

private:
    // Gives 0 to count - 1. The count must be above zero, because a remainder by zero is
    // undefined.
    int Pick(int count) { return static_cast<int>(random_() % static_cast<unsigned>(count)); }
    int GetLength() const {
        return static_cast<int>(session_.GetDocument()->GetMainStory()->GetRootNode()->GetSize());
    }

    // Must run before the first Edit: it fills both format vectors with three entries, and Pick(3)
    // indexes them without a check.
    void WriteList() {
        const int list = builder_.AddList({{}, {}, {}});
        for (int level = 0; level < 3; ++level) {
            qro_text::ParagraphFormat format;
            format.SetNumberingRefIndex(builder_.AddNumberingRef(list, level));
            listFormats_.push_back(builder_.Add(format));
            qro_text::RunFormat run;
            // The levels get sizes 8, 12 and 16, so a change of run format also changes the
            // layout.
            run.SetSize(8 + 4 * static_cast<float>(level));
            runFormats_.push_back(builder_.Add(run));
        }
        for (int index = 0; index < 20; ++index) {
            // About one paragraph in five gets -1 in place of a list format and so interrupts the
            // items.
            builder_.BeginParagraph(Pick(5) == 0 ? -1 : listFormats_[Pick(3)]);
            builder_.AddText(u"an item with ");
            builder_.AddText(u"big words", runFormats_[Pick(3)]);
            if (Pick(3) == 0)
                builder_.AddComment(u"no", 5);
            if (Pick(4) == 0) {
                builder_.BeginField();
                builder_.AddText(u" DATE ");
                builder_.SeparateField();
                builder_.AddText(u"today");
                builder_.EndField();
            }
            if (Pick(4) == 0)
                builder_.AddTextBox(builder_.AddShape(2000, 1000), u"boxed");
            builder_.EndParagraph();
        }
    }

    std::unique_ptr<qro_text::CompositeNode> MakeContent() {
        auto content = std::make_unique<qro_text::ContentNode>(2, -1);
        // Makes one to three paragraphs, since the loop includes count. The flag is set for all
        // but the last, where chance decides: with a count of 2, the first two have it and the
        // third may not.
        const int count = Pick(3);
        for (int index = 0; index <= count; ++index)
            content->AppendChildNode(qro_text::NodeUtils::CreateParagraphNode(
                u"typed", index < count || Pick(2) == 0, runFormats_[Pick(3)],
                Pick(2) == 0 ? -1 : listFormats_[Pick(3)]));
        return content;
    }

    qro_write_ctrl::WriteDocumentSession& session_;
    DocumentBuilder& builder_;
    std::mt19937 random_;
    std::vector<int> listFormats_;
    std::vector<int> runFormats_;
};

}  // namespace test_support
