/*
 * Turns the number of a field type into a new object of the class that works out its result.
 * Several types can share a class, and the constructor then gets the type so that the object can
 * tell which one it stands for. A class made without the code, such as PageField, serves a single
 * type here. The switch is the whole mapping: a type without a case gets no object.
 */
#include "write/ctrl/fields/FieldFactory.h"

#include "write/ctrl/fields/CharacterField.h"
#include "write/ctrl/fields/DateTimeField.h"
#include "write/ctrl/fields/DocPropertyField.h"
#include "write/ctrl/fields/EmbedField.h"
#include "write/ctrl/fields/HyperlinkField.h"
#include "write/ctrl/fields/IncludePictureField.h"
#include "write/ctrl/fields/InfoField.h"
#include "write/ctrl/fields/NoteRefField.h"
#include "write/ctrl/fields/NumPagesField.h"
#include "write/ctrl/fields/NumberField.h"
#include "write/ctrl/fields/PageField.h"
#include "write/ctrl/fields/PageRefField.h"
#include "write/ctrl/fields/RefField.h"
#include "write/ctrl/fields/TOCField.h"

namespace qro_write_ctrl {

EditField* FieldFactory::Create(int type) {
    // The switch tests the whole int and not this narrowed copy, so a number above 255 isn't taken
    // for the type that has the same low eight bits.
    const auto code = static_cast<uint8_t>(type);
    switch (type) {
        case FieldType::PAGE:
            return new PageField;
        case FieldType::NUMPAGES:
            return new NumPagesField;
        case FieldType::FILESIZE:
        case FieldType::REVNUM:
        case FieldType::SECTION:
        case FieldType::SECTIONPAGES:
            return new NumberField(type);
        case FieldType::AUTHOR:
        case FieldType::FILENAME:
        case FieldType::KEYWORDS:
        case FieldType::LASTSAVEDBY:
        case FieldType::SUBJECT:
        case FieldType::TITLE:
            return new CharacterField(code);
        case FieldType::CREATEDATE:
        case FieldType::DATE:
        case FieldType::PRINTDATE:
        case FieldType::SAVEDATE:
        case FieldType::TIME:
            return new DateTimeField(code);
        case FieldType::DOCPROPERTY:
            return new DocPropertyField(code);
        case FieldType::INFO:
            return new InfoField(code);
        case FieldType::REF:
            return new RefField(code);
        case FieldType::PAGEREF:
            return new PageRefField(code);
        case FieldType::NOTEREF:
            return new NoteRefField(code);
        case FieldType::HYPERLINK:
            return new HyperlinkField;
        case FieldType::TOC:
            return new TOCField;
        case FieldType::EMBED:
            return new EmbedField(code);
        case FieldType::INCLUDEPICTURE:
            return new IncludePictureField(code);
        default:
            // The caller has to check for null before it uses the field.
            return nullptr;
    }
}

}  // namespace qro_write_ctrl
