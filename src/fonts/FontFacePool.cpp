/*
 * Opens FreeType faces on demand and reuses them by description number, so numbers must stay
 * unique until CloseAll.
 */
#include "fonts/FontFacePool.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include "fonts/FontInfo.h"

namespace qro_common {

FontFacePool::FontFacePool() {
    if (FT_Init_FreeType(&library_) != 0)
        library_ = nullptr;
}

FontFacePool::~FontFacePool() {
    CloseAll();
    // The library goes last, since the faces belong to it.
    if (library_)
        FT_Done_FreeType(library_);
}

FT_FaceRec_* FontFacePool::GetFontFace(const FontInfo& description) {
    if (const auto open = faces_.find(description.number); open != faces_.end())
        return open->second;
    if (!library_ || !description.filePath)
        return nullptr;
    // Makes room by closing the face with the lowest number, not the oldest, as the map is sorted.
    // A face handed out earlier may be the one closed.
    if (faces_.size() >= MAX_FACES) {
        FT_Done_Face(faces_.begin()->second);
        faces_.erase(faces_.begin());
    }
    FT_Face face = nullptr;
    if (FT_New_Face(library_, description.filePath->c_str(), description.faceIndex, &face) != 0)
        return nullptr;
    faces_.emplace(description.number, face);
    return face;
}

void FontFacePool::CloseAll() {
    for (const auto& [number, face] : faces_)
        FT_Done_Face(face);
    faces_.clear();
}

}  // namespace qro_common
