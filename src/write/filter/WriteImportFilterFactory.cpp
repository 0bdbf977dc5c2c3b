/*
 * Tells the type of a file by its content, asks the name only when no signature is found, and
 * makes the filter for a type. DetectFileType reads the head of the file once and tries RTF,
 * compound file, package and text in this order; the first container that fits decides, even if
 * the answer is that it can't be read. IsLargeFile takes a type that is already known and opens
 * the file anew: it compares the length of the text where the file tells it, and the size of the
 * file otherwise. No state is kept between calls.
 */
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

// The bytes that DetectFileType reads as the head. The checks for tags and mail headers see no
// more than these.
constexpr size_t HTML_SEARCH_LENGTH = 4096;
constexpr std::string_view BLANKS = " \t\r\n\f";
constexpr std::string_view RTF_SIGNATURE = "{\\rtf";
constexpr const char* PACKAGE_LISTS[] = {"[Content_Types].xml", "_rels/.rels"};

// Changes ASCII letters only, whatever the locale, so the bytes of UTF-8 characters stay as they
// are.
char ToLowerCase(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}

// Null when the file is no DOC file.
std::unique_ptr<FIB> ReadDocInformation(qro_olefs::OleFileSystem& file) {
    // The root is used only after the file has proved valid.
    const qro_olefs::StreamEntry* entry =
        file.isValid ? file.root->FindStream("WordDocument") : nullptr;
    if (!entry)
        return nullptr;
    // The stream is needed only while the FIB is built from it, and is deleted on return.
    const std::unique_ptr<qro_olefs::OleInputStream> in(entry->CreateInputStream(file));
    return std::make_unique<FIB>(*in);
}

// A readable DOC file is recognised first, then an encrypted package, which is a compound file as
// well. What remains is a DOC file from before Word 97, if it has a FIB at all.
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
    // The name comes from the package's own lists, so DetectFileType and HasLargeText call
    // HasLongLists first.
    const std::string name = qro_filter_import_openxml::PackageParts(package).GetMainPart();
    return name.empty() ? nullptr : package.GetEntry(name.c_str());
}

// Whether the lists of all parts are longer than any package needs. Reading them would take long,
// and nobody could stop it.
bool HasLongLists(const qro_base::ZipFile& package) {
    // 8 << 20 is 8,388,608 bytes, and applies to each list by itself.
    constexpr unsigned long LIMIT = 8 << 20;
    return std::ranges::any_of(PACKAGE_LISTS, [&](const char* name) {
        // A list that isn't there is not a long one. The cast turns a negative size into a huge
        // number, which then counts as long.
        const qro_base::ZipEntry* entry = package.FindEntry(name);
        return entry && static_cast<unsigned long>(entry->GetSize()) > LIMIT;
    });
}

// PLAIN wants nothing but the name between the brackets: "<p>" counts, "<p class=x>" doesn't.
// WITH_ATTRIBUTES compares up to the first blank, so that both count.
enum class Tags { PLAIN, WITH_ATTRIBUTES };

// Whether one of the usual tags stands in the text.
bool LooksLikeHtml(std::string_view text, Tags tags = Tags::PLAIN) {
    constexpr std::string_view TAGS[] = {"html", "body", "head", "span", "table", "p", "div"};
    std::string tag;
    bool open = false;
    const auto isUsual = [&] {
        // Without a blank the search gives npos, and substr then takes the whole tag. A closing
        // tag keeps its slash, so "/p" is never a usual one.
        const size_t end = tags == Tags::PLAIN ? tag.npos : tag.find_first_of(BLANKS);
        return std::ranges::find(TAGS, std::string_view(tag).substr(0, end)) != std::end(TAGS);
    };
    for (const char letter : text) {
        // Each opening bracket starts afresh: in "a < b <p>" only "p" is left when the closing
        // bracket comes.
        if (letter == '<') {
            tag.clear();
            open = true;
        } else if (letter == '>') {
            // Letters outside of brackets are gathered, too. Without the flag, a text that begins
            // with "table>" would pass for a page.
            if (open && isUsual())
                return true;
            tag.clear();
            open = false;
        } else {
            tag += ToLowerCase(letter);
        }
    }
    // A tag that the end of the head cuts off doesn't count.
    return false;
}

// What a file is whose content says nothing. Endings count by their first three letters: "html" is
// "htm", too.
struct NamedType {
    // Has to be in lower case and at most three letters long, as GetEnding gives nothing else.
    std::string_view ending;
    FILE_TYPE type;
};

// "rtf" stands for text here because a file with the RTF signature has been recognised before. The
// ending "doc" is missing because GetTextType handles it before it asks this table.
constexpr NamedType NAMED_TYPES[] = {
    {"asc", WriteImportFilterFactory::XML},  {"htm", WriteImportFilterFactory::HTML},
    {"rtf", WriteImportFilterFactory::TEXT}, {"txt", WriteImportFilterFactory::TEXT},
    {"wbk", WriteImportFilterFactory::TEXT}, {"xml", WriteImportFilterFactory::XML},
};

// The letters that count, in lower case. Nothing for a name without an ending, or with a long one.
std::optional<std::string> GetEnding(std::string_view path) {
    constexpr size_t LONGEST_ENDING = 4;
    constexpr size_t LETTERS_THAT_COUNT = 3;
    // Without a slash, rfind gives npos, and adding one makes it 0: the whole path is the name.
    const std::string_view name = path.substr(path.rfind('/') + 1);
    const size_t dot = name.rfind('.');
    // "a.html" passes with four letters, while "report.final" counts as a name without an ending.
    // "notes." gives an empty ending, which is not the same as none.
    if (dot == std::string_view::npos || name.size() - dot - 1 > LONGEST_ENDING)
        return std::nullopt;
    std::string ending(name.substr(dot + 1, LETTERS_THAT_COUNT));
    std::transform(ending.begin(), ending.end(), ending.begin(), ToLowerCase);
    return ending;
}

// No ending means plain text, but an unknown one means that the file belongs to some other
// program.
FILE_TYPE GetTypeOfEnding(const std::optional<std::string>& ending) {
    if (!ending)
        return WriteImportFilterFactory::TEXT;
    const auto* found =
        std::find_if(std::begin(NAMED_TYPES), std::end(NAMED_TYPES),
                     [&](const NamedType& entry) { return entry.ending == *ending; });
    return found != std::end(NAMED_TYPES) ? found->type : WriteImportFilterFactory::UNSUPPORTED;
}

// Without what servers and editors put in front of a text.
std::string_view SkipToContent(std::string_view text) {
    constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";
    if (text.starts_with(BYTE_ORDER_MARK))
        text.remove_prefix(BYTE_ORDER_MARK.size());
    // In a text of nothing but blanks the search gives npos. Cutting it to the size gives an empty
    // view, where substr would throw otherwise.
    return text.substr(std::min(text.find_first_not_of(BLANKS), text.size()));
}

// The headers of a mail, or of a page that a program has saved like one, in lower case. Empty for
// any other text.
std::string FindMailHeaders(std::string_view text) {
    text = SkipToContent(text);
    // The headers end at the first empty line, with either kind of line break. When there is none,
    // both searches give npos and the whole text is taken.
    const size_t end = std::min(text.find("\n\n"), text.find("\n\r\n"));
    std::string headers(text.substr(0, end));
    std::ranges::transform(headers, headers.begin(), ToLowerCase);
    // The text has to begin with a header name: the first character that is neither a letter nor a
    // hyphen must be the colon. Notes that mention a content type further down don't pass.
    const size_t nameEnd = headers.find_first_not_of("abcdefghijklmnopqrstuvwxyz-");
    const bool isMail = nameEnd != headers.npos && headers[nameEnd] == ':' &&
                        (headers.find("mime-version:") != headers.npos ||
                         headers.find("content-type:") != headers.npos);
    return isMail ? headers : std::string();
}

// UTF-16 with a byte for each character: a question mark for those that need two. Other text stays
// as it is.
std::string NarrowUtf16(std::string_view text) {
    const bool isLittleEndian = text.starts_with("\xFF\xFE");
    if (!isLittleEndian && !text.starts_with("\xFE\xFF"))
        return std::string(text);
    std::string narrow;
    // Starts behind the mark and drops an odd byte at the end. Little-endian 41 00 becomes "A",
    // and a high byte other than zero gives a question mark.
    for (size_t i = 2; i + 1 < text.size(); i += 2) {
        const char low = text[isLittleEndian ? i : i + 1];
        const char high = text[isLittleEndian ? i + 1 : i];
        narrow += high == '\0' ? low : '?';
    }
    return narrow;
}

// Reads on until it finds a zero byte or Read gives 0, so a long text is read to its end.
bool HasZeroBytes(const char* path) {
    constexpr size_t BLOCK_SIZE = 65536;
    qro_base::FileInputStream in(path, false);
    std::string block(BLOCK_SIZE, '\0');
    while (const size_t size = in.Read(block.data(), block.size())) {
        // Behind the bytes just read, the block still holds zeros or the rest of an earlier read.
        // A find there must not count, and neither does npos.
        if (block.find('\0') < size)
            return true;
    }
    return false;
}

// Many programs write pages and plain text under the name of a DOC file. What would show its code
// is refused, as the next save would destroy it.
FILE_TYPE GetTypeOfNamedDoc(const char* path, std::string_view head) {
    // Pages are looked for before code is refused, as both may begin with "<". A page becomes
    // HTML, but XML without a usual tag is unsupported.
    const std::string text = NarrowUtf16(head);
    if (LooksLikeHtml(text, Tags::WITH_ATTRIBUTES))
        return WriteImportFilterFactory::HTML;
    const std::string_view content = SkipToContent(text);
    const bool isCode = content.starts_with('<') || content.starts_with("%PDF") ||
                        content.starts_with(RTF_SIGNATURE) || !FindMailHeaders(text).empty();
    // Narrowing drops at least the mark, so a shorter text means UTF-16. There every second byte
    // may rightly be zero, so only zeros left in the narrowed head show a binary file; any other
    // file is searched whole.
    const bool isUtf16 = text.size() < head.size();
    const bool isBinary = isUtf16 ? text.find('\0') != text.npos : HasZeroBytes(path);
    return isCode || isBinary ? WriteImportFilterFactory::UNSUPPORTED
                              : WriteImportFilterFactory::TEXT;
}

bool IsNamedDoc(std::string_view path) {
    constexpr std::string_view ENDING = ".doc";
    // The minimum keeps the start from falling below zero for a path of fewer than four letters.
    // "A.DOC" fits, "a.docx" doesn't.
    std::string ending(path.substr(path.size() - std::min(path.size(), ENDING.size())));
    std::ranges::transform(ending, ending.begin(), ToLowerCase);
    return ending == ENDING;
}

// What a file is that has no signature.
FILE_TYPE GetTextType(const char* path, std::string_view head) {
    // The ending "txt" is believed more than tags or headers: such a file is a page only if it
    // begins with "<".
    const std::optional<std::string> ending = GetEnding(path);
    const bool isNamedText = ending == "txt";
    // An archive of a page with its pictures has tags, too, but far inside.
    if (!isNamedText && FindMailHeaders(head).find("multipart/") != std::string::npos)
        return WriteImportFilterFactory::UNSUPPORTED;
    if (IsNamedDoc(path))
        return GetTypeOfNamedDoc(path, head);
    // Notes may mention a tag.
    const bool canBeHtml = !isNamedText || SkipToContent(head).starts_with('<');
    return canBeHtml && LooksLikeHtml(head) ? WriteImportFilterFactory::HTML
                                            : GetTypeOfEnding(ending);
}

// Cheap checks on the head come first. The order also matters for the result: tags are looked for
// only after both containers are ruled out.
FILE_TYPE DetectFileType(const char* path) {
    qro_base::FileInputStream in(path, false);
    if (!in.IsOpen())
        return WriteImportFilterFactory::UNREADABLE;
    std::string head(HTML_SEARCH_LENGTH, '\0');
    // Cuts off the zeros that Read didn't fill; they would look like content to the checks below.
    head.resize(in.Read(head.data(), head.size()));
    in.Close();
    if (head.empty())
        return WriteImportFilterFactory::TEXT;
    const std::string_view content = SkipToContent(head);
    // The signature alone is no document; at least one more byte has to follow.
    if (content.starts_with(RTF_SIGNATURE) && content.size() > RTF_SIGNATURE.size())
        return WriteImportFilterFactory::RTF;

    // The file system holds a pointer to the source, so the source is declared first and destroyed
    // last.
    qro_olefs::FileOleSource source(path);
    qro_olefs::OleFileSystem compoundFile(&source);
    if (compoundFile.isOleFile)
        return GetCompoundFileType(path, compoundFile);

    // A file with entries is a package, and never falls through to the text checks. The lists are
    // measured before GetMainPart reads them.
    qro_base::ZipFile package(path, true);
    if (!package.GetEntries().empty()) {
        return !HasLongLists(package) && GetMainPart(package)
                   ? WriteImportFilterFactory::DOCX
                   : WriteImportFilterFactory::UNSUPPORTED;
    }
    return GetTextType(path, head);
}

// A level above 5 gets the last limit, and so does a negative one, which becomes a huge number as
// unsigned. Level 0 allows 300,000 characters.
uint32_t GetDocTextLimit(int level) {
    constexpr uint32_t LIMITS[] = {300000, 1000000, 3000000, 6000000, 9000000, 12000000};
    return LIMITS[std::min<unsigned int>(level, std::size(LIMITS) - 1)];
}

// The answer by the length of the text, where the file tells it.
std::optional<bool> HasLargeText(const char* path, int type, int level) {
    // Encrypted files and the other types end without an answer here, and so does a file in which
    // the expected part isn't found.
    if (type == WriteImportFilterFactory::DOC) {
        qro_olefs::FileOleSource source(path);
        qro_olefs::OleFileSystem file(&source);
        if (const std::unique_ptr<FIB> information = ReadDocInformation(file))
            return information->GetTextLength() > GetDocTextLimit(level);
    } else if (type == WriteImportFilterFactory::DOCX) {
        qro_base::ZipFile package(path, true);
        if (HasLongLists(package))
            return true;
        // The size of the main part counts, not that of the package, so pictures don't matter. At
        // level 0 the limit is about 14 MB.
        if (const qro_base::ZipEntry* part = GetMainPart(package))
            return part->GetSize() > getLimitFileSize(level, 60);
    }
    return std::nullopt;
}

void LogFailure(const std::exception& error) {
    qro_base::Log(qro_base::LogPriority::Error, "QRO-FILTER",
                  "The type of a file can't be told: %s", error.what());
}

// The lower the number, the larger the file may be: at level 0, RTF may have 15 MB, HTML 14 MB and
// the others 10 MB.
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

// An encrypted file gets the same filter as a plain one. The path isn't used, and types such as
// OLD_DOC, XML and UNREADABLE give null. PRESET_SHAPES is never detected; it has to be asked for.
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

// A standard exception from a broken file ends here as UNSUPPORTED.
int WriteImportFilterFactory::GetFileType(const char* path) {
    try {
        return DetectFileType(path);
    } catch (const std::exception& error) {
        LogFailure(error);
        return UNSUPPORTED;
    }
}

// When the text can't be measured because of an exception, the file counts as large, so a broken
// one is not opened on a guess.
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
    // Level 0 gives 10, level 5 and above give 60. A negative level wraps to a huge unsigned
    // number and gives 60, too.
    const auto megabytes = 10 * (std::min<unsigned int>(level, HIGHEST_LEVEL) + 1);
    const float factor = static_cast<float>(200 - percent) / 100;
    // 100 percent gives a factor of 1, 60 gives 1.4 and 200 gives 0. The largest result, 120 MB at
    // 0 percent, still fits an int.
    return static_cast<int>(static_cast<float>(megabytes * MEGABYTE) * factor);
}

}  // namespace qro_write_filter
