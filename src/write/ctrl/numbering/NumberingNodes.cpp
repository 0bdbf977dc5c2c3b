/*
 * Builds the nodes that stand before the text of a list paragraph. For a bullet,
 * CreateNumberingNode takes the symbol from the level text and replaces it when the font lacks it;
 * for a number, NumberTextBuilder fills the placeholders of the level text with what
 * NumberingContext has counted. The context must therefore have counted the latest changes. The
 * text or tab goes into a small paragraph, which CreateNode wraps in the node for the caller.
 */
#include "write/ctrl/numbering/NumberingFormatUtils.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>
#include <string_view>

#include "fonts/FontManager.h"
#include "text/formats/RunFonts.h"
#include "text/formats/RunFormat.h"
#include "text/nodes/NodeUtils.h"
#include "text/nodes/NumberingNode.h"
#include "text/nodes/NumberingSpaceNode.h"
#include "text/nodes/ParagraphNode.h"
#include "write/ctrl/numbering/NumberingContext.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/styles/NumberingManager.h"

namespace qro_write_ctrl {

namespace {

using qro_text::NodeUtils;
using qro_text::NumberingFormat;
using qro_text::ParagraphNode;

template <typename T>
T* CreateNode(ParagraphNode* paragraph) {
    // The unique_ptr holds the node while the paragraph is appended; after that the caller owns
    // it.
    auto node = std::make_unique<T>(1, -1);
    node->Append(paragraph, nullptr);
    return node.release();
}

// The symbol of a bullet level; empty for a space, which stands for no bullet at all.
std::u16string_view GetBullet(std::u16string_view levelText) {
    constexpr char16_t SYMBOL_FONT_SPACE = 0xF020;
    // An empty text is treated like a space, so that one test covers both.
    const char16_t first = levelText.empty() ? u' ' : levelText.front();
    if (first == u' ' || first == SYMBOL_FONT_SPACE)
        return {};
    // A character beyond U+FFFF takes two units, as U+1F449 is D83D DC49, and cutting behind the
    // first would leave half a character. Whatever follows the first symbol is dropped.
    const bool isPair =
        levelText.size() > 1 && (first & 0xFC00) == 0xD800 && (levelText[1] & 0xFC00) == 0xDC00;
    return levelText.substr(0, isPair ? 2 : 1);
}

// Without a font that has the symbol, an ordinary bullet is clearer than the box in its place.
std::u16string_view GetVisibleBullet(std::u16string_view bullet, int runFormatIndex,
                                     const qro_write::FormatManager& formats) {
    qro_common::FontManager* fonts = qro_common::FontManager::instance;
    // Without fonts, a run format or a symbol there is nothing to look up, and the bullet stays as
    // it is.
    if (!fonts || runFormatIndex < 0 || bullet.empty())
        return bullet;
    const int index = formats.GetRunFormats().Get(runFormatIndex)->GetRunFontsIndex();
    const auto* runFonts = index >= 0 ? formats.GetRunFonts().Get(index) : nullptr;
    const auto slot = qro_text::RunFonts::GetSlot(bullet.front());
    return runFonts && fonts->IsUnknownSymbol(runFonts->GetFont(slot), bullet.front()) ? u"•"
                                                                                       : bullet;
}

// Puts the numbers of the levels into the text of a level format.
class NumberTextBuilder {
public:
    NumberTextBuilder(const qro_write::Document& document, const NumberingContext& context,
                      int referenceIndex, int position)
        : document_(document),
          numbering_(document.GetNumberingManager()),
          context_(context),
          referenceIndex_(referenceIndex),
          position_(position),
          reference_(*numbering_.GetNumberingRefs().Get(referenceIndex)),
          instance_(*numbering_.GetNumberingInstances().Get(reference_.GetInstanceIndex())) {}

    // Empty when a level has nothing to count from.
    std::u16string Build(const NumberingFormat& format) const {
        // Longer than any line. A pattern may ask for thousands of numbers, each of them long.
        constexpr size_t MOST_CHARACTERS = 500;
        const std::u16string_view pattern = format.GetLevelText();
        std::u16string text;
        // The length is tested before each step, so the last number may still take the text past
        // the limit.
        for (size_t index = 0; index < pattern.size() && text.size() < MOST_CHARACTERS; ++index) {
            // A placeholder is a percent sign and a digit from 1 to 9; anything else is copied.
            // "%1.%2" with the numbers 3 and 2 gives "3.2", while the sign at the end of "100%"
            // has nothing behind it, gets level -1 and stays.
            const int level = index + 1 < pattern.size() ? pattern[index + 1] - u'1' : -1;
            if (pattern[index] != u'%' || !qro_write::NumberingDef::IsLevel(level)) {
                text += pattern[index];
                continue;
            }
            // Steps onto the digit, which the loop then passes.
            ++index;
            // One level without an order empties the whole text, not just its own part, and
            // CreateNumberingNode then answers null.
            if (!AppendNumber(text, level, format))
                return {};
        }
        return text;
    }

private:
    // A level without a number adds nothing.
    bool AppendNumber(std::u16string& text, int level, const NumberingFormat& ownFormat) const {
        // The paragraph's own level uses the format that was handed in, upper ones are looked up
        // in the definition. A negative level in the reference counts as 0.
        const NumberingFormat* format =
            level == std::max(reference_.GetLevel(), 0) ? &ownFormat : FindFormat(level);
        // The text around the placeholder remains: "%1.%2" below a bullet level gives ".2".
        if (!format || !HasNumber(*format))
            return true;
        const int order = context_.GetOrder(instance_, position_, level);
        if (order == NumberingContext::NO_ORDER)
            return false;
        const bool isStartOverride = context_.IsStartOverride(instance_, position_, level);
        // With an order of 2 and a start value of 5 the number is 7; under a start override the
        // order already is the number. The sum is made in 64 bits because it may exceed an int,
        // and is cut to the largest int below.
        const int64_t value = int64_t{order} + (isStartOverride ? 0 : format->GetStart());
        // Legal numbers have digits on all levels.
        const bool becomesDecimal =
            ownFormat.GetLegal() &&
            format->GetNumberFormat() != NumberingFormat::FORMAT_DECIMAL_ZERO;
        // Whether numbers are legal is up to the format being shown, not to that of the level
        // inserted: with it, an upper "II" appears as 2.
        NumberingFormatUtils::MakeNumberFormatString(
            text, becomesDecimal ? NumberingFormat::FORMAT_DECIMAL : format->GetNumberFormat(),
            static_cast<int>(std::min<int64_t>(value, std::numeric_limits<int>::max())));
        return true;
    }

    static bool HasNumber(const NumberingFormat& format) {
        // Codes from FORMAT_NONE upwards count as having no number, so a new number format needs a
        // lower code.
        return format.GetNumberFormat() != NumberingFormat::FORMAT_BULLET &&
               format.GetNumberFormat() < NumberingFormat::FORMAT_NONE;
    }

    const NumberingFormat* FindFormat(int level) const {
        if (!qro_write::NumberingDef::IsLevel(level))
            return nullptr;
        const auto* definition = qro_write::GetNumberingDef(referenceIndex_, level, document_);
        // A missing definition and a missing level both end as null, which AppendNumber takes for
        // a level without a number.
        const int index = definition ? definition->GetLevel(level) : -1;
        return index >= 0 ? numbering_.GetNumberingFormats().Get(index) : nullptr;
    }

    // Members are initialised in the order declared here: numbering_ comes from the document,
    // reference_ from numbering_, and instance_ from both. Keep that order, or one is used before
    // it is bound.
    const qro_write::Document& document_;
    const qro_write::NumberingManager& numbering_;
    const NumberingContext& context_;
    const int referenceIndex_;
    const int position_;
    const qro_write::NumberingRef& reference_;
    const qro_write::NumberingIns& instance_;
};

}  // namespace

qro_text::NumberingNode* NumberingFormatUtils::CreateNumberingNode(
    const qro_write::Document& document, const NumberingContext& context, int referenceIndex,
    int levelFormatIndex, int position, int paragraphFormatIndex, int runFormatIndex) {
    // The index must be one of the pool, as the format is used without a test.
    const NumberingFormat& format =
        *document.GetNumberingManager().GetNumberingFormats().Get(levelFormatIndex);
    const std::u16string text =
        format.GetNumberFormat() == NumberingFormat::FORMAT_BULLET
            ? std::u16string(GetVisibleBullet(GetBullet(format.GetLevelText()), runFormatIndex,
                                              document.GetFormatManager()))
            : NumberTextBuilder(document, context, referenceIndex, position).Build(format);
    // Happens for a bullet that is a space, for an empty level text, and when a level has nothing
    // to count from.
    if (text.empty())
        return nullptr;
    auto paragraph = std::make_unique<ParagraphNode>(3, 2, paragraphFormatIndex);
    NodeUtils::AppendTextNode(*paragraph, text, nullptr, runFormatIndex);
    return CreateNode<qro_text::NumberingNode>(paragraph.release());
}

qro_text::NumberingSpaceNode* NumberingFormatUtils::CreateNumberingSpaceNode(
    int suffix, int paragraphFormatIndex, int runFormatIndex) {
    if (suffix != NumberingFormat::SUFFIX_SPACE && suffix != NumberingFormat::SUFFIX_TAB)
        return nullptr;
    auto paragraph = std::make_unique<ParagraphNode>(1, 2, paragraphFormatIndex);
    // A tab has a node kind of its own, so it isn't put in as text.
    if (suffix == NumberingFormat::SUFFIX_SPACE)
        NodeUtils::AppendTextNode(*paragraph, u" ", nullptr, runFormatIndex);
    else
        NodeUtils::AppendTabNode(*paragraph, nullptr, runFormatIndex);
    return CreateNode<qro_text::NumberingSpaceNode>(paragraph.release());
}

}  // namespace qro_write_ctrl
