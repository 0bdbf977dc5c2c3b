#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "base/CopyOnWrite.h"
#include "common/colors/Color.h"
#include "text/formats/ParagraphFormat.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/formats/Underline.h"
#include "write/filter/rtf/formats/BorderSet.h"
#include "write/model/formats/CellFormat.h"
#include "write/model/formats/Frame.h"
#include "write/model/formats/NoteFormat.h"
#include "write/model/formats/RowFormat.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/formats/Shade.h"
#include "write/model/formats/TableFormat.h"
#include "write/model/formats/TablePosition.h"
#include "write/model/formats/Tabs.h"

namespace qro_write_filter {

// What an RTF file has said so far about the looks of what comes next. RTF leaves out what has its
// default value, so a state holds every property. A new one is what a document shows that says
// nothing.
// Lengths are twips.

// All about characters; \plain resets it.
struct CharacterState {
    // How \f and \af choose the fonts that they set: by \loch, \hich and \dbch, or ALL.
    enum FontSlot : uint8_t { ALL, ASCII, HIGH_ANSI, EAST_ASIAN };

    bool bold = false;
    bool boldCs = false;
    bool italic = false;
    bool italicCs = false;
    bool caps = false;
    bool smallCaps = false;
    bool strike = false;
    bool doubleStrike = false;
    bool outline = false;
    bool shadow = false;
    bool emboss = false;
    bool imprint = false;
    bool hidden = false;
    bool noProof = false;
    bool snapToGrid = true;
    bool rightToLeft = false;

    float size = 12;  // points
    float sizeCs = 12;
    int spacing = 0;
    int width = 100;   // percent
    int kerning = 0;   // from this size on, in quarters of a point
    int position = 0;  // above the line
    int highlight = 0;
    int effect = 0;
    int emphasis = 0;
    int verticalAlign = qro_text::RunFormat::BASELINE;

    // The font numbers of the file by RunFonts::SLOT, -1 for none.
    std::array<int, 4> fonts = {-1, -1, -1, -1};
    // Windows identifiers by RunLanguage::SCRIPT, 0 for none.
    std::array<uint16_t, 3> languages = {};

    qro_common::Color color;
    qro_text::Underline underline;
    qro_write::Shade shade;
    BorderSet borders;

    // The number of a character style, -1 for none.
    int style = -1;

    // The rest is no format, but says how words and bytes are to be read.

    // With changes tracked: the text isn't there any more, or stands elsewhere.
    bool deleted = false;
    bool movedAway = false;
    // Nothing but \deleted tells the text from what is around.
    bool isOnlyDeleted = false;

    // The text belongs to a complex script, and so do the fonts that are named.
    bool complexScript = false;
    FontSlot fontSlot = ALL;
    // The last numbers of \f and, in complex scripts, of \f or \af; -1 for none.
    int lastFont = -1;
    int lastFontCs = -1;

    bool IsGone() const { return deleted || movedAway; }
    // The number of the font in whose character set the bytes of the text are written.
    int GetEncodingFont() const { return complexScript && lastFontCs >= 0 ? lastFontCs : lastFont; }
};

// All about paragraphs; \pard resets it.
struct ParagraphState {
    // As it looks on the page; nothing for the side on which lines begin.
    std::optional<int> align;
    int textAlign = 4;
    int left = 0;
    int right = 0;
    int firstLine = 0;
    int leftChars = 0;
    int rightChars = 0;
    int firstLineChars = 0;
    int before = 0;
    int after = 0;
    bool beforeAuto = false;
    bool afterAuto = false;
    int line = 240;
    int lineRule = qro_text::ParagraphFormat::RULE_AUTO;
    int outlineLevel = qro_text::ParagraphFormat::BODY_TEXT_LEVEL;

    bool rightToLeft = false;
    bool adjustRightIndent = true;
    bool contextualSpacing = false;
    bool widowControl = true;
    bool keepLines = false;
    bool keepNext = false;
    bool pageBreakBefore = false;
    bool noHyphenation = false;
    bool noLineNumbers = false;
    bool noOverlap = true;
    bool wordWrap = true;
    bool snapToGrid = true;
    bool spaceLatin = true;   // between Asian and Latin text
    bool spaceDigits = true;  // between Asian text and digits

    qro_write::Frame frame = MakeFrame();
    qro_write::Tabs tabs;
    qro_write::Shade shade;
    BorderSet borders;

    // The numbers of the file for a paragraph style and a list, -1 for none.
    int style = -1;
    int list = -1;
    int listLevel = 0;

    // Whether \intbl has come, and the number of \itap; 0 for none.
    bool inTable = false;
    int tableDepth = 0;

    // The rest waits for other words.

    // Of \lbr: what the text behind the next \line leaves free.
    int lineBreakClear = 0;
    // The last numbers of \sl and \slmult, which only make sense together.
    int spacingLine = 0;
    int spacingMultiple = 0;
    // Of the next tab stop.
    qro_write::TabValue::ALIGN tabAlign = qro_write::TabValue::LEFT;
    qro_write::TabValue::LEAD tabLeader = qro_write::TabValue::NONE;

private:
    // One that stands where its numbers say, unless words name an alignment.
    static qro_write::Frame MakeFrame();
};

// What braces save and bring back.
struct TextState {
    // Whose lines words like \brdrs describe. Those of tables, cells and pages are not in here.
    enum BorderOwner : uint8_t { NOBODY, CHARACTERS, PARAGRAPH, TABLE, CELL, PAGE };

    qro_base::CopyOnWrite<CharacterState> characters;
    qro_base::CopyOnWrite<ParagraphState> paragraph;
    BorderOwner borderOwner = NOBODY;
};

// The following say nothing about text. Braces don't save them.

// The section that is being read; \sectd resets it to the values of the document.
struct SectionState {
    qro_write::SectionProperties properties;
    int column = -1;  // the place of the column that words are about
    // The number of the first page, if pages are counted anew.
    int firstPage = 1;
    bool restartsPages = false;
    BorderSet borders;
    qro_write::NoteFormat footnotes{1, qro_write::NoteFormat::PAGE_BOTTOM,
                                    qro_write::NoteFormat::CONTINUOUS, 0};
    qro_write::NoteFormat endnotes{1, qro_write::NoteFormat::DOCUMENT_END,
                                   qro_write::NoteFormat::CONTINUOUS, 2};
};

// The definition of a cell: the words before its \cellx.
struct CellState {
    int rightEdge = 0;             // the number of \cellx
    bool isMerged = false;         // it only widens the cell before it
    qro_write::CellFormat format;  // without shade, borders, margins and width
    qro_write::TableWidth width;   // of \clwWidth and \clftsWidth
    qro_write::Margins margins;    // the sides that \clpad* gives
    qro_write::Shade shade;
    BorderSet borders;
};

// The definition of a row: the words between \trowd and \row.
struct RowState {
    int leftEdge = 0;              // of \trleft
    qro_write::TableFormat table;  // without width, margins and borders
    qro_write::RowFormat row;
    std::optional<qro_write::TablePosition> position;
    qro_write::TableWidth tableWidth;
    qro_write::Margins margins;  // the sides that \trgaph and \trpadd* give
    BorderSet borders;
    int style = -1;  // the number of a table style
    bool isLast = false;

    std::vector<CellState> cells;  // that \cellx has ended
    CellState cell;                // that the next \cellx ends
};

}  // namespace qro_write_filter
