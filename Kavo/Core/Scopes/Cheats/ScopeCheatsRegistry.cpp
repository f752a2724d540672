/*
 * Collects what the scopes offer to developers and tells listeners when that changes. Each handler
 * enters the shared registry when it is created and leaves it when it is disposed; in between, it
 * raises the registry's Changed event whenever an item comes or goes. Readers then ask Named() for
 * a fresh list.
 */
#include "Kavo/Core/Scopes/Cheats/ScopeCheatsRegistry.h"

namespace Kavo::Core {

void ScopeCheatsRegistry::Register(Ref<ScopeCheatsHandler> cheats) {
    // Raises no Changed: a new handler has no items yet, so Named() would skip it. Its first Add()
    // raises the event.
    _cheats.push_back(std::move(cheats));
}

void ScopeCheatsRegistry::Unregister(const ScopeCheatsHandler& cheats) {
    std::erase_if(_cheats, [&](const auto& candidate) { return candidate.get() == &cheats; });
    Changed.Raise();
}

std::vector<std::pair<std::string, Ref<ScopeCheatsHandler>>> ScopeCheatsRegistry::Named() const {
    std::vector<std::pair<std::string, Ref<ScopeCheatsHandler>>> named;
    for (const auto& cheats : _cheats) {
        const auto& tag = cheats->Node().MainTag();
        if (tag && !(cheats->Actions().empty() && cheats->Infos().empty())) {
            std::erase_if(named, [&](const auto& earlier) { return earlier.first == tag->Name; });
            named.emplace_back(tag->Name, cheats);
        }
    }
    std::ranges::stable_sort(named, {}, [](const auto& entry) { return Text::Upper(entry.first); });
    return named;
}

template <class TItem>
Subscription ScopeCheatsHandler::Add(std::vector<Ref<const TItem>>& items, TItem item) {
    // A copy, not a reference into the vector, which may grow while Changed is raised.
    const auto added = items.emplace_back(std::make_shared<const TItem>(std::move(item)));
    _registry->Changed.Raise();
    // The weak handle guards the reference to items, a member of the handler: once the handler is
    // gone, ending the subscription does nothing. Items are matched by pointer, so two with equal
    // content stay apart.
    return Subscription([weak = Weak<ScopeCheatsHandler>(Self(this)), &items, added = Weak<const TItem>(added)] {
        if (const auto self = weak.lock()) {
            std::erase(items, added.lock());
            self->_registry->Changed.Raise();
        }
    });
}

void RegisterScopeCheats(ContainerBuilder& builder) {
    builder.Register<ScopeCheatsHandler>(Lifetime::Singleton).As<IScopeCheatsHandler>();
}

}  // namespace Kavo::Core
