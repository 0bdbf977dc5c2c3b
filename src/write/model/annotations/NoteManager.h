#pragma once

#include <functional>
#include <memory>
#include <unordered_set>
#include <vector>

#include "base/NonCopyable.h"
#include "common/Storage.h"
#include "write/model/Forward.h"
#include "write/model/formats/NoteFormat.h"

namespace qro_text {
class CompositeNode;
class Node;
}  // namespace qro_text

namespace qro_write {

// The footnotes and endnotes of a document, and the pool of their formats. The searches need the
// notes in text order: call UpdateNotes after adding. Lists are null when nothing was found.
class NoteManager : public qro_base::NonCopyable {
public:
    using NoteList = std::vector<Note*>;
    // Finds the copy of the tree that the source's node is in; null when it was left out.
    using FindRoot = std::function<qro_text::CompositeNode*(const qro_text::Node& original)>;

    NoteManager();
    // Shares the source's formats, and has the notes that are referenced in copied stories.
    NoteManager(const NoteManager& source, const FindRoot& findCopiedRoot);
    ~NoteManager() override;

    const NoteList& GetFootNotes() const { return footNotes_; }
    const NoteList& GetEndNotes() const { return endNotes_; }
    int GetFootNoteCount() const { return static_cast<int>(footNotes_.size()); }
    int GetEndNoteCount() const { return static_cast<int>(endNotes_.size()); }

    // Adopt the note, which may already be listed.
    void AddFootNote(Note& note);
    void AddEndNote(Note& note);
    void UpdateNotes();

    // Take notes out of the list; they are then the caller's.
    void RemoveFootNote(Note& note);
    void RemoveEndNote(Note& note);
    void ClearFootNotes(const NoteList& notes);
    void ClearEndNotes(const NoteList& notes);
    // Delete those of the notes that are listed.
    void RemoveFootNotes(const NoteList& notes);
    void RemoveEndNotes(const NoteList& notes);

    // The notes that are referenced in a range of the story with this root.
    std::unique_ptr<NoteList> FindFootNotes(const qro_text::Node& root, int start,
                                            int length) const;
    std::unique_ptr<NoteList> FindEndNotes(const qro_text::Node& root, int start, int length) const;
    // The same with those of text boxes that are anchored there, whatever story that is in.
    std::unique_ptr<NoteList> FindPlacedEndNotes(int start, int length) const;
    // Null when there is none.
    Note* GetFootNote(int id) const;
    Note* GetEndNote(int id) const;
    Note* GetFootNoteFromIndex(int index) const;
    Note* GetEndNoteFromIndex(int index) const;

    // How many numbered notes of its type stand before a note in its section.
    int GetFootNoteSectionOrder(const Note& note) const;
    int GetEndNoteSectionOrder(const Note& note) const;
    int GetSectionOrder(const Note& note) const;
    // How many numbered notes of its type stand before a note in the document.
    int GetFootNoteDocumentOrder(const Note& note) const;
    int GetEndNoteDocumentOrder(const Note& note) const;
    int GetDocumentOrder(const Note& note) const;

    // The index of the format in the pool.
    int AddNoteFormat(const NoteFormat& format) { return noteFormats_->Register(format); }
    // Null for an index that the pool doesn't have.
    const NoteFormat* GetNoteFormat(int index) const;
    qro_common::Storage<NoteFormat>& GetNoteFormats() const { return *noteFormats_; }
    int GetDefaultFootNoteFormatIndex() const { return defaultFootNoteFormatIndex_; }
    int GetDefaultEndNoteFormatIndex() const { return defaultEndNoteFormatIndex_; }

private:
    void Add(NoteList& notes, Note& note);
    NoteList Take(NoteList& notes, const NoteList& leaving);

    std::shared_ptr<qro_common::Storage<NoteFormat>> noteFormats_;
    int defaultFootNoteFormatIndex_;
    int defaultEndNoteFormatIndex_;
    NoteList endNotes_;
    NoteList footNotes_;
    // Those in either list: documents may have many thousands.
    std::unordered_set<const Note*> listed_;
};

}  // namespace qro_write
