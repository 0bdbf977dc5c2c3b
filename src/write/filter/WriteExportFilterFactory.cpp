/*
 * Makes the filter for a format as a new object that nothing here keeps, and answers null for a
 * format without one.
 */
#include "write/filter/WriteExportFilterFactory.h"

#include "write/filter/doc/write/DocExporter.h"
#include "write/filter/docx/write/DocxExporter.h"
#include "write/filter/docx/write/DocxStoryExporters.h"
#include "write/filter/html/write/HtmlExportFilter.h"
#include "write/filter/text/TextExportFilter.h"

namespace qro_write_filter {

// Stays null until somebody sets it, and until then PDF counts as a format without a filter.
qro_filter::ExportFilter* (*WriteExportFilterFactory::createPdfFilter)() = nullptr;

qro_filter::ExportFilter* WriteExportFilterFactory::Create(int format) {
    switch (format) {
        case DOC:
            return new DocExporter;
        case DOCX:
            // DocxExporter gets a way to make its story exporters: the shared objects pass through
            // by reference, whatever their number.
            return new DocxExporter([](auto&... shared) -> std::unique_ptr<DocxStoryParts> {
                return std::make_unique<DocxStoryExporters>(shared...);
            });
        case HTML:
            return new HtmlExportFilter;
        case TEXT:
            return new TextExportFilter;
        case PDF:
            return createPdfFilter ? createPdfFilter() : nullptr;
        default:
            return nullptr;
    }
}

}  // namespace qro_write_filter
