/*
 * Finds typefaces through Fontconfig and remembers the answers. A request goes to the one shared
 * Fonts object, which looks in its table of answers, then searches the extra fonts or the system,
 * and loads the file unless it is known already. One lock guards the tables and is held throughout
 * a search, so several threads can ask at once but wait for each other.
 */
#include "platform/standin/metafile/FontFinder.h"

#include <fontconfig/fontconfig.h>

#include <map>
#include <memory>
#include <mutex>
#include <utility>

namespace {

using Request = FontFinder::Request;
using Typeface = SkRefPtr<SkTypeface>;

/// Names come from files, so they may be many.
constexpr size_t kMostAnswers = 4096;

// Wraps a C function that frees an object, so that unique_ptr can call it without storing a
// pointer to it.
template <auto Free>
struct Deleter {
    template <typename T>
    void operator()(T* object) const {
        Free(object);
    }
};
using Pattern = std::unique_ptr<FcPattern, Deleter<FcPatternDestroy>>;

// The result points into the string and is good only as long as that lives unchanged.
const FcChar8* text(const std::string& string) {
    return reinterpret_cast<const FcChar8*>(string.c_str());
}

class Fonts {
public:
    static Fonts& Shared() {
        // Other statics may stay until the process is gone, but a search for leaks can't follow the
        // pointers of Fontconfig.
        [[clang::always_destroy]] static Fonts fonts;
        return fonts;
    }

    void setExtra(std::map<std::string, std::string> paths) {
        const std::lock_guard lock(mutex_);
        extraPaths_ = std::move(paths);
        // Old answers may have come from fonts that the new set replaces. Loaded files stay, as
        // they depend only on path and index.
        answers_.clear();
    }

    Typeface find(const Request& request, char32_t character) {
        // The characters of a block are nearly always found together.
        constexpr int kBlockBits = 7;
        const std::lock_guard lock(mutex_);
        // Emptied before the insertion, as clearing later would invalidate the iterator that is
        // used below.
        if (answers_.size() >= kMostAnswers) {
            answers_.clear();
        }
        // U+0416 falls into block 8, which covers U+0400 to U+047F. The first character asked for
        // decides for its block, and an empty answer is kept as well.
        const auto [answer, isNew] =
            answers_.try_emplace({request, character >> kBlockBits}, Typeface());
        if (isNew) {
            answer->second = search(request, character);
        }
        return answer->second;
    }

private:
    // Needs the lock to be held. An extra font that can't be loaded falls through to the system's
    // fonts.
    Typeface search(const Request& request, char32_t character) {
        const auto extra = extraPaths_.find(request.name);
        if (character == 0 && extra != extraPaths_.end()) {
            if (Typeface typeface = load(extra->second, 0)) {
                return typeface;
            }
        }
        const Pattern wanted(FcPatternCreate());
        FcPatternAddString(wanted.get(), FC_FAMILY, text(request.name));
        FcPatternAddInteger(wanted.get(), FC_WEIGHT,
                            request.isBold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
        FcPatternAddInteger(wanted.get(), FC_SLANT,
                            request.isItalic ? FC_SLANT_ITALIC : FC_SLANT_ROMAN);
        if (character != 0) {
            const std::unique_ptr<FcCharSet, Deleter<FcCharSetDestroy>> characters(
                FcCharSetCreate());
            FcCharSetAddChar(characters.get(), character);
            FcPatternAddCharSet(wanted.get(), FC_CHARSET, characters.get());
        }
        // Fontconfig wants both substitutions done before it matches.
        FcConfigSubstitute(config_.get(), wanted.get(), FcMatchPattern);
        FcDefaultSubstitute(wanted.get());
        FcResult result = FcResultNoMatch;
        const Pattern match(FcFontMatch(config_.get(), wanted.get(), &result));
        // The path belongs to the match, which therefore has to outlive the call of load.
        FcChar8* path = nullptr;
        int index = 0;
        if (!match || FcPatternGetString(match.get(), FC_FILE, 0, &path) != FcResultMatch) {
            return {};
        }
        FcPatternGetInteger(match.get(), FC_INDEX, 0, &index);
        // The upper bits can name an instance of a variable font; the face is in the lower 16.
        return load(reinterpret_cast<const char*>(path), index & 0xFFFF);
    }

    Typeface load(const std::string& path, int index) {
        const auto [file, isNew] = files_.try_emplace({path, index}, Typeface());
        if (isNew) {
            // A file that fails leaves an empty entry and isn't opened again.
            file->second = Typeface::Adopt(SkTypeface::CreateFromFile(path.c_str(), index));
        }
        return file->second;
    }

    std::mutex mutex_;
    const std::unique_ptr<FcConfig, Deleter<FcConfigDestroy>> config_{FcInitLoadConfigAndFonts()};
    std::map<std::string, std::string> extraPaths_;
    std::map<std::pair<std::string, int>, Typeface> files_;
    std::map<std::pair<Request, char32_t>, Typeface> answers_;
};

}  // namespace

// Replaces the whole earlier set. Entries without a path or name are skipped, and the last of
// several equal names wins.
void FontFinder::SetExtraFonts(const char* const* paths, const char* const* names, int count) {
    std::map<std::string, std::string> extra;
    for (int i = 0; i < count; ++i) {
        if (paths[i] && names[i] && *paths[i]) {
            extra[names[i]] = paths[i];
        }
    }
    Fonts::Shared().setExtra(std::move(extra));
}

SkRefPtr<SkTypeface> FontFinder::Find(const Request& request) {
    return Fonts::Shared().find(request, 0);
}

SkRefPtr<SkTypeface> FontFinder::FindFor(char32_t character, const Request& request) {
    // A font with the wanted name may claim characters that it can't show.
    const Request anyName{"", request.isBold, request.isItalic};
    for (const Request& wanted : {request, anyName}) {
        const Typeface typeface = Fonts::Shared().find(wanted, character);
        // Glyph 0 stands for a missing character, so the search goes on without the name.
        if (typeface && typeface->glyphOf(character) != 0) {
            return typeface;
        }
    }
    return {};
}
