/*
 * Gathers the clicks of all its buttons into one event that carries the button's name. OnCreated
 * watches the buttons that exist by then; a derived page that adds more has to call Watch for
 * each.
 */
#pragma once

#include "Engine/UI/Button.h"

#include "Kavo/Core/UI/IView.h"

namespace App {

// Tells which of its buttons was tapped, by the button's name.
class ScreenPage : public Component, public virtual IView {
public:
    Event<std::string> Tapped;

    void OnCreated() override {
        Component::OnCreated();
        for (const auto& button : Owner().AllInChildren<Button>(true)) {
            Watch(button);
        }
    }

protected:
    void Watch(const Handle<Button>& button) {
        // The name is copied now, so a button must have its final name before it is watched.
        _clicks.push_back(
            button->Clicked.Subscribe(this, [name = button->Owner().Name()](auto* self) { self->Tapped.Raise(name); }));
    }

private:
    std::vector<Subscription> _clicks;

    BOOST_DESCRIBE_CLASS(ScreenPage, (Component), (), (), ())
};

}  // namespace App
