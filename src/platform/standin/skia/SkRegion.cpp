/*
 * Keeps a set of pixels as a cairo region, combines such sets and converts between them and paths.
 * For setPath, scanPath finds where the flattened path crosses the middle of each pixel row and
 * makes spans of one row, which cairo joins and the clip then cuts. getBoundaryPath goes the other
 * way: BoundaryTracer collects the edges of the region's rectangles and links them to closed
 * contours. Methods that change the region and return bool tell whether any pixels are left in it.
 */
#include "platform/standin/skia/SkRegion.h"

#include <cairo.h>

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <utility>

#include "platform/standin/skia/SkPathMeasure.h"

namespace {

constexpr float kFlatness = 0.05f;

// Reversed edges become a size of 0 rather than a negative one.
cairo_rectangle_int_t toCairo(const SkIRect& rect) {
    return {rect.left, rect.top, std::max(rect.width(), 0), std::max(rect.height(), 0)};
}

SkIRect fromCairo(const cairo_rectangle_int_t& rect) {
    return {rect.x, rect.y, rect.x + rect.width, rect.y + rect.height};
}

/// A place where an edge of the path crosses the middle of a pixel row.
struct Crossing {
    int row;
    int column;  ///< the first pixel whose centre lies to the right
    // 1 for an edge that runs down, -1 for one that runs up; their running sum is the winding
    // number.
    int direction;

    // Crossings at the same place may come in either order, because scanPath makes no span between
    // equal columns.
    bool operator<(const Crossing& other) const {
        return row != other.row ? row < other.row : column < other.column;
    }
};

// A centre exactly at the position counts: 2.5 gives 2, and 2.6 gives 3. The limits are applied
// before the conversion, so that far positions still fit an int.
int firstCentreAfter(double position, int low, int high) {
    return static_cast<int>(std::clamp(std::ceil(position - 0.5), double(low), double(high)));
}

void addCrossings(SkPoint from, SkPoint to, const SkIRect& area, std::vector<Crossing>* crossings) {
    const int direction = from.y < to.y ? 1 : -1;
    if (direction < 0) {
        std::swap(from, to);
    }
    // Level edges cross no row and would divide by zero below. The negation drops NaN too.
    if (!(from.y < to.y)) {
        return;
    }
    // Rows count from the upper end up to but not including the lower one, so a corner shared by
    // two edges is not counted twice.
    const int first = firstCentreAfter(from.y, area.top, area.bottom);
    const int last = firstCentreAfter(to.y, area.top, area.bottom);
    const double slope = (double(to.x) - from.x) / (double(to.y) - from.y);
    for (int row = first; row < last; ++row) {
        const double x = from.x + (row + 0.5 - from.y) * slope;
        // Crossings beside the area are kept and moved to its border. Those on the left still have
        // to count for the winding of the pixels inside.
        crossings->push_back({row, firstCentreAfter(x, area.left, area.right), direction});
    }
}

std::vector<cairo_rectangle_int_t> scanPath(const SkPath& path, const SkIRect& area) {
    std::vector<Crossing> crossings;
    for (const SkContour& contour : SkFlattenPath(path, kFlatness)) {
        const std::vector<SkPoint>& points = contour.points();
        for (size_t i = 0; i < points.size(); ++i) {
            // The modulo joins the last point to the first, so open contours are closed as well.
            addCrossings(points[i], points[(i + 1) % points.size()], area, &crossings);
        }
    }
    std::sort(crossings.begin(), crossings.end());

    const bool evenOdd = (path.getFillType() & 1) != 0;
    std::vector<cairo_rectangle_int_t> spans;
    int winding = 0;
    for (size_t i = 0; i < crossings.size(); ++i) {
        const Crossing& here = crossings[i];
        winding += here.direction;
        const bool inside = evenOdd ? (winding & 1) != 0 : winding != 0;
        // A following crossing exists whenever `inside` is true: closed contours cross a row as
        // often down as up, so the winding is back at 0 after the last crossing of each row. A
        // square from column 2 to 6 gives one span per row, at 2 with width 4.
        if (inside && crossings[i + 1].column > here.column) {
            spans.push_back({here.column, here.row, crossings[i + 1].column - here.column, 1});
        }
    }
    return spans;
}

/// Walks the edges of a region's rectangles, which turn at every corner.
class BoundaryTracer {
public:
    explicit BoundaryTracer(const std::vector<SkIRect>& rects) {
        // Edges run clockwise around the region: right along tops, down along right sides.
        std::map<int, std::vector<std::pair<int, int>>> tops;
        std::map<int, std::vector<std::pair<int, int>>> bottoms;
        for (const SkIRect& rect : rects) {
            // Both sides of each rectangle belong to the outline, since rectangles that lie side
            // by side in a cairo region don't touch.
            vertical_.insert({{rect.right, rect.top}, {rect.right, rect.bottom}});
            vertical_.insert({{rect.left, rect.bottom}, {rect.left, rect.top}});
            tops[rect.top].push_back({rect.left, rect.right});
            bottoms[rect.bottom].push_back({rect.left, rect.right});
            // Gives heights where rectangles only begin an entry too, as the loop below visits the
            // keys of `bottoms` alone.
            bottoms.try_emplace(rect.top);
        }
        for (const auto& [y, above] : bottoms) {
            addHorizontals(y, above, tops[y]);
        }
    }

    // Starts at the smallest corner left, then takes horizontal and vertical edges in turn until
    // it is back. Used edges are removed, so what remains, such as holes and separate parts, forms
    // further contours. A rectangle from (0, 0) to (4, 2) gives a move to (0, 0), lines to (4, 0),
    // (4, 2) and (0, 2), and a close.
    void trace(SkPath* path) {
        while (!horizontal_.empty()) {
            const Corner start = horizontal_.begin()->first;
            path->moveTo(static_cast<float>(start.first), static_cast<float>(start.second));
            Corner corner = take(horizontal_, horizontal_.begin());
            for (bool goesUpright = true; corner != start; goesUpright = !goesUpright) {
                path->lineTo(static_cast<float>(corner.first), static_cast<float>(corner.second));
                corner =
                    goesUpright ? takeColumn(corner) : take(horizontal_, horizontal_.find(corner));
            }
            path->close();
        }
    }

private:
    using Corner = std::pair<int, int>;
    using Edges = std::multimap<Corner, Corner>;

    static Corner take(Edges& edges, Edges::iterator edge) {
        const Corner end = edge->second;
        edges.erase(edge);
        return end;
    }

    // Rectangles above each other may share a side; it is one line up to the next corner.
    Corner takeColumn(Corner corner) {
        corner = take(vertical_, vertical_.find(corner));
        while (!horizontal_.contains(corner)) {
            const auto next = vertical_.find(corner);
            // Happens on the return to the start, whose horizontal edge is already used up.
            if (next == vertical_.end()) {
                break;
            }
            corner = take(vertical_, next);
        }
        return corner;
    }

    // Where the row above and the row below both have pixels there is no edge.
    void addHorizontals(int y, const std::vector<std::pair<int, int>>& above,
                        const std::vector<std::pair<int, int>>& below) {
        // For each x, how the cover of the row above (first) and of the row below (second) changes
        // there. Summed from left to right, this tells which of them has pixels up to the next x.
        std::map<int, std::pair<int, int>> changes;
        for (const auto& [left, right] : above) {
            changes[left].first += 1;
            changes[right].first -= 1;
        }
        for (const auto& [left, right] : below) {
            changes[left].second += 1;
            changes[right].second -= 1;
        }
        std::pair<int, int> covered;
        for (auto change = changes.begin(); change != changes.end(); ++change) {
            covered.first += change->second.first;
            covered.second += change->second.second;
            // With 0 to 4 above and 2 to 6 below, there is an edge from 2 back to 0, none between
            // 2 and 4, and one from 4 to 6. Both sums are 0 at the last x, so std::next below
            // doesn't run past the end.
            if (covered.first == covered.second) {
                continue;
            }
            const Corner left{change->first, y};
            const Corner right{std::next(change)->first, y};
            if (covered.second > 0) {
                addHorizontal(left, right);
            } else {
                addHorizontal(right, left);
            }
        }
    }

    void addHorizontal(Corner from, Corner to) { horizontal_.insert({from, to}); }

    Edges horizontal_;
    Edges vertical_;
};

}  // namespace

SkRegion::SkRegion() : region_(cairo_region_create()) {}

SkRegion::SkRegion(const SkIRect& rect) : SkRegion() {
    setRect(rect);
}

SkRegion::SkRegion(const SkRegion& other) : region_(cairo_region_copy(other.region_)) {}

// Swapping with a new empty region leaves the other object with one that its destructor can
// release.
SkRegion::SkRegion(SkRegion&& other) noexcept : SkRegion() {
    std::swap(region_, other.region_);
}

// The parameter is already a copy or a moved value, so one operator serves both and assigning a
// region to itself does no harm.
SkRegion& SkRegion::operator=(SkRegion other) noexcept {
    std::swap(region_, other.region_);
    return *this;
}

SkRegion::~SkRegion() {
    cairo_region_destroy(region_);
}

bool SkRegion::isEmpty() const {
    return cairo_region_is_empty(region_);
}

SkIRect SkRegion::getBounds() const {
    if (isEmpty()) {
        return {};
    }
    cairo_rectangle_int_t bounds;
    cairo_region_get_extents(region_, &bounds);
    return fromCairo(bounds);
}

std::vector<SkIRect> SkRegion::getRects() const {
    std::vector<SkIRect> rects(static_cast<size_t>(cairo_region_num_rectangles(region_)));
    for (size_t i = 0; i < rects.size(); ++i) {
        cairo_rectangle_int_t rect;
        cairo_region_get_rectangle(region_, static_cast<int>(i), &rect);
        rects[i] = fromCairo(rect);
    }
    return rects;
}

bool SkRegion::setEmpty() {
    *this = SkRegion();
    // False as in the other setters, since no pixels are left.
    return false;
}

bool SkRegion::setRect(const SkIRect& rect) {
    setEmpty();
    return op(rect, kUnion_Op);
}

bool SkRegion::setPath(const SkPath& path, const SkRegion& clip) {
    // `clip` may be this very region, which is replaced below, so it is copied first.
    const SkRegion area = clip;
    const std::vector<cairo_rectangle_int_t> spans = scanPath(path, area.getBounds());
    cairo_region_destroy(region_);
    region_ = cairo_region_create_rectangles(spans.data(), static_cast<int>(spans.size()));
    // scanPath ignores the inversion and gives the inside, within the bounds of the clip. Taking
    // that away from the clip leaves the outside.
    if (path.isInverseFillType()) {
        SkRegion outside = area;
        outside.op(*this, kDifference_Op);
        *this = std::move(outside);
        return !isEmpty();
    }
    return op(area, kIntersect_Op);
}

bool SkRegion::op(const SkRegion& other, Op op) {
    switch (op) {
        case kDifference_Op:
            cairo_region_subtract(region_, other.region_);
            break;
        case kIntersect_Op:
            cairo_region_intersect(region_, other.region_);
            break;
        case kUnion_Op:
            cairo_region_union(region_, other.region_);
            break;
        case kXOR_Op:
            cairo_region_xor(region_, other.region_);
            break;
        default:
            *this = other;
    }
    return !isEmpty();
}

bool SkRegion::op(const SkIRect& rect, Op op) {
    SkRegion other;
    // An empty rectangle still goes through the operation as an empty region, so that intersecting
    // with it empties this one.
    if (!rect.isEmpty()) {
        const cairo_rectangle_int_t box = toCairo(rect);
        cairo_region_union_rectangle(other.region_, &box);
    }
    return this->op(other, op);
}

void SkRegion::translate(int dx, int dy) {
    cairo_region_translate(region_, dx, dy);
}

bool SkRegion::contains(int x, int y) const {
    return cairo_region_contains_point(region_, x, y);
}

bool SkRegion::contains(const SkIRect& rect) const {
    const cairo_rectangle_int_t box = toCairo(rect);
    return !rect.isEmpty() &&
           cairo_region_contains_rectangle(region_, &box) == CAIRO_REGION_OVERLAP_IN;
}

// True if nothing of `other` remains once this region is taken away. An empty region is contained
// in none, as with rectangles.
bool SkRegion::contains(const SkRegion& other) const {
    SkRegion rest = other;
    return !other.isEmpty() && !rest.op(*this, kDifference_Op);
}

bool SkRegion::intersects(const SkIRect& rect) const {
    const cairo_rectangle_int_t box = toCairo(rect);
    return !rect.isEmpty() &&
           cairo_region_contains_rectangle(region_, &box) != CAIRO_REGION_OVERLAP_OUT;
}

// Works on a copy, because op() changes the region it is called on.
bool SkRegion::intersects(const SkRegion& other) const {
    SkRegion shared = other;
    return shared.op(*this, kIntersect_Op);
}

bool SkRegion::getBoundaryPath(SkPath* path) const {
    // Comes before the check, so that an empty region leaves an empty path and not the old one.
    path->reset();
    if (isEmpty()) {
        return false;
    }
    BoundaryTracer(getRects()).trace(path);
    return true;
}

bool SkRegion::operator==(const SkRegion& other) const {
    // Empty regions may remember where they were.
    return isEmpty() ? other.isEmpty() : cairo_region_equal(region_, other.region_) != 0;
}
