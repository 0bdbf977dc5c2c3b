/*
 * Declares the writer that appends a section's settings to a list of modifiers, with the document
 * taken from the export context.
 */
#pragma once

#include "write/model/Forward.h"

namespace qro_write_filter {

class DocExportContext;
class PrlWriter;

// Turns the settings of sections into modifiers.
class SectionPropertiesWriter {
public:
    explicit SectionPropertiesWriter(DocExportContext& context) : context_(context) {}

    void Write(const qro_write::SectionProperties& section, PrlWriter& list) const;

private:
    void WriteBorders(const qro_write::SectionProperties& section, PrlWriter& list) const;
    void WriteNotes(const qro_write::SectionProperties& section, PrlWriter& list) const;

    // Held by reference, so the context must outlive the writer.
    DocExportContext& context_;
};

}  // namespace qro_write_filter
