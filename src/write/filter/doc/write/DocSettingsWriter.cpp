/*
 * Turns the settings of the document into the DOP structure, and puts back the tables that the
 * session kept from an opened DOC file. Write calls MakeProperties, which fills the nested blocks
 * of the structure one after the other, from the base to those of later versions, and appends the
 * result to the table stream. The kept tables follow as they are, except for the table of strings:
 * MakeStrings changes it when the password against changes differs from the one it holds. What is
 * written comes from the document and the session, and neither of them is changed.
 */
#include "write/filter/doc/write/DocSettingsWriter.h"

#include <algorithm>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "base/Saturate.h"
#include "ctrl/DocumentSession.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/DopFlags.h"
#include "write/filter/doc/KeptTables.h"
#include "write/filter/doc/read/StringTable.h"
#include "write/filter/doc/write/DocExportContext.h"
#include "write/filter/doc/write/SttbWriter.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/BookmarkManager.h"
#include "write/model/annotations/NoteManager.h"
#include "write/model/settings/KeptSettings.h"

namespace qro_write_filter {

using qro_write::CompatibilityProperties;
using qro_write::DocProperties;
using qro_write::NoteFormat;

namespace {

using Bytes = std::vector<uint8_t>;

void SetBase(const DocProperties& settings, DopBase& dop) {
    dop_flags::WriteFlags(dop_flags::BASE, settings, dop);
    dop.cConsecHypLim = static_cast<uint16_t>(settings.GetConsecutiveHyphenLimit());
    dop.dxaTab = static_cast<uint16_t>(settings.GetDefaultTabStop());
    dop.dxaHotZ = static_cast<uint16_t>(settings.GetHyphenationZone());
    DopBase::VIEW_KIND.Set(dop.view, settings.GetView());
    // SaturateCast keeps a zoom that is too large for 16 bits at the greatest value, where a plain
    // cast would wrap round to a small one.
    DopBase::ZOOM_PERCENT.Set(dop.view,
                              qro_base::SaturateCast<uint16_t>(settings.GetZoomPercent()));
    DopBase::ZOOM_KIND.Set(dop.view, settings.GetZoomType());
}

bool HasContentControls(const qro_write::Document& document) {
    // Bookmarks also stand for elements that were kept from the opened file, and such an element
    // may be a content control. Other bookmarks have nothing kept, hence the check for null.
    const auto isControl = [](const qro_write::Bookmark* bookmark) {
        return bookmark->GetKept() && bookmark->GetKept()->IsControl();
    };
    // Every original story counts, as a control in a header or a note is lost just like one in the
    // main text. A story without a bookmark manager has none.
    return std::ranges::any_of(document.GetOriginalStories(), [&](const qro_write::Story* story) {
        const qro_write::BookmarkManager* manager = story->GetBookmarkManager();
        return manager && std::ranges::any_of(manager->GetBookmarks(), isControl);
    });
}

// Content controls become text, which nobody could fill in then.
bool IsLockedForm(const qro_write::Document& document) {
    const qro_write::KeptElement* protection =
        findKeptSetting(document.GetDocProperties(), qro_write::DOCUMENT_PROTECTION);
    if (!protection)
        return false;
    // True if an attribute of this name has one of the values. An attribute that is missing gives
    // false, so protection without "enforcement" isn't enforced.
    const auto has = [&](std::string_view name, std::initializer_list<std::u16string_view> values) {
        return std::ranges::any_of(protection->attributes, [&](const auto& attribute) {
            return attribute.first == name &&
                   std::ranges::find(values, attribute.second) != values.end();
        });
    };
    // For example, "edit" as "forms" with "enforcement" as "1" locks the document, but
    // "enforcement" as "0" doesn't, nor does another kind of "edit", such as "comments".
    return has("edit", {u"forms"}) && has("enforcement", {u"1", u"true", u"on"}) &&
           !HasContentControls(document);
}

void SetProtection(const qro_write::Document& document, DopBase& dop) {
    if (!IsLockedForm(document))
        return;
    // The protection is switched on even where no password belongs to it; the key then keeps its
    // default. The hash is written only together with this flag.
    DopBase::PROT_ENABLED.Set(dop.flags4, 1);
    if (const auto* protection = document.GetDocProperties().GetDocumentProtection())
        dop.lKeyProtDoc = static_cast<uint32_t>(protection->GetHash());
}

void SetGrid(const DocProperties& settings, Dogrid& dop) {
    dop_flags::WriteFlags(dop_flags::GRID, settings, dop);
    dop.xaGrid = static_cast<uint16_t>(settings.GetDrawingGridHorizontalOrigin());
    dop.yaGrid = static_cast<uint16_t>(settings.GetDrawingGridVerticalOrigin());
    dop.dxaGrid = static_cast<uint16_t>(settings.GetDrawingGridHorizontalSpacing());
    dop.dyaGrid = static_cast<uint16_t>(settings.GetDrawingGridVerticalSpacing());
    Dogrid::GRID_DISPLAY.Set(
        dop.dxGridDisplay, static_cast<uint32_t>(settings.GetDisplayHorizontalDrawingGridEvery()));
    Dogrid::GRID_DISPLAY.Set(dop.dyGridDisplay,
                             static_cast<uint32_t>(settings.GetDisplayVerticalDrawingGridEvery()));
}

void SetNoteFormats(const qro_write::Document& document, Dop97& dop) {
    const DocProperties& settings = document.GetDocProperties();
    const qro_write::NoteManager& notes = document.GetNoteManager();
    // An index that leads to no format falls back to the default one of its kind. That one has to
    // exist, since it is dereferenced without a check.
    const auto getFormat = [&](int index, int defaultIndex) -> const NoteFormat& {
        const NoteFormat* format = notes.GetNoteFormat(index);
        return format ? *format : *notes.GetNoteFormat(defaultIndex);
    };
    // Footnotes and endnotes pack the restart and the first number into one 16-bit field each. The
    // number format and the position lie elsewhere in the structure and are set separately.
    const auto setNumbering = [](const NoteFormat& format, uint16_t& numbering) {
        DopBase::NOTE_RESTART.Set(numbering, format.GetRestart());
        DopBase::NOTE_START.Set(numbering, static_cast<uint32_t>(format.GetStart()));
    };
    DopBase& base = dop.dop95.base;
    const NoteFormat& footnotes =
        getFormat(settings.GetFootnoteFormat(), notes.GetDefaultFootNoteFormatIndex());
    setNumbering(footnotes, base.footnotes);
    dop.nfcFtnRef = footnotes.GetNumberFormat();
    // The positions have codes of their own in the file, and footnotes and endnotes use different
    // tables for them. Their bits also lie in different fields.
    DopBase::FPC.Set(
        base.flags1,
        static_cast<uint32_t>(doc_values::FOOTNOTE_POSITIONS.GetCode(footnotes.GetPosition())));
    const NoteFormat& endnotes =
        getFormat(settings.GetEndnoteFormat(), notes.GetDefaultEndNoteFormatIndex());
    setNumbering(endnotes, base.endnotes);
    dop.nfcEdnRef = endnotes.GetNumberFormat();
    DopBase::EPC.Set(base.epc, static_cast<uint32_t>(
                                   doc_values::ENDNOTE_POSITIONS.GetCode(endnotes.GetPosition())));
}

void SetOptions(const CompatibilityProperties& options, Dop& dop) {
    // The flags lie nested: copts60 within copts80, and copts80 within the copts of the 2000
    // block. They are therefore set in the outermost copies first and then copied inwards, copts60
    // before copts80, or the last copy would miss the oldest flags. That last copy replaces the
    // whole of copts80 in the 2000 block. The block must exist already, as it is dereferenced
    // here.
    Dop95& old = dop.dop97.dop95;
    dop_flags::WriteFlags(dop_flags::COPTS60, options, old.base.copts60);
    dop_flags::WriteFlags(dop_flags::COPTS80, options, old.copts80);
    dop_flags::WriteFlags(dop_flags::COPTS, options, dop.dop2000->copts);
    dop_flags::WriteFlags(dop_flags::COPTS_2007, options, dop.dop2000->copts);
    // Each version reads its own copy.
    old.copts80.copts60 = old.base.copts60;
    dop.dop2000->copts.copts80 = old.copts80;
}

Dop MakeProperties(const qro_write::Document& document) {
    const DocProperties& settings = document.GetDocProperties();
    Dop dop;
    SetBase(settings, dop.dop97.dop95.base);
    SetProtection(document, dop.dop97.dop95.base);
    SetGrid(settings, dop.dop97.dogrid);
    SetNoteFormats(document, dop.dop97);
    dop_flags::WriteFlags(dop_flags::TYPOGRAPHY, settings, dop.dop97.doptypography);
    dop_flags::WriteFlags(dop_flags::WORD_97, settings, dop.dop97);
    DopTypography::JUSTIFICATION.Set(dop.dop97.doptypography.flags,
                                     static_cast<uint32_t>(settings.GetCharacterSpacingControl()));
    dop.dop97.adt = settings.GetDocumentType();

    // This block is made for every document, because SetOptions stores flags in it.
    Dop2000& dop2000 = dop.dop2000.emplace();
    dop_flags::WriteFlags(dop_flags::WORD_2000, settings, dop2000);
    dop_flags::WriteFlags(dop_flags::WORD_2000_VIEW, settings, dop2000);
    Dop2000::PIXELS_PER_INCH.Set(dop2000.flags, static_cast<uint32_t>(settings.GetPixelsPerInch()));
    Dop2002& dop2002 = dop.dop2002.emplace();
    dop_flags::WriteFlags(dop_flags::WORD_2002, settings, dop2002);
    dop2002.iFolioPages = static_cast<uint16_t>(settings.GetBookFoldPrintingSheets());
    // Files do without this block, but for what has the colour of the pages shown.
    if (settings.GetDisplayBackgroundShape() && !document.GetBackgroundColor().IsAutomatic()) {
        // Both conditions are needed: a background that is shown but has the automatic colour
        // doesn't bring this block, nor does a colour that isn't shown.
        Dop2003& dop2003 = dop.dop2003.emplace();
        dop_flags::WriteFlags(dop_flags::WORD_2003, settings, dop2003);
        dop_flags::WriteFlags(dop_flags::WORD_2003_VIEW, settings, dop2003);
    }

    // A document without compatibility properties gets the set for options that were never stated.
    // This step comes after the 2000 block was made, which it writes to.
    const CompatibilityProperties* options = settings.GetCompatibilityProperties();
    SetOptions(options ? *options : CompatibilityProperties::MakeUnsaid(), dop);
    return dop;
}

// The table of strings about the document, with the password against changes.
Bytes MakeStrings(const Bytes* kept, const std::u16string& password) {
    // The place of the password in the table, counted from 0, so a table that holds one has at
    // least 18 strings.
    constexpr size_t PASSWORD = 17;
    std::vector<std::u16string> strings;
    if (kept) {
        for (const StringTable::Entry& entry : StringTable::Read(*kept))
            strings.push_back(entry.text);
    }
    // If the password is the same, the kept bytes go back untouched. A table that is too short to
    // hold a password counts as having an empty one, so it also stays as it is when the document
    // has none.
    if (kept && password == (strings.size() > PASSWORD ? strings[PASSWORD] : std::u16string()))
        return *kept;
    // AddTable ignores empty bytes, so the file gets no such table.
    if (!kept && password.empty())
        return {};
    // A kept table of 10 strings grows to 18, with empty ones at 10 to 16, while a longer table
    // keeps its length. An empty password gets here when the kept table still has one, and it
    // clears that entry. Only the texts of the entries are carried over into the new table.
    strings.resize(std::max(strings.size(), PASSWORD + 1));
    strings[PASSWORD] = password;
    SttbWriter table;
    for (const std::u16string& text : strings)
        table.Add(text);
    qro_base::ByteWriter bytes;
    table.Write(bytes);
    return bytes.TakeBytes();
}

}  // namespace

void DocSettingsWriter::Write(DocExportContext& context) {
    context.fib.SetNewVersion(Dop::WORD_2007);
    qro_base::ByteWriter properties;
    MakeProperties(context.document).Write(properties);
    context.AddTable(FIB::DOP, properties.GetBytes());

    // The password itself goes into the table of strings below; the block only gets a mark that
    // there is one.
    const std::u16string& password =
        context.document.GetDocProperties().GetWriteProtectionPassword();
    if (!password.empty())
        context.fib.SetWriteReservation();
    for (const auto& [pair, slot] : KEPT_TABLES) {
        const auto* kept = static_cast<const Bytes*>(context.session.GetData(slot));
        // This table is handled even when nothing was kept, because a new document may have a
        // password too. The others exist only if the session has them.
        if (pair == FIB::STTBF_ASSOC)
            context.AddTable(pair, MakeStrings(kept, password));
        else if (kept)
            context.AddTable(pair, *kept);
    }
}

}  // namespace qro_write_filter
