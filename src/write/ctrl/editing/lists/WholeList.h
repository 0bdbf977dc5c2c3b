#pragma once

#include <functional>
#include <vector>

#include "write/ctrl/editing/lists/ListParagraphs.h"

namespace qro_write_ctrl {

class EditScope;
class WriteDocumentSession;

// Lists all over a document often share their records. What a person takes for one list is less:
// bullets up to the next ordinary paragraph, and numbers as far as they count on from each other.

// Whether a paragraph is in its list by itself, and not through its style.
bool HasOwnList(const qro_write::Document& document, const ListParagraph& paragraph);

// The items of the lists that the paragraphs of a story are in; their lists share a definition.
std::vector<ListParagraph> CollectWholeLists(WriteDocumentSession& session, int storyId,
                                             const std::vector<ListParagraph>& paragraphs);

// Whether a person sees more in the list of a paragraph than items one below the other: it is that
// of a heading's style, has several levels, or goes on behind ordinary paragraphs.
bool IsOutline(WriteDocumentSession& session, int storyId, const ListParagraph& paragraph);

// A copy that other lists don't know of.
qro_write::NumberingDef CopyDefinition(const qro_write::Document& document,
                                       const qro_write::NumberingDef& definition);

// Gives such items a definition that nothing else uses, and lists of their own. Each keeps its
// level and its number; the change is made to every new list.
void MoveToOwnLists(EditScope& scope, int storyId, const std::vector<ListParagraph>& items,
                    int definition, const std::function<void(qro_write::NumberingIns&)>& change);

}  // namespace qro_write_ctrl
