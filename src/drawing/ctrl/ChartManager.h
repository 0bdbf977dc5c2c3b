#pragma once

#include <list>
#include <mutex>
#include <string>
#include <vector>

#include "base/NonCopyable.h"

namespace qro_drawing {
class Image;
}
namespace qro_filter {
class DocumentSession;
}

namespace qro_drawing_ctrl {

// The charts of the host, which reads, keeps, changes and draws them: the engine knows them as
// shapes with a picture. A host that can't do something leaves the operation as it is here.
//
// Charts are named by a document id and the id of their shape. What other numbers mean is settled
// between the host's user interface and its charts.
class ChartManager : public qro_base::NonCopyable {
public:
    using Grid = std::vector<std::vector<std::string>>;

    // Null when the host has no charts.
    static inline ChartManager* instance = nullptr;

    // Held for every call, as the host takes one at a time.
    std::mutex& GetMutex() { return mutex_; }

    // clang-format off
    // The part is an entry of the document's package.
    virtual void ImportChart(const std::string& /*documentPath*/, const std::string& /*part*/, const std::string& /*extra*/, int /*shapeId*/, int /*documentId*/) {}
    // A new picture of a size in twips, or null.
    virtual qro_drawing::Image* MakeByteArrayOfChartImage(qro_filter::DocumentSession*, int /*chart*/, float /*width*/, float /*height*/) { return nullptr; }

    virtual void* GetDataObjects(int) { return nullptr; }
    virtual void CreateNewChartData(int, int, int, int, int) {}
    virtual void CloneChartData(int, int, int, int) {}
    virtual void DeleteChartObj(int, int) {}
    virtual void DeleteChartObjs(int) {}
    virtual void ClearChart() {}
    virtual bool ChangeChartType(int, int, int, int) { return false; }
    virtual bool SwitchRowColumnData(int, int) { return false; }
    virtual void SetChartElement(int, int, int) {}
    virtual void SetChangeColors(int, int, int, int) {}
    virtual void SetChartQuickLayout(int, int, int) {}
    virtual void SetChartStyles(int, int, int) {}
    virtual void SetChartDefaultStyles(int, int) {}
    virtual void SetGridData(int, int, const Grid&) {}
    virtual void GetGridData(int, int, Grid&) {}
    virtual bool GetChartQuickLayoutTileImage(void*, void*, int, int, int, int, int) { return false; }
    virtual bool GetChartSeriesChangeColorTileImage(void*, void*, int, int, int, int) { return false; }
    virtual bool GetChartStyleTileImage(void*, void*, int, int, int, int, int) { return false; }
    virtual int GetChartElementStatus(int, int, int) { return -1; }
    virtual void SetChartTitleProperty(int, int, void*, int) {}
    virtual void GetChartTitleProperty(int, int, void*, int) {}
    virtual int GetChartColorIndex(int, int) { return -1; }
    virtual int GetChartStyleIndex(int, int) { return -1; }
    virtual int GetChartTypeIndex(int, int) { return -1; }
    virtual void GetChartFormIndexes(int, int, std::list<int>&) {}
    virtual void GetChartDataLabel(int, int, int, void*) {}
    virtual void SetChartDataLabel(int, int, int, void*) {}
    virtual void GetChartAxis(int, int, int, void*) {}
    virtual void SetChartAxis(int, int, int, void*) {}
    virtual void GetChartLegend(int, int, void*) {}
    virtual void SetChartLegend(int, int, void*) {}
    // clang-format on

private:
    std::mutex mutex_;
};

}  // namespace qro_drawing_ctrl
