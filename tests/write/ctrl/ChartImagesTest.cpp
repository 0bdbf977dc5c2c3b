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
#include "drawing/model/ImageManager.h"
#include "support/EditedDocument.h"
#include "support/TestLayout.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace {

using qro_drawing_filter::ChartImporter;

// Knows the charts that were imported, and gives each a picture of their version.
class TestCharts final : public qro_drawing_ctrl::ChartManager {
public:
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
        while (docId == closedId && !closed.session.IsClosing())
            std::this_thread::yield();
    };
    startLoading(closed.session);
    startLoading(open.session);
    closed.interface.Close(0, closedId);
    open.session.WaitForWorkers(qro_write_ctrl::WriteDocumentSession::CHART_IMAGES);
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
    EXPECT_EQ(charts.parts.size(), 3u);
    EXPECT_EQ(getPicture(chart), 1);
    EXPECT_EQ(getPicture(largeChart), -1);

    charts.version = 2;
    layout.session.UpdateChartImage(chart);
    EXPECT_EQ(getPicture(chart), 2);
    layout.session.UpdateChartImage(chart);
    EXPECT_EQ(container.GetImageManager().GetImageCount(), 2) << "equal pictures are kept once";
}

}  // namespace
