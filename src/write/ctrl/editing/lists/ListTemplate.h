#pragma once

#include <string>

#include "write/model/Forward.h"

namespace qro_text {
class NumberingFormat;
}

namespace qro_write_ctrl {

// What a list shall look like, as the host asks for it by a template code. It makes the records of
// such lists, and answers their indices.
class ListTemplate {
public:
    // Codes with a meaning of their own; others name a level or a whole list.
    enum CODE : unsigned int { NONE = 0, USUAL_NUMBER = 1, USUAL_BULLET = 2 };

    // The text and the font are those of a new bullet, null for everything else.
    ListTemplate(qro_write::Document& document, unsigned int code, const std::string* text,
                 const std::string* font)
        : document_(document), code_(code), text_(text), font_(font) {}

    unsigned int GetCode() const { return code_; }
    // Whether the code has a meaning of its own. Files may have lists under the same codes.
    bool IsUsual() const { return code_ <= USUAL_BULLET; }
    bool IsBullet() const;
    // Whether it says what all levels look like.
    bool IsMultilevel() const;

    // Whether a list with such a level can go on.
    bool FitsLevel(const qro_text::NumberingFormat& level) const;
    // Whether asking for it takes text out of a list with such a level.
    bool EndsLevel(const qro_text::NumberingFormat& level) const;

    // The indent of the base is added to that of the level; a model gives its own indents.
    int MakeLevel(int level, int indentBase) const;
    int MakeLevel(int level, const qro_text::NumberingFormat& model) const;
    // For a level below one that has the template's look.
    int MakeSuitableLevel(int level, const qro_text::NumberingFormat& model) const;
    // A definition that has the template's look at a level, or at all of them.
    int MakeDefinition(int level, int indentBase) const;

private:
    unsigned int GetLevelCode() const;
    // Enters a level that the user has invented into the galleries.
    int RegisterLevel(unsigned int levelCode, int index) const;

    qro_write::Document& document_;
    const unsigned int code_;
    const std::string* const text_;
    const std::string* const font_;
};

// A reference to a new list of a definition.
int MakeList(const qro_write::Document& document, int definition, int level);

}  // namespace qro_write_ctrl
