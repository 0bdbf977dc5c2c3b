/*
 * Checks how the pictures of charts get from the host into a document, and how commands reach the
 * host's charts. Test classes stand in for the host by registering themselves as the one chart
 * manager while they live. A session is given a list of imported charts as session data, then
 * LoadChartImage works through it on a worker, and the tests wait for that worker before they look
 * at the shapes. Changes to a selected chart run through the usual actions and are counted by the
 * pictures they ask for.
 */
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>
#include <thread>
#include <vector>

#include "drawing/ctrl/ChartManager.h"
#include "drawing/model/AutoShape.h"
#include "drawing/model/ChartImporter.h"
#include "drawing/model/FormatManager.h"
#include "drawing/model/GroupShape.h"
#include "drawing/model/ImageManager.h"
#include "support/EditedDocument.h"
#include "support/TestLayout.h"
#include "write/model/drawing/DrawingContainer.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using qro_drawing_filter::ChartImporter;

// Knows the charts that were imported, and gives each a picture of their version.
class TestCharts final : public qro_drawing_ctrl::ChartManager {
public:
    // There is a single instance for the process, so only one of these may live at a time, and not
    // beyond its test.
    TestCharts() { instance = this; }
    ~TestCharts() override { instance = nullptr; }

    void ImportChart(const std::string&, const std::string& part, const std::string&, int,
                     int docId) override {
        parts.push_back(part);
        if (onImport)
            onImport(docId);
    }
    qro_drawing::Image* MakeByteArrayOfChartImage(qro_filter::DocumentSession*, int, float,
                                                  float) override {
        return new qro_drawing::Image(new char[1]{version}, 1, qro_graphics::ImageFormat::NONE,
                                      nullptr);
    }

    std::vector<std::string> parts;
    std::function<void(int docId)> onImport;
    char version = 1;
};

void startLoading(qro_write_ctrl::WriteDocumentSession& session) {
    auto* importer = new ChartImporter;
    importer->charts = {{0, 1, "chart1.xml"}, {0, 2, "chart2.xml"}, {0, 3, "chart3.xml"}};
    // The session gets the importer together with the function that deletes it. It has to be there
    // before LoadChartImage, which takes the charts from it.
    session.PutData(ChartImporter::SESSION_DATA, importer,
                    [](void* data) { delete static_cast<ChartImporter*>(data); });
    session.LoadChartImage();
}

TEST(ChartImages, ClosingADocumentStopsOnlyItsOwn) {
    test_support::EditedDocument closed;
    test_support::EditedDocument open;
    const int closedId = closed.session.GetDocumentId();
    std::map<int, int> counts;
    TestCharts charts;
    charts.onImport = [&](int docId) {
        ++counts[docId];
        // Holds the first import of this document until Close has begun, so that the closing falls
        // into the middle of the work. This runs on a worker; on the test's own thread the wait
        // would never end.
        while (docId == closedId && !closed.session.IsClosing())
            std::this_thread::yield();
    };
    startLoading(closed.session);
    startLoading(open.session);
    closed.interface.Close(0, closedId);
    // Also keeps charts and counts alive until the worker of the open document is done with them.
    open.session.WaitForWorkers(qro_write_ctrl::WriteDocumentSession::CHART_IMAGES);
    // The count may be 0, if the document closes before its worker gets to the first chart. The
    // other document must still see its three.
    EXPECT_LE(counts[closedId], 1);
    EXPECT_EQ(counts[open.session.GetDocumentId()], 3);
}

TEST(ChartImages, ChartsGetTheirPicturesFromTheHost) {
    test_support::TestLayout layout;
    layout.builder.BeginParagraph();
    const int chart = layout.builder.AddShape(1000, 1000).GetShapeId();
    const int largeChart = layout.builder.AddShape(20000, 20000).GetShapeId();
    layout.builder.EndParagraph();
    auto& container = layout.session.GetDocument()->GetDrawingGroupContainer();
    const auto load = [&] {
        // A new list for every load, because the session no longer holds the old one once the
        // worker is done, as checked at the end.
        auto* importer = new ChartImporter;
        importer->charts = {{0, chart, "word/charts/chart1.xml"},
                            {0, largeChart, "word/charts/chart2.xml"},
                            {0, 999, "word/charts/chart3.xml"}};
        layout.session.PutData(ChartImporter::SESSION_DATA, importer,
                               [](void* data) { delete static_cast<ChartImporter*>(data); });
        layout.session.LoadChartImage();
        layout.session.WaitForWorkers(qro_write_ctrl::WriteDocumentSession::CHART_IMAGES);
        EXPECT_FALSE(layout.session.GetData(ChartImporter::SESSION_DATA));
    };
    // Follows the shape to its image format, from there to the image, and returns the first byte,
    // which is the version that TestCharts wrote. -1 means that the shape has no picture.
    const auto getPicture = [&](int id) -> int {
        const int format = container.FindShape(id)->GetImageFormatIndex();
        if (format < 0)
            return -1;
        const int image =
            container.GetFormatManager().GetImageFormats().Get(format)->GetImageIndex();
        return static_cast<unsigned char>(
            container.GetImageManager().GetImage(image)->GetData()[0]);
    };
    load();
    layout.session.UpdateChartImage(chart);
    EXPECT_EQ(getPicture(chart), -1) << "a host without charts";

    TestCharts charts;
    load();
    // The third chart names the shape 999, which was never added; it is imported all the same and
    // must not disturb the others.
    EXPECT_EQ(charts.parts.size(), 3u);
    EXPECT_EQ(getPicture(chart), 1);
    // At 20000 by 20000 the large chart is imported but gets no picture.
    EXPECT_EQ(getPicture(largeChart), -1);

    charts.version = 2;
    layout.session.UpdateChartImage(chart);
    EXPECT_EQ(getPicture(chart), 2);
    layout.session.UpdateChartImage(chart);
    // Versions 1 and 2 make two images. The second update with version 2 brings the same bytes and
    // adds none.
    EXPECT_EQ(container.GetImageManager().GetImageCount(), 2) << "equal pictures are kept once";
}

// Commands to the selected chart reach the host's charts, and the document shows the outcome.
TEST(ChartImages, CommandsChangeTheSelectedChart) {
    using qro_write_ctrl::ActionId;
    class ChangingCharts final : public qro_drawing_ctrl::ChartManager {
    public:
        ChangingCharts() { instance = this; }
        ~ChangingCharts() override { instance = nullptr; }

        bool ChangeChartType(int, int chart, int type, int form) override {
            // Records the call before it answers, so refused changes can be checked too. Only type
            // 3 is accepted.
            calls.push_back({chart, type, form});
            return type == 3;
        }
        void SetGridData(int, int, const Grid& rows) override { grid = rows; }
        void GetGridData(int, int, Grid& rows) override { rows = grid; }
        // Element 2 gives 1 and element 1 gives 0, which the action turns into true and false.
        int GetChartElementStatus(int, int, int element) override { return element - 1; }
        qro_drawing::Image* MakeByteArrayOfChartImage(qro_filter::DocumentSession*, int, float,
                                                      float) override {
            ++pictureCount;
            return nullptr;
        }

        std::vector<std::vector<int>> calls;
        Grid grid;
        int pictureCount = 0;
    };

    test_support::EditedDocument document;
    document.builder.BeginParagraph();
    const int chart = document.builder.AddShape(1000, 1000).GetShapeId();
    document.builder.EndParagraph();
    document.Open();
    ChangingCharts charts;
    EXPECT_FALSE(document.Run(ActionId::CHANGE_CHART_TYPE, 3, 4)) << "nothing is selected";

    document.Select(0, 1);
    document.session.GetSelection().SetType(qro_write_ctrl::WriteSelection::SHAPES);
    EXPECT_TRUE(document.Run(ActionId::CHANGE_CHART_TYPE, 3, 4));
    EXPECT_FALSE(document.Run(ActionId::CHANGE_CHART_TYPE, 5, 6)) << "as the host says";
    EXPECT_EQ(charts.calls, (std::vector<std::vector<int>>{{chart, 3, 4}, {chart, 5, 6}}));
    EXPECT_TRUE(document.Run(ActionId::CHANGE_CHART_FORMAT));
    // One picture for each of the three commands that reached the chart, the refused one included;
    // the command without a selection asked for none.
    EXPECT_EQ(charts.pictureCount, 3);

    const qro_drawing_ctrl::ChartManager::Grid rows = {{"a", "b"}, {"1", "2"}};
    EXPECT_TRUE(document.interface.SetChartData(0, document.session.GetDocumentId(), rows));
    qro_drawing_ctrl::ChartManager::Grid answer;
    EXPECT_TRUE(document.interface.GetChartData(0, document.session.GetDocumentId(), answer));
    EXPECT_EQ(answer, rows);
    EXPECT_TRUE(document.Run(ActionId::GET_CHART_ELEMENT_STATUS, 2));
    EXPECT_FALSE(document.Run(ActionId::GET_CHART_ELEMENT_STATUS, 1));
    EXPECT_EQ(charts.pictureCount, 4) << "questions change nothing";

    // In a group, the command goes to each of its shapes.
    auto& drawing =
        *document.session.GetDocument()->GetDrawingGroupContainer().GetDrawingContainer(0);
    // The removed chart belongs to the test from here on, and serves as the pattern for the
    // members of the group.
    const std::unique_ptr<qro_drawing::Shape> member(drawing.RemoveShape(chart));
    auto* group = new qro_drawing::GroupShape;
    // The group takes over the id of the chart, so the text and the selection that pointed to the
    // chart now lead to the group.
    group->SetShapeId(chart);
    drawing.AddShape(group, nullptr);
    std::vector<std::vector<int>> expected;
    for (int count = 0; count < 2; ++count) {
        qro_drawing::Shape* child = member->Clone();
        // The members need ids of their own, by which the host tells them apart. The expected
        // calls follow the order in which they are added.
        child->SetShapeId(drawing.IncreaseLastShapeId());
        drawing.AddShape(child, group);
        expected.push_back({child->GetShapeId(), 5, 6});
    }
    charts.calls.clear();
    // For a group the action succeeds although the host refuses type 5 for both members. Each of
    // them still asks for a picture, which brings the count from 4 to 6.
    EXPECT_TRUE(document.Run(ActionId::CHANGE_CHART_TYPE, 5, 6));
    EXPECT_EQ(charts.calls, expected);
    EXPECT_EQ(charts.pictureCount, 6);
}

}  // namespace
