#pragma once

namespace Kavo::Core {

// Where an event may be shown.
enum class FeaturePlacement : std::int32_t { NavButton };
BOOST_DESCRIBE_ENUM(FeaturePlacement, NavButton)
inline Enums::WireTexts WireNames(FeaturePlacement) {
    return {{FeaturePlacement::NavButton, "nav-button"}};
}

// At which moments an event may be shown.
enum class FeatureTrigger : std::int32_t { BackToLobby, CoinsShortage };
BOOST_DESCRIBE_ENUM(FeatureTrigger, BackToLobby, CoinsShortage)
inline Enums::WireTexts WireNames(FeatureTrigger) {
    return {{FeatureTrigger::BackToLobby, "back-to-lobby"}, {FeatureTrigger::CoinsShortage, "coins-shortage"}};
}

// Whether the key is among the wire keys of an entry; false without any.
template <class TKey>
bool Matches(const std::optional<std::vector<std::string>>& keys, TKey key) {
    const auto& wire = Enums::TableOf<TKey>().Find(static_cast<std::int64_t>(key))->Wire;
    return keys && std::ranges::find(*keys, wire) != keys->end();
}

// Published on the app's event bus when the moment of a trigger has come.
struct FeatureTriggerEvent {
    FeatureTrigger Trigger = FeatureTrigger::BackToLobby;
};

}  // namespace Kavo::Core
