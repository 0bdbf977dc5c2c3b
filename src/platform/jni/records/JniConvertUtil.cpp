/*
 * Looks up what the host's records need and fills the few whose writing takes more than one step.
 * Init has to run first, since the other methods use what it found.
 */
#include "platform/jni/records/JniConvertUtil.h"

// No destructor runs for it at exit, so code still running then doesn't find it gone.
[[clang::no_destroy]] qro_ni::JniConvertUtil g_jniConvertUtil;

namespace qro_ni {

void JniConvertUtil::Init(JNIEnv* env) {
    list.Find(env);
    // Calls Find on the records one after another, in the order given. A record added to the class
    // has to be added here too.
    const auto find = [env](auto&... records) { (records.Find(env), ...); };
    find(position, scroll, bounds, range, noRange, hyperlink, pageHyperlink, style, undo, format,
         run, paragraph, page, shape, table, cell, comment, title, contents, watermark);
    if (const LocalRef<jclass> type = findClass(env, "com/qz/ni/PageHyperlinkInfo")) {
        pageHyperlinkBounds_ = env->GetFieldID(type.Get(), "bounds", "Ljava/util/ArrayList;");
        // A missing field leaves a Java exception pending, and few JNI calls are allowed before it
        // is cleared. The ID is null then.
        clearException(env);
    }
}

bool JniConvertUtil::WriteRange(JNIEnv* env, const std::optional<RangeEdges>& edges,
                                jobject object) const {
    // Both records write to the same host class, but noRange touches nothing except mValid.
    return edges ? range.Write(env, *edges, object) : noRange.Write(env, {}, object);
}

LocalRef<> JniConvertUtil::CreatePageHyperlink(
    JNIEnv* env, const qro_write_ctrl::PageHyperlinkInfo& info) const {
    LocalRef<> object = pageHyperlink.Create(env, info);
    const LocalRef<> places = list.Collect(
        env, info.regions, [&](const auto& region) { return bounds.Create(env, region); });
    // Without the list or the field the hyperlink is still returned, just without its places.
    if (object && places && pageHyperlinkBounds_)
        env->SetObjectField(object.Get(), pageHyperlinkBounds_, places.Get());
    return object;
}

}  // namespace qro_ni
