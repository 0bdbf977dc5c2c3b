#pragma once

#include <string>
#include <string_view>

namespace qro_write {

// What kinds of fields there are, as the model stores them.
struct FieldType {
    enum Enum : int {
        NONE = 0,
        UNFINISHED_FORMULA = 1,
        ADD_IN = 2,
        AUTHOR = 6,
        COMMENTS = 15,
        CREATEDATE = 17,
        DATE = 21,
        DOCPROPERTY = 25,
        EDITTIME = 27,
        EMBED = 28,
        EQ = 30,
        FILENAME = 31,
        FILESIZE = 32,
        FORMTEXT = 37,
        GOTOBUTTON = 40,
        HYPERLINK = 41,
        INCLUDEPICTURE = 45,
        INFO = 48,
        KEYWORDS = 49,
        LASTSAVEDBY = 50,
        MACROBUTTON = 53,
        NOTEREF = 59,
        NUMCHARS = 60,
        NUMPAGES = 61,
        NUMWORDS = 62,
        PAGE = 64,
        PAGEREF = 65,
        PRINTDATE = 67,
        REF = 71,
        REVNUM = 72,
        SAVEDATE = 73,
        SECTION = 74,
        SECTIONPAGES = 75,
        SUBJECT = 80,
        SYMBOL = 82,
        TC = 84,
        TEMPLATE = 85,
        TIME = 86,
        TITLE = 87,
        TOC = 89,
        XE = 93,
        FORMULA = 94,
        SHAPE = 95
    };
};

// The kind that the first word of an instruction names, in any case; NONE for an unknown word.
int convertToFieldType(std::u16string_view keyword);
// The word that names a kind, in capitals; empty for an unknown one.
std::u16string convertToFieldKeyword(int type);
// Whether it shows a date or a time, whose picture is in the language of the first word.
bool isDateField(int type);

}  // namespace qro_write
