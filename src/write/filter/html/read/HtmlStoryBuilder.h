#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "text/formats/ParagraphFormat.h"
#include "write/filter/html/read/HtmlPictures.h"
#include "write/filter/html/read/HtmlStyles.h"
#include "write/filter/html/read/HtmlTableReader.h"
#include "write/filter/html/read/InlineFormats.h"
#include "write/filter/story/StoryBuilder.h"
#include "write/model/fields/HyperlinkTarget.h"

namespace qro_text {
class RunFormat;
}

namespace qro_write_filter {

// Turns the pieces of an HTML text into the body of a document. Text opens a paragraph wherever it
// stands; the tags of blocks end it. White space counts as in a browser: as one blank between
// words, and as nothing at the edges of a line.
class HtmlStoryBuilder {
public:
    // The path is that of the text, which may show pictures from its folder. The last paragraph of
    // copied text has no mark when nobody closes it.
    HtmlStoryBuilder(qro_write::Document& document, const std::string& path, bool isCopy);

    void Take(const HtmlToken& token);
    // The last call. False when the text had nothing to show: the body is an empty paragraph then.
    bool Finish();

private:
    using Attributes = HtmlTableReader::Attributes;

    void InitSection();

    void StartTag(HtmlTag tag, const Attributes& attributes);
    void EndTag(HtmlTag tag);
    void StartTableTag(HtmlTag tag, const Attributes& attributes);
    void EndTableTag(HtmlTag tag);
    // Ends the inline elements of cells that have ended.
    void FollowCells();

    // Paragraphs.
    void BeginParagraph(const Attributes& attributes);
    // Without text there is none, unless its own tags say so.
    void EndParagraph(bool isClosed = false);
    // Of the open paragraph, which is complete.
    int RegisterParagraphFormat();
    bool IsRightToLeft() const;

    // Text.
    void HandleContent(std::u16string_view text);
    void HandlePreformatted(std::u16string_view text);
    // To be called before anything is added to the paragraph, with the text if it is one.
    void BeginContent(std::u16string_view next = {});
    void AppendText(std::u16string_view text, int format);
    // Hands over the text that was collected. What follows decides about the blank at its end.
    void FlushText(std::u16string_view next = {});
    void HandleLineBreak();
    void AppendLineBreak();

    // Inline elements.
    void ApplyStyle(std::u16string_view css, qro_text::RunFormat& format) const;
    void BeginFormat(HtmlTag tag, const Attributes& attributes);
    void BeginSpan(const Attributes& attributes);
    void BeginFormat(HtmlTag tag, const qro_text::RunFormat& format);
    qro_text::RunFormat GetRunFormat() const;
    // Whether text that comes now has a coloured background.
    bool IsOnColor() const;
    void BeginLink(const Attributes& attributes);
    void EndLink();
    void TakeNames(const HtmlToken& tag);
    void PlaceNames();
    // No link reaches out of its paragraph.
    void EndField();
    void AppendPicture(const Attributes& attributes);

    qro_write::Document& document_;
    const qro_write::FormatManager& formats_;
    const bool isCopy_;
    StoryBuilder builder_;
    CssFormats cssFormats_;
    HtmlStyles styles_;
    HtmlTableReader tables_;
    const HtmlPictures pictures_;
    InlineFormats inlineFormats_;

    bool isStyleSheet_ = false;
    int preformattedDepth_ = 0;
    bool beginsPreformatted_ = false;  // the line end behind the tag doesn't count

    // The open paragraph, or the next one.
    qro_text::ParagraphFormat paragraphFormat_;
    bool hasOwnTag_ = false;
    int formatDepth_ = 0;  // how many inline elements are around it
    // What the paragraph says, the block around it and the page.
    std::optional<bool> ownRightToLeft_;
    std::optional<bool> blockRightToLeft_;
    bool pageRightToLeft_ = false;

    std::u16string text_;  // not in the paragraph yet
    int textFormat_ = -1;
    // White space and line breaks wait for what follows, as at the end of a paragraph they are
    // nothing. There is never one of each.
    bool lineHasContent_ = false;
    bool blankWaits_ = false;
    bool breakWaits_ = false;
    int waitingFormat_ = -1;

    qro_write::HyperlinkTarget link_;  // an open one that has no text yet

    // The names of elements, to which links in the page lead. Each waits for the text behind it.
    std::vector<std::u16string> waitingNames_;
    std::map<std::u16string, StoryPlace> places_;
    std::set<std::u16string> linkedNames_;
};

}  // namespace qro_write_filter
