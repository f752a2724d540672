#pragma once

namespace Kavo::Features::Settings {

// Where the player asked for support.
enum class SupportContactArea : std::int32_t { Settings, ErrorPopup };
BOOST_DESCRIBE_ENUM(SupportContactArea, Settings, ErrorPopup)

// Opens the page of the support.
class ISupportService {
public:
    virtual ~ISupportService() = default;
    virtual Task<> OpenAsync(SupportContactArea contactArea, CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Settings
