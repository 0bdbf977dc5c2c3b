/*
 * Opens HarfBuzz fonts on demand and keeps them by path and face index, all under one mutex. A
 * failure isn't stored, so the next call for that file tries again.
 */
#include "platform/shaping/ShapingFonts.h"

#include <hb.h>

namespace qro_ni {

ShapingFonts& ShapingFonts::GetInstance() {
    static auto* const instance = new ShapingFonts;
    return *instance;
}

void ShapingFonts::Destroy::operator()(hb_font_t* font) const {
    hb_font_destroy(font);
}

hb_font_t* ShapingFonts::Get(const std::string& filePath, int faceIndex) {
    const std::lock_guard lock(mutex_);
    const auto known = fonts_.find({filePath, faceIndex});
    if (known != fonts_.end())
        return known->second.get();

    hb_blob_t* file = hb_blob_create_from_file_or_fail(filePath.c_str());
    if (!file)
        return nullptr;
    hb_face_t* face = hb_face_create(file, static_cast<unsigned>(faceIndex));
    // The face holds its own reference to the blob, as the font does to the face below, so ours
    // can go.
    hb_blob_destroy(file);
    std::unique_ptr<hb_font_t, Destroy> font;
    // HarfBuzz answers bad data with an empty face, not with null, so the glyph count tells
    // whether it is usable.
    if (hb_face_get_glyph_count(face) > 0) {
        font.reset(hb_font_create(face));
        hb_font_make_immutable(font.get());
    }
    hb_face_destroy(face);
    if (!font)
        return nullptr;
    return fonts_.emplace(std::pair(filePath, faceIndex), std::move(font)).first->second.get();
}

}  // namespace qro_ni
