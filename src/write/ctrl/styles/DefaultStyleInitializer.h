#pragma once

#include "base/NonCopyable.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Gives a new document its default formats and built-in styles. See InitializeDocument for the
// order in which a document gets its defaults.
class DefaultStyleInitializer : public qro_base::NonCopyable {
public:
    // Not owned; set it before any of the calls below.
    void SetDocument(qro_write::Document* document) { document_ = document; }
    qro_write::Document* GetDocument() const { return document_; }

    // The formats below all styles.
    virtual void SetDefaultFormat() = 0;
    // The built-in styles, and the fonts that they need.
    virtual void SetDefaultStyle() = 0;
    // Settings, and a first section with an empty paragraph, for a document that no file will fill.
    virtual void InitializeDefaultProperties() = 0;

private:
    qro_write::Document* document_ = nullptr;
};

}  // namespace qro_write_ctrl
