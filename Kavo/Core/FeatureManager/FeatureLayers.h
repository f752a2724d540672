#pragma once

namespace Kavo::Core {

// Stands between what the server says of a feature's events and what the game sees of them. Developers hide events with
// it, and bring their own.
template <class TItem>
class IFeatureLayer {
public:
    virtual ~IFeatureLayer() = default;
    virtual Event<>& Changed() = 0;
    // Returns what the layer makes of the items that reach it.
    virtual std::vector<Ref<const TItem>> Resolve(std::vector<Ref<const TItem>> upstream) const = 0;
};

template <class TItem>
class FeatureHideLayer : public Object, public IFeatureLayer<TItem> {
public:
    Event<>& Changed() override { return _changed; }
    bool IsHidden(const std::string& eventId) const { return _isAllHidden || _hiddenEventIds.contains(eventId); }
    void SetHidden(const std::string& eventId, bool isHidden) {
        if (isHidden ? _hiddenEventIds.insert(eventId).second : _hiddenEventIds.erase(eventId) > 0) {
            _changed.Raise();
        }
    }
    void SetAllHidden(bool isHidden) {
        if (std::exchange(_isAllHidden, isHidden) != isHidden) {
            _changed.Raise();
        }
    }
    std::vector<Ref<const TItem>> Resolve(std::vector<Ref<const TItem>> upstream) const override {
        std::erase_if(upstream, [this](const auto& item) { return IsHidden(item->EventId); });
        return upstream;
    }

private:
    std::set<std::string> _hiddenEventIds;
    bool _isAllHidden = false;
    Event<> _changed;
};

// Adds items behind those that it gets. The added ones replace those with the same event ids.
template <class TItem>
class FeatureOverrideLayer : public Object, public IFeatureLayer<TItem> {
public:
    Event<>& Changed() override { return _changed; }
    bool Contains(const std::string& eventId) const { return _items.contains(eventId); }
    void Set(Ref<const TItem> item) {
        _items[item->EventId] = item;
        _changed.Raise();
    }
    void Clear() {
        if (!_items.empty()) {
            _items.clear();
            _changed.Raise();
        }
    }
    std::vector<Ref<const TItem>> Resolve(std::vector<Ref<const TItem>> upstream) const override {
        std::erase_if(upstream, [this](const auto& item) { return Contains(item->EventId); });
        for (const auto& [eventId, item] : _items) {
            upstream.push_back(item);
        }
        return upstream;
    }

private:
    OrderedMap<std::string, Ref<const TItem>> _items;
    Event<> _changed;
};

// The layers of one feature, in the order of adding.
template <class TItem>
class FeatureLayerChain : public Object {
public:
    // Raised when a layer comes, goes or changes.
    Event<> Changed;

    [[nodiscard]] Subscription AddLayer(Ref<IFeatureLayer<TItem>> layer) {
        auto* key = layer.get();
        auto changed = layer->Changed().Subscribe(this, [](FeatureLayerChain* self) { self->Changed.Raise(); });
        _layers.push_back({std::move(layer), std::move(changed)});
        Changed.Raise();
        return Subscription([weak = Weak<FeatureLayerChain>(Self(this)), key] {
            if (auto self = weak.lock()) {
                std::erase_if(self->_layers, [key](const Entry& entry) { return entry.Layer.get() == key; });
                self->Changed.Raise();
            }
        });
    }
    bool HasLayers() const { return !_layers.empty(); }
    std::vector<Ref<const TItem>> Resolve(std::vector<Ref<const TItem>> items) const {
        for (const auto& entry : _layers) {
            items = entry.Layer->Resolve(std::move(items));
        }
        return items;
    }

private:
    struct Entry {
        Ref<IFeatureLayer<TItem>> Layer;
        Subscription Changed;
    };
    std::vector<Entry> _layers;
};

}  // namespace Kavo::Core
