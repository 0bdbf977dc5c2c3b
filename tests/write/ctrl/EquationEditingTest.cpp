/*
 * Runs commands on things that stand inside the numerator of a fraction and checks that the
 * equation keeps its parts. Equation builds one document around whatever a test adds behind the b,
 * and DescribeParts turns the result into a string with a pair of brackets for each container. The
 * tests compare such strings, so a letter that slips into another part shows up as well as one
 * that is lost.
 */
#include <gtest/gtest.h>

#include <functional>

#include "math/model/MathContent.h"
#include "math/model/MathFNode.h"
#include "math/model/MathPlainNodes.h"
#include "support/DocumentState.h"
#include "support/EditedDocument.h"
#include "support/EquationWriter.h"
#include "write/model/Story.h"
#include "write/model/nodes/ShapeNode.h"

using test_support::DocumentBuilder;
using test_support::EditedDocument;

namespace {

using namespace qro_math;
using qro_text::ParagraphNode;
using qro_write_ctrl::ActionId;

// The text, with each part of an equation in brackets. Other characters are left out.
std::string describe(const ParagraphNode& paragraph, const MathContent::Item& item) {
    std::string text = "(";
    for (const MathContent::Item& part : MathContent::GetItems(paragraph, item)) {
        if (part.container) {
            text += describe(paragraph, part);
            continue;
        }
        for (int position = part.start; position < part.end; ++position) {
            // Keeps printable ASCII. The marks of a field, such as 0x13 and 0x15, lie below the
            // space and drop out, while its code and its result both stay in the text.
            if (const char16_t c = paragraph.GetText()[position]; c >= u' ' && c < 0x7F)
                text += static_cast<char>(c);
        }
    }
    return text + ")";
}

// a + b/c + z, with something behind b, and ordinary text behind the equation.
struct Equation : EditedDocument {
    explicit Equation(
        const std::function<void(DocumentBuilder&, test_support::EquationWriter&)>& add) {
        ParagraphNode& paragraph = builder.BeginParagraph();
        test_support::EquationWriter equation(paragraph);
        equation.Begin<MathNode>();
        equation.AddText(u"a");
        equation.Begin<MathFNode>();
        equation.Begin<MathNumNode>();
        equation.AddText(u"b");
        // The numerator is still open here, so whatever the callback adds lands behind the b and
        // within the same part. The builder and the equation writer fill one paragraph, so the
        // order of their calls is the order in the text.
        add(builder, equation);
        equation.End();
        equation.Add<MathDenNode>(u"c");
        equation.End();
        equation.AddText(u"z");
        equation.End();
        builder.AddText(u" after");
        builder.EndParagraph();
        builder.AddParagraph(u"end");
        // Tells the session that a document was opened, which renews date fields.
        // PartsFollowFieldsThatAreRenewed rests on this call, since it runs no command.
        session.OnDocumentOpenSuccessed();
        Open();
    }

    std::string DescribeParts() {
        const qro_write::Story& body = *session.GetDocument()->GetMainStory();
        // Checks the tree of nodes first, because a string that looks right could still come from
        // a broken tree.
        EXPECT_EQ(test_support::FindBrokenNode(body), "");
        const auto& paragraph = static_cast<const ParagraphNode&>(
            *body.GetRootNode()->GetChildNode(0, qro_text::NODE_PARAGRAPH, false));
        // The equation must be the first child of the first paragraph. A cast to a reference
        // throws if something else stands there, so the test fails instead of reading a wrong
        // node.
        auto& equation = dynamic_cast<MathContainerNode&>(*paragraph.GetChildNode(0));
        return describe(paragraph, MathContent::GetItem(paragraph, equation));
    }
    // Stops before the mark of the last paragraph, which is the last character of the text.
    void SelectAll() { Select(0, static_cast<int>(GetText().size()) - 1); }
};

// Both writers take turns: the builder sets the marks of the field, the equation writer the text
// between them. Code must come before SeparateField and the result after it.
void addField(DocumentBuilder& builder, test_support::EquationWriter& equation,
              std::u16string_view code, std::u16string_view result) {
    builder.BeginField();
    equation.AddText(code);
    builder.SeparateField();
    equation.AddText(result);
    builder.EndField();
}

TEST(EquationEditingTest, PartsKeepWhatTheyHold) {
    using Writer = test_support::EquationWriter;
    // Each case names what is added behind b, the command that acts on it, and the parts that must
    // be left. Where the added thing is removed, the string is that of the plain equation.
    const struct {
        const char* name;
        std::function<void(DocumentBuilder&, Writer&)> add;
        std::function<bool(Equation&)> command;
        std::string left;
    } cases[] = {
        {"a comment", [](DocumentBuilder& builder, Writer&) { builder.AddComment(u"why", 1); },
         [](Equation& edited) { return edited.RunReversibly(ActionId::DELETE_COMMENT, 0); },
         "(a((b)(c))z)"},
        {"a shape", [](DocumentBuilder& builder, Writer&) { builder.AddShape(200, 200); },
         [](Equation& edited) {
             // The command wants the id of the shape, which is known only once the document has
             // been built.
             const int shape = edited.session.GetDocument()
                                   ->GetMainStory()
                                   ->GetShapeNodeList()
                                   .front()
                                   ->GetShapeId();
             return edited.RunReversibly(ActionId::REMOVE_SHAPE, -1, shape, 1, false);
         },
         "(a((b)(c))z)"},
        {"a link",
         [](DocumentBuilder& builder, Writer& equation) {
             addField(builder, equation, u" HYPERLINK \"http://a\" ", u"x");
         },
         [](Equation& edited) {
             edited.SelectAll();
             return edited.RunReversibly(ActionId::DELETE_HYPERLINK);
         },
         "(a((bx)(c))z)"},
        {"a field",
         [](DocumentBuilder& builder, Writer& equation) {
             addField(builder, equation, u" NUMPAGES ", u"7777");
         },
         [](Equation& edited) {
             edited.SelectAll();
             // The old result 7777 gives way to 1, as the document has a single page. With the
             // marks left out, b, the code and the new result read "b NUMPAGES 1".
             return edited.RunReversibly(ActionId::UPDATE_FIELD);
         },
         "(a((b NUMPAGES 1)(c))z)"},
    };
    for (const auto& [name, add, command, left] : cases) {
        SCOPED_TRACE(name);
        // A new document for each case, so that no command meets the leftovers of the one before.
        Equation document(add);
        EXPECT_TRUE(command(document));
        EXPECT_EQ(document.DescribeParts(), left);
    }
}

// Dates change without a command.
TEST(EquationEditingTest, PartsFollowFieldsThatAreRenewed) {
    Equation document([](DocumentBuilder& builder, auto& equation) {
        addField(builder, equation, u" DATE \\@ \"yyyy\" ", u"long ago");
    });
    const std::string text = document.DescribeParts();
    EXPECT_EQ(text.find("long ago"), text.npos);
    // The year depends on the day of the run, so only the tail is compared: the end of the
    // numerator, then (c), the end of the fraction, z and the end of the equation.
    EXPECT_TRUE(text.ends_with(")(c))z)")) << text;
}

}  // namespace
