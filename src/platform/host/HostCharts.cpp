#include "platform/host/HostCharts.h"

#include <signal.h>
#include <stdlib.h>
#include <unistd.h>
#include <cerrno>
#include <filesystem>
#include <memory>
#include <utility>

#include "base/NonCopyable.h"
#include "base/characters/Utf8.h"
#include "base/io/File.h"
#include "base/io/FileOutputStream.h"
#include "base/io/WritePrivateFile.h"
#include "base/xml/XMLSource.h"
#include "base/xml/XMLWriter.h"
#include "base/zip/ZipFile.h"
#include "ctrl/DocumentSession.h"
#include "drawing/model/ChartImporter.h"
#include "drawing/model/ShapeDescription.h"
#include "openxml/OpenXMLImportUtils.h"
#include "platform/host/ChartPartCopier.h"
#include "write/model/Document.h"
#include "write/model/drawing/DrawingGroupContainer.h"

namespace qro_host {

using qro_drawing::ShapeDescription;
using qro_filter_import_openxml::OpenXMLImportUtils;

namespace {

constexpr std::string_view CHART = ".xml";
constexpr std::string_view WORKBOOK = ".xlsx";

// Folders begin with the id of their process. One that was killed couldn't remove its own.
void RemoveLeftFolders(const std::string& parent) {
    std::error_code ignored;
    for (const auto& folder : std::filesystem::directory_iterator(parent, ignored)) {
        const int process = atoi(folder.path().filename().c_str());
        if (process <= 0 || (kill(process, 0) != 0 && errno == ESRCH))
            std::filesystem::remove_all(folder.path(), ignored);
    }
}

// Files by the ids of shapes. It goes with the last who needs them.
class ChartFolder : public qro_base::NonCopyable {
public:
    // Null when there is no place for one.
    static std::unique_ptr<ChartFolder> Make(const qro_filter::DocumentSession& session) {
        const std::string parent = session.GetTransientStoragePath() + "/charts";
        if (!qro_base::confirmFilePathExists(parent.c_str()))
            return nullptr;
        RemoveLeftFolders(parent);
        std::string path = parent + "/" + std::to_string(getpid()) + "-XXXXXX";
        if (!mkdtemp(path.data()))
            return nullptr;
        return std::unique_ptr<ChartFolder>(new ChartFolder(std::move(path)));
    }
    ~ChartFolder() override {
        std::error_code ignored;
        std::filesystem::remove_all(path_, ignored);
    }

    std::string GetPath(int shapeId, std::string_view ending) const {
        return path_ + "/" + std::to_string(shapeId) + std::string(ending);
    }

private:
    explicit ChartFolder(std::string path) : path_(std::move(path)) {}

    const std::string path_;
};

// Goes with each copy of the shape, also into other documents, where it has another id.
struct KeptChart {
    std::shared_ptr<const ChartFolder> folder;
    int shapeId;  // in the document that was read

    // Empty when there is none.
    std::string FindFile(std::string_view ending) const {
        const std::string path = folder->GetPath(shapeId, ending);
        return std::filesystem::exists(path) ? path : std::string();
    }
};

qro_drawing::Shape* FindShape(qro_filter::DocumentSession& session, int shapeId) {
    const auto& document = static_cast<qro_write::Document&>(*session.GetDocument());
    return document.GetDrawingGroupContainer().FindShape(shapeId);
}

// Null for a shape without one. Nobody else keeps charts.
const KeptChart* FindChart(qro_filter::DocumentSession& session, int shapeId) {
    const qro_drawing::Shape* shape = FindShape(session, shapeId);
    return shape ? static_cast<const KeptChart*>(ShapeDescription::Get(*shape).chart.get())
                 : nullptr;
}

// For the files of a session that is being saved: others may save copies of its charts meanwhile.
// Null when there is no place for it.
const ChartFolder* FindSaveFolder(qro_filter::DocumentSession& session) {
    constexpr int SAVED_CHARTS = 102;
    if (!session.GetData(SAVED_CHARTS)) {
        session.PutData(SAVED_CHARTS, ChartFolder::Make(session).release(),
                        [](void* folder) { delete static_cast<ChartFolder*>(folder); });
    }
    return static_cast<const ChartFolder*>(session.GetData(SAVED_CHARTS));
}

// False for a part that is missing.
bool KeepPart(qro_base::ZipFile& package, const std::string& part, const std::string& path) {
    const std::vector<uint8_t> bytes = OpenXMLImportUtils::ReadPart(package, part);
    return !bytes.empty() && qro_base::WritePrivateFile(
                                 path, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
}

// The part that holds the data of a chart; empty when the package has none.
std::string FindWorkbook(qro_base::ZipFile& package, const std::string& chartPart) {
    qro_filter_import_openxml::RelationshipKinds kinds;
    const std::unique_ptr<qro_filter_import_openxml::RelationshipMap> relationships(
        OpenXMLImportUtils::CreateOpenXMLRels(package, chartPart, &kinds));
    if (!relationships)
        return {};
    for (const auto& [id, target] : *relationships) {
        if (kinds[id] != u"package")
            continue;
        const std::string name = qro_base::ToUtf8(target);
        // Absolute names come without their folder.
        for (const auto& folder :
             {std::filesystem::path(chartPart).parent_path().string(), std::string("word")}) {
            const std::string part =
                (std::filesystem::path(folder) / name).lexically_normal().string();
            if (package.GetEntry(part.c_str()))
                return part;
        }
    }
    return {};
}

}  // namespace

void HostCharts::KeepCharts(qro_filter::DocumentSession& session,
                            const qro_drawing_filter::ChartImporter& charts,
                            qro_base::ZipFile& package) {
    const std::shared_ptr<const ChartFolder> folder =
        charts.charts.empty() ? nullptr : ChartFolder::Make(session);
    if (!folder)
        return;
    for (const qro_drawing_filter::ChartImportInfo& chart : charts.charts) {
        qro_drawing::Shape* shape = FindShape(session, chart.shapeId);
        if (!shape || !KeepPart(package, chart.partPath, folder->GetPath(chart.shapeId, CHART)))
            continue;
        const std::string workbook = FindWorkbook(package, chart.partPath);
        if (!workbook.empty())
            KeepPart(package, workbook, folder->GetPath(chart.shapeId, WORKBOOK));
        ShapeDescription::SetChart(
            *shape, std::make_shared<const KeptChart>(KeptChart{folder, chart.shapeId}));
    }
}

std::string HostCharts::ExportChartWorkbook(const std::string&,
                                            qro_filter::DocumentSession* session, int shapeId,
                                            int) {
    const KeptChart* chart = FindChart(*session, shapeId);
    return chart ? chart->FindFile(WORKBOOK) : std::string();
}

std::string HostCharts::ExportChart(const std::string&, qro_filter::DocumentSession* session,
                                    int shapeId, int, const std::string& workbookId) {
    const KeptChart* chart = FindChart(*session, shapeId);
    const ChartFolder* folder = chart ? FindSaveFolder(*session) : nullptr;
    if (!folder)
        return {};
    const bool hasWorkbook = !chart->FindFile(WORKBOOK).empty();
    const std::string path = folder->GetPath(shapeId, CHART);
    qro_base::FileOutputStream out(path, "w");
    qro_xml::XMLSource source(chart->FindFile(CHART).c_str());
    qro_xml::XMLWriter xml(out);
    const bool copied =
        ChartPartCopier(source, hasWorkbook ? workbookId : std::string(), xml).Handle();
    return copied && out.Close() ? path : std::string();
}

}  // namespace qro_host
