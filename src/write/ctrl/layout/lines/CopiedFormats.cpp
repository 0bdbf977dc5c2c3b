#include "write/ctrl/layout/lines/CopiedFormats.h"

#include "write/model/resolvers/RunFormatResolver.h"

namespace qro_write_ctrl {

using qro_text::RunFormat;

void copyRunFormat(const qro_write_filter::RunFormatResolver& resolver,
                   qro_common::Storage<qro_text::RunFonts>& runFonts,
                   qro_common::Storage<qro_common::RunLanguage>& languages, RunFormat& format) {
    qro_common::Color color;
    resolver.ResolveColor(color);
    format.SetColor(color);

// A property that some format sets, and one that is an index.
#define QRO_COPY(bit, Name, query)       \
    if (resolver.Exists(RunFormat::bit)) \
        format.Set##Name(resolver.query##Name());
#define QRO_COPY_INDEX(Name, value)          \
    if (const int index = value; index >= 0) \
        format.Set##Name(index);

    // clang-format off
    QRO_COPY(SPACING, Spacing, Get)
    QRO_COPY(SIZE, Size, Get)
    QRO_COPY(SIZE_CS, SizeCs, Get)
    QRO_COPY(WIDTH, Width, Get)
    QRO_COPY(KERN, Kern, Get)
    QRO_COPY(POSITION, Position, Get)
    QRO_COPY(HIGHLIGHT_COLOR, HightlightColor, Get)
    QRO_COPY(EFFECT, Effect, Get)
    QRO_COPY(EM, Em, Get)
    QRO_COPY(BOLD, Bold, Is)
    QRO_COPY(BOLD_CS, BoldCs, Is)
    QRO_COPY(ITALIC, Italic, Is)
    QRO_COPY(ITALIC_CS, ItalicCs, Is)
    QRO_COPY(CAPS, Caps, Is)
    QRO_COPY(SMALL_CAPS, SmallCaps, Is)
    QRO_COPY(STRIKE, Strike, Is)
    QRO_COPY(DOUBLE_STRIKE, DoubleStrike, Is)
    QRO_COPY(OUTLINE, Outline, Is)
    QRO_COPY(SHADOW, Shadow, Is)
    QRO_COPY(EMBOSS, Emboss, Is)
    QRO_COPY(IMPRINT, Imprint, Is)
    QRO_COPY(NO_PROOF, NoProof, Is)
    QRO_COPY(SNAP_TO_GRID, SnapToGrid, Is)
    QRO_COPY(VANISH, Vanish, Is)
    QRO_COPY(WEB_HIDDEN, WebHidden, Is)
    QRO_COPY(CS, Cs, Is)
    QRO_COPY(HYPEN, Hypen, Is)
    QRO_COPY(SPEC_VANISH, SpecVanish, Is)
    QRO_COPY(VERT_ALIGN, VertAlign, Get)

    QRO_COPY_INDEX(StyleIndex, resolver.GetStyleIndex())
    QRO_COPY_INDEX(RunFontsIndex, resolver.GetFontIndex(runFonts))
    QRO_COPY_INDEX(UnderlineIndex, resolver.GetUnderlineIndex())
    QRO_COPY_INDEX(BorderIndex, resolver.GetBorderIndex())
    QRO_COPY_INDEX(ShadeIndex, resolver.GetShadeIndex())
    QRO_COPY_INDEX(FitTextIndex, resolver.GetFitTextIndex())
    QRO_COPY_INDEX(RunLanguageIndex, resolver.GetRunLanguageIndex(languages))
    QRO_COPY_INDEX(AsianLayoutIndex, resolver.GetAsianLayoutIndex())
    // clang-format on
#undef QRO_COPY
#undef QRO_COPY_INDEX

    // Only text that runs from right to left says so.
    if (resolver.IsRtl())
        format.SetRtl(true);
}

}  // namespace qro_write_ctrl
