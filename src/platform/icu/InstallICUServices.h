#pragma once

namespace qro_base {
class Environment;
}

namespace qro_ni {

// Gives the environment its ICU services: charset converters, character attributes, number and
// date formatters, calendars. Part of start-up, before any document is opened.
void InstallICUServices(qro_base::Environment& environment);

}  // namespace qro_ni
