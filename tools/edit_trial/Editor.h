#pragma once

#include <functional>
#include <random>
#include <string>

#include "BystanderCheck.h"
#include "RedrawCheck.h"
#include "ShownDocument.h"
#include "ctrl/NativeInterface.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace qro_write_ctrl {
class WriteNativeInterface;
}

namespace edit_trial {

// What the commands of a trial edit with: a document as the host has it, and chance.
class Editor {
public:
    Editor(qro_ctrl::NativeInterface& engine, qro_write_ctrl::WriteDocumentSession& session,
           unsigned int seed)
        : engine_(engine),
          session_(session),
          redraw_(engine, session),
          bystanders_(engine, session),
          random_(seed) {}

    // From 0 to the count, exclusively.
    int Pick(int count) { return static_cast<int>(random_() % static_cast<unsigned int>(count)); }
    bool PickBool() { return Pick(2) == 1; }

    // Sends a command as the host does.
    template <typename... Values>
    bool Run(unsigned int actionId, const Values&... values) {
        constexpr int WORD_PROCESSOR = 0;
        const auto run = [&] {
            return engine_.Run(WORD_PROCESSOR, actionId, static_cast<int>(session_.GetDocumentId()),
                               values...);
        };
        return isWatched_ ? bystanders_.Run(actionId, [&] { return redraw_.Run(run); }) : run();
    }
    // Whether the screen, and what wasn't selected, are compared before and after each command.
    // This completes all pages first.
    void Watch(bool isWatched) { isWatched_ = isWatched; }
    // What went wrong with a command by itself; empty when nothing did.
    const std::string& GetFault() const {
        return !ownFault_.empty()                ? ownFault_
               : !bystanders_.GetFault().empty() ? bystanders_.GetFault()
                                                 : redraw_.GetFault();
    }
    // For commands that know what must come of them. The first fault stays.
    void Report(const std::string& fault) {
        if (ownFault_.empty())
            ownFault_ = fault;
    }

    // Types over what is selected.
    bool Type(const std::u16string& text, int breakKind = 0);
    // Taps into a word and corrects it like the keyboard of a phone, which sends all of it for each
    // letter.
    bool CorrectWord();
    // Taps behind a letter, types on, switches bold on for a word, and off again.
    bool TypeInBold();
    // Deletes what is selected, or the character before or behind the caret.
    bool Delete(bool forward);
    // Pastes what was copied last.
    bool Paste();

    // Exports the first page while those behind the caret are still missing.
    bool ExportAPage();
    // Tries a change out, as the host does while a dialog is open: kept, left as it is, or undone.
    bool Preview(const std::function<bool()>& change);

    // Drags any grip of the table at the selection, if it can be seen.
    bool DragTable();

    // Puts the caret anywhere in a story, or selects some text.
    void SelectAnything();
    void Select(int storyId, int start, int end);

    qro_write_ctrl::WriteDocumentSession& GetSession() { return session_; }
    qro_write_ctrl::WriteNativeInterface& GetHost();
    // What a person sees now.
    ShownDocument Show() { return {engine_, session_}; }

private:
    // Types a word at a place as such a keyboard does.
    bool Compose(int start, const std::u16string& word);

    qro_ctrl::NativeInterface& engine_;
    qro_write_ctrl::WriteDocumentSession& session_;
    RedrawCheck redraw_;
    BystanderCheck bystanders_;
    bool isWatched_ = false;
    std::string ownFault_;
    std::mt19937 random_;
};

}  // namespace edit_trial
