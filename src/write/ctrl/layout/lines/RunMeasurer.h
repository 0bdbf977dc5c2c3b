#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/NonCopyable.h"
#include "text/measure/RunFontsMeasureInfo.h"
#include "write/model/Forward.h"

namespace qro_math {
class MathTextNode;
}
namespace qro_renderer {
class FontSizeStorage;
}
namespace qro_text {
class Node;
class RunFormat;
}  // namespace qro_text
namespace qro_text_ctrl {
struct CharInfo;
class RunFontsSizeStorage;
}  // namespace qro_text_ctrl
namespace qro_write_filter {
class RunFormatResolver;
}

namespace qro_write_ctrl {

class IWriteParagraphReader;
class WriteDocumentView;

// What the format of a run says about the room that its text takes. Lengths are twips.
struct RunMeasure {
    // What the text shows of a character, where it is in capitals.
    uint32_t MapCase(uint32_t code) const;

    // The size of superscript and subscript.
    static constexpr float SCRIPT_SCALE = 0.5f;

    const qro_text_ctrl::RunFontsSize* fonts = nullptr;
    const qro_text_ctrl::RunFontsSize* smallCapitalFonts = nullptr;  // null unless it has any
    // Those of the full size, also for superscript and subscript.
    const qro_text_ctrl::RunFontsMetrics* metrics = nullptr;
    bool capitals = false;   // of either size
    bool isTurkish = false;  // or Azerbaijani, where the capital of i keeps its dot
    bool snapToGrid = false;
    bool isChineseOrJapanese = false;
    float scale = 1;
    float spacing = 0;  // behind each character
    int emphasisMark = 0;
    int verticalAlignment = 0;  // superscript or subscript
    int verticalPosition = 0;   // up; negative for lowered text
    int borderIndex = -1;
    float borderWidth = 0;  // before the text, and again behind it
};

// Measures text in the format that a resolver stands at. Runs of the same format are resolved once.
class RunMeasurer : public qro_base::NonCopyable {
public:
    // What the format alone doesn't say.
    struct Circumstances {
        int symbolFonts = -1;  // the run fonts of a symbol, which has its own
        float fontScale = 1;
        // Of text in an equation, whose letters have a style of their own.
        bool inEquation = false;
        bool bold = false;
        bool italic = false;

        bool operator==(const Circumstances&) const = default;
    };

    RunMeasurer(const qro_write::Document& document, WriteDocumentView& view);
    ~RunMeasurer() override;

    // The record lives as long as the measurer.
    const RunMeasure& Measure(const qro_write_filter::RunFormatResolver& resolver,
                              const Circumstances& circumstances);
    // For the character that a reader has just read. That of a symbol becomes the one it shows, and
    // so do some of an equation.
    const RunMeasure& Measure(const qro_write_filter::RunFormatResolver& resolver,
                              const IWriteParagraphReader& reader, int nodeType, float fontScale,
                              qro_text_ctrl::CharInfo& c);

    // The width of a character as it is shown, without scale and spacing.
    float GetCharacterWidth(const RunMeasure& run, const qro_text_ctrl::CharInfo& c);
    // The same for a character with the type that Unicode gives it.
    float GetCharacterWidth(const RunMeasure& run, char16_t c);

private:
    // The formats of the resolver, and where its groups end.
    struct Key {
        std::vector<const qro_text::RunFormat*> formats;
        std::vector<int> groupSizes;
        Circumstances circumstances;

        bool operator==(const Key&) const = default;
        bool operator<(const Key& other) const;
    };

    void SetKey(const qro_write_filter::RunFormatResolver& resolver,
                const Circumstances& circumstances);
    RunMeasure Resolve(const qro_write_filter::RunFormatResolver& resolver,
                       const Circumstances& circumstances);
    // For the character of a symbol font, or of a field that names one.
    Circumstances ResolveSymbol(const qro_text::Node& run, float fontScale,
                                qro_text_ctrl::CharInfo& c) const;
    Circumstances ResolveMathText(const qro_write_filter::RunFormatResolver& resolver,
                                  const qro_math::MathTextNode& text, float fontScale,
                                  qro_text_ctrl::CharInfo& c) const;
    // -1 when the run has a font of its own.
    int ResolveMathFonts(const qro_write_filter::RunFormatResolver& resolver) const;
    // One font for all characters; -1 without a name.
    int RegisterFonts(const std::u16string& name) const;
    int ResolveFonts(const qro_write_filter::RunFormatResolver& resolver,
                     const Circumstances& circumstances);
    const qro_text_ctrl::RunFontsSize& ResolveSize(int fonts, float size, bool bold, bool italic,
                                                   const qro_text_ctrl::RunFontsMetrics*& metrics);
    float GetWidth(const qro_text_ctrl::RunFontsSize& fonts, const qro_text_ctrl::CharInfo& c);

    const qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    qro_renderer::FontSizeStorage& fontSizes_;
    qro_text_ctrl::RunFontsSizeStorage& runFontsSizes_;
    qro_text_ctrl::RunFontsMeasureInfo measureInfo_;
    std::map<Key, RunMeasure> runs_;
    const std::pair<const Key, RunMeasure>* last_ = nullptr;  // of the runs, the one asked for last
    Key key_;                                                 // kept for its memory
};

}  // namespace qro_write_ctrl
