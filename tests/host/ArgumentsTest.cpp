/*
 * Checks how ParseArguments sorts the words of a command line into input, outputs and options, and
 * that it refuses bad ones with a message.
 */
#include "host/Arguments.h"

#include <gtest/gtest.h>

using qro_host::ParseArguments;

TEST(ArgumentsTest, ReadsFilesAndOptionsInAnyOrder) {
    std::string error;
    // The first free word is the input, later ones are outputs. An option takes the next word
    // whatever it looks like, so "--x" is the password.
    auto arguments = ParseArguments(
        {"--dpi", "150", "a.docx", "out/b.PDF", "--pages", "2-5", "c.png", "--password", "--x"}, error);
    ASSERT_TRUE(arguments) << error;
    EXPECT_EQ(arguments->input, "a.docx");
    EXPECT_EQ(arguments->outputs, (std::vector<std::string>{"out/b.PDF", "c.png"}));
    EXPECT_EQ(arguments->dpi, 150);
    EXPECT_EQ(arguments->pages.first, 2);
    EXPECT_EQ(arguments->pages.last, 5);
    EXPECT_EQ(arguments->password, "--x");
}

TEST(ArgumentsTest, RefusesWhatMakesNoSense) {
    const std::vector<std::vector<std::string>> cases = {
        {},
        {"a.docx"},
        {"a.docx", "b"},
        {"a.docx", "b.exe"},
        {"a.docx", "b.pdf", "--pages", "0"},
        {"a.docx", "b.pdf", "--pages", "5-2"},
        {"a.docx", "b.pdf", "--pages", "2x"},
        {"a.docx", "b.pdf", "--dpi", "9"},
        {"a.docx", "b.pdf", "--dpi"},
        {"a.docx", "b.pdf", "--colour", "x"},
    };
    for (const auto& words : cases) {
        // Fresh for each case, so a message left from an earlier one can't pass for this one's.
        std::string error;
        EXPECT_FALSE(ParseArguments(words, error)) << testing::PrintToString(words);
        EXPECT_FALSE(error.empty());
    }
}
