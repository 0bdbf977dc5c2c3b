#include "write/ctrl/fields/DocumentTextResults.h"

#include "common/DateUtil.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/FieldType.h"
#include "write/model/Document.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_ctrl {

using qro_write::DocumentSummaryProperties;

namespace {

void storeValue(DocumentSummaryProperties& properties, int fieldType, const std::u16string& value) {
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
            return;
        default:
            return;
    }
}

}  // namespace

bool makeCharacterFieldRawResult(std::u16string& result, const FieldContext& context, int fieldType,
                                 const std::u16string* newValue) {
    DocumentSummaryProperties& properties = context.GetDocument().GetSummaryProperties();
    if (newValue)
        storeValue(properties, fieldType, *newValue);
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
        case FieldType::TEMPLATE:
            return true;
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
    const DocumentSummaryProperties& properties = context.GetDocument().GetSummaryProperties();
    constexpr int64_t NOW = 0;
    const auto append = [&](int64_t time, const char16_t* usualPicture) {
        qro_common::applyDateFormat(result, time, picture ? *picture : usualPicture, {}, true);
        return true;
    };
    switch (fieldType) {
        case FieldType::DATE:
            return append(NOW, u"M/d/yyyy");
        case FieldType::TIME:
            return append(NOW, u"h:mm am/pm");
        case FieldType::CREATEDATE:
            return append(properties.GetCreated(), u"M/d/yyyy h:mm:ss am/pm");
        case FieldType::PRINTDATE:
            return append(properties.GetLastPrinted(), u"M/d/yyyy h:mm:ss am/pm");
        case FieldType::SAVEDATE:
            return append(properties.GetLastSaved(), u"M/d/yyyy h:mm:ss am/pm");
        default:
            return false;
    }
}

}  // namespace qro_write_ctrl
