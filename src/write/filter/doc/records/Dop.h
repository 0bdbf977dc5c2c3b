#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "write/filter/doc/records/BitField.h"
#include "write/filter/doc/records/DTTM.h"

namespace qro_base {
class ByteReader;
class ByteWriter;
}  // namespace qro_base

namespace qro_write_filter {

// The properties of a document. Each version of the format added a block behind those before it.
// Words of flags are kept whole.

struct Copts60 {
    uint16_t flags = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Copts80 {
    Copts60 copts60;
    uint16_t flags = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Copts {
    Copts80 copts80;
    uint32_t flags = 0;
    std::array<uint32_t, 6> empty = {};

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct DopBase {
    // Of the first flags: where footnotes stand.
    static constexpr BitField FPC = {5, 2};
    // Of the fourth flags: only the fields of forms can be filled in.
    static constexpr BitField PROT_ENABLED = {9, 1};
    // Of the words on footnotes and on endnotes: when numbers start again, and the first one.
    static constexpr BitField NOTE_RESTART = {0, 2};
    static constexpr BitField NOTE_START = {2, 14};
    // Where endnotes stand.
    static constexpr BitField EPC = {0, 2};
    // Of the view.
    static constexpr BitField VIEW_KIND = {0, 3};
    static constexpr BitField ZOOM_PERCENT = {3, 9};
    static constexpr BitField ZOOM_KIND = {12, 2};

    uint16_t flags1 = 0;
    uint16_t footnotes = 0;  // rncFtn, nFtn
    uint16_t flags3 = 0;
    uint16_t flags4 = 0;
    Copts60 copts60;
    uint16_t dxaTab = 0;
    uint16_t cpgWebOpt = 0;
    uint16_t dxaHotZ = 0;
    uint16_t cConsecHypLim = 0;
    uint16_t wSpare2 = 0;
    DTTM dttmCreated;
    DTTM dttmRevised;
    DTTM dttmLastPrint;
    uint16_t nRevision = 0;
    uint32_t tmEdited = 0;
    uint32_t cWords = 0;
    uint32_t cCh = 0;
    uint16_t cPg = 0;
    uint32_t cParas = 0;
    uint16_t endnotes = 0;  // rncEdn, nEdn
    uint16_t epc = 0;       // epc to fIncludeSubdocsInStats
    uint32_t cLines = 0;
    uint32_t cWordsWithSubdocs = 0;
    uint32_t cChWithSubdocs = 0;
    uint16_t cPgWithSubdocs = 0;
    uint32_t cParasWithSubdocs = 0;
    uint32_t cLinesWithSubdocs = 0;
    uint32_t lKeyProtDoc = 0;  // of the password against the end of the protection
    uint16_t view = 0;         // wvkoSaved, pctWwdSaved, zkSaved, iGutterPos

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Dop95 {
    DopBase base;
    Copts80 copts80;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// Which characters may not begin or end a line.
struct DopTypography {
    // Of the flags: how characters may be compressed.
    static constexpr BitField JUSTIFICATION = {1, 2};

    uint16_t flags = 0;
    int16_t cchFollowingPunct = 0;
    int16_t cchLeadingPunct = 0;
    std::array<char16_t, 101> rgxchFPunct = {};
    std::array<char16_t, 51> rgxchLPunct = {};

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// The drawing grid.
struct Dogrid {
    // Every how many lines one is shown.
    static constexpr BitField GRID_DISPLAY = {0, 7};

    uint16_t xaGrid = 0;
    uint16_t yaGrid = 0;
    uint16_t dxaGrid = 0;
    uint16_t dyaGrid = 0;
    uint8_t dyGridDisplay = 0;
    uint8_t dxGridDisplay = 0;  // and fFollowMargins

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// Summaries that were made automatically.
struct Asumyi {
    uint16_t flags = 0;
    uint16_t wDlgLevel = 0;
    uint32_t lHighestLevel = 0;
    uint32_t lCurrentLevel = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Dop97 {
    Dop95 dop95;
    uint16_t adt = 0;
    DopTypography doptypography;
    Dogrid dogrid;
    uint16_t flags = 0;  // lvlDop to fIncludeFooter
    uint16_t unused5 = 0;
    Asumyi asumyi;
    uint32_t cChWS = 0;
    uint32_t cChWSWithSubdocs = 0;
    uint32_t grfDocEvents = 0;
    uint32_t virus = 0;  // fVirusPrompted, fVirusLoadSafe, KeyVirusSession30
    std::array<uint8_t, 30> space = {};
    uint32_t cpMaxListCacheMainDoc = 0;
    uint16_t ilfoLastBulletMain = 0;
    uint16_t ilfoLastNumberMain = 0;
    uint32_t cDBC = 0;
    uint32_t cDBCWithSubdocs = 0;
    uint32_t reserved3a = 0;
    uint16_t nfcFtnRef = 0;
    uint16_t nfcEdnRef = 0;
    uint16_t hpsZoomFontPag = 0;
    uint16_t dywDispPag = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Dop2000 {
    // Of the first flags.
    static constexpr BitField PIXELS_PER_INCH = {18, 10};

    uint8_t ilvlLastBulletMain = 0;
    uint8_t ilvlLastNumberMain = 0;
    uint16_t istdClickParaType = 0;
    uint32_t flags = 0;  // fLADAllDone to fCharLineUnits
    Copts copts;
    uint16_t verCompatPre10 = 0;
    uint16_t flags2 = 0;  // fNoMargPgvwSaftey to fShowXMLErrors

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Dop2002 {
    uint32_t unused = 0;
    uint16_t flags = 0;  // fDoNotEmbedSystemFont to fAcetateShowProps
    uint16_t istdTableDflt = 0;
    uint16_t verCompat = 0;
    uint16_t grfFmtFilter = 0;
    uint16_t iFolioPages = 0;
    uint32_t cpgText = 0;
    uint32_t cpMinRMText = 0;
    uint32_t cpMinRMFtn = 0;
    uint32_t cpMinRMHdd = 0;
    uint32_t cpMinRMAtn = 0;
    uint32_t cpMinRMEdn = 0;
    uint32_t cpMinRmTxbx = 0;
    uint32_t cpMinRmHdrTxbx = 0;
    uint32_t rsidRoot = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Dop2003 {
    uint32_t flags = 0;   // fTreatLockAtnAsReadOnly to fStyleLockQFSet
    uint16_t flags2 = 0;  // fReadingModeInkLockDown to fDispBkSpSaved
    uint32_t dxaPageLock = 0;
    uint32_t dyaPageLock = 0;
    uint32_t pctFontLock = 0;
    uint8_t grfitbid = 0;
    uint8_t empty = 0;
    uint16_t ilfoMacAtCleanup = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

// The defaults of equations.
struct DopMth {
    uint32_t flags = 0;
    uint16_t ftcMath = 0;
    uint32_t dxaLeftMargin = 0;
    uint32_t dxaRightMargin = 0;
    std::array<uint32_t, 4> empty = {};
    uint32_t dxaIndentWrapped = 0;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Dop2007 {
    uint32_t reserved1 = 0;
    uint32_t flags = 0;  // fRMTrackFormatting to fAutoCompressPictures
    std::array<uint32_t, 4> reserved = {};
    DopMth dopMth;

    void Read(qro_base::ByteReader& in);
    void Write(qro_base::ByteWriter& out) const;
};

struct Dop {
    // The versions that added a block (FIB::GetNewVersion).
    enum VERSION : int {
        WORD_2000 = 0x00D9,
        WORD_2002 = 0x0101,
        WORD_2003 = 0x010C,
        WORD_2007 = 0x0112,
    };

    Dop97 dop97;
    std::optional<Dop2000> dop2000;
    std::optional<Dop2002> dop2002;
    std::optional<Dop2003> dop2003;
    std::optional<Dop2007> dop2007;

    // Takes the blocks that the version has. The reader ends where the properties end: what a file
    // leaves out of its last block stays 0.
    void Read(qro_base::ByteReader& in, int version);
    void Write(qro_base::ByteWriter& out) const;
};

}  // namespace qro_write_filter
