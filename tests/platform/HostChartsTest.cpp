#include "platform/host/HostCharts.h"

#include <gtest/gtest.h>

#include "base/zip/ZipFile.h"
#include "drawing/model/ChartImporter.h"
#include "support/TemporaryFolder.h"
#include "support/TestFilterSession.h"
#include "support/TestPackage.h"

namespace {

using qro_host::HostCharts;
using test_support::TemporaryFolder;
using test_support::TestFilterSession;
using test_support::TestPackage;

std::string ReadFile(const std::string& file) {
    std::ifstream in(file, std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(in), {});
}

TEST(HostCharts, GivesBackChartsWithTheirWorkbooksAlone) {
    const std::string declarations =
        R"( xmlns:c="urn:c" xmlns:x="http://schemas.openxmlformats.org/officeDocument/2006/relationships")";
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
    found.charts = {{0, 5, "word/charts/chart1.xml"},
                    {0, 6, "word/charts/chart2.xml"},
                    {0, 7, "word/charts/chart3.xml"}};
    {
        TestFilterSession session(path, folder.GetPath());
        charts.KeepCharts(session, found, package.Get());

        const std::string head =
            R"(<?xml version="1.0" encoding="UTF-8" standalone="yes"?><c:chartSpace)" +
            declarations;
        EXPECT_EQ(ReadFile(charts.ExportChart(path, &session, 5, 1, "rId1")),
                  head + R"(><c:fill/><c:v>a &amp; b</c:v><c:externalData x:id="rId1">)"
                         R"(<c:autoUpdate val="0"/></c:externalData></c:chartSpace>)");
        EXPECT_EQ(ReadFile(charts.ExportChartWorkbook(path, &session, 5, 1)), "the workbook");
        EXPECT_EQ(ReadFile(charts.ExportChart(path, &session, 6, 2, "rId1")), head + "/>");
        EXPECT_EQ(charts.ExportChartWorkbook(path, &session, 6, 2), "");
        EXPECT_EQ(charts.ExportChart(path, &session, 7, 3, "rId1"), "");
    }
    // Nothing is left when the document has been closed.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.GetPath()))
        EXPECT_FALSE(entry.is_regular_file()) << entry.path();
}

TEST(HostCharts, KeepsTheChartsOfOpenDocumentsApart) {
    const TemporaryFolder folder;
    HostCharts charts;
    qro_drawing_filter::ChartImporter found;
    found.charts = {{0, 1, "chart.xml"}};
    const TestPackage first({{"chart.xml", "<first/>"}});
    const TestPackage second({{"chart.xml", "<second/>"}});
    // Left by an application that was killed: no process has this number.
    const std::string left = folder.GetPath() + "/transient/charts/2147483647-abcdef";
    std::filesystem::create_directories(left);

    TestFilterSession session(first.GetPath(), folder.GetPath());
    charts.KeepCharts(session, found, first.Get());
    EXPECT_FALSE(std::filesystem::exists(left));
    const auto saved = [&] {
        return ReadFile(charts.ExportChart(first.GetPath(), &session, 1, 1, "rId1"));
    };
    {
        TestFilterSession other(second.GetPath(), folder.GetPath());
        charts.KeepCharts(other, found, second.Get());
        EXPECT_NE(saved().find("<first"), std::string::npos);
    }
    // Closing the other document takes nothing away.
    EXPECT_NE(saved().find("<first"), std::string::npos);
}

}  // namespace
