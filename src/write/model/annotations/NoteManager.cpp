/*
 * Owns the notes of a document in two lists, one for each kind, with one set that knows the
 * members of both. Notes come in through Add and leave through Take, which keep lists and set in
 * step; those still listed at the end are deleted with the manager. The orders are counted from
 * positions in the lists, so they are right only after UpdateNotes has sorted these by the text.
 * Searches by range ask each note for its node and don't depend on the sorting.
 */
#include "write/model/annotations/NoteManager.h"

#include <algorithm>
#include <functional>

#include "base/DereferenceLess.h"
#include "write/model/TakeFromList.h"
#include "write/model/annotations/Note.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/NoteRefNode.h"

namespace qro_write {
namespace {

using NoteList = NoteManager::NoteList;

void DeleteNotes(const NoteList& notes) {
    for (const Note* note : notes)
        delete note;
}

// Those for which a node stands in a range, of any story if there is no root.
template <typename GetNode>
std::unique_ptr<NoteList> FindNotes(const NoteList& notes, const qro_text::Node* root, int start,
                                    int length, const GetNode& getNode) {
    std::unique_ptr<NoteList> found;
    for (Note* note : notes) {
        const qro_text::Node* node = getNode(*note);
        const int position = node ? NodeUtils::GetAbsStart(*node) : -1;
        // The node is tested first, since -1 could lie in a range that starts below zero. The
        // range is half open: start 10 and length 5 take positions 10 to 14.
        if (!node || position < start || position >= start + length ||
            (root && NodeUtils::GetRootNode(*node) != root))
            continue;
        // The list is made with the first match, which is why a search without one returns null.
        if (!found)
            found = std::make_unique<NoteList>();
        found->push_back(note);
    }
    return found;
}

const qro_text::Node* GetReference(const Note& note) {
    return note.GetNoteRefNode();
}

const qro_text::Node* GetPlace(const Note& note) {
    return note.GetPlace();
}

Note* FindNote(const NoteList& notes, int id) {
    const auto found = std::find_if(notes.begin(), notes.end(),
                                    [id](const Note* note) { return note->GetId() == id; });
    return found != notes.end() ? *found : nullptr;
}

Note* GetNoteAt(const NoteList& notes, int index) {
    return index >= 0 && index < static_cast<int>(notes.size()) ? notes[index] : nullptr;
}

const qro_text::CompositeNode* GetSection(const Note& note) {
    // Goes by the place, not the reference: a note in a text box counts in the section where the
    // outermost box is anchored.
    return NodeUtils::GetParentMatchedType(qro_text::NODE_SECTION, note.GetPlace());
}

int CountNumberedBeforeInSection(const NoteList& notes, const Note& note) {
    // Searches from the back, so that self + 1 is the note before this one in the text.
    const auto self = std::find(notes.rbegin(), notes.rend(), &note);
    if (self == notes.rend())
        return 0;
    const qro_text::CompositeNode* section = GetSection(note);
    // Stops at the nearest earlier note of another section. For notes in sections A, A, B, B, B,
    // the last one gets 2 if the two before it in B are numbered, and the notes of A aren't looked
    // at.
    const auto other = std::find_if(self + 1, notes.rend(), [section](const Note* before) {
        return GetSection(*before) != section;
    });
    return static_cast<int>(std::count_if(self + 1, other, std::mem_fn(&Note::IsNumbered)));
}

int CountNumberedBefore(const NoteList& notes, const Note& note) {
    // For a note that isn't listed the search ends at the end of the list, and all numbered notes
    // are counted.
    const auto self = std::find(notes.begin(), notes.end(), &note);
    return static_cast<int>(std::count_if(notes.begin(), self, std::mem_fn(&Note::IsNumbered)));
}

// Only notes whose text was copied along: others would have no reference.
NoteList CopyNotes(const NoteList& notes, const NoteManager::FindRoot& findCopiedRoot) {
    NoteList copies;
    for (const Note* note : notes) {
        const NoteRefNode* reference = note->GetNoteRefNode();
        const qro_text::CompositeNode* root = reference ? findCopiedRoot(*reference) : nullptr;
        auto* copiedReference = static_cast<NoteRefNode*>(
            root ? NodeUtils::FindCounterpart(*root, *reference) : nullptr);
        if (!copiedReference)
            continue;
        auto* copy = new Note(note->GetId(), note->GetNoteType());
        // Node and note point to each other, and both directions have to be set: the new note
        // starts without a reference, and the copied node must lead to the copy, not to the
        // source's note.
        copiedReference->SetNote(copy);
        copy->SetNoteRefNode(copiedReference);
        copies.push_back(copy);
    }
    return copies;
}

}  // namespace

void NoteFormat::Reset(bool footnote) {
    constexpr uint8_t DECIMAL = 0;
    constexpr uint8_t LOWER_ROMAN = 2;
    *this = footnote ? NoteFormat(1, PAGE_BOTTOM, CONTINUOUS, DECIMAL)
                     : NoteFormat(1, DOCUMENT_END, CONTINUOUS, LOWER_ROMAN);
}

NoteManager::NoteManager() : noteFormats_(std::make_shared<qro_common::Storage<NoteFormat>>()) {
    // These values don't matter, as Reset replaces the whole format before it is registered.
    NoteFormat format(1, 0, 0, 0);
    format.Reset(true);
    defaultFootNoteFormatIndex_ = AddNoteFormat(format);
    format.Reset(false);
    defaultEndNoteFormatIndex_ = AddNoteFormat(format);
}

// With a shared pool, the format indexes in the copied text mean the same here as in the source. A
// format that either manager adds later is in the pool of both.
NoteManager::NoteManager(const NoteManager& source, const FindRoot& findCopiedRoot)
    : noteFormats_(source.noteFormats_),
      defaultFootNoteFormatIndex_(source.defaultFootNoteFormatIndex_),
      defaultEndNoteFormatIndex_(source.defaultEndNoteFormatIndex_) {
    // The copies come in the order of the source's list, so they are sorted if that one was.
    for (Note* note : CopyNotes(source.footNotes_, findCopiedRoot))
        AddFootNote(*note);
    for (Note* note : CopyNotes(source.endNotes_, findCopiedRoot))
        AddEndNote(*note);
}

NoteManager::~NoteManager() {
    DeleteNotes(endNotes_);
    DeleteNotes(footNotes_);
}

void NoteManager::Add(NoteList& notes, Note& note) {
    // As one set serves both lists, a note that is among the footnotes is not added to the
    // endnotes as well, and the destructor deletes it once.
    if (listed_.insert(&note).second)
        notes.push_back(&note);
}

NoteManager::NoteList NoteManager::Take(NoteList& notes, const NoteList& leaving) {
    NoteList taken = TakeFromList(notes, leaving);
    // A note that has left can then be added again. A stale address would also keep out a new note
    // that happens to be allocated there.
    for (const Note* note : taken)
        listed_.erase(note);
    return taken;
}

void NoteManager::AddFootNote(Note& note) {
    Add(footNotes_, note);
}

void NoteManager::AddEndNote(Note& note) {
    Add(endNotes_, note);
}

void NoteManager::UpdateNotes() {
    // Compares the notes themselves through Note::operator<, which looks up their places in the
    // text as it is now. Text that is moved later needs another call.
    std::stable_sort(footNotes_.begin(), footNotes_.end(), qro_base::DereferenceLess());
    std::stable_sort(endNotes_.begin(), endNotes_.end(), qro_base::DereferenceLess());
}

void NoteManager::RemoveFootNote(Note& note) {
    Take(footNotes_, {&note});
}

void NoteManager::RemoveEndNote(Note& note) {
    Take(endNotes_, {&note});
}

void NoteManager::ClearFootNotes(const NoteList& notes) {
    Take(footNotes_, notes);
}

void NoteManager::ClearEndNotes(const NoteList& notes) {
    Take(endNotes_, notes);
}

void NoteManager::RemoveFootNotes(const NoteList& notes) {
    // Deletes what Take returns, not what was passed in: a note that isn't in this list is left
    // alone.
    DeleteNotes(Take(footNotes_, notes));
}

void NoteManager::RemoveEndNotes(const NoteList& notes) {
    DeleteNotes(Take(endNotes_, notes));
}

std::unique_ptr<NoteList> NoteManager::FindFootNotes(const qro_text::Node& root, int start,
                                                     int length) const {
    return FindNotes(footNotes_, &root, start, length, GetReference);
}

std::unique_ptr<NoteList> NoteManager::FindEndNotes(const qro_text::Node& root, int start,
                                                    int length) const {
    return FindNotes(endNotes_, &root, start, length, GetReference);
}

std::unique_ptr<NoteList> NoteManager::FindPlacedEndNotes(int start, int length) const {
    // Without a root, only the offset of the place decides. A note in a text box that is anchored
    // at 12 is found for start 10 and length 5, wherever it stands in the box.
    return FindNotes(endNotes_, nullptr, start, length, GetPlace);
}

Note* NoteManager::GetFootNote(int id) const {
    return FindNote(footNotes_, id);
}

Note* NoteManager::GetEndNote(int id) const {
    return FindNote(endNotes_, id);
}

Note* NoteManager::GetFootNoteFromIndex(int index) const {
    return GetNoteAt(footNotes_, index);
}

Note* NoteManager::GetEndNoteFromIndex(int index) const {
    return GetNoteAt(endNotes_, index);
}

int NoteManager::GetFootNoteSectionOrder(const Note& note) const {
    return CountNumberedBeforeInSection(footNotes_, note);
}

int NoteManager::GetEndNoteSectionOrder(const Note& note) const {
    return CountNumberedBeforeInSection(endNotes_, note);
}

int NoteManager::GetSectionOrder(const Note& note) const {
    // The type of the note picks the list to count in. A count is never negative, so -1 can only
    // mean another type.
    switch (note.GetNoteType()) {
        case Note::FOOTNOTE:
            return GetFootNoteSectionOrder(note);
        case Note::ENDNOTE:
            return GetEndNoteSectionOrder(note);
        default:
            return -1;
    }
}

int NoteManager::GetFootNoteDocumentOrder(const Note& note) const {
    return CountNumberedBefore(footNotes_, note);
}

int NoteManager::GetEndNoteDocumentOrder(const Note& note) const {
    return CountNumberedBefore(endNotes_, note);
}

int NoteManager::GetDocumentOrder(const Note& note) const {
    switch (note.GetNoteType()) {
        case Note::FOOTNOTE:
            return GetFootNoteDocumentOrder(note);
        case Note::ENDNOTE:
            return GetEndNoteDocumentOrder(note);
        default:
            return -1;
    }
}

const NoteFormat* NoteManager::GetNoteFormat(int index) const {
    return index >= 0 && index < noteFormats_->GetSize() ? noteFormats_->Get(index) : nullptr;
}

}  // namespace qro_write
