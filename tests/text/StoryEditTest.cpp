/*
 * Applies random edits to a tree of paragraphs and tables and to a plain string, then compares the
 * two. EditedStory holds both, with a stack of the edits made. An edit's offset fits only the text
 * as it stood at that moment, so edits are taken back last first, and the original text must
 * return. The seed fixes the choices, so a failing one can be run again, though another standard
 * library may draw different numbers from it.
 */
#include <gtest/gtest.h>

#include <random>

#include "support/StoryNodes.h"

using namespace qro_text;
using namespace test_support;

namespace {

// One edit that can be taken back: an insertion of `text`, or a cut that keeps its piece.
struct Edit {
    int offset;
    std::u16string text;
    // Null for an insertion, which is how TakeBack tells the two kinds apart.
    std::unique_ptr<CompositeNode> piece;
    // Set by Extract for a cut and handed to Insert when the piece goes back.
    int depth = 0;
};

class EditedStory {
public:
    explicit EditedStory(unsigned int seed) : random_(seed), body_(NODE_BODY) {
        auto* section = new BlockNode(NODE_SECTION);
        body_.AppendChildNode(section);
        section->Append(MakeParagraph(u"first", true), nullptr);
        section->Append(MakeTable({{u"a", u"bb"}, {u"ccc", u"dddd"}}), nullptr);
        section->Append(MakeParagraph(u"between", true), nullptr);
        section->Append(MakeTable({{u"one", u"two", u"three"}}), nullptr);
        section->Append(MakeParagraph(u"last", true), nullptr);
        text_ = GetLeafText(body_);
    }

    void Step() {
        // Of ten values, three take an edit back, four insert and three cut. With no edits on the
        // stack the first three insert too, and a text under ten units isn't cut.
        const int kind = Pick(0, 9);
        if (kind < 3 && !edits_.empty())
            TakeBack();
        else if (kind < 7 || text_.size() < 10)
            InsertContent();
        else
            Cut(false);
    }
    // A cut that may begin and end in the middle of different cells.
    void CutAnywhere() { Cut(true); }
    void TakeBackAll() {
        while (!edits_.empty())
            TakeBack();
    }

    // Empty when the tree is sound and equals the plain text.
    std::string Check() const {
        const std::string fault = FindInconsistency(body_);
        if (!fault.empty())
            return fault;
        return GetLeafText(body_) == text_ ? "" : "the text differs";
    }
    const std::u16string& GetText() const { return text_; }
    const BlockNode& GetBody() const { return body_; }

private:
    int Pick(int low, int high) {
        return std::uniform_int_distribution<int>(low, high)(random_);
    }

    std::u16string PickWord() {
        std::u16string word(Pick(1, 5), u' ');
        for (char16_t& unit : word)
            unit = static_cast<char16_t>(Pick('a', 'z'));
        return word;
    }

    void InsertContent() {
        // The highest offset is that of the last unit, so nothing lands behind the final paragraph
        // break. Cut spares that unit as well, so the loop below can always find a valid place.
        int offset = Pick(0, static_cast<int>(text_.size()) - 1);
        // No caret stands between a row's last cell and its end.
        while (body_.GetChildNode(offset, NODE_NONE)->GetNodeType() == NODE_ROW_BREAK)
            offset = Pick(0, static_cast<int>(text_.size()) - 1);
        ContentNode content(2, -1);
        for (int blocks = Pick(0, 2); blocks > 0; --blocks) {
            if (Pick(0, 3) == 0)
                content.Append(MakeTable({{PickWord(), PickWord()}}), nullptr);
            else
                content.Append(MakeParagraph(PickWord(), true, Pick(0, 1)), nullptr);
        }
        // Keeps the content from being empty: with no blocks, a paragraph without a break is
        // added, and half the time one follows whole blocks too.
        if (content.GetChildCount() == 0 || Pick(0, 1) == 0)
            content.Append(MakeParagraph(PickWord(), false, Pick(0, 1)), nullptr);

        Edit edit{offset, GetLeafText(content), nullptr};
        ASSERT_TRUE(body_.Insert(offset, &content, -1, nullptr));
        EXPECT_EQ(GetLeafText(content), edit.text) << "the source must keep clones";
        text_.insert(offset, edit.text);
        edits_.push_back(std::move(edit));
    }

    // Removals never take the end of a cell or row without the whole of it. Unless `mayCross`, they
    // don't reach across the border of one either.
    static bool IsRemovable(const CompositeNode& node, int start, int end, bool mayCross) {
        for (int i = 0; i < node.GetChildCount(); ++i) {
            const Node* child = node.GetChildNode(i);
            // A child's start counts from its parent, so the range is converted to the child's own
            // offsets before going down.
            const int from = start - child->GetStart();
            const int to = end - child->GetStart();
            const int size = static_cast<int>(child->GetSize());
            const bool apart = to <= 0 || from >= size;
            const bool covers = from <= 0 && to >= size;
            if (child->IsLeaf() || apart || covers)
                continue;
            const int type = child->GetNodeType();
            const bool crosses = from < 0 || to > size;
            // In a cell of 3 units, 1 to 3 is refused because it takes the end but not the whole,
            // 0 to 2 goes on to the children, and 0 to 3 was already passed as covered. A range
            // that reaches over the border depends on `mayCross` alone at this level.
            if ((type == NODE_ROW || type == NODE_CELL) && (crosses ? !mayCross : to == size))
                return false;
            if (!IsRemovable(static_cast<const CompositeNode&>(*child), from, to, mayCross))
                return false;
        }
        return true;
    }

    void Cut(bool mayCross) {
        const int size = static_cast<int>(text_.size());
        const int start = Pick(0, size - 2);
        // One time in four the length may run up to the last unit, otherwise it is 12 at most. As
        // start is no more than size - 2, the upper limit is at least 1.
        const int length = Pick(1, std::min(size - 1 - start, Pick(0, 3) == 0 ? size : 12));
        if (!IsRemovable(body_, start, start + length, mayCross))
            return;
        Edit edit{start, text_.substr(start, length), nullptr};
        edit.piece.reset(body_.Extract(start, length, edit.depth, nullptr));
        ASSERT_TRUE(edit.piece);
        EXPECT_EQ(GetLeafText(*edit.piece), edit.text);
        EXPECT_EQ(FindInconsistency(*edit.piece), "");
        // Content of a block goes back between blocks, not into one.
        const int type = edit.piece->GetNodeType();
        // The wrapper adds a level above the piece, so the depth drops by one to match.
        if (type == NODE_PARAGRAPH || type == NODE_TABLE) {
            auto content = std::make_unique<ContentNode>(1, -1);
            content->Append(edit.piece.release(), nullptr);
            edit.piece = std::move(content);
            --edit.depth;
        }
        text_.erase(start, length);
        edits_.push_back(std::move(edit));
    }

    void TakeBack() {
        // Moved out first, since pop_back destroys the element and the piece it owns.
        Edit edit = std::move(edits_.back());
        edits_.pop_back();
        if (edit.piece) {
            EXPECT_TRUE(body_.Insert(edit.offset, edit.piece.get(), edit.depth, nullptr));
            text_.insert(edit.offset, edit.text);
            return;
        }
        int depth = 0;
        const int length = static_cast<int>(edit.text.size());
        // The extracted node belongs to the caller. Its depth isn't kept, as it won't be inserted
        // again.
        delete body_.Extract(edit.offset, length, depth, nullptr);
        text_.erase(edit.offset, length);
    }

    std::mt19937 random_;
    BlockNode body_;
    std::u16string text_;
    std::vector<Edit> edits_;
};

TEST(StoryEditTest, RandomEditsAndTheirReversalsEqualPlainText) {
    for (unsigned int seed = 0; seed < 400; ++seed) {
        EditedStory story(seed);
        const std::u16string original = story.GetText();
        for (int step = 0; step < 25; ++step) {
            story.Step();
            ASSERT_EQ(story.Check(), "") << "seed " << seed << ", step " << step;
        }
        story.TakeBackAll();
        ASSERT_EQ(story.Check(), "") << "seed " << seed;
        ASSERT_EQ(story.GetText(), original);
    }
}

TEST(StoryEditTest, CutsAcrossCellsAndTablesGiveAllTextBack) {
    for (unsigned int seed = 0; seed < 3000; ++seed) {
        // A fresh story for each seed gets at most one cut. A range that IsRemovable refuses
        // changes nothing, and the checks then hold for the untouched story.
        EditedStory story(seed);
        const std::u16string original = story.GetText();
        story.CutAnywhere();
        ASSERT_EQ(story.Check(), "") << "seed " << seed;
        story.TakeBackAll();
        ASSERT_EQ(story.Check(), "") << "seed " << seed;
        ASSERT_EQ(story.GetText(), original);
    }
}

} // namespace
