/*
 * Carries a document's summary between its properties in the model and a stream with a single
 * property set. Two tables tie the id of each text and time to its getter and setter, and both
 * Read and Write go through them. Write adds a few fixed texts and takes the time of saving from
 * its caller.
 */
#include "write/filter/doc/SummaryInformation.h"

#include <string>

#include "base/characters/Utf8.h"
#include "write/filter/doc/PropertySet.h"
#include "write/filter/doc/PropertySetWriter.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

namespace {

using qro_write::DocumentSummaryProperties;

// These numbers are what the file stores, so they can't be changed or reassigned.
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

// With both directions in one row, a further text needs only its id and a new row to be read and
// written.
struct TextProperty {
    PROPERTY id;
    const std::u16string& (DocumentSummaryProperties::*get)() const;
    void (DocumentSummaryProperties::*set)(const std::u16string&);
};

// The template, the revision and the application have no row: Write gives them fixed values, and
// Read doesn't look at them.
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

// Apart from the texts because the accessors pass a number by value, and because 0, not an empty
// string, marks what isn't known.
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

// The first three parts of the id stand lowest byte first, so E0 85 9F F2 is F29F85E0.
constexpr PropertySetWriter::FormatId FORMAT_ID = {0xE0, 0x85, 0x9F, 0xF2, 0xF9, 0x4F, 0x68, 0x10,
                                                   0xAB, 0x91, 0x08, 0x00, 0x2B, 0x27, 0xB3, 0xD9};

}  // namespace

void SummaryInformation::Read(std::span<const uint8_t> stream,
                              DocumentSummaryProperties& properties) {
    const PropertySet reader(stream);
    for (const TextProperty& property : TEXTS) {
        // A property that is absent or not a text leaves the model's value alone, while an empty
        // text in the file replaces it.
        if (const auto text = reader.ReadText(property.id))
            (properties.*property.set)(*text);
    }
    for (const TimeProperty& property : TIMES) {
        // A stored time of zero comes back as 0, not as nothing, and so overwrites the model's
        // value.
        if (const auto time = reader.ReadTime(property.id))
            (properties.*property.set)(*time);
    }
}

std::vector<uint8_t> SummaryInformation::Write(const DocumentSummaryProperties& properties,
                                               int64_t saved) {
    PropertySetWriter writer(FORMAT_ID);
    for (const TextProperty& property : TEXTS) {
        const std::u16string& text = (properties.*property.get)();
        // Empty texts are left out, so a later Read finds nothing to set for them.
        if (!text.empty())
            writer.AddText(property.id, qro_base::ToUtf8(text));
    }
    writer.AddText(TEMPLATE, "Normal.dotm");
    writer.AddText(REVISION, "3");
    writer.AddText(APPLICATION, "Microsoft Office Word");
    for (const TimeProperty& property : TIMES) {
        // The model's own time of last saving isn't used here, even when the caller passes 0; the
        // property is then missing from the stream.
        const int64_t time = property.id == LAST_SAVED ? saved : (properties.*property.get)();
        if (time != 0)
            writer.AddTime(property.id, time);
    }
    // The writer serves as a list of one set. The result is a vector of its own, so it outlives
    // the writer.
    return PropertySetWriter::MakeStream({&writer, 1});
}

}  // namespace qro_write_filter
