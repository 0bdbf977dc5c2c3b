/*
 * Passes charts between the engine and the host's Java code. For an import, it sends the place of
 * the chart and the shape's number to the importer object. For drawing, it works out a size in
 * pixels, has a static method of the host make an encoded picture, and copies the bytes into an
 * image of the engine. Both ways depend on the importer being there, and the methods are looked up
 * once in the constructor.
 */
#include "platform/jni/AndroidChartManager.h"

#include <cmath>
#include <memory>

#include "base/Saturate.h"
#include "base/environment/Environment.h"
#include "drawing/model/Image.h"
#include "platform/jni/HostCall.h"
#include "platform/jni/HostObject.h"
#include "platform/jni/HostStrings.h"

namespace qro_ni {

namespace {

// The scale goes to the host along with the size that it has already reduced.
struct PictureSize {
    jint width;
    jint height;
    float scale;
};

// In pixels. Larger pictures than a megabyte are made smaller.
PictureSize getPictureSize(float widthTwips, float heightTwips) {
    constexpr float TWIPS_PER_INCH = 1440;
    constexpr float MAX_BYTES = 1 << 20;
    const float resolution = qro_base::Environment::GetInstance()->GetScreenResolution();
    const float width = std::trunc(widthTwips * resolution / TWIPS_PER_INCH);
    const float height = std::trunc(heightTwips * resolution / TWIPS_PER_INCH);
    // Four bytes for each pixel.
    const float bytes = width * height * 4;
    // The root, because the scale applies to both sides. A picture of 1024 by 1024 has 4194304
    // bytes, four times the limit; the scale is 0.5, and 512 by 512 is left.
    const float scale = bytes > MAX_BYTES ? std::sqrt(MAX_BYTES / bytes) : 1;
    return {qro_base::SaturateToInt(width * scale), qro_base::SaturateToInt(height * scale), scale};
}

}  // namespace

// The class must be found before its method. Members are initialised in the order of their
// declaration, so imageMaker_ has to stay before makeImage_ in the header.
AndroidChartManager::AndroidChartManager(JNIEnv* env, const HostObject& importer)
    : importer_(importer),
      importChart_(importer.FindMethod(
          env, "importChart", "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;I)V")),
      imageMaker_(env, "com/qz/velmoro/calcchart/view/NativeWriteChartImageMaker"),
      makeImage_(imageMaker_.FindStaticMethod(env, "makeByteArrayOfChartImage", "(IIIF)[B")) {}

// The last number, the document's, is not passed on to the host.
void AndroidChartManager::ImportChart(const std::string& documentPath, const std::string& part,
                                      const std::string& extra, int shapeId, int) {
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    if (!env)
        return;
    // The array holds the references until the call is over.
    const LocalRef<jstring> texts[] = {newText(env, documentPath), newText(env, part),
                                       newText(env, extra)};
    // The importer may be gone, and the chart is then left out.
    if (const LocalRef<> object = importer_.Get(env)) {
        callHost(env, object.Get(), importChart_, texts[0].Get(), texts[1].Get(), texts[2].Get(),
                 jint(shapeId));
    }
}

qro_drawing::Image* AndroidChartManager::MakeByteArrayOfChartImage(qro_filter::DocumentSession*,
                                                                   int chart, float width,
                                                                   float height) {
    const AttachedThread thread;
    JNIEnv* env = thread.GetEnvironment();
    // No importer, no charts: the host has said goodbye.
    if (!env || !importer_.Get(env))
        return nullptr;
    const PictureSize size = getPictureSize(width, height);
    const auto bytes = callHostClass<jbyteArray>(env, imageMaker_.Get(env).Get(), makeImage_,
                                                 jint(chart), size.width, size.height, size.scale);
    if (!bytes)
        return nullptr;
    const jsize length = env->GetArrayLength(bytes.Get());
    // The Java array is let go on return, so the image needs a copy of its own.
    auto data = std::make_unique<char[]>(static_cast<size_t>(length));
    env->GetByteArrayRegion(bytes.Get(), 0, length, reinterpret_cast<jbyte*>(data.get()));
    // The host doesn't tell the format; it is read from the data.
    const auto kind =
        qro_graphics::ImageFormat::GetSignature(data.get(), static_cast<size_t>(length));
    // The buffer passes to the image, and the new image to the caller.
    return new qro_drawing::Image(data.release(), static_cast<unsigned long>(length), kind,
                                  nullptr);
}

}  // namespace qro_ni
