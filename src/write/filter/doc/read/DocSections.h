#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "write/filter/doc/read/TextRange.h"
#include "write/model/Forward.h"

namespace qro_write_filter {

class DocReader;
struct DocImportContext;

// The sections of the main text, with their headers and footers.
class DocSections {
public:
    void Read(const DocReader& reader);

    // Whether a page break at this position ends a section.
    bool IsSectionEnd(int position) const;
    // The properties of the section that this position is in, with the stories of its headers and
    // footers, which are made with it. Null in a file without sections.
    std::unique_ptr<qro_write::SectionProperties> MakeProperties(DocImportContext& context,
                                                                 int position) const;

private:
    struct Section {
        int end;          // the position behind its last character
        uint32_t offset;  // of its properties in the main stream
    };

    void AddHeaders(DocImportContext& context, size_t section,
                    qro_write::SectionProperties& properties) const;
    // The text of a header, by its place among those of a section. Empty when there is none.
    TextRange FindHeader(size_t section, size_t kind) const;
    bool IsEmpty(size_t section) const;

    std::vector<Section> sections_;  // in the order of their ends
    // Six for each section, behind six for the separators of notes.
    std::vector<TextRange> headers_;
};

}  // namespace qro_write_filter
