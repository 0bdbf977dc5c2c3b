/*
 * Opens empty documents in a native interface, with a renderer that replaces the drawing of their
 * content. The constructor starts the platform and the fonts before it registers the context and
 * the module's interface under 0. Each opened document gets a new id, by which its session is
 * found again.
 */
#pragma once

#include <memory>
#include <string>

#include "common/renderer/Attribute.h"
#include "common/renderer/Canvas.h"
#include "platform/StartUp.h"
#include "support/TestFonts.h"
#include "support/TestNativeInterface.h"
#include "write/WriteActionContext.h"
#include "write/ctrl/render/WriteRenderContext.h"
#include "write/ctrl/render/WriteRenderer.h"
#include "write/ctrl/session/WriteDocumentSession.h"
#include "write/ctrl/session/WriteNativeInterface.h"

namespace test_support {

// Open documents that draw nothing but the numbers of their pages, which test_pages::addPage makes.
class TestDocuments {
public:
    TestDocuments() {
        qro_ni::StartUp();
        StartTestFonts();
        interface.RegisterActionContext(0, context_);
        interface.RegisterModuleNativeInterface(
            0, new qro_write_ctrl::WriteNativeInterface(interface));
    }
    // Runs before the members go, so the interface is still whole when it exits.
    ~TestDocuments() { interface.Exit(); }

    int Open() {
        const unsigned int id = qro_ctrl::ActionContext::NextDocumentId();
        context_->AddDocumentSession(id, "", new qro_write::Document);
        GetSession(id).AddActionListener(&interface);
        return static_cast<int>(id);
    }

    // The id must belong to an open document, as the result is dereferenced unchecked.
    qro_write_ctrl::WriteDocumentSession& GetSession(int id) {
        return static_cast<qro_write_ctrl::WriteDocumentSession&>(
            *context_->GetDocumentSession(id));
    }

    TestNativeInterface interface;

private:
    class Renderer : public qro_write_ctrl::WriteRenderer {
    public:
        void DrawDocument(qro_write::Document&, qro_write_ctrl::WriteRenderContext& context,
                          qro_renderer::Canvas& canvas, const qro_graphics::Rect&) override {
            const std::string text = "page " + std::to_string(context.pageIndex);
            // The old attribute goes back before the clone is destroyed at the end of the scope,
            // so the canvas does not keep the larger font. Page index 0 is drawn as "page 0".
            qro_renderer::Attribute* before = canvas.GetAttribute();
            const std::unique_ptr<qro_renderer::Attribute> attribute(canvas.CloneAttribute());
            attribute->SetFontSize(20);
            canvas.SetAttribute(attribute.get());
            canvas.DrawSimpleString(text, static_cast<int>(text.size()), 20, 40);
            canvas.SetAttribute(before);
        }
    };

    class Context : public qro_write_ctrl::WriteActionContext {
    public:
        using WriteActionContext::WriteActionContext;
        Renderer* GetDocumentRenderer() override { return &renderer_; }

    private:
        Renderer renderer_;
    };

    // Declared after the interface, which must exist when the context is built on it.
    Context* context_ = new Context(interface);
};

}  // namespace test_support
