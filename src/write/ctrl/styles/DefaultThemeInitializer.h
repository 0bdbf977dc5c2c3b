#pragma once

#include <memory>
#include <string>

#include "base/NonCopyable.h"
#include "common/colors/Theme.h"
#include "write/model/Forward.h"

namespace qro_write_ctrl {

// Builds the theme of a document whose file has none.
class DefaultThemeInitializer : public qro_base::NonCopyable {
public:
    // Not owned; set it before SetDefaultTheme.
    void SetDocument(qro_write::Document* document) { document_ = document; }
    qro_write::Document* GetDocument() const { return document_; }

    // Builds the theme; ReleaseTheme hands it over, for a theme manager to adopt.
    virtual void SetDefaultTheme() = 0;
    qro_common::Theme* ReleaseTheme() { return theme_.release(); }

    virtual int GetThemeType() const = 0;
    virtual std::u16string GetThemeName() const = 0;

protected:
    std::unique_ptr<qro_common::Theme> theme_;

private:
    qro_write::Document* document_ = nullptr;
};

}  // namespace qro_write_ctrl
