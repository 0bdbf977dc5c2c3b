/*
 * Keeps the scroll position, zoom and size of a view in line with the laid-out pages. Positions
 * and view sizes are pixels, layouts are twips, and the zoom with the screen resolution converts
 * between them. A changed zoom updates the document's size, then the position, then the visible
 * pages, each step using the one before; a move does the same, but updates the size only while
 * layout runs. The mutex is recursive, so methods that lock it can call one another.
 */
#include "write/ctrl/layout/WriteDocumentView.h"

#include <algorithm>
#include <cmath>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "write/ctrl/layout/WriteDocumentLayout.h"
#include "write/ctrl/layout/pages/PageFlowLayout.h"

namespace qro_write_ctrl {

namespace {

// The pixels of a twip at 100 %.
float getPixelsPerTwip() {
    // An inch has 1440 twips, so a screen of 96 dots per inch gives 1/15 pixel for a twip.
    return static_cast<float>(qro_base::Environment::GetInstance()->GetScreenResolution()) / 1440;
}

// Where a page's band begins: the gap above a page belongs to it.
float getBandTop(const qro_ctrl::AbstractLayout& page) {
    return page.GetY() - PageFlowLayout::PADDING_SIZE_X2;
}

bool isInBand(const qro_ctrl::AbstractLayout& page, float y) {
    return getBandTop(page) <= y && y < page.GetY() + page.GetHeight();
}

// How far into its document a view stands, and how much of it the view shows.
float getPositionRatio(float position, float size) {
    return position > 0 && position < size ? position / size : 0;
}

// 1 means that the view shows everything; a view of 600 in a document of 2400 gives 0.25.
float getSizeRatio(float viewSize, float size) {
    return viewSize != 0 && viewSize < size ? viewSize / size : 1;
}

}  // namespace

WriteDocumentView::WriteDocumentView(std::recursive_mutex& layoutTreeMutex)
    : layoutTreeMutex_(layoutTreeMutex), documentLayout_(std::make_unique<WriteDocumentLayout>()) {}

WriteDocumentView::~WriteDocumentView() = default;

// The reference is to a member that the next call overwrites.
const qro_common::Position& WriteDocumentView::GetPosition() {
    position_ = {x_, y_};
    return position_;
}

PageFlowLayout* WriteDocumentView::GetPageFlowLayout() const {
    return static_cast<PageFlowLayout*>(GetContentLayout());
}

void WriteDocumentView::SetPageFlowLayout(PageFlowLayout* layout) {
    const std::lock_guard lock(layoutTreeMutex_);
    // RemoveAll deletes the pages held so far, so without this test setting the same layout again
    // would add a deleted one.
    if (GetContentLayout() == layout)
        return;
    documentLayout_->RemoveAll();
    if (layout)
        documentLayout_->AddChild(layout);
}

// The lock ends with the call, so whoever goes on to use the layout has to hold the mutex
// meanwhile.
qro_ctrl::AbstractLayout* WriteDocumentView::GetContentLayout() const {
    const std::lock_guard lock(layoutTreeMutex_);
    return documentLayout_->GetChild(0);
}

int WriteDocumentView::GetPageCount() const {
    const std::lock_guard lock(layoutTreeMutex_);
    const PageFlowLayout* pageFlow = GetPageFlowLayout();
    return pageFlow ? pageFlow->GetChildCount() : 0;
}

void WriteDocumentView::SetZoom(float zoom) {
    const std::lock_guard lock(layoutTreeMutex_);
    zoom_ = zoom;
    // ConfirmLocation limits the position by the document's size, which depends on the zoom, so
    // the size comes first.
    UpdateDocumentSize();
    if (qro_ctrl::AbstractLayout* content = GetContentLayout()) {
        ConfirmLocation(*content);
        UpdatePageIndex();
    }
}

int WriteDocumentView::GetTwipX() const {
    // At 96 dots per inch and zoom 2, 200 pixels are 1500 twips.
    return qro_base::SaturateToInt(x_ / getPixelsPerTwip() / zoom_);
}

int WriteDocumentView::GetTwipY() const {
    return qro_base::SaturateToInt(y_ / getPixelsPerTwip() / zoom_);
}

bool WriteDocumentView::IsVisible(const qro_graphics::Rect& rectangle) const {
    const auto x = static_cast<float>(GetTwipX());
    const auto y = static_cast<float>(GetTwipY());
    const float width = std::trunc(width_ / getPixelsPerTwip() / zoom_);
    const float height = std::trunc(height_ / getPixelsPerTwip() / zoom_);
    // Edges that only meet count as touching.
    return x <= rectangle.x + rectangle.width && rectangle.x <= x + width &&
           y <= rectangle.y + rectangle.height && rectangle.y <= y + height;
}

qro_graphics::Rect WriteDocumentView::ToScreen(const qro_graphics::Rect& rectangle) const {
    const float scale = zoom_ * getPixelsPerTwip();
    return {scale * (rectangle.x - static_cast<float>(GetTwipX())),
            scale * (rectangle.y - static_cast<float>(GetTwipY())), scale * rectangle.width,
            scale * rectangle.height};
}

// Only stores the size: the document's size, the position and the visible pages stay as they are
// until their own updates run.
void WriteDocumentView::SetSize(float width, float height) {
    const std::lock_guard lock(layoutTreeMutex_);
    width_ = width;
    height_ = height;
}

bool WriteDocumentView::MoveTo(int x, int y) {
    const std::lock_guard lock(layoutTreeMutex_);
    qro_ctrl::AbstractLayout* content = GetContentLayout();
    if (!content)
        return false;
    const int oldX = GetX();
    const int oldY = GetY();
    x_ = static_cast<float>(std::max(x, 0));
    y_ = static_cast<float>(std::max(y, 0));
    // The document grows while pages are being laid out.
    if (layoutRunning_)
        UpdateDocumentSize();
    ConfirmLocation(*content);
    // Compared after ConfirmLocation, so a move past the end that is pushed back to the old place
    // answers false.
    if (x_ == static_cast<float>(oldX) && y_ == static_cast<float>(oldY))
        return false;
    UpdatePageIndex();
    return true;
}

bool WriteDocumentView::MoveBy(int dx, int dy) {
    const std::lock_guard lock(layoutTreeMutex_);
    qro_ctrl::AbstractLayout* content = GetContentLayout();
    if (!content)
        return false;
    // A centred document doesn't move in that direction.
    if (content->GetX() > 0)
        dx = 0;
    if (content->GetY() > 0)
        dy = 0;
    if (dx == 0 && dy == 0)
        return false;
    const int oldX = GetX();
    const int oldY = GetY();
    x_ = x_ + static_cast<float>(dx);
    y_ = y_ + static_cast<float>(dy);
    if (layoutRunning_)
        UpdateDocumentSize();
    ConfirmLocation(*content);
    if (x_ == static_cast<float>(oldX) && y_ == static_cast<float>(oldY))
        return false;
    UpdatePageIndex();
    return true;
}

void WriteDocumentView::UpdateDocumentSize() {
    const std::lock_guard lock(layoutTreeMutex_);
    const qro_ctrl::AbstractLayout* content = GetContentLayout();
    if (!content)
        return;
    const float pixelsPerTwip = zoom_ * getPixelsPerTwip();
    // Content smaller than the view gives way to the view's size. At 96 dots per inch and zoom 1,
    // a flow 12240 twips wide is 816 pixels, and in a view of 1200 pixels the document becomes
    // about 18000 twips wide.
    const auto getSize = [pixelsPerTwip](float contentSize, float viewSize) {
        return contentSize * pixelsPerTwip < std::trunc(viewSize)
                   ? std::trunc(viewSize / pixelsPerTwip)
                   : contentSize;
    };
    documentLayout_->SetWidth(getSize(content->GetWidth(), width_));
    documentLayout_->SetHeight(getSize(content->GetHeight(), height_));
}

void WriteDocumentView::ConfirmLocation(qro_ctrl::AbstractLayout& layout) {
    const std::lock_guard lock(layoutTreeMutex_);
    const float pixelsPerTwip = zoom_ * getPixelsPerTwip();

    x_ = std::max<float>(x_, 0);
    // A flow narrower than the view is centred instead of scrolled: 12240 twips in a document of
    // 18000 begin at 2880.
    if (std::trunc(layout.GetWidth() * pixelsPerTwip) < width_) {
        x_ = 0;
        layout.SetX((std::trunc(documentLayout_->GetWidth()) - layout.GetWidth()) / 2);
    } else {
        const float maximum = std::trunc(documentLayout_->GetWidth() * pixelsPerTwip) - width_;
        if (x_ > maximum)
            x_ = maximum;
        else
            layout.SetX(0);
    }

    y_ = std::max<float>(y_, 0);
    // The furthest position still fills the view: 3000 pixels of document and a view of 800 allow
    // 2200. A document no taller than the view leaves nothing to scroll, and y_ ends up as 0.
    const float maximum = std::trunc(documentLayout_->GetHeight() * pixelsPerTwip) - height_;
    if (std::trunc(maximum) < y_)
        y_ = std::trunc(maximum) > 0 ? maximum : 0;
    else
        layout.SetY(0);
}

void WriteDocumentView::UpdatePageIndex() {
    const std::lock_guard lock(layoutTreeMutex_);
    const PageFlowLayout* pageFlow = GetPageFlowLayout();
    if (!pageFlow)
        return;
    const float pixelsPerTwip = zoom_ * getPixelsPerTwip();
    const float top = y_ / pixelsPerTwip;
    firstVisiblePage_ = CalculatePageIndex(*pageFlow, firstVisiblePage_, top);
    // Searched from the first visible page, which is up to date by now.
    lastVisiblePage_ =
        CalculatePageIndex(*pageFlow, firstVisiblePage_, top + height_ / pixelsPerTwip);
}

int WriteDocumentView::CalculatePageIndex(const PageFlowLayout& pageFlow, int start, float y) {
    const int count = pageFlow.GetChildCount();
    // Also covers a flow without pages, and an index left from a layout that had more of them.
    if (start < 0 || start >= count)
        return 0;
    // The sign gives the direction: a position below the top of the start page's band is searched
    // for downwards, beginning with that page itself, and one above it upwards. Where no band
    // matches, the page at that end is taken.
    const float distance = y - getBandTop(*pageFlow.GetChild(start));
    if (distance > 0) {
        for (int i = start; i < count; ++i) {
            if (isInBand(*pageFlow.GetChild(i), y))
                return i;
        }
        return count - 1;
    }
    if (distance < 0) {
        for (int i = start - 1; i >= 0; --i) {
            if (isInBand(*pageFlow.GetChild(i), y))
                return i;
        }
        return 0;
    }
    return start;
}

// The ratios refer to the page flow, not to the document's layout, which may be enlarged to the
// view. Moving, zooming or resizing doesn't compute them again, so this has to be called
// afterwards.
void WriteDocumentView::UpdateScrollInfo() {
    const std::lock_guard lock(layoutTreeMutex_);
    const qro_ctrl::AbstractLayout* content = GetContentLayout();
    if (!content)
        return;
    const float pixelsPerTwip = zoom_ * getPixelsPerTwip();
    const float width = content->GetWidth() * pixelsPerTwip;
    const float height = content->GetHeight() * pixelsPerTwip;
    scrollInfo_ = {getPositionRatio(y_, height), getSizeRatio(height_, height),
                   getPositionRatio(x_, width), getSizeRatio(width_, width)};
}

}  // namespace qro_write_ctrl
