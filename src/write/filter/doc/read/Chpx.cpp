/*
 * Decodes a list of character properties into a run format and some marks of the text. A fresh
 * decoder takes the properties in their order and offers each to its groups until one knows it.
 * Many go straight into the format; fonts, languages and the underline are spread over several
 * properties, so they are collected first and registered by Finish, which must come last and only
 * once. Flags that depend on the style are resolved against a copy of its format made by the
 * constructor. Formats for table regions are decoded by a nested call and end in the shared
 * storage.
 */
#include "write/filter/doc/read/Chpx.h"

#include "base/Saturate.h"
#include "common/LangCode.h"
#include "common/RunLanguage.h"
#include "text/formats/Border.h"
#include "text/formats/RunFonts.h"
#include "text/formats/Underline.h"
#include "write/filter/doc/DocValues.h"
#include "write/filter/doc/PrlReader.h"
#include "write/filter/doc/read/PropertyStorage.h"
#include "write/filter/doc/records/Brc.h"
#include "write/filter/doc/records/Brc80.h"
#include "write/filter/doc/records/CFitText.h"
#include "write/filter/doc/records/COLORREF.h"
#include "write/filter/doc/records/FarEastLayoutOperand.h"
#include "write/filter/doc/records/PbiGrfOperand.h"
#include "write/filter/doc/records/Shd.h"
#include "write/filter/doc/records/Shd80.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/Style.h"
#include "write/model/styles/StyleManager.h"

namespace qro_write_filter {

using qro_common::LangCode;
using qro_common::RunLanguage;
using qro_text::Border;
using qro_text::BORDER_TYPE;
using qro_text::RunFonts;
using qro_text::RunFormat;
using qro_text::Underline;

namespace {

// Sizes come in half points: an operand of 24 becomes 12 points.
constexpr float POINTS_PER_HALF = 0.5f;
// A twip is a twentieth of a point, so a position of 6 half points becomes 60 twips.
constexpr int TWIPS_PER_HALF_POINT = 10;

// Properties that a run may also have "as in its style", which is found out when they are needed.
struct CharacterToggle {
    Sprm sprm;
    void (RunFormat::*set)(int);
};

// For these the format stores what the operand means, inherited and inverted included. The style
// isn't asked here, unlike for the flags below.
constexpr CharacterToggle CHARACTER_TOGGLES[] = {
    {sprmCFBold, &RunFormat::SetBold},       {sprmCFItalic, &RunFormat::SetItalic},
    {sprmCFStrike, &RunFormat::SetStrike},   {sprmCFOutline, &RunFormat::SetOutline},
    {sprmCFShadow, &RunFormat::SetShadow},   {sprmCFSmallCaps, &RunFormat::SetSmallCaps},
    {sprmCFCaps, &RunFormat::SetCaps},       {sprmCFVanish, &RunFormat::SetVanish},
    {sprmCFImprint, &RunFormat::SetImprint}, {sprmCFEmboss, &RunFormat::SetEmboss},
    {sprmCFBoldBi, &RunFormat::SetBoldCs},   {sprmCFItalicBi, &RunFormat::SetItalicCs},
};

// The same for properties that the model only knows as on or off.
struct CharacterFlag {
    Sprm sprm;
    // Called on the format of the style, while the setter is called on that of the run.
    bool (RunFormat::*get)() const;
    void (RunFormat::*set)(bool);
};

constexpr CharacterFlag CHARACTER_FLAGS[] = {
    {sprmCFFldVanish, &RunFormat::GetFldVanish, &RunFormat::SetFldVanish},
    {sprmCFWebHidden, &RunFormat::GetWebHidden, &RunFormat::SetWebHidden},
    {sprmCFSpecVanish, &RunFormat::GetSpecVanish, &RunFormat::SetSpecVanish},
    {sprmCFDStrike, &RunFormat::GetDoubleStrike, &RunFormat::SetDoubleStrike},
    {sprmCFUsePgsuSettings, &RunFormat::GetSnapToGrid, &RunFormat::SetSnapToGrid},
    {sprmCFNoProof, &RunFormat::GetNoProof, &RunFormat::SetNoProof},
    {sprmCFComplexScripts, &RunFormat::GetCs, &RunFormat::SetCs},
    {sprmCFBiDi, &RunFormat::GetRtl, &RunFormat::SetRtl},
};

// Settles a toggle at once, for flags that can't store "as in the style". If the style has the
// flag on, an inherited operand gives true and an inverted one false. An operand that the table
// doesn't know counts as on.
bool ResolveFlag(uint8_t operand, bool inStyle) {
    switch (doc_values::TOGGLES.FindValue(operand).value_or(RunFormat::TOGGLE_ON)) {
        case RunFormat::TOGGLE_OFF:
            return false;
        case RunFormat::TOGGLE_INHERITED:
            return inStyle;
        case RunFormat::TOGGLE_INVERTED:
            return !inStyle;
        default:
            return true;
    }
}

// Collects what one list says, and puts together the records that several properties fill.
class CharacterDecoder {
public:
    CharacterDecoder(const Chpx& chpx, const qro_write::FormatManager& formats,
                     PropertyStorage& storage, const RunFormat& styleFormat)
        : chpx_(chpx), formats_(formats), storage_(storage), styleFormat_(styleFormat) {}

    // False when nothing behind this property counts.
    bool Apply(const Prl& prl);
    // Puts the records into their pools.
    CharacterProperties Finish();

private:
    // These groups return true when the property was theirs, which ends the search in Apply.
    // ApplyRecords is asked last, so it returns nothing and passes over what it doesn't know
    // either.
    bool ApplyToggles(const Prl& prl);
    bool ApplyMarks(const Prl& prl);
    bool ApplyFonts(const Prl& prl);
    bool ApplyLanguages(const Prl& prl);
    bool ApplyLooks(const Prl& prl);
    void ApplyRecords(const Prl& prl);

    void SetKnownLanguage(uint16_t lcid, void (RunLanguage::*set)(uint16_t));
    void SetBorder(int lineIndex);
    // What a table style says about the text of one of its regions.
    void SetRegionFormat(qro_base::ByteReader operand);

    const Chpx& chpx_;
    const qro_write::FormatManager& formats_;
    PropertyStorage& storage_;
    const RunFormat& styleFormat_;

    CharacterProperties properties_;
    // Bound to properties_, which therefore has to be declared first. A copy of the decoder would
    // still write to the format of the original.
    RunFormat& format_ = properties_.format;
    // An index of -1 means that the list said nothing about that font. Finish compares with the
    // same value to see whether there is anything to register, so the two must change together.
    RunFonts fonts_{-1, -1, -1, -1, -1, 0};
    std::optional<Underline> underline_;
    std::optional<RunLanguage> language_;
};

// The result tells Decode whether to go on. Unknown properties don't stop it; sprmCMajority and a
// deletion do. The deletion is checked right after the group that may have set it, so that no
// later property gets into the format.
bool CharacterDecoder::Apply(const Prl& prl) {
    if (prl.sprm == sprmCMajority)
        return false;
    if (ApplyToggles(prl) || ApplyMarks(prl) || ApplyFonts(prl) || ApplyLanguages(prl) ||
        ApplyLooks(prl))
        return !properties_.deleted;
    ApplyRecords(prl);
    return true;
}

bool CharacterDecoder::ApplyToggles(const Prl& prl) {
    for (const CharacterToggle& toggle : CHARACTER_TOGGLES) {
        if (toggle.sprm == prl.sprm) {
            (format_.*toggle.set)(doc_values::TOGGLES.GetValue(prl.Get<uint8_t>()));
            return true;
        }
    }
    for (const CharacterFlag& flag : CHARACTER_FLAGS) {
        if (flag.sprm == prl.sprm) {
            (format_.*flag.set)(ResolveFlag(prl.Get<uint8_t>(), (styleFormat_.*flag.get)()));
            return true;
        }
    }
    return false;
}

bool CharacterDecoder::ApplyMarks(const Prl& prl) {
    // Read before the property is known. Cases whose values are wider than a byte read the operand
    // again with their own type.
    const uint8_t code = prl.Get<uint8_t>();
    switch (prl.sprm) {
        case sprmCFRMarkDel:
            // Both 1 and 0x81 mean deleted; any other value clears the mark and lets the reading
            // go on.
            properties_.deleted = code == 1 || code == 0x81;
            return true;
        case sprmCFSpec:
            properties_.special = code == 1;
            return true;
        case sprmCFOle2:
            properties_.ole2 = code != 0;
            return true;
        case sprmCFObj:
            properties_.object = code != 0;
            return true;
        case sprmCFData:
            properties_.data = code != 0;
            return true;
        case sprmCPicLocation:
            properties_.pictureLocation = prl.Get<uint32_t>();
            return true;
        case sprmCPbiIBullet:
            properties_.bulletPicture = prl.Get<uint32_t>();
            return true;
        case sprmCPbiGrf:
            properties_.bulletPictureFlags = prl.Get<PbiGrfOperand>().value;
            return true;
        case sprmCLbcCRJ:
            properties_.breakClear = doc_values::BREAK_CLEARS.GetValue(code);
            return true;
        default:
            return false;
    }
}

bool CharacterDecoder::ApplyFonts(const Prl& prl) {
    // A lambda, so that an operand is looked up as a font only after the property has turned out
    // to be one of a font.
    const auto findFont = [&] { return storage_.FindFont(prl.Get<uint16_t>()); };
    switch (prl.sprm) {
        case sprmCRgFtc0:
            fonts_.SetAscii(findFont());
            return true;
        case sprmCRgFtc1:
            fonts_.SetEastAsia(findFont());
            return true;
        case sprmCRgFtc2:
            fonts_.SetHAnsi(findFont());
            return true;
        case sprmCFtcBi:
            fonts_.SetCs(findFont());
            return true;
        case sprmCIdctHint:
            fonts_.SetHint(doc_values::FONT_HINTS.GetValue(prl.Get<uint8_t>()));
            return true;
        case sprmCSymbol: {
            // A copy, since prl is const and the second read has to continue behind the first: two
            // bytes for the font, then two for the character. The font fills all four places of
            // the record, so it doesn't depend on the script of the character.
            qro_base::ByteReader operand = prl.operand;
            const int font = storage_.FindFont(operand.ReadUInt16());
            const int index =
                formats_.GetRunFonts().Register(RunFonts(font, font, font, font, 0, 0));
            properties_.symbol = {index, operand.ReadUInt16()};
            return true;
        }
        default:
            return false;
    }
}

bool CharacterDecoder::ApplyLanguages(const Prl& prl) {
    const uint16_t lcid = prl.Get<uint16_t>();
    switch (prl.sprm) {
        // The first three cases drop a language that isn't known, and what an earlier property set
        // stays. The two after them take the code as it is.
        case sprmCRgLid0_80:
            SetKnownLanguage(lcid, &RunLanguage::SetLatin);
            return true;
        case sprmCRgLid1_80:
            SetKnownLanguage(lcid, &RunLanguage::SetEastAsian);
            return true;
        case sprmCLidBi:
            SetKnownLanguage(lcid, &RunLanguage::SetComplexScript);
            return true;
        case sprmCRgLid0:
            (language_ ? *language_ : language_.emplace()).SetLatin(lcid);
            return true;
        case sprmCRgLid1:
            (language_ ? *language_ : language_.emplace()).SetEastAsian(lcid);
            return true;
        default:
            return false;
    }
}

// An empty name from GetLang means an unknown code. The record is only created behind this check,
// so a list with nothing but unknown codes here registers no languages.
void CharacterDecoder::SetKnownLanguage(uint16_t lcid, void (RunLanguage::*set)(uint16_t)) {
    if (*LangCode::GetLang(lcid))
        ((language_ ? *language_ : language_.emplace()).*set)(lcid);
}

bool CharacterDecoder::ApplyLooks(const Prl& prl) {
    constexpr int MAX_WIDTH = 600;
    const uint8_t code = prl.Get<uint8_t>();
    const uint16_t number = prl.Get<uint16_t>();
    switch (prl.sprm) {
        case sprmCIstd:
            format_.SetStyleIndex(storage_.FindStyle(number));
            return true;
        case sprmCHps:
            format_.SetSize(number * POINTS_PER_HALF);
            return true;
        case sprmCHpsBi:
            format_.SetSizeCs(number * POINTS_PER_HALF);
            return true;
        case sprmCHpsPos:
            // The product is made as an int and then limited: -6 half points give -60 twips, but
            // 4000 would give 40000 and end at 32767.
            format_.SetPosition(qro_base::SaturateCast<int16_t>(
                static_cast<float>(prl.Get<int16_t>() * TWIPS_PER_HALF_POINT)));
            return true;
        // A limit of 12 points comes as 24 and is stored as 48.
        case sprmCHpsKern:
            // Formats have it in quarters of a point.
            format_.SetKern(static_cast<uint16_t>(number * 2));
            return true;
        case sprmCDxaSpace:
            format_.SetSpacing(prl.Get<int16_t>());
            return true;
        case sprmCCharScale:
            // A scale of 0 or of 601 is ignored, and the width stays as it was.
            if (number >= 1 && number <= MAX_WIDTH)
                format_.SetWidth(number);
            return true;
        case sprmCIss:
            format_.SetVertAlign(code);
            return true;
        case sprmCKcd:
            format_.SetEm(code);
            return true;
        case sprmCSfxText:
            format_.SetEffect(static_cast<uint8_t>(doc_values::TEXT_EFFECTS.GetValue(code)));
            return true;
        case sprmCHighlight:
            format_.SetHightlightColor(code);
            return true;
        // The index is turned into a colour here. These properties and sprmCCv set the same field,
        // so the last of them in the list wins.
        case sprmCIco:
        case sprmCIcoBi:
            format_.SetColor(doc_values::GetIcoColor(code));
            return true;
        case sprmCCv:
            format_.SetColor(prl.Get<COLORREF>().GetColor());
            return true;
        case sprmCNeedFontFixup:
            format_.SetNeedFontFixup(code);
            return true;
        case sprmCFSdtVanish:
            format_.SetSpecVanish(code == 1);
            return true;
        default:
            return false;
    }
}

void CharacterDecoder::ApplyRecords(const Prl& prl) {
    // An underline without a type only gives its colour.
    const auto getUnderline = [&]() -> Underline& {
        // Made on first use and shared by both properties, so type and colour may come in either
        // order without undoing each other.
        return underline_ ? *underline_
                          : underline_.emplace(-1, true, qro_common::ColorValue::Rgb());
    };
    // Some records below are only read when the operand has exactly their size. Otherwise the
    // property is skipped as a whole and the list goes on, since a part of a record would give
    // wrong values.
    const size_t size = prl.operand.GetSize();
    switch (prl.sprm) {
        case sprmCKul:
            getUnderline().SetType(doc_values::UNDERLINES.GetValue(prl.Get<uint8_t>()));
            break;
        case sprmCCvUl:
            getUnderline().SetColor(prl.Get<COLORREF>().GetColor());
            break;
        case sprmCBrc80:
            SetBorder(prl.Get<Brc80>().GetBorderLineIndex(formats_));
            break;
        case sprmCBrc:
            if (size == Brc::SIZE)
                SetBorder(prl.Get<Brc>().GetBorderLineIndex(formats_));
            break;
        case sprmCShd80:
            format_.SetShadeIndex(prl.Get<Shd80>().GetShadeIndex(formats_));
            break;
        case sprmCShd:
            if (size == Shd::SIZE)
                format_.SetShadeIndex(prl.Get<Shd>().GetShadeIndex(formats_));
            break;
        case sprmCFitText:
            if (size == CFitText::SIZE)
                format_.SetFitTextIndex(
                    formats_.GetFitTexts().Register(prl.Get<CFitText>().GetFitText()));
            break;
        case sprmCFELayout:
            if (size == FarEastLayoutOperand::SIZE)
                format_.SetAsianLayoutIndex(formats_.GetAsianLayouts().Register(
                    prl.Get<FarEastLayoutOperand>().GetAsianLayout()));
            break;
        case sprmCCnf:
            SetRegionFormat(prl.operand);
            break;
        default:
            break;
    }
}

// The property has one line for the whole run, but a border has one for each side, so the same
// index goes to all four. Each call starts with an empty border and replaces the one set before.
void CharacterDecoder::SetBorder(int lineIndex) {
    Border border;
    for (const BORDER_TYPE::Enum side :
         {BORDER_TYPE::TOP, BORDER_TYPE::LEFT, BORDER_TYPE::BOTTOM, BORDER_TYPE::RIGHT})
        border.SetBorderIndex(side, lineIndex);
    format_.SetBorderIndex(formats_.GetBorders().Register(border));
}

// The operand is a code of two bytes for the region, followed by a list of character properties of
// its own. That list is decoded with the same style as the outer one, and of the result only the
// format is used. An operand too short for the code changes nothing.
void CharacterDecoder::SetRegionFormat(qro_base::ByteReader operand) {
    const uint16_t cnfc = operand.ReadUInt16();
    if (!operand.IsIntact())
        return;
    const RunFormat format = chpx_.Decode(operand.ReadBytes(operand.GetLeft())).format;
    // Only the run format of the region is set, so whatever else its override holds is kept. A
    // later property for the same region replaces the index.
    storage_.tableStyleOverrides[doc_values::TABLE_REGIONS.GetValue(cnfc)].SetRunFormatIndex(
        formats_.GetRunFormats().Register(format));
}

// Registers the collected records only now, because a property further on could still have changed
// them. Parts that the list didn't mention leave the format's index untouched. If it only had
// sprmCRgFtc0, the registered fonts have -1 in the other places. The result is moved out, which
// leaves the decoder empty.
CharacterProperties CharacterDecoder::Finish() {
    if (underline_)
        format_.SetUnderlineIndex(formats_.GetUnderlines().Register(*underline_));
    if (language_)
        format_.SetRunLanguageIndex(formats_.GetRunLanguages().Register(*language_));
    if (fonts_ != RunFonts(-1, -1, -1, -1, -1, 0))
        format_.SetRunFontsIndex(formats_.GetRunFonts().Register(fonts_));
    return std::move(properties_);
}

}  // namespace

// Without such a style, or when its format isn't in the pool, styleFormat_ stays a default format,
// and inherited flags take their values from that. It is a copy, so formats registered later don't
// affect it.
Chpx::Chpx(qro_write::Document& document, PropertyStorage& storage, int styleIndex)
    : document_(document), storage_(storage) {
    const qro_write::Style* style = document.GetStyleManager().GetStyle(styleIndex);
    const auto& formats = document.GetFormatManager().GetRunFormats();
    if (const RunFormat* format = style ? Find(formats, style->GetRunFormatIndex()) : nullptr)
        styleFormat_ = *format;
}

// Although const, this may add formats to the document's pools and overrides to the storage.
// Decoders share no other state, which lets a list within a list be decoded while the outer one is
// still in progress.
CharacterProperties Chpx::Decode(std::span<const uint8_t> grpprl) const {
    CharacterDecoder decoder(*this, document_.GetFormatManager(), storage_, styleFormat_);
    for (PrlReader list{qro_base::ByteReader(grpprl)}; std::optional<Prl> prl = list.ReadNext();) {
        if (!decoder.Apply(*prl))
            break;
    }
    return decoder.Finish();
}

}  // namespace qro_write_filter
