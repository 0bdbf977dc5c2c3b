#pragma once

#include <cstddef>
#include <map>

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace qro_common {

class FontInfo;

// Keeps FreeType faces open for the descriptions of one font table. Not thread-safe.
class FontFacePool {
public:
    FontFacePool();
    FontFacePool(const FontFacePool&) = delete;
    FontFacePool& operator=(const FontFacePool&) = delete;
    virtual ~FontFacePool();

    // The open face (an FT_Face) of the description; null when it has no file that FreeType can
    // open. Valid until the next call.
    FT_FaceRec_* GetFontFace(const FontInfo& description);

    // For a font table that numbers its descriptions anew.
    void CloseAll();

    int GetFaceCount() const { return static_cast<int>(faces_.size()); }

private:
    static constexpr size_t MAX_FACES = 100;

    FT_LibraryRec_* library_ = nullptr;  // null when FreeType could not start
    std::map<int, FT_FaceRec_*> faces_;  // by description number
};

}  // namespace qro_common
