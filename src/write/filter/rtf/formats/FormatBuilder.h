#pragma once

#include <map>

#include "base/NonCopyable.h"
#include "write/filter/rtf/formats/TextState.h"
#include "write/filter/rtf/styles/StyleTable.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class FontTable;

// Makes formats of the document from what an RTF file says. The file repeats in every paragraph
// what its styles say, so a format holds only what differs from them. All answers are pool indices,
// -1 where nothing differs.
class FormatBuilder : public qro_base::NonCopyable {
public:
    // The instances in the numbering manager by the numbers of \ls.
    using ListNumbers = std::map<int, int>;

    FormatBuilder(const qro_write::Document& document, const FontTable& fonts,
                  const StyleTable& styles, const ListNumbers& lists);

    // The direct formats of text and paragraphs. They name the styles, too.
    int GetRunFormat(const TextState& state) const;
    int GetParagraphFormat(const TextState& state) const;

    // The formats of a style beside those of the style below it, or of the default state.
    int GetStyleRunFormat(const CharacterState& style, const CharacterState& below) const;
    int GetStyleParagraphFormat(const ParagraphState& style, const ParagraphState& below) const;

    // A style of a file that leaves out what the style below it says. The defaults are those of the
    // file.
    static void Inherit(CharacterState& style, const CharacterState& below,
                        const CharacterState& defaults);

    // For what has no style. -1 for a border without lines, and for a shade that shows nothing.
    int GetBorder(const BorderSet& borders) const;
    int GetShade(const qro_write::Shade& shade) const;

private:
    const StyleTable::Entry& GetParagraphStyle(const TextState& state) const;
    qro_text::RunFormat MakeRunFormat(const CharacterState& state,
                                      const CharacterState& below) const;
    qro_text::ParagraphFormat MakeParagraphFormat(const ParagraphState& state,
                                                  const ParagraphState& below) const;
    void SetNumbering(qro_text::ParagraphFormat& format, const ParagraphState& state,
                      const ParagraphState& below) const;
    // The list instance of a paragraph, -1 for none.
    int FindList(const ParagraphState& state) const;

    int GetFontChange(const CharacterState& state, const CharacterState& below) const;
    int GetLanguageChange(const CharacterState& state, const CharacterState& below) const;
    int GetBorderChange(const BorderSet& borders, const BorderSet& below) const;
    int Register(const qro_text::RunFormat& format) const;
    int Register(const qro_text::ParagraphFormat& format) const;

    const qro_write::FormatManager& formats_;
    const qro_write::NumberingManager& numbering_;
    const FontTable& fonts_;
    const StyleTable& styles_;
    const ListNumbers& lists_;
};

}  // namespace qro_write_filter
