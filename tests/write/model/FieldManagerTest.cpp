/*
 * Checks how a FieldManager finds, replaces and releases fields, and how a Field treats its data
 * and switches. The fixture lays out one paragraph of single-character nodes in which begin,
 * separator and end marks stand at chosen positions. Fields and marks point to each other, and the
 * searches go by the positions of the marks. AddAll has to run before the searches, since the
 * constructor only builds the nodes and leaves the manager empty.
 */
#include <gtest/gtest.h>

#include "common/OleData.h"
#include "text/nodes/ContentNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/annotations/Field.h"
#include "write/model/annotations/FieldManager.h"
#include "write/model/nodes/BeginFieldNode.h"
#include "write/model/nodes/EndFieldNode.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SeparateFieldNode.h"

using namespace qro_write;

namespace {

using Fields = std::vector<Field*>;

Fields Take(std::unique_ptr<Fields> found) {
    return found ? *found : Fields();
}

// Fields in one long paragraph. Two are nested, and the third begins in the outer one's result.
class FieldManagerTest : public testing::Test {
protected:
    FieldManagerTest() {
        root_.Append(new qro_text::ParagraphNode(100, 20, -1), nullptr);
        // The keys are positions. a_ runs from 10 to 50 with its result after 40, b_ lies from 20
        // to 30 within the instruction of a_, and c_ runs from 45 to 70, beyond the end of a_, and
        // has no separator.
        const std::map<int, Mark> marks = {
            {10, {BEGIN, a_}},     {40, {SEPARATOR, a_}}, {50, {END, a_}},   {20, {BEGIN, b_}},
            {25, {SEPARATOR, b_}}, {30, {END, b_}},       {45, {BEGIN, c_}}, {70, {END, c_}},
        };
        auto& paragraph = static_cast<qro_text::ParagraphNode&>(*root_.GetChildNode(0));
        // Each pass appends one node of length 1, so the loop counter is also the text position
        // that the tests use.
        for (int position = 0; position < 80; ++position) {
            const auto mark = marks.find(position);
            if (mark != marks.end())
                AppendMark(paragraph, mark->second);
            else
                qro_write::NodeUtils::AppendTextNode(paragraph, u"x", nullptr, 0);
        }
    }

    void AddAll() {
        // Added back to front, the fields must still be listed by their begin position, as a_, b_,
        // c_.
        for (Field* field : {c_, b_, a_})
            manager_.Add(field);
        manager_.UpdateFields();
    }

    enum Kind { BEGIN, SEPARATOR, END };
    struct Mark {
        Kind kind;
        Field* field;
    };

    // The link is made in both directions: the node gets its field when it is constructed, and the
    // field is then told its node. A field with only one side would have no position to be found
    // by.
    static void AppendMark(qro_text::ParagraphNode& paragraph, const Mark& mark) {
        if (mark.kind == BEGIN) {
            auto* node = new BeginFieldNode(0, mark.field);
            qro_write::NodeUtils::AppendBeginFieldNode(paragraph, *node, nullptr);
            mark.field->SetBeginNode(node);
        } else if (mark.kind == SEPARATOR) {
            auto* node = new SeparateFieldNode(0, mark.field);
            qro_write::NodeUtils::AppendSeparateFieldNode(paragraph, *node, nullptr);
            mark.field->SetSeparatorNode(node);
        } else {
            auto* node = new EndFieldNode(0, mark.field);
            qro_write::NodeUtils::AppendEndFieldNode(paragraph, *node, nullptr);
            mark.field->SetEndNode(node);
        }
    }

    qro_text::ContentNode root_{2, -1};
    Field* a_ = new Field(41);
    Field* b_ = new Field(64);
    Field* c_ = new Field;
    FieldManager manager_;
};

TEST_F(FieldManagerTest, FindsFieldsAroundPositionsAndRanges) {
    AddAll();
    EXPECT_EQ(manager_.GetAllFields(), (Fields{a_, b_, c_}));
    EXPECT_EQ(manager_.FindOuterField(25), a_);
    // Both a_ and b_ contain 25, and the inner one is the narrower. At 40 only a_ is left, as b_
    // ends at 30 and c_ begins at 45.
    EXPECT_EQ(manager_.FindInnerField(25), b_);
    EXPECT_EQ(manager_.FindInnerField(40), a_);
    EXPECT_EQ(manager_.FindInnerField(75), nullptr);
    // The length has to include the end mark: 20 to 30 are 11 positions, so a length of 10 misses
    // the field.
    EXPECT_EQ(manager_.FindField(20, 11), b_);
    EXPECT_EQ(manager_.FindField(20, 10), nullptr);

    // 22 to 24 lies inside both a_ and b_, but only the innermost is reported. 5 to 24 reports
    // both, as both begin there. When nothing is found, the result is null and not an empty list.
    EXPECT_EQ(Take(manager_.FindFields(22, 3)), Fields{b_});
    EXPECT_EQ(Take(manager_.FindFields(5, 20)), (Fields{a_, b_}));
    EXPECT_EQ(manager_.FindFields(0, 5), nullptr);
    // 28 is in the result of b_ but still in the instruction of a_. Without a separator everything
    // in c_ up to its end counts as instruction, so 60 finds it, while 42 is in the result of a_.
    EXPECT_EQ(Take(manager_.FindFieldsOfInstruction(28, 1)), Fields{a_});
    EXPECT_EQ(Take(manager_.FindFieldsOfInstruction(60, 1)), Fields{c_});
    EXPECT_EQ(manager_.FindFieldsOfInstruction(42, 1), nullptr);

    // c_ begins only at 45, but it crosses the end of a_, which contains 25, and so is drawn in.
    // It doesn't work the other way round: 55 lies in c_ alone and doesn't bring in a_.
    EXPECT_EQ(Take(manager_.FindIntersectedFields(25, 1)), (Fields{a_, b_, c_}));
    EXPECT_EQ(Take(manager_.FindIntersectedFields(55, 1)), Fields{c_});

    // A field is reported when the range holds some of its marks but not all: 15 to 24 has only
    // the begin of b_, and 40 only the separator of a_. 51 to 60 lies inside c_ without touching a
    // mark.
    EXPECT_EQ(Take(manager_.FindInvalidFields(15, 10)), Fields{b_});
    EXPECT_EQ(Take(manager_.FindInvalidFields(40, 1)), Fields{a_});
    EXPECT_EQ(manager_.FindInvalidFields(0, 0), nullptr);
    EXPECT_EQ(manager_.FindInvalidFields(51, 10), nullptr);

    int start = 25;
    int end = 26;
    EXPECT_TRUE(manager_.ConfirmIntersectedBounds(start, end));
    // The bounds grow over all three fields, from the begin of a_ at 10 to just behind the end of
    // c_ at 70. When no field is touched they stay as they were.
    EXPECT_EQ(std::pair(start, end), std::pair(10, 71));
    start = end = 75;
    EXPECT_FALSE(manager_.ConfirmIntersectedBounds(start, end));
    EXPECT_EQ(std::pair(start, end), std::pair(75, 75));
}

TEST_F(FieldManagerTest, FieldsLeaveTheListWithOrWithoutBeingDeleted) {
    AddAll();
    manager_.Add(a_);
    EXPECT_EQ(manager_.GetAllFields().size(), 3u);

    // It is built on the marks of b_, which is how Replace knows what to exchange. b_ comes back
    // to the caller, and a second call finds the new field already in place and returns null.
    auto* newField = new Field(b_->GetBeginNode(), b_->GetSeparatorNode(), b_->GetEndNode());
    EXPECT_EQ(manager_.Replace(newField), b_);
    EXPECT_EQ(manager_.Replace(newField), nullptr);
    EXPECT_EQ(manager_.GetAllFields().size(), 3u);
    EXPECT_EQ(manager_.FindInnerField(25), newField);
    EXPECT_EQ(manager_.Replace(nullptr), nullptr);

    manager_.RemoveFields({newField});
    // With newField gone nothing has these marks any more, so Replace returns null but still puts
    // b_ into the list.
    EXPECT_EQ(manager_.Replace(b_), nullptr);
    EXPECT_EQ(manager_.FindInnerField(25), b_);

    // ClearFields only empties the list, so the pointers are copied beforehand to delete the
    // fields afterwards.
    const Fields cleared = manager_.GetAllFields();
    manager_.ClearFields(manager_.GetAllFields());
    EXPECT_TRUE(manager_.GetAllFields().empty());
    for (const Field* field : cleared)
        delete field;
}

TEST(FieldTest, OwnsItsData) {
    Field field(Field::EMBED);
    auto* object = new qro_common::OleData;
    field.SetData(Field::EMBED, new qro_common::OleData);
    field.SetData(Field::EMBED, object);
    // Setting the object that is already there must not delete it, since it is used right after
    // this.
    field.SetData(Field::EMBED, object);
    object->SetShapeId(9);
    field.SetFlag(Field::FLAG_LOCKED, true);
    field.SetToldType(Field::EMBED);

    const std::unique_ptr<Field> copy(field.Clone());
    const auto* copied = static_cast<const qro_common::OleData*>(copy->GetData(Field::EMBED));
    EXPECT_NE(copied, object);
    EXPECT_EQ(copied->GetShapeId(), 9);
    EXPECT_EQ(copy->GetFlags(), 16);
    EXPECT_EQ(copy->GetType(), 28);
    EXPECT_EQ(copy->GetToldType(), 28);

    // ClearData lets go of the object without deleting it, which is why the test deletes it
    // itself.
    field.ClearData(Field::EMBED);
    EXPECT_EQ(field.GetData(Field::EMBED), nullptr);
    delete object;
    EXPECT_EQ(field.GetSeparatorPos(), -1);
}

TEST(FieldTest, KnowsTheGeneralSwitches) {
    const Field field;
    bool takesArgument = true;
    EXPECT_TRUE(field.CheckSpecificSwitch(u'!', takesArgument));
    EXPECT_FALSE(takesArgument);
    for (const char16_t character : {u'#', u'*', u'@'}) {
        // Reset before each call, so that a true afterwards can only come from the switch. For the
        // unknown letter below, the flag is still true afterwards.
        takesArgument = false;
        EXPECT_TRUE(field.CheckSpecificSwitch(character, takesArgument));
        EXPECT_TRUE(takesArgument);
    }
    EXPECT_FALSE(field.CheckSpecificSwitch(u'h', takesArgument));
    EXPECT_TRUE(takesArgument);
}

}  // namespace
