#pragma once

namespace Kavo::Core {

// The installation's id at the attribution service.
class IAppsFlyerIdProvider {
public:
    virtual ~IAppsFlyerIdProvider() = default;
    // Waits for the service, but not for ever. Empty if it gives none.
    virtual Task<std::string> GetAppsflyerId() = 0;
};

class AppsFlyerIdProvider final : public Object, public IAppsFlyerIdProvider {
public:
    Task<std::string> GetAppsflyerId() override;
    // Only the first id counts.
    void Publish(std::string id) { _id.TryComplete(std::move(id)); }
    void Dispose() override { Publish(""); }

private:
    CompletionSource<std::string> _id;
};

}  // namespace Kavo::Core
