#include "write/filter/docx/write/DocxExportContext.h"

#include <algorithm>

#include "common/OleData.h"
#include "ctrl/DocumentSession.h"
#include "write/filter/docx/write/WriteRelationManager.h"
#include "write/model/Document.h"
#include "write/model/annotations/InsertedFile.h"
#include "write/model/annotations/KeptRange.h"
#include "write/model/annotations/NoteManager.h"

namespace qro_write_filter {

namespace {

template <class Key>
int GetId(std::map<Key, int>& ids, const Key& key, int firstId = 1) {
    return ids.try_emplace(key, static_cast<int>(ids.size()) + firstId).first->second;
}

int CountNotes(qro_filter::DocumentSession& session) {
    const auto& document = static_cast<const qro_write::Document&>(*session.GetDocument());
    const qro_write::NoteManager& notes = document.GetNoteManager();
    return static_cast<int>(std::max(notes.GetFootNotes().size(), notes.GetEndNotes().size()));
}

}  // namespace

DocxExportContext::DocxExportContext(qro_filter::DocumentSession& session,
                                     qro_filter::IBitmapBuilder* bitmapBuilder)
    : session(session), bitmapBuilder(bitmapBuilder), firstAnnotationId_(CountNotes(session) + 1) {}

int DocxExportContext::GetAnnotationId(const qro_text::Annotation& annotation) {
    return GetId(annotationIds_, &annotation, firstAnnotationId_);
}

int DocxExportContext::GetNumberingId(int numberingInstance) {
    return GetId(numberingIds_, numberingInstance);
}

void DocxExportContext::AddUsedFont(int fontIndex) {
    if (knownFonts_.insert(fontIndex).second)
        usedFonts_.push_back(fontIndex);
}

int DocxExportContext::AddEmbeddedObject(const qro_common::OleData& object) {
    const int number = relations->TakeNumber();
    embeddedObjects_.emplace(relations->AddOleRelation(object.GetKind()), &object);
    return number;
}

int DocxExportContext::AddInsertedFile(const qro_write::KeptRange& place) {
    using Kind = WriteRelationManager::AddressKind;
    const qro_write::InsertedFile& file = *place.file;
    if (!file.address.empty()) {
        const bool isChapter = place.kind == qro_write::KeptRange::SUB_DOCUMENT;
        return relations->AddAddress(isChapter ? Kind::SUB_DOCUMENT : Kind::INSERTED_FILE,
                                     file.address);
    }
    const std::string name =
        "afchunk" + std::to_string(insertedFiles_.size() + 1) + "." + file.extension;
    insertedFiles_.emplace(name, &file);
    return relations->AddInsertedFile(name);
}

}  // namespace qro_write_filter
