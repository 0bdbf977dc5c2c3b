#include "write/ctrl/readers/BidiParagraphReader.h"

#include "base/characters/CharacterType.h"
#include "base/environment/Environment.h"
#include "common/RunLanguage.h"
#include "fonts/FontUSBType.h"
#include "text/shaping/BidiRunFormat.h"
#include "text/shaping/IBidiParagraphBuilder.h"
#include "text/shaping/IBidiParagraphBuilderFactory.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_base::ICharacterAttributes;
using qro_common::RunLanguage;
using qro_text::BidiRunFormat;
using qro_text_ctrl::CharInfo;

namespace {

bool IsComplex(char16_t code) {
    return (CharacterType::charTypes[code] & CharacterType::TYPE_MASK) ==
           CharacterType::TYPE_COMPLEX;
}

}  // namespace

BidiParagraphReader::BidiParagraphReader(qro_write_filter::WriteFormatResolveHandler& resolver,
                                         bool skipHidden)
    : resolver_(resolver),
      reader_(resolver, skipHidden),
      characterAttributes_(qro_base::Environment::GetInstance()->GetCharacterAttributes()) {}

BidiParagraphReader::~BidiParagraphReader() = default;

void BidiParagraphReader::Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top) {
    Clear();
    reader_.Init(root, top);
}

bool BidiParagraphReader::Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top,
                               int pos) {
    return Init(root, top, pos, -1);
}

bool BidiParagraphReader::Init(qro_text::CompositeNode& root, qro_text::CompositeNode& top, int pos,
                               int count) {
    Init(root, top);
    return Init(pos, count);
}

bool BidiParagraphReader::Init(int pos, int count) {
    if (!reader_.Init(pos))
        return false;
    if (reader_.GetState() != STATE_TABLE)
        ShapeStretch(pos, count);
    return true;
}

void BidiParagraphReader::Clear() {
    reader_.Clear();
    ClearStretch();
}

void BidiParagraphReader::ClearStretch() {
    shaped_ = false;
    paragraphInfo_.Clear();
    bidiInfo_.Clear();
    pendingGlyphs_ = 0;
    rtl_ = false;
    langCode_ = 0;
}

void BidiParagraphReader::ShapeStretch(int pos, int count) {
    ClearStretch();
    if (reader_.GetState() != STATE_PARAGRAPH || !IsComplex(reader_.PeekCharacter()))
        return;
    shaped_ = true;
    const bool rightToLeft = CollectStretch(count);
    if (!builder_ && qro_text_ctrl::IBidiParagraphBuilderFactory::singleInstance) {
        builder_.reset(qro_text_ctrl::IBidiParagraphBuilderFactory::singleInstance->Create());
        fontFaces_.emplace();
    }
    if (builder_)
        builder_->Build(bidiInfo_, paragraphInfo_, *fontFaces_, rightToLeft);
    reader_.Init(pos);
}

bool BidiParagraphReader::CollectStretch(int count) {
    using qro_common::FontUSBType;

    const qro_write_filter::RunFormatResolver& run = resolver_.GetRunResolver();
    const bool rightToLeft = run.IsRtl();
    const unsigned char subset = FontUSBType::GetUSBType(reader_.PeekCharacter());
    BidiRunFormat format;
    CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    while (reader_.Read(info, nodeType, formatChanged) &&
           info.charType == CharacterType::TYPE_COMPLEX) {
        const auto code = static_cast<char16_t>(info.code);
        const bool first = paragraphInfo_.GetTextLength() == 0;
        if (formatChanged && !first &&
            (FontUSBType::GetUSBType(code) != subset || run.IsRtl() != rightToLeft))
            break;

        const BidiRunFormat previous = format;
        if (formatChanged || first)
            format = GetRunFormatAttributes();
        if (first || !(format == previous))
            paragraphInfo_.AddChar(code, format.GetFont(), format.GetBold(), format.GetItalic());
        else
            paragraphInfo_.AddChar(code);

        if (first)
            paragraphInfo_.start = info.pos;
        paragraphInfo_.end = info.pos;
        if (count > 0 && paragraphInfo_.GetTextLength() == static_cast<uint32_t>(count))
            break;
    }
    return rightToLeft;
}

bool BidiParagraphReader::Read(CharInfo& info, int& nodeType, bool& formatChanged) {
    return shaped_ ? ReadGlyph(info, nodeType, formatChanged)
                   : ReadUnicode(info, nodeType, formatChanged);
}

bool BidiParagraphReader::ReadUnicode(CharInfo& info, int& nodeType, bool& formatChanged) {
    if (!reader_.Read(info, nodeType, formatChanged))
        return false;
    if (info.charType == CharacterType::TYPE_COMPLEX) {
        info.flags |= CharInfo::NOT_SHAPED;
        return true;
    }
    if (formatChanged)
        UpdateRun(info.charType);

    if (rtl_) {
        info.flags |= CharInfo::RIGHT_TO_LEFT;
        if (!Mirror(info) && !numberLabel)
            info.code = GetLocalDigit(static_cast<char16_t>(info.code), langCode_);
    } else if (numberLabel && rtlParagraph) {
        info.flags |= CharInfo::RIGHT_TO_LEFT;
        Mirror(info);
    }
    info.langCode = langCode_;
    return true;
}

bool BidiParagraphReader::ReadGlyph(CharInfo& info, int& nodeType, bool& formatChanged) {
    if (pendingGlyphs_ > 0) {
        --pendingGlyphs_;
        if (const auto* record = bidiInfo_.GetNextReshapeInfo()) {
            info = character_;
            nodeType = characterNodeType_;
            formatChanged = false;
            info.isCharacter = false;
            FillGlyph(info, *record);
            return true;
        }
        pendingGlyphs_ = 0;
    }

    if (!reader_.Read(info, nodeType, formatChanged))
        return false;
    if (info.pos < paragraphInfo_.start || info.pos > paragraphInfo_.end) {
        info.flags |= CharInfo::NOT_SHAPED;
        return true;
    }
    if (formatChanged)
        UpdateRun(info.charType);
    const auto* record = bidiInfo_.GetNextReshapeInfo();
    if (!record)
        return true;
    FillGlyph(info, *record);
    pendingGlyphs_ = record->extraGlyphCount;
    if (pendingGlyphs_ > 0) {
        character_ = info;
        characterNodeType_ = nodeType;
    }
    return true;
}

void BidiParagraphReader::FillGlyph(
    CharInfo& info, const qro_text_ctrl::BidiParagraphInfo::ReshapeInfo& record) const {
    info.face = bidiInfo_.scriptType;
    info.glyph = record.glyph;
    info.glyphMetrics = {record.xOffset, record.yOffset, record.xAdvance, record.yAdvance};
    info.langCode = langCode_;
    info.flags = CharInfo::SHAPED;
    const auto set = [&info](CharInfo::FLAG flag, bool on) { info.flags |= on ? flag : 0; };
    set(CharInfo::MIRRORED, bidiInfo_.rightToLeft);
    set(CharInfo::RIGHT_TO_LEFT, rtl_);
    set(CharInfo::CLUSTER_START, record.isBoundary);
    set(CharInfo::WITHOUT_GLYPH, record.hasNoGlyph);
    info.SetGlyphCounts(record.glyphNumber, record.extraGlyphCount, record.extraCharacterCount);
}

bool BidiParagraphReader::Mirror(CharInfo& info) const {
    const auto language = static_cast<qro_common::LangCode::LANGUAGE_CODE>(langCode_);
    const auto code = static_cast<char16_t>(info.code);
    if (!characterAttributes_ ||
        characterAttributes_->GetCharDirection(language, code) != ICharacterAttributes::NEUTRAL)
        return false;
    info.code = characterAttributes_->GetMirrorChar(code);
    info.flags |= CharInfo::MIRRORED;
    return true;
}

void BidiParagraphReader::UpdateRun(int charType) {
    rtl_ = resolver_.GetRunResolver().IsRtl();
    langCode_ = GetLangCode(charType);
}

BidiRunFormat BidiParagraphReader::GetRunFormatAttributes() const {
    const qro_write_filter::RunFormatResolver& run = resolver_.GetRunResolver();
    auto& runFonts = resolver_.GetDocument().GetFormatManager().GetRunFonts();
    const bool complex = run.IsCs();
    BidiRunFormat format;
    format.SetFont(runFonts.Get(run.GetFontIndex(runFonts))->GetCs());
    format.SetSize(complex ? run.GetSizeCs() : run.GetSize());
    format.SetBold(complex ? run.IsBoldCs() : run.IsBold());
    format.SetItalic(complex ? run.IsItalicCs() : run.IsItalic());
    format.SetSpacing(static_cast<int16_t>(run.GetSpacing()));
    format.SetWidth(static_cast<uint16_t>(run.GetWidth()));
    format.SetVertAlign(static_cast<uint8_t>(run.GetVertAlign()));
    format.SetSmallCaps(run.GetSmallCaps() != 0);
    return format;
}

int BidiParagraphReader::GetLangCode(int charType) const {
    const qro_write::Document& document = resolver_.GetDocument();
    const qro_write::FormatManager& formats = document.GetFormatManager();
    auto& languages = formats.GetRunLanguages();
    const auto getLanguage = [this](const RunLanguage& language) {
        return rtl_ ? language.GetComplexScript() : language.GetLatin();
    };

    const int index = resolver_.GetRunResolver().GetRunLanguageIndex(languages);
    if (index >= 0) {
        const RunLanguage& language = *languages.Get(index);
        const int code = charType == CharacterType::TYPE_EAST_ASIAN ? language.GetEastAsian()
                                                                    : getLanguage(language);
        if (code != 0)
            return code;
    }
    const int defaultFormat = document.GetDefaultRunFormatIndex();
    if (defaultFormat < 0)
        return 0;
    const int defaultIndex = formats.GetRunFormats().Get(defaultFormat)->GetRunLanguageIndex();
    return defaultIndex >= 0 ? getLanguage(*languages.Get(defaultIndex)) : 0;
}

char16_t BidiParagraphReader::GetLocalDigit(char16_t digit, int langCode) {
    constexpr int PRIMARY_LANGUAGE = 0x3FF;
    constexpr int ARABIC = 0x01;
    constexpr int PERSIAN = 0x29;
    constexpr char16_t ARABIC_INDIC_ZERO = 0x0660;
    constexpr char16_t EXTENDED_ARABIC_INDIC_ZERO = 0x06F0;

    if (digit < u'0' || digit > u'9')
        return digit;
    switch (langCode & PRIMARY_LANGUAGE) {
        case ARABIC:
            return static_cast<char16_t>(ARABIC_INDIC_ZERO + (digit - u'0'));
        case PERSIAN:
            return static_cast<char16_t>(EXTENDED_ARABIC_INDIC_ZERO + (digit - u'0'));
        default:
            return digit;
    }
}

}  // namespace qro_write_ctrl
