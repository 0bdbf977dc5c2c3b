#pragma once

#include <string>

#include "base/NonCopyable.h"
#include "common/graphics/Rect.h"
#include "ctrl/actions/IActionListener.h"

namespace qro_common {
struct HyperlinkInfo;
struct ScrollInfo;
}  // namespace qro_common

namespace qro_ctrl {

class ActionContext;
class INativeEventNotifier;

// What the host may ask of any kind of document, answered by its module. A document that isn't
// open answers false, 0, null or an empty rectangle.
class ModuleNativeInterface : public qro_base::NonCopyable {
public:
    // The listeners of a document; an empty list when it isn't open.
    virtual ActionListeners& GetActionListeners(ActionContext& context, int docId) = 0;

    // The module type.
    virtual int GetDocType() = 0;
    virtual int GetFileType(const char* path) = 0;
    // Hears of the events that the native interface has no answer to. The notifier is never null.
    virtual void OnActionEnded(ActionEvent& event, INativeEventNotifier* notifier) = 0;

    virtual void SetCaretBlink(int docId, bool blink) = 0;
    virtual bool HasCaret(int docId) = 0;
    virtual bool IsCaretVisible(int docId) = 0;
    virtual qro_graphics::Rect GetCaretBounds(int docId) = 0;
    virtual qro_graphics::Rect GetModifiedBounds(int docId) = 0;

    virtual bool IsHyperlink(int docId) = 0;
    virtual bool CheckHyperlink(int docId, float x, float y) = 0;
    virtual bool GetHyperlinkInfo(int docId, bool readText, qro_common::HyperlinkInfo& info) = 0;
    virtual bool InsertHyperlinkInfo(int docId, bool keepSelection, const std::u16string& target,
                                     const std::u16string& tooltip, const std::u16string& text) = 0;
    virtual bool UpdateHyperlinkInfo(int docId, bool keepText, const std::u16string& target,
                                     const std::u16string& tooltip, const std::u16string& text) = 0;
    virtual void DeleteHyperlink(int docId) = 0;
    virtual void VisitHyperlink(int docId) = 0;

    // The record belongs to the view.
    virtual const qro_common::ScrollInfo* GetScrollInfo(int docId) = 0;
    virtual bool IsLargeFile(const char* path, int fileType, int level) = 0;
    virtual unsigned int GetDocumentColor(int docId) = 0;
    virtual void SetDocumentViewBackgroundColor(int docId, unsigned int color) = 0;
    virtual unsigned int GetDocumentViewBackgroundColor(int docId) = 0;
    virtual float GetFittedZoomAtScreen(int docId) = 0;
};

}  // namespace qro_ctrl
