#pragma once

#include <string>
#include <vector>

#include "text/formats/RunFormat.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace edit_trial {

// What a person knows of a text: its letters and how each of them looks, and what hangs on them.
// Whoever corrects a word expects all of it to stay around the word, and to hang on it still.
class TypingCheck {
public:
    // The word lies in the focused story. An empty one is a place to type at.
    TypingCheck(qro_write_ctrl::WriteDocumentSession& session, int start, int end);

    // Whether the word is nothing but letters, and such a place lies beside letters or blanks.
    bool IsPlain() const { return isPlain_; }
    const std::u16string& GetWord() const { return word_; }
    // What isn't as expected once the word is another one; empty when all is.
    std::string FindFault(const std::u16string& word) const;

private:
    struct Letter {
        char16_t unit;
        // Without the mark of direction where it comes from the words beside: on blanks, numbers
        // and punctuation.
        qro_text::RunFormat look;
        bool operator==(const Letter&) const = default;
    };
    // A bookmark or the text of a comment.
    struct Place {
        std::string name;
        int start;
        int end;
        bool operator==(const Place&) const = default;
    };

    // The one that holds the selection. Of a header it's the original: an edit moves the selection
    // to the copy that a page shows, whose page numbers are others.
    const qro_write::Story& GetStory() const;
    // Nobody sees what a field computes from, nor taps into it.
    bool IsHidden(int position) const;
    std::vector<Letter> ReadLetters() const;
    std::vector<Place> ReadPlaces() const;

    qro_write_ctrl::WriteDocumentSession& session_;
    int start_;
    int end_;
    bool isPlain_ = true;
    std::u16string word_;
    std::vector<Letter> letters_;
    std::vector<Place> places_;
};

}  // namespace edit_trial
