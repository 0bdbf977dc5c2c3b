/*
 * Reads the value elements inside property elements and adds each one it can convert to the
 * property set under the next free id. A property's start tag supplies the name, the characters
 * after the latest start tag build up the value, and the value's end tag converts it by its
 * element name. Names pair up with ids as they are accepted, and go to the set in one call after
 * parsing.
 */
#include "write/filter/doc/write/NamedPropertiesReader.h"

#include <algorithm>
#include <charconv>
#include <memory>

#include "base/characters/Utf8.h"
#include "base/io/MemoryInputStream.h"
#include "base/xml/XMLParser.h"
#include "base/xml/XMLSource.h"
#include "common/DateUtil.h"

namespace qro_write_filter {

namespace {

enum class Kind { TEXT, NUMBER, TRUTH, TIME };

constexpr std::pair<std::u16string_view, Kind> KINDS[] = {
    {u"lpwstr", Kind::TEXT},    {u"lpstr", Kind::TEXT}, {u"bstr", Kind::TEXT},
    {u"i1", Kind::NUMBER},      {u"i2", Kind::NUMBER},  {u"i4", Kind::NUMBER},
    {u"i8", Kind::NUMBER},      {u"int", Kind::NUMBER}, {u"ui1", Kind::NUMBER},
    {u"ui2", Kind::NUMBER},     {u"ui4", Kind::NUMBER}, {u"ui8", Kind::NUMBER},
    {u"uint", Kind::NUMBER},    {u"r4", Kind::NUMBER},  {u"r8", Kind::NUMBER},
    {u"decimal", Kind::NUMBER}, {u"bool", Kind::TRUTH}, {u"filetime", Kind::TIME},
    {u"date", Kind::TIME},
};

template <typename Number>
bool AddNumber(std::string_view text, uint32_t id, PropertySetWriter& set) {
    Number number{};
    const char* const end = text.data() + text.size();
    const auto [last, error] = std::from_chars(text.data(), end, number);
    // Text left over counts as failure, so "1.5" read as an integer stops at the point and is
    // refused rather than cut to 1.
    if (error != std::errc() || last != end)
        return false;
    set.AddNumber(id, number);
    return true;
}

}  // namespace

bool NamedPropertiesReader::Read(std::string_view part) {
    if (part.empty())
        return false;
    qro_xml::XMLSource source(new qro_base::MemoryInputStream(part.data(), part.size()));
    qro_xml::XMLParser(*this, false).Parse(source);
    if (!names_.empty())
        set_.AddNames(names_);
    return !names_.empty();
}

void NamedPropertiesReader::StartTag(std::u16string&, std::u16string& localName,
                                     std::vector<qro_xml::XMLAttribute*>& attributes) {
    // Clearing at every start tag keeps white space between elements out of the value.
    text_.clear();
    if (localName != u"property")
        return;
    const std::u16string* name = qro_xml::XMLAttribute::FindValue(attributes, u"name");
    name_ = name ? *name : std::u16string();
}

void NamedPropertiesReader::EndTag(std::u16string&, std::u16string& localName) {
    // In a property set, 0 is the id of the dictionary of names and 1 that of the code page.
    constexpr uint32_t FIRST_NUMBER = 2;
    const auto id = FIRST_NUMBER + static_cast<uint32_t>(names_.size());
    // A refused value leaves names_ as it was, so the next property takes the same id and no gap
    // arises.
    if (name_.empty() || !AddValue(id, localName))
        return;
    names_.emplace_back(id, qro_base::ToUtf8(name_));
    name_.clear();
}

bool NamedPropertiesReader::AddValue(uint32_t id, std::u16string_view kind) {
    const auto* known =
        std::ranges::find(KINDS, kind, &std::pair<std::u16string_view, Kind>::first);
    if (known == std::end(KINDS))
        return false;
    const std::string text = qro_base::ToUtf8(text_);
    switch (known->second) {
        case Kind::TEXT:
            set_.AddText(id, text);
            return true;
        case Kind::NUMBER:
            // "12" is stored as an integer, while "3000000000" overflows 32 bits and "1.5" has a
            // fraction, so both become doubles. Empty text fails twice.
            return AddNumber<int32_t>(text, id, set_) || AddNumber<double>(text, id, set_);
        case Kind::TRUTH:
            set_.AddTruth(id, text == "true" || text == "1");
            return true;
        case Kind::TIME: {
            const int64_t time = qro_common::getUTCTimeFromW3CDTF(text_);
            if (time != 0)
                set_.AddTime(id, time);
            return time != 0;
        }
    }
    return false;
}

}  // namespace qro_write_filter
