/*
 * Stores paths, clips, bitmaps, effects and paints as a plain sequence of values, and builds them
 * again from it. Values carry no names, so each write function and its read counterpart must
 * handle the same fields in the same order, and a change to one needs the same change in the
 * other. Both sides remember failure in a flag: the writer then writes no more bytes, and the
 * reader drops the data it has left.
 */
#include "platform/standin/skia/SkPictureFile.h"

#include "platform/standin/skia/SkComposePathEffect.h"
#include "platform/standin/skia/SkDashPathEffect.h"
#include "platform/standin/skia/SkGradientShader.h"
#include "platform/standin/skia/SkImageCodecs.h"
#include "platform/standin/skia/SkPath1DPathEffect.h"
#include "platform/standin/skia/SkStream.h"

namespace {

// Bounds the recursion in `readEffect`, where a composed effect reads two more, so that data can't
// use up the stack. The outermost effect has depth 0, so 8 is the last depth at which one is
// built.
constexpr int kDeepestEffect = 8;

/// The parts of a paint that are plain numbers.
struct PaintNumbers {
    SkColor color;
    float strokeWidth;
    float strokeMiter;
    float textSize;
    float textScaleX;
    float textSkewX;
    int32_t filterLevel;
    uint8_t antiAlias;
    uint8_t fakeBold;
    // Fills the struct up to 32 bytes, 7 * 4 + 2 + 2, so that the compiler adds no padding with
    // undefined content.
    uint8_t unused[2];
};

// Takes over the reference that a new object starts with. When the result is a temporary, that
// reference ends with the statement, after the paint has taken its own.
template <typename Object>
SkRefPtr<Object> adopt(Object* object) {
    return SkRefPtr<Object>::Adopt(object);
}

}  // namespace

void SkPictureWriter::writeBytes(const void* data, size_t size) {
    // After a failure nothing more reaches the stream. An empty block succeeds without a call, so
    // `data` doesn't matter then.
    isGood_ = isGood_ && (size == 0 || stream_->write(data, size));
}

void SkPictureWriter::writePath(const SkPath& path) {
    write(static_cast<uint32_t>(path.getFillType()));
    writeList(path.verbs());
    writeList(path.points());
}

void SkPictureWriter::writeClip(const SkClip& clip) {
    // A rectangular clip is complete with its bounds; the flag tells the reader whether a path
    // follows.
    write(static_cast<uint32_t>(clip.isRect() ? 1 : 0));
    write(clip.bounds());
    if (!clip.isRect()) {
        writePath(clip.path());
    }
}

void SkPictureWriter::writeBitmap(const SkBitmap& bitmap) {
    SkDynamicMemoryWStream png;
    // A bitmap that is null or can't be encoded fails the whole picture, since
    // `SkPicture::serialize` returns this flag.
    isGood_ = isGood_ && !bitmap.isNull() && SkEncodePng(&png, bitmap);
    // `readBitmap` takes this with `readList`, so the length in front must keep the form that
    // lists have.
    write(static_cast<uint32_t>(png.getSize()));
    writeBytes(png.getData(), png.getSize());
}

void SkPictureWriter::writeEffect(const SkPathEffect* effect) {
    write(static_cast<uint32_t>(effect ? effect->kind() : SkPathEffect::Kind::none));
    if (effect) {
        effect->write(*this);
    }
}

void SkPictureWriter::writePaint(const SkPaint& paint) {
    write(PaintNumbers{paint.getColor(),
                       paint.getStrokeWidth(),
                       paint.getStrokeMiter(),
                       paint.getTextSize(),
                       paint.getTextScaleX(),
                       paint.getTextSkewX(),
                       paint.getFilterLevel(),
                       paint.isAntiAlias(),
                       paint.isFakeBoldText(),
                       {}});
    write(static_cast<uint32_t>(paint.getStyle()));
    write(static_cast<uint32_t>(paint.getStrokeCap()));
    write(static_cast<uint32_t>(paint.getStrokeJoin()));
    write(static_cast<uint32_t>(paint.getTextEncoding()));
    const SkXfermode* mode = paint.getXfermode();
    // A paint without a mode draws as source-over, so null needs no mark of its own.
    write(static_cast<uint32_t>(mode ? mode->mode() : SkXfermode::kSrcOver_Mode));

    const SkTypeface* typeface = paint.getTypeface();
    // Only the path and index of the font are stored, not its data, so the file must be there when
    // the picture is read. An empty path stands for no typeface.
    const std::string path = typeface ? typeface->path() : "";
    writeList(std::vector<char>(path.begin(), path.end()));
    write(static_cast<int32_t>(typeface ? typeface->faceIndex() : 0));

    const SkColorFilter* filter = paint.getColorFilter();
    write(static_cast<uint32_t>(filter ? 1 : 0));
    if (filter) {
        write(filter->color());
        write(static_cast<uint32_t>(filter->mode()));
    }
    const SkShader* shader = paint.getShader();
    write(static_cast<uint32_t>(shader ? shader->kind() : SkShader::Kind::none));
    if (shader) {
        // Comes before the shader's own data, so the reader has to hold the matrix until the
        // shader exists.
        write(shader->getLocalMatrix());
        shader->write(*this);
    }
    writeEffect(paint.getPathEffect());
}

void SkPictureReader::fail() {
    isGood_ = false;
    // Leaves later reads no bytes to take, so that they can't go on in the middle of damaged data.
    rest_ = {};
}

SkPath SkPictureReader::readPath() {
    SkPath path;
    path.setFillType(readUpTo<SkPath::FillType>(SkPath::kInverseEvenOdd_FillType));
    const auto verbs = readList<uint8_t>();
    const auto points = readList<SkPoint>();
    size_t used = 0;
    for (const uint8_t verb : verbs) {
        // Points that each verb takes, indexed by move, line, quad, cubic and close.
        static constexpr size_t kPointCounts[] = {1, 1, 2, 3, 0};
        // The verb is checked first because it is the index into the table. `used` never passes
        // the size, so the subtraction can't wrap. With verbs move and cubic but 3 points, move
        // takes 1 and the 2 left are too few for the cubic's 3.
        if (verb > SkPath::kClose_Verb || points.size() - used < kPointCounts[verb]) {
            fail();
            return {};
        }
        const SkPoint* p = points.data() + used;
        used += kPointCounts[verb];
        switch (verb) {
            case SkPath::kMove_Verb:
                path.moveTo(p[0].x, p[0].y);
                break;
            case SkPath::kLine_Verb:
                path.lineTo(p[0].x, p[0].y);
                break;
            case SkPath::kQuad_Verb:
                path.quadTo(p[0].x, p[0].y, p[1].x, p[1].y);
                break;
            case SkPath::kCubic_Verb:
                path.cubicTo(p[0].x, p[0].y, p[1].x, p[1].y, p[2].x, p[2].y);
                break;
            default:
                path.close();
        }
    }
    return path;
}

SkClip SkPictureReader::readClip() {
    const auto isRect = readUpTo(1);
    const auto bounds = read<SkRect>();
    SkClip clip(bounds);
    if (isRect == 0) {
        // The clip starts as the stored bounds, and the path can only cut it down further.
        clip.op(readPath(), SkRegion::kIntersect_Op, bounds);
    }
    return clip;
}

SkBitmap SkPictureReader::readBitmap() {
    SkBitmap bitmap;
    if (!SkDecodePng(readList<uint8_t>(), true, &bitmap)) {
        fail();
    }
    return bitmap;
}

SkRefPtr<SkPathEffect> SkPictureReader::readEffect(int depth) {
    const auto kind = readUpTo<SkPathEffect::Kind>(uint32_t(SkPathEffect::Kind::compose));
    // The check of `isGood_` also ends the recursion once the data has proved damaged.
    if (!isGood_ || kind == SkPathEffect::Kind::none || depth > kDeepestEffect) {
        return {};
    }
    if (kind == SkPathEffect::Kind::dash) {
        const auto intervals = readList<float>();
        const auto phase = read<float>();
        const bool fits = readUpTo(1) != 0;
        return adopt<SkPathEffect>(new SkDashPathEffect(
            intervals.data(), static_cast<int>(intervals.size()), phase, fits));
    }
    if (kind == SkPathEffect::Kind::stamp) {
        const SkPath stamp = readPath();
        const auto advance = read<float>();
        const auto phase = read<float>();
        const auto style = readUpTo<SkPath1DPathEffect::Style>(SkPath1DPathEffect::kMorph_Style);
        return adopt<SkPathEffect>(new SkPath1DPathEffect(stamp, advance, phase, style));
    }
    // Two statements fix the order of reading, outer first. As arguments of one call, they could
    // be read in either order. The locals also keep both effects alive until the new one is built.
    const SkRefPtr<SkPathEffect> outer = readEffect(depth + 1);
    const SkRefPtr<SkPathEffect> inner = readEffect(depth + 1);
    return adopt<SkPathEffect>(new SkComposePathEffect(outer.get(), inner.get()));
}

SkPaint SkPictureReader::readPaint() {
    const auto numbers = read<PaintNumbers>();
    SkPaint paint;
    paint.setColor(numbers.color);
    paint.setStrokeWidth(numbers.strokeWidth);
    paint.setStrokeMiter(numbers.strokeMiter);
    paint.setTextSize(numbers.textSize);
    paint.setTextScaleX(numbers.textScaleX);
    paint.setTextSkewX(numbers.textSkewX);
    paint.setFilterLevel(numbers.filterLevel);
    paint.setAntiAlias(numbers.antiAlias != 0);
    paint.setFakeBoldText(numbers.fakeBold != 0);
    // The limit given to `readUpTo` is the last value of the enum, so it must move along when a
    // value is added behind it.
    paint.setStyle(readUpTo<SkPaint::Style>(SkPaint::kStrokeAndFill_Style));
    paint.setStrokeCap(readUpTo<SkPaint::Cap>(SkPaint::kSquare_Cap));
    paint.setStrokeJoin(readUpTo<SkPaint::Join>(SkPaint::kBevel_Join));
    paint.setTextEncoding(readUpTo<SkPaint::TextEncoding>(SkPaint::kGlyphID_TextEncoding));
    paint.setXfermode(
        adopt(SkXfermode::Create(readUpTo<SkXfermode::Mode>(SkXfermode::kXor_Mode))).get());

    const auto path = readList<char>();
    // Read even when the path is empty, because the writer always stores an index.
    const auto faceIndex = read<int32_t>();
    if (!path.empty()) {
        const std::string file(path.begin(), path.end());
        paint.setTypeface(adopt(SkTypeface::CreateFromFile(file.c_str(), faceIndex)).get());
    }
    if (readUpTo(1) != 0) {
        const auto color = read<SkColor>();
        const auto mode = readUpTo<SkXfermode::Mode>(SkXfermode::kXor_Mode);
        paint.setColorFilter(adopt(SkColorFilter::CreateModeFilter(color, mode)).get());
    }
    const auto kind = readUpTo<SkShader::Kind>(uint32_t(SkShader::Kind::sweep));
    if (kind != SkShader::Kind::none) {
        const auto matrix = read<SkMatrix>();
        // The kind has already been read, so it is passed on to tell the gradients apart.
        const SkRefPtr<SkShader> shader =
            adopt(kind == SkShader::Kind::bitmap ? SkShader::ReadBitmapShader(*this)
                                                 : SkGradientShader::Read(kind, *this));
        // Reading may give no shader; the matrix is dropped then, and the paint is left without a
        // shader.
        if (shader) {
            shader->setLocalMatrix(matrix);
        }
        paint.setShader(shader.get());
    }
    paint.setPathEffect(readEffect(0).get());
    return paint;
}
