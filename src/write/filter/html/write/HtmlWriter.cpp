/*
 * Collects tags and escaped text in buffer_ and hands them to the stream when Flush is called or a
 * paragraph ends with a large buffer. Three fields follow the current line so that blanks survive:
 * whether it is empty, whether it ends with a blank, and where an ordinary blank at its end
 * stands. Text and pictures go through ContinueLine, blanks through WriteBlank, and EndLine
 * settles the last blank before a break or the end of a paragraph.
 */
#include "write/filter/html/write/HtmlWriter.h"

#include <algorithm>

#include "base/characters/Utf8.h"
#include "base/io/OutputStream.h"

namespace qro_write_filter {

namespace {

// A reader may fold other blanks; these it keeps.
constexpr std::string_view KEPT_BLANK = "&nbsp;";

void AppendEscaped(std::string_view text, std::string& result) {
    for (const char c : text) {
        if (c == '&')
            result += "&amp;";
        else if (c == '<')
            result += "&lt;";
        else if (c == '>')
            result += "&gt;";
        else if (c == '"')
            result += "&quot;";
        // Control characters have no place in a page.
        else if (static_cast<unsigned char>(c) >= ' ')
            result += c;
    }
}

}  // namespace

void HtmlWriter::Open(std::string_view tag, std::initializer_list<Attribute> attributes) {
    (buffer_ += '<') += tag;
    for (const auto& [name, value] : attributes) {
        if (value.empty())
            continue;
        ((buffer_ += ' ') += name) += "=\"";
        AppendEscaped(value, buffer_);
        buffer_ += '"';
    }
    buffer_ += '>';
}

void HtmlWriter::Close(std::string_view tag) {
    ((buffer_ += "</") += tag) += '>';
}

void HtmlWriter::WriteText(std::u16string_view text) {
    constexpr std::u16string_view SPECIAL = u" \u00A0";
    while (!text.empty()) {
        if (text.front() == u' ') {
            WriteBlank();
            text.remove_prefix(1);
            continue;
        }
        if (text.front() == u'\u00A0') {
            // By its name it would be an ordinary blank.
            buffer_ += "&#160;";
            text.remove_prefix(1);
        } else {
            // Without a further blank the search gives npos, which min turns into the rest of the
            // text.
            const size_t length = std::min(text.find_first_of(SPECIAL), text.size());
            AppendEscaped(qro_base::ToUtf8(text.substr(0, length)), buffer_);
            text.remove_prefix(length);
        }
        ContinueLine();
    }
}

void HtmlWriter::ContinueLine() {
    lineIsEmpty_ = endsWithBlank_ = false;
    lastBlank_ = NONE;
}

// Of two blanks in "a  b" the first is written as it is and the second as KEPT_BLANK, so that they
// aren't folded into one.
void HtmlWriter::WriteBlank() {
    if (lineIsEmpty_ || endsWithBlank_) {
        buffer_ += KEPT_BLANK;
        lastBlank_ = NONE;
    } else {
        // The position counts from the start of buffer_, so EndLine has to use it before Flush
        // empties the buffer.
        lastBlank_ = buffer_.size();
        buffer_ += ' ';
    }
    lineIsEmpty_ = false;
    endsWithBlank_ = true;
}

void HtmlWriter::EndLine() {
    if (lastBlank_ != NONE)
        buffer_.replace(lastBlank_, 1, KEPT_BLANK);
    lastBlank_ = NONE;
    endsWithBlank_ = false;
    lineIsEmpty_ = true;
}

void HtmlWriter::WritePicture(std::initializer_list<Attribute> attributes) {
    Open("img", attributes);
    ContinueLine();
}

void HtmlWriter::BreakLine() {
    EndLine();
    Open("br");
}

void HtmlWriter::EndParagraph() {
    constexpr size_t LARGE = 65536;
    // Read before EndLine, which sets lineIsEmpty_ in every case.
    const bool endsWithEmptyLine = lineIsEmpty_;
    EndLine();
    if (endsWithEmptyLine)
        Open("br");
    if (buffer_.size() > LARGE)
        Flush();
}

bool HtmlWriter::Flush() {
    // After one failure nothing more is written, and each later call answers false, so
    // EndParagraph may pass over the result.
    hasFailed_ = hasFailed_ || !out_.Write(buffer_.data(), buffer_.size());
    buffer_.clear();
    return !hasFailed_;
}

}  // namespace qro_write_filter
