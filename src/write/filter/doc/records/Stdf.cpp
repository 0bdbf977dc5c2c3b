/*
 * Converts the fixed part of a style between the file and the model. It consists of a base, which
 * includes the flag word, and an optional later part with the link, revision id and priority.
 * Reading keeps whether that later part was there, and both writing and ApplyTo go by it.
 * References to other styles are indexes: ApplyTo hands them to the model as they stand, and
 * FromStyle gets them from its caller.
 */
#include "write/filter/doc/records/Stdf.h"

#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleValue.h"

namespace qro_write_filter {

using qro_write::Style;

namespace {

// Pairs a bit of the file's flag word with a flag of the model; both are bit numbers, not masks.
struct Flag {
    int bit;
    Style::FLAG flag;
};

// Serves both directions, so a new pair here is read and written alike. Bits 2 and 3 are absent
// because LANGUAGE_FLAGS sets them.
constexpr Flag FLAGS[] = {
    {0, Style::AUTO_REDEFINE},     {1, Style::HIDDEN},        {4, Style::PERSONAL_COMPOSE},
    {5, Style::PERSONAL_REPLY},    {6, Style::PERSONAL},      {7, Style::NO_HTML_EXPORT},
    {8, Style::SEMI_HIDDEN},       {9, Style::LOCKED},        {10, Style::INTERNAL_USE},
    {11, Style::UNHIDE_WHEN_USED}, {12, Style::QUICK_FORMAT},
};

// f97LidsSet and fCopyLang: the languages stand where Word 2000 looks for them.
constexpr uint16_t LANGUAGE_FLAGS = 0x000C;

// Normal, Default Paragraph Font, Normal Table and No List.
bool IsDefaultStyle(uint32_t sti) {
    return sti == 0 || sti == 65 || sti == 105 || sti == 107;
}

// How many property lists follow a style of this kind; STD holds them in the order table,
// paragraph, character.
uint32_t CountPropertyLists(uint32_t stk) {
    switch (stk) {
        case StdfBase::STK_PARAGRAPH:
            return 2;
        case StdfBase::STK_CHARACTER:
        case StdfBase::STK_LIST:
            return 1;
        case StdfBase::STK_TABLE:
            return 3;
        default:
            return 0;
    }
}

}  // namespace

void GRFSTD::ApplyTo(Style& style) const {
    int styleFlags = style.GetFlags();
    // Each target bit is cleared before it is set, so a 0 in the file also resets a flag. Flags of
    // the style that are not in the table stay as they are.
    for (const auto& [bit, flag] : FLAGS)
        styleFlags = (styleFlags & ~(1 << flag)) | (flags >> bit & 1) << flag;
    style.SetFlags(styleFlags);
}

GRFSTD GRFSTD::FromStyle(const Style& style) {
    // Starts with the language bits, so a style with only HIDDEN set gives 0x000C | 0x0002 =
    // 0x000E.
    GRFSTD grfstd = {LANGUAGE_FLAGS};
    for (const auto& [bit, flag] : FLAGS)
        grfstd.flags |= static_cast<uint16_t>((style.GetFlags() >> flag & 1) << bit);
    return grfstd;
}

void GRFSTD::Read(qro_base::ByteReader& in) {
    in.Read(flags);
}

void GRFSTD::Write(qro_base::ByteWriter& out) const {
    out.Write(flags);
}

void StdfBase::Read(qro_base::ByteReader& in) {
    in.Read(sti, stkAndBase, cupxAndNext, bchUpe, grfstd);
}

void StdfBase::Write(qro_base::ByteWriter& out) const {
    out.Write(sti, stkAndBase, cupxAndNext, bchUpe, grfstd);
}

void StdfPost2000::Read(qro_base::ByteReader& in) {
    in.Read(link, rsid, priority);
}

void StdfPost2000::Write(qro_base::ByteWriter& out) const {
    out.Write(link, rsid, priority);
}

void Stdf::ApplyTo(Style& style) const {
    // The file counts kinds from 1 and the model from 0; FromStyle adds the 1 again.
    style.SetType(static_cast<int>(base.GetStk()) - 1);
    const uint32_t istdBase = base.GetIstdBase();
    // The model has -1 for a style that is based on no other.
    style.SetBasedOnStyleIndex(istdBase == StdfBase::NO_STYLE ? -1 : static_cast<int>(istdBase));
    style.SetNextStyleIndex(static_cast<int>(base.GetIstdNext()));
    // Only ever sets the mark; for other styles it stays as it was.
    if (IsDefaultStyle(base.GetSti()))
        style.SetDefault(true);
    base.grfstd.ApplyTo(style);

    // Without the later part the style keeps the values it already has for what follows.
    if (!hasPost2000)
        return;
    style.SetDocLinkIndex(static_cast<int>(StdfPost2000::ISTD_LINK.Get(post2000.link)));
    style.SetHasOriginalStyle(StdfPost2000::HAS_ORIGINAL_STYLE.Get(post2000.link));
    style.SetRevisionSaveId(post2000.rsid);
    style.SetHtmlFont(static_cast<int>(StdfPost2000::IFTC_HTML.Get(post2000.priority)));
    style.SetPriority(static_cast<int>(StdfPost2000::PRIORITY.Get(post2000.priority)));
}

Stdf Stdf::FromStyle(const Style& style, const References& references) {
    Stdf stdf;
    StdfBase& base = stdf.base;
    const uint32_t stk = static_cast<uint32_t>(style.GetType()) + 1;
    // The id is looked up by the style's name, so the name has to be set before this.
    StdfBase::STI.Set(base.sti,
                      static_cast<uint32_t>(qro_write::StyleValue::GetStyleId(style.GetName())));
    StdfBase::STK.Set(base.stkAndBase, stk);
    StdfBase::ISTD_BASE.Set(base.stkAndBase, references.base);
    // The count comes from the kind alone, so exactly as many lists must be put behind this part.
    // The size in bchUpe is left for STD::Write.
    StdfBase::CUPX.Set(base.cupxAndNext, CountPropertyLists(stk));
    StdfBase::ISTD_NEXT.Set(base.cupxAndNext, references.next);
    base.grfstd = GRFSTD::FromStyle(style);

    StdfPost2000& post2000 = stdf.post2000;
    StdfPost2000::ISTD_LINK.Set(post2000.link, references.link);
    StdfPost2000::HAS_ORIGINAL_STYLE.Set(post2000.link, style.GetHasOriginalStyle());
    post2000.rsid = style.GetRevisionSaveId();
    StdfPost2000::IFTC_HTML.Set(post2000.priority, static_cast<uint32_t>(style.GetHtmlFont()));
    StdfPost2000::PRIORITY.Set(post2000.priority, static_cast<uint32_t>(style.GetPriority()));
    return stdf;
}

void Stdf::Read(qro_base::ByteReader& in, bool withPost2000) {
    in.Read(base);
    // Kept so that Write gives back the same form that was read.
    hasPost2000 = withPost2000;
    if (hasPost2000)
        in.Read(post2000);
}

void Stdf::Write(qro_base::ByteWriter& out) const {
    out.Write(base);
    if (hasPost2000)
        out.Write(post2000);
}

}  // namespace qro_write_filter
