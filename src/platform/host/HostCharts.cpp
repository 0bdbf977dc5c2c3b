#include "platform/host/HostCharts.h"

#include <signal.h>
#include <stdlib.h>
#include <cerrno>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <utility>

#include "base/NonCopyable.h"
#include "base/characters/Utf8.h"
#include "base/io/MemoryInputStream.h"
#include "base/io/OutputStream.h"
#include "base/io/UnnamedFile.h"
#include "base/io/WriteFile.h"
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

// Earlier versions saved charts in folders, which begin with the id of their process. One that was
// killed couldn't remove its own.
void RemoveLeftFolders(const std::string& parent) {
    std::error_code ignored;
    for (const auto& folder : std::filesystem::directory_iterator(parent, ignored)) {
        const int process = atoi(folder.path().filename().c_str());
        if (process <= 0 || (kill(process, 0) != 0 && errno == ESRCH))
            std::filesystem::remove_all(folder.path(), ignored);
    }
}

// What a save writes. As files without names: the document may have a password, and nothing of it
// may stay behind if the process is killed.
class SavedFiles : public qro_base::NonCopyable {
public:
    // In place of an earlier file of the name. Answers the path; empty when the writer fails.
    std::string Write(const std::string& name, size_t size,
                      const std::function<bool(qro_base::OutputStream&)>& write) {
        for (const bool inMemory : {false, true}) {
            auto file = inMemory ? qro_base::UnnamedFile::CreateInMemory({})
                                 : qro_base::UnnamedFile::CreateAnywhere(static_cast<off_t>(size));
            if (file && qro_base::WriteFile(file->GetPath(), write))
                return (files_[name] = std::move(file))->GetPath();
        }
        return {};
    }

private:
    std::map<std::string, std::unique_ptr<qro_base::UnnamedFile>> files_;
};

// Goes with each copy of the shape, also into other documents. In memory, as the phone may empty
// the storage while a document is open.
struct KeptChart {
    std::string part;
    std::string workbook;  // empty when there is none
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

// Each session has its own: others may save copies of its charts meanwhile.
SavedFiles& GetSavedFiles(qro_filter::DocumentSession& session) {
    constexpr int SAVED_CHARTS = 102;
    if (!session.GetData(SAVED_CHARTS)) {
        session.PutData(SAVED_CHARTS, new SavedFiles,
                        [](void* files) { delete static_cast<SavedFiles*>(files); });
    }
    return *static_cast<SavedFiles*>(session.GetData(SAVED_CHARTS));
}

// Empty for a part that is missing.
std::string ReadPart(qro_base::ZipFile& package, const std::string& part) {
    const std::vector<uint8_t> bytes = OpenXMLImportUtils::ReadPart(package, part);
    return {bytes.begin(), bytes.end()};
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
    if (charts.charts.empty())
        return;
    RemoveLeftFolders(session.GetTransientStoragePath() + "/charts");
    for (const qro_drawing_filter::ChartImportInfo& chart : charts.charts) {
        qro_drawing::Shape* shape = FindShape(session, chart.shapeId);
        KeptChart kept;
        if (shape)
            kept.part = ReadPart(package, chart.partPath);
        if (kept.part.empty())
            continue;
        if (const std::string workbook = FindWorkbook(package, chart.partPath); !workbook.empty())
            kept.workbook = ReadPart(package, workbook);
        ShapeDescription::SetChart(*shape, std::make_shared<const KeptChart>(std::move(kept)));
    }
}

std::string HostCharts::ExportChartWorkbook(const std::string&,
                                            qro_filter::DocumentSession* session, int shapeId,
                                            int) {
    const KeptChart* chart = FindChart(*session, shapeId);
    if (!chart || chart->workbook.empty())
        return {};
    return GetSavedFiles(*session).Write(std::to_string(shapeId) + ".xlsx", chart->workbook.size(),
                                         [chart](qro_base::OutputStream& out) {
                                             return out.Write(chart->workbook.data(),
                                                              chart->workbook.size());
                                         });
}

std::string HostCharts::ExportChart(const std::string&, qro_filter::DocumentSession* session,
                                    int shapeId, int, const std::string& workbookId) {
    const KeptChart* chart = FindChart(*session, shapeId);
    if (!chart)
        return {};
    return GetSavedFiles(*session).Write(
        std::to_string(shapeId) + ".xml", chart->part.size(), [&](qro_base::OutputStream& out) {
            qro_xml::XMLSource source(
                new qro_base::MemoryInputStream(chart->part.data(), chart->part.size()));
            qro_xml::XMLWriter xml(out);
            const std::string id = chart->workbook.empty() ? std::string() : workbookId;
            return ChartPartCopier(source, id, xml).Handle();
        });
}

}  // namespace qro_host
