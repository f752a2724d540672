#pragma once

namespace Kavo::Features::Settings {

// Opens the page on which players delete their account. The game itself deletes nothing.
class IDeleteAccountService {
public:
    virtual ~IDeleteAccountService() = default;
    virtual Task<> OpenAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Settings
