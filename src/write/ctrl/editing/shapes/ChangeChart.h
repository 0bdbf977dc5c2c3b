#pragma once

#include <type_traits>
#include <vector>

#include "ctrl/actions/EventCodes.h"
#include "drawing/ctrl/ChartManager.h"
#include "write/ctrl/actions/DocumentAction.h"
#include "write/ctrl/queries/ChartQueries.h"
#include "write/ctrl/session/ChartImages.h"

namespace qro_write_ctrl {

// Hands a command on to the host's charts, for the selected one or those of the selected group, and
// shows what has become of them.
// The function is one of the chart manager's, or null to show what the host has changed itself.
// There is no way back through the history.
template <auto COMMAND, typename... Arguments>
class ChangeChart final : public DocumentAction<Arguments...> {
public:
    using DocumentAction<Arguments...>::DocumentAction;

    bool Run(const ActionRequest& request, Arguments... arguments) override {
        std::vector<int> changed;
        bool isDone = true;
        askSelectedCharts(request.session,
                          [&](qro_drawing_ctrl::ChartManager& charts, int docId, int chart) {
                              changed.push_back(chart);
                              isDone = Call(charts, docId, chart, arguments...);
                          });
        if (changed.empty())
            return false;
        for (const int chart : changed)
            updateChartImage(request.session, chart);
        request.Notify(qro_ctrl::EventCode::CONTENT_LAID_OUT);
        return isDone || changed.size() > 1;  // shapes of a group may be no charts
    }

private:
    static bool Call(qro_drawing_ctrl::ChartManager& charts, int docId, int chart,
                     Arguments... arguments) {
        if constexpr (std::is_null_pointer_v<decltype(COMMAND)>) {
            return true;
        } else if constexpr (std::is_same_v<decltype((charts.*COMMAND)(docId, chart, arguments...)),
                                            bool>) {
            return (charts.*COMMAND)(docId, chart, arguments...);
        } else {
            (charts.*COMMAND)(docId, chart, arguments...);
            return true;
        }
    }
};

// Asks the host's charts about the selected one. True when there was one to ask; a number other
// than 0 is a yes.
template <auto QUESTION, typename... Arguments>
class AskChart final : public DocumentAction<Arguments...> {
public:
    using DocumentAction<Arguments...>::DocumentAction;

    bool Run(const ActionRequest& request, Arguments... arguments) override {
        bool isTrue = true;
        return askSelectedChart(request.session,
                                [&](qro_drawing_ctrl::ChartManager& charts, int docId, int chart) {
                                    if constexpr (std::is_void_v<decltype((charts.*QUESTION)(
                                                      docId, chart, arguments...))>)
                                        (charts.*QUESTION)(docId, chart, arguments...);
                                    else
                                        isTrue = (charts.*QUESTION)(docId, chart, arguments...) > 0;
                                }) &&
               isTrue;
    }
};

}  // namespace qro_write_ctrl
