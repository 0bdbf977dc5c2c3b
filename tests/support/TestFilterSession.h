#pragma once

#include <string>
#include <utility>
#include <vector>

#include "common/Params.h"
#include "ctrl/DocumentSession.h"
#include "ctrl/filter/IFilterListener.h"
#include "ctrl/filter/ImportFilter.h"
#include "write/model/Document.h"
#include "write/model/Story.h"

namespace test_support {

// A session with an empty document, and the listener of the filters that work on it.
class TestFilterSession : public qro_filter::DocumentSession, public qro_filter::IFilterListener {
public:
    explicit TestFilterSession(const std::string& path, const std::string& storageFolder = {})
        : DocumentSession(1, path, new qro_write::Document),
          document(static_cast<qro_write::Document&>(*GetDocument())) {
        if (!storageFolder.empty())
            SetStoragePath(storageFolder);
    }

    int GetDocumentType() override { return 0; }
    void OnDocumentOpenSuccessed() override { completed = true; }

    void OnFilterStarted(int, int, int total, int) override { stepTotal = total; }
    void OnFiltering(int, int, int step, int) override {
        steps.push_back(step);
        if (step == stopAt)
            SetFilterStatus(FILTER_STOP_REQUESTED);
    }
    void OnFilterEnded(int, int, int, int status) override { ends.push_back(status); }

    // Runs an import as the open action does, and answers how it ended; -1 unless it ended once.
    int Import(qro_filter::ImportFilter& filter, std::string password = {},
               std::string encoding = {}) {
        const std::string path = GetFilePath();
        const int type = filter.GetType();
        qro_common::Params params;
        params.AddString(&path);
        params.AddInt32(&type);
        params.AddString(&password);
        params.AddString(&encoding);
        filter.Init(this, &params, this);
        filter.DoFilter();
        return ends.size() == 1 ? ends[0] : -1;
    }

    // The text of the body. Marks and breaks are the characters that stand for them.
    std::u16string GetBodyText() {
        std::u16string text;
        uint64_t remaining = UINT64_MAX;
        document.GetMainStory()->GetRootNode()->FillContents(text, 0, remaining);
        return text;
    }

    qro_write::Document& document;
    int stepTotal = 0;
    std::vector<int> steps;
    std::vector<int> ends;
    bool completed = false;
    int stopAt = -1;  // the step at which the user asks to stop
};

}  // namespace test_support
