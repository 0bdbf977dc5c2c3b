/*
 * Checks that charts of an imported document, which the application cannot edit, survive saving.
 * KeepCharts takes the chart parts and their workbooks out of the package while it is still there
 * and ties them to a session and a shape id. ExportChart and ExportChartWorkbook later answer the
 * path of a file with the content, or an empty string if there is none. The tests cover what is
 * cut from a chart, storage without room, several open documents, and charts that move through the
 * clipboard.
 */
#include "platform/host/HostCharts.h"

#include <gtest/gtest.h>

#include <set>

#include "base/ScopedValue.h"
#include "base/environment/Environment.h"
#include "base/zip/ZipFile.h"
#include "ctrl/filter/IExportFilterFactory.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ChartImporter.h"
#include "drawing/model/GroupShape.h"
#include "openxml/OpenXMLImportUtils.h"
#include "support/EditedDocument.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestPackage.h"
#include "write/ctrl/editing/clipboard/PasteContents.h"
#include "write/model/drawing/DrawingGroupContainer.h"
#include "write/model/formats/ShapePosition.h"

namespace {

using qro_host::HostCharts;
using test_support::TemporaryFolder;
using test_support::TestFilterSession;
using test_support::TestPackage;

// A file that cannot be opened gives an empty string, so a failed export shows up in the
// comparison with the expected content.
std::string ReadFile(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(in), {});
}

// Puts bare shapes into the first drawing container, outside any group, as the import would have
// done. KeepCharts finds them by the same ids that the charts name.
void AddShapes(const TestFilterSession& session, std::initializer_list<int> ids) {
    for (const int id : ids) {
        auto* shape = new qro_drawing::AutoShape;
        shape->SetShapeId(id);
        session.document.GetDrawingGroupContainer().GetDrawingContainer(0)->AddShape(shape,
                                                                                     nullptr);
    }
}

TEST(HostCharts, GivesBackChartsWithTheirWorkbooksAlone) {
    const std::string declarations =
        R"( xmlns:c="urn:c" xmlns:x="http://schemas.openxmlformats.org/officeDocument/2006/relationships")";
    // The first chart refers to three other parts: a picture, user shapes and a workbook. Only the
    // workbook is listed in its relationships. After the root element comes a stray closing tag,
    // which must not reach the result.
    const TestPackage package(
        {{"word/charts/chart1.xml",
          "<c:chartSpace" + declarations +
              R"(><c:fill><c:blip x:embed="rId3"><c:deep/></c:blip></c:fill><c:v>a &amp; b</c:v>)"
              R"(<c:externalData x:id="rId7"><c:autoUpdate val="0"/></c:externalData>)"
              R"(<c:userShapes x:id="rId4"/></c:chartSpace></c:extra>)"},
         {"word/charts/_rels/chart1.xml.rels",
          R"(<Relationships><Relationship Id="rId7" Type="x/package" Target="../embeddings/a.xlsx"/></Relationships>)"},
         {"word/embeddings/a.xlsx", "the workbook"},
         {"word/charts/chart2.xml",
          "<c:chartSpace" + declarations + R"(><c:externalData x:id="rId1"/></c:chartSpace>)"}});
    const std::string& path = package.GetPath();
    const TemporaryFolder folder;
    HostCharts charts;
    qro_drawing_filter::ChartImporter found;
    // Each entry gives the drawing container, the shape id and the part. The third part is not in
    // the package, so shape 7 ends up without a chart.
    found.charts = {{0, 5, "word/charts/chart1.xml"},
                    {0, 6, "word/charts/chart2.xml"},
                    {0, 7, "word/charts/chart3.xml"}};
    {
        TestFilterSession session(path, folder.GetPath());
        AddShapes(session, {5, 6, 7});
        charts.KeepCharts(session, found, package.Get());

        const std::string head =
            R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?><c:chartSpace)" +
            declarations;
        // The picture inside the fill and the user shapes are gone, since their parts do not
        // travel along and their ids would point nowhere. The workbook keeps its element, but rId7
        // becomes the rId1 that the caller asked for. The escaped ampersand has to stay escaped.
        EXPECT_EQ(ReadFile(charts.ExportChart(path, &session, 5, 1, "rId1")),
                  head + R"(><c:fill/><c:v>a &amp; b</c:v><c:externalData x:id="rId1">)"
                         R"(<c:autoUpdate val="0"/></c:externalData></c:chartSpace>)");
        EXPECT_EQ(ReadFile(charts.ExportChartWorkbook(path, &session, 5, 1)), "the workbook");
        // This chart names a workbook that no relationship resolves, so the reference is dropped
        // and an empty root element remains.
        EXPECT_EQ(ReadFile(charts.ExportChart(path, &session, 6, 2, "rId1")), head + "/>");
        EXPECT_EQ(charts.ExportChartWorkbook(path, &session, 6, 2), "");
        EXPECT_EQ(charts.ExportChart(path, &session, 7, 3, "rId1"), "");
        // A process that is killed now leaves nothing that others could read.
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.GetPath()))
            EXPECT_FALSE(entry.is_regular_file()) << entry.path();
    }
}

TEST(HostCharts, NeedNoRoomInTheStorageOfTheApplication) {
    const TestPackage package(
        {{"word/charts/chart1.xml", "<chart>" + std::string(100'000, 'x') + "</chart>"},
         {"word/charts/_rels/chart1.xml.rels",
          R"(<Relationships><Relationship Id="rId7" Type="x/package" Target="../embeddings/a.xlsx"/></Relationships>)"},
         {"word/embeddings/a.xlsx", "workbook"}});
    const TemporaryFolder folder;
    const std::string roomy = folder.GetPath("storage");
    // A path below a plain file can never become a folder, so nothing can be stored there.
    const std::string full = folder.Write("file", "") + "/no-folder";
    HostCharts charts;
    qro_drawing_filter::ChartImporter found;
    found.charts = {{0, 1, "word/charts/chart1.xml"}};
    // The storage may be missing at import, at saving, both times or not at all; the charts must
    // come through in each case.
    for (const auto& [opening, saving] :
         {std::pair(full, full), {roomy, full}, {full, roomy}, {roomy, roomy}}) {
        TestFilterSession session(package.GetPath(), opening);
        AddShapes(session, {1});
        charts.KeepCharts(session, found, package.Get());
        // Changed after the charts were kept, so that import and saving see different folders.
        session.SetStoragePath(saving);
        for (int save = 0; save < 2; ++save) {
            const std::string chart =
                ReadFile(charts.ExportChart(package.GetPath(), &session, 1, 1, "rId1"));
            // The end of the chart is checked because a file cut short would lack it; 100,000
            // letters make the part too large to pass by chance.
            EXPECT_TRUE(chart.ends_with("xxx</chart>")) << opening << ", " << saving;
            EXPECT_EQ(ReadFile(charts.ExportChartWorkbook(package.GetPath(), &session, 1, 1)),
                      "workbook");
            // The phone empties it while the document is open.
            std::filesystem::remove_all(roomy);
        }
    }
}

TEST(HostCharts, KeepsTheChartsOfOpenDocumentsApart) {
    const TemporaryFolder folder;
    HostCharts charts;
    qro_drawing_filter::ChartImporter found;
    // Both documents use the same container, shape id and part name, so only the session and its
    // path can tell their charts apart.
    found.charts = {{0, 1, "chart.xml"}};
    const TestPackage first({{"chart.xml", "<first/>"}});
    const TestPackage second({{"chart.xml", "<second/>"}});
    // Left by an application that was killed: no process has this number.
    const std::string left = folder.GetPath() + "/transient/charts/2147483647-abcdef";
    std::filesystem::create_directories(left);

    TestFilterSession session(first.GetPath(), folder.GetPath());
    AddShapes(session, {1});
    // Keeping charts also clears away folders of processes that no longer run; the number at the
    // start of the name tells whose folder it was.
    charts.KeepCharts(session, found, first.Get());
    EXPECT_FALSE(std::filesystem::exists(left));
    const auto saved = [&] {
        return ReadFile(charts.ExportChart(first.GetPath(), &session, 1, 1, "rId1"));
    };
    {
        TestFilterSession other(second.GetPath(), folder.GetPath());
        AddShapes(other, {1});
        charts.KeepCharts(other, found, second.Get());
        // Asked while the other document is open, when a mix-up of equal ids would return the
        // second chart.
        EXPECT_NE(saved().find("<first"), std::string::npos);
    }
    // Closing the other document takes nothing away.
    EXPECT_NE(saved().find("<first"), std::string::npos);
}

// A line with a chart between words, and another line with a group that has a chart.
class ChartDocument : public test_support::EditedDocument {
public:
    explicit ChartDocument(const TemporaryFolder& folder) : folder_(folder) {
        session.SetStoragePath(folder.GetPath("storage"));
    }

    void AddCharts() {
        builder.BeginParagraph();
        builder.AddText(u"before");
        // The shape gets its type first; its id then links it to the chart part further down.
        const int single = MakeChart(builder.AddShape(2000, 2000));
        builder.AddText(u"behind");
        builder.EndParagraph();
        builder.BeginParagraph();
        const int grouped = AddGroup();
        builder.EndParagraph();

        const TestPackage package(
            {{"word/charts/chart1.xml", "<single/>"},
             {"word/charts/chart2.xml", "<grouped/>"},
             {"word/charts/_rels/chart2.xml.rels",
              R"(<Relationships><Relationship Id="rId7" Type="x/package" Target="../embeddings/a.xlsx"/></Relationships>)"},
             {"word/embeddings/a.xlsx", "workbook"}});
        qro_drawing_filter::ChartImporter found;
        found.charts = {{0, single, "word/charts/chart1.xml"},
                        {0, grouped, "word/charts/chart2.xml"}};
        // The object that keeps the charts is gone after this statement, so they must live on with
        // the session. Saving goes through another HostCharts object, the one installed by the
        // test.
        HostCharts().KeepCharts(session, found, package.Get());
    }

    void SelectAll() { Select(0, static_cast<int>(GetText().size())); }
    bool Paste(int source) {
        return RunReversibly(qro_write_ctrl::ActionId::PASTE_CONTENTS, &source);
    }

    // The charts and workbooks of the package that is written, sorted, each with a blank.
    std::string Save() {
        const std::string path = folder_.GetPath("saved.docx");
        const int format = qro_filter::IExportFilterFactory::DOCX;
        EXPECT_TRUE(Run(qro_write_ctrl::ActionId::SAVE, path, format));
        // Saving runs on a worker, and the package is complete only when that has finished.
        session.WaitForWorkers(qro_filter::DocumentSession::EXPORT);
        qro_base::ZipFile package(path.c_str(), true);
        // Sorted, so the order of entries in the package does not matter, but equal parts stay
        // apart and copies can be counted.
        std::multiset<std::string> parts;
        for (const qro_base::ZipEntry* entry : package.GetEntries()) {
            const std::string name = entry->GetName();
            // Leaves out the relationships of the charts, which lie in word/charts/_rels/.
            if (!name.starts_with("word/embeddings/") && !name.starts_with("word/charts/chart"))
                continue;
            const auto bytes =
                qro_filter_import_openxml::OpenXMLImportUtils::ReadPart(package, name);
            const std::string content(bytes.begin(), bytes.end());
            // Keeps what follows the last angle bracket: a chart ending in <single/> gives
            // "single/>". A workbook has no bracket, so rfind returns npos, adding 1 wraps to 0,
            // and the whole text "workbook" is kept.
            parts.insert(content.substr(content.rfind('<') + 1));
        }
        std::string all;
        for (const std::string& part : parts)
            all += part + ' ';
        return all;
    }

private:
    // Charts are held by shapes of this type, which is why the type is set before the id is handed
    // out.
    static int MakeChart(qro_drawing::AutoShape& shape) {
        shape.SetShapeType(qro_drawing::ShapeValue::HOST_CONTROL);
        shape.InitGeometryProperties(false, false);
        return shape.GetShapeId();
    }

    // Answers the id of the chart.
    int AddGroup() {
        qro_write::ShapePosition position;
        position.SetWrapType(qro_write::ShapePositionValue::SQUARE);
        // The builder anchors a single shape in the text. A group then takes its place under the
        // same id, so the anchor in the paragraph stays valid.
        const int id = builder.AddShape(2000, 2000, &position).GetShapeId();
        auto& drawing = *session.GetDocument()->GetDrawingGroupContainer().GetDrawingContainer(0);
        // The shape now belongs to this function, which uses it as the pattern for both members
        // and frees it at the end.
        const std::unique_ptr<qro_drawing::Shape> member(drawing.RemoveShape(id));
        auto* group = new qro_drawing::GroupShape;
        group->SetShapeId(id);
        group->SetSize(2000, 2000);
        // With child bounds equal to its own bounds, the group does not scale its members; the
        // size must be set before.
        group->SetChildBounds(group->GetBounds());
        group->SetClientBounds(member->GetClientBounds()->Clone());
        drawing.AddShape(group, nullptr);
        for (int count = 0; count < 2; ++count) {
            qro_drawing::Shape* child = member->Clone();
            // Each copy needs an id of its own, because the clone still has that of the group.
            child->SetShapeId(drawing.IncreaseLastShapeId());
            drawing.AddShape(child, group);
        }
        // Only the second member holds the chart, so a search that stops at the group or its first
        // child would miss it.
        return MakeChart(*group->GetChild(1)->AsAutoShape());
    }

    const TemporaryFolder& folder_;
};

TEST(HostCharts, ChartsStayWithTheirShapesWhenTheseAreMovedOrCopied) {
    using qro_write_ctrl::ActionId;
    using qro_write_ctrl::PasteContents;
    const TemporaryFolder folder;
    HostCharts charts;
    // The export filter reaches the charts through this static pointer, which must not outlive the
    // local object it points to.
    const qro_base::ScopedValue<qro_drawing_filter::ChartExporter*> installed(
        qro_drawing_filter::ChartExporter::instance, &charts);
    qro_base::Environment::GetInstance()->SetClipboardPath(new std::string(folder.GetPath() + "/"));
    // What one complete set looks like in Save: sorted, with a blank after each part. The workbook
    // belongs to the grouped chart.
    const std::string all = "grouped/> single/> workbook ";
    {
        ChartDocument source(folder);
        source.AddCharts();
        source.Open();
        EXPECT_EQ(source.Save(), all);
        source.SelectAll();
        EXPECT_TRUE(source.Run(ActionId::CUT_CONTENTS));
        // Charts whose shapes were cut must not be written to the package.
        EXPECT_EQ(source.Save(), "");
        source.Select(0, 0);
        EXPECT_TRUE(source.Paste(PasteContents::COPIED));
        EXPECT_EQ(source.Save(), all);
        source.Select(0, 0);
        EXPECT_TRUE(source.Paste(PasteContents::HTML_FILE));
        // The pasted shapes come in addition to those already there, and each copy brings its own
        // chart and workbook.
        EXPECT_EQ(source.Save(), "grouped/> grouped/> single/> single/> workbook workbook ");
    }
    {
        ChartDocument target(folder);
        target.builder.AddParagraph(u"end");
        target.Open();
        // The source document is closed by now, so the charts can come only from the files of the
        // clipboard.
        EXPECT_TRUE(target.Paste(PasteContents::HTML_FILE));
        EXPECT_EQ(target.Save(), all);
    }
    qro_base::Environment::GetInstance()->SetClipboardPath(nullptr);
    // With both documents closed, no folder for kept charts may remain in the storage.
    EXPECT_FALSE(std::filesystem::exists(folder.GetPath("storage/transient/charts")));
}

}  // namespace
