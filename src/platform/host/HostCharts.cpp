#include "platform/host/HostCharts.h"

#include <signal.h>
#include <stdlib.h>
#include <unistd.h>
#include <cerrno>
#include <filesystem>
#include <memory>

#include "base/characters/Utf8.h"
#include "base/io/File.h"
#include "base/io/FileOutputStream.h"
#include "base/io/WritePrivateFile.h"
#include "base/xml/XMLSource.h"
#include "base/xml/XMLWriter.h"
#include "base/zip/ZipFile.h"
#include "ctrl/DocumentSession.h"
#include "drawing/model/ChartImporter.h"
#include "openxml/OpenXMLImportUtils.h"
#include "platform/host/ChartPartCopier.h"

namespace qro_host {

using qro_filter_import_openxml::OpenXMLImportUtils;

namespace {

// The session's slot with the path of its folder, which is removed when the session closes.
constexpr int CHART_FOLDER = 102;

void RemoveFolder(void* path) {
    const std::unique_ptr<std::string> owned(static_cast<std::string*>(path));
    std::error_code ignored;
    std::filesystem::remove_all(*owned, ignored);
}

// Folders begin with the id of their process. One that was killed couldn't remove its own.
void RemoveLeftFolders(const std::string& parent) {
    std::error_code ignored;
    for (const auto& folder : std::filesystem::directory_iterator(parent, ignored)) {
        const int process = atoi(folder.path().filename().c_str());
        if (process <= 0 || (kill(process, 0) != 0 && errno == ESRCH))
            std::filesystem::remove_all(folder.path(), ignored);
    }
}

// Shape ids begin anew in every document, so that each session needs a folder of its own.
bool MakeFolder(qro_filter::DocumentSession& session) {
    const std::string parent = session.GetTransientStoragePath() + "/charts";
    if (!qro_base::confirmFilePathExists(parent.c_str()))
        return false;
    RemoveLeftFolders(parent);
    auto folder =
        std::make_unique<std::string>(parent + "/" + std::to_string(getpid()) + "-XXXXXX");
    if (!mkdtemp(folder->data()))
        return false;
    session.PutData(CHART_FOLDER, folder.release(), RemoveFolder);
    return true;
}

// Empty when the session keeps no charts.
std::string GetPath(const qro_filter::DocumentSession& session, int shapeId,
                    std::string_view ending) {
    const auto* folder = static_cast<const std::string*>(session.GetData(CHART_FOLDER));
    return folder ? *folder + "/" + std::to_string(shapeId) + std::string(ending) : std::string();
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
    if (charts.charts.empty() || !MakeFolder(session))
        return;
    for (const qro_drawing_filter::ChartImportInfo& chart : charts.charts) {
        if (!KeepPart(package, chart.partPath, GetPath(session, chart.shapeId, ".xml")))
            continue;
        const std::string workbook = FindWorkbook(package, chart.partPath);
        if (!workbook.empty())
            KeepPart(package, workbook, GetPath(session, chart.shapeId, ".xlsx"));
    }
}

std::string HostCharts::ExportChartWorkbook(const std::string&,
                                            qro_filter::DocumentSession* session, int shapeId,
                                            int) {
    const std::string path = GetPath(*session, shapeId, ".xlsx");
    return std::filesystem::exists(path) ? path : std::string();
}

std::string HostCharts::ExportChart(const std::string& documentPath,
                                    qro_filter::DocumentSession* session, int shapeId,
                                    int chartNumber, const std::string& workbookId) {
    const std::string kept = GetPath(*session, shapeId, ".xml");
    if (!std::filesystem::exists(kept))
        return {};
    const bool hasWorkbook =
        !ExportChartWorkbook(documentPath, session, shapeId, chartNumber).empty();
    const std::string path = GetPath(*session, shapeId, ".saved.xml");
    qro_base::FileOutputStream out(path, "w");
    qro_xml::XMLSource source(kept.c_str());
    qro_xml::XMLWriter xml(out);
    const bool copied =
        ChartPartCopier(source, hasWorkbook ? workbookId : std::string(), xml).Handle();
    return copied && out.Close() ? path : std::string();
}

}  // namespace qro_host
