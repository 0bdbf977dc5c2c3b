/*
 * Reads and writes the document's settings as a series of blocks with a fixed order of fields. For
 * each block one constexpr function lists the fields; Read gives it a function that reads whatever
 * it is handed, and Write one that writes it. Blocks can contain other blocks, which are then
 * handled by their own Read and Write. Dop puts the large ones together: Dop97 comes first, and
 * the optional later ones follow in the order of their versions.
 */
#include "write/filter/doc/records/Dop.h"

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"

namespace qro_write_filter {

using qro_base::ByteReader;
using qro_base::ByteWriter;

namespace {

// Each block hands its fields to a function, in their order: reading and writing walk the same
// list.
constexpr auto COPTS60 = [](auto& dop, auto walk) { walk(dop.flags); };

// A field that is a block itself stands here as a whole, so a change to the list of Copts60 also
// moves everything behind it in the blocks that contain it.
constexpr auto COPTS80 = [](auto& dop, auto walk) { walk(dop.copts60, dop.flags); };

constexpr auto COPTS = [](auto& dop, auto walk) { walk(dop.copts80, dop.flags, dop.empty); };

// Nothing in the data marks a field. One that is left out, added or moved shifts all that follow,
// and since the widths come from the declared types, changing a type in the header changes the
// format as well.
constexpr auto DOP_BASE = [](auto& dop, auto walk) {
    walk(dop.flags1, dop.footnotes, dop.flags3, dop.flags4, dop.copts60, dop.dxaTab, dop.cpgWebOpt,
         dop.dxaHotZ, dop.cConsecHypLim, dop.wSpare2, dop.dttmCreated, dop.dttmRevised,
         dop.dttmLastPrint, dop.nRevision, dop.tmEdited, dop.cWords, dop.cCh, dop.cPg, dop.cParas,
         dop.endnotes, dop.epc, dop.cLines, dop.cWordsWithSubdocs, dop.cChWithSubdocs,
         dop.cPgWithSubdocs, dop.cParasWithSubdocs, dop.cLinesWithSubdocs, dop.lKeyProtDoc,
         dop.view);
};

// The flags of copts60 come a second time here, inside copts80, and a third time in the copts of
// Dop2000. These lists don't keep the copies alike.
constexpr auto DOP95 = [](auto& dop, auto walk) { walk(dop.base, dop.copts80); };

constexpr auto DOP_TYPOGRAPHY = [](auto& dop, auto walk) {
    // The two counts don't limit what is read or written: both lists of characters are handed over
    // whole.
    walk(dop.flags, dop.cchFollowingPunct, dop.cchLeadingPunct, dop.rgxchFPunct, dop.rgxchLPunct);
};

constexpr auto DOGRID = [](auto& dop, auto walk) {
    walk(dop.xaGrid, dop.yaGrid, dop.dxaGrid, dop.dyaGrid, dop.dyGridDisplay, dop.dxGridDisplay);
};

constexpr auto ASUMYI = [](auto& dop, auto walk) {
    walk(dop.flags, dop.wDlgLevel, dop.lHighestLevel, dop.lCurrentLevel);
};

constexpr auto DOP97 = [](auto& dop, auto walk) {
    // Unused and reserved fields have to be listed too. They keep the later ones in place, and
    // what was read in them is written back.
    walk(dop.dop95, dop.adt, dop.doptypography, dop.dogrid, dop.flags, dop.unused5, dop.asumyi,
         dop.cChWS, dop.cChWSWithSubdocs, dop.grfDocEvents, dop.virus, dop.space,
         dop.cpMaxListCacheMainDoc, dop.ilfoLastBulletMain, dop.ilfoLastNumberMain, dop.cDBC,
         dop.cDBCWithSubdocs, dop.reserved3a, dop.nfcFtnRef, dop.nfcEdnRef, dop.hpsZoomFontPag,
         dop.dywDispPag);
};

// From here on a block no longer contains the one before it, as Dop97 does with Dop95; Dop places
// them one behind the other.
constexpr auto DOP2000 = [](auto& dop, auto walk) {
    walk(dop.ilvlLastBulletMain, dop.ilvlLastNumberMain, dop.istdClickParaType, dop.flags,
         dop.copts, dop.verCompatPre10, dop.flags2);
};

constexpr auto DOP2002 = [](auto& dop, auto walk) {
    walk(dop.unused, dop.flags, dop.istdTableDflt, dop.verCompat, dop.grfFmtFilter, dop.iFolioPages,
         dop.cpgText, dop.cpMinRMText, dop.cpMinRMFtn, dop.cpMinRMHdd, dop.cpMinRMAtn,
         dop.cpMinRMEdn, dop.cpMinRmTxbx, dop.cpMinRmHdrTxbx, dop.rsidRoot);
};

constexpr auto DOP2003 = [](auto& dop, auto walk) {
    walk(dop.flags, dop.flags2, dop.dxaPageLock, dop.dyaPageLock, dop.pctFontLock, dop.grfitbid,
         dop.empty, dop.ilfoMacAtCleanup);
};

constexpr auto DOP_MTH = [](auto& dop, auto walk) {
    walk(dop.flags, dop.ftcMath, dop.dxaLeftMargin, dop.dxaRightMargin, dop.empty,
         dop.dxaIndentWrapped);
};

constexpr auto DOP2007 = [](auto& dop, auto walk) {
    walk(dop.reserved1, dop.flags, dop.reserved, dop.dopMth);
};

// The function keeps a reference to the reader, so it mustn't outlive it. It takes the fields as
// mutable references, because they are filled in place.
auto ReadFrom(ByteReader& in) {
    return [&in](auto&... fields) { in.Read(fields...); };
}

// Write methods pass a const block, for which the lists yield const fields; that is why one list
// can serve both directions.
auto WriteTo(ByteWriter& out) {
    return [&out](const auto&... fields) { out.Write(fields...); };
}

}  // namespace

void Copts60::Read(ByteReader& in) {
    COPTS60(*this, ReadFrom(in));
}

void Copts60::Write(ByteWriter& out) const {
    COPTS60(*this, WriteTo(out));
}

void Copts80::Read(ByteReader& in) {
    COPTS80(*this, ReadFrom(in));
}

void Copts80::Write(ByteWriter& out) const {
    COPTS80(*this, WriteTo(out));
}

void Copts::Read(ByteReader& in) {
    COPTS(*this, ReadFrom(in));
}

void Copts::Write(ByteWriter& out) const {
    COPTS(*this, WriteTo(out));
}

void DopBase::Read(ByteReader& in) {
    DOP_BASE(*this, ReadFrom(in));
}

void DopBase::Write(ByteWriter& out) const {
    DOP_BASE(*this, WriteTo(out));
}

void Dop95::Read(ByteReader& in) {
    DOP95(*this, ReadFrom(in));
}

void Dop95::Write(ByteWriter& out) const {
    DOP95(*this, WriteTo(out));
}

void DopTypography::Read(ByteReader& in) {
    DOP_TYPOGRAPHY(*this, ReadFrom(in));
}

void DopTypography::Write(ByteWriter& out) const {
    DOP_TYPOGRAPHY(*this, WriteTo(out));
}

void Dogrid::Read(ByteReader& in) {
    DOGRID(*this, ReadFrom(in));
}

void Dogrid::Write(ByteWriter& out) const {
    DOGRID(*this, WriteTo(out));
}

void Asumyi::Read(ByteReader& in) {
    ASUMYI(*this, ReadFrom(in));
}

void Asumyi::Write(ByteWriter& out) const {
    ASUMYI(*this, WriteTo(out));
}

void Dop97::Read(ByteReader& in) {
    DOP97(*this, ReadFrom(in));
}

void Dop97::Write(ByteWriter& out) const {
    DOP97(*this, WriteTo(out));
}

void Dop2000::Read(ByteReader& in) {
    DOP2000(*this, ReadFrom(in));
}

void Dop2000::Write(ByteWriter& out) const {
    DOP2000(*this, WriteTo(out));
}

void Dop2002::Read(ByteReader& in) {
    DOP2002(*this, ReadFrom(in));
}

void Dop2002::Write(ByteWriter& out) const {
    DOP2002(*this, WriteTo(out));
}

void Dop2003::Read(ByteReader& in) {
    DOP2003(*this, ReadFrom(in));
}

void Dop2003::Write(ByteWriter& out) const {
    DOP2003(*this, WriteTo(out));
}

void DopMth::Read(ByteReader& in) {
    DOP_MTH(*this, ReadFrom(in));
}

void DopMth::Write(ByteWriter& out) const {
    DOP_MTH(*this, WriteTo(out));
}

void Dop2007::Read(ByteReader& in) {
    DOP2007(*this, ReadFrom(in));
}

void Dop2007::Write(ByteWriter& out) const {
    DOP2007(*this, WriteTo(out));
}

void Dop::Read(ByteReader& in, int version) {
    // A block is read only if the version has it and there are bytes left, so data that ends early
    // leaves the later blocks empty. One that breaks off in the middle is still present
    // afterwards. Blocks that are skipped aren't reset, so a Dop that is read into should be a new
    // one.
    const auto readBlock = [&](auto& block, int firstVersion) {
        if (version >= firstVersion && !in.IsAtEnd())
            in.Read(block.emplace());
    };
    // Read whatever the version is, as the later blocks start right behind it.
    in.Read(dop97);
    readBlock(dop2000, WORD_2000);
    readBlock(dop2002, WORD_2002);
    readBlock(dop2003, WORD_2003);
    readBlock(dop2007, WORD_2007);
}

// No version is given here: the blocks that are present decide how long the result is. They must
// be present without a gap, because a reader tells them apart only by their order. With dop2002
// but no dop2000, it would take the bytes of the former for the latter.
void Dop::Write(ByteWriter& out) const {
    out.Write(dop97);
    if (dop2000)
        out.Write(*dop2000);
    if (dop2002)
        out.Write(*dop2002);
    if (dop2003)
        out.Write(*dop2003);
    if (dop2007)
        out.Write(*dop2007);
}

}  // namespace qro_write_filter
