#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "write/filter/docx/read/story/CommentedFileHandler.h"
#include "write/model/formats/NoteFormat.h"

namespace qro_filter {
class IFilterListener;
}

namespace qro_write_filter {

// Reads the main part: the body with its sections, and the references to notes and comments, whose
// texts have been read before.
class DocumentFileHandler final : public CommentedFileHandler {
public:
    DocumentFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                        RelationshipMap* relationships, qro_write::Document& document,
                        DocxFilterContext& context, qro_filter::IFilterListener* listener,
                        int step);
    ~DocumentFileHandler() override;

    // Whether the document has the whole body.
    bool IsComplete() const { return complete_; }

protected:
    void DeleteRefRun(qro_text::CompositeNode& removed) override;

    // The body and its sections.
    QRO_DOCX_START(Body);
    QRO_DOCX_END(Body);
    QRO_DOCX_END(P) override;
    QRO_DOCX_START(SectPr);
    QRO_DOCX_END(SectPr);

    // Properties of sections: DocumentSections.cpp.
    QRO_DOCX_START(PgSz);
    QRO_DOCX_START(PgMar);
    QRO_DOCX_START(PaperSrc);
    QRO_DOCX_START(PgBorder);
    QRO_DOCX_END(PgBorder);
    QRO_DOCX_START(LnNumType);
    QRO_DOCX_START(PgNumType);
    QRO_DOCX_START(Cols);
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
    QRO_DOCX_START(FormProt);
    QRO_DOCX_START(NoEndNote);
    QRO_DOCX_START(RtlGutter);
    QRO_DOCX_START(TitlePg);
    QRO_DOCX_START(Bidi) override;
    QRO_DOCX_START(TextDirection) override;
    QRO_DOCX_START(VAlign) override;

    // References: DocumentReferences.cpp.
    QRO_DOCX_START(FootnoteReference);
    QRO_DOCX_START(EndnoteReference);
    void RegisterNotes();

private:
    void AddSectionElements();
    void AddReferenceElements();
    void OpenSection(int capacity);
    void CloseSection();
    using SetStory = void (qro_write::SectionProperties::*)(int storyId);
    void SetHeaderStory(const XMLAttributes& attributes, SetStory setDefault, SetStory setEven,
                        SetStory setFirst);
    void AppendNoteReference(const std::map<std::u16string, qro_write::Note*>& notes,
                             const XMLAttributes& attributes);
    void ForgetNoteReference(const qro_text::Node& node);
    // Leaves the note to a later reference, or to the document.
    void GiveBack(std::unique_ptr<qro_write::Note> note);

    // Null outside "sectPr".
    std::unique_ptr<qro_write::SectionProperties> sectionProperties_;
    // Set by "sectPr": the paragraph that is open is the last one of its section.
    bool sectionClosed_ = false;
    qro_write::NoteFormat noteFormat_{1, 0, 0, 0};
    bool complete_ = false;

    // What references have claimed, in their order, until the document takes it.
    std::vector<std::unique_ptr<qro_write::Note>> pendingNotes_;
};

}  // namespace qro_write_filter
