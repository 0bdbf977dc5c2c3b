/*
 * Makes the text that number fields show and applies the format switches of an instruction to a
 * result. makeNumberFieldRawResult works out the number from the FieldContext; it may set the page
 * there, so it has to run before the section's page number format is asked for.
 * makeNumberFieldFlexibleFormattedResult then sends the digits through a list of switches, while
 * makeNumberFieldGeneralFormattedResult applies one format and one picture. Both add to the end of
 * the result instead of replacing it.
 */
#include "write/ctrl/fields/FieldResults.h"

#include <algorithm>
#include <iterator>

#include "base/Saturate.h"
#include "base/characters/CharacterType.h"
#include "base/characters/NumberText.h"
#include "base/environment/Environment.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/ctrl/numbering/NumberingFormatUtils.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_ctrl {

using qro_base::CharacterType;

namespace {

// The code of a format is its place here counted from 1, so ROMAN is 44. The numbers in
// convertGeneralFormattingSwitch2NumberFormat and convertToFieldFormatText rest on this order; a
// name put in between would shift them.
constexpr std::u16string_view FORMAT_NAMES[] = {
    u"AIUEO",        u"ALPHABETIC",  u"alphabetic",    u"Arabic",       u"ARABICABJAD",
    u"ARABICALPHA",  u"ArabicDash",  u"BAHTTEXT",      u"Caps",         u"CardText",
    u"CHARFORMAT",   u"CHINESENUM1", u"CHINESENUM2",   u"CHINESENUM3",  u"CHOSUNG",
    u"CIRCLENUM",    u"DBCHAR",      u"DBNUM1",        u"DBNUM2",       u"DBNUM3",
    u"DBNUM4",       u"DollarText",  u"FirstCap",      u"GANADA",       u"GB1",
    u"GB2",          u"GB3",         u"GB4",           u"HEBREW1",      u"HEBREW2",
    u"Hex",          u"HINDIARABIC", u"HINDICARDTEXT", u"HINDILETTER1", u"HINDILETTER2",
    u"IROHA",        u"KANJINUM1",   u"KANJINUM2",     u"KANJINUM3",    u"Lower",
    u"MERGEFORMAT",  u"Ordinal",     u"OrdText",       u"ROMAN",        u"roman",
    u"SBCHAR",       u"THAIARABIC",  u"THAICARDTEXT",  u"THAILETTER",   u"Upper",
    u"VIETCARDTEXT", u"ZODIAC1",     u"ZODIAC2",       u"ZODIAC3"};

// Full-width forms stand in the order of ASCII.
constexpr char16_t FULL_WIDTH_OFFSET = 0xFEE0;
constexpr char16_t IDEOGRAPHIC_SPACE = 0x3000;

// An A, 0x41, becomes 0xFF21. The space is handled apart, as its wide form doesn't lie at the same
// offset.
char16_t toFullWidth(char16_t c) {
    if (c == u' ')
        return IDEOGRAPHIC_SPACE;
    return c >= 0x21 && c <= 0x7E ? static_cast<char16_t>(c + FULL_WIDTH_OFFSET) : c;
}

char16_t toHalfWidth(char16_t c) {
    if (c == IDEOGRAPHIC_SPACE)
        return u' ';
    return c >= 0xFF01 && c <= 0xFF5E ? static_cast<char16_t>(c - FULL_WIDTH_OFFSET) : c;
}

void appendNumber(std::u16string& text, int value) {
    // Room for the longest int, -2147483648, with its 11 characters and a terminating zero.
    char16_t digits[12];
    text += qro_base::IntegerToArray16(value, digits);
}

bool isPicture(const FieldSwitch& item) {
    return item.character == u'#' || item.character == u'@';
}

bool isNumberFormat(const FieldSwitch& item) {
    if (item.character != u'*' || !item.argument)
        return false;
    const int format = convertToFormattingSwitch(*item.argument);
    return format != FORMAT_MERGEFORMAT && format != FORMAT_CHARFORMAT &&
           !isCapitalizationFormat(format);
}

// 0 for a text that isn't a number as a whole, such as a date: no number format changes it.
double readNumber(const std::u16string& text) {
    const size_t start = text.starts_with(u'-') ? 1 : 0;
    // A minus counts only in front and a point only once: "-12.5" is a number, "3-4" and "1.2.3"
    // are not.
    const bool isNumber = text.find_first_not_of(u"0123456789.", start) == std::u16string::npos &&
                          text.find(u'.') == text.rfind(u'.');
    return isNumber ? qro_base::atof_utf16(text.c_str()) : 0;
}

void applyNumberFormat(std::u16string& text, int format) {
    const double value = readNumber(text);
    // Zero stands for both the number 0 and text that is no number, so either is left as it was.
    if (value == 0)
        return;
    text.clear();
    NumberingFormatUtils::MakeNumberFormatString(text, format, qro_base::SaturateToInt(value));
}

void applyNumericFormat(std::u16string& text, const std::u16string& picture) {
    const double value = qro_base::atof_utf16(text.c_str());
    qro_base::INumberFormatter* formatter =
        qro_base::Environment::GetInstance()->GetNumberFormatter();
    if (!formatter)
        return;
    text.clear();
    formatter->Format(text, value, picture);
}

// The page at the top of the view.
int findVisiblePage(const FieldContext& context) {
    const WriteDocumentView& view = *context.GetSession().GetDocumentView();
    // With no pages the upper bound would be -1, below the lower one, which std::clamp doesn't
    // allow; the inner max makes the answer 0.
    return std::clamp(view.GetFirstVisiblePageIndex(), 0, std::max(view.GetPageCount() - 1, 0));
}

}  // namespace

int convertToFormattingSwitch(std::u16string_view name) {
    // The name may be shortened, and the first entry that begins with it wins: "Ord" gives
    // Ordinal, 42, and not OrdText, 43. Case counts, which keeps ROMAN and roman apart.
    const auto* found =
        std::find_if(std::begin(FORMAT_NAMES), std::end(FORMAT_NAMES),
                     [&](std::u16string_view entry) { return entry.starts_with(name); });
    return found != std::end(FORMAT_NAMES) ? static_cast<int>(found - FORMAT_NAMES) + 1
                                           : FORMAT_NONE;
}

// Goes from the codes of FORMAT_NAMES to the numbers that MakeNumberFormatString takes: ROMAN is
// 44 there and 1 here. Formats without a case, and unknown ones, get DECIMAL_DIGITS.
int convertGeneralFormattingSwitch2NumberFormat(int formattingSwitch) {
    constexpr int DECIMAL_DIGITS = 60;
    switch (formattingSwitch) {
        case 2:  // ALPHABETIC
            return 3;
        case 3:  // alphabetic
            return 4;
        case 4:  // Arabic
            return 0;
        case 7:  // ArabicDash
            return 57;
        case 10:  // CardText
            return 6;
        case 15:  // CHOSUNG
            return 25;
        case 16:  // CIRCLENUM
            return 18;
        case 24:  // GANADA
            return 24;
        case 42:  // Ordinal
            return 5;
        case 43:  // OrdText
            return 7;
        case 44:  // ROMAN
            return 1;
        case 45:  // roman
            return 2;
        default:
            return DECIMAL_DIGITS;
    }
}

FieldSwitches extractFormatSwitch(const FieldSwitches& switches) {
    FieldSwitches extracted;
    // The order is kept. Once other switches are gone, a picture that came after them can stand
    // first, where makeFlexibleFormattedResult wants it: \h \# 0 \* Upper becomes \# 0 \* Upper.
    std::copy_if(switches.begin(), switches.end(), std::back_inserter(extracted),
                 [](const FieldSwitch& item) { return isPicture(item) || item.character == u'*'; });
    return extracted;
}

bool isCapitalizationFormat(int formattingSwitch) {
    switch (formattingSwitch) {
        case FORMAT_CAPS:
        case FORMAT_FULL_WIDTH:
        case FORMAT_FIRST_CAP:
        case FORMAT_LOWER:
        case FORMAT_HALF_WIDTH:
        case FORMAT_UPPER:
            return true;
        default:
            return false;
    }
}

std::u16string convertToFieldFormatText(int formattingSwitch) {
    constexpr int OFFERED[] = {2,  3,  4,  9,  10, 15, 16, 17, 18, 19, 20, 21,
                               22, 23, 24, 31, 40, 42, 43, 44, 45, 46, 50};
    // Also guards the index below: the listed codes lie between 2 and 50, so taking 1 off stays
    // inside the table. Code 44 gives "\* ROMAN " with its closing space.
    if (std::find(std::begin(OFFERED), std::end(OFFERED), formattingSwitch) == std::end(OFFERED))
        return {};
    return u"\\* " + std::u16string(FORMAT_NAMES[formattingSwitch - 1]) + u' ';
}

void applyCapitalizationFormat(const std::u16string& source, std::u16string& target,
                               int formattingSwitch) {
    if (!isCapitalizationFormat(formattingSwitch))
        return;
    // Source and target must be two strings, or this would empty the text before it is read.
    target.clear();
    bool startsWord = true;
    for (const char16_t c : source) {
        switch (formattingSwitch) {
            case FORMAT_UPPER:
                target += CharacterType::ToUpperCase(c);
                break;
            case FORMAT_LOWER:
                target += CharacterType::ToLowerCase(c);
                break;
            case FORMAT_FULL_WIDTH:
                target += toFullWidth(c);
                break;
            case FORMAT_HALF_WIDTH:
                target += toHalfWidth(c);
                break;
            default:
                target += startsWord ? CharacterType::ToUpperCase(c) : c;
                // Caps starts a word after each space, FirstCap only at the front, where leading
                // spaces don't use up the capital: "ab cd" gives "Ab Cd" with Caps and "Ab cd"
                // with FirstCap. Other letters keep their case.
                startsWord = c == u' ' && (startsWord || formattingSwitch == FORMAT_CAPS);
                break;
        }
    }
}

int makeNumberFieldRawResult(FieldContext& context, int fieldType) {
    switch (fieldType) {
        case FieldType::PAGE:
            // The page stays set in the context, so section properties asked for afterwards are
            // those of the same page.
            if (context.GetPageNumber() < 0)
                context.SetPageNumber(findVisiblePage(context));
            return context.GetPageNumberInSection() + 1;
        case FieldType::NUMPAGES:
            return context.GetNumberOfPages();
        case FieldType::FILESIZE:
            return context.GetFileSize();
        case FieldType::REVNUM:
            return context.GetDocument().GetSummaryProperties().GetRevision();
        case FieldType::SECTION:
            // Without a page the section of the selection counts, and the context isn't changed.
            return (context.GetPageNumber() < 0
                        ? context.GetSectionNumber(context.GetSelectionStart())
                        : context.GetSectionNumber()) +
                   1;
        case FieldType::SECTIONPAGES:
            if (context.GetPageNumber() < 0)
                context.SetPageNumber(findVisiblePage(context));
            return context.GetNumberOfPagesInSection();
        case FieldType::EDITTIME:
        case FieldType::NUMCHARS:
        case FieldType::NUMWORDS:
            return -1;  // nothing counts them
        default:
            return 0;
    }
}

uint16_t makeNumberFieldFlexibleFormattedResult(std::u16string& result, FieldContext& context,
                                                int fieldType, const FieldSwitches& switches) {
    const int value = makeNumberFieldRawResult(context, fieldType);
    // Covers kinds that nothing counts and the size of a document without a file. The result is
    // left untouched and only the code tells of the error.
    if (value < 0)
        return FieldError::ERROR;
    std::u16string text;
    appendNumber(text, value);
    const int defaultFormat =
        fieldType == FieldType::PAGE ? context.GetSectionProperties().GetPageNumberFormat() : 0;
    return makeFlexibleFormattedResult(std::move(text), result, switches, defaultFormat);
}

void makeNumberFieldGeneralFormattedResult(std::u16string& result, FieldContext& context,
                                           int fieldType, int formattingSwitch,
                                           const std::u16string* picture) {
    std::u16string text;
    appendNumber(text, makeNumberFieldRawResult(context, fieldType));
    // The picture comes first. If it puts in a character such as a comma, the text is no longer a
    // plain number and the number format below leaves it alone.
    if (picture)
        applyNumericFormat(text, *picture);
    if (formattingSwitch != FORMAT_NONE)
        applyNumberFormat(text, convertGeneralFormattingSwitch2NumberFormat(formattingSwitch));
    else if (fieldType == FieldType::PAGE && context.GetSectionProperties().GetPageNumberFormat())
        applyNumberFormat(text, context.GetSectionProperties().GetPageNumberFormat());
    result += text;
}

uint16_t makeFlexibleFormattedResult(std::u16string text, std::u16string& result,
                                     const FieldSwitches& switches, int defaultNumberFormat) {
    const bool hasPicture = !switches.empty() && isPicture(switches.front());
    // A # picture is applied only to a number other than 0. An @ picture in front is accepted but
    // changes nothing here.
    if (hasPicture && switches.front().character == u'#' && switches.front().argument &&
        readNumber(text) != 0)
        applyNumericFormat(text, *switches.front().argument);
    // Capitals are for the letters of a number, too.
    if (defaultNumberFormat != 0 && std::ranges::none_of(switches, isNumberFormat))
        applyNumberFormat(text, defaultNumberFormat);

    for (size_t index = hasPicture ? 1 : 0; index < switches.size(); ++index) {
        const FieldSwitch& item = switches[index];
        if (isPicture(item)) {
            // \# 0 \# 0 is one picture too many, while \* Upper \# 0 has its picture in the wrong
            // place. Either way the error text goes into the result instead of the value.
            const uint16_t error =
                hasPicture ? FieldError::TOO_MANY_PICTURES : FieldError::PICTURE_NOT_FIRST;
            result += makeFieldErrorText(error);
            return error;
        }
        if (item.character != u'*' || !item.argument)
            continue;
        const int format = convertToFormattingSwitch(*item.argument);
        if (format == FORMAT_MERGEFORMAT || format == FORMAT_CHARFORMAT)
            continue;
        if (isCapitalizationFormat(format)) {
            std::u16string converted;
            applyCapitalizationFormat(text, converted, format);
            text = std::move(converted);
        } else {
            // Switches work in turn on what the last one left. After \* ROMAN the text holds
            // letters, so a further number format does nothing, while \* Lower still changes it.
            applyNumberFormat(text, convertGeneralFormattingSwitch2NumberFormat(format));
        }
    }
    result += text;
    return FieldError::NONE;
}

}  // namespace qro_write_ctrl
