/*
 * Turns ruby into an EQ field. While the ruby is read, the text above and the base text are
 * diverted into two buffers, and the alignment, size and raise are noted. Nothing reaches the
 * story until the ruby ends; then the instruction is put together around the two texts, and the
 * base text is written again as the result. The run state is shared with the story, so the format
 * of the surrounding run is saved at the start and restored at the end.
 */
#include "write/filter/docx/read/story/RubyReader.h"

#include "base/characters/NumberText.h"
#include "base/characters/Utf8.h"
#include "fonts/FontManager.h"
#include "text/formats/RunFonts.h"
#include "write/filter/docx/names/DocxValueNames.h"
#include "write/filter/docx/read/DocxFilterContext.h"
#include "write/filter/docx/read/story/FieldReader.h"
#include "write/filter/story/StoryText.h"
#include "write/model/Document.h"
#include "write/model/formats/FormatManager.h"

namespace qro_write_filter {

using qro_text::RunFonts;

namespace {

// A missing value counts as 0.
int ReadValue(const XMLAttributes& attributes) {
    const std::u16string* value = GetValue(attributes);
    return value ? qro_base::atoi_utf16(value->c_str()) : 0;
}

// The name of the first font that the run names itself, whatever script it is for.
std::string GetFontName(const qro_write::Document& document, int runFormatIndex) {
    constexpr const char* DEFAULT_NAME = "Times New Roman";
    if (runFormatIndex < 0)
        return DEFAULT_NAME;
    const qro_write::FormatManager& formats = document.GetFormatManager();
    const int fontsIndex = formats.GetRunFormats().Get(runFormatIndex)->GetRunFontsIndex();
    if (fontsIndex < 0)
        return DEFAULT_NAME;
    const RunFonts& fonts = *formats.GetRunFonts().Get(fontsIndex);
    for (const RunFonts::SLOT slot :
         {RunFonts::ASCII, RunFonts::CS, RunFonts::EAST_ASIA, RunFonts::H_ANSI}) {
        // A slot without a font, or with one from the theme, is passed over: if ASCII comes from
        // the theme and CS names a font, the name of the CS font is returned.
        const int font = fonts.GetFont(slot);
        if (font < 0 || fonts.IsThemeFont(slot))
            continue;
        // The font table of the document goes first; the font manager is asked for numbers that
        // aren't in it.
        const auto found = document.GetFonts().find(font);
        return found != document.GetFonts().end()
                   ? found->second
                   : qro_common::FontManager::instance->GetLocaleFontName(font);
    }
    return DEFAULT_NAME;
}

}  // namespace

void RubyReader::StartRuby(std::u16string&, std::u16string&, XMLAttributes&) {
    // Clears what the ruby before left, since the elements that set these values may be missing.
    ruby_ = {};
    ruby_.runFormatIndex = text_.state.runFormatIndex;
}

void RubyReader::StartRubyAlign(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    if (const std::u16string* value = GetValue(attributes))
        ruby_.align = context_.valueImporter.GetRubyAlign(*value);
}

void RubyReader::StartHps(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ruby_.textSize = ReadValue(attributes);
}

void RubyReader::StartHpsRaise(std::u16string&, std::u16string&, XMLAttributes& attributes) {
    ruby_.raise = ReadValue(attributes);
}

void RubyReader::StartRt(std::u16string&, std::u16string&, XMLAttributes&) {
    // From here to EndRt the text of runs goes into the buffer and not into the paragraph.
    text_.state.runTarget = &ruby_.above.text;
}

void RubyReader::EndRt(std::u16string&, std::u16string&) {
    EndText(ruby_.above);
}

void RubyReader::StartRubyBase(std::u16string&, std::u16string&, XMLAttributes&) {
    text_.state.runTarget = &ruby_.base.text;
}

void RubyReader::EndRubyBase(std::u16string&, std::u16string&) {
    EndText(ruby_.base);
}

void RubyReader::EndText(Text& text) {
    text_.state.runTarget = nullptr;
    // The state still holds the format of the last run read, and that one format stands for the
    // whole text, even if its runs differ.
    text.formatIndex = text_.state.runFormatIndex;
}

void RubyReader::EndRuby(std::u16string&, std::u16string&) {
    // The runs inside have ended, the one around the ruby goes on.
    text_.state.runFormatIndex = ruby_.runFormatIndex;
    text_.state.runLevel = true;

    fields_.Begin();
    text_.Append(MakeInstruction());
    text_.Append(ruby_.above.text, ruby_.above.formatIndex);
    text_.Append(u"),");
    text_.Append(ruby_.base.text, ruby_.base.formatIndex);
    text_.Append(u")");
    // What is read and saved where the instruction can't be drawn.
    fields_.Separate();
    text_.Append(ruby_.base.text, ruby_.base.formatIndex);
    fields_.End();
}

std::u16string RubyReader::MakeInstruction() const {
    const bool centered = ruby_.align == value_names::RUBY_CENTER;
    std::string text = centered ? " EQ " : "EQ ";
    text += "\\*jc" + std::to_string(ruby_.align) +
            " \\* \"Font:" + GetFontName(document_, ruby_.above.formatIndex) + "\" \\* hps" +
            std::to_string(ruby_.textSize) + " \\o";
    switch (ruby_.align) {
        case value_names::RUBY_CENTER:
            break;
        case value_names::RUBY_DISTRIBUTE_LETTER:
        case value_names::RUBY_DISTRIBUTE_SPACE:
            text += "\\ad";
            break;
        case value_names::RUBY_LEFT:
            text += "\\al";
            break;
        // Also takes alignments that have no case here.
        default:
            text += "\\ar";
            break;
    }
    // The raise is halved as a whole number, so 18 and 19 both give 9, while the size above is
    // written unhalved.
    return qro_base::ToUtf16(text + "(\\s\\up " + std::to_string(ruby_.raise / 2) + "(");
}

}  // namespace qro_write_filter
