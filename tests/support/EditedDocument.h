#pragma once

#include <string>

#include "support/DocumentBuilder.h"
#include "support/TestNativeInterface.h"
#include "write/ctrl/actions/ActionIds.h"
#include "write/ctrl/session/WriteDocumentSession.h"

namespace test_support {

// A document as the host edits it: with a facade, a view and a background layout. The builder fills
// it before the first command.
class EditedDocument {
public:
    EditedDocument();
    // With other file formats, for one.
    using ContextMaker = qro_ctrl::ActionContext* (*)(qro_ctrl::NativeInterface&);
    explicit EditedDocument(ContextMaker makeContext);
    ~EditedDocument();
    EditedDocument(const EditedDocument&) = delete;
    EditedDocument& operator=(const EditedDocument&) = delete;

    // Completes the document like one that was read, and lays it out.
    void Open();
    // Selects text of a story; a negative id is the main story.
    void Select(int start, int end, int storyId = -1);

    template <typename... Values>
    bool Run(unsigned int actionId, const Values&... values) {
        return interface.Run(0, actionId, id_, values...);
    }
    // Runs a command. If it does something, the command is undone, redone and undone again, then
    // redone: text, formats, list numbers and drawn pages have to be those from before or after it.
    template <typename... Values>
    bool RunReversibly(unsigned int actionId, const Values&... values) {
        const std::string before = Describe();
        const bool done = Run(actionId, values...);
        if (done)
            ExpectReversible(before);
        else
            Expect("refused", before);
        return done;
    }

    // The same for a command that has just run, whatever it answered.
    void ExpectReversible(const std::string& before);

    // The document, and what its pages show.
    std::string Describe();
    // The pages are those of a layout from the start.
    void ExpectFreshPages();
    std::string GetText(int storyId = -1);

    TestNativeInterface interface;

private:
    int Start(ContextMaker makeContext);
    void Expect(const std::string& step, const std::string& state);

    const int id_;

public:
    qro_write_ctrl::WriteDocumentSession& session;
    DocumentBuilder builder;
};

}  // namespace test_support
