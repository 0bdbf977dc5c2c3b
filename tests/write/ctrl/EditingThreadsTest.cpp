#include <atomic>
#include <functional>
#include <random>
#include <thread>

#include <gtest/gtest.h>

#include "support/EditedDocument.h"
#include "support/RecordingCanvas.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/actions/WriteActionHandler.h"
#include "write/ctrl/editing/EditAction.h"
#include "write/ctrl/editing/edits/RangeEditing.h"

using namespace qro_write_ctrl;

namespace {

// Types a word, or deletes what stands at the place.
class Change : public EditAction<int, bool> {
public:
    using EditAction::EditAction;
    static constexpr unsigned int ID = 999002;

    bool Edit(EditScope& scope, int start, bool typed) override {
        WriteDocumentSession& session = scope.GetSession();
        if (!typed)
            return RemoveNodes(session, -1, start, 40, &scope.GetEdit());
        std::unique_ptr<qro_text::CompositeNode> text(
            qro_text::NodeUtils::CreateParagraphNode(u"word ", false, 0, -1));
        return insertContentsTo(session, -1, start, std::move(text), &scope.GetEdit());
    }
};

// The screen is drawn and scrolled while the user types, and the background layout goes on between.
TEST(EditingThreadsTest, PagesAreDrawnWhileTheyChange) {
    test_support::EditedDocument document;
    static_cast<WriteActionHandler&>(*document.interface.GetActionContext(0)->GetActionHandler())
        .Register<Change>(Change::ID);
    for (int index = 0; index < 60; ++index)
        document.builder.AddParagraph(std::u16string(400, u'a' + index % 26));
    document.Open();

    std::atomic<bool> ended = false;
    std::thread screen([&] {
        for (int page = 0; !ended; page = (page + 1) % 8) {
            RecordingCanvas canvas;
            document.Run(ActionId::DRAW_PAGE, static_cast<qro_renderer::Canvas*>(&canvas), page, 2,
                         600.0f, 800.0f);
        }
    });
    std::mt19937 random(1);
    for (int step = 0; step < 60; ++step) {
        const int place = static_cast<int>(random() % 15000);
        if (step % 5 == 4)
            document.Run(ActionId::UNDO, 2, true);
        else
            EXPECT_TRUE(document.Run(Change::ID, place, step % 3 != 0));
    }
    ended = true;
    screen.join();
    document.ExpectFreshPages();
}

}  // namespace
