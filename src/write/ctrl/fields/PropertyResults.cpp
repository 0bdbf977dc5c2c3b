/*
 * Turns the names of properties and categories into ids, and ids into result text. Both tables
 * work alike: an id is the index of a row, and the row names the field type that shows the same,
 * so that makeResultOf can hand the work to the maker for dates, characters or numbers. Property
 * rows with NONE go to appendOwnProperty instead, which reads the summary properties or the
 * application's name. Results are appended to the caller's string.
 */
#include "write/ctrl/fields/PropertyResults.h"

#include <algorithm>
#include <iterator>

#include "base/characters/CharacterType.h"
#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "write/ctrl/fields/DocumentTextResults.h"
#include "write/ctrl/fields/FieldContext.h"
#include "write/ctrl/fields/FieldError.h"
#include "write/ctrl/fields/FieldResults.h"
#include "write/ctrl/fields/FieldWords.h"
#include "write/model/Document.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_ctrl {

namespace {

struct NamedValue {
    std::u16string_view name;
    int fieldType;  // that shows the same; NONE for what only this name shows
};

// The order is fixed, since the index of a row is the id that the host uses: Author is 0, Bytes 1,
// Category 2. A row put in between would shift all ids behind it. Rows with NONE that
// appendOwnProperty doesn't handle, such as Lines or Security, have an id and a name but give no
// result.
constexpr NamedValue PROPERTIES[] = {
    {u"Author", FieldType::AUTHOR},
    {u"Bytes", FieldType::FILESIZE},
    {u"Category", FieldType::NONE},
    {u"Characters", FieldType::NUMCHARS},
    {u"CharactersWithSpaces", FieldType::NONE},
    {u"Comments", FieldType::COMMENTS},
    {u"Company", FieldType::NONE},
    {u"CreateTime", FieldType::CREATEDATE},
    {u"HyperlinkBase", FieldType::NONE},
    {u"Keywords", FieldType::KEYWORDS},
    {u"LastPrinted", FieldType::PRINTDATE},
    {u"LastSavedBy", FieldType::LASTSAVEDBY},
    {u"LastSavedTime", FieldType::SAVEDATE},
    {u"Lines", FieldType::NONE},
    {u"Manager", FieldType::NONE},
    {u"NameofApplication", FieldType::NONE},
    {u"ODMADocId", FieldType::NONE},
    {u"Pages", FieldType::NUMPAGES},
    {u"Paragraphs", FieldType::NONE},
    {u"RevisionNumber", FieldType::REVNUM},
    {u"Security", FieldType::NONE},
    {u"Subject", FieldType::SUBJECT},
    {u"Template", FieldType::TEMPLATE},
    {u"Title", FieldType::TITLE},
    {u"TotalEditingTime", FieldType::EDITTIME},
    {u"Words", FieldType::NUMWORDS},
};

// Ids here are independent of those above: Comments is 1 in this table and 5 in the other. No row
// may have NONE, because makeInfoFieldResult passes the type on without a check.
constexpr NamedValue CATEGORIES[] = {
    {u"Author", FieldType::AUTHOR},         {u"Comments", FieldType::COMMENTS},
    {u"CreateDate", FieldType::CREATEDATE}, {u"EditTime", FieldType::EDITTIME},
    {u"FileName", FieldType::FILENAME},     {u"FileSize", FieldType::FILESIZE},
    {u"Keywords", FieldType::KEYWORDS},     {u"LastSavedBy", FieldType::LASTSAVEDBY},
    {u"NumChars", FieldType::NUMCHARS},     {u"NumPages", FieldType::NUMPAGES},
    {u"NumWords", FieldType::NUMWORDS},     {u"PrintDate", FieldType::PRINTDATE},
    {u"RevNum", FieldType::REVNUM},         {u"SaveDate", FieldType::SAVEDATE},
    {u"Subject", FieldType::SUBJECT},       {u"Template", FieldType::TEMPLATE},
    {u"Title", FieldType::TITLE},
};

bool isSameName(std::u16string_view a, std::u16string_view b) {
    const auto toLower = qro_base::CharacterType::ToLowerCase;
    // With both ends given, names of different length are unequal, so "Page" doesn't match
    // "Pages".
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [&](char16_t x, char16_t y) { return toLower(x) == toLower(y); });
}

template <size_t COUNT>
int findName(const NamedValue (&values)[COUNT], std::u16string_view name) {
    const auto* found = std::find_if(std::begin(values), std::end(values), [&](const auto& value) {
        return isSameName(value.name, name);
    });
    return found != std::end(values) ? static_cast<int>(found - values) : -1;
}

template <size_t COUNT>
const NamedValue* getValue(const NamedValue (&values)[COUNT], int id) {
    // The range check also covers the -1 that findName gives, so the result of a conversion can be
    // passed on unchecked.
    return id >= 0 && id < static_cast<int>(COUNT) ? &values[id] : nullptr;
}

// What no field of another kind shows. False when nothing keeps it.
bool appendOwnProperty(std::u16string& result, const FieldContext& context,
                       std::u16string_view name) {
    const qro_write::DocumentSummaryProperties& properties =
        context.GetDocument().GetSummaryProperties();
    // An exact comparison is enough: the name comes from the table, not from the user's spelling.
    if (name == u"Category") {
        result += properties.GetCategory();
    } else if (name == u"Company") {
        result += properties.GetCompany();
    } else if (name == u"HyperlinkBase") {
        result += properties.GetHyperlineBase();
    } else if (name == u"Manager") {
        result += properties.GetManager();
    } else if (name == u"NameofApplication") {
        const std::string* application = qro_base::Environment::GetInstance()->GetApplicationName();
        // Fails before anything is appended.
        if (!application)
            return false;
        result += qro_base::ToUtf16(*application);
    } else {
        return false;
    }
    return true;
}

// What a field of this kind shows.
uint16_t makeResultOf(int fieldType, std::u16string& result, FieldContext& context,
                      const FieldSwitches& switches, const std::u16string* newValue) {
    // A new value reaches only character fields; for dates and numbers it has no effect.
    if (isDateTimeField(fieldType))
        return makeDateTimeFieldFlexibleFormattedResult(result, context, fieldType, switches,
                                                        nullptr);
    if (isCharacterField(fieldType))
        return makeCharacterFieldFlexibleFormattedResult(result, context, fieldType, switches,
                                                         newValue);
    // Takes whatever the two tests above leave over, so a type without a maker must be sorted out
    // before the call.
    return makeNumberFieldFlexibleFormattedResult(result, context, fieldType, switches);
}

}  // namespace

int convertToPropertyId(std::u16string_view name) {
    return findName(PROPERTIES, name);
}

std::u16string_view getPropertyName(int property) {
    const NamedValue* value = getValue(PROPERTIES, property);
    return value ? value->name : std::u16string_view();
}

int convertToCategoryId(std::u16string_view name) {
    return findName(CATEGORIES, name);
}

std::u16string_view getCategoryName(int category) {
    const NamedValue* value = getValue(CATEGORIES, category);
    return value ? value->name : std::u16string_view();
}

int convertInfoCategoryToFieldType(int category) {
    const NamedValue* value = getValue(CATEGORIES, category);
    // An unknown id answers AUTHOR here, whereas makeInfoFieldResult reports UNKNOWN_PROPERTY for
    // it.
    return value ? value->fieldType : FieldType::AUTHOR;
}

bool makeDocPropertyFieldRawResult(std::u16string& result, FieldContext& context, int property) {
    const NamedValue* value = getValue(PROPERTIES, property);
    if (!value)
        return false;
    if (value->fieldType == FieldType::NONE)
        return appendOwnProperty(result, context, value->name);
    // No switches and no new value: the property is only read, in its default form, and every
    // error becomes false.
    return makeResultOf(value->fieldType, result, context, {}, nullptr) == FieldError::NONE;
}

uint16_t makeInfoFieldResult(std::u16string& result, FieldContext& context, int category,
                             const FieldSwitches& switches, const std::u16string* newValue) {
    const NamedValue* value = getValue(CATEGORIES, category);
    // An unknown category appends nothing. The braces give both branches the same type.
    return value ? makeResultOf(value->fieldType, result, context, switches, newValue)
                 : uint16_t{FieldError::UNKNOWN_PROPERTY};
}

}  // namespace qro_write_ctrl
