#pragma once

#include "base/NonCopyable.h"
#include "common/Storage.h"

namespace qro_common {
class RunLanguage;
}
namespace qro_math {
class MathRunFormat;
}
namespace qro_text {
class Border;
class BorderLine;
class ParagraphFormat;
class RunFonts;
class RunFormat;
class Underline;
}

namespace qro_write {

class AsianLayout;
class CellFormat;
class FitText;
class Frame;
class RowFormat;
class Shade;
class TableFormat;
class Tabs;
struct TextEffects;

// The interning pools of a document's formats. Nodes, styles and lists refer to the records by
// index, -1 for none.
class FormatManager : public qro_base::NonCopyable {
public:
    // Run format 0 sets nothing; border 0 is the grey default border.
    FormatManager();
    ~FormatManager() override;

    // Pools are shared by all who read a document: a constant manager also gives them for adding.
#define QRO_POOL(Record, Name, member) \
public: \
    qro_common::Storage<Record>& Get##Name() const { return member; } \
\
private: \
    mutable qro_common::Storage<Record> member;

    // clang-format off
    QRO_POOL(qro_text::RunFonts, RunFonts, runFonts_)
    QRO_POOL(qro_text::RunFormat, RunFormats, runFormats_)
    QRO_POOL(qro_math::MathRunFormat, MathRunFormats, mathRunFormats_)
    QRO_POOL(qro_text::ParagraphFormat, ParagraphFormats, paragraphFormats_)
    QRO_POOL(Shade, Shades, shades_)
    QRO_POOL(TableFormat, TableFormats, tableFormats_)
    QRO_POOL(RowFormat, RowFormats, rowFormats_)
    QRO_POOL(CellFormat, CellFormats, cellFormats_)
    QRO_POOL(qro_text::BorderLine, BorderLines, borderLines_)
    QRO_POOL(qro_text::Border, Borders, borders_)
    QRO_POOL(qro_text::Underline, Underlines, underlines_)
    QRO_POOL(FitText, FitTexts, fitTexts_)
    QRO_POOL(qro_common::RunLanguage, RunLanguages, runLanguages_)
    QRO_POOL(AsianLayout, AsianLayouts, asianLayouts_)
    QRO_POOL(TextEffects, TextEffects, textEffects_)
    QRO_POOL(Tabs, Tabs, tabs_)
    QRO_POOL(Frame, Frames, frames_)
    // clang-format on
#undef QRO_POOL

    void InitDefaultBorders();
};

} // namespace qro_write
