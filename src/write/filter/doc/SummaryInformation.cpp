#include "write/filter/doc/SummaryInformation.h"

#include <algorithm>
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/characters/CharsetConverterManager.h"
#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "base/io/ByteReader.h"
#include "base/io/ByteWriter.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

namespace {

using qro_write::DocumentSummaryProperties;

enum PROPERTY : uint32_t {
    CODE_PAGE = 1,
    TITLE = 2,
    SUBJECT = 3,
    AUTHOR = 4,
    KEYWORDS = 5,
    TEMPLATE = 7,
    LAST_AUTHOR = 8,
    REVISION = 9,
    LAST_PRINTED = 11,
    CREATED = 12,
    LAST_SAVED = 13,
    APPLICATION = 18,
};

enum VALUE_TYPE : uint16_t {
    SHORT_NUMBER = 2,
    BYTE_TEXT = 30,  // in the stream's code page
    WIDE_TEXT = 31,
    FILE_TIME = 64,
};

enum KNOWN_CODE_PAGE : int { UTF_16 = 1200, UTF_8 = 65001 };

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

// Files count in steps of 100 nanoseconds since 1601.
constexpr int64_t STEPS_PER_MILLISECOND = 10000;
constexpr int64_t MILLISECONDS_TO_1970 = 11644473600000;

constexpr std::array<uint8_t, 16> FORMAT_ID = {0xE0, 0x85, 0x9F, 0xF2, 0xF9, 0x4F, 0x68, 0x10,
                                               0xAB, 0x91, 0x08, 0x00, 0x2B, 0x27, 0xB3, 0xD9};
constexpr size_t CLASS_ID_SIZE = 16;

class SummaryReader {
public:
    explicit SummaryReader(std::span<const uint8_t> stream) {
        // Two marks, the system, and the class and the count of the sets; the first set counts.
        constexpr size_t SET_OFFSET = 44;
        qro_base::ByteReader header(stream);
        header.Skip(SET_OFFSET);
        const uint32_t offset = header.ReadUInt32();
        if (!header.IsIntact() || offset > stream.size())
            return;
        set_ = qro_base::ByteReader(stream.subspan(offset));

        qro_base::ByteReader in = set_;
        in.ReadUInt32();  // the size of the set
        const uint32_t count = in.ReadUInt32();
        for (uint32_t i = 0; i < count && !in.IsAtEnd(); ++i) {
            const uint32_t id = in.ReadUInt32();
            const uint32_t place = in.ReadUInt32();
            if (in.IsIntact())
                places_.emplace(id, place);
        }
        if (auto value = Find(CODE_PAGE)) {
            value->Skip(TYPE_SIZE);
            codePage_ = value->ReadUInt16();
        }
    }

    std::optional<std::u16string> ReadText(PROPERTY id) const {
        auto value = Find(id);
        if (!value)
            return std::nullopt;
        const uint32_t type = value->ReadUInt32() & 0xFFFF;
        const uint32_t size = value->ReadUInt32();
        std::u16string text;
        if (type == WIDE_TEXT)
            text = value->ReadText(size);
        else if (type == BYTE_TEXT && codePage_ == UTF_16)
            text = value->ReadText(size / 2);
        else if (type == BYTE_TEXT && codePage_ != 0)
            text = Convert(value->ReadBytes(size));
        else
            return std::nullopt;
        return text.substr(0, text.find(u'\0'));
    }

    std::optional<int64_t> ReadTime(PROPERTY id) const {
        auto value = Find(id);
        if (!value)
            return std::nullopt;
        value->Skip(TYPE_SIZE);
        const uint64_t low = value->ReadUInt32();
        const uint64_t steps = low | uint64_t{value->ReadUInt32()} << 32;
        if (!value->IsIntact())
            return std::nullopt;
        // A time that isn't known is 0 on both sides.
        return steps == 0
                   ? 0
                   : static_cast<int64_t>(steps / STEPS_PER_MILLISECOND) - MILLISECONDS_TO_1970;
    }

private:
    static constexpr size_t TYPE_SIZE = 4;

    std::optional<qro_base::ByteReader> Find(PROPERTY id) const {
        const auto place = places_.find(id);
        qro_base::ByteReader value = set_;
        if (place == places_.end() || !value.Seek(place->second))
            return std::nullopt;
        return value;
    }

    std::u16string Convert(std::span<const uint8_t> bytes) const {
        auto& manager = *qro_base::Environment::GetInstance()->GetCharsetConverterManager();
        auto* converter = manager.Get(manager.GetEncodingFromWindowsCodePage(codePage_));
        if (!converter)
            return {};
        const std::unique_ptr<char16_t[]> text(
            converter->ToUTF16(reinterpret_cast<const char*>(bytes.data()), bytes.size()));
        return text ? std::u16string(text.get()) : std::u16string();
    }

    qro_base::ByteReader set_;
    std::map<uint32_t, uint32_t> places_;  // of the values in the set; the first of an id counts
    int codePage_ = 0;                     // 0 when the stream names none
};

class SummaryWriter {
public:
    void AddCodePage() {
        qro_base::ByteWriter& out = Add(CODE_PAGE, SHORT_NUMBER);
        out.WriteUInt32(UTF_8);
    }
    void AddText(PROPERTY id, std::string_view text) {
        qro_base::ByteWriter& out = Add(id, BYTE_TEXT);
        // With its closing zero, and up to a whole number of words.
        const size_t size = text.size() / 4 * 4 + 4;
        out.WriteUInt32(static_cast<uint32_t>(size));
        out.WriteBytes({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
        out.WriteZeros(size - text.size());
    }
    void AddTime(PROPERTY id, int64_t time) {
        qro_base::ByteWriter& out = Add(id, FILE_TIME);
        const auto steps =
            static_cast<uint64_t>(time + MILLISECONDS_TO_1970) * STEPS_PER_MILLISECOND;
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
        PROPERTY id;
        size_t place;  // among the values
    };

    // Answers where the value goes, behind its type.
    qro_base::ByteWriter& Add(PROPERTY id, VALUE_TYPE type) {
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
    const SummaryReader reader(stream);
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
