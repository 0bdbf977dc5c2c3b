#pragma once

#include <set>

namespace qro_write_ctrl {

class WriteDocumentSession;

// Counts and lays out the paragraphs of list definitions again, in all stories, after the record of
// one of them or of a list has changed.
void RecountLists(WriteDocumentSession& session, std::set<int> definitions);

}  // namespace qro_write_ctrl
