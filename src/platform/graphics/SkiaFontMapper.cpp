/*
 * Turns font indexes and styles into typefaces, in two stages of lookup. The index maps answer
 * repeated requests; on a miss the font manager names a file and face, and LoadFace opens it or
 * finds it already loaded. Both lookups hold the mutex throughout and first drop index entries
 * from an earlier start of the font manager.
 */
#include "platform/graphics/SkiaFontMapper.h"

#include "base/Log.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"

namespace qro_ni {

using qro_base::Log;
using qro_base::LogPriority;
using qro_common::FontInfo;
using qro_common::FontManager;

SkiaFontMapper& SkiaFontMapper::GetInstance() {
    static SkiaFontMapper instance;
    return instance;
}

SkTypeface* SkiaFontMapper::GetFontStyle(int fontIndex, bool bold, bool italic) {
    const FontManager* fonts = FontManager::instance;
    if (!fonts)
        return nullptr;
    const std::lock_guard lock(mutex_);
    ForgetOldFonts();
    const qro_common::FontKey key{fontIndex, bold, italic};
    const auto known = fonts_.find(key);
    // A remembered null counts as an answer too, so a file that failed to load isn't tried again.
    if (known != fonts_.end())
        return known->second;
    const FontInfo* description = fonts->ResolveSystemFontInfo(fontIndex, bold, italic);
    if (!description || !description->filePath) {
        Log(LogPriority::Error, qro_base::PROFILE_TAG,
            "SkiaFontMapper::GetFontStyle Font Index error");
        return nullptr;
    }
    SkTypeface* typeface = LoadFace(*description);
    // A stand-in isn't remembered, because the font itself may still be installed.
    if (fonts->GetFontFilePath(fontIndex, bold, italic))
        fonts_.emplace(key, typeface);
    return typeface;
}

SkTypeface* SkiaFontMapper::GetFontStyle(int fontIndex, signed char script, bool bold,
                                         bool italic) {
    FontManager* fonts = FontManager::instance;
    if (!fonts)
        return nullptr;
    const std::lock_guard lock(mutex_);
    ForgetOldFonts();
    // The script becomes unsigned for the key, so -1 is stored as 255.
    const qro_common::ScriptFontKey key{fontIndex, static_cast<unsigned char>(script), bold,
                                        italic};
    const auto known = scriptFonts_.find(key);
    if (known != scriptFonts_.end())
        return known->second;
    const FontInfo* description = fonts->ResolveSystemFontInfo(fontIndex, script, bold, italic);
    if (!description || !description->filePath) {
        Log(LogPriority::Error, qro_base::PROFILE_TAG,
            "SkiaFontMapper::GetFontStyle fontInfo NULL");
        return nullptr;
    }
    return scriptFonts_.emplace(key, LoadFace(*description)).first->second;
}

// Needs the mutex held. Only the index maps are emptied: `faces_` goes by file and not by index,
// and keeping it leaves typefaces handed out earlier alive.
void SkiaFontMapper::ForgetOldFonts() {
    const unsigned int startCount = FontManager::GetStartCount();
    if (startCount == startCount_)
        return;
    startCount_ = startCount;
    fonts_.clear();
    scriptFonts_.clear();
}

SkTypeface* SkiaFontMapper::LoadFace(const FontInfo& description) {
    // Needs the mutex held. The entry is made before loading and stays even when loading gives
    // null, so each file and face is opened once.
    const auto [entry, isNew] = faces_.try_emplace({*description.filePath, description.faceIndex});
    if (isNew) {
        entry->second.reset(
            SkTypeface::CreateFromFile(description.filePath->c_str(), description.faceIndex));
    }
    return entry->second.get();
}

}  // namespace qro_ni
