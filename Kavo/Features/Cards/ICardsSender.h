#pragma once

namespace Kavo::Features::Cards {

// Uploads a support card: what player, device and build this is, and the latest log lines.
class ICardsSender {
public:
    virtual ~ICardsSender() = default;
    // Gives the number under which support finds the card. `includeFeatureData` adds what the features are configured
    // to and remember. `source` tells analytics who sent the card.
    virtual Task<std::int32_t> SendCardAsync(std::string source, bool includeFeatureData, CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Cards
