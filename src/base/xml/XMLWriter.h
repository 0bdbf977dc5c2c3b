#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_base {
class OutputStream;
}

namespace qro_xml {

struct XMLNamespace {
    std::string_view prefix;  // empty for the default namespace
    std::string_view uri;
};

// A value written in upper-case hexadecimal, with leading zeros.
struct XMLHex {
    uint32_t value;
    int digits;
};

// Writes XML documents, one after the other, without line breaks. Attributes follow the start of
// their element:
//
//     XMLElement paragraph(xml, "w:p");
//     xml.Empty("w:pgSz", "w:w", 11906, "w:h", 16838);
//
// An element without content becomes a self-closing tag. All text and all values are escaped, and
// characters that XML forbids are left out. The writer collects what it writes: whether it reached
// the stream is the stream's to say, after Flush or EndDocument.
class XMLWriter : public qro_base::NonCopyable {
public:
    // The stream must outlive the writer.
    explicit XMLWriter(qro_base::OutputStream& out);

    // The XML declaration.
    void StartDocument();
    // Ends all open elements and flushes.
    void EndDocument();
    void Flush();

    // Names stand with their prefix. After the name come pairs of attribute names and values, each
    // as for Attribute.
    template <class... Attributes>
    void Start(std::string_view name, const Attributes&... attributes) {
        StartElement(name);
        AttributePairs(attributes...);
    }
    // Ends the element started last, if one is open.
    void End();
    // Ends it, or takes it back when it has got neither attributes nor content.
    void EndUnlessEmpty();
    template <class... Attributes>
    void Empty(std::string_view name, const Attributes&... attributes) {
        Start(name, attributes...);
        End();
    }

    // To be called before the element gets content. Narrow strings are UTF-8; true and false are
    // written as 1 and 0, real numbers never with an exponent. An empty optional writes nothing.
    void Attribute(std::string_view name, std::string_view value);
    void Attribute(std::string_view name, std::u16string_view value);
    void Attribute(std::string_view name, XMLHex value);
    void Attribute(std::string_view name, std::integral auto value) {
        IntegerAttribute(name, static_cast<int64_t>(value));
    }
    void Attribute(std::string_view name, float value);
    void Attribute(std::string_view name, double value);
    template <class Value>
    void Attribute(std::string_view name, const std::optional<Value>& value) {
        if (value)
            Attribute(name, *value);
    }
    void Namespace(const XMLNamespace& declared);

    // An empty text leaves the element empty.
    void Text(std::string_view text);
    void Text(std::u16string_view text);
    void Integer(int64_t value);
    // Content that is XML already.
    void Raw(std::string_view xml);

private:
    struct OpenElement {
        size_t begin;           // in the buffer, as long as nothing was written into the element
        size_t nameEnd;         // likewise
        size_t nameLength;      // in names_
        bool parentTagWasOpen;  // it was the first thing in its parent
    };

    void StartElement(std::string_view name);
    void AttributePairs() {}
    template <class Value, class... Others>
    void AttributePairs(std::string_view name, const Value& value, const Others&... others) {
        Attribute(name, value);
        AttributePairs(others...);
    }
    void IntegerAttribute(std::string_view name, int64_t value);
    void RawAttribute(std::string_view name, std::string_view value);
    void CloseStartTag();
    void AppendEscaped(std::string_view text, bool attribute);

    qro_base::OutputStream& out_;
    std::string buffer_;
    std::vector<OpenElement> elements_;
    std::string names_;     // of the open elements, one behind the other
    bool tagOpen_ = false;  // the start tag written last still takes attributes
};

// An element that ends with the scope.
class XMLElement {
public:
    template <class... Attributes>
    explicit XMLElement(XMLWriter& xml, std::string_view name, const Attributes&... attributes)
        : xml_(xml) {
        xml_.Start(name, attributes...);
    }
    XMLElement(const XMLElement&) = delete;
    XMLElement& operator=(const XMLElement&) = delete;
    ~XMLElement() { xml_.End(); }

private:
    XMLWriter& xml_;
};

// The same, but an element that stays empty is left out.
class XMLOptionalElement {
public:
    XMLOptionalElement(XMLWriter& xml, std::string_view name) : xml_(xml) { xml_.Start(name); }
    XMLOptionalElement(const XMLOptionalElement&) = delete;
    XMLOptionalElement& operator=(const XMLOptionalElement&) = delete;
    ~XMLOptionalElement() { xml_.EndUnlessEmpty(); }

private:
    XMLWriter& xml_;
};

}  // namespace qro_xml
