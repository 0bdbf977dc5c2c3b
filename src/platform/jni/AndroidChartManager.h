#pragma once

#include <jni.h>

#include "drawing/ctrl/ChartManager.h"
#include "platform/jni/HostClass.h"

namespace qro_ni {

class HostObject;

// Has the host read and draw the charts of documents. It offers nothing for changing them.
class AndroidChartManager : public qro_drawing_ctrl::ChartManager {
public:
    // The host's NativeWriteChartImporter, which must outlive this.
    AndroidChartManager(JNIEnv* env, const HostObject& importer);

    bool IsValid() const { return importChart_ && makeImage_; }

    void ImportChart(const std::string& documentPath, const std::string& part,
                     const std::string& extra, int shapeId, int documentId) override;
    qro_drawing::Image* MakeByteArrayOfChartImage(qro_filter::DocumentSession* session, int chart,
                                                  float width, float height) override;
    int GetChartElementStatus(int, int, int) override { return 0; }

private:
    const HostObject& importer_;
    const jmethodID importChart_;
    const HostClass imageMaker_;
    const jmethodID makeImage_;
};

}  // namespace qro_ni
