#include "write/ctrl/fields/DocumentTextResults.h"

#include <utility>

#include "base/characters/Utf8.h"
#include "common/DateUtil.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Document.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_ctrl {

using qro_write::DocumentSummaryProperties;

namespace {

void storeValue(qro_write::Document& document, int fieldType, const std::u16string& value) {
    DocumentSummaryProperties& properties = document.GetSummaryProperties();
    switch (fieldType) {
        case FieldType::AUTHOR:
            properties.SetAuthor(value);
            return;
        case FieldType::KEYWORDS:
            properties.SetKeywords(value);
            return;
        case FieldType::SUBJECT:
            properties.SetSubject(value);
            return;
        case FieldType::TITLE:
            properties.SetTitle(value);
            document.SetTitle(qro_base::ToUtf8(value));
            return;
        default:
            return;
    }
}

// What the date formatter takes for the present moment, and documents for a time that never was.
constexpr int64_t NOW = 0;

int64_t getTime(const FieldContext& context, int fieldType) {
    const DocumentSummaryProperties& properties = context.GetDocument().GetSummaryProperties();
    switch (fieldType) {
        case FieldType::CREATEDATE:
            return properties.GetCreated();
        case FieldType::PRINTDATE:
            return properties.GetLastPrinted();
        case FieldType::SAVEDATE:
            return properties.GetLastSaved();
        default:
            return NOW;
    }
}

// Null for fields of another kind.
const char16_t* getUsualPicture(int fieldType) {
    switch (fieldType) {
        case FieldType::DATE:
            return u"M/d/yyyy";
        case FieldType::TIME:
            return u"h:mm am/pm";
        case FieldType::CREATEDATE:
        case FieldType::PRINTDATE:
        case FieldType::SAVEDATE:
            return u"M/d/yyyy h:mm:ss am/pm";
        default:
            return nullptr;
    }
}

}  // namespace

bool isCharacterField(int fieldType) {
    switch (fieldType) {
        case FieldType::AUTHOR:
        case FieldType::COMMENTS:
        case FieldType::FILENAME:
        case FieldType::KEYWORDS:
        case FieldType::LASTSAVEDBY:
        case FieldType::SUBJECT:
        case FieldType::TEMPLATE:
        case FieldType::TITLE:
            return true;
        default:
            return false;
    }
}

bool isDateTimeField(int fieldType) {
    return getUsualPicture(fieldType) != nullptr;
}

bool makeCharacterFieldRawResult(std::u16string& result, const FieldContext& context, int fieldType,
                                 const std::u16string* newValue) {
    const DocumentSummaryProperties& properties = context.GetDocument().GetSummaryProperties();
    if (newValue)
        storeValue(context.GetDocument(), fieldType, *newValue);
    switch (fieldType) {
        case FieldType::AUTHOR:
            result += properties.GetAuthor();
            return true;
        case FieldType::KEYWORDS:
            result += properties.GetKeywords();
            return true;
        case FieldType::LASTSAVEDBY:
            result += properties.GetLastAuthor();
            return true;
        case FieldType::SUBJECT:
            result += properties.GetSubject();
            return true;
        case FieldType::TITLE:
            result += properties.GetTitle();
            return true;
        case FieldType::FILENAME:
            result += context.GetFileName();
            return true;
        case FieldType::COMMENTS:
            result += properties.GetDescription();
            return true;
        case FieldType::TEMPLATE:
            return true;  // nothing keeps its name
        default:
            return false;
    }
}

bool makeCharacterFieldGeneralFormattedResult(std::u16string& result, const FieldContext& context,
                                              int fieldType, int capitals,
                                              const std::u16string* newValue) {
    std::u16string text;
    if (!makeCharacterFieldRawResult(text, context, fieldType, newValue))
        return false;
    std::u16string converted = text;
    applyCapitalizationFormat(text, converted, capitals);
    result += converted;
    return true;
}

bool makeDateTimeFieldGeneralFormattedResult(std::u16string& result, const FieldContext& context,
                                             int fieldType, const std::u16string* picture) {
    const char16_t* usualPicture = getUsualPicture(fieldType);
    if (!usualPicture)
        return false;
    qro_common::applyDateFormat(result, getTime(context, fieldType),
                                picture ? *picture : usualPicture, context.GetLang(), true);
    return true;
}

uint16_t makeCharacterFieldFlexibleFormattedResult(std::u16string& result,
                                                   const FieldContext& context, int fieldType,
                                                   const FieldSwitches& switches,
                                                   const std::u16string* newValue) {
    std::u16string text;
    if (fieldType == FieldType::TEMPLATE ||
        !makeCharacterFieldRawResult(text, context, fieldType, newValue))
        return FieldError::ERROR;
    return makeFlexibleFormattedResult(std::move(text), result, switches, 0);
}

uint16_t makeDateTimeFieldFlexibleFormattedResult(std::u16string& result,
                                                  const FieldContext& context, int fieldType,
                                                  const FieldSwitches& switches,
                                                  const std::u16string* picture) {
    const bool isNow = fieldType == FieldType::DATE || fieldType == FieldType::TIME;
    std::u16string text;
    if ((!isNow && getTime(context, fieldType) == NOW) ||
        !makeDateTimeFieldGeneralFormattedResult(text, context, fieldType, picture))
        return FieldError::ERROR;
    return makeFlexibleFormattedResult(std::move(text), result, switches, 0);
}

}  // namespace qro_write_ctrl
