#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/NonCopyable.h"

namespace qro_common {

class CharMetricsInfo;
class FontMetrics;
class KerningInfo;
struct Panose;
struct Sig;

// The description of one face of a font file, or of a font that a document declares. All texts are
// UTF-8.
class FontInfo : public qro_base::NonCopyable {
public:
    // Where a scan of the font folders has got to with a description.
    enum UpdateState : unsigned char { STATE_NOT_FOUND = 0, STATE_FOUND = 2 };
    enum Pitch : unsigned char { PITCH_DEFAULT = 0, PITCH_FIXED = 1, PITCH_VARIABLE = 2 };

    FontInfo();
    virtual ~FontInfo();

    // Whether the description is complete: it has both a Panose and a signature.
    bool IsValid() const { return panose && signature; }

    // Takes over what a document says about the font: Panose, signature and names where the other
    // description has them; character set, pitch and the TrueType flag in any case.
    void Update(const FontInfo& other);

    std::unique_ptr<FontMetrics> metrics;
    std::unique_ptr<CharMetricsInfo> characterMetrics;  // loaded on demand, like the kerning
    std::optional<std::string> filePath;                // present when the font is installed
    int number = -1;                                    // position in the font table's list
    int fileSize = 0;                                   // when the file was analysed
    unsigned short weight = 400;
    unsigned char faceIndex = 0;  // within the font file
    unsigned char updateState = STATE_NOT_FOUND;
    unsigned char pitch = PITCH_DEFAULT;
    unsigned char characterSet = 0;
    bool notTrueType = false;
    bool verticalMetrics = false;  // the face has a vertical header table
    bool cjk = false;
    std::optional<std::string> name;  // under which the font table registers the description
    std::optional<std::string> familyName;
    std::optional<std::string> alternativeName;
    std::optional<std::string> styleName;
    std::unique_ptr<Panose> panose;
    std::unique_ptr<Sig> signature;
    std::unique_ptr<KerningInfo> kerning;
    std::map<int, std::string> localisedNames;  // family names by Windows language code
};

}  // namespace qro_common
