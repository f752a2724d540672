#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Features/Monetization/Offer/OfferEventContext.h"
#include "Kavo/Features/Monetization/Views/OfferPopupView.h"

namespace Kavo::Features::Monetization {

// Binds objects that an engine has created to the entries that they show, and owns their controllers.
class OfferEntryNodes {
public:
    explicit OfferEntryNodes(Ref<Resolver> scope) : _scope(std::move(scope)) {}

    void Bind(const Handle<SceneObject>& node, int entryId);
    void Dispose();

private:
    Ref<Resolver> _scope;
    std::map<SceneObject*, std::vector<Ref<IViewController>>> _controllers;
};

// The engine of a layout decides when each entry of the offer can be claimed. Most layouts have a place for each entry,
// and their engine only names the rules. An engine that shows the entries in turn creates the places itself, and binds
// them:
//
//     void OnEntryClaimed(int entryId) override { Bind(_place, entryId + 1); }
template <class TView>
class OfferEngineControllerBase : public ViewController<TView>, public IInitializable {
public:
    OfferEngineControllerBase(Ref<OfferEventContext> offer, Ref<Resolver> scope)
        : _offer(std::move(offer)), _nodes(std::move(scope)) {}

    void Initialize() override {
        _offer->Start(Progression());
        this->AddDisposable(_offer->StateChanged.Subscribe(this, [](auto* self, int entryId) {
            if (self->_offer->Event().Find(entryId)->State == OfferEntryState::Claimed) {
                self->OnEntryClaimed(entryId);
            }
        }));
    }
    void Dispose() override {
        _nodes.Dispose();
        ViewController<TView>::Dispose();
    }

protected:
    virtual OfferProgression Progression() const = 0;
    // Called when the player has claimed an entry, while the offer is open.
    virtual void OnEntryClaimed(int) {}
    // Makes everything below `node`, which has an OfferEntryView, show this entry from now on.
    void Bind(const Handle<SceneObject>& node, int entryId) { _nodes.Bind(node, entryId); }

private:
    Ref<OfferEventContext> _offer;
    OfferEntryNodes _nodes;
};

class SimpleOfferViewController final : public OfferEngineControllerBase<SimpleOfferView> {
public:
    using OfferEngineControllerBase::OfferEngineControllerBase;

private:
    OfferProgression Progression() const override { return &SimpleProgression; }
};

class OnePlusXOfferViewController final : public OfferEngineControllerBase<OnePlusXOfferView> {
public:
    using OfferEngineControllerBase::OfferEngineControllerBase;

private:
    OfferProgression Progression() const override { return &OnePlusXProgression; }
};

}  // namespace Kavo::Features::Monetization
