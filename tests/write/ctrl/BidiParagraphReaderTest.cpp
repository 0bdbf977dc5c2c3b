/*
 * Drives BidiParagraphReader over small documents and checks the direction, language, code and
 * glyphs it reports for characters. Init positions the reader, finds the stretch of text around
 * that place which is to be shaped as one, and passes it to a builder; Read then hands out one
 * record per glyph. The builder comes from a static factory instance, which the tests replace with
 * a fake one, or with none, for as long as an object lives. Clear gives back what the reader holds
 * in the resolver, so tests call it when done with a reader.
 */
#include "write/ctrl/readers/BidiParagraphReader.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "base/characters/CharacterType.h"
#include "base/characters/Utf8.h"
#include "base/environment/Environment.h"
#include "common/RunLanguage.h"
#include "platform/StartUp.h"
#include "support/DocumentBuilder.h"
#include "text/nodes/ParagraphNode.h"
#include "text/shaping/IBidiParagraphBuilder.h"
#include "text/shaping/IBidiParagraphBuilderFactory.h"
#include "write/ctrl/readers/WriteParagraphReaderFactory.h"
#include "write/model/Story.h"
#include "write/model/resolvers/WriteFormatResolveHandler.h"

namespace qro_write_ctrl {
namespace {

using qro_text::RunFormat;
using qro_text_ctrl::BidiParagraphInfo;
using qro_text_ctrl::CharInfo;
using qro_text_ctrl::ParagraphInfo;
using test_support::DocumentBuilder;

// These are Windows language identifiers in decimal: 1025 is 0x0401 and 1037 is 0x040D.
constexpr int ARABIC = 1025;
constexpr int PERSIAN = 1065;
constexpr int HEBREW = 1037;
constexpr int HINDI = 1081;

// Gives each character one glyph of its own code; the second character gets two more.
class FakeBuilder final : public qro_text_ctrl::IBidiParagraphBuilder {
public:
    // The script type of 13 is a mark that the tests find again as the face of a character, which
    // shows that the result of the builder was used.
    void Build(BidiParagraphInfo& result, const ParagraphInfo& text, bool rightToLeft) override {
        result.rightToLeft = rightToLeft;
        result.scriptType = 13;
        for (uint32_t i = 0; i < text.GetTextLength(); ++i) {
            result.AddReshapeInfo({.pos = i, .glyph = text.GetText()[i], .isBoundary = true},
                                  BidiParagraphInfo::CLUSTER_START);
            // The condition on i lets this loop run for the second character alone. Its further
            // glyphs have the codes 1 and 2 and the same position as the first.
            for (uint8_t extra = 1; i == 1 && extra <= 2; ++extra)
                result.AddReshapeInfo({.pos = i, .glyph = extra, .glyphNumber = extra},
                                      BidiParagraphInfo::FURTHER_GLYPH);
        }
    }
};

class FakeBuilderFactory final : public qro_text_ctrl::IBidiParagraphBuilderFactory {
public:
    FakeBuilderFactory() { singleInstance = this; }
    ~FakeBuilderFactory() override { singleInstance = previous_; }
    qro_text_ctrl::IBidiParagraphBuilder* Create() override { return new FakeBuilder; }

private:
    // Initialized before the constructor body puts the new instance in place, so it still sees the
    // old one. The destructor puts that back, and nested factories must therefore go in reverse
    // order, as local variables do.
    IBidiParagraphBuilderFactory* const previous_ = singleInstance;
};

// For a while, nothing shapes text.
class NoBuilderFactory final : public qro_text_ctrl::IBidiParagraphBuilderFactory {
public:
    // Leaves no factory at all, which the reader must cope with. Create isn't reached through the
    // instance meanwhile.
    NoBuilderFactory() { singleInstance = nullptr; }
    ~NoBuilderFactory() override { singleInstance = previous_; }
    qro_text_ctrl::IBidiParagraphBuilder* Create() override { return nullptr; }

private:
    IBidiParagraphBuilderFactory* const previous_ = singleInstance;
};

class BidiParagraphReaderTest : public testing::Test {
protected:
    static void SetUpTestSuite() { qro_ni::StartUp(); }

    static qro_base::Environment& GetEnvironment() { return *qro_base::Environment::GetInstance(); }
    qro_text::CompositeNode& GetRoot() { return *document_.GetMainStory()->GetRootNode(); }

    // Registers three languages: 1033 is reported for left-to-right runs and the middle one for
    // right-to-left runs, so the argument makes a difference for the latter. The result is the
    // index that AddParagraph and AddText take as run format.
    int AddFormat(bool rightToLeft, int language = ARABIC) {
        RunFormat format;
        format.SetRtl(rightToLeft);
        format.SetRunLanguageIndex(document_.GetFormatManager().GetRunLanguages().Register(
            {1033, static_cast<uint16_t>(language), 1041}));
        return builder_.Add(format);
    }

    // Returns fewer records than asked for when the reader comes to its end, so callers check the
    // size where that matters. The record is emptied after a read, so flags can't carry over to
    // the next one.
    static std::vector<CharInfo> ReadCharacters(IWriteParagraphReader& reader, size_t count) {
        std::vector<CharInfo> characters;
        int nodeType = 0;
        bool formatChanged = false;
        for (CharInfo info; characters.size() < count && reader.Read(info, nodeType, formatChanged);
             info = {})
            characters.push_back(info);
        return characters;
    }

    // Declared before the builder and the resolver, since both are built from a reference to it.
    qro_write::Document document_;
    DocumentBuilder builder_{document_};
    qro_write_filter::WriteFormatResolveHandler resolver_{document_};
};

TEST_F(BidiParagraphReaderTest, MirrorsAndLocalizesRightToLeftRuns) {
    struct Case {
        bool rightToLeft;
        int language;
        bool numberLabel;
        std::u16string expected;
    };
    // In a right-to-left run "19(" becomes Arabic digits, U+0661 and U+0669, or Persian ones from
    // U+06F1, and the bracket turns into its mirror image. Hebrew keeps European digits, and so
    // does a number label, though its bracket still turns. The fullwidth zero U+FF10 isn't
    // replaced in any of the cases.
    for (const Case& c : {
             Case{true, ARABIC, false, u"\u0661\u0669)\uFF10"},
             {true, PERSIAN, false, u"\u06F1\u06F9)\uFF10"},
             {true, HEBREW, false, u"19)\uFF10"},
             {true, ARABIC, true, u"19)\uFF10"},
             {false, ARABIC, false, u"19(\uFF10"},
             {false, ARABIC, true, u"19)\uFF10"},  // a label in a right-to-left paragraph
         }) {
        SCOPED_TRACE(testing::Message() << c.rightToLeft << c.language << c.numberLabel);
        // The cases share one document, so a paragraph starts where the text before it ended.
        const int start = static_cast<int>(GetRoot().GetSize());
        builder_.AddParagraph(u"19(\uFF10", -1, AddFormat(c.rightToLeft, c.language));
        BidiParagraphReader reader(resolver_, false);
        // Both settings come before Init, which already reads ahead for the stretch.
        reader.numberLabel = c.numberLabel;
        reader.rtlParagraph = true;
        ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), start));

        std::u16string text;
        for (const CharInfo& info : ReadCharacters(reader, 4)) {
            text += static_cast<char16_t>(info.code);
            const bool rightToLeft = c.rightToLeft || c.numberLabel;
            EXPECT_EQ(info.HasFlag(CharInfo::RIGHT_TO_LEFT), rightToLeft);
            // The digits run right to left without being marked as mirrored; here the flag belongs
            // to the turned bracket alone.
            EXPECT_EQ(info.HasFlag(CharInfo::MIRRORED), info.code == u')');
            // A label in a left-to-right run is turned by its paragraph but keeps the language of
            // Latin text.
            EXPECT_EQ(info.langCode, c.rightToLeft ? c.language : 1033);
        }
        EXPECT_EQ(text, c.expected);
        reader.Clear();
    }
}

// Positions 0 and 1 hold Latin letters, 2 to 4 Arabic ones, and 5 a space. Shaping covers the
// stretch at the place given to Init, so the same Arabic letter is shaped or not depending on
// where reading began.
TEST_F(BidiParagraphReaderTest, ShapesTheStretchWhereItIsPositioned) {
    const FakeBuilderFactory factory;
    builder_.AddParagraph(u"ab\u0628\u062A\u062B cd", -1, AddFormat(true));
    BidiParagraphReader reader(resolver_, false);

    // From Latin text the Arabic comes unshaped.
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), 1));
    std::vector<CharInfo> characters = ReadCharacters(reader, 2);
    ASSERT_EQ(characters.size(), 2);
    EXPECT_FALSE(characters[0].HasFlag(CharInfo::NOT_SHAPED));
    EXPECT_TRUE(characters[1].HasFlag(CharInfo::NOT_SHAPED));
    EXPECT_EQ(characters[1].glyph, -1);

    // Moves within the paragraph already opened. Starting on the first Arabic letter brings the
    // whole Arabic stretch into shape.
    ASSERT_TRUE(reader.Init(2));
    characters = ReadCharacters(reader, 6);
    ASSERT_EQ(characters.size(), 6);
    // Six records cover four positions: the letter at 3 comes with two more glyphs, which repeat
    // its position and don't count as characters. The last record is the space, which lies outside
    // the stretch and has no glyph.
    const int positions[] = {2, 3, 3, 3, 4, 5};
    const int glyphs[] = {0x0628, 0x062A, 1, 2, 0x062B, -1};
    for (int i = 0; i < 6; ++i) {
        SCOPED_TRACE(i);
        const bool further = i == 2 || i == 3;
        EXPECT_EQ(characters[i].pos, positions[i]);
        EXPECT_EQ(characters[i].glyph, glyphs[i]);
        EXPECT_EQ(characters[i].isCharacter, !further);
        EXPECT_EQ(characters[i].HasFlag(CharInfo::SHAPED), i < 5);
        EXPECT_EQ(characters[i].HasFlag(CharInfo::NOT_SHAPED), i == 5);
        EXPECT_EQ(characters[i].HasFlag(CharInfo::CLUSTER_START), i < 5 && !further);
        // The number of further glyphs is kept with the character they belong to, and the glyphs
        // themselves are numbered from 1: records 2 and 3 give 1 and 2.
        EXPECT_EQ(characters[i].GetExtraGlyphCount(), i == 1 ? 2 : 0);
        EXPECT_EQ(characters[i].GetGlyphNumber(), further ? i - 1 : 0);
    }
    EXPECT_EQ(characters[0].face, 13);
    EXPECT_EQ(characters[0].langCode, ARABIC);

    // No further than asked.
    ASSERT_TRUE(reader.Init(2, 1));
    characters = ReadCharacters(reader, 2);
    EXPECT_TRUE(characters[0].HasFlag(CharInfo::SHAPED));
    EXPECT_TRUE(characters[1].HasFlag(CharInfo::NOT_SHAPED));
    reader.Clear();
    // An entry left in the resolver would mean that Clear didn't undo what Init and Read had
    // opened.
    EXPECT_TRUE(resolver_.Empty());
}

// Two Arabic letters in different languages, then a Hebrew letter, then another one marked as left
// to right. The change of language doesn't end the stretch, the change of script does, and so does
// the change of direction between the two Hebrew letters.
TEST_F(BidiParagraphReaderTest, ANewDirectionOrScriptEndsTheStretch) {
    const FakeBuilderFactory factory;
    builder_.BeginParagraph();
    builder_.AddText(u"\u0628", AddFormat(true));
    builder_.AddText(u"\u062A", AddFormat(true, PERSIAN));
    builder_.AddText(u"\u05D0", AddFormat(true));
    builder_.AddText(u"\u05D1", AddFormat(false));
    builder_.EndParagraph();
    BidiParagraphReader reader(resolver_, false);
    const auto countShaped = [&](int pos) {
        reader.Init(GetRoot(), GetRoot(), pos);
        int count = 0;
        // Five records are enough to notice a stretch that runs on, since the right one has four:
        // two letters and the two further glyphs of the second.
        for (const CharInfo& info : ReadCharacters(reader, 5))
            count += info.HasFlag(CharInfo::SHAPED);
        return count;
    };
    EXPECT_EQ(countShaped(0), 2 + 2);  // two characters, and two more glyphs
    EXPECT_EQ(countShaped(2), 1);
    reader.Clear();
}

// Every line shapes the rest of its stretch anew.
TEST_F(BidiParagraphReaderTest, ShapesLongTextInParts) {
    const FakeBuilderFactory factory;
    builder_.AddParagraph(std::u16string(2500, u'\u0628'), -1, AddFormat(true));
    BidiParagraphReader reader(resolver_, false);
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), 0));
    const std::vector<CharInfo> characters = ReadCharacters(reader, 2500);
    const auto end = std::ranges::find_if(
        characters, [](const CharInfo& c) { return c.HasFlag(CharInfo::NOT_SHAPED); });
    ASSERT_NE(end, characters.end());
    // The two bounds go together: a part may hold at most 1000 characters, which limits the
    // repeated work, but it must not be so short that lines would often cross its end.
    EXPECT_GT(end->pos, 900);
    EXPECT_LE(end->pos, 1000);
    reader.Clear();
}

// U+200C at position 1 joins the stretch of the letters around it. The digits at 3 and 4 form one
// of their own and separate the letters before them from the letter at 5. The space at 6 isn't
// part of a stretch that is read here.
TEST_F(BidiParagraphReaderTest, KeepsNumbersApartAndJoinersWithTheirLetters) {
    const FakeBuilderFactory factory;
    builder_.AddParagraph(u"\u0645\u200C\u0622\u0661\u0662\u0633 \u1000", -1, AddFormat(true));
    BidiParagraphReader reader(resolver_, false);
    const auto readStretch = [&](int pos) {
        reader.Init(GetRoot(), GetRoot(), pos);
        std::u16string text;
        for (const CharInfo& info : ReadCharacters(reader, 10)) {
            if (!info.HasFlag(CharInfo::SHAPED))
                break;
            // Further glyphs repeat the code of their character, which would otherwise appear more
            // than once in the text.
            if (info.isCharacter)
                text += static_cast<char16_t>(info.code);
            EXPECT_EQ(info.HasFlag(CharInfo::MIRRORED), pos != 3) << "numbers run left to right";
            EXPECT_EQ(info.charType, qro_base::CharacterType::TYPE_COMPLEX);
        }
        return text;
    };
    EXPECT_EQ(readStretch(0), u"\u0645\u200C\u0622");
    EXPECT_EQ(readStretch(3), u"\u0661\u0662");
    EXPECT_EQ(readStretch(5), u"\u0633");
    EXPECT_EQ(readStretch(7), u"\u1000");
    reader.Clear();
}

// Files often name no language, or none but Arabic, in their defaults.
TEST_F(BidiParagraphReaderTest, HebrewTextKeepsItsNumbers) {
    // The letters around a number outweigh the language of the run. After a Hebrew letter 1948
    // keeps its digits, at offset 11 an Arabic letter comes before it and the 1 turns into U+0661,
    // and at the start of a text the Hebrew letter that follows decides. With no letters at all
    // the language counts: Arabic turns the 0 into U+0660, while no language or Hindi is treated
    // as Hebrew.
    const struct {
        std::u16string text;
        int offset;
        int language;
        char16_t expected;
    } cases[] = {{u"\u05D0 (1948) \u0628 1948", 3, ARABIC, u'1'},
                 {u"\u05D0 (1948) \u0628 1948", 11, ARABIC, u'\u0661'},
                 {u"1948 \u05D0", 0, ARABIC, u'1'},
                 {u"054-123 \u05D0", 3, 0, u'-'},
                 {u"054-123", 3, 0, u'-'},
                 {u"054-123", 3, HINDI, u'-'},
                 {u"054-123", 0, ARABIC, u'\u0660'}};
    for (const auto& [text, offset, language, expected] : cases) {
        SCOPED_TRACE(qro_base::ToUtf8(text));
        const int start = static_cast<int>(GetRoot().GetSize());
        builder_.AddParagraph(text, -1, AddFormat(true, language));
        BidiParagraphReader reader(resolver_, false);
        ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), start + offset));
        const CharInfo info = ReadCharacters(reader, 1).front();
        EXPECT_EQ(info.code, expected);
        // What may stand in a number depends on the language.
        EXPECT_EQ(info.langCode == HEBREW, expected < u'\u0660');
        reader.Clear();
    }
}

// Many programs don't mark which way it runs.
TEST_F(BidiParagraphReaderTest, UnmarkedTextFollowsItsLetters) {
    // The signs stand for: a dot for a letter, < for mirrored, 1 for right to left but not
    // mirrored, > for left to right. In the first case the spaces between Hebrew letters and the
    // number are mirrored, and the seven characters of 054-123 hold together. A full stop at the
    // end has letters on one side alone and follows the paragraph, so the same text ends in > or <
    // depending on its direction.
    const struct {
        std::u16string text;
        bool rightToLeft;
        std::string expected;  // letters, and which way the rest runs: numbers keep their order
    } cases[] = {
        {u"אב 054-123 גד", false, "..<1111111<.."},
        {u"אב 50% (גד)", false, "..<111<<..<"},
        {u"אב, גד.", false, "..<<..>"},
        {u"אב, גד.", true, "..<<..<"},
        {u"ab אב cd", false, "..>..>.."},
        {u"ab אב 1/2/24 cd", false, "..>..<111111>.."},
        {u"(ab) אב", true, "<..<<.."},
        {u"- ab 12 אב", true, "<<..>>><.."},
        {u"אב-ab.", true, "..<..<"},
        {u"ab, 12.", true, "..>>>><"},
        {u"نعم ٣٠ نعم", false, "...<11<..."},
        {u"نعم ٣٪ نعم", false, "...<1<<..."},
    };
    for (const auto& [text, rightToLeft, expected] : cases) {
        SCOPED_TRACE(qro_base::ToUtf8(text));
        qro_text::ParagraphFormat format;
        format.SetBidi(rightToLeft);
        const int start = static_cast<int>(GetRoot().GetSize());
        // No run format is given, so the direction has to come from the characters and the
        // paragraph.
        builder_.AddParagraph(text, builder_.Add(format));
        BidiParagraphReader reader(resolver_, false);
        std::string directions;
        // Starts anew at each offset, as a line does that begins in the middle of a paragraph. The
        // direction must not depend on what was read before.
        for (int offset = 0; offset < static_cast<int>(text.size()); ++offset) {
            ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), start + offset));
            const CharInfo info = ReadCharacters(reader, 1).front();
            const bool isLetter =
                qro_base::CharacterType::charTypes[text[offset]] & qro_base::CharacterType::LETTER;
            // The order of the questions matters: a letter is a dot whatever its flags, and 1
            // remains for right-to-left characters that aren't mirrored.
            directions += isLetter                                ? '.'
                          : info.HasFlag(CharInfo::MIRRORED)      ? '<'
                          : info.HasFlag(CharInfo::RIGHT_TO_LEFT) ? '1'
                                                                  : '>';
        }
        EXPECT_EQ(directions, expected);
        reader.Clear();
    }
}

// The space at position 2 has Hebrew on both sides once the code is passed over. If the Latin
// letters of the code counted as its neighbours, it would stand between two directions and
// wouldn't be mirrored, like the space after the Hebrew word in "ab אב cd".
TEST_F(BidiParagraphReaderTest, CodesOfFieldsDontTurnTheTextAroundThem) {
    builder_.BeginParagraph();
    builder_.AddText(u"אב ");
    builder_.BeginField();
    builder_.AddText(u" HYPERLINK \"http://a.b\" ");
    builder_.SeparateField();
    builder_.AddText(u"גד");
    builder_.EndField();
    builder_.EndParagraph();
    BidiParagraphReader reader(resolver_, false);
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), 2));
    EXPECT_TRUE(ReadCharacters(reader, 1).front().HasFlag(CharInfo::MIRRORED));
    reader.Clear();
}

// Apart, their parts would stand from right to left: a price of 3.5 would read as 5.3.
TEST_F(BidiParagraphReaderTest, ArabicNumbersHoldTogetherAtTheirSeparators) {
    const FakeBuilderFactory factory;
    // A single dot, comma or colon joins the number when a digit follows it directly. At the end,
    // before a space or doubled it stays outside, and a hyphen doesn't join Arabic digits.
    const struct {
        std::u16string text;
        std::u16string expected;
    } cases[] = {
        {u"\u0663.\u0665 \u0628", u"\u0663.\u0665"},
        {u"\u0663,\u0665\u0660\u0660.\u0665", u"\u0663,\u0665\u0660\u0660.\u0665"},
        {u"\u06F1\u06F0:\u06F3\u06F0:", u"\u06F1\u06F0:\u06F3\u06F0"},
        {u"\u0663, \u0665", u"\u0663"},
        {u"\u0663.", u"\u0663"},
        {u"\u0663..\u0665", u"\u0663"},
        {u"\u0663-\u0665", u"\u0663"},
    };
    for (const auto& [number, expected] : cases) {
        // Goes through the cases with and without the right-to-left mark on the run, since both
        // must give the same stretch.
        for (const bool isMarked : {true, false}) {
            SCOPED_TRACE(qro_base::ToUtf8(number) + (isMarked ? " marked" : ""));
            const std::u16string before = u"\u0628 ";
            // Skips the Arabic letter and the space in front, so that reading starts on the first
            // digit.
            const int start = static_cast<int>(GetRoot().GetSize() + before.size());
            builder_.AddParagraph(before + number, -1, AddFormat(isMarked));
            BidiParagraphReader reader(resolver_, false);
            ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), start));
            std::u16string shaped;
            // Twenty records are more than the longest number needs, even with the two further
            // glyphs, so the loop stops at the end of the stretch and not for lack of records.
            for (const CharInfo& info : ReadCharacters(reader, 20)) {
                if (!info.HasFlag(CharInfo::SHAPED))
                    break;
                if (info.isCharacter)
                    shaped += static_cast<char16_t>(info.code);
                EXPECT_TRUE(info.HasFlag(CharInfo::RIGHT_TO_LEFT));
                EXPECT_FALSE(info.HasFlag(CharInfo::MIRRORED));
            }
            EXPECT_EQ(shaped, expected);
            reader.Clear();
        }
    }
}

TEST_F(BidiParagraphReaderTest, ReadsPlainCharactersWithoutABuilder) {
    const NoBuilderFactory none;
    builder_.AddParagraph(u"\u0628\u062A", -1, AddFormat(true));
    BidiParagraphReader reader(resolver_, false);
    ASSERT_TRUE(reader.Init(GetRoot(), GetRoot(), 0));
    const std::vector<CharInfo> characters = ReadCharacters(reader, 10);
    // The third record comes from the end of the paragraph. The letters are still read without a
    // builder, with a glyph of -1 in place of a shaped one.
    ASSERT_EQ(characters.size(), 3);
    EXPECT_EQ(characters[0].code, 0x0628);
    EXPECT_EQ(characters[0].glyph, -1);
    reader.Clear();
}

TEST_F(BidiParagraphReaderTest, TheFactoryFollowsTheEnvironment) {
    WriteParagraphReaderFactory factory;
    // The environment is a single instance shared with the other tests, so its setting is put back
    // at the end.
    const bool supportedBefore = GetEnvironment().GetSupportBidi();
    for (const bool support : {true, false}) {
        GetEnvironment().SetSupportBidi(support);
        const std::unique_ptr<IWriteParagraphReader> reader(factory.Create(resolver_, true));
        EXPECT_EQ(dynamic_cast<BidiParagraphReader*>(reader.get()) != nullptr, support);
        // Holds as long as the bidi reader isn't derived from the visible one: with support on,
        // this cast has to fail.
        EXPECT_EQ(dynamic_cast<VisibleParagraphReader*>(reader.get()) != nullptr, !support);
        // The second argument of Create must reach the reader whichever kind is made.
        EXPECT_TRUE(reader->IsSkipHidden());
    }
    GetEnvironment().SetSupportBidi(supportedBefore);
}

}  // namespace
}  // namespace qro_write_ctrl
