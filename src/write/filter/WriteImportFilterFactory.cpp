#include "write/filter/WriteImportFilterFactory.h"

#include <algorithm>
#include <cstdint>
#include <exception>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/Log.h"
#include "base/io/FileInputStream.h"
#include "base/zip/ZipEntry.h"
#include "base/zip/ZipFile.h"
#include "drawing/filter/drawingml/PresetImportFilter.h"
#include "olefs/FileOleSource.h"
#include "olefs/OleFileSystem.h"
#include "olefs/OleInputStream.h"
#include "olefs/StreamEntry.h"
#include "openxml/EncryptedOpenXMLManager.h"
#include "openxml/PackageParts.h"
#include "write/filter/doc/FIB.h"
#include "write/filter/doc/read/DocImportFilter.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/filter/html/read/HtmlImportFilter.h"
#include "write/filter/rtf/RTFImportFilter.h"
#include "write/filter/text/TextImportFilter.h"

namespace qro_write_filter {

namespace {

using FILE_TYPE = WriteImportFilterFactory::FILE_TYPE;

constexpr size_t HTML_SEARCH_LENGTH = 4096;

char ToLowerCase(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

// Null when the file is no DOC file.
std::unique_ptr<FIB> ReadDocInformation(qro_olefs::OleFileSystem& file) {
    const qro_olefs::StreamEntry* entry =
        file.isValid ? file.root->FindStream("WordDocument") : nullptr;
    if (!entry)
        return nullptr;
    const std::unique_ptr<qro_olefs::OleInputStream> in(entry->CreateInputStream(file));
    return std::make_unique<FIB>(*in);
}

FILE_TYPE GetCompoundFileType(const char* path, qro_olefs::OleFileSystem& file) {
    const std::unique_ptr<FIB> information = ReadDocInformation(file);
    if (information && information->GetVersion() >= FIB::WORD_97) {
        return information->IsEncrypted() ? WriteImportFilterFactory::ENCRYPTED_DOC
                                          : WriteImportFilterFactory::DOC;
    }
    if (qro_filter_import_openxml::EncryptedOpenXMLManager().IsEncrypted(path))
        return WriteImportFilterFactory::ENCRYPTED_DOCX;
    return information ? WriteImportFilterFactory::OLD_DOC
                       : WriteImportFilterFactory::OTHER_COMPOUND_FILE;
}

// The part with the text of a DOCX package, null in any other package.
const qro_base::ZipEntry* GetMainPart(qro_base::ZipFile& package) {
    const std::string name = qro_filter_import_openxml::PackageParts(package).GetMainPart();
    return name.empty() ? nullptr : package.GetEntry(name.c_str());
}

// Whether one of the usual tags without attributes stands in the text.
bool LooksLikeHtml(std::string_view text) {
    constexpr std::string_view TAGS[] = {"html", "body", "head", "span", "table", "p", "div"};
    std::string tag;
    bool open = false;
    for (const char letter : text) {
        if (letter == '<') {
            tag.clear();
            open = true;
        } else if (letter == '>') {
            if (open && std::find(std::begin(TAGS), std::end(TAGS), tag) != std::end(TAGS))
                return true;
            tag.clear();
            open = false;
        } else {
            tag += ToLowerCase(letter);
        }
    }
    return false;
}

// What a file is whose content says nothing. Endings count by their first three letters: "html" is
// "htm", too.
struct NamedType {
    std::string_view ending;
    FILE_TYPE type;
};

constexpr NamedType NAMED_TYPES[] = {
    {"asc", WriteImportFilterFactory::XML},  {"htm", WriteImportFilterFactory::HTML},
    {"rtf", WriteImportFilterFactory::TEXT}, {"txt", WriteImportFilterFactory::TEXT},
    {"wbk", WriteImportFilterFactory::TEXT}, {"xml", WriteImportFilterFactory::XML},
};

// The letters that count, in lower case. Nothing for a name without an ending, or with a long one.
std::optional<std::string> GetEnding(std::string_view path) {
    constexpr size_t LONGEST_ENDING = 4;
    constexpr size_t LETTERS_THAT_COUNT = 3;
    const std::string_view name = path.substr(path.rfind('/') + 1);
    const size_t dot = name.rfind('.');
    if (dot == std::string_view::npos || name.size() - dot - 1 > LONGEST_ENDING)
        return std::nullopt;
    std::string ending(name.substr(dot + 1, LETTERS_THAT_COUNT));
    std::transform(ending.begin(), ending.end(), ending.begin(), ToLowerCase);
    return ending;
}

FILE_TYPE GetTypeOfEnding(const std::optional<std::string>& ending) {
    if (!ending)
        return WriteImportFilterFactory::TEXT;
    const auto* found =
        std::find_if(std::begin(NAMED_TYPES), std::end(NAMED_TYPES),
                     [&](const NamedType& entry) { return entry.ending == *ending; });
    return found != std::end(NAMED_TYPES) ? found->type : WriteImportFilterFactory::UNSUPPORTED;
}

bool BeginsWithTag(std::string_view text) {
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
    if (text.starts_with(BYTE_ORDER_MARK))
        text.remove_prefix(BYTE_ORDER_MARK.size());
    const size_t first = text.find_first_not_of(" \t\r\n\f");
    return first != text.npos && text[first] == '<';
}

// What a file is that has no signature.
FILE_TYPE GetTextType(const char* path, std::string_view head) {
    const std::optional<std::string> ending = GetEnding(path);
    // Notes may mention a tag.
    const bool canBeHtml = ending != "txt" || BeginsWithTag(head);
    return canBeHtml && LooksLikeHtml(head) ? WriteImportFilterFactory::HTML
                                            : GetTypeOfEnding(ending);
}

FILE_TYPE DetectFileType(const char* path) {
    constexpr std::string_view RTF_SIGNATURE = "{\\rtf";
    qro_base::FileInputStream in(path, false);
    if (!in.IsOpen())
        return WriteImportFilterFactory::UNREADABLE;
    std::string head(HTML_SEARCH_LENGTH, '\0');
    head.resize(in.Read(head.data(), head.size()));
    in.Close();
    if (head.empty())
        return WriteImportFilterFactory::TEXT;
    if (head.starts_with(RTF_SIGNATURE) && head.size() > RTF_SIGNATURE.size())
        return WriteImportFilterFactory::RTF;

    qro_olefs::FileOleSource source(path);
    qro_olefs::OleFileSystem compoundFile(&source);
    if (compoundFile.isOleFile)
        return GetCompoundFileType(path, compoundFile);

    qro_base::ZipFile package(path, true);
    if (!package.GetEntries().empty()) {
        return GetMainPart(package) ? WriteImportFilterFactory::DOCX
                                    : WriteImportFilterFactory::UNSUPPORTED;
    }
    return GetTextType(path, head);
}

uint32_t GetDocTextLimit(int level) {
    constexpr uint32_t LIMITS[] = {300000, 1000000, 3000000, 6000000, 9000000, 12000000};
    return LIMITS[std::min<unsigned int>(level, std::size(LIMITS) - 1)];
}

// The answer by the length of the text, where the file tells it.
std::optional<bool> HasLargeText(const char* path, int type, int level) {
    if (type == WriteImportFilterFactory::DOC) {
        qro_olefs::FileOleSource source(path);
        qro_olefs::OleFileSystem file(&source);
        if (const std::unique_ptr<FIB> information = ReadDocInformation(file))
            return information->GetTextLength() > GetDocTextLimit(level);
    } else if (type == WriteImportFilterFactory::DOCX) {
        qro_base::ZipFile package(path, true);
        if (const qro_base::ZipEntry* part = GetMainPart(package))
            return part->GetSize() > getLimitFileSize(level, 60);
    }
    return std::nullopt;
}

void LogFailure(const std::exception& error) {
    qro_base::Log(qro_base::LogPriority::Error, "QRO-FILTER",
                  "The type of a file can't be told: %s", error.what());
}

int GetSizePercentage(int type) {
    switch (type) {
        case WriteImportFilterFactory::RTF:
            return 50;
        case WriteImportFilterFactory::HTML:
            return 60;
        default:
            return 100;
    }
}

}  // namespace

qro_filter::ImportFilter* WriteImportFilterFactory::Create(const std::string&, int type) {
    switch (type) {
        case TEXT:
            return new TextImportFilter;
        case DOC:
        case ENCRYPTED_DOC:
            return new DocImportFilter;
        case RTF:
            return new RTFImportFilter;
        case HTML:
            return new HtmlImportFilter;
        case DOCX:
        case ENCRYPTED_DOCX:
            return new DocxImportFilter;
        case PRESET_SHAPES:
            return new qro_drawing_filter::PresetImportFilter;
        default:
            return nullptr;
    }
}

int WriteImportFilterFactory::GetFileType(const char* path) {
    try {
        return DetectFileType(path);
    } catch (const std::exception& error) {
        LogFailure(error);
        return UNSUPPORTED;
    }
}

bool WriteImportFilterFactory::IsLargeFile(const char* path, int type, int level) {
    try {
        if (const std::optional<bool> large = HasLargeText(path, type, level))
            return *large;
    } catch (const std::exception& error) {
        LogFailure(error);
        return true;
    }
    qro_base::FileInputStream in(path, false);
    return in.Available() >
           static_cast<unsigned long>(getLimitFileSize(level, GetSizePercentage(type)));
}

int getLimitFileSize(int level, int percent) {
    constexpr int MEGABYTE = 1024 * 1024;
    constexpr unsigned int HIGHEST_LEVEL = 5;
    const auto megabytes = 10 * (std::min<unsigned int>(level, HIGHEST_LEVEL) + 1);
    const float factor = static_cast<float>(200 - percent) / 100;
    return static_cast<int>(static_cast<float>(megabytes * MEGABYTE) * factor);
}

}  // namespace qro_write_filter
