/*
 * Decodes the property lists of styles and list levels, registers the resulting formats in the
 * pools of the document's FormatManager, and passes the pool indices to the style or back to the
 * caller. ReadStyle decides by the kind of style which list holds which properties, and the Set
 * methods each decode and store their share. Papx and Chpx do the decoding; all of them work on
 * one shared PropertyStorage, where the numbering of a paragraph style is left as well.
 */
#include "write/filter/doc/read/StyleFormatReader.h"

#include "write/filter/doc/read/Chpx.h"
#include "write/filter/doc/read/Papx.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/records/LVL.h"
#include "write/filter/doc/records/STD.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/Style.h"

namespace qro_write_filter {

void StyleFormatReader::ReadStyle(const STD& definition, qro_write::Style& style) const {
    // A definition may have fewer lists than its kind calls for. A missing one counts as empty, so
    // the index can't run past the end.
    const auto getList = [&](size_t index) {
        return index < definition.properties.size() ? PropertyList(definition.properties[index])
                                                    : PropertyList();
    };
    const StdfBase& stdf = definition.stdf.base;
    const int baseStyle = storage_.FindStyle(static_cast<int>(stdf.GetIstdBase()));
    switch (stdf.GetStk()) {
        case StdfBase::STK_PARAGRAPH:
            // The next paragraph style overwrites this numbering, so it has to be picked up before
            // that one is read.
            storage_.pendingNumbering = SetParagraphFormat(getList(0), style).numbering;
            SetRunFormat(getList(1), baseStyle, style);
            break;
        case StdfBase::STK_CHARACTER:
            SetRunFormat(getList(0), baseStyle, style);
            break;
        case StdfBase::STK_TABLE:
            // What the first list means depends on the kind: here it holds table properties, and
            // those of paragraphs and runs move back by one.
            SetTableFormats(getList(0), style);
            SetParagraphFormat(getList(1), style);
            SetRunFormat(getList(2), baseStyle, style);
            break;
        case StdfBase::STK_LIST:
            SetParagraphFormat(getList(0), style);
            // Such a style always has one, though there is little that it could say.
            if (!style.HasParagraphFormatIndex())
                style.SetParagraphFormatIndex(
                    document_.GetFormatManager().GetParagraphFormats().Register({}));
            break;
        default:
            break;
    }
}

void StyleFormatReader::SetTableFormats(PropertyList list, qro_write::Style& style) const {
    const ParagraphProperties properties =
        Papx(document_, dataStream_, storage_).Decode(list, Papx::PROPERTIES_ONLY);
    // The style gets either all three formats below or none of them.
    if (!properties.complete)
        return;
    const qro_write::FormatManager& formats = document_.GetFormatManager();
    // A list that says nothing about rows still gives default formats, so the three indices are
    // set together.
    RowProperties row = properties.row.value_or(RowProperties());
    // The border must be registered before the table format, because its index is part of what
    // goes into the pool next.
    row.table.SetBorderIndex(RegisterBorder(formats, row.tableLines));
    style.SetTableFormatIndex(formats.GetTableFormats().Register(row.table));
    style.SetRowFormatIndex(formats.GetRowFormats().Register(row.row));
    style.SetCellFormatIndex(formats.GetCellFormats().Register(row.cell));
}

ParagraphProperties StyleFormatReader::SetParagraphFormat(PropertyList list,
                                                          qro_write::Style& style) const {
    ParagraphProperties properties =
        Papx(document_, dataStream_, storage_).Decode(list, Papx::PARAGRAPH_STYLE);
    if (properties.complete)
        style.SetParagraphFormatIndex(
            document_.GetFormatManager().GetParagraphFormats().Register(properties.format));
    // Returned even when no format was registered, since ReadStyle takes the numbering from it.
    return properties;
}

void StyleFormatReader::SetRunFormat(PropertyList list, int baseStyle,
                                     qro_write::Style& style) const {
    // Nothing after the decoding checks for completeness, so without this an empty list would give
    // the style a run format too.
    if (list.empty())
        return;
    const CharacterProperties properties = Chpx(document_, storage_, baseStyle).Decode(list);
    style.SetRunFormatIndex(
        document_.GetFormatManager().GetRunFormats().Register(properties.format));
}

LevelFormats StyleFormatReader::ReadLevel(const LVL& level) const {
    const qro_write::FormatManager& formats = document_.GetFormatManager();
    const ParagraphProperties paragraph =
        Papx(document_, dataStream_, storage_).Decode(level.grpprlPapx, Papx::PROPERTIES_ONLY);
    // The paragraph list has to be decoded first: its istd names the style that the run properties
    // are decoded against.
    const CharacterProperties run =
        Chpx(document_, storage_, storage_.FindStyle(paragraph.istd)).Decode(level.grpprlChpx);
    return {formats.GetParagraphFormats().Register(paragraph.format),
            formats.GetRunFormats().Register(run.format), run.bulletPicture};
}

}  // namespace qro_write_filter
