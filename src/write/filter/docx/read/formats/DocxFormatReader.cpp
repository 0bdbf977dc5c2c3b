#include "write/filter/docx/read/formats/DocxFormatReader.h"

#include "base/characters/Utf8.h"
#include "base/xml/XMLHandler.h"
#include "fonts/FontManager.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::ParagraphFormat;
using qro_text::RunFormat;

namespace {

// clang-format off
constexpr int PROPERTY_ATTRIBUTES[] = {
    DocxConstants::ATTR_VAL, DocxConstants::ATTR_ID, DocxConstants::ATTR_TYPE,
    // Fonts.
    DocxConstants::ATTR_ASCII, DocxConstants::ATTR_EAST_ASIA, DocxConstants::ATTR_H_ANSI,
    DocxConstants::ATTR_CS, DocxConstants::ATTR_HINT,
    // Indents.
    DocxConstants::ATTR_LEFT, DocxConstants::ATTR_LEFT_CHARS, DocxConstants::ATTR_START,
    DocxConstants::ATTR_START_CHARS, DocxConstants::ATTR_RIGHT, DocxConstants::ATTR_RIGHT_CHARS,
    DocxConstants::ATTR_END, DocxConstants::ATTR_END_CHARS, DocxConstants::ATTR_FIRST_LINE,
    DocxConstants::ATTR_FIRST_LINE_CHARS, DocxConstants::ATTR_HANGING,
    DocxConstants::ATTR_HANGING_CHARS,
    // Spacing and tab stops.
    DocxConstants::ATTR_BEFORE, DocxConstants::ATTR_BEFORE_LINES,
    DocxConstants::ATTR_BEFORE_AUTOSPACING, DocxConstants::ATTR_AFTER,
    DocxConstants::ATTR_AFTER_LINES, DocxConstants::ATTR_AFTER_AUTOSPACING,
    DocxConstants::ATTR_LINE, DocxConstants::ATTR_LINE_RULE, DocxConstants::ATTR_POS,
    DocxConstants::ATTR_LEADER,
    // Borders and shading.
    DocxConstants::ATTR_SZ, DocxConstants::ATTR_SPACE, DocxConstants::ATTR_COLOR,
    DocxConstants::ATTR_FILL, DocxConstants::ATTR_SHADOW,
    // Frames and sizes.
    DocxConstants::ATTR_W, DocxConstants::ATTR_H, DocxConstants::ATTR_H_RULE,
    DocxConstants::ATTR_X, DocxConstants::ATTR_X_ALIGN, DocxConstants::ATTR_Y,
    DocxConstants::ATTR_Y_ALIGN, DocxConstants::ATTR_H_ANCHOR, DocxConstants::ATTR_V_ANCHOR,
    DocxConstants::ATTR_H_SPACE, DocxConstants::ATTR_V_SPACE, DocxConstants::ATTR_WRAP,
    DocxConstants::ATTR_DROP_CAP, DocxConstants::ATTR_LINES, DocxConstants::ATTR_ANCHOR_LOCK,
};

// Lists have neither theme fonts nor a language for complex scripts.
constexpr int THEME_AND_BIDI_ATTRIBUTES[] = {
    DocxConstants::ATTR_ASCII_THEME, DocxConstants::ATTR_EAST_ASIA_THEME,
    DocxConstants::ATTR_H_ANSI_THEME, DocxConstants::ATTR_CSTHEME, DocxConstants::ATTR_BIDI,
};
// clang-format on

}  // namespace

DocxFormatReader::DocxFormatReader(READER reader, qro_xml::XMLHandler& handler,
                                   qro_write::Document& document, DocxFilterContext& context)
    : reader_(reader),
      handler_(handler),
      document_(document),
      context_(context),
      formatManager_(document.GetFormatManager()) {
    RegisterAttributes(PROPERTY_ATTRIBUTES);
    if (reader != LISTS)
        RegisterAttributes(THEME_AND_BIDI_ATTRIBUTES);
}

DocxFormatReader::~DocxFormatReader() = default;

void DocxFormatReader::RegisterAttributes(std::span<const int> ids) {
    for (const int id : ids)
        handler_.PutAttrId(context_.constants.GetAttr(static_cast<unsigned short>(id)), id);
}

int DocxFormatReader::GetAttributeId(const qro_xml::XMLAttribute& attribute) const {
    return handler_.GetAttrId(attribute.localName);
}

bool DocxFormatReader::PopScope(SCOPE scope) {
    if (scopes_.empty() || scopes_.back() != scope)
        return false;
    scopes_.pop_back();
    return true;
}

std::optional<int> DocxFormatReader::FindStyle(const XMLAttributes& attributes) const {
    const std::u16string* id = GetValue(attributes);
    return id ? context_.FindStyleIndex(*id) : std::nullopt;
}

int DocxFormatReader::RegisterFont(const std::u16string& name) {
    const std::string utf8 = qro_base::ToUtf8(name);
    const int font = qro_common::FontManager::instance->Register(utf8);
    document_.RegisterFont(font, utf8);
    return font;
}

std::span<const DocxFormatReader::Element> DocxFormatReader::GetRunElements() {
    using Reader = DocxFormatReader;
    static constexpr Element ELEMENTS[] = {
        {u"b", &Reader::StartRunFlag<&RunFormat::SetBold>},
        {u"bCs", &Reader::StartRunFlag<&RunFormat::SetBoldCs>},
        {u"i", &Reader::StartRunFlag<&RunFormat::SetItalic>},
        {u"iCs", &Reader::StartRunFlag<&RunFormat::SetItalicCs>},
        {u"caps", &Reader::StartRunFlag<&RunFormat::SetCaps>},
        {u"smallCaps", &Reader::StartRunFlag<&RunFormat::SetSmallCaps>},
        {u"strike", &Reader::StartRunFlag<&RunFormat::SetStrike>},
        {u"dstrike", &Reader::StartRunFlag<&RunFormat::SetDoubleStrike>},
        {u"outline", &Reader::StartRunFlag<&RunFormat::SetOutline>},
        {u"shadow", &Reader::StartRunFlag<&RunFormat::SetShadow>},
        {u"emboss", &Reader::StartRunFlag<&RunFormat::SetEmboss>},
        {u"imprint", &Reader::StartRunFlag<&RunFormat::SetImprint>},
        {u"noProof", &Reader::StartRunFlag<&RunFormat::SetNoProof>},
        {u"vanish", &Reader::StartRunFlag<&RunFormat::SetVanish>},
        {u"webHidden", &Reader::StartRunFlag<&RunFormat::SetWebHidden>},
        {u"rtl", &Reader::StartRunFlag<&RunFormat::SetRtl>},
        {u"specVanish", &Reader::StartRunFlag<&RunFormat::SetSpecVanish>},
        {u"cs", &Reader::StartCs},
        {u"sz", &Reader::StartSz},
        {u"szCs", &Reader::StartSzCs},
        {u"kern", &Reader::StartKern},
        {u"position", &Reader::StartPosition},
        {u"w", &Reader::StartW},
        {u"color", &Reader::StartColor},
        {u"highlight", &Reader::StartHighlight},
        {u"effect", &Reader::StartEffect},
        {u"em", &Reader::StartEm},
        {u"vertAlign", &Reader::StartVertAlign},
        {u"u", &Reader::StartU},
        {u"rFonts", &Reader::StartRFonts},
        {u"lang", &Reader::StartLang},
        {u"fitText", &Reader::StartFitText},
        {u"eastAsianLayout", &Reader::StartEastAsianLayout},
        {u"rStyle", &Reader::StartRStyle},
        // Of paragraphs too.
        {u"snapToGrid", &Reader::StartSnapToGrid},
        {u"spacing", &Reader::StartSpacing},
    };
    return ELEMENTS;
}

std::span<const DocxFormatReader::Element> DocxFormatReader::GetParagraphElements() {
    using Reader = DocxFormatReader;
    static constexpr Element ELEMENTS[] = {
        {u"adjustRightInd", &Reader::StartParagraphFlag<&ParagraphFormat::SetAdjustRightIndent>},
        {u"autoSpaceDE", &Reader::StartParagraphFlag<&ParagraphFormat::SetAutoSpaceDE>},
        {u"autoSpaceDN", &Reader::StartParagraphFlag<&ParagraphFormat::SetAutoSpaceDN>},
        {u"contextualSpacing", &Reader::StartParagraphFlag<&ParagraphFormat::SetContextualSpacing>},
        {u"keepLines", &Reader::StartParagraphFlag<&ParagraphFormat::SetKeepLines>},
        {u"keepNext", &Reader::StartParagraphFlag<&ParagraphFormat::SetKeepNext>},
        {u"kinsoku", &Reader::StartParagraphFlag<&ParagraphFormat::SetKinsoku>},
        {u"mirrorIndents", &Reader::StartParagraphFlag<&ParagraphFormat::SetMirrorIndent>},
        {u"overflowPunct", &Reader::StartParagraphFlag<&ParagraphFormat::SetOverflowPunct>},
        {u"pageBreakBefore", &Reader::StartParagraphFlag<&ParagraphFormat::SetPageBreakBefore>},
        {u"suppressAutoHyphens",
         &Reader::StartParagraphFlag<&ParagraphFormat::SetSupressAutoHypens>},
        {u"suppressLineNumbers",
         &Reader::StartParagraphFlag<&ParagraphFormat::SetSupressLineNumbers>},
        {u"suppressOverlap", &Reader::StartParagraphFlag<&ParagraphFormat::SetSupressOverlap>},
        {u"topLinePunct", &Reader::StartParagraphFlag<&ParagraphFormat::SetTopLinePunct>},
        {u"widowControl", &Reader::StartParagraphFlag<&ParagraphFormat::SetWidowControl>},
        {u"wordWrap", &Reader::StartParagraphFlag<&ParagraphFormat::SetWordWrap>},
        {u"bidi", &Reader::StartBidi},
        {u"jc", &Reader::StartJc},
        {u"textAlignment", &Reader::StartTextAlignment},
        {u"textDirection", &Reader::StartTextDirection},
        {u"outlineLvl", &Reader::StartOutlineLvl},
        {u"ind", &Reader::StartInd},
        {u"tabs", &Reader::StartTabs, &Reader::EndTabs},
        {u"tab", &Reader::StartTab},
        {u"framePr", &Reader::StartFramePr},
        {u"pStyle", &Reader::StartPStyle},
    };
    return ELEMENTS;
}

std::span<const DocxFormatReader::Element> DocxFormatReader::GetBorderElements() {
    using Reader = DocxFormatReader;
    static constexpr Element ELEMENTS[] = {
        {u"bdr", &Reader::StartBdr},
        {u"pBdr", &Reader::StartPBdr, &Reader::EndPBdr},
        {u"shd", &Reader::StartShd},
    };
    return ELEMENTS;
}

std::span<const DocxFormatReader::Element> DocxFormatReader::GetSideElements() {
    using Reader = DocxFormatReader;
    static constexpr Element ELEMENTS[] = {
        {u"top", &Reader::StartTop},
        {u"left", &Reader::StartLeft},
        {u"start", &Reader::StartLeft},
        {u"bottom", &Reader::StartBottom},
        {u"right", &Reader::StartRight},
        {u"end", &Reader::StartRight},
        {u"between", &Reader::StartBetween},
        {u"bar", &Reader::StartBar},
        {u"insideH", &Reader::StartInsideH},
        {u"insideV", &Reader::StartInsideV},
        {u"tl2br", &Reader::StartTl2br},
        {u"tr2bl", &Reader::StartTr2bl},
    };
    return ELEMENTS;
}

}  // namespace qro_write_filter
