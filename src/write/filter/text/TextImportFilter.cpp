#include "write/filter/text/TextImportFilter.h"

#include <sys/stat.h>
#include <ctime>
#include <memory>

#include "base/characters/BufferedReader.h"
#include "base/characters/CharacterType.h"
#include "base/environment/Environment.h"
#include "base/environment/RequireMemory.h"
#include "base/io/FileInputStream.h"
#include "common/Params.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/FilterProgress.h"
#include "fonts/FontUSBType.h"
#include "text/formats/ParagraphFormat.h"
#include "text/nodes/ParagraphNode.h"
#include "text/nodes/TabNode.h"
#include "write/filter/FilterDefaults.h"
#include "write/filter/WriteImportFilterFactory.h"
#include "write/model/Document.h"
#include "write/model/Story.h"
#include "write/model/formats/FormatManager.h"
#include "write/model/nodes/DirectedText.h"
#include "write/model/nodes/HyphenatedText.h"
#include "write/model/nodes/NodeUtils.h"
#include "write/model/nodes/SectionNode.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace qro_write_filter {

namespace {

using qro_base::CharacterType;
using qro_filter::IFilterListener;
using qro_write::NodeUtils;

constexpr const char* DEFAULT_ENCODING = "utf-16be";
constexpr char16_t BYTE_ORDER_MARK = 0xFEFF;
constexpr char16_t TAB = qro_text::TabNode::GetTabCharacter();

bool IsUtf16(std::string encoding) {
    for (char& letter : encoding)
        letter = letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 'a' + 'A') : letter;
    return encoding.starts_with("UTF-16BE") || encoding.starts_with("UTF-16LE");
}

constexpr bool IsLeadSurrogate(char16_t unit) {
    return (unit & 0xFC00) == 0xD800;
}

constexpr bool IsTrailSurrogate(char16_t unit) {
    return (unit & 0xFC00) == 0xDC00;
}

bool IsComplexScript(char16_t unit) {
    return (CharacterType::charTypes[unit] & CharacterType::TYPE_MASK) ==
           CharacterType::TYPE_COMPLEX;
}

// Where a tab ends, or text in one script. Only letters begin another one, apart from what belongs
// to a complex script.
size_t FindScriptEnd(std::u16string_view text, size_t start, size_t end) {
    using qro_common::FontUSBType;
    if (text[start] == TAB)
        return start + 1;
    const bool isComplex = IsComplexScript(text[start]);
    const unsigned char subset = FontUSBType::GetUSBType(text[start]);
    for (size_t index = start + 1; index < end; ++index) {
        const char16_t unit = text[index];
        const bool isOther =
            IsComplexScript(unit)
                ? !isComplex || FontUSBType::GetUSBType(unit) != subset
                : isComplex && CharacterType::charTypes[unit] & CharacterType::LETTER;
        if (unit == TAB || isOther)
            return index;
    }
    return end;
}

}  // namespace

int TextImportFilter::GetType() {
    return WriteImportFilterFactory::TEXT;
}

bool TextImportFilter::DoFilter() {
    return ImportFilter::DoFilter() && !hasCutLine_;
}

int TextImportFilter::Read(const qro_filter::ImportRequest& request,
                           const qro_filter::FilterProgress& progress) {
    encoding_ = request.encoding.empty() ? DEFAULT_ENCODING : request.encoding;
    auto* file = new qro_base::FileInputStream(session_->GetFilePath(), false);
    const bool open = file->IsOpen();
    constexpr unsigned long BUFFER_SIZE = 32768;
    qro_base::BufferedReader reader(file, encoding_, BUFFER_SIZE);
    if (!open)
        return IFilterListener::BAD_CONTENT;
    const unsigned long available = reader.Available();
    session_->SetInputSize(static_cast<int64_t>(available));

    auto& document = static_cast<qro_write::Document&>(*session_->GetDocument());
    InitFormats(document);
    if (!progress.Step(1))
        return IFilterListener::STOPPED;

    constexpr size_t SECTION_CAPACITY = 300000;
    constexpr size_t EMPTY_SECTION_CAPACITY = 10;
    auto section = std::make_unique<qro_write::SectionNode>(
        available > 0 ? SECTION_CAPACITY : EMPTY_SECTION_CAPACITY, 0);
    InitSectionProperties(document, *section);
    if (!progress.Step(2))
        return IFilterListener::STOPPED;

    ReadLines(reader, *section);
    reader.Close();
    if (section->GetChildCount() == 0) {
        section->AppendChildNode(
            NodeUtils::CreateParagraphNode(true, runFormatIndex_, paragraphFormatIndex_));
    }
    constexpr int SPARE_CHILDREN = 1024;
    section->Pack(SPARE_CHILDREN);
    document.GetMainStory()->GetRootNode()->AppendChildNode(section.release());
    if (progress.IsStopRequested())
        return IFilterListener::STOPPED;

    InitDocumentProperties(document);
    session_->OnDocumentOpenSuccessed();
    return IFilterListener::SUCCESS;
}

void TextImportFilter::InitFormats(qro_write::Document& document) {
    using qro_text::ParagraphFormat;
    constexpr int JUSTIFIED = 3;

    isRightToLeftUI_ = qro_base::Environment::GetInstance()->GetUILocale().IsLanguageForRTL();
    ParagraphFormat paragraphFormat;
    paragraphFormat.SetLogicalAlign(JUSTIFIED);
    paragraphFormat.SetSpacingRule(ParagraphFormat::RULE_AUTO);
    paragraphFormat.SetBidi(isRightToLeftUI_);
    SetDefaultFormats(document, paragraphFormat);

    formats_ = &document.GetFormatManager();
    runFormatIndex_ = document.GetDefaultRunFormatIndex();
    runFormat_ = *formats_->GetRunFormats().Get(runFormatIndex_);
    paragraphFormatIndex_ = document.GetDefaultParagraphFormatIndex();
}

void TextImportFilter::InitSectionProperties(qro_write::Document& document,
                                             qro_write::SectionNode& section) {
    constexpr int TAB_STOP = 800;
    SetDefaultSectionProperties(document, section);
    qro_write::DocProperties& settings = document.GetDocProperties();
    settings.SetDefaultTabStop(TAB_STOP);

    // Everything is justified here, so that lines such as those of an address, which end at a line
    // break, would be pulled apart.
    auto compatibility = qro_write::CompatibilityProperties::MakeUnsaid();
    compatibility.SetDoNotExpandShiftReturn(true);
    settings.SetCompatibilityProperties(compatibility);
}

void TextImportFilter::InitDocumentProperties(qro_write::Document& document) {
    using qro_base::ICalendar;
    struct stat information;
    struct tm time;
    if (lstat(session_->GetFilePath().c_str(), &information) != 0 ||
        !gmtime_r(&information.st_mtime, &time))
        return;
    const std::unique_ptr<ICalendar> calendar(
        qro_base::Environment::GetInstance()->GetCalendarFactory()->Create());
    calendar->SetDateField(ICalendar::YEAR, time.tm_year + 1900);
    calendar->SetDateField(ICalendar::MONTH, time.tm_mon + 1);
    calendar->SetDateField(ICalendar::DAY_OF_MONTH, time.tm_mday);
    calendar->SetDateField(ICalendar::HOUR_OF_DAY, time.tm_hour);
    calendar->SetDateField(ICalendar::MINUTE, time.tm_min);
    document.GetSummaryProperties().SetLastSaved(calendar->GetMillis());
}

void TextImportFilter::ReadLines(qro_base::BufferedReader& reader,
                                 qro_write::SectionNode& section) {
    std::u16string text;
    text.reserve(MAXIMUM_PARAGRAPH_LENGTH);
    // A carriage return ends the line when the next other character comes, as a line feed after it
    // belongs to it.
    bool lineEnded = false;
    int read = reader.ReadUnit();
    if (read == BYTE_ORDER_MARK && IsUtf16(encoding_))
        read = reader.ReadUnit();
    for (; read >= 0; read = reader.ReadUnit()) {
        if (session_->IsStopRequested())
            return;
        const auto unit = static_cast<char16_t>(read);
        if (unit == u'\r') {
            if (lineEnded && !AppendLine(section, text))
                return;
            lineEnded = true;
            continue;
        }
        if (unit == u'\n' || lineEnded) {
            if (!AppendLine(section, text))
                return;
            lineEnded = false;
            if (unit == u'\n')
                continue;
        } else if (text.size() == MAXIMUM_PARAGRAPH_LENGTH) {
            hasCutLine_ = true;
            std::u16string rest;
            if (IsLeadSurrogate(text.back()) && IsTrailSurrogate(unit)) {
                rest = text.back();
                text.pop_back();
            }
            if (!AppendParagraph(section, text))
                return;
            text = rest;
        }
        text += unit;
    }
    if (lineEnded)
        AppendLine(section, text);
    else if (!text.empty())
        AppendParagraph(section, text);
}

bool TextImportFilter::AppendLine(qro_write::SectionNode& section, std::u16string& text) {
    // A full paragraph is a piece of a line, whose end follows.
    const bool isFull = text.size() == MAXIMUM_PARAGRAPH_LENGTH;
    return AppendParagraph(section, text) && (!isFull || AppendParagraph(section, text));
}

bool TextImportFilter::AppendParagraph(qro_write::SectionNode& section, std::u16string& text) {
    constexpr int PARAGRAPHS_PER_STEP = 30;
    std::unique_ptr<qro_text::ParagraphNode> paragraph(NodeUtils::CreateParagraphNode(
        static_cast<int>(text.size()) + 1, 2, false, runFormatIndex_, paragraphFormatIndex_));
    if (!text.empty())
        AppendRuns(*paragraph, text);
    NodeUtils::AppendParagraphBreakNode(*paragraph, nullptr, runFormatIndex_);
    section.AppendChildNode(paragraph.release());
    text.clear();

    if (++paragraphCount_ % PARAGRAPHS_PER_STEP != 1)
        return true;
    qro_base::RequireMemory();
    return qro_filter::FilterProgress(*session_, listener_, IFilterListener::IMPORT).Step(3);
}

void TextImportFilter::AppendRuns(qro_text::ParagraphNode& paragraph, std::u16string_view text) {
    size_t start = 0;
    for (const qro_write::DirectedPiece& piece :
         qro_write::cutByDirection(text, {.rightToLeft = isRightToLeftUI_})) {
        while (start < piece.end) {
            const size_t end = FindScriptEnd(text, start, piece.end);
            if (text[start] == TAB) {
                NodeUtils::AppendTabNode(paragraph, nullptr,
                                         GetRunFormatIndex(false, isRightToLeftUI_));
            } else {
                const int format =
                    GetRunFormatIndex(IsComplexScript(text[start]), piece.rightToLeft);
                qro_write::appendHyphenatedText(paragraph, text.substr(start, end - start), format,
                                                [&](std::u16string_view part) {
                                                    NodeUtils::AppendTextNode(paragraph, part,
                                                                              nullptr, format);
                                                });
            }
            start = end;
        }
    }
}

int TextImportFilter::GetRunFormatIndex(bool complexScript, bool rightToLeft) const {
    qro_text::RunFormat format = runFormat_;
    format.SetCs(complexScript);
    if (rightToLeft)
        format.SetRtl(true);
    return formats_->GetRunFormats().Register(format);
}

}  // namespace qro_write_filter
