/*
 * Builds XML in a memory buffer and passes it to the stream in large blocks. A start tag is left
 * without its closing bracket until content, a child or the end arrives, which is how attributes
 * can still be added and empty elements become self-closing. The stack of open elements remembers
 * buffer positions, so that an empty element can be cut off again. Flushing is therefore put off
 * while a tag is open.
 */
#include "base/xml/XMLWriter.h"

#include <charconv>
#include <cmath>

#include "base/characters/Utf8.h"
#include "base/io/OutputStream.h"

namespace qro_xml {

namespace {

// What the writer collects before it reaches the stream.
constexpr size_t BLOCK = 1 << 16;

// What stands for a byte in text: null for the byte itself, empty for a character that XML forbids.
const char* GetEscape(char byte, bool attribute) {
    switch (byte) {
        case '&':
            return "&amp;";
        case '<':
            return "&lt;";
        case '>':
            return "&gt;";
        case '"':
            return "&quot;";
        case '\'':
            return "&apos;";
        case '\r':
            return "&#13;";
        // Readers turn these into spaces when they stand in an attribute.
        case '\n':
            return attribute ? "&#10;" : nullptr;
        case '\t':
            return attribute ? "&#9;" : nullptr;
        default:
            // The cast matters where char is signed: the bytes of non-ASCII letters would be
            // negative there, count as control codes and be dropped.
            return static_cast<unsigned char>(byte) < ' ' ? "" : nullptr;
    }
}

// Whether U+FFFE or U+FFFF stands there, the only forbidden characters beyond the control codes.
bool IsNoncharacter(std::string_view text) {
    // These are the three-byte UTF-8 forms of the two characters.
    return text.starts_with("\xEF\xBF\xBE") || text.starts_with("\xEF\xBF\xBF");
}

// Gives the shortest digits that read back as the same value of this type. So a float 0.1 becomes
// "0.1", where a detour through double would give 0.10000000149011612. The result may point into
// the buffer, which has to outlive it.
template <class Real>
std::string_view FormatReal(Real value, std::span<char> buffer) {
    // XML numbers have no common form for infinity and NaN here, so both become 0.
    if (!std::isfinite(value))
        return "0";
    const auto [end, error] = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value,
                                            std::chars_format::fixed);
    return error == std::errc() ? std::string_view(buffer.data(), end) : "0";
}

// The longest value, -9223372036854775808, takes 20 characters, so the conversion can't run out of
// room and its error isn't looked at.
std::string_view FormatInteger(int64_t value, std::span<char, 24> buffer) {
    const auto end = std::to_chars(buffer.data(), buffer.data() + buffer.size(), value).ptr;
    return {buffer.data(), end};
}

}  // namespace

XMLWriter::XMLWriter(qro_base::OutputStream& out) : out_(out) {
    // The size is checked when an element starts, so the buffer may run past a block; the extra
    // quarter spares most such growth.
    buffer_.reserve(BLOCK + BLOCK / 4);
}

void XMLWriter::StartDocument() {
    Raw(R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?>)");
}

void XMLWriter::EndDocument() {
    while (!elements_.empty())
        End();
    Flush();
}

// Closes a pending start tag first. An element open at that moment gets a separate end tag later
// and can't be taken back any more.
void XMLWriter::Flush() {
    CloseStartTag();
    if (!buffer_.empty())
        out_.Write(buffer_.data(), buffer_.size());
    buffer_.clear();
}

// An open tag means that the parent may still turn out empty, so its bytes must not leave yet,
// however full the buffer is.
void XMLWriter::StartElement(std::string_view name) {
    // Empty elements can only be taken back while they stand in the buffer.
    if (!tagOpen_ && buffer_.size() >= BLOCK)
        Flush();
    // Taken before the parent's bracket is written, so that cutting back to this place removes the
    // bracket too.
    const size_t begin = buffer_.size();
    const bool parentTagWasOpen = tagOpen_;
    CloseStartTag();
    buffer_ += '<';
    buffer_ += name;
    tagOpen_ = true;
    // The name is copied, so the caller's string may go before the element ends. With w:p and w:r
    // open this holds "w:pw:r", and the stored lengths tell them apart.
    names_ += name;
    elements_.push_back({begin, buffer_.size(), name.size(), parentTagWasOpen});
}

void XMLWriter::End() {
    if (elements_.empty())
        return;
    const size_t nameLength = elements_.back().nameLength;
    const size_t nameBegin = names_.size() - nameLength;
    // Still open means no content came, so the tag closes itself and needs no name.
    if (tagOpen_) {
        buffer_ += "/>";
    } else {
        buffer_ += "</";
        buffer_.append(names_, nameBegin, nameLength);
        buffer_ += '>';
    }
    tagOpen_ = false;
    names_.resize(nameBegin);
    elements_.pop_back();
}

// Needs an open element, unlike End. In an empty buffer, w:p takes 4 bytes; w:r inside it adds a
// bracket and 4 bytes, which makes 9. Taking w:r back cuts to 4 and reopens the tag of w:p, which
// is then as empty as before and can be taken back in turn.
void XMLWriter::EndUnlessEmpty() {
    const OpenElement element = elements_.back();
    // An attribute moves the end of the buffer behind the name, and content closes the tag. The
    // position is compared only while the tag is open, because a flush makes older positions
    // meaningless.
    if (!tagOpen_ || buffer_.size() != element.nameEnd) {
        End();
        return;
    }
    buffer_.resize(element.begin);
    tagOpen_ = element.parentTagWasOpen;
    names_.resize(names_.size() - element.nameLength);
    elements_.pop_back();
}

void XMLWriter::Attribute(std::string_view name, std::string_view value) {
    buffer_ += ' ';
    buffer_ += name;
    buffer_ += "=\"";
    AppendEscaped(value, true);
    buffer_ += '"';
}

void XMLWriter::Attribute(std::string_view name, std::u16string_view value) {
    Attribute(name, qro_base::ToUtf8(value));
}

// Fills the digits from the right: 0x1F with 4 digits gives "001F", while 0x123 with 2 gives "23",
// without the higher digit.
void XMLWriter::Attribute(std::string_view name, XMLHex value) {
    char digits[8];
    const int count = std::clamp(value.digits, 1, 8);
    for (int i = count - 1; i >= 0; --i, value.value >>= 4)
        digits[i] = "0123456789ABCDEF"[value.value & 0xF];
    RawAttribute(name, {digits, static_cast<size_t>(count)});
}

void XMLWriter::Attribute(std::string_view name, float value) {
    char buffer[64];
    RawAttribute(name, FormatReal(value, buffer));
}

void XMLWriter::Attribute(std::string_view name, double value) {
    char buffer[400];  // the largest number has 309 digits
    RawAttribute(name, FormatReal(value, buffer));
}

void XMLWriter::IntegerAttribute(std::string_view name, int64_t value) {
    char buffer[24];
    RawAttribute(name, FormatInteger(value, buffer));
}

// Skips escaping, so it is for values formatted here, which consist of digits, letters, signs and
// points.
void XMLWriter::RawAttribute(std::string_view name, std::string_view value) {
    buffer_ += ' ';
    buffer_ += name;
    buffer_ += "=\"";
    buffer_ += value;
    buffer_ += '"';
}

void XMLWriter::Namespace(const XMLNamespace& declared) {
    std::string name = "xmlns";
    if (!declared.prefix.empty())
        name.append(":").append(declared.prefix);
    Attribute(name, declared.uri);
}

void XMLWriter::Text(std::string_view text) {
    // Returns before the tag is closed, so the element can still become self-closing or be taken
    // back.
    if (text.empty())
        return;
    CloseStartTag();
    AppendEscaped(text, false);
}

void XMLWriter::Text(std::u16string_view text) {
    Text(qro_base::ToUtf8(text));
}

void XMLWriter::Integer(int64_t value) {
    char buffer[24];
    Raw(FormatInteger(value, buffer));
}

// Closes the tag even for an empty string, unlike Text.
void XMLWriter::Raw(std::string_view xml) {
    CloseStartTag();
    buffer_ += xml;
}

void XMLWriter::CloseStartTag() {
    if (tagOpen_)
        buffer_ += '>';
    tagOpen_ = false;
}

// Copies unchanged stretches in one go and breaks them just where a byte needs a replacement,
// which may be empty.
void XMLWriter::AppendEscaped(std::string_view text, bool attribute) {
    size_t begin = 0;  // of what is to be copied as it stands
    const auto replace = [&](size_t index, size_t length, std::string_view replacement) {
        buffer_.append(text, begin, index - begin);
        buffer_ += replacement;
        begin = index + length;
    };
    for (size_t index = 0; index < text.size(); ++index) {
        if (const char* escape = GetEscape(text[index], attribute))
            replace(index, 1, escape);
        else if (text[index] == '\xEF' && IsNoncharacter(text.substr(index)))
            replace(index, 3, {});
    }
    buffer_.append(text, begin);
}

}  // namespace qro_xml
