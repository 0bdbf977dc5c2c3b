#include <gtest/gtest.h>

#include <functional>
#include <thread>

#include "common/shapes/FillFormat.h"
#include "ctrl/filter/ICancelSignal.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/FormatManager.h"
#include "platform/graphics/WritePDFExport.h"
#include "support/EditedDocument.h"
#include "support/RecordingCanvas.h"
#include "support/TemporaryFolder.h"
#include "write/ctrl/session/WriteNativeInterface.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/ShapePosition.h"

namespace {

constexpr int SHAPE_COUNT = 30;

// A page full of shapes, in line with the text or beside it.
class StoppedDrawingThreadsTest : public testing::TestWithParam<bool> {
protected:
    StoppedDrawingThreadsTest() {
        auto& formats =
            document.session.GetDocument()->GetDrawingGroupContainer().GetFormatManager();
        qro_common::FillFormat fill;
        fill.SetFillType(qro_common::FillFormat::SOLID);
        fill.SetColor(qro_common::ColorValue::Rgb(255, 0, 0));
        const int red = formats.GetFillFormats().Register(fill);
        qro_write::ShapePosition beside;
        beside.SetWrapType(qro_write::ShapePositionValue::IN_FRONT_OF_TEXT);
        document.builder.BeginParagraph();
        for (int count = 0; count < SHAPE_COUNT; ++count) {
            document.builder.AddShape(300, 300, GetParam() ? &beside : nullptr)
                .SetFillFormatIndex(red);
        }
        document.builder.EndParagraph();
        document.Open();
    }

    bool Draw(qro_renderer::Canvas& canvas) {
        auto* facade = static_cast<qro_write_ctrl::WriteNativeInterface*>(
            document.interface.GetModuleNativeInterface(0));
        return facade->DrawPage(id, canvas, 0, 2, 600, 800);
    }

    test_support::EditedDocument document;
    const int id = document.session.GetDocumentId();
};

class ShapeCanvas : public RecordingCanvas {
public:
    explicit ShapeCanvas(std::function<void()> onFirst) : onFirst_(std::move(onFirst)) {}

    void DrawPath(const qro_graphics::Path*) override {
        if (++count == 1)
            onFirst_();
    }

    int count = 0;

private:
    std::function<void()> onFirst_;
};

TEST_P(StoppedDrawingThreadsTest, ClosingWaitsForOneShapeAtMost) {
    ShapeCanvas whole([] {});
    EXPECT_TRUE(Draw(whole));
    ASSERT_GE(whole.count, SHAPE_COUNT);

    std::thread closing;
    ShapeCanvas stopped([&] {
        closing = std::thread([&] { document.interface.Close(0, id); });
        while (!document.session.IsClosing())
            std::this_thread::yield();
    });
    EXPECT_FALSE(Draw(stopped));
    closing.join();
    EXPECT_LE(stopped.count, whole.count / SHAPE_COUNT);
}

class CancelAfter : public qro_ctrl::ICancelSignal {
public:
    CancelAfter(int count, int& asked) : count_(count), asked_(asked) {}
    bool IsCanceled() const override { return ++asked_ > count_; }

private:
    const int count_;
    int& asked_;
};

TEST_P(StoppedDrawingThreadsTest, AnExportIsCancelledBetweenShapes) {
    using qro_ni::STATUS;
    const test_support::TemporaryFolder folder;
    int asked = 0;
    const auto exportPage = [&](int count) {
        return qro_ni::writeSaveAsPDF(document.interface, 0, id, folder.GetPath("out.pdf").c_str(),
                                      0, 1, false, new CancelAfter(count, asked));
    };
    EXPECT_EQ(exportPage(1000), STATUS::SUCCESS);
    EXPECT_GE(asked, SHAPE_COUNT);
    asked = 0;
    EXPECT_EQ(exportPage(SHAPE_COUNT / 2), STATUS::CANCELLED);
    EXPECT_LT(asked, SHAPE_COUNT);
}

INSTANTIATE_TEST_SUITE_P(Places, StoppedDrawingThreadsTest, testing::Bool());

}  // namespace
