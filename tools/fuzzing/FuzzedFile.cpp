/*
 * Turns the bytes of a fuzzing run into a file that the program can open. FindTarget and
 * FindSyntax map the name of a kind of input to where its bytes go and how they are to be mutated.
 * WriteDocument then writes them as they are, splits them into the parts of a package, or sets
 * them into a small fixed DOCX, as content of a run or as its picture. In that last case the fixed
 * parts refer to each other by name and id, so they have to change together.
 */
#include "FuzzedFile.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "base/zip/ZipEntryOutputStream.h"

namespace fuzzing {

namespace {

// Files ending in rels and png get their types by extension. The document needs an entry of its
// own, under the very path that WriteDocument gives it.
constexpr char CONTENT_TYPES[] =
    R"(<Types xmlns="http://schemas.openxmlformats.org/package/2006/content-types">)"
    R"(<Default Extension="rels" )"
    R"(ContentType="application/vnd.openxmlformats-package.relationships+xml"/>)"
    R"(<Default Extension="png" ContentType="image/png"/>)"
    R"(<Override PartName="/word/document.xml" ContentType="application/vnd.)"
    R"(openxmlformats-officedocument.wordprocessingml.document.main+xml"/></Types>)";
constexpr char PACKAGE_RELATIONS[] =
    R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)"
    R"(<Relationship Id="rId1" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
    R"(relationships/officeDocument" Target="word/document.xml"/></Relationships>)";
// The id is the one that the picture's r:embed names. The target counts from the word folder, so
// it means word/media/image1.png.
constexpr char DOCUMENT_RELATIONS[] =
    R"(<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">)"
    R"(<Relationship Id="rId1" Type="http://schemas.openxmlformats.org/officeDocument/2006/)"
    R"(relationships/image" Target="media/image1.png"/></Relationships>)";
// Ends inside an open run, where the input goes. The prefixes are declared here because a fragment
// that uses an undeclared one isn't well-formed for a reader that knows namespaces.
constexpr char DOCUMENT_BEGIN[] =
    R"(<w:document xmlns:w="http://schemas.openxmlformats.org/wordprocessingml/2006/main")"
    R"( xmlns:r="http://schemas.openxmlformats.org/officeDocument/2006/relationships")"
    R"( xmlns:mc="http://schemas.openxmlformats.org/markup-compatibility/2006")"
    R"( xmlns:wp="http://schemas.openxmlformats.org/drawingml/2006/wordprocessingDrawing")"
    R"( xmlns:wp14="http://schemas.microsoft.com/office/word/2010/wordprocessingDrawing")"
    R"( xmlns:wps="http://schemas.microsoft.com/office/word/2010/wordprocessingShape")"
    R"( xmlns:wpg="http://schemas.microsoft.com/office/word/2010/wordprocessingGroup")"
    R"( xmlns:wpc="http://schemas.microsoft.com/office/word/2010/wordprocessingCanvas")"
    R"( xmlns:w14="http://schemas.microsoft.com/office/word/2010/wordml")"
    R"( xmlns:a="http://schemas.openxmlformats.org/drawingml/2006/main")"
    R"( xmlns:pic="http://schemas.openxmlformats.org/drawingml/2006/picture")"
    R"( xmlns:v="urn:schemas-microsoft-com:vml" xmlns:o="urn:schemas-microsoft-com:office:office")"
    R"( xmlns:w10="urn:schemas-microsoft-com:office:word"><w:body><w:p><w:r>)";
constexpr char DOCUMENT_END[] = "</w:r></w:p></w:body></w:document>";
// Cropped, so that the pixels are needed and not only the file.
constexpr char PICTURE[] =
    R"(<w:drawing><wp:inline><wp:extent cx="2000000" cy="2000000"/><wp:docPr id="1" name="p"/>)"
    R"(<a:graphic><a:graphicData uri="http://schemas.openxmlformats.org/drawingml/2006/picture">)"
    R"(<pic:pic><pic:nvPicPr><pic:cNvPr id="1" name="p"/><pic:cNvPicPr/></pic:nvPicPr>)"
    R"(<pic:blipFill><a:blip r:embed="rId1"/><a:srcRect l="1000"/><a:stretch><a:fillRect/>)"
    R"(</a:stretch></pic:blipFill><pic:spPr><a:xfrm><a:off x="0" y="0"/>)"
    R"(<a:ext cx="2000000" cy="2000000"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/>)"
    R"(</a:prstGeom></pic:spPr></pic:pic></a:graphicData></a:graphic></wp:inline></w:drawing>)";

// Stops at the first step that fails. An empty part still becomes an entry, just without a call to
// Write.
bool AddPart(qro_base::ZipEntryOutputStream& package, const char* name, std::string_view content) {
    return package.PutNextEntry(qro_base::ZipEntry(name), false) &&
           (content.empty() || package.Write(content.data(), content.size())) &&
           package.CloseEntry();
}

// Each part of the package follows a line with its name.
bool WritePackage(std::string_view input, const std::string& path) {
    constexpr std::string_view MARK = "<?part ";
    constexpr std::string_view MARK_END = "?>";
    qro_base::ZipEntryOutputStream package(path.c_str());
    // For example, "<?part a.xml?><x/><?part b.xml?><y/>" gives two parts, a.xml with <x/> and
    // b.xml with <y/>. Bytes before the first mark are dropped, and a mark without an end stops
    // the reading, with the parts so far kept.
    for (size_t begin = input.find(MARK); begin != std::string_view::npos;) {
        const size_t nameEnd = input.find(MARK_END, begin);
        if (nameEnd == std::string_view::npos)
            break;
        const std::string name(input.substr(begin + MARK.size(), nameEnd - begin - MARK.size()));
        const size_t content = nameEnd + MARK_END.size();
        begin = input.find(MARK, content);
        // Behind the last mark begin is npos. The length is then far too large, and substr cuts it
        // down to what is left.
        if (!AddPart(package, name.c_str(), input.substr(content, begin - content)))
            return false;
    }
    // Input without a mark also gets here and gives a package without parts.
    return package.Close();
}

}  // namespace

Target FindTarget(const std::string& name) {
    if (name == "text")
        return Target::TEXT;
    if (name == "drawings")
        return Target::DRAWINGS;
    if (name == "pictures")
        return Target::PICTURES;
    // These four are all written unchanged. Their names differ for FindSyntax, which mutates rtf
    // and html by structure and the other two as plain bytes.
    if (name == "compound" || name == "doc" || name == "rtf" || name == "html")
        return Target::FILE;
    std::fprintf(stderr, "There is no target \"%s\".\n", name.c_str());
    std::exit(1);
}

Syntax FindSyntax(const std::string& name) {
    if (name == "rtf")
        return Syntax::RTF;
    // Unknown names come out as BINARY here; it is FindTarget that refuses them.
    return name == "text" || name == "drawings" || name == "html" ? Syntax::MARKUP : Syntax::BINARY;
}

bool WriteDocument(Target target, std::span<const char> bytes, const std::string& path) {
    const std::string_view input(bytes.data(), bytes.size());
    if (target == Target::FILE) {
        std::ofstream file(path, std::ios::binary);
        file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        // Flushed before the state is read, as a full disk may not show until the buffer is
        // written out.
        return file.flush().good();
    }
    if (target == Target::TEXT)
        return WritePackage(input, path);
    // Either the picture is the input and the run is fixed, or the run holds the input and the
    // picture is an empty file. So the relation to the picture has a target in both cases.
    const bool isPicture = target == Target::PICTURES;
    const std::string document =
        DOCUMENT_BEGIN + std::string(isPicture ? PICTURE : input) + DOCUMENT_END;
    qro_base::ZipEntryOutputStream package(path.c_str());
    // Close comes last in the chain and counts too: a package that couldn't be finished is a
    // failure.
    return AddPart(package, "[Content_Types].xml", CONTENT_TYPES) &&
           AddPart(package, "_rels/.rels", PACKAGE_RELATIONS) &&
           AddPart(package, "word/_rels/document.xml.rels", DOCUMENT_RELATIONS) &&
           AddPart(package, "word/media/image1.png", isPicture ? input : "") &&
           AddPart(package, "word/document.xml", document) && package.Close();
}

}  // namespace fuzzing
