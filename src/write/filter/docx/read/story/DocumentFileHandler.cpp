#include "write/filter/docx/read/story/DocumentFileHandler.h"

#include <utility>

#include "base/environment/CleanUp.h"
#include "text/nodes/ParagraphNode.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/annotations/Note.h"
#include "write/model/formats/SectionProperties.h"
#include "write/model/nodes/CellDirection.h"
#include "write/model/nodes/SectionNode.h"

namespace qro_write_filter {

using qro_text::CompositeNode;
using qro_write::SectionNode;

namespace {

// Room for a section while it is read, and what is left of it afterwards. Most documents have one.
constexpr int FIRST_SECTION_CAPACITY = 300000;
constexpr int SECTION_CAPACITY = 100000;
constexpr int SECTION_SPARE = 1024;

}  // namespace

// The body is one step of the import, which the driver reports.
DocumentFileHandler::DocumentFileHandler(qro_base::ZipFile& package, qro_xml::XMLSource& source,
                                         RelationshipMap* relationships,
                                         qro_write::Document& document, DocxFilterContext& context,
                                         qro_filter::IFilterListener*, int)
    : CommentedFileHandler(package, source, relationships, document, context) {
    elements_.Add(u"body", &DocumentFileHandler::StartBody);
    // Some documents have several bodies, whose texts follow each other.
    elements_.AddEnd(u"document", &DocumentFileHandler::EndBody);
    elements_.Add(u"sectPr", &DocumentFileHandler::StartSectPr, &DocumentFileHandler::EndSectPr);
    AddSectionElements();
    AddReferenceElements();
}

// A part that ended early leaves notes to which its text still refers.
DocumentFileHandler::~DocumentFileHandler() {
    const qro_base::CleanUp cleanUp;
    for (auto& note : pendingNotes_)
        GiveBack(std::move(note));
}

void DocumentFileHandler::StartBody(std::u16string&, std::u16string&, XMLAttributes&) {
    if (complete_ || text_.frames.GetKind() != ContentFrames::NONE)
        return;
    OpenStory(*document_.GetMainStory());
    OpenSection(FIRST_SECTION_CAPACITY);
}

void DocumentFileHandler::EndBody(std::u16string&, std::u16string&) {
    if (text_.frames.GetKind() != ContentFrames::SECTION)
        return;
    // Behind a section break or a table there must be a place for the caret, and beside a file.
    if (text_.frames.GetTextLength() > 0 || insertedFiles_.HasFiles(*text_.GetStory()))
        text_.frames.EnsureParagraph();
    CloseSection();
    CloseStory(qro_text::NODE_BODY);
    RegisterFields();
    RegisterNotes();
    RegisterComments();
    complete_ = true;
}

void DocumentFileHandler::EndP(std::u16string&, std::u16string&) {
    const bool endsSection =
        sectionClosed_ && text_.frames.GetOuterKind() == ContentFrames::SECTION;
    if (!CloseParagraph(endsSection) || !endsSection)
        return;
    CloseSection();
    OpenSection(SECTION_CAPACITY);
    sectionClosed_ = false;
}

void DocumentFileHandler::OpenSection(int capacity) {
    text_.frames.Push(ContentFrames::SECTION, std::make_unique<SectionNode>(capacity, 0));
}

void DocumentFileHandler::CloseSection() {
    std::unique_ptr<CompositeNode> section = text_.frames.Pop(ContentFrames::SECTION);
    section->Pack(SECTION_SPARE);
    if (text_.frames.GetNode()->Append(section.get(), nullptr))
        section.release();
}

void DocumentFileHandler::StartSectPr(std::u16string&, std::u16string&, XMLAttributes&) {
    if (sectionProperties_) {
        elements_.Skip();
        return;
    }
    sectionProperties_ = std::make_unique<qro_write::SectionProperties>();
    sectionProperties_->SetProtected(true);
    sectionProperties_->SetPageSizeGiven(false);
    sectionProperties_->SetMarginsGiven(false);
    PushScope(SECTION_SCOPE);
}

// The text of a shape has no sections.
void DocumentFileHandler::EndSectPr(std::u16string&, std::u16string&) {
    if (!PopScope(SECTION_SCOPE))
        return;
    sectionProperties_->MakeRoomForText();
    if (CompositeNode* found = text_.frames.Find(ContentFrames::SECTION)) {
        auto& section = static_cast<SectionNode&>(*found);
        section.SetSectionProperties(sectionProperties_.release());
        qro_write::letCellsFollowPage(section, document_);
        sectionClosed_ = true;
    }
    sectionProperties_.reset();
}

}  // namespace qro_write_filter
