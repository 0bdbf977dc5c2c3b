/*
 * Reads the font table record by record, hands a description of each named font to the font
 * manager, and registers the index that comes back with the document. The storage then leads from
 * the number of a font in the file to that index.
 */
#include "write/filter/doc/read/DocFonts.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/io/ByteReader.h"
#include "fonts/FontInfo.h"
#include "fonts/FontManager.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/records/Ffn.h"
#include "write/model/Document.h"

namespace qro_write_filter {

namespace {

int AddFont(const Ffn& record, qro_write::Document& document) {
    std::unique_ptr<qro_common::FontInfo> font = record.MakeFontInfo();
    // The font manager may rename the description or delete it.
    const std::string name = *font->name;
    const std::optional<std::string> family = font->familyName;
    const int charset = font->characterSet;
    const int index = qro_common::FontManager::instance->Register(font.release());
    document.RegisterFont(index, name);
    if (family)
        document.RegisterFamily(index, *family);
    document.RegisterCharset(index, charset);
    return index;
}

}  // namespace

void DocFonts::Read(DocImportContext& context) {
    const std::vector<uint8_t> table = context.reader.ReadTable(FIB::STTBF_FFN);
    qro_base::ByteReader in(table);
    const int count = in.ReadUInt16();
    in.Skip(2);
    for (int ftc = 0; ftc < count; ++ftc) {
        Ffn font;
        // Records are read one after another, so the start of the next isn't known after a bad
        // one. The fonts before it stay.
        if (!font.Read(in))
            return;
        // A font without a name is left out but still counts: if number 1 has none, the next one
        // is still 2.
        if (!font.name.empty())
            context.storage.fonts.emplace(ftc, AddFont(font, context.document));
    }
}

}  // namespace qro_write_filter
