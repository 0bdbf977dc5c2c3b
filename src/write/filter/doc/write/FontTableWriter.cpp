#include "write/filter/doc/write/FontTableWriter.h"

#include "fonts/Font.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "write/filter/doc/records/Ffn.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/model/Document.h"

namespace qro_write_filter {

namespace {

constexpr uint8_t SYMBOL_CHARACTERS = 2;

}  // namespace

void FontTableWriter::Write(DocExportContext& context) {
    const qro_common::FontManager& manager = *qro_common::FontManager::instance;
    const std::map<int, std::string>& names = context.document.GetFonts();
    const std::vector<int>& fonts = context.fonts.GetIndices();

    const qro_common::FontInfo unknown;
    qro_base::ByteWriter table;
    table.WriteUInt16(static_cast<uint16_t>(fonts.size()));
    table.WriteUInt16(0);
    for (const int font : fonts) {
        // The name that the document gives it, if it does.
        const auto name = names.find(font);
        const qro_common::FontInfo* info = manager.GetFontInfo(font, false, false);
        Ffn record =
            Ffn::FromFontInfo(info ? *info : unknown,
                              name == names.end() ? manager.GetLocaleFontName(font) : name->second);
        // Known even where the font is missing, as on phones: bullets depend on it.
        if (manager.GetFont(font)->symbol)
            record.chs = SYMBOL_CHARACTERS;
        record.Write(table);
    }
    context.AddTable(FIB::STTBF_FFN, table.GetBytes());
}

}  // namespace qro_write_filter
