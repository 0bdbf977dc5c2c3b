#include "write/ctrl/readers/BidiParagraphReader.h"

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "base/environment/Environment.h"
#include "common/RunLanguage.h"
#include "fonts/FontUSBType.h"
#include "text/TextUtils.h"
#include "text/nodes/ParagraphNode.h"
#include "text/shaping/IBidiParagraphBuilder.h"
#include "text/shaping/IBidiParagraphBuilderFactory.h"
#include "write/model/nodes/DirectedText.h"
#include "write/model/resolvers/ShownFont.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;
using qro_base::ICharacterAttributes;
using qro_common::RunLanguage;
using qro_text::BidiRunFormat;
using qro_text_ctrl::CharInfo;

namespace {

// What is shaped at once. Every line shapes the rest of its stretch anew.
constexpr int MAX_STRETCH = 1000;

struct Block {
    char16_t first;
    char16_t last;
};

// Scripts whose letters change with their neighbours, though their characters have another type.
constexpr Block OTHER_COMPLEX_BLOCKS[] = {
    {0x0750, 0x077F},  // more Arabic
    {0x07C0, 0x08FF},  // N'Ko to more Arabic
    {0x0F00, 0x109F},  // Tibetan, Burmese
    {0x1100, 0x11FF},  // Korean letters that make up syllables
    {0x1700, 0x177F},  // of the Philippines
    {0x1800, 0x18AF},  // Mongolian
    {0x1900, 0x1CFF},  // Limbu to Vedic
    {0xA800, 0xAADF},  // Syloti Nagri to Tai Viet, with old Korean
    {0xD7B0, 0xD7FF},  // more old Korean
};

bool IsComplex(char16_t code) {
    const int type = CharacterType::charTypes[code] & CharacterType::TYPE_MASK;
    if (type == CharacterType::TYPE_COMPLEX)
        return true;
    constexpr char16_t FIRST_IDEOGRAPH = 0x2E80;
    if (code < OTHER_COMPLEX_BLOCKS[0].first ||
        (type == CharacterType::TYPE_EAST_ASIAN && code >= FIRST_IDEOGRAPH))
        return false;
    return std::ranges::any_of(OTHER_COMPLEX_BLOCKS, [code](const Block& block) {
        return code >= block.first && code <= block.last;
    });
}

// These decide how the letters beside them join.
bool IsJoiner(char16_t code) {
    constexpr char16_t ZERO_WIDTH_NON_JOINER = 0x200C;
    constexpr char16_t ZERO_WIDTH_JOINER = 0x200D;
    return code == ZERO_WIDTH_NON_JOINER || code == ZERO_WIDTH_JOINER;
}

// Numbers run from left to right, also between letters that run from right to left.
bool IsInArabicNumber(char16_t code) {
    constexpr char16_t ARABIC_INDIC_ZERO = 0x0660;
    constexpr char16_t THOUSANDS_SEPARATOR = 0x066C;
    constexpr char16_t PERCENT = 0x066A;
    constexpr char16_t EXTENDED_ARABIC_INDIC_ZERO = 0x06F0;
    return (code >= ARABIC_INDIC_ZERO && code <= THOUSANDS_SEPARATOR && code != PERCENT) ||
           (code >= EXTENDED_ARABIC_INDIC_ZERO && code < EXTENDED_ARABIC_INDIC_ZERO + 10);
}

bool IsArabicDigit(char16_t code) {
    constexpr char16_t DECIMAL_SEPARATOR = 0x066B;
    constexpr char16_t THOUSANDS_SEPARATOR = 0x066C;
    return IsInArabicNumber(code) && code != DECIMAL_SEPARATOR && code != THOUSANDS_SEPARATOR;
}

constexpr int HEBREW = 0x040D;  // a Windows language code

bool IsHebrew(char16_t code) {
    return (code >= 0x0590 && code <= 0x05FF) || (code >= 0xFB1D && code <= 0xFB4F);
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
    // Line building comes here twice before it reads.
    const bool isKnown = pos == stretchPos_ && count == stretchCount_;
    if (!isKnown && reader_.GetState() != STATE_TABLE) {
        ShapeStretch(pos, count);
        stretchPos_ = pos;
        stretchCount_ = count;
    }
    return true;
}

void BidiParagraphReader::Clear() {
    reader_.Clear();
    neighbours_ = {};
    ClearStretch();
}

void BidiParagraphReader::ClearStretch() {
    stretchPos_ = -1;
    shaped_ = false;
    paragraphInfo_.Clear();
    bidiInfo_.Clear();
    charactersLeft_ = 0;
    pendingGlyphs_ = 0;
    rtl_ = false;
    langCode_ = 0;
}

void BidiParagraphReader::ShapeStretch(int pos, int count) {
    ClearStretch();
    if (reader_.GetState() != STATE_PARAGRAPH || !IsComplex(reader_.PeekCharacter()))
        return;
    shaped_ = true;
    // All lines of a paragraph without spaces find the same ends: their texts are parts of one.
    constexpr int STEP = MAX_STRETCH / 2;
    const int limit = MAX_STRETCH - pos % STEP;
    const bool rightToLeft = CollectStretch(count > 0 ? std::min(count, limit) : limit);
    if (!builder_ && qro_text_ctrl::IBidiParagraphBuilderFactory::singleInstance)
        builder_.reset(qro_text_ctrl::IBidiParagraphBuilderFactory::singleInstance->Create());
    if (builder_)
        builder_->Build(bidiInfo_, paragraphInfo_, rightToLeft);
    if (charactersLeft_ == limit)
        TrimStretch();
    reader_.Init(pos);
}

void BidiParagraphReader::TrimStretch() {
    const auto& glyphs = bidiInfo_.GetReshapeInfos();
    const auto last = std::find_if(glyphs.rbegin(), glyphs.rend(), [](const auto& glyph) {
        return glyph.isBoundary && !glyph.hasNoGlyph;
    });
    if (last != glyphs.rend() && last->pos > 0)
        charactersLeft_ = static_cast<int>(last->pos);
}

bool BidiParagraphReader::CollectStretch(int limit) {
    using qro_common::FontUSBType;

    const qro_write_filter::RunFormatResolver& run = resolver_.GetRunResolver();
    const bool rightToLeft = run.IsRtl();
    const unsigned char subset = FontUSBType::GetUSBType(reader_.PeekCharacter());
    isNumber_ = IsInArabicNumber(reader_.PeekCharacter());
    bool runsBackward = rightToLeft;
    BidiRunFormat format;
    char16_t last = 0;
    CharInfo info;
    int nodeType = 0;
    bool formatChanged = false;
    while (charactersLeft_ < limit && reader_.Read(info, nodeType, formatChanged)) {
        const auto code = static_cast<char16_t>(info.code);
        const bool first = charactersLeft_ == 0;
        // Phones type prices and times with the point, comma and colon of Latin text.
        const bool isInsideNumber =
            isNumber_ && IsArabicDigit(last) && IsArabicDigit(reader_.PeekNext()) &&
            qro_text_ctrl::TextUtils::IsNumberSeparator(code, qro_common::LangCode::LANGUAGE_NONE);
        last = code;
        if (!isInsideNumber &&
            (!(IsComplex(code) || IsJoiner(code)) || IsInArabicNumber(code) != isNumber_))
            break;
        const bool isOfSubset = isInsideNumber || FontUSBType::GetUSBType(code) == subset;
        if (formatChanged && !first && (!isOfSubset || run.IsRtl() != rightToLeft))
            break;

        if (first && !rightToLeft)
            runsBackward = GetLevelAmongNeighbours() % 2 != 0;
        const BidiRunFormat previous = format;
        if (formatChanged || first)
            format = GetRunFormatAttributes();
        if (first || !(format == previous))
            paragraphInfo_.AddChar(code, format.GetFont(), format.GetBold(), format.GetItalic());
        else
            paragraphInfo_.AddChar(code);
        ++charactersLeft_;
    }
    return runsBackward && !isNumber_;
}

bool BidiParagraphReader::Read(CharInfo& info, int& nodeType, bool& formatChanged) {
    stretchPos_ = -1;
    return shaped_ ? ReadGlyph(info, nodeType, formatChanged)
                   : ReadUnicode(info, nodeType, formatChanged);
}

bool BidiParagraphReader::ReadUnicode(CharInfo& info, int& nodeType, bool& formatChanged) {
    if (!reader_.Read(info, nodeType, formatChanged))
        return false;
    if (IsComplex(static_cast<char16_t>(info.code))) {
        info.flags |= CharInfo::NOT_SHAPED;
        return true;
    }
    if (formatChanged)
        UpdateRun(info.charType);

    if (rtl_) {
        info.flags |= CharInfo::RIGHT_TO_LEFT;
        if (!Mirror(info) && !numberLabel)
            info.code = GetLocalDigit(static_cast<char16_t>(info.code), langCode_);
    } else if (!numberLabel) {
        FollowNeighbours(info);
    } else if (rtlParagraph) {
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
            info.flags |= character_.flags & CharInfo::RIGHT_TO_LEFT;
            return true;
        }
        pendingGlyphs_ = 0;
    }

    if (!reader_.Read(info, nodeType, formatChanged))
        return false;
    if (charactersLeft_ == 0) {
        info.flags |= CharInfo::NOT_SHAPED;
        return true;
    }
    --charactersLeft_;
    if (formatChanged)
        UpdateRun(info.charType);
    const auto* record = bidiInfo_.GetNextReshapeInfo();
    if (!record)
        return true;
    FillGlyph(info, *record);
    if (!rtl_ && isNumber_)
        FollowNeighbours(info);
    pendingGlyphs_ = record->extraGlyphCount;
    if (pendingGlyphs_ > 0) {
        character_ = info;
        characterNodeType_ = nodeType;
    }
    return true;
}

void BidiParagraphReader::FillGlyph(
    CharInfo& info, const qro_text_ctrl::BidiParagraphInfo::ReshapeInfo& record) const {
    info.charType = CharacterType::TYPE_COMPLEX;
    info.face = bidiInfo_.scriptType;
    info.glyph = record.glyph;
    info.glyphMetrics = {record.xOffset, record.yOffset, record.xAdvance, record.yAdvance};
    info.langCode = langCode_;
    info.flags = CharInfo::SHAPED;
    const auto set = [&info](CharInfo::FLAG flag, bool on) { info.flags |= on ? flag : 0; };
    set(CharInfo::MIRRORED, bidiInfo_.rightToLeft);
    set(CharInfo::RIGHT_TO_LEFT, rtl_);
    set(CharInfo::BREAK_BEFORE, record.mayBreakBefore);
    set(CharInfo::CLUSTER_START, record.isBoundary);
    set(CharInfo::WITHOUT_GLYPH, record.hasNoGlyph);
    info.SetGlyphCounts(record.glyphNumber, record.extraGlyphCount, record.extraCharacterCount);
}

// Other programs don't always mark the direction of blanks, numbers and punctuation.
int BidiParagraphReader::GetLevelAmongNeighbours() {
    if (!characterAttributes_ || reader_.IsLastLetter())
        return 0;
    if (neighbours_.paragraph != reader_.GetParagraphNode())
        neighbours_ = {.paragraph = reader_.GetParagraphNode(),
                       .rightToLeft = resolver_.GetParagraphResolver().IsBidi()};
    if (!neighbours_.rightToLeft && !reader_.IsBesideRightToLeftLetter())
        return 0;
    // Cut at fixed places, so that all readers find the same.
    constexpr int LENGTH = 200;
    const int offset = reader_.GetLastOffset();
    const int start = offset / LENGTH * LENGTH;
    if (neighbours_.start != start) {
        const qro_write::TextSurroundings place = qro_write::findSurroundings(
            *reader_.GetParagraphNode(), start, neighbours_.rightToLeft);
        neighbours_.start = start;
        neighbours_.firstLevel = start - static_cast<int>(place.before.size());
        neighbours_.levels =
            characterAttributes_->GetLevels(place.before + place.behind, place.rightToLeft);
    }
    const auto index = static_cast<size_t>(offset - neighbours_.firstLevel);
    return index < neighbours_.levels.size() ? neighbours_.levels[index] : 0;
}

void BidiParagraphReader::FollowNeighbours(CharInfo& info) {
    const int level = GetLevelAmongNeighbours();
    const bool runsBackward = level % 2 != 0;
    // A number in such text goes with it, but keeps its own order.
    if (runsBackward || (level > 0 && !neighbours_.rightToLeft))
        info.flags |= CharInfo::RIGHT_TO_LEFT;
    if (runsBackward)
        Mirror(info);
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
    if (languages_.formatCount != reader_.GetFormatCount()) {
        languages_.formatCount = reader_.GetFormatCount();
        languages_.rightToLeft = resolver_.GetRunResolver().IsRtl();
        languages_.eastAsian = GetLangCode(CharacterType::TYPE_EAST_ASIAN);
        languages_.other = GetLangCode(CharacterType::TYPE_BASIC);
    }
    rtl_ = languages_.rightToLeft;
    langCode_ =
        charType == CharacterType::TYPE_EAST_ASIAN ? languages_.eastAsian : languages_.other;
    // Hebrew text often has no language, or that of the document's defaults, which is Arabic.
    // Numbers look different then, and fall apart. So do those in lines without any letter,
    // unless their language has digits of its own.
    if (!rtl_)
        return;
    const char16_t letter = reader_.FindLetter();
    if (IsHebrew(letter) || (letter == 0 && GetLocalDigit(u'0', langCode_) == u'0'))
        langCode_ = HEBREW;
}

const BidiRunFormat& BidiParagraphReader::GetRunFormatAttributes() {
    if (formatCount_ != reader_.GetFormatCount()) {
        formatCount_ = reader_.GetFormatCount();
        runFormat_ = ResolveRunFormat();
    }
    return runFormat_;
}

BidiRunFormat BidiParagraphReader::ResolveRunFormat() const {
    const qro_write_filter::RunFormatResolver& run = resolver_.GetRunResolver();
    auto& runFonts = resolver_.GetDocument().GetFormatManager().GetRunFonts();
    const qro_write_filter::ShownFont font(run);
    BidiRunFormat format;
    format.SetFont(runFonts.Get(run.GetFontIndex(runFonts))->GetCs());
    format.SetSize(font.size);
    format.SetBold(font.bold);
    format.SetItalic(font.italic);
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
        return languages_.rightToLeft ? language.GetComplexScript() : language.GetLatin();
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
