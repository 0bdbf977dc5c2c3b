/*
 * Draws pages, shapes, gradients and previews of tables and lists into Java bitmaps, and saves a
 * page as a picture file. A drawing call wraps the bitmap in a HostBitmapCanvas, gives up if that
 * canvas is unusable, and then has WriteNativeInterface draw on it. Pages, shapes and frames take
 * their size from the host, while gradients and previews use the size of the bitmap. Saving needs
 * no bitmap and goes through WritePictureUtil instead.
 */
#include "com_qz_velmoro_write_ni_WriteInterface.h"
#include "platform/graphics/WritePictureUtil.h"
#include "platform/jni/HostBitmapCanvas.h"
#include "platform/jni/natives/Forward.h"

// Draws pages, shapes and previews into bitmaps of the host.

using namespace qro_ni;

namespace {

// Goes along with each page and shape drawn through drawPart; the host has no say in it.
constexpr int OUTPUT_MODE = 2;

using DrawPart = bool (WriteNativeInterface::*)(int docId, qro_renderer::Canvas& canvas, int part,
                                                int mode, float width, float height);

// A page or a shape, which fills the size.
jboolean drawPart(JNIEnv* env, DrawPart draw, jint docId, jobject bitmap, jint part, jfloat width,
                  jfloat height) {
    // The three callers differ only in the member function and in what part means: a page for
    // DrawPage, a shape ID for the other two. Their engine functions must keep the DrawPart
    // signature to fit here.
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        const HostBitmapCanvas canvas(env, bitmap, width, height);
        // Must come before the canvas is dereferenced, which the paint and the drawing call both
        // do.
        if (!canvas)
            return false;
        // Named so that it lasts through the drawing call. Being declared after the canvas, it is
        // destroyed before it and never refers to a canvas that is gone.
        const DefaultPaint paint(*canvas);
        return (word.*draw)(docId, *canvas, part, OUTPUT_MODE, width, height);
    });
}

}  // namespace

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_drawPage(JNIEnv* env, jobject, jint docId,
                                                              jobject bitmap, jint page,
                                                              jfloat width, jfloat height) {
    return drawPart(env, &WriteNativeInterface::DrawPage, docId, bitmap, page, width, height);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_drawShape(JNIEnv* env, jobject, jint docId,
                                                               jobject bitmap, jint shapeId,
                                                               jfloat width, jfloat height) {
    return drawPart(env, &WriteNativeInterface::DrawShape, docId, bitmap, shapeId, width, height);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_drawOverlayShape(JNIEnv* env, jobject,
                                                                      jint docId, jobject bitmap,
                                                                      jint shapeId, jfloat width,
                                                                      jfloat height) {
    // Overlay shapes have an engine function of their own, but their bitmap, size and mode are
    // handled as for drawShape.
    return drawPart(env, &WriteNativeInterface::DrawOverlayShape, docId, bitmap, shapeId, width,
                    height);
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_drawFrame(
    JNIEnv* env, jobject, jint docId, jobject bitmap, jfloat scale, jfloat originX, jfloat originY,
    jfloat width, jfloat height, jfloat areaX, jfloat areaY, jfloat areaWidth, jfloat areaHeight) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        const HostBitmapCanvas canvas(env, bitmap, width, height);
        if (!canvas)
            return false;
        const DefaultPaint paint(*canvas);
        // The braces group the loose numbers from Java into a point and a rectangle, so their
        // order matters. Width and height serve twice, for the canvas above and for the frame
        // here.
        return word.DrawFrame(docId, *canvas, scale, {originX, originY}, width, height,
                              {areaX, areaY, areaWidth, areaHeight});
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_drawShapeGradient(JNIEnv* env, jobject,
                                                                       jint docId, jint shapeId,
                                                                       jboolean forLine,
                                                                       jint presetIndex,
                                                                       jobject bitmap) {
    return answer(env, jboolean(), [&](WriteNativeInterface& word) -> jboolean {
        // Made without a size, as the host passes none; the drawing is fitted to the width and
        // height that the canvas reports.
        const HostBitmapCanvas canvas(env, bitmap);
        // The && keeps the order: an unusable canvas ends the expression with false before it is
        // dereferenced or asked for its size.
        return canvas && word.DrawShapeGradient(docId, shapeId, forLine, presetIndex, *canvas,
                                                canvas.GetWidth(), canvas.GetHeight());
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_drawPreviewTable(JNIEnv* env, jobject, jint docId,
                                                                  jstring styleName, jint rows,
                                                                  jint columns, jobject bitmap) {
    perform(env, [&](WriteNativeInterface& word) {
        const HostBitmapCanvas canvas(env, bitmap);
        const auto style = readText(env, styleName);
        // A style name that can't be read ends the call just as an unusable canvas does. The
        // bitmap is then not drawn on, and the host isn't told.
        if (!canvas || !style)
            return;
        const DefaultPaint paint(*canvas);
        word.DrawPreviewTable(docId, *style, rows, columns, *canvas, canvas.GetWidth(),
                              canvas.GetHeight());
    });
}

void Java_com_qz_velmoro_write_ni_WriteInterface_drawPreviewList(JNIEnv* env, jobject, jint docId,
                                                                 jint listCode, jstring text,
                                                                 jobject bitmap) {
    perform(env, [&](WriteNativeInterface& word) {
        const HostBitmapCanvas canvas(env, bitmap);
        if (!canvas)
            return;
        const DefaultPaint paint(*canvas);
        // Missing text is no reason to stop, unlike a missing style name in drawPreviewTable: the
        // list is drawn with an empty string. The cast keeps the bits of the code, so -1 from Java
        // arrives as 4294967295.
        word.DrawPreviewList(docId, static_cast<unsigned int>(listCode),
                             readText(env, text).value_or(u""), *canvas, canvas.GetWidth(),
                             canvas.GetHeight());
    });
}

jboolean Java_com_qz_velmoro_write_ni_WriteInterface_savePicturePage(JNIEnv* env, jobject,
                                                                     jint docId, jstring path,
                                                                     jint page, jfloat width,
                                                                     jfloat height) {
    return answer(env, jboolean(), [&]() -> jboolean {
        const auto file = readUtf8(env, path);
        // Without a readable path nothing is saved and the answer is false. The page isn't checked
        // for a negative number before the cast, so a host has to pass 0 or more: -1 would ask for
        // page 4294967295.
        return file && WritePictureUtil().SaveAsPicturePage(
                           g_ani, docId, *file, static_cast<unsigned int>(page), width, height);
    });
}
