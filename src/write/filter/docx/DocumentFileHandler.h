#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "write/filter/docx/ContentFileHandler.h"
#include "write/model/Cols.h"
#include "write/model/NoteFormat.h"

namespace qro_filter {
class IFilterListener;
}

namespace qro_write_filter {

// Reads the main part: the body with its sections, and the references to notes and comments, whose
// texts have been read before.
class DocumentFileHandler final : public ContentFileHandler {
public:
    DocumentFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                        RelationshipMap* relationships, qro_write::Document& document,
                        DocxFilterContext& context, qro_filter::IFilterListener* listener,
                        int step);
    ~DocumentFileHandler() override;

protected:
    void DeleteRefRun(qro_text::CompositeNode& removed) override;

    // The body and its sections.
    QRO_DOCX_START(Body);
    QRO_DOCX_END(Body);
    QRO_DOCX_END(P) override;
    QRO_DOCX_START(SectPr);
    QRO_DOCX_END(SectPr);
    QRO_DOCX_START(PgSz);
    QRO_DOCX_START(PgMar);
    QRO_DOCX_START(PaperSrc);
    QRO_DOCX_START(PgBorder);
    QRO_DOCX_END(PgBorder);
    QRO_DOCX_START(LnNumType);
    QRO_DOCX_START(PgNumType);
    QRO_DOCX_START(Cols);
    QRO_DOCX_END(Cols);
    QRO_DOCX_START(Col);
    QRO_DOCX_START(DocGrid);
    QRO_DOCX_START(HeaderReference);
    QRO_DOCX_START(FooterReference);
    QRO_DOCX_START(FootnotePr);
    QRO_DOCX_END(FootnotePr);
    QRO_DOCX_START(EndnotePr);
    QRO_DOCX_END(EndnotePr);
    QRO_DOCX_START(NumFmt);
    QRO_DOCX_START(NumRestart);
    QRO_DOCX_START(NumStart);
    QRO_DOCX_START(Pos);
    QRO_DOCX_START(Type);
    QRO_DOCX_START(NoEndNote);
    QRO_DOCX_START(RtlGutter);
    QRO_DOCX_START(TitlePg);
    QRO_DOCX_START(Bidi) override;
    QRO_DOCX_START(TextDirection) override;
    QRO_DOCX_START(VAlign) override;

    // References: DocumentReferences.cpp.
    QRO_DOCX_START(FootnoteReference);
    QRO_DOCX_START(EndnoteReference);
    QRO_DOCX_START(CommentRangeStart);
    QRO_DOCX_START(CommentRangeEnd);
    QRO_DOCX_START(CommentReference);
    void RegisterNotes();
    void RegisterComments();

private:
    void AddSectionElements();
    void AddReferenceElements();
    void OpenSection(int capacity);
    void CloseSection();

    qro_filter::IFilterListener* listener_;
    int step_;

    // Null outside "sectPr".
    std::unique_ptr<qro_write::SectionProperties> sectionProperties_;
    // Set by "sectPr": the paragraph that is open is the last one of its section.
    bool sectionClosed_ = false;
    qro_write::Cols cols_;
    qro_write::NoteFormat noteFormat_;

    // In the order of their references.
    std::vector<std::unique_ptr<qro_write::Note>> pendingFootnotes_;
    std::vector<std::unique_ptr<qro_write::Note>> pendingEndnotes_;
    // By comment id.
    std::map<int, DocxAnnotationRange> commentRanges_;
    std::map<int, qro_write::CommentRefNode*> commentReferences_;
    std::vector<std::unique_ptr<qro_write::Comment>> pendingComments_;
};

}  // namespace qro_write_filter
