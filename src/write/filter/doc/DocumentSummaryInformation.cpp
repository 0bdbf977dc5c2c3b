/*
 * Carries the document's company texts and its user-named properties between a property set stream
 * and the model. Read takes the texts of COMPANY_TEXTS from the set that PropertySet opens by
 * default, then lets NamedProperties turn the set at index 1 into the XML of a DOCX custom
 * properties part, which the document keeps as plain text. Write goes the other way: it adds the
 * texts that aren't empty to a first set, and NamedPropertiesReader parses the kept XML into a
 * second one. The order of the sets matters, since Read finds them by position.
 */
#include "write/filter/doc/DocumentSummaryInformation.h"

#include <array>
#include <bit>
#include <charconv>
#include <cmath>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "base/characters/Utf8.h"
#include "base/io/SeekableOutputStream.h"
#include "base/xml/XMLWriter.h"
#include "common/DateUtil.h"
#include "olefs/BufferOleSource.h"
#include "write/filter/doc/PropertySet.h"
#include "write/filter/doc/PropertySetWriter.h"
#include "write/filter/doc/write/NamedPropertiesReader.h"
#include "write/model/Document.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

namespace {

using qro_write::DocumentSummaryProperties;

// Ties the id of a property in the stream to its accessors in the model, so that Read and Write go
// through one table and a further text takes one more row.
struct CompanyText {
    uint32_t id;
    const std::u16string& (DocumentSummaryProperties::*get)() const;
    void (DocumentSummaryProperties::*set)(const std::u16string&);
};

constexpr CompanyText COMPANY_TEXTS[] = {
    {2, &DocumentSummaryProperties::GetCategory, &DocumentSummaryProperties::SetCategory},
    {14, &DocumentSummaryProperties::GetManager, &DocumentSummaryProperties::SetManager},
    {15, &DocumentSummaryProperties::GetCompany, &DocumentSummaryProperties::SetCompany},
};

// Differs from NAMED_FORMAT_ID in the first byte alone, so the two are easily mixed up. This one
// marks the set that takes the rows of COMPANY_TEXTS.
constexpr PropertySetWriter::FormatId COMPANY_FORMAT_ID = {
    0x02, 0xD5, 0xCD, 0xD5, 0x9C, 0x2E, 0x1B, 0x10, 0x93, 0x97, 0x08, 0x00, 0x2B, 0x2C, 0xF9, 0xAE};
constexpr PropertySetWriter::FormatId NAMED_FORMAT_ID = {
    0x05, 0xD5, 0xCD, 0xD5, 0x9C, 0x2E, 0x1B, 0x10, 0x93, 0x97, 0x08, 0x00, 0x2B, 0x2C, 0xF9, 0xAE};

// Writes the properties that people named as DOCX files have them.
class NamedProperties {
public:
    // The allowance for texts starts at the size of the stream, as texts that don't overlap can't
    // be longer than that together.
    explicit NamedProperties(std::span<const uint8_t> stream)
        : set_(stream, 1), textLeft_(stream.size()) {}

    // Empty when there are none.
    std::string MakePart() {
        qro_olefs::BufferOleSource buffer;
        const std::unique_ptr<qro_base::SeekableOutputStream> out(buffer.CreateOutputStream());
        qro_xml::XMLWriter xml(*out);
        xml.StartDocument();
        xml.Start("Properties");
        xml.Namespace(
            {"", "http://schemas.openxmlformats.org/officeDocument/2006/custom-properties"});
        xml.Namespace(
            {"vt", "http://schemas.openxmlformats.org/officeDocument/2006/docPropsVTypes"});
        for (const auto& [id, name] : set_.ReadNames()) {
            // Other programs have their own purposes for such names.
            if (!name.empty() && !name.starts_with(u"_PID_"))
                Write(xml, id, name);
        }
        xml.EndDocument();
        const std::vector<uint8_t>& bytes = buffer.GetBytes();
        // The XML has its root element even if no property was written, so count_ decides whether
        // there is a part at all.
        return count_ > 0 ? std::string(bytes.begin(), bytes.end()) : std::string();
    }

private:
    // Writes one property, or nothing if its id has no value, its type has no element or its value
    // can't be written. All of this is settled before the first element is opened, so a skipped
    // property leaves nothing in the XML and takes up no number.
    void Write(qro_xml::XMLWriter& xml, uint32_t id, const std::u16string& name) {
        auto value = set_.Find(id);
        // The type is in the low 16 bits, but four bytes are read, which leaves the reader at the
        // value itself for GetText. A missing value gives type 0, for which GetElement has to
        // return null, because *value is used as soon as there is an element.
        const uint32_t type = value ? value->ReadUInt32() & 0xFFFF : 0;
        const char* element = GetElement(type);
        const std::optional<std::string> text = element ? GetText(id, type, *value) : std::nullopt;
        if (!text)
            return;
        // The numbers are given anew and without gaps, whatever ids the stream had: three written
        // properties get 2, 3 and 4.
        constexpr int FIRST_NUMBER = 2;
        const qro_xml::XMLElement property(xml, "property", "fmtid",
                                           "{D5CDD505-2E9C-101B-9397-08002B2CF9AE}", "pid",
                                           FIRST_NUMBER + count_++, "name", name);
        // Declared after property and so destroyed before it, which closes the value's element
        // inside the property's.
        const qro_xml::XMLElement content(xml, element);
        xml.Text(*text);
    }

    // Both widths of whole numbers share one element, as do both kinds of text. A type added here
    // needs its own case in GetText too, or it is treated there as text.
    static const char* GetElement(uint32_t type) {
        switch (type) {
            case PropertySet::SHORT_NUMBER:
            case PropertySet::LONG_NUMBER:
                return "vt:i4";
            case PropertySet::REAL_NUMBER:
                return "vt:r8";
            case PropertySet::TRUTH:
                return "vt:bool";
            case PropertySet::BYTE_TEXT:
            case PropertySet::WIDE_TEXT:
                return "vt:lpwstr";
            case PropertySet::FILE_TIME:
                return "vt:filetime";
            default:
                return nullptr;
        }
    }

    // Nothing when the value can't be written.
    std::optional<std::string> GetText(uint32_t id, uint32_t type, qro_base::ByteReader value) {
        switch (type) {
            case PropertySet::SHORT_NUMBER:
                return std::to_string(value.ReadInt16());
            case PropertySet::LONG_NUMBER:
                return std::to_string(value.ReadInt32());
            case PropertySet::TRUTH:
                return value.ReadUInt16() != 0 ? "true" : "false";
            case PropertySet::REAL_NUMBER: {
                // Read in a statement of its own, because the low half comes first in the stream
                // and C++ doesn't fix the order of two calls within one expression.
                const uint64_t low = value.ReadUInt32();
                return Format(std::bit_cast<double>(low | uint64_t{value.ReadUInt32()} << 32));
            }
            case PropertySet::FILE_TIME: {
                std::u16string text;
                // A time that can't be read becomes 0 and is dropped together with a time that is
                // 0.
                const int64_t time = set_.ReadTime(id).value_or(0);
                if (time == 0 || !qro_common::getW3CDTFFromUTCTime(text, time))
                    return std::nullopt;
                return qro_base::ToUtf8(text);
            }
            default: {
                // In a broken stream, many names may lead to one long text.
                const uint32_t size = value.ReadUInt32();
                // In a stream of 1000 bytes, a first text of 600 leaves 400, so a second name that
                // leads to the same text is skipped.
                if (size > textLeft_)
                    return std::nullopt;
                textLeft_ -= size;
                // A text that can't be read becomes an empty one, so the property keeps its name
                // in the part.
                return qro_base::ToUtf8(set_.ReadText(id).value_or(std::u16string()));
            }
        }
    }

    static std::optional<std::string> Format(double number) {
        // std::to_chars would write infinities and NaN as words such as "inf", so they are left
        // out.
        if (!std::isfinite(number))
            return std::nullopt;
        // The shortest form that reads back as the same double takes at most 24 characters, so the
        // call can't run out of space and its error code isn't looked at.
        std::array<char, 32> text;
        char* const end = std::to_chars(text.begin(), text.end(), number).ptr;
        return std::string(text.data(), end);
    }

    const PropertySet set_;
    // Shared by all names and, like count_, not set back, so an object is good for one call of
    // MakePart.
    size_t textLeft_;
    int count_ = 0;
};

}  // namespace

void DocumentSummaryInformation::Read(std::span<const uint8_t> stream,
                                      qro_write::Document& document) {
    // Set before anything is read, so it holds even if the stream has none of the texts.
    document.GetSummaryProperties().SetCompanyGiven(true);
    const PropertySet set(stream);
    for (const CompanyText& property : COMPANY_TEXTS) {
        // A text that the stream lacks leaves the document's value alone, instead of emptying it.
        if (const auto text = set.ReadText(property.id))
            (document.GetSummaryProperties().*property.set)(*text);
    }
    qro_write::KeptParts parts;
    parts.customProperties = NamedProperties(stream).MakePart();
    // Without named properties, the parts that the document already keeps stay. Otherwise it gets
    // a new KeptParts in which customProperties alone is filled in.
    if (!parts.customProperties.empty())
        document.GetDocProperties().SetKeptParts(
            std::make_shared<const qro_write::KeptParts>(std::move(parts)));
}

std::vector<uint8_t> DocumentSummaryInformation::Write(const qro_write::Document& document) {
    // The company's set is there from the start, even if it gets no text, so that the named
    // properties come second, where Read looks for them.
    std::vector<PropertySetWriter> sets{PropertySetWriter(COMPANY_FORMAT_ID)};
    bool isEmpty = true;
    for (const CompanyText& property : COMPANY_TEXTS) {
        const std::u16string& text = (document.GetSummaryProperties().*property.get)();
        if (text.empty())
            continue;
        sets[0].AddText(property.id, qro_base::ToUtf8(text));
        isEmpty = false;
    }
    const auto& kept = document.GetDocProperties().GetKeptParts();
    PropertySetWriter named(NAMED_FORMAT_ID);
    // The reader fills named through a reference, and the set joins the stream if Read reports
    // success.
    if (kept && NamedPropertiesReader(named).Read(kept->customProperties)) {
        sets.push_back(std::move(named));
        isEmpty = false;
    }
    return isEmpty ? std::vector<uint8_t>() : PropertySetWriter::MakeStream(sets);
}

}  // namespace qro_write_filter
