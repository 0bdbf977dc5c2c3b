#pragma once

#include <string>

#include "write/model/Forward.h"

namespace qro_text {
class NumberingFormat;
class NumberingNode;
class NumberingSpaceNode;
}  // namespace qro_text

namespace qro_write_ctrl {

class NumberingContext;

// The list templates that users choose from, and the texts and nodes of list numbers. A template
// code names a bullet, a number format or a multilevel list; 0 is the empty template.
class NumberingFormatUtils {
public:
    // Requests for CreateTplc.
    enum NEW_TEMPLATE : unsigned int {
        NEW_BULLET = 0xFFFFFFF0,
        NEW_NUMBER = 0xFFFFFFF1,
        NEW_DEFINITION = 0xFFFFFFF2,
    };

    // List templates. Texts and font names are UTF-8, and null where there are none.

    // Fills the galleries of a new document.
    static void RegistDefaultNumbering(qro_write::NumberingManager& numbering);
    // A new code for a NEW_TEMPLATE; 0 for anything else.
    static unsigned int CreateTplc(unsigned int request);
    // The template of the first level format with this bullet and font; 0 when there is none.
    static unsigned int FindTplc(const qro_write::Document& document, const std::string* text,
                                 const std::string* font);

    // Make the level format of a template for a level from 0 to 8, and answer its index in the pool
    // of level formats. The text and the font are those of a user's bullet.

    // The indent of the base is added to that of the level; `smallStep` narrows the steps from
    // level to level.
    static int CreateLvl(qro_write::Document& document, signed char level, unsigned int tplc,
                         const std::string* text, const std::string* font, int indentBase,
                         bool smallStep, bool spaceSuffix);
    // With the paragraph format and style of another level format.
    static int CreateLvl(qro_write::Document& document, signed char level, unsigned int tplc,
                         const std::string* text, const std::string* font,
                         const qro_text::NumberingFormat& model);

    // Fill an empty definition, which is the caller's to put into the pool.

    static void CreateDefaultDef(qro_write::Document& document, qro_write::NumberingDef& definition,
                                 bool bullet, int indentBase);
    static void CreateMultiLevelDef(qro_write::Document& document,
                                    qro_write::NumberingDef& definition, unsigned int tplc);
    // A random identifier that no definition of the document has.
    static unsigned int CreateListId(const qro_write::NumberingManager& numbering);

    // Number texts. They are appended; a format code is that of a list level or a field. Values
    // that a format can't show come out in decimal digits.

    static void MakeNumberFormatString(std::u16string& text, int format, int value);
    // Capitals with letterCase 1.
    static void GetRomanString(std::u16string& text, int value, int letterCase);
    // In English words.
    static void GetCardinalString(std::u16string& text, int value);
    static void GetOrdinalString(std::u16string& text, int value);
    static void GetDecimalEnclosedCircle(std::u16string& text, int value);

    // What layout puts before the text of a list paragraph. The caller owns the nodes.

    // The number of the paragraph that starts at the position; null when its level shows none. The
    // indices are those of its numbering reference and of the level format that holds for it, and
    // of the formats for the number.
    static qro_text::NumberingNode* CreateNumberingNode(const qro_write::Document& document,
                                                        const NumberingContext& context,
                                                        int referenceIndex, int levelFormatIndex,
                                                        int position, int paragraphFormatIndex,
                                                        int runFormatIndex);
    // What stands behind the number; null for nothing.
    static qro_text::NumberingSpaceNode* CreateNumberingSpaceNode(int suffix,
                                                                  int paragraphFormatIndex,
                                                                  int runFormatIndex);
};

}  // namespace qro_write_ctrl
