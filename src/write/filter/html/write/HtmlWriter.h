#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "base/NonCopyable.h"

namespace qro_base {
class OutputStream;
}

namespace qro_write_filter {

// Writes the tags and the text of a page. Texts and values arrive as they are: nothing in them is
// taken for a tag, and no blank is lost.
class HtmlWriter : public qro_base::NonCopyable {
public:
    struct Attribute {
        std::string_view name;
        std::string_view value;  // the attribute is left out when this is empty
    };

    explicit HtmlWriter(qro_base::OutputStream& out) : out_(out) {}

    void Open(std::string_view tag, std::initializer_list<Attribute> attributes = {});
    void Close(std::string_view tag);
    // As it is: such a text knows no tags.
    void WriteStyleSheet(std::string_view text) { ((buffer_ += "<!-- ") += text) += " -->"; }
    void WriteText(std::u16string_view text);
    void WritePicture(std::initializer_list<Attribute> attributes);
    void BreakLine();
    // To be called in front of the end tag. Keeps an empty last line, which would be nothing.
    void EndParagraph();

    // False when the stream has failed.
    bool Flush();

private:
    static constexpr size_t NONE = std::string::npos;

    void WriteBlank();
    // Something that isn't a blank has been written.
    void ContinueLine();
    void EndLine();

    qro_base::OutputStream& out_;
    std::string buffer_;
    bool hasFailed_ = false;
    bool lineIsEmpty_ = true;
    bool endsWithBlank_ = false;
    // Where the line has ended with an ordinary blank, which is lost if nothing follows.
    size_t lastBlank_ = NONE;
};

}  // namespace qro_write_filter
