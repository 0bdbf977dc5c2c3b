#pragma once

#include <string>
#include <string_view>

#include "ctrl/filter/ImportFilter.h"
#include "text/formats/RunFormat.h"
#include "write/model/Forward.h"

namespace qro_base {
class BufferedReader;
}
namespace qro_text {
class ParagraphNode;
}

namespace qro_write_filter {

// Opens a plain text: every line becomes a paragraph.
class TextImportFilter final : public qro_filter::ImportFilter {
public:
    // A longer line goes on in a paragraph of its own.
    static constexpr size_t MAXIMUM_PARAGRAPH_LENGTH = 65536;

    int GetType() override;
    // False when the text couldn't be read as it is: a line was cut, or the user has stopped.
    bool DoFilter() override;
    int GetStepTotal() override { return 4; }

private:
    // The encoding is UTF-16BE unless the request names another one.
    int Read(const qro_filter::ImportRequest& request,
             const qro_filter::FilterProgress& progress) override;
    void InitFormats(qro_write::Document& document);
    void InitSectionProperties(qro_write::Document& document, qro_write::SectionNode& section);
    // The time of the last change is that of the file.
    void InitDocumentProperties(qro_write::Document& document);

    void ReadLines(qro_base::BufferedReader& reader, qro_write::SectionNode& section);
    // Empties the text. False when the user has asked to stop.
    bool AppendLine(qro_write::SectionNode& section, std::u16string& text);
    bool AppendParagraph(qro_write::SectionNode& section, std::u16string& text);
    // Cuts the text where its script or its direction changes.
    void AppendRuns(qro_text::ParagraphNode& paragraph, std::u16string_view text);
    int GetRunFormatIndex(bool complexScript, bool rightToLeft) const;

    std::string encoding_;
    bool isRightToLeftUI_ = false;
    qro_write::FormatManager* formats_ = nullptr;
    // What all runs have in common, and the format of empty paragraphs and paragraph marks.
    qro_text::RunFormat runFormat_;
    int runFormatIndex_ = -1;
    int paragraphFormatIndex_ = -1;
    int paragraphCount_ = 0;
    bool hasCutLine_ = false;
};

}  // namespace qro_write_filter
