/*
 * Finds the sections of the main text and builds their properties when asked. Read comes first: it
 * takes the section ends and the ranges of the headers from tables of the file, and the other
 * methods work on these two lists. Positions are looked up in the ends by binary search.
 * MakeProperties decodes the property list of the section it finds, then makes a story for each
 * header or footer with text and fills it through a DocStoryReader of its own on the same context.
 */
#include "write/filter/doc/read/DocSections.h"

#include <algorithm>
#include <iterator>

#include "text/nodes/NodeType.h"
#include "write/filter/doc/read/DocImportContext.h"
#include "write/filter/doc/read/DocStoryReader.h"
#include "write/filter/doc/read/PositionTable.h"
#include "write/filter/doc/read/Sepx.h"
#include "write/model/Story.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_filter {

using qro_write::SectionProperties;

namespace {

// What the section table has for a section.
constexpr size_t SECTION_RECORD_SIZE = 12;
constexpr size_t OFFSET_IN_RECORD = 2;
// The offset of a section with default properties.
constexpr uint32_t NO_PROPERTIES = UINT32_MAX;

struct HeaderKind {
    int storyType;
    void (SectionProperties::*set)(int);
};

// In the order of the file.
constexpr HeaderKind HEADER_KINDS[] = {
    {qro_text::NODE_HEADER, &SectionProperties::SetEvenHeader},
    {qro_text::NODE_HEADER, &SectionProperties::SetDefaultHeader},
    {qro_text::NODE_FOOTER, &SectionProperties::SetEvenFooter},
    {qro_text::NODE_FOOTER, &SectionProperties::SetDefaultFooter},
    {qro_text::NODE_HEADER, &SectionProperties::SetFirstHeader},
    {qro_text::NODE_FOOTER, &SectionProperties::SetFirstFooter},
};
// The separators of footnotes and endnotes.
constexpr size_t SEPARATOR_COUNT = 6;

// The list stands behind its own length, which takes two bytes. The sum is made in 64 bits, since
// an offset close to the 32-bit limit would otherwise wrap round to the start of the stream.
std::vector<uint8_t> ReadPropertyList(const DocReader& reader, uint32_t offset) {
    if (offset == NO_PROPERTIES)
        return {};
    constexpr size_t LENGTH_SIZE = 2;
    const std::vector<uint8_t> length = reader.ReadMain(offset, LENGTH_SIZE);
    return reader.ReadMain(uint64_t{offset} + LENGTH_SIZE,
                           qro_base::ByteReader(length).ReadUInt16());
}

}  // namespace

void DocSections::Read(const DocReader& reader) {
    headers_ = TextRange::ReadAll(reader, FIB::PLCF_HDD, FIB::HEADERS);

    const uint32_t length = reader.GetFIB().GetTextLength();
    const PositionTable table(reader.ReadTable(FIB::PLCF_SED), SECTION_RECORD_SIZE);
    int last = 0;
    for (size_t index = 0; index < table.GetCount(); ++index) {
        const auto end = std::min(static_cast<uint32_t>(table.GetPosition(index + 1)), length);
        // The ends must not go down, because the lookups are binary searches. Ends of 10, 7 and 20
        // in the file become 10, 10 and 20, which leaves the second section empty.
        last = std::max(last, static_cast<int>(end));
        qro_base::ByteReader record = table.GetRecord(index);
        record.Skip(OFFSET_IN_RECORD);
        sections_.push_back({last, record.ReadUInt32()});
    }
}

bool DocSections::IsSectionEnd(int position) const {
    return std::ranges::binary_search(sections_, position + 1, {}, &Section::end);
}

std::unique_ptr<SectionProperties> DocSections::MakeProperties(DocImportContext& context,
                                                               int position) const {
    if (sections_.empty())
        return nullptr;
    // The first section that ends behind the position. With ends of 10 and 20, position 9 gives
    // index 0 and position 10 gives index 1. Position 20 is behind both and is held to the last
    // index, 1.
    const auto found = std::ranges::upper_bound(sections_, position, {}, &Section::end);
    const auto index =
        std::min(static_cast<size_t>(found - sections_.begin()), sections_.size() - 1);
    const std::vector<uint8_t> list = ReadPropertyList(context.reader, sections_[index].offset);
    auto properties = std::make_unique<SectionProperties>(Sepx(context.document).Decode(list));
    AddHeaders(context, index, *properties);
    return properties;
}

void DocSections::AddHeaders(DocImportContext& context, size_t section,
                             SectionProperties& properties) const {
    for (size_t kind = 0; kind < std::size(HEADER_KINDS); ++kind) {
        const TextRange text = FindHeader(section, kind);
        if (text.start == text.end)
            continue;
        qro_write::Story& story =
            StoryBuilder::AddStory(context.document, HEADER_KINDS[kind].storyType);
        (properties.*HEADER_KINDS[kind].set)(story.GetId());
        DocStoryReader(context, story).Read(text.start, text.end);
    }
}

// Sections without text aren't in the document, but the next one goes on with their headers.
TextRange DocSections::FindHeader(size_t section, size_t kind) const {
    // For section 2 and kind 1 the index is 6 + 2 * 6 + 1 = 19. The walk goes back over empty
    // sections only, and ends at section 0 before the unsigned number could wrap.
    for (;; --section) {
        const size_t index = SEPARATOR_COUNT + section * std::size(HEADER_KINDS) + kind;
        // The last mark belongs to the file. A header without any other has none of its own.
        if (index < headers_.size() && headers_[index].end - headers_[index].start > 1)
            return {headers_[index].start, headers_[index].end - 1};
        if (section == 0 || !IsEmpty(section - 1))
            return {};
    }
}

bool DocSections::IsEmpty(size_t section) const {
    return sections_[section].end == (section == 0 ? 0 : sections_[section - 1].end);
}

}  // namespace qro_write_filter
