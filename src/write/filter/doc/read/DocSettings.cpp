/*
 * Carries the settings of a DOC file over to the document. Tables, other entries and passwords are
 * taken first, so they are kept even when the file has no document properties. Then the version is
 * worked out from the information block and the size of the properties, since it decides how these
 * are decoded. The decoded parts go into the DocProperties of the document group by group, mostly
 * through tables of flags, and the compatibility options are built separately and set at the end.
 */
#include "write/filter/doc/read/DocSettings.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "base/characters/Utf8.h"
#include "base/io/ByteReader.h"
#include "ctrl/DocumentSession.h"
#include "olefs/CopyStorage.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/DopFlags.h"
#include "write/filter/doc/KeptTables.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/StringTable.h"
#include "write/model/Document.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/settings/KeptSettings.h"

namespace qro_write_filter {

using qro_write::CompatibilityProperties;
using qro_write::DocProperties;
using qro_write::NoteFormat;

namespace {

using Bytes = std::vector<uint8_t>;

// The session gets an untyped pointer to a list on the heap, together with the function that
// deletes it; both must agree on the type. Empty bytes leave the slot untouched, so a table that
// the file lacks isn't kept.
void Keep(qro_filter::DocumentSession& session, int slot, Bytes bytes) {
    if (!bytes.empty())
        session.PutData(slot, new Bytes(std::move(bytes)),
                        [](void* data) { delete static_cast<Bytes*>(data); });
}

void KeepTables(DocImportContext& context) {
    for (const auto& [pair, slot] : KEPT_TABLES)
        Keep(context.session, slot, context.reader.ReadTable(pair));
}

// The file may be another one, or gone, when the document is saved.
void KeepOtherEntries(DocImportContext& context) {
    if (context.reader.GetFIB().IsEncrypted())
        return;
    qro_olefs::OleFileSystem& file = context.reader.GetFileSystem();
    Keep(context.session, KEPT_ENTRIES_SLOT,
         qro_olefs::MakeFileOfStorage(file, *file.root, WRITTEN_ENTRIES));
}

// The next save protects the document as this file was.
void KeepPasswords(const DocReader& reader, DocProperties& settings) {
    if (reader.GetFIB().IsEncrypted())
        settings.SetOpenPassword(qro_base::ToUtf16(reader.GetPassword()));
    if (!reader.GetFIB().HasWriteReservation())
        return;
    // Counted from zero, so a table of 17 texts or fewer has no such entry. An empty text isn't
    // set as a password either.
    constexpr size_t PASSWORD = 17;
    const Bytes table = reader.ReadTable(FIB::STTBF_ASSOC);
    const std::vector<StringTable::Entry> texts = StringTable::Read(table);
    if (texts.size() > PASSWORD && !texts[PASSWORD].text.empty())
        settings.SetWriteProtectionPassword(texts[PASSWORD].text);
}

// Files have a second version since Word 2000, whatever it says. Some programs only write the
// first, which stays behind what their properties hold.
int GetVersion(const FIB& fib, size_t propertiesSize) {
    // Only used where there is no second version. A file that claims Word 2002 stays so with 594
    // bytes of properties, but counts as Word 2003 with 595. A second version is taken as it is,
    // raised to Word 2000 if it is lower.
    constexpr size_t WORD_2002_SIZE = 594;
    if (const int version = fib.GetNewVersion())
        return std::max<int>(version, Dop::WORD_2000);
    const int version = fib.GetVersion();
    return version == Dop::WORD_2002 && propertiesSize > WORD_2002_SIZE ? Dop::WORD_2003 : version;
}

// The flags go through a table; the fields below hold numbers and are copied one by one. The view
// field packs three values, the kind of view, the zoom percentage and the kind of zoom, which are
// cut out separately.
void ReadBase(const DopBase& dop, DocProperties& settings) {
    dop_flags::ReadFlags(dop_flags::BASE, dop, settings);
    settings.SetConsecutiveHyphenLimit(dop.cConsecHypLim);
    settings.SetDefaultTabStop(dop.dxaTab);
    settings.SetHyphenationZone(dop.dxaHotZ);
    settings.SetView(static_cast<uint8_t>(DopBase::VIEW_KIND.Get(dop.view)));
    settings.SetZoomPercent(static_cast<float>(DopBase::ZOOM_PERCENT.Get(dop.view)));
    settings.SetZoomType(static_cast<uint8_t>(DopBase::ZOOM_KIND.Get(dop.view)));
}

// DOCX files have the same, but another hash.
void ReadProtection(const DopBase& dop, DocProperties& settings) {
    if (DopBase::PROT_ENABLED.Get(dop.flags4) == 0)
        return;
    // A copy that is extended and set back, so elements that are already kept stay in front of the
    // new one.
    qro_write::KeptElements kept = settings.GetKeptSettings();
    kept.push_back(
        {0, qro_write::DOCUMENT_PROTECTION, {{"edit", u"forms"}, {"enforcement", u"1"}}});
    settings.SetKeptSettings(kept);
    qro_write::DocumentProtection protection;
    protection.SetHash(dop.lKeyProtDoc);
    settings.SetDocumentProtection(protection);
}

void ReadGrid(const Dogrid& dop, DocProperties& settings) {
    dop_flags::ReadFlags(dop_flags::GRID, dop, settings);
    settings.SetDrawingGridHorizontalOrigin(dop.xaGrid);
    settings.SetDrawingGridVerticalOrigin(dop.yaGrid);
    settings.SetDrawingGridHorizontalSpacing(dop.dxaGrid);
    settings.SetDrawingGridVerticalSpacing(dop.dyaGrid);
    settings.SetDisplayHorizontalDrawingGridEvery(
        static_cast<int32_t>(Dogrid::GRID_DISPLAY.Get(dop.dxGridDisplay)));
    settings.SetDisplayVerticalDrawingGridEvery(
        static_cast<int32_t>(Dogrid::GRID_DISPLAY.Get(dop.dyGridDisplay)));
}

// Footnotes and endnotes are described twice. A NoteFormat is registered with the note manager,
// and what that returns is set as the format in the settings; then the single values are set there
// too. The numbering field packs the first number and the rule for restarting, so both are cut out
// of the same 16 bits.
void ReadNoteFormats(const Dop97& dop, qro_write::Document& document) {
    const DopBase& base = dop.dop95.base;
    DocProperties& settings = document.GetDocProperties();
    const auto addFormat = [&](uint16_t numbering, int position, uint16_t numberFormat) {
        const NoteFormat format(static_cast<int>(DopBase::NOTE_START.Get(numbering)),
                                static_cast<uint8_t>(position),
                                static_cast<uint8_t>(DopBase::NOTE_RESTART.Get(numbering)),
                                static_cast<uint8_t>(numberFormat));
        return document.GetNoteManager().AddNoteFormat(format);
    };
    const int fpc = static_cast<int>(DopBase::FPC.Get(base.flags1));
    const int epc = static_cast<int>(DopBase::EPC.Get(base.epc));
    settings.SetFootnoteFormat(
        addFormat(base.footnotes, doc_values::FOOTNOTE_POSITIONS.GetValue(fpc), dop.nfcFtnRef));
    settings.SetEndnoteFormat(
        addFormat(base.endnotes, doc_values::ENDNOTE_POSITIONS.GetValue(epc), dop.nfcEdnRef));

    // This takes the code of the file as it is, while the NoteFormat above has it translated by
    // FOOTNOTE_POSITIONS. The endnote position only goes into the format.
    settings.SetFootnotePosition(fpc);
    settings.SetFootnoteStart(static_cast<int>(DopBase::NOTE_START.Get(base.footnotes)));
    settings.SetEndnoteStart(static_cast<int>(DopBase::NOTE_START.Get(base.endnotes)));
    settings.SetFootnoteReferenceNumberFormat(dop.nfcFtnRef);
    settings.SetEndnoteReferenceNumberFormat(dop.nfcEdnRef);
}

// Runs for every file that has document properties, whatever its version: this part of them isn't
// optional, unlike those in ReadNewerVersions.
void ReadWord97(const Dop97& dop, qro_write::Document& document) {
    DocProperties& settings = document.GetDocProperties();
    ReadBase(dop.dop95.base, settings);
    ReadProtection(dop.dop95.base, settings);
    ReadGrid(dop.dogrid, settings);
    ReadNoteFormats(dop, document);
    dop_flags::ReadFlags(dop_flags::TYPOGRAPHY, dop.doptypography, settings);
    dop_flags::ReadFlags(dop_flags::WORD_97, dop, settings);
    settings.SetCharacterSpacingControl(
        static_cast<int32_t>(DopTypography::JUSTIFICATION.Get(dop.doptypography.flags)));
    settings.SetDocumentType(static_cast<uint8_t>(dop.adt));
}

// The newer parts may be missing, so each is tested before it is used.
void ReadNewerVersions(const Dop& dop, DocProperties& settings) {
    if (dop.dop2000) {
        dop_flags::ReadFlags(dop_flags::WORD_2000, *dop.dop2000, settings);
        dop_flags::ReadFlags(dop_flags::WORD_2000_VIEW, *dop.dop2000, settings);
        settings.SetPixelsPerInch(
            static_cast<int32_t>(Dop2000::PIXELS_PER_INCH.Get(dop.dop2000->flags)));
    }
    if (dop.dop2002) {
        dop_flags::ReadFlags(dop_flags::WORD_2002, *dop.dop2002, settings);
        settings.SetBookFoldPrintingSheets(dop.dop2002->iFolioPages);
    }
    if (dop.dop2003) {
        dop_flags::ReadFlags(dop_flags::WORD_2003, *dop.dop2003, settings);
        dop_flags::ReadFlags(dop_flags::WORD_2003_VIEW, *dop.dop2003, settings);
    }
}

CompatibilityProperties ReadOptions(const Dop& dop, int version, bool isFarEast) {
    CompatibilityProperties options;
    dop_flags::ReadFlags(dop_flags::COPTS60, dop.dop97.dop95.base.copts60, options);
    // Elsewhere nobody has switched this off, and texts that are aligned by spaces would fall
    // apart.
    if (!isFarEast)
        options.SetBalanceSingleByteDoubleByteWidth(false);
    dop_flags::ReadFlags(dop_flags::COPTS80, dop.dop97.dop95.copts80, options);
    // Without the Word 2000 part there are no further options to read, and this is the last one
    // set.
    if (!dop.dop2000) {
        // Word 97 adds up the space behind a paragraph and that in front of the next one.
        options.SetDoNotUseHTMLParagraphAutoSpacing(true);
        return options;
    }
    // A copy, because its flags may be overwritten below. COPTS has to be read before that, while
    // the copy still holds what the file says. For versions before Word 2007 every bit is then
    // set, so the flags of COPTS_2007 don't depend on bits that such a file has no meaning for.
    Copts copts = dop.dop2000->copts;
    dop_flags::ReadFlags(dop_flags::COPTS, copts, options);
    if (version < Dop::WORD_2007)
        copts.flags = UINT32_MAX;
    dop_flags::ReadFlags(dop_flags::COPTS_2007, copts, options);
    return options;
}

}  // namespace

void DocSettings::Read(DocImportContext& context) {
    DocProperties& settings = context.document.GetDocProperties();
    KeepTables(context);
    KeepOtherEntries(context);
    KeepPasswords(context.reader, settings);
    // Unlike in a new document.
    settings.SetRemovePersonalInformation(false);

    // Without document properties the settings stay as they are, apart from the passwords and the
    // personal information handled above.
    const Bytes table = context.reader.ReadTable(FIB::DOP);
    if (table.empty())
        return;
    qro_base::ByteReader in(table);
    const FIB& fib = context.reader.GetFIB();
    // The size of the table is part of the decision, so the table has to be read before the
    // version is known.
    const int version = GetVersion(fib, table.size());
    Dop dop;
    dop.Read(in, version);
    ReadWord97(dop.dop97, context.document);
    ReadNewerVersions(dop, settings);
    settings.SetCompatibilityProperties(ReadOptions(dop, version, fib.IsFarEast()));
}

}  // namespace qro_write_filter
