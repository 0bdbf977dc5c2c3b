/*
 * Saves documents with DocxExporter and checks the packages it leaves on disk. DocxExport::Save
 * prepares a picture, installs TestCharts and hands the exporter a factory for TestStoryParts,
 * whose small parts ask the shared DocxExportContext for images, charts, headers and notes. The
 * requests end up as relationships, content types and files, which the tests read back through the
 * importer or straight from the ZIP file. Further tests cover passwords, a disk with little room
 * and failed writes.
 */
#include "write/filter/docx/write/DocxExporter.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/resource.h>
#include <numeric>
#include <regex>

#include "base/ScopedValue.h"
#include "base/xml/XMLWriter.h"
#include "base/zip/ZipEntry.h"
#include "base/zip/ZipFile.h"
#include "common/OleData.h"
#include "drawing/filter/drawingml/ChartExporter.h"
#include "openxml/EncryptedOpenXMLManager.h"
#include "openxml/OpenXMLImportUtils.h"
#include "platform/StartUp.h"
#include "support/SmallDisk.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestFonts.h"
#include "write/filter/docx/read/DocxImportFilter.h"
#include "write/filter/docx/write/DocxExportConstants.h"
#include "write/filter/docx/write/DocxExportContext.h"
#include "write/filter/docx/write/DocxStoryParts.h"
#include "write/filter/docx/write/WriteRelationManager.h"
#include "write/model/annotations/Note.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/settings/DocProperties.h"
#include "write/model/settings/DocumentSummaryProperties.h"

namespace {

using qro_filter::IFilterListener;
using qro_write_filter::DocxExportContext;
using qro_write_filter::DocxExporter;
using qro_write_filter::DocxFileExporter;
using qro_write_filter::DocxStoryParts;
using qro_xml::XMLElement;
using qro_xml::XMLWriter;
using test_support::TemporaryFolder;
using test_support::TestFilterSession;

// A part with one element, and what a test puts into it.
class TestPart : public DocxFileExporter {
public:
    TestPart(XMLWriter& xml, std::string root, std::function<void()> write)
        : xml_(xml), root_(std::move(root)), write_(std::move(write)) {}

    void InitNamespace() override {
        for (const auto& declared : qro_write_filter::DocxExportConstants::STORY_NAMESPACES)
            xml_.Namespace(declared);
    }
    // Namespaces belong to the start tag, so they are declared right after the root is started and
    // before any content goes in.
    void StartDocument() override {
        xml_.StartDocument();
        xml_.Start(root_);
        InitNamespace();
    }
    void ExportPart() override {
        StartDocument();
        write_();
        EndDocument();
    }
    // The root isn't ended separately; closing the document has to close it as well.
    void EndDocument() override { xml_.EndDocument(); }

private:
    XMLWriter& xml_;
    const std::string root_;
    const std::function<void()> write_;
};

// Has one chart.
class TestCharts : public qro_drawing_filter::ChartExporter {
public:
    // Shape ids to ask for: ExportChart gives an empty path for MISSING, for which AddChart must
    // return 0, and a file for KEPT.
    enum CHART : int { MISSING = 3, KEPT = 8 };

    explicit TestCharts(const TemporaryFolder& folder) : folder_(folder) {}

    void KeepCharts(qro_filter::DocumentSession&, const qro_drawing_filter::ChartImporter&,
                    qro_base::ZipFile&) override {}
    std::string ExportChartWorkbook(const std::string&, qro_filter::DocumentSession*, int,
                                    int) override {
        return folder_.Write("workbook", "the workbook");
    }
    std::string ExportChart(const std::string&, qro_filter::DocumentSession*, int shapeId, int,
                            const std::string&) override {
        return shapeId == KEPT ? folder_.Write("chart", "<chart/>") : std::string();
    }

private:
    const TemporaryFolder& folder_;
};

// Stands in for the writers of stories: the body refers to one thing of every kind.
class TestStoryParts : public DocxStoryParts {
public:
    TestStoryParts(DocxExportContext& context, XMLWriter& xml) : context_(context), xml_(xml) {}

    // Without a part there is no theme in the package, as the expected links of
    // TiesThePartsTogether show.
    Part MakeTheme() override { return nullptr; }
    // The order of the calls decides the numbers of the relationships: the object gets rId1, the
    // image rId2, the chart rId3 and the headers rId4 and rId5. Changing it changes the list that
    // TiesThePartsTogether expects. Nothing here asks for comments, endnotes or a footer, and that
    // list has none of them.
    Part MakeDocument() override {
        return Make("w:document", [this] {
            const XMLElement body(xml_, "w:body");
            WriteParagraph("body");
            // The context gets a pointer, so the note must outlive this lambda; as a member it
            // does.
            context_.footnotes.push_back(&note_);
            context_.GetNumberingId(7);
            context_.AddEmbeddedObject(object_);
            // The same image asked for twice shares one relationship.
            EXPECT_EQ(context_.relations->AddImage(0), context_.relations->AddImage(0));
            EXPECT_EQ(context_.relations->AddChart(TestCharts::MISSING), 0);
            EXPECT_NE(context_.relations->AddChart(TestCharts::KEPT), 0);
            const XMLElement section(xml_, "w:sectPr");
            // The same story used twice as a header gives two parts, header1.xml and header2.xml,
            // unlike the image.
            for (const int story : {4, 4}) {
                xml_.Empty("w:headerReference", "w:type", "default", "r:id",
                           "rId" + std::to_string(context_.relations->AddHeader(story)));
            }
        });
    }
    Part MakeComments() override {
        return Make("w:comments", [] {});
    }
    Part MakeFootnotes() override {
        return Make("w:footnotes", [this] {
            const XMLElement note(xml_, "w:footnote", "w:id", 1);
            WriteParagraph("note");
        });
    }
    Part MakeEndnotes() override {
        return Make("w:endnotes", [] {});
    }
    Part MakeHeader(int storyId) override {
        return Make("w:hdr", [this, storyId] {
            WriteParagraph("header " + std::to_string(storyId));
            // Each header counts its relationships by itself, so the image that is 2 in the body
            // is 1 here.
            EXPECT_EQ(context_.relations->AddImage(0), 1);
        });
    }
    Part MakeFooter(int) override {
        return Make("w:ftr", [] {});
    }
    Part MakeNumbering() override {
        return Make("w:numbering", [] {});
    }
    Part MakeStyles() override {
        return Make("w:styles", [] {});
    }

private:
    Part Make(std::string root, std::function<void()> write) {
        return std::make_unique<TestPart>(xml_, std::move(root), std::move(write));
    }
    void WriteParagraph(const std::string& text) {
        const XMLElement paragraph(xml_, "w:p");
        const XMLElement run(xml_, "w:r");
        xml_.Start("w:t");
        xml_.Text(text);
        xml_.End();
    }

    DocxExportContext& context_;
    XMLWriter& xml_;
    qro_write::Note note_{1, qro_write::Note::FOOTNOTE};
    qro_common::OleData object_;
};

class DocxExport : public testing::Test {
protected:
    static void SetUpTestSuite() {
        qro_ni::StartUp();
        test_support::StartTestFonts();
    }

    // Saves the document to the path and returns the end that the exporter reports, after checking
    // that there was just one and that it agrees with the result of DoFilter().
    int Save(TestFilterSession& session, const std::string& path) {
        const std::string_view picture = "\xFF\xD8\xFF the picture";
        auto& drawings = session.document.GetDrawingGroupContainer();
        char* data = new char[picture.size()];
        std::copy(picture.begin(), picture.end(), data);
        int image = -1;
        drawings.GetImageManager().AddImage(
            new qro_drawing::Image(data, picture.size(), qro_graphics::ImageFormat::JPEG, nullptr),
            image);
        // The picture and its format are the first ones of a new document, which is what the 0 in
        // the parts' calls of AddImage counts on.
        qro_drawing::ImageFormat format;
        format.SetImageIndex(image);
        drawings.GetFormatManager().GetImageFormats().Register(format);

        TestCharts charts(folder_);
        // Replaces the global exporter only for this save. It is declared after charts and so
        // gives the old one back before charts is gone.
        const qro_base::ScopedValue<qro_drawing_filter::ChartExporter*> installed(
            qro_drawing_filter::ChartExporter::instance, &charts);
        DocxExporter exporter([](qro_write::Document&, DocxExportContext& context, XMLWriter& xml,
                                 DocxExporter& progress) {
            // Reports progress in the middle of the save. WritesPackagesThatOpenAgain expects 0 to
            // 100 once each, so this 50 must neither leave a gap nor come twice.
            progress.NotifyFilterState(50);
            return std::make_unique<TestStoryParts>(context, xml);
        });
        session.ends.clear();
        session.steps.clear();
        exporter.Init(&session, nullptr, path, &session);
        const bool saved = exporter.DoFilter();
        EXPECT_EQ(session.ends.size(), 1u);
        EXPECT_EQ(saved, session.ends[0] == IFilterListener::SUCCESS);
        return session.ends[0];
    }

    const TemporaryFolder folder_;
    const std::string path_ = folder_.GetPath("saved.docx");
};

std::string ReadPart(qro_base::ZipFile& package, const std::string& name) {
    const std::vector<uint8_t> bytes =
        qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package, name);
    return {bytes.begin(), bytes.end()};
}

// More than ten, whose names and relationships have another order as texts.
qro_write::KeptParts MakeKeptParts() {
    // The quotation mark stays open here; each use appends the rest of the namespace and closes
    // it.
    const std::string space = " xmlns=\"http://schemas.openxmlformats.org/officeDocument/2006/";
    qro_write::KeptParts parts;
    parts.customProperties = "<Properties" + space + "custom-properties\"/>";
    for (int i = 0; i < 12; ++i) {
        // Parts with an even index get properties and the odd ones have none, so both kinds must
        // come back at their own index.
        parts.data.push_back({"<data" + std::to_string(i) + "/>",
                              i % 2 == 0 ? "<datastoreItem" + space + "customXml\"/>" : ""});
    }
    return parts;
}

TEST_F(DocxExport, WritesPackagesThatOpenAgain) {
    TestFilterSession session("", folder_.GetPath());
    auto& summary = session.document.GetSummaryProperties();
    // Has characters that need escaping in XML and one beyond 16 bits, written as a surrogate
    // pair.
    summary.SetTitle(u"<T> & \"\xD83D\xDE00\"");
    summary.SetSubject(u"S");
    summary.SetKeywords(u"K");
    summary.SetDescription(u"D");
    summary.SetAuthor(u"A");
    summary.SetCategory(u"C");
    summary.SetCompany(u"O & Co");
    summary.SetManager(u"M");
    summary.SetHyperlineBase(u"H");
    summary.SetCreated(1000000000000);
    session.document.GetDocProperties().SetKeptParts(
        std::make_shared<qro_write::KeptParts>(MakeKeptParts()));
    ASSERT_EQ(Save(session, path_), IFilterListener::SUCCESS);
    // The save stamps the document in memory too, not just the file.
    EXPECT_GT(summary.GetLastSaved(), summary.GetCreated());
    std::vector<int> steps(101);
    std::iota(steps.begin(), steps.end(), 0);
    EXPECT_EQ(session.steps, steps);

    TestFilterSession reopened(path_, folder_.GetPath());
    qro_write_filter::DocxImportFilter import;
    ASSERT_EQ(reopened.Import(import), IFilterListener::SUCCESS);
    EXPECT_EQ(reopened.GetBodyText(), u"body\n");
    const auto& found = reopened.document.GetSummaryProperties();
    EXPECT_EQ(found.GetTitle(), summary.GetTitle());
    // Each field holds another letter, so the joined text would also show two fields that changed
    // places.
    EXPECT_EQ(found.GetSubject() + found.GetKeywords() + found.GetDescription() + found.GetAuthor(),
              u"SKDA");
    EXPECT_EQ(
        found.GetCategory() + found.GetCompany() + found.GetManager() + found.GetHyperlineBase(),
        u"CO & CoMH");
    EXPECT_EQ(found.GetCreated(), summary.GetCreated());
    const auto& kept = reopened.document.GetDocProperties().GetKeptParts();
    const qro_write::KeptParts expected = MakeKeptParts();
    EXPECT_EQ(kept->customProperties, expected.customProperties);
    ASSERT_EQ(kept->data.size(), expected.data.size());
    for (size_t i = 0; i < expected.data.size(); ++i) {
        EXPECT_EQ(kept->data[i].content, expected.data[i].content);
        EXPECT_EQ(kept->data[i].properties, expected.data[i].properties);
    }
}

// The content type that the package gives a part; empty when it has forgotten it.
std::string FindContentType(const std::string& contentTypes, const std::string& part) {
    // A part can have a content type by its own name or by its extension, and the name goes first.
    // If the package lists no name for word/media/image1.jpeg, the entry with Extension="jpeg"
    // answers. The search includes the closing quotation mark, so a name that merely starts alike
    // doesn't match.
    for (const std::string& name :
         {"PartName=\"/" + part, "Extension=\"" + part.substr(part.rfind('.') + 1)}) {
        const size_t found = contentTypes.find(name + "\" ContentType=\"");
        if (found != std::string::npos) {
            // 13 is the length of ContentType=" with its quotation mark, so the value starts right
            // behind it.
            const size_t begin = contentTypes.find("ContentType=\"", found) + 13;
            return contentTypes.substr(begin, contentTypes.find('"', begin) - begin);
        }
    }
    return {};
}

// Collects the relationships of the package into one text: id, last word of the type, resolved
// target and end of the content type, with an empty line after each .rels file. The order is that
// of the ZIP entries and of the lines in them, so a moved part changes the text as well.
TEST_F(DocxExport, TiesThePartsTogether) {
    TestFilterSession session("", folder_.GetPath());
    qro_write::KeptParts kept = MakeKeptParts();
    kept.data.resize(1);
    session.document.GetDocProperties().SetKeptParts(std::make_shared<qro_write::KeptParts>(kept));
    ASSERT_EQ(Save(session, path_), IFilterListener::SUCCESS);
    qro_base::ZipFile package(path_.c_str(), true);
    const std::string contentTypes = ReadPart(package, "[Content_Types].xml");
    std::string links;
    for (const qro_base::ZipEntry* entry : package.GetEntries()) {
        const std::string& name = entry->GetName();
        if (!name.ends_with(".rels"))
            continue;
        const std::string text = ReadPart(package, name);
        const std::regex relationship(R"re(Id="(\w+)" Type="[^"]*/([^"/]+)" Target="([^"]+)")re");
        for (std::sregex_iterator link(text.begin(), text.end(), relationship), end; link != end;
             ++link) {
            // Targets are relative to the folder of the part, which is two steps above the .rels
            // file. From word/_rels/document.xml.rels the folder is word, and
            // ../customXml/item1.xml becomes customXml/item1.xml.
            const auto folder = std::filesystem::path(name).parent_path().parent_path();
            const std::string target = (folder / (*link)[3].str()).lexically_normal().string();
            EXPECT_NE(package.GetEntry(target.c_str()), nullptr) << target;
            const std::string type = FindContentType(contentTypes, target);
            // Keeps what follows the last dot, hyphen or slash, so application/xml gives xml. A
            // missing type leaves an empty word at the end, as npos + 1 is 0.
            links += (*link)[1].str() + " " + (*link)[2].str() + " " + target + " " +
                     type.substr(type.find_last_of(".-/") + 1) + "\n";
        }
        links += "\n";
    }
    EXPECT_EQ(links,
              "rId1 image word/media/image1.jpeg jpeg\n\n"
              "rId1 image word/media/image1.jpeg jpeg\n\n"
              "rId1 customXmlProps customXml/itemProps1.xml customXmlProperties+xml\n\n"
              "rId4 header word/header1.xml header+xml\n"
              "rId5 header word/header2.xml header+xml\n"
              "rId2 image word/media/image1.jpeg jpeg\n"
              "rId3 chart word/charts/chart1.xml chart+xml\n"
              "rId1 oleObject word/embeddings/oleObject1.bin oleObject\n"
              "rId6 footnotes word/footnotes.xml footnotes+xml\n"
              "rId7 styles word/styles.xml styles+xml\n"
              "rId8 settings word/settings.xml settings+xml\n"
              "rId9 fontTable word/fontTable.xml fontTable+xml\n"
              "rId10 webSettings word/webSettings.xml webSettings+xml\n"
              "rId11 numbering word/numbering.xml numbering+xml\n"
              "rId12 customXml customXml/item1.xml xml\n\n"
              "rId1 officeDocument word/document.xml main+xml\n"
              "rId2 core-properties docProps/core.xml properties+xml\n"
              "rId3 extended-properties docProps/app.xml properties+xml\n"
              "rId4 custom-properties docProps/custom.xml properties+xml\n\n"
              "rId1 package word/embeddings/Microsoft_Excel_____1.xlsx drennicxlsx\n\n");
    EXPECT_EQ(ReadPart(package, "word/media/image1.jpeg"), "\xFF\xD8\xFF the picture");
    EXPECT_EQ(ReadPart(package, "word/embeddings/Microsoft_Excel_____1.xlsx"), "the workbook");
}

// Passwords are told apart by case, and an empty one counts as missing, not as wrong. The storage
// is a folder of its own, so leftovers there can't be mixed up with the saved file.
TEST_F(DocxExport, EncryptsWithTheOpenPassword) {
    TestFilterSession session("", folder_.GetPath("storage"));
    session.document.GetDocProperties().SetOpenPassword(u"Schl\u00FCssel");
    ASSERT_EQ(Save(session, path_), IFilterListener::SUCCESS);
    for (const auto& [password, end] :
         {std::pair("Schl\u00FCssel", int{IFilterListener::SUCCESS}),
          std::pair("schl\u00FCssel", int{IFilterListener::PASSWORD_WRONG}),
          std::pair("", int{IFilterListener::PASSWORD_MISSING})}) {
        TestFilterSession reopened(path_, folder_.GetPath("storage"));
        qro_write_filter::DocxImportFilter import;
        EXPECT_EQ(reopened.Import(import, password), end);
    }
    // No readable copy stays behind.
    for (const auto& entry :
         std::filesystem::recursive_directory_iterator(folder_.GetPath("storage")))
        EXPECT_FALSE(entry.is_regular_file()) << entry.path();
}

// The storage of the application and the document are on one disk, as on most phones.
TEST_F(DocxExport, EncryptsWhereTheDiskHasRoomForOneNewFileAlone) {
    const std::string disk = folder_.GetPath("disk");
    std::filesystem::create_directory(disk);
    const auto save = [&](const std::string& storage, const std::string& path) {
        TestFilterSession session("", storage);
        session.document.GetDocProperties().SetOpenPassword(u"secret");
        return Save(session, path);
    };
    // The first save, on the normal disk, measures how large the encrypted file is. The small disk
    // then gets that size and one page more, so 10000 bytes would give 14096. A second file of
    // like size, in the storage or beside the target, would no longer fit.
    ASSERT_EQ(save(folder_.GetPath("storage"), path_), IFilterListener::SUCCESS);
    constexpr size_t PAGE = 4096;
    const size_t size = std::filesystem::file_size(path_) + PAGE;
    const int end = test_support::RunWithSmallDisk(
        disk, size, [&] { return save(disk + "/storage", disk + "/saved.docx"); });
    if (end == test_support::NO_DISK)
        GTEST_SKIP() << "The system lets nobody mount a small disk.";
    EXPECT_EQ(end, int{IFilterListener::SUCCESS});
}

// No file of this process can grow beyond it.
class FileSizeLimit {
public:
    // SIGXFSZ would end the process at the first write beyond the limit. With the signal ignored,
    // the write fails with EFBIG instead, and the exporter can report it. Only the soft limit is
    // lowered, as a lowered hard limit couldn't be raised again without privileges.
    explicit FileSizeLimit(rlim_t size) : handler_(signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit limit = {size, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    // The limit goes first, so that no write can meet it with the old handler back in place.
    ~FileSizeLimit() {
        setrlimit(RLIMIT_FSIZE, &before_);
        signal(SIGXFSZ, handler_);
    }

private:
    rlimit before_;
    const sighandler_t handler_;
};

TEST_F(DocxExport, KeepsTheOldFileWhenSavingFails) {
    folder_.Write("saved.docx", "the old document");
    TestFilterSession session("", folder_.GetPath("storage"));
    {
        // As on a full disk.
        const FileSizeLimit limit(1000);
        EXPECT_EQ(Save(session, path_), IFilterListener::BAD_CONTENT);
    }
    EXPECT_EQ(folder_.Read("saved.docx"), "the old document");
    EXPECT_EQ(session.document.GetSummaryProperties().GetLastSaved(), 0);

    TestFilterSession other("", folder_.GetPath());
    // This device can be opened on Linux, but each write to it fails because no space is left.
    EXPECT_EQ(Save(other, "/dev/full"), IFilterListener::BAD_CONTENT);
}

}  // namespace
