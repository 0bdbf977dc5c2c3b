#pragma once

#include <map>
#include <string>
#include <vector>

#include "ctrl/NativeInterface.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace edit_trial {

// What a person sees of a document, whatever page it stands on.
struct ShownDocument {
    // A paragraph or a table of the body.
    struct Block {
        int start;
        std::string content;   // words and how they look, distances, fields, pictures and notes
        std::string comments;  // how many are on it
        std::string numbers;   // in front of its paragraphs
        std::string items;     // the list levels of those that have words
    };
    // Headers, footers and paper of a section by the kind of page, which may be "first page". Empty
    // when no page begins in it.
    using Pages = std::map<std::string, std::string>;
    struct Section {
        int start;
        Pages pages;
    };

    // Lays out all pages.
    ShownDocument(qro_ctrl::NativeInterface& engine, qro_write_ctrl::WriteDocumentSession& session);

    std::vector<Block> blocks;
    std::vector<Section> sections;
};

// The first difference between pages of the same kind; empty when there is none.
std::string findDifference(const ShownDocument::Pages& before, const ShownDocument::Pages& after);

}  // namespace edit_trial
