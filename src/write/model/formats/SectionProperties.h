#pragma once

#include "common/FormatProperty.h"
#include "write/model/formats/Cols.h"

namespace qro_write {

// The pages of a section: their size, margins, headers, columns, numbers and borders. Lengths are
// twips.
class SectionProperties {
public:
    enum SECTION_TYPE : int {
        NEXT_PAGE = 0,
        NEXT_COLUMN = 1,
        CONTINUOUS = 2,
        EVEN_PAGE = 3,
        ODD_PAGE = 4,
    };
    enum GRID_TYPE : int {
        GRID_DEFAULT = 0,
        GRID_LINES_AND_CHARACTERS = 1,
        GRID_LINES = 2,
        GRID_SNAP_TO_CHARACTERS = 3,
    };
    enum VERTICAL_ALIGNMENT : int {
        ALIGN_TOP = 0,
        ALIGN_CENTER = 1,
        ALIGN_BOTTOM = 2,
        ALIGN_BOTH = 3,
    };
    enum LINE_NUMBER_RESTART : int {
        RESTART_EACH_PAGE = 0,
        RESTART_EACH_SECTION = 1,
        RESTART_NEVER = 2,
    };
    enum CHAPTER_SEPARATOR : int { HYPHEN = 0, PERIOD = 1, COLON = 2, EM_DASH = 3, EN_DASH = 4 };
    enum PAGE_BORDER_DISPLAY : int { ALL_PAGES = 0, FIRST_PAGE = 1, ALL_BUT_FIRST_PAGE = 2 };
    enum PAGE_BORDER_DEPTH : int { IN_FRONT_OF_TEXT = 0, BEHIND_TEXT = 1 };
    enum PAGE_BORDER_OFFSET : int { FROM_PAGE_EDGE = 0, FROM_TEXT = 1 };

    const Cols& GetCols() const { return cols_; }
    Cols& GetCols() { return cols_; }
    void SetCols(const Cols& cols) { cols_ = cols; }

    // Shrinks margins and gaps that leave the text no room on its page. For readers of files.
    void MakeRoomForText();

    // clang-format off
    // Story ids, -1 for none. The default ones stand on odd pages, or on all of them.
    QRO_FORMAT_FIELD(int, DefaultHeader, defaultHeader_, -1)
    QRO_FORMAT_FIELD(int, EvenHeader, evenHeader_, -1)
    QRO_FORMAT_FIELD(int, FirstHeader, firstHeader_, -1)
    QRO_FORMAT_FIELD(int, DefaultFooter, defaultFooter_, -1)
    QRO_FORMAT_FIELD(int, EvenFooter, evenFooter_, -1)
    QRO_FORMAT_FIELD(int, FirstFooter, firstFooter_, -1)
    // Whether the first page has its own header and footer.
    QRO_FORMAT_FIELD(bool, TitlePage, titlePage_, false)

    // Indices of note formats, -1 for none.
    QRO_FORMAT_FIELD(int, FootnoteFormat, footnoteFormat_, -1)
    QRO_FORMAT_FIELD(int, EndnoteFormat, endnoteFormat_, -1)
    QRO_FORMAT_FIELD(bool, NoEndnote, noEndnote_, false)

    // The A4 page, unless the document says otherwise.
    QRO_FORMAT_FIELD(int, PageWidth, pageWidth_, 11906)
    QRO_FORMAT_FIELD(int, PageHeight, pageHeight_, 16838)
    QRO_FORMAT_FIELD(bool, Portrait, portrait_, true)
    // Off when the document leaves the size, or all margins, to the program that shows it.
    QRO_FORMAT_FIELD(bool, PageSizeGiven, pageSizeGiven_, true)
    QRO_FORMAT_FIELD(bool, MarginsGiven, marginsGiven_, true)
    QRO_FORMAT_FIELD(int, TopMargin, topMargin_, 1985)
    QRO_FORMAT_FIELD(int, LeftMargin, leftMargin_, 1701)
    QRO_FORMAT_FIELD(int, BottomMargin, bottomMargin_, 1701)
    QRO_FORMAT_FIELD(int, RightMargin, rightMargin_, 1701)
    // From the edges of the page.
    QRO_FORMAT_FIELD(int, HeaderDistance, headerDistance_, 720)
    QRO_FORMAT_FIELD(int, FooterDistance, footerDistance_, 720)
    QRO_FORMAT_FIELD(int, Gutter, gutter_, 0)
    QRO_FORMAT_FIELD(bool, RightToLeftGutter, rightToLeftGutter_, false)

    // The printer's codes for the paper size and the trays; -1 is no tray.
    QRO_FORMAT_FIELD(int, PaperCode, paperCode_, 0)
    QRO_FORMAT_FIELD(int, FirstPagePaperSource, firstPagePaperSource_, -1)
    QRO_FORMAT_FIELD(int, OtherPagesPaperSource, otherPagesPaperSource_, -1)

    // Every how many lines a number stands; 0 for none.
    QRO_FORMAT_FIELD(int, LineNumberCountBy, lineNumberCountBy_, 0)
    QRO_FORMAT_FIELD(int, LineNumberStart, lineNumberStart_, 1)
    QRO_FORMAT_FIELD(int, LineNumberDistance, lineNumberDistance_, 0)
    QRO_FORMAT_FIELD(int, LineNumberRestart, lineNumberRestart_, RESTART_EACH_PAGE)

    // -1 when the numbers go on from the section before.
    QRO_FORMAT_FIELD(int, PageNumberStart, pageNumberStart_, -1)
    QRO_FORMAT_FIELD(bool, PageNumberStartGiven, pageNumberStartGiven_, false)
    // A NumberingFormat::NUMBER_FORMAT.
    QRO_FORMAT_FIELD(int, PageNumberFormat, pageNumberFormat_, 0)
    // The level of the headings whose numbers stand before the page numbers; 0 for none.
    QRO_FORMAT_FIELD(int, ChapterStyle, chapterStyle_, 0)
    QRO_FORMAT_FIELD(int, ChapterSeparator, chapterSeparator_, HYPHEN)

    QRO_FORMAT_FIELD(int, SectionType, sectionType_, NEXT_PAGE)
    QRO_FORMAT_FIELD(int, VerticalAlignment, verticalAlignment_, ALIGN_TOP)
    // A TextDirectionValue::DIRECTION.
    QRO_FORMAT_FIELD(int, TextDirection, textDirection_, 0)
    QRO_FORMAT_FIELD(bool, RightToLeft, rightToLeft_, false)
    // Whether only form fields may be changed.
    QRO_FORMAT_FIELD(bool, Protected, protected_, false)

    QRO_FORMAT_FIELD(int, GridType, gridType_, GRID_DEFAULT)
    QRO_FORMAT_FIELD(int, GridLinePitch, gridLinePitch_, 360)
    QRO_FORMAT_FIELD(int, GridCharacterPitch, gridCharacterPitch_, 200)

    // An index in the border pool, -1 for none.
    QRO_FORMAT_FIELD(int, PageBorder, pageBorder_, -1)
    QRO_FORMAT_FIELD(int, PageBorderDisplay, pageBorderDisplay_, ALL_PAGES)
    QRO_FORMAT_FIELD(int, PageBorderDepth, pageBorderDepth_, IN_FRONT_OF_TEXT)
    QRO_FORMAT_FIELD(int, PageBorderOffsetFrom, pageBorderOffsetFrom_, FROM_TEXT)
    // clang-format on

    Cols cols_;
};

} // namespace qro_write
