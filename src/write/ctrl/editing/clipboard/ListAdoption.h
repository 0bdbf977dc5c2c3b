#pragma once

#include <map>

#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Gives a document the lists of another one, which may name styles there. They count for
// themselves.
class ListAdoption {
public:
    ListAdoption(const qro_write::Document& source, const qro_write::Document& target);

    // What a paragraph of the source says about numbering, as the target has to say it.
    int Adopt(int reference);

private:
    int AdoptList(int index);
    int AdoptDefinition(int list, int index);
    int AdoptLevel(int index) const;

    const qro_write::Document& source_;
    qro_write::NumberingManager& target_;
    // By their indices in the source.
    std::map<int, int> lists_;
    std::map<int, int> definitions_;
};

// A run format without the style that it names.
int dropStyle(int runFormat, const qro_write::Document& document);

}  // namespace qro_write_ctrl
