#include "write/filter/docx/write/DocxExportContext.h"

#include "common/OleData.h"
#include "write/filter/docx/write/WriteRelationManager.h"

namespace qro_write_filter {

namespace {

template <class Key>
int GetId(std::map<Key, int>& ids, const Key& key) {
    return ids.try_emplace(key, static_cast<int>(ids.size()) + 1).first->second;
}

}  // namespace

DocxExportContext::DocxExportContext(qro_filter::DocumentSession& session,
                                     qro_filter::IBitmapBuilder* bitmapBuilder)
    : session(session), bitmapBuilder(bitmapBuilder) {}

int DocxExportContext::GetAnnotationId(const qro_text::Annotation& annotation) {
    return GetId(annotationIds_, &annotation);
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

}  // namespace qro_write_filter
