/*
 * Checks which shapes get bitmaps drawn in the background, in which order, and how that work gets
 * along with edits. The fixture lays out eight pages with a reflected shape on each. Requests put
 * shapes into the requester's queue, from which a worker takes them to fill the cache. Tests that
 * look only at the queue or at the states set the session to closing, so that no worker competes
 * with them, and the others let the worker run. Whoever deletes a shape holds the layout tree
 * mutex and makes the requester forget the shape first.
 */
#include "write/ctrl/render/DrawingCacheRequester.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <memory>
#include <semaphore>
#include <vector>

#include "base/environment/Environment.h"
#include "common/graphics/Bitmap.h"
#include "common/graphics/BitmapDecoder.h"
#include "common/graphics/BitmapFactory.h"
#include "common/shapes/FillFormat.h"
#include "common/shapes/ImageFill.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/layout/AutoShapeLayout.h"
#include "drawing/ctrl/layout/GroupShapeLayout.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/PictureFiles.h"
#include "platform/graphics/SkiaBitmapDecoder.h"
#include "support/TestLayout.h"
#include "write/ctrl/session/Relayout.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/drawing/WriteTextBox.h"

using namespace qro_write_ctrl;
using qro_drawing::AutoShape;
using Manager = qro_drawing_ctrl::DrawingCacheManager;

namespace {

constexpr int PAGE_COUNT = 8;

// A document with a reflected shape on each page.
class DrawingCacheRequesterThreadsTest : public testing::Test {
protected:
    DrawingCacheRequesterThreadsTest() {
        qro_text::ParagraphFormat format;
        format.SetPageBreakBefore(true);
        const int newPage = layout_.builder.Add(format);
        session_.GetDocument()
            ->GetDrawingGroupContainer()
            .GetFormatManager()
            .GetReflectionFormats()
            .Register({});
        for (int page = 0; page < PAGE_COUNT; ++page) {
            // The first paragraph does without the page break, so that the shape with index n
            // stands on page n.
            layout_.builder.BeginParagraph(page > 0 ? newPage : -1);
            shapes_.push_back(&layout_.builder.AddShape(500, 500));
            shapes_.back()->SetReflectionFormatIndex(0);
            layout_.builder.EndParagraph();
        }
        layout_.Layout();
        view_.SetSize(100, 100);
        view_.SetZoom(1);
    }

    // The view begins 100 twips below the top of the first page and ends 200 twips below the top
    // of the last, so just these pages are visible. The assertions guard the tests against other
    // page sizes or gaps.
    void ShowPages(int first, int last) {
        // Pixels for one twip, for instance 96 / 1440 = 1/15. Cutting the position to a whole
        // pixel then moves it up by less than 15 twips, which the 100 above leave room for.
        const float pixels = qro_base::Environment::GetInstance()->GetScreenResolution() / 1440.0f;
        const float top = layout_.GetPage(first).GetY() + 100;
        view_.SetSize(100, (layout_.GetPage(last).GetY() + 200 - top) * pixels);
        view_.MoveTo(0, static_cast<int>(top * pixels));
        ASSERT_EQ(view_.GetFirstVisiblePageIndex(), first);
        ASSERT_EQ(view_.GetLastVisiblePageIndex(), last);
    }

    // The pages of the shapes that wait, in the order in which they would be drawn.
    std::vector<int> TakePages() {
        std::vector<int> pages;
        while (const auto layout = requester_.GetShapeLayout()) {
            const auto found = std::find(shapes_.begin(), shapes_.end(), &layout->GetShape());
            // A shape that isn't in the list gives 8, the size of the list, and so can't pass for
            // a page.
            pages.push_back(static_cast<int>(found - shapes_.begin()));
        }
        return pages;
    }

    // It shows after the next pass.
    void AddText(AutoShape& shape) {
        layout_.builder.AddTextBox(shape, u"MMMM");
        // The shape has a layout without the text already. It is marked as changed and its stale
        // layout removed, so the caller has to run layout_.Layout() before anything is drawn.
        session_.GetLayoutChanges().AddShape(shape);
        session_.GetLayoutChanges().RemoveStaleLayouts();
    }

    void MakeValid(const AutoShape& shape, Manager::Type type) {
        // Takes the steps of a drawing without drawing: the entry is created, gets no bitmaps and
        // is declared done, which makes it valid.
        cache_.Create(shape.GetShapeId(), type);
        cache_.SetCache(shape.GetShapeId(), type, nullptr, nullptr);
        cache_.Done(shape.GetShapeId(), type);
    }

    // The references below lead into this object, so it has to be declared before them.
    test_support::TestLayout layout_;
    WriteDocumentSession& session_ = layout_.session;
    WriteDocumentView& view_ = *session_.GetDocumentView();
    Manager& cache_ = view_.GetDrawingCacheManager();
    DrawingCacheRequester& requester_ = session_.GetDrawingCacheRequester();
    std::vector<AutoShape*> shapes_;
};

TEST_F(DrawingCacheRequesterThreadsTest, QueuesWhatAScrollMakesVisible) {
    session_.SetClosing(true);  // so that no worker takes from the queue
    using Pages = std::vector<int>;
    ShowPages(3, 5);
    // The arguments are the pages visible before, and the view now shows 3 to 5. These come first,
    // from the last to the first, and then page 6, the next one in the direction of the scroll.
    requester_.RequestCache(2, 4);
    EXPECT_EQ(TakePages(), (Pages{5, 4, 3, 6}));
    // Coming from pages 4 to 6 is a scroll upwards, so page 2 is prepared instead of page 6.
    requester_.RequestCache(4, 6);
    EXPECT_EQ(TakePages(), (Pages{5, 4, 3, 2}));
    // Nothing is queued for an unchanged range, nor for one whose first page lies after its last.
    requester_.RequestCache(3, 5);
    requester_.RequestCache(5, 4);
    EXPECT_EQ(TakePages(), Pages());
    MakeValid(*shapes_[4], Manager::REFLECTION);
    // With -1 there is no earlier range and so no direction, and only visible pages are queued.
    // Page 4 is left out because its reflection is valid.
    requester_.RequestCache(-1, -1);
    EXPECT_EQ(TakePages(), (Pages{5, 3}));

    // A shape waits once, and the last request comes first.
    for (const int page : {1, 2, 1})
        requester_.PushShapeLayout(view_.GetShapeLayouts(), shapes_[page]);
    EXPECT_EQ(TakePages(), (Pages{1, 2}));
    // Both indexes lie just outside the pages 0 to 7 and are ignored.
    requester_.PushShapeLayoutForRequest(PAGE_COUNT);
    requester_.PushShapeLayoutForRequest(-1);
    EXPECT_EQ(TakePages(), Pages());
}

TEST_F(DrawingCacheRequesterThreadsTest, KnowsWhichBitmapsAreMissingOrOutdated) {
    session_.SetClosing(true);
    auto* shape = new AutoShape;
    shape->SetShapeId(5000);
    shape->SetImageFormatIndex(0);
    shape->SetGlowFormatIndex(0);
    shape->SetOuterShadowFormatIndex(0);
    shape->SetReflectionFormatIndex(0);
    qro_drawing::GroupShape group;
    group.AddChild(new AutoShape);
    // A group is judged by the shapes in it, and one without picture and effects needs no bitmap.
    EXPECT_FALSE(requester_.IsNeedCache(cache_, &group));
    group.AddChild(shape);
    EXPECT_TRUE(requester_.IsNeedCache(cache_, &group));
    EXPECT_FALSE(requester_.IsInvalidCache(cache_, &group));  // missing isn't outdated

    const auto getStates = [&] {
        std::vector<int> states;
        // In the lists below, 3 is what a finished bitmap has, 5 an outdated one, and 4 is what
        // all types get when the picture is invalidated while it is being made.
        for (const int type : {0, 1, 2, 3})
            states.push_back(cache_.GetStatus(5000, Manager::Type(type)));
        return states;
    };
    const auto makeAllValid = [&] {
        for (const int type : {0, 1, 2, 3})
            MakeValid(*shape, Manager::Type(type));
    };
    using States = std::vector<int>;
    makeAllValid();
    EXPECT_FALSE(requester_.IsNeedCache(cache_, &group));
    // The last argument limits the call to shapes with text, and this one has no text box yet, so
    // nothing changes.
    requester_.InvalidateCache(&group, Manager::OUTER_SHADOW, true, true);  // no text
    EXPECT_EQ(getStates(), (States{3, 3, 3, 3}));
    // Without that limit the shape is reached through its group. The two types before the shadow
    // keep their bitmaps, while the shadow and the type after it become outdated.
    requester_.InvalidateCache(&group, Manager::OUTER_SHADOW, true, false);
    EXPECT_EQ(getStates(), (States{3, 3, 5, 5}));
    EXPECT_TRUE(requester_.IsInvalidCache(cache_, &group));

    // Effects of a picture that is being made have to be made again after it.
    makeAllValid();
    shape->SetClientTextbox(new qro_write::WriteTextBox(0));
    // Deleting and creating the entry puts the picture back into the state of being made.
    cache_.Delete(5000, Manager::IMAGE);
    cache_.Create(5000, Manager::IMAGE);
    requester_.InvalidateCache(shape, Manager::IMAGE, false, true);
    EXPECT_EQ(getStates(), (States{4, 4, 4, 4}));

    // The host makes the picture of a chart.
    shape->SetShapeType(qro_drawing::ShapeValue::HOST_CONTROL);
    cache_.Delete(5000, Manager::IMAGE);
    // There is no entry for the picture any more, and invalidating must not bring one back for
    // this type of shape.
    requester_.InvalidateCache(shape, Manager::IMAGE, false, false);
    EXPECT_EQ(cache_.GetStatus(5000, Manager::IMAGE), Manager::NONE);
}

TEST_F(DrawingCacheRequesterThreadsTest, DrawsUntilItIsStoppedAndGoesOnLater) {
    constexpr int DRAWN = qro_ctrl::EventCode::SHAPE_IMAGE_DRAWN;
    auto& notifier = layout_.interface.notifier;
    // The small view shows page 0 alone, so one shape is drawn and one event is sent.
    requester_.RequestCache(-1, -1);
    session_.WaitForAllWorkers();
    EXPECT_EQ(notifier.Take(), (std::vector<test_support::HostEvent>{{DRAWN, 0, 0, 0}}));

    // A stop holds for the work of that moment only. The request for shape 4 sets a worker going
    // again, which also draws shape 3 from the queue, hence two events.
    session_.StopBackgroundJob();
    requester_.PushShapeLayout(view_.GetShapeLayouts(), shapes_[3]);
    cache_.Invalidate(shapes_[4]->GetShapeId(), Manager::REFLECTION, false);
    requester_.ValidateCache(shapes_[4]);
    session_.WaitForAllWorkers();
    EXPECT_EQ(notifier.Take().size(), 2u);

    requester_.PushShapeLayout(view_.GetShapeLayouts(), shapes_[3]);
    // Shape 3 is queued without a request to draw it, and once this call returns nothing may be
    // left waiting.
    CheckBackgroundLayouting(&session_);
    EXPECT_EQ(requester_.GetShapeLayout(), nullptr);
}

// Shapes without fill and line show nothing but their text.
TEST_F(DrawingCacheRequesterThreadsTest, ReflectsText) {
    AddText(*shapes_[1]);
    layout_.Layout();
    // Draws the reflection of a shape and counts the pixels that aren't zero. A missing bitmap
    // gives -1, so 0 means that one was made and is empty.
    const auto countInked = [&](const AutoShape& shape) {
        requester_.PushShapeLayout(view_.GetShapeLayouts(), &shape);
        requester_.CreateDrawingCacheThread();
        session_.WaitForAllWorkers();
        // The bitmap belongs to the cache, so the lock is kept until its pixels have been counted.
        const std::lock_guard lock(cache_.GetMutex());
        const Manager::Cache* cache = cache_.GetCache(shape.GetShapeId(), Manager::REFLECTION);
        if (!cache || !cache->bitmap)
            return -1;
        const auto* pixels = static_cast<const uint32_t*>(cache->bitmap->GetPixels());
        const unsigned int count = cache->bitmap->GetWidth() * cache->bitmap->GetHeight();
        return static_cast<int>(count - std::count(pixels, pixels + count, 0u));
    };
    EXPECT_EQ(countInked(*shapes_[0]), 0);
    EXPECT_GT(countInked(*shapes_[1]), 0);

    const auto* text = static_cast<const qro_write::WriteTextBox*>(shapes_[1]->GetClientTextbox());
    // Only the change in the story of the text box is noted here, without a call of
    // InvalidateCache. The requester has to see by itself that the reflection no longer fits.
    session_.GetLayoutChanges().Add(text->GetStoryId(), 0, 1);
    EXPECT_TRUE(requester_.IsInvalidCache(cache_, shapes_[1])) << "the text has changed";
}

// A host that draws as soon as it hears of an event.
class DrawingNotifier : public test_support::RecordingNotifier {
public:
    explicit DrawingNotifier(WriteDocumentSession& session) : session_(session) {}

    using RecordingNotifier::NotifyEvent;
    // The worker may have to wait for this mutex when it reports, so a thread that holds the mutex
    // must not wait for the worker. The using line above keeps the other overloads visible, which
    // this one would hide.
    void NotifyEvent(int code, int docId, float a, float b) override {
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        RecordingNotifier::NotifyEvent(code, docId, a, b);
    }

private:
    WriteDocumentSession& session_;
};

// As an edit and a layout pass do, while the worker draws.
TEST_F(DrawingCacheRequesterThreadsTest, LetsShapesBeDeleted) {
    for (AutoShape* shape : shapes_)
        AddText(*shape);
    layout_.Layout();
    DrawingNotifier notifier(session_);
    layout_.interface.SetEventNotifier(&notifier);
    qro_write::DrawingContainer& drawing =
        *session_.GetDocument()->GetDrawingGroupContainer().GetDrawingContainer(0);
    for (AutoShape*& shape : shapes_) {
        // Shapes deleted in earlier rounds are null in the list and are pushed all the same, so
        // the requester has to put up with null.
        for (const AutoShape* queued : shapes_)
            requester_.PushShapeLayout(view_.GetShapeLayouts(), queued);
        requester_.CreateDrawingCacheThread();
        // The mutex keeps the worker off the layout while the shape goes. The queue entry is
        // dropped first, then the reference to the layout, and the shape itself last, so that
        // neither is left pointing to a deleted shape.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        requester_.Forget(*shape);
        view_.GetShapeLayouts().Remove(shape);
        delete drawing.RemoveShape(shape->GetShapeId());
        shape = nullptr;
    }
    // By now each round has released the mutex, which the worker needs for its reports.
    session_.WaitForAllWorkers();
    // The notifier above is a local variable that ends with the test, before the interface does,
    // so it has to be replaced once the workers are done.
    layout_.interface.SetEventNotifier(&layout_.interface.notifier);
}

// Reads one picture for a long time, until the test has seen enough.
class SlowDecoder : public qro_ni::SkiaBitmapDecoder {
public:
    // Takes the place of the decoder in use, which usual_ has kept by then, because members are
    // initialised before this body runs. The destructor puts it back.
    SlowDecoder() : SkiaBitmapDecoder(PIXELS) { instance = this; }
    ~SlowDecoder() override { instance = usual_; }

    qro_graphics::ImageFormat DecodeImageFromMemory(qro_graphics::Bitmap* bitmap, const char* data,
                                                    size_t size,
                                                    std::shared_ptr<const void> owner) override {
        ++count;
        // Tells the test that the reading has begun, then holds the worker until the test allows
        // it to go on. The limit of two minutes ends a run in which something waits for the
        // reading, and isTooLate shows it.
        begun.release();
        isTooLate = !allowed.try_acquire_for(std::chrono::minutes(2));
        return SkiaBitmapDecoder::DecodeImageFromMemory(bitmap, data, size, std::move(owner));
    }

    std::atomic<int> count = 0;
    std::atomic<bool> isTooLate = false;
    // A binary semaphore holds one signal at most, so the test has to acquire it for each reading
    // before the next one begins.
    std::binary_semaphore begun{0};
    std::binary_semaphore allowed{0};

private:
    BitmapDecoder* const usual_ = instance;
};

TEST_F(DrawingCacheRequesterThreadsTest, ChangesDoNotWaitForPictures) {
    const std::unique_ptr<qro_graphics::Bitmap> pixels(
        qro_graphics::BitmapFactory::instance->Create(2, 2, qro_graphics::BitmapType::ARGB_8888));
    auto& drawings = session_.GetDocument()->GetDrawingGroupContainer();
    qro_drawing::ImageFormat format;
    format.SetImageIndex(drawings.GetImageManager().AddImage(qro_drawing::encodePicture(*pixels)));
    const int picture = drawings.GetFormatManager().GetImageFormats().Register(format);
    // Shape 0 shows the picture itself, and shape 1 below is filled with it, so both ways to a
    // picture are taken.
    shapes_[0]->SetImageFormatIndex(picture);
    qro_common::ImageFill pictureFill;
    pictureFill.SetImageFormatIndex(picture);
    qro_common::FillFormat fill;
    fill.SetFillType(qro_common::FillFormat::PICTURE);
    fill.SetImageFill(pictureFill);
    shapes_[1]->SetFillFormatIndex(drawings.GetFormatManager().GetFillFormats().Register(fill));
    const auto getStates = [&] {
        return std::pair(cache_.GetStatus(shapes_[0]->GetShapeId(), Manager::IMAGE),
                         cache_.GetStatus(shapes_[0]->GetShapeId(), Manager::REFLECTION));
    };
    SlowDecoder decoder;

    // The picture stays, and the rest is drawn when it is asked for again.
    requester_.RequestCache(-1, -1);
    decoder.begun.acquire();
    // This has to return while the worker is still held in the decoder. If it waited for the
    // reading, the two minutes would pass and the next check would fail.
    CheckBackgroundLayouting(&session_);
    EXPECT_FALSE(decoder.isTooLate);
    decoder.allowed.release();
    session_.WaitForAllWorkers();
    // The picture was finished, but the worker stopped before the reflection, which the next
    // request makes up for.
    EXPECT_EQ(getStates(), std::pair(Manager::VALID, Manager::NONE));
    EXPECT_EQ(layout_.interface.notifier.Take().size(), 1u) << "the view can show it";
    requester_.RequestCache(-1, -1);
    session_.WaitForAllWorkers();
    EXPECT_EQ(getStates(), std::pair(Manager::VALID, Manager::VALID));
    // The reflection was made without reading the picture again.
    EXPECT_EQ(decoder.count, 1);

    // A shape can be deleted while the picture that fills it is read.
    requester_.PushShapeLayout(view_.GetShapeLayouts(), shapes_[1]);
    requester_.CreateDrawingCacheThread();
    decoder.begun.acquire();
    {
        // If the worker held this mutex while reading, the lock would be granted only after the
        // two minutes.
        const std::lock_guard lock(session_.GetLayoutTreeMutex());
        requester_.Forget(*shapes_[1]);
        view_.GetShapeLayouts().Remove(shapes_[1]);
        delete drawings.GetDrawingContainer(0)->RemoveShape(shapes_[1]->GetShapeId());
    }
    EXPECT_FALSE(decoder.isTooLate);
    decoder.allowed.release();
    // The worker comes back from the decoder to find its shape deleted, and must end without using
    // it.
    session_.WaitForAllWorkers();
}

TEST_F(DrawingCacheRequesterThreadsTest, ForgetsAGroupWithAShapeInIt) {
    session_.SetClosing(true);
    auto* member = new AutoShape;
    qro_drawing::GroupShape group;
    group.AddChild(member);
    qro_drawing_ctrl::GroupShapeLayout layout(group);
    layout.AddChild(new qro_drawing_ctrl::AutoShapeLayout(*member));
    ShapeLayoutCache layouts;
    layouts.PutReference(&group, &layout);
    requester_.PushShapeLayout(layouts, &group);
    requester_.PushShapeLayout(view_.GetShapeLayouts(), shapes_[2]);
    // The queue holds the group and not its member, but drawing the group would reach the member,
    // so the whole entry has to go. If it stayed, TakePages would return 2 and then 8, since the
    // group isn't among the shapes of the fixture.
    requester_.Forget(*member);
    EXPECT_EQ(TakePages(), (std::vector<int>{2}));
}

}  // namespace
