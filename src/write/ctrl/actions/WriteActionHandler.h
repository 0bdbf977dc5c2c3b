#pragma once

#include <type_traits>
#include <unordered_map>

#include "ctrl/actions/ActionHandler.h"

namespace qro_write_ctrl {

// Makes the word processor's actions. Each subsystem registers its own, by ActionId.
class WriteActionHandler : public qro_ctrl::ActionHandler {
public:
    explicit WriteActionHandler(qro_ctrl::ActionContext& context);

    qro_ctrl::IAction* Create(unsigned int id) override;
    bool TakesTurn(unsigned int id) const override;

    // An action that serves several ids is told which one it is made for.
    template <typename Action>
    void Register(unsigned int id) {
        makers_[id] = [](unsigned int actionId) -> qro_ctrl::IAction* {
            if constexpr (std::is_constructible_v<Action, unsigned int>) {
                return new Action(actionId);
            } else {
                static_cast<void>(actionId);
                return new Action();
            }
        };
    }
    template <typename Action>
    void Register(unsigned int first, unsigned int last) {
        for (unsigned int id = first; id <= last; ++id)
            Register<Action>(id);
    }

private:
    using Maker = qro_ctrl::IAction* (*)(unsigned int id);

    std::unordered_map<unsigned int, Maker> makers_;
};

}  // namespace qro_write_ctrl
