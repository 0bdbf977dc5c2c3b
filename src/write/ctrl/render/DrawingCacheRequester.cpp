/*
 * Keeps a queue of copied shape layouts and lets one worker draw them into the bitmap cache of the
 * view. Requests push copies while they hold the layout-tree mutex, then start the worker if none
 * is running. The worker moves each copy from the queue to current_ while it reads the document,
 * and to waiting_ while it decodes pictures or tells the host. Stop and Forget wait on drawn_
 * until current_ no longer stands in their way. Where both mutexes are needed, the layout-tree
 * mutex is locked before mutex_.
 */
#include "write/ctrl/render/DrawingCacheRequester.h"

#include <algorithm>
#include <exception>
#include <set>
#include <vector>

#include "base/Log.h"
#include "ctrl/NativeInterface.h"
#include "ctrl/actions/ActionEvent.h"
#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/layout/ShapeLayout.h"
#include "drawing/ctrl/render/DrawingRenderContext.h"
#include "drawing/ctrl/render/DrawingRenderer.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/GroupShape.h"
#include "write/ctrl/layout/PagedSession.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"
#include "write/ctrl/layout/pages/PageLayout.h"
#include "write/ctrl/render/CachedShapeText.h"
#include "write/ctrl/story/ShapeUtils.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_write_ctrl {

using qro_drawing::GroupShape;
using qro_drawing::Shape;
using qro_drawing_ctrl::DrawingCacheManager;
using qro_drawing_ctrl::ShapeLayout;

namespace {

// InvalidateCache hands a result on from one type to the next in this order.
constexpr DrawingCacheManager::Type ALL_TYPES[]{
    DrawingCacheManager::IMAGE, DrawingCacheManager::FOREGROUND, DrawingCacheManager::OUTER_SHADOW,
    DrawingCacheManager::REFLECTION};

bool isOutdated(DrawingCacheManager::State state) {
    return state == DrawingCacheManager::OUTDATED || state == DrawingCacheManager::INVALID;
}

// The host draws charts itself, and gives the engine a picture.
bool isChart(const Shape& shape) {
    const qro_drawing::AutoShape* autoShape = shape.AsAutoShape();
    return autoShape && autoShape->GetShapeType() == qro_drawing::ShapeValue::HOST_CONTROL;
}

// The group itself goes into the set as well as its children, at every depth.
void collectShapes(const Shape& shape, std::set<const Shape*>& shapes) {
    shapes.insert(&shape);
    if (const GroupShape* group = shape.AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            collectShapes(*group->GetChild(index), shapes);
    }
}

// Looks for the shapes at every depth of the layout, so the copy of a group is found by any shape
// inside it.
bool showsAnyOf(const ShapeLayout& layout, const std::set<const Shape*>& shapes) {
    if (shapes.count(&layout.GetShape()) > 0)
        return true;
    if (layout.GetType() != qro_ctrl::LayoutType::GROUP_SHAPE)
        return false;
    for (int index = 0; index < layout.GetChildCount(); ++index) {
        if (showsAnyOf(static_cast<const ShapeLayout&>(*layout.GetChild(index)), shapes))
            return true;
    }
    return false;
}

// Lets a renderer fill the view's cache. Each look at the document has its own, as the document
// changes in between.
template <typename Function>
auto lookAtDocument(PagedSession& session, const Function& function) {
    const qro_write::Document& document = *session.GetDocument();
    qro_drawing_ctrl::DrawingRenderContext context;
    context.mode = qro_drawing_ctrl::DrawingRenderContext::CACHE_MODE;
    context.themeManager = &document.GetThemeManager();
    context.cacheManager = &session.GetDocumentView()->GetDrawingCacheManager();
    // Declared before the renderer, which gets pointers to it, so that it is destroyed after the
    // renderer.
    CachedShapeText text(session);
    qro_drawing_ctrl::DrawingRenderer renderer(context, document.GetDrawingGroupContainer());
    renderer.SetTextBoxRenderer(&text);
    renderer.SetBackgroundColorStack(&text.GetBackgroundColorStack());
    return function(renderer);
}

}  // namespace

DrawingCacheRequester::DrawingCacheRequester(PagedSession& session) : session_(session) {}
DrawingCacheRequester::~DrawingCacheRequester() = default;

// Does nothing when the old range is reversed, the view shows no page or the range is the same.
// The page beyond the edge is pushed before the visible ones, because the queue is emptied from
// its back. After a move from pages 3 to 4 to pages 4 to 5, page 6 is pushed first, then 4 and 5,
// and the worker draws 5, 4 and 6.
void DrawingCacheRequester::RequestCache(int oldFirst, int oldLast) {
    const WriteDocumentView& view = *session_.GetDocumentView();
    const int first = view.GetFirstVisiblePageIndex();
    const int last = view.GetLastVisiblePageIndex();
    if (oldFirst > oldLast || first > last || (first == oldFirst && last == oldLast))
        return;
    // Drops what was queued for the earlier view. A shape that the worker has already taken isn't
    // affected.
    ClearShapeLayout();
    if (oldFirst >= 0 && first == oldFirst - 1)
        PushShapeLayoutForRequest(oldFirst - 2);
    if (oldLast >= 0 && last == oldLast + 1)
        PushShapeLayoutForRequest(oldLast + 2);
    for (int page = first; page <= last; ++page)
        PushShapeLayoutForRequest(page);
    CreateDrawingCacheThread();
}

// Bitmaps that were never made don't count here, so a shape whose bitmaps are all missing isn't
// queued. For a group, one outdated bitmap in any child queues the layout of the whole group.
void DrawingCacheRequester::ValidateCache(const Shape* shape) {
    WriteDocumentView& view = *session_.GetDocumentView();
    if (!IsInvalidCache(view.GetDrawingCacheManager(), shape))
        return;
    PushShapeLayout(view.GetShapeLayouts(), shape);
    CreateDrawingCacheThread();
}

void DrawingCacheRequester::InvalidateCache(const Shape* shape, DrawingCacheManager::Type type,
                                            bool recurseGroups, bool textBoxesOnly) {
    if (!shape)
        return;
    // Without recurseGroups, a group is handled like a single shape, under its own id.
    const GroupShape* group = recurseGroups ? shape->AsGroupShape() : nullptr;
    if (group) {
        for (int index = 0; index < group->GetChildCount(); ++index)
            InvalidateCache(group->GetChild(index), type, true, textBoxesOnly);
        return;
    }
    if (textBoxesOnly && !shape->GetClientTextbox())
        return;
    DrawingCacheManager& manager = session_.GetDocumentView()->GetDrawingCacheManager();
    bool pending = false;
    for (const DrawingCacheManager::Type affected : ALL_TYPES) {
        // Compares the values of the enumerators, so their order decides which bitmaps count as
        // made from which.
        if (affected < type)
            continue;
        // The cache can't redraw the picture of a chart, so the session is asked for a new one.
        // The other bitmaps of a chart go the usual way.
        if (affected == DrawingCacheManager::IMAGE && isChart(*shape))
            session_.UpdateChartImage(shape->GetShapeId());
        else if (IsNeeded(*shape, affected))
            pending = manager.Invalidate(shape->GetShapeId(), affected, pending);
    }
}

// A format index below 0 means that the shape has no such format. The foreground bitmap serves
// several effects, and one of them is enough.
bool DrawingCacheRequester::IsNeeded(const Shape& shape, DrawingCacheManager::Type type) const {
    switch (type) {
        case DrawingCacheManager::IMAGE:
            return shape.GetImageFormatIndex() >= 0;
        case DrawingCacheManager::FOREGROUND:
            return shape.GetInnerShadowFormatIndex() >= 0 || shape.GetGlowFormatIndex() >= 0 ||
                   shape.GetSoftEdgeFormatIndex() >= 0 || IsBevel(*session_.GetDocument(), &shape);
        case DrawingCacheManager::OUTER_SHADOW:
            return shape.GetOuterShadowFormatIndex() >= 0;
        case DrawingCacheManager::REFLECTION:
            return shape.GetReflectionFormatIndex() >= 0;
    }
    return false;
}

bool DrawingCacheRequester::IsNeedCache(DrawingCacheManager& manager, const Shape* shape) const {
    if (!shape)
        return false;
    bool isNeeded = false;
    if (const GroupShape* group = shape->AsGroupShape()) {
        // Uses |= and doesn't stop at the first hit, because the call also raises the good bitmaps
        // of the remaining children in the cache.
        for (int index = 0; index < group->GetChildCount(); ++index)
            isNeeded |= IsNeedCache(manager, group->GetChild(index));
        return isNeeded;
    }
    for (const DrawingCacheManager::Type type : ALL_TYPES) {
        if (!IsNeeded(*shape, type))
            continue;
        // A missing bitmap counts here, unlike in IsInvalidCache: this asks what has to be drawn,
        // the other what has to be drawn again.
        const DrawingCacheManager::State state = manager.GetStatus(shape->GetShapeId(), type);
        if (state == DrawingCacheManager::NONE || isOutdated(state))
            isNeeded = true;
        else
            manager.AdjustPriority(shape->GetShapeId(), type);
    }
    return isNeeded;
}

bool DrawingCacheRequester::IsInvalidCache(const DrawingCacheManager& manager,
                                           const Shape* shape) const {
    if (!shape)
        return false;
    if (const GroupShape* group = shape->AsGroupShape()) {
        for (int index = 0; index < group->GetChildCount(); ++index) {
            if (IsInvalidCache(manager, group->GetChild(index)))
                return true;
        }
        return false;
    }
    return std::any_of(std::begin(ALL_TYPES), std::end(ALL_TYPES), [&](auto type) {
        return IsNeeded(*shape, type) && isOutdated(manager.GetStatus(shape->GetShapeId(), type));
    });
}

// PushShapeLayout locks the layout-tree mutex again while it is held here, so that mutex has to
// allow the same thread to lock it twice.
void DrawingCacheRequester::PushShapeLayoutForRequest(int pageIndex) {
    // Held until the copies are there: a pass in the background deletes shapes of headers.
    const std::lock_guard lock(session_.GetLayoutTreeMutex());
    WriteDocumentView& view = *session_.GetDocumentView();
    const PageFlowLayout* pageFlow = view.GetPageFlowLayout();
    PageLayout* page = pageFlow ? pageFlow->GetPage(pageIndex) : nullptr;
    if (!page)
        return;
    std::vector<Shape*> shapes;
    page->FindShape(session_, shapes);
    // Pushed in reverse, so that the worker, which takes from the back, draws the shapes of the
    // page in the order in which FindShape found them.
    for (auto shape = shapes.rbegin(); shape != shapes.rend(); ++shape) {
        if (IsNeedCache(view.GetDrawingCacheManager(), *shape))
            PushShapeLayout(view.GetShapeLayouts(), *shape);
    }
}

void DrawingCacheRequester::PushShapeLayout(const ShapeLayoutCache& layouts, const Shape* shape) {
    const std::lock_guard treeLock(session_.GetLayoutTreeMutex());
    const auto* layout = shape ? static_cast<const ShapeLayout*>(layouts.Find(shape)) : nullptr;
    if (!layout)
        return;
    // Cloned before mutex_ is taken, so the worker isn't held up by the copying. The tree mutex
    // keeps the original in place until then.
    std::unique_ptr<ShapeLayout> copy(layout->Clone());
    const std::lock_guard lock(mutex_);
    // Compares the shape at the top of each copy. A shape that waits as part of a queued group
    // isn't touched.
    queue_.remove_if([shape](const std::unique_ptr<ShapeLayout>& queued) {
        return &queued->GetShape() == shape;
    });
    queue_.push_back(std::move(copy));
}

std::unique_ptr<ShapeLayout> DrawingCacheRequester::GetShapeLayout() {
    const std::lock_guard lock(mutex_);
    return Pop();
}

// The caller has to hold mutex_.
std::unique_ptr<ShapeLayout> DrawingCacheRequester::Pop() {
    if (queue_.empty())
        return nullptr;
    std::unique_ptr<ShapeLayout> layout = std::move(queue_.back());
    queue_.pop_back();
    return layout;
}

void DrawingCacheRequester::ClearShapeLayout() {
    const std::lock_guard lock(mutex_);
    queue_.clear();
}

void DrawingCacheRequester::CreateDrawingCacheThread() {
    const std::lock_guard lock(mutex_);
    if (queue_.empty() || session_.IsClosing())
        return;
    // Also takes back an earlier stop request if the worker hasn't noticed it yet, and it then
    // simply carries on.
    stopRequested_ = false;
    if (!running_) {
        // Assigned while mutex_ is held. A new worker has to wait for that mutex in TakeNext, so
        // its own change to running_ comes after this one.
        running_ = session_.StartWorker(PagedSession::DRAWING_CACHE, [this] { DrawShapes(); });
    }
}

void DrawingCacheRequester::RequestStop() {
    const std::lock_guard lock(mutex_);
    stopRequested_ = true;
}

// The queue is emptied before the wait, which releases mutex_, so the worker finds nothing further
// to take. If it is decoding at that moment, its layout is in waiting_ and goes with the reset.
// DecodePictures then gets null back, and DrawShapes draws nothing.
void DrawingCacheRequester::Stop() {
    std::unique_lock lock(mutex_);
    queue_.clear();
    drawn_.wait(lock, [this] { return !current_; });
    waiting_.reset();
}

void DrawingCacheRequester::Forget(const Shape& shape) {
    std::set<const Shape*> shapes;
    collectShapes(shape, shapes);
    const auto isShown = [&shapes](const auto& layout) {
        return layout && showsAnyOf(*layout, shapes);
    };
    std::unique_lock lock(mutex_);
    queue_.remove_if(isShown);
    // The worker may take other shapes during the wait, but not these, as they have left the
    // queue. waiting_ is checked afterwards, because LetGo moves the current layout there.
    drawn_.wait(lock, [&] { return !isShown(current_); });
    if (isShown(waiting_))
        waiting_.reset();
}

// Runs until TakeNext gives null. The host is told after LetGo, so that it can change the document
// in response without waiting for this worker. The event is also sent when the layout was
// forgotten during decoding.
void DrawingCacheRequester::DrawShapes() {
    while (std::unique_ptr<ShapeLayout> layout = TakeNext()) {
        try {
            DecodePictures(layout);
            if (layout) {
                lookAtDocument(session_, [&layout](auto& renderer) {
                    renderer.DrawShape(nullptr, *layout, {}, nullptr);
                });
            }
            LetGo(std::move(layout));
            qro_ctrl::ActionEvent event(qro_ctrl::EventCode::SHAPE_IMAGE_DRAWN, 0,
                                        session_.GetDocumentId());
            session_.GetNativeInterface().OnActionEnded(event);
        } catch (const std::exception& error) {
            qro_base::Log(qro_base::LogPriority::Error, "QRO-DRAWING", "A shape wasn't drawn: %s",
                          error.what());
            // An exception during drawing leaves current_ set, and Stop would wait for ever.
            // Clearing it here lets the loop go on with the next shape.
            LetGo(std::move(layout));
        }
    }
}

// One look at the document collects the decoding work, which then runs after the renderer is gone
// and with the layout let go. Without pictures to decode, the layout stays current throughout.
void DrawingCacheRequester::DecodePictures(std::unique_ptr<ShapeLayout>& layout) {
    const auto pictures = lookAtDocument(
        session_, [&layout](auto& renderer) { return renderer.PreparePictures(*layout); });
    if (pictures.empty())
        return;
    LetGo(std::move(layout));
    for (const auto& decode : pictures)
        decode();
    const std::lock_guard lock(mutex_);
    // Null if Stop or Forget dropped the layout meanwhile. Taking it back and setting current_
    // happen under one lock, so neither of them can come in between.
    layout = std::move(waiting_);
    current_ = layout.get();
}

void DrawingCacheRequester::LetGo(std::unique_ptr<ShapeLayout> layout) {
    {
        // Both fields change under one lock, so that a waiting Forget finds the layout in waiting_
        // as soon as current_ is clear.
        const std::lock_guard lock(mutex_);
        waiting_ = std::move(layout);
        current_ = nullptr;
    }
    drawn_.notify_all();
}

// Without a next shape the worker counts as ended from here on, so that none is left waiting.
std::unique_ptr<ShapeLayout> DrawingCacheRequester::TakeNext() {
    const std::lock_guard lock(mutex_);
    waiting_.reset();
    // After a stop request the queue is left as it is, and the next CreateDrawingCacheThread
    // starts a worker that continues with it.
    std::unique_ptr<ShapeLayout> layout = stopRequested_ ? nullptr : Pop();
    running_ = layout != nullptr;
    current_ = layout.get();
    return layout;
}

}  // namespace qro_write_ctrl
