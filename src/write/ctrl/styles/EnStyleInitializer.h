/*
 * Declares the initializer that adds the built-in styles by name. Each public Make method passes
 * one fixed name to the private MakeStyle, which finds the row in a table and adds the style to
 * the document's style manager. SetDefaultStyle calls MakeStyle directly for a whole list of
 * names. The indices of the two default styles are kept between calls, so one object should make
 * all the styles of a document, and it shouldn't be reused for another document.
 */
#pragma once

#include <string_view>

#include "write/ctrl/styles/DefaultStyleInitializer.h"

namespace qro_write_ctrl {

// The built-in styles, the same for every locale. They follow the theme: most name its fonts and
// colours and none of their own.
class EnStyleInitializer final : public DefaultStyleInitializer {
public:
    // Needs only the document: it neither reads nor changes the style indices below.
    void SetDefaultFormat() override;
    // Leaves the indices of the default styles behind, so the single Make methods can be called
    // afterwards on the same object.
    void SetDefaultStyle() override;
    void InitializeDefaultProperties() override;

    // Each adds one style. The first two come before all others, which are based on them.
    void MakeNormalStyle() { MakeStyle(u"Normal"); }
    void MakeDefaultParagraphFont() { MakeStyle(u"Default Paragraph Font"); }
    void MakeNoSpacingStyle() { MakeStyle(u"No Spacing"); }
    // Names are matched exactly, case included: the headings are in lower case, but "Title" isn't.
    // A heading and its "Char" style take separate calls.
    void MakeHeading1Style() { MakeStyle(u"heading 1"); }
    void MakeHeading1CharStyle() { MakeStyle(u"heading 1 Char"); }
    void MakeHeading2Style() { MakeStyle(u"heading 2"); }
    void MakeHeading2CharStyle() { MakeStyle(u"heading 2 Char"); }
    void MakeHeading3Style() { MakeStyle(u"heading 3"); }
    void MakeHeading3CharStyle() { MakeStyle(u"heading 3 Char"); }
    void MakeHeading4Style() { MakeStyle(u"heading 4"); }
    void MakeHeading4CharStyle() { MakeStyle(u"heading 4 Char"); }
    void MakeHeading5Style() { MakeStyle(u"heading 5"); }
    void MakeHeading5CharStyle() { MakeStyle(u"heading 5 Char"); }
    void MakeHeading6Style() { MakeStyle(u"heading 6"); }
    void MakeHeading6CharStyle() { MakeStyle(u"heading 6 Char"); }
    void MakeHeading7Style() { MakeStyle(u"heading 7"); }
    void MakeHeading7CharStyle() { MakeStyle(u"heading 7 Char"); }
    void MakeHeading8Style() { MakeStyle(u"heading 8"); }
    void MakeHeading8CharStyle() { MakeStyle(u"heading 8 Char"); }
    void MakeHeading9Style() { MakeStyle(u"heading 9"); }
    void MakeHeading9CharStyle() { MakeStyle(u"heading 9 Char"); }
    void MakeTitleStyle() { MakeStyle(u"Title"); }
    void MakeTitleCharStyle() { MakeStyle(u"Title Char"); }
    void MakeSubTitleStyle() { MakeStyle(u"Subtitle"); }
    void MakeSubTitleCharStyle() { MakeStyle(u"Subtitle Char"); }
    void MakeHyperlink() { MakeStyle(u"Hyperlink"); }
    void MakeFollowedHyperlink() { MakeStyle(u"FollowedHyperlink"); }
    void MakeTOC1Style() { MakeStyle(u"toc 1"); }
    void MakeTOC2Style() { MakeStyle(u"toc 2"); }
    void MakeTOC3Style() { MakeStyle(u"toc 3"); }
    void MakeTOC4Style() { MakeStyle(u"toc 4"); }
    void MakeTOC5Style() { MakeStyle(u"toc 5"); }
    void MakeTOC6Style() { MakeStyle(u"toc 6"); }
    void MakeTOC7Style() { MakeStyle(u"toc 7"); }
    void MakeTOC8Style() { MakeStyle(u"toc 8"); }
    void MakeTOC9Style() { MakeStyle(u"toc 9"); }

    // New documents don't have these.
    void MakeSubtleEmphasisStyle() { MakeStyle(u"Subtle Emphasis"); }
    void MakeEmphasisStyle() { MakeStyle(u"Emphasis"); }
    void MakeIntenseEmphasisStyle() { MakeStyle(u"Intense Emphasis"); }
    void MakeStrongStyle() { MakeStyle(u"Strong"); }
    void MakeQuoteStyle() { MakeStyle(u"Quote"); }
    void MakeSubtleReferenceStyle() { MakeStyle(u"Subtle Reference"); }
    void MakeIntenseReferenceStyle() { MakeStyle(u"Intense Reference"); }
    void MakeBookTitleStyle() { MakeStyle(u"Book Title"); }
    void MakeListParagraphStyle() { MakeStyle(u"List Paragraph"); }
    void MakeIntenseQuoteStyle() { MakeStyle(u"Intense Quote"); }

private:
    // By the name in the table of built-in styles.
    void MakeStyle(std::u16string_view name);

    // -1 until MakeStyle has added the default paragraph style; used where a row's basedOn or next
    // is 1.
    int normalStyleIndex_ = -1;
    // The same for the default character style, used where a row's basedOn or next is 2.
    int defaultParagraphFontIndex_ = -1;
};

}  // namespace qro_write_ctrl
