/*
 * Checks how an undo manager groups actions into steps, in which order it runs their edits and
 * when it deletes them. Each NamedEdit appends a sign and its name to a shared log: - for undone,
 * + for redone and ~ for deleted. Add turns a string into one action per letter, and Take returns
 * the log and empties it, so an expected string shows what has run since the last Take.
 */
#include "ctrl/actions/UndoManager.h"

#include <gtest/gtest.h>

#include <new>
#include <string>

namespace {

using qro_ctrl::ActionEdit;
using qro_ctrl::UndoableEdit;
using qro_ctrl::UndoManager;

// Writes its name down when it is undone, redone or deleted.
class NamedEdit : public UndoableEdit {
public:
    NamedEdit(char name, std::string& log) : name_(name), log_(log) {}
    ~NamedEdit() override { log_ += {'~', name_}; }

    void Undo() override { log_ += {'-', name_}; }
    void Redo() override { log_ += {'+', name_}; }
    bool IsSignificant() override { return true; }
    int GetId() override { return name_; }

private:
    char name_;
    std::string& log_;
};

class UndoManagerTest : public testing::Test {
protected:
    // A capital is a significant action, and its id the letter.
    void Add(UndoManager& target, const std::string& names) {
        for (const char name : names) {
            auto* action = new ActionEdit(name, nullptr);
            action->AddEdit(new NamedEdit(name, log));
            action->SetSignificant(std::isupper(name));
            target.AddEdit(action);
        }
    }

    std::string Take() { return std::exchange(log, {}); }

    // Stays above manager, since edits deleted along with the manager still write to it.
    std::string log;
    UndoManager manager;
};

TEST_F(UndoManagerTest, GoesBackAndForthInSteps) {
    // Three steps: A with b and c behind it, then D, then E. An insignificant action belongs to
    // the significant one before it and is undone along with it.
    Add(manager, "AbcDE");
    EXPECT_EQ(manager.GetUndoCount(), 3);
    EXPECT_EQ(manager.GetLastActionId(), -1);

    manager.Undo();
    EXPECT_EQ(Take(), "-E");
    EXPECT_EQ(manager.GetLastActionId(), 'E');
    manager.Undo(2);
    EXPECT_EQ(Take(), "-D-c-b-A");
    EXPECT_FALSE(manager.CanUndo());
    manager.Undo();
    EXPECT_EQ(Take(), "");

    manager.Redo();
    EXPECT_EQ(Take(), "+A+b+c");
    EXPECT_EQ(manager.GetLastActionId(), 'c');
    // A count beyond what is left just goes to the end.
    manager.Undo(9);
    Take();

    // A counted redo leaves the insignificant tail for the next one.
    manager.Redo(1);
    EXPECT_EQ(Take(), "+A");
    manager.Redo();
    EXPECT_EQ(Take(), "+b+c");
    manager.Redo(9);
    EXPECT_EQ(Take(), "+D+E");
    EXPECT_FALSE(manager.CanRedo());
}

// The document and its history must agree when memory ends on the way.
TEST_F(UndoManagerTest, AStepThatFailsGoesBackToWhereItWas) {
    class FailingEdit : public NamedEdit {
    public:
        using NamedEdit::NamedEdit;
        void Undo() override { Fail(); }
        void Redo() override { Fail(); }
        bool fails = true;

    private:
        void Fail() const {
            if (fails)
                throw std::bad_alloc();
        }
    };
    // Undo runs the edits backwards: 2 is undone, x throws, so 2 is redone before the exception
    // gets out. The failing Redo further down does the same from the other end with 1.
    auto* action = new ActionEdit('A', nullptr);
    auto* failing = new FailingEdit('x', log);
    action->AddEdit(new NamedEdit('1', log));
    action->AddEdit(failing);
    action->AddEdit(new NamedEdit('2', log));
    manager.AddEdit(action);
    EXPECT_THROW(manager.Undo(), std::bad_alloc);
    EXPECT_EQ(Take(), "-2+2");
    EXPECT_TRUE(manager.CanUndo());
    EXPECT_FALSE(manager.CanRedo());

    failing->fails = false;
    manager.Undo();
    EXPECT_EQ(Take(), "-2-1");
    failing->fails = true;
    EXPECT_THROW(manager.Redo(), std::bad_alloc);
    EXPECT_EQ(Take(), "+1-1");
    EXPECT_FALSE(manager.CanUndo());
}

// There is no step to count, yet both actions can be undone, and they go together.
TEST_F(UndoManagerTest, UndoesEverythingWithoutASignificantAction) {
    Add(manager, "ab");
    EXPECT_EQ(manager.GetUndoCount(), 0);
    manager.Undo();
    EXPECT_EQ(Take(), "-b-a");
    manager.Redo(1);
    EXPECT_EQ(Take(), "+a+b");
}

TEST_F(UndoManagerTest, ShowsWhatItIsAboutToRun) {
    Add(manager, "AbC");
    const auto record = [](void* edit, void* names) {
        *static_cast<std::string*>(names) +=
            static_cast<char>(static_cast<UndoableEdit*>(edit)->GetId());
    };
    std::string names;
    manager.PreUndo(record, 2, &names);
    EXPECT_EQ(names, "CbA");
    EXPECT_TRUE(manager.CanUndo());
    manager.Undo(2);
    names.clear();
    // Takes no count, so like a plain Redo it shows A and the insignificant b behind it but not C.
    manager.PreRedo(record, &names);
    EXPECT_EQ(names, "Ab");
}

TEST_F(UndoManagerTest, ForgetsWhatWasUndoneWhenSomethingNewHappens) {
    Add(manager, "ABC");
    manager.Undo(2);
    Take();
    Add(manager, "D");
    // B and C can't be redone once D is there, so they are deleted. A stays, as the list below
    // shows with the newest first.
    EXPECT_EQ(Take(), "~B~C");
    EXPECT_FALSE(manager.CanRedo());

    std::vector<std::pair<int, const std::u16string*>> infos;
    manager.FillUndoableActionEditInfos(infos);
    const std::vector<std::pair<int, const std::u16string*>> expected = {{'D', nullptr},
                                                                         {'A', nullptr}};
    EXPECT_EQ(infos, expected);
}

TEST_F(UndoManagerTest, MovedActionsBecomeOneStep) {
    UndoManager main;
    Add(main, "A");
    Add(manager, "BCDE");
    manager.Undo();
    Take();
    // E is undone at this point and so is deleted instead of moved. B, C and D become one step
    // after A, which makes two steps in main, and a single Undo takes back all three.
    manager.MoveActionEditTo(main);
    EXPECT_EQ(Take(), "~E");
    EXPECT_FALSE(manager.CanUndo());
    EXPECT_EQ(main.GetUndoCount(), 2);
    main.Undo();
    EXPECT_EQ(Take(), "-D-C-B");
}

}  // namespace
