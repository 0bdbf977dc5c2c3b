#pragma once

#include <condition_variable>
#include <list>
#include <memory>
#include <mutex>

#include "base/NonCopyable.h"
#include "drawing/ctrl/render/DrawingCacheManager.h"
#include "write/ctrl/layout/LayoutCache.h"

namespace qro_drawing_ctrl {
class ShapeLayout;
}

namespace qro_write_ctrl {

class PagedSession;

// Draws the pictures and effects of shapes ahead, on a worker of the session: the view shows only
// those that its cache has. What waits are copies of layouts, so that pages can be laid out again
// meanwhile. While the worker decodes a picture, or tells the host, the document may change, too.
class DrawingCacheRequester : public qro_base::NonCopyable {
public:
    using DrawingCacheManager = qro_drawing_ctrl::DrawingCacheManager;
    using Shape = qro_drawing::Shape;
    using ShapeLayout = qro_drawing_ctrl::ShapeLayout;

    explicit DrawingCacheRequester(PagedSession& session);
    ~DrawingCacheRequester() override;

    // Lets the visible pages be drawn, after others were visible. When the view has moved by one
    // page, the next page in that direction comes too. (-1, -1) asks again for what is visible.
    void RequestCache(int oldFirst, int oldLast);
    // Draws a shape again whose bitmaps are out of date.
    void ValidateCache(const Shape* shape);
    // Marks the bitmaps of a shape as out of date: those of the type, and the later ones, which are
    // made from them. `recurseGroups` takes the shapes in a group instead of the group, and
    // `textBoxesOnly` leaves out shapes without text.
    void InvalidateCache(const Shape* shape, DrawingCacheManager::Type type, bool recurseGroups,
                         bool textBoxesOnly);

    // Whether a bitmap of the shape, or of one in the group, is missing or out of date. Those that
    // are good are marked as used.
    bool IsNeedCache(DrawingCacheManager& manager, const Shape* shape) const;
    // Whether one is out of date.
    bool IsInvalidCache(const DrawingCacheManager& manager, const Shape* shape) const;

    // The queue. What came last is drawn first.

    void PushShapeLayoutForRequest(int pageIndex);
    // In place of an earlier copy. A shape that hasn't been laid out is left out.
    void PushShapeLayout(const ShapeLayoutCache& layouts, const Shape* shape);
    // Null when the queue is empty.
    std::unique_ptr<ShapeLayout> GetShapeLayout();
    void ClearShapeLayout();

    // The worker.

    // Starts it when there is work and none runs.
    void CreateDrawingCacheThread();
    // Ends it after the shape that it is drawing. Returns at once; the queue stays.
    void RequestStop();
    // These return when the worker doesn't look at what may change now. Pictures go on being
    // decoded, which can take long, and get into the cache. The caller may hold the layout-tree
    // mutex, which the worker therefore never takes.

    // Empties the queue. Comes before every change to the document; while the layout-tree mutex is
    // held, nothing new gets into the queue.
    void Stop();
    // Comes before a shape is deleted: neither it nor its group is drawn any more.
    void Forget(const Shape& shape);

private:
    bool IsNeeded(const Shape& shape, DrawingCacheManager::Type type) const;
    std::unique_ptr<ShapeLayout> Pop();
    // What the worker does.
    void DrawShapes();
    // Takes the layout away when the document has changed meanwhile.
    void DecodePictures(std::unique_ptr<ShapeLayout>& layout);
    // Nothing is looked at any more. From now on, the layout may be forgotten.
    void LetGo(std::unique_ptr<ShapeLayout> layout);
    std::unique_ptr<ShapeLayout> TakeNext();

    PagedSession& session_;
    std::mutex mutex_;  // guards what follows
    std::condition_variable drawn_;
    std::list<std::unique_ptr<ShapeLayout>> queue_;
    std::unique_ptr<ShapeLayout> waiting_;  // not looked at now
    const ShapeLayout* current_ = nullptr;  // looked at by the worker
    bool running_ = false;
    bool stopRequested_ = false;
};

}  // namespace qro_write_ctrl
