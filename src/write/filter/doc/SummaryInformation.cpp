#include "write/filter/doc/SummaryInformation.h"

#include <algorithm>
#include <array>
#include <string>
#include <string_view>

#include "base/characters/Utf8.h"
#include "base/io/ByteWriter.h"
#include "write/filter/doc/PropertySet.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

namespace {

using qro_write::DocumentSummaryProperties;

enum PROPERTY : uint32_t {
    TITLE = 2,
    SUBJECT = 3,
    AUTHOR = 4,
    KEYWORDS = 5,
    COMMENTS = 6,
    TEMPLATE = 7,
    LAST_AUTHOR = 8,
    REVISION = 9,
    LAST_PRINTED = 11,
    CREATED = 12,
    LAST_SAVED = 13,
    APPLICATION = 18,
};

struct TextProperty {
    PROPERTY id;
    const std::u16string& (DocumentSummaryProperties::*get)() const;
    void (DocumentSummaryProperties::*set)(const std::u16string&);
};

constexpr TextProperty TEXTS[] = {
    {TITLE, &DocumentSummaryProperties::GetTitle, &DocumentSummaryProperties::SetTitle},
    {SUBJECT, &DocumentSummaryProperties::GetSubject, &DocumentSummaryProperties::SetSubject},
    {AUTHOR, &DocumentSummaryProperties::GetAuthor, &DocumentSummaryProperties::SetAuthor},
    {KEYWORDS, &DocumentSummaryProperties::GetKeywords, &DocumentSummaryProperties::SetKeywords},
    {COMMENTS, &DocumentSummaryProperties::GetDescription,
     &DocumentSummaryProperties::SetDescription},
    {LAST_AUTHOR, &DocumentSummaryProperties::GetLastAuthor,
     &DocumentSummaryProperties::SetLastAuthor},
};

struct TimeProperty {
    PROPERTY id;
    int64_t (DocumentSummaryProperties::*get)() const;
    void (DocumentSummaryProperties::*set)(int64_t);
};

constexpr TimeProperty TIMES[] = {
    {LAST_PRINTED, &DocumentSummaryProperties::GetLastPrinted,
     &DocumentSummaryProperties::SetLastPrinted},
    {CREATED, &DocumentSummaryProperties::GetCreated, &DocumentSummaryProperties::SetCreated},
    {LAST_SAVED, &DocumentSummaryProperties::GetLastSaved,
     &DocumentSummaryProperties::SetLastSaved},
};

constexpr std::array<uint8_t, 16> FORMAT_ID = {0xE0, 0x85, 0x9F, 0xF2, 0xF9, 0x4F, 0x68, 0x10,
                                               0xAB, 0x91, 0x08, 0x00, 0x2B, 0x27, 0xB3, 0xD9};
constexpr size_t CLASS_ID_SIZE = 16;

class SummaryWriter {
public:
    void AddCodePage() {
        qro_base::ByteWriter& out = Add(PropertySet::CODE_PAGE, PropertySet::SHORT_NUMBER);
        out.WriteUInt32(PropertySet::UTF_8);
    }
    void AddText(PROPERTY id, std::string_view text) {
        qro_base::ByteWriter& out = Add(id, PropertySet::BYTE_TEXT);
        // With its closing zero, and up to a whole number of words.
        const size_t size = text.size() / 4 * 4 + 4;
        out.WriteUInt32(static_cast<uint32_t>(size));
        out.WriteBytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
        out.WriteZeros(size - text.size());
    }
    void AddTime(PROPERTY id, int64_t time) {
        qro_base::ByteWriter& out = Add(id, PropertySet::FILE_TIME);
        const auto steps = static_cast<uint64_t>(time + PropertySet::MILLISECONDS_TO_1970) *
                           PropertySet::STEPS_PER_MILLISECOND;
        out.WriteUInt32(static_cast<uint32_t>(steps));
        out.WriteUInt32(static_cast<uint32_t>(steps >> 32));
    }

    std::vector<uint8_t> MakeStream() const {
        constexpr uint32_t SET_OFFSET = 48;
        qro_base::ByteWriter out;
        out.WriteUInt16(0xFFFE);  // the lowest byte of a number comes first
        out.WriteUInt16(0);
        out.WriteUInt32(0x00020106);  // the system
        out.WriteZeros(CLASS_ID_SIZE);
        out.WriteUInt32(1);  // sets
        out.WriteBytes(FORMAT_ID);
        out.WriteUInt32(SET_OFFSET);

        const size_t valuesOffset = 8 + 8 * properties_.size();
        out.WriteUInt32(static_cast<uint32_t>(valuesOffset + values_.GetPosition()));
        out.WriteUInt32(static_cast<uint32_t>(properties_.size()));
        for (const Property& property : properties_) {
            out.WriteUInt32(property.id);
            out.WriteUInt32(static_cast<uint32_t>(valuesOffset + property.place));
        }
        out.WriteBytes(values_.GetBytes());
        return out.TakeBytes();
    }

private:
    struct Property {
        uint32_t id;
        size_t place;  // among the values
    };

    // Answers where the value goes, behind its type.
    qro_base::ByteWriter& Add(uint32_t id, PropertySet::VALUE_TYPE type) {
        properties_.push_back({id, values_.GetPosition()});
        values_.WriteUInt32(type);
        return values_;
    }

    std::vector<Property> properties_;
    qro_base::ByteWriter values_;
};

}  // namespace

void SummaryInformation::Read(std::span<const uint8_t> stream,
                              DocumentSummaryProperties& properties) {
    const PropertySet reader(stream);
    for (const TextProperty& property : TEXTS) {
        if (const auto text = reader.ReadText(property.id))
            (properties.*property.set)(*text);
    }
    for (const TimeProperty& property : TIMES) {
        if (const auto time = reader.ReadTime(property.id))
            (properties.*property.set)(*time);
    }
}

std::vector<uint8_t> SummaryInformation::Write(const DocumentSummaryProperties& properties,
                                               int64_t saved) {
    SummaryWriter writer;
    writer.AddCodePage();
    for (const TextProperty& property : TEXTS) {
        const std::u16string& text = (properties.*property.get)();
        if (!text.empty())
            writer.AddText(property.id, qro_base::ToUtf8(text));
    }
    writer.AddText(TEMPLATE, "Normal.dotm");
    writer.AddText(REVISION, "3");
    writer.AddText(APPLICATION, "Microsoft Office Word");
    for (const TimeProperty& property : TIMES) {
        const int64_t time = property.id == LAST_SAVED ? saved : (properties.*property.get)();
        if (time != 0)
            writer.AddTime(property.id, time);
    }
    return writer.MakeStream();
}

}  // namespace qro_write_filter
