/*
 * Chains two path effects through a temporary path, where a missing effect or one that answers
 * `unchanged` lets its input through.
 */
#include "platform/standin/skia/SkComposePathEffect.h"

#include "platform/standin/skia/SkPictureFile.h"

SkPathEffect::Result SkComposePathEffect::filterPath(const SkPath& source, float scale,
                                                     SkPath* result) const {
    SkPath between;
    const Result inner = inner_ ? inner_->filterPath(source, scale, &between) : Result::unchanged;
    if (!outer_) {
        *result = std::move(between);
        return inner;
    }
    const SkPath& start = inner == Result::unchanged ? source : between;
    const Result outer = outer_->filterPath(start, scale, result);
    // The inner effect's path and answer must stand here. Answering `unchanged` would tell the
    // caller to go on with the source.
    if (outer == Result::unchanged && inner != Result::unchanged) {
        *result = std::move(between);
        return inner;
    }
    return outer;
}

void SkComposePathEffect::write(SkPictureWriter& writer) const {
    writer.writeEffect(outer_.get());
    writer.writeEffect(inner_.get());
}
