#pragma once

#include <memory>

#include "write/ctrl/editing/clipboard/ClipContents.h"
#include "write/model/formats/SectionProperties.h"

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;

// Sections that were copied show the headers and footers that they showed, wherever they are
// pasted.

// The pages of copied text that was no whole section. Files need some; whoever reads these again
// knows them.
qro_write::SectionProperties getNoPages();
bool areNoPages(const qro_write::SectionProperties& pages);

// Names them in the sections of the clip, which were copied from this one on, and copies their text
// for other documents.
void copyHeaders(const qro_write::Document& document, int sectionIndex, ClipContents& clip);

// The same for a first section of several of which only the end was copied: it goes on in the one
// that it is pasted into.
void markFirstPart(qro_text::CompositeNode& body);
void findFirstPart(ClipContents& clip);

// For a clip from a document whose even pages show the same as the others.
void showHeadersOnEvenPages(const ClipContents& clip);

// Gives a document whose body was made of the clip's content copies of them.
void addCopiedHeaders(WriteDocumentSession& session, const ClipContents& clip);

// Sections don't go on in the one that they are pasted into: it is parted there. Answers where they
// begin, or -1 when the place doesn't take them.
int makePlaceForSections(EditScope& scope, const ClipContents& clip, const qro_write::Story& body,
                         int position);
// Names the headers and footers in a copy of the clip's content, which is going to be inserted
// there. In the document that they were copied from, they stay the same.
bool settleHeaders(EditScope& scope, const ClipContents& clip, const qro_write::Story& body,
                   int position, qro_text::CompositeNode& content);
// The pages of the last section in it.
qro_write::SectionProperties getLastPages(const qro_text::CompositeNode& content);
// When sections came to the end of the document, only a mark is left behind them. It belongs to the
// last one, whose pages are given, and is no empty page of its own. Answers where the text ends
// now.
int settleDocumentEnd(EditScope& scope, const qro_write::Story& body, int end,
                      qro_write::SectionProperties pages);

}  // namespace qro_write_ctrl
