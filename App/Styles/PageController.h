#pragma once

#include "App/Styles/ScreenPage.h"
#include "Kavo/Core/Controllers/ViewController.h"

namespace App {

// Answers the taps on a page for as long as it is shown.
template <std::derived_from<ScreenPage> TPage>
class PageController : public ViewController<TPage>, public IInitializable {
public:
    void Initialize() override {
        this->AddDisposable(this->View()->Tapped.Subscribe(this, [](PageController* self, const std::string& name) {
            Forget(self->AnswerAsync(name, self->_lifetime.Token()));
        }));
    }
    void Dispose() override {
        _lifetime.Cancel();
        ViewController<TPage>::Dispose();
    }

protected:
    // Answers a tap on the button of that name.
    virtual Task<> AnswerAsync(std::string name, CancellationToken token) = 0;

private:
    CancellationSource _lifetime;
};

}  // namespace App
