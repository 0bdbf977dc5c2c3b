/*
 * Records drawing calls so that they can be repeated into another sink or stored in a picture
 * file. Each call refers by index to lists of matrices, clips and paints and holds what it draws.
 * Recording goes through add, which shares a state with the call before it where they are equal.
 * replay puts an outer matrix and clip around the recorded ones. write and read must agree on the
 * order of fields, and read checks what replay later relies on.
 */
#include "platform/standin/skia/SkOpList.h"
#include "platform/standin/skia/SkPictureFile.h"

#include <algorithm>

namespace {

template <typename Value>
void keep(std::vector<Value>& values, const Value& value) {
    // Only the last value is compared, so A, A, B, A is kept as A, B, A with the indexes 0, 0, 1,
    // 2. Afterwards the last value always equals the given one, which is why add can use size() -
    // 1.
    if (values.empty() || !(values.back() == value)) {
        values.push_back(value);
    }
}

/// How recorded pictures number the calls: the order of the alternatives in `Op::what`.
enum class Call : uint32_t { fillAll, path, glyphs, picture, beginLayer, endLayer };

}  // namespace

SkOpList::Op& SkOpList::add(const State& state, const SkPaint& paint) {
    keep(matrices_, state.matrix);
    keep(clips_, state.clip);
    keepPaint(paint);
    // Starts as a call that fills everything; the other callers replace `what` at once.
    return ops_.emplace_back(
        Op{matrices_.size() - 1, clips_.size() - 1, paints_.size() - 1, FillAll()});
}

// Shaders may show pixels that are gone when the calls are repeated.
void SkOpList::keepPaint(const SkPaint& paint) {
    if (!paint.getShader()) {
        keep(paints_, paint);
        return;
    }
    // The snapshot is used again as long as the same shader comes in a row. Holding on to the
    // original keeps its address from going to a new shader, which would then be mistaken for it.
    // Without a snapshot the original itself is kept.
    if (shader_.get() != paint.getShader()) {
        shader_ = SkRefPtr(paint.getShader());
        SkShader* copy = paint.getShader()->createSnapshot();
        shaderCopy_ = copy ? SkRefPtr<SkShader>::Adopt(copy) : shader_;
    }
    SkPaint kept = paint;
    kept.setShader(shaderCopy_.get());
    keep(paints_, kept);
}

/// The same pixels drawn again, such as the tiles of a wavy line, are kept once.
const SkBitmap& SkOpList::keepPixels(const SkBitmap& bitmap) {
    // The search starts at the newest copy, as repeats tend to be close together. The identity
    // alone isn't enough: the pixels are compared too, so a bitmap drawn on in between gets a new
    // copy.
    const auto known = std::find_if(copies_.rbegin(), copies_.rend(), [&](const Copy& copy) {
        return copy.original == bitmap.pixelId() && copy.bitmap.hasSamePixels(bitmap);
    });
    return known != copies_.rend()
               ? known->bitmap
               : copies_
                     .emplace_back(
                         Copy{bitmap.pixelId(), bitmap.isImmutable() ? bitmap : bitmap.copy()})
                     .bitmap;
}

void SkOpList::drawPaint(const State& state, const SkPaint& paint) {
    add(state, paint);
}

void SkOpList::drawPath(const State& state, const SkPath& path, const SkPaint& paint) {
    add(state, paint).what = path;
}

/// Text comes one character at a time; neighbours become one run.
void SkOpList::drawGlyphs(const State& state, const SkGlyphRun& added, const SkPaint& paint) {
    // The last entries of the lists are the state of the last call, so comparing with them is
    // enough. If that call also drew glyphs, "a" and then "b" become one run "ab"; a path in
    // between starts a new run.
    if (!ops_.empty() && matrices_.back() == state.matrix && clips_.back() == state.clip &&
        paints_.back() == paint) {
        if (auto* run = std::get_if<SkGlyphRun>(&ops_.back().what)) {
            run->glyphs.insert(run->glyphs.end(), added.glyphs.begin(), added.glyphs.end());
            run->text += added.text;
            return;
        }
    }
    add(state, paint).what = added;
}

void SkOpList::drawBitmap(const State& state, const SkBitmap& bitmap, const SkIRect& source,
                          const SkRect& destination, const SkPaint& paint) {
    const SkBitmap& kept = keepPixels(bitmap);
    // A copy may come out null; the call is then left out.
    if (!kept.isNull()) {
        add(state, paint).what = Picture{kept, source, destination};
    }
}

void SkOpList::beginLayer(const State& state) {
    // The paint only fills the index; the one that the layer is drawn with comes with endLayer.
    add(state, SkPaint()).what = BeginLayer();
}

void SkOpList::endLayer(const State& state, const SkPaint& paint) {
    add(state, paint).what = EndLayer();
}

void SkOpList::replay(SkDrawSink& sink, const SkMatrix& matrix, const SkClip& clip) const {
    // No call has this index, so the first one always works out its clip. After that it is done
    // again only when the index changes.
    size_t lastClip = clips_.size();
    SkClip mappedClip;
    for (const Op& op : ops_) {
        if (op.clip != lastClip) {
            // Recorded clips go through the outer matrix only, not through that of the call.
            mappedClip = clips_[op.clip].mapped(matrix, clip.bounds());
            mappedClip.intersect(clip);
            lastClip = op.clip;
        }
        SkMatrix total = matrix;
        // The recorded matrix is applied first: translated by 3 and replayed at a scale of 2, the
        // origin lands at 6.
        total.preConcat(matrices_[op.matrix]);
        const State state{total, mappedClip};
        const SkPaint& paint = paints_[op.paint];
        if (std::holds_alternative<FillAll>(op.what)) {
            sink.drawPaint(state, paint);
        } else if (const auto* path = std::get_if<SkPath>(&op.what)) {
            sink.drawPath(state, *path, paint);
        } else if (const auto* run = std::get_if<SkGlyphRun>(&op.what)) {
            sink.drawGlyphs(state, *run, paint);
        } else if (const auto* picture = std::get_if<Picture>(&op.what)) {
            sink.drawBitmap(state, picture->bitmap, picture->source, picture->destination, paint);
        } else if (std::holds_alternative<BeginLayer>(op.what)) {
            sink.beginLayer(state);
        } else {
            sink.endLayer(state, paint);
        }
    }
}

void SkOpList::write(SkPictureWriter& writer) const {
    writer.writeList(matrices_);
    writer.write(static_cast<uint32_t>(clips_.size()));
    for (const SkClip& clip : clips_) {
        writer.writeClip(clip);
    }
    writer.write(static_cast<uint32_t>(paints_.size()));
    for (const SkPaint& paint : paints_) {
        writer.writePaint(paint);
    }
    writer.write(static_cast<uint32_t>(ops_.size()));
    for (const Op& op : ops_) {
        writer.write(static_cast<uint32_t>(op.matrix));
        writer.write(static_cast<uint32_t>(op.clip));
        writer.write(static_cast<uint32_t>(op.paint));
        // The position in the variant is what Call numbers, so reordering the alternatives would
        // change the meaning of stored pictures. Fills and layers have nothing after it.
        writer.write(static_cast<uint32_t>(op.what.index()));
        if (const auto* path = std::get_if<SkPath>(&op.what)) {
            writer.writePath(*path);
        } else if (const auto* run = std::get_if<SkGlyphRun>(&op.what)) {
            writer.writeList(run->glyphs);
            writer.writeList(std::vector(run->text.begin(), run->text.end()));
        } else if (const auto* picture = std::get_if<Picture>(&op.what)) {
            writer.write(picture->source);
            writer.write(picture->destination);
            writer.writeBitmap(picture->bitmap);
        }
    }
}

// What the list held before is lost. When this returns false, it may hold part of the calls and
// shouldn't be replayed.
bool SkOpList::read(SkPictureReader& reader) {
    *this = SkOpList();
    matrices_ = reader.readList<SkMatrix>();
    // The count comes from the file and may be far too large; the loop ends as soon as the reader
    // fails.
    for (auto count = reader.read<uint32_t>(); count > 0 && reader.isGood(); --count) {
        clips_.push_back(reader.readClip());
    }
    for (auto count = reader.read<uint32_t>(); count > 0 && reader.isGood(); --count) {
        paints_.push_back(reader.readPaint());
    }
    int layers = 0;
    for (auto count = reader.read<uint32_t>(); count > 0 && reader.isGood(); --count) {
        // Values in braces are evaluated from left to right, which keeps the three reads in the
        // order of write. A call with parentheses wouldn't promise that.
        Op op{reader.read<uint32_t>(), reader.read<uint32_t>(), reader.read<uint32_t>(), FillAll()};
        const auto what = reader.readUpTo<Call>(uint32_t(Call::endLayer));
        // replay uses the indexes without checking them.
        if (op.matrix >= matrices_.size() || op.clip >= clips_.size() ||
            op.paint >= paints_.size()) {
            reader.fail();
            break;
        }
        switch (what) {
            case Call::path:
                op.what = reader.readPath();
                break;
            case Call::glyphs:
                op.what = readGlyphs(reader);
                break;
            case Call::picture:
                op.what = readPicture(reader);
                break;
            case Call::beginLayer:
                op.what = BeginLayer();
                ++layers;
                break;
            case Call::endLayer:
                op.what = EndLayer();
                --layers;
                break;
            case Call::fillAll:
                break;
        }
        // Checked after each call, because the final count alone would accept an end before its
        // beginning. Layers left open are caught at the return.
        if (layers < 0) {
            reader.fail();
        }
        ops_.push_back(std::move(op));
    }
    return reader.isGood() && layers == 0;
}

SkGlyphRun SkOpList::readGlyphs(SkPictureReader& reader) {
    SkGlyphRun run;
    run.glyphs = reader.readList<SkGlyph>();
    const std::vector<char32_t> text = reader.readList<char32_t>();
    run.text.assign(text.begin(), text.end());
    size_t characters = 0;
    for (const SkGlyph& glyph : run.glyphs) {
        // Negative counts are taken as 0, so glyphs with 2, -1 and 1 characters go with a text of
        // 3.
        characters += static_cast<size_t>(std::max(glyph.characterCount, 0));
    }
    if (characters != run.text.size()) {
        reader.fail();
    }
    return run;
}

SkOpList::Picture SkOpList::readPicture(SkPictureReader& reader) {
    Picture picture;
    picture.source = reader.read<SkIRect>();
    picture.destination = reader.read<SkRect>();
    picture.bitmap = reader.readBitmap();
    const SkIRect all{0, 0, picture.bitmap.width(), picture.bitmap.height()};
    SkIRect inside = picture.source;
    // The source must lie wholly within the bitmap: one that reaches to 20 in a bitmap 16 wide is
    // cut to 16, differs from what was read, and fails.
    if (!inside.intersect(all) || inside != picture.source) {
        reader.fail();
    }
    return picture;
}
