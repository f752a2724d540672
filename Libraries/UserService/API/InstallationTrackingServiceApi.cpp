#include "Libraries/UserService/API/InstallationTrackingServiceApi.h"

namespace UserService {

InstallationTrackingServiceApi::InstallationTrackingServiceApi(const std::string& baseUrl,
                                                               Ref<IHttpService> authorizedHttpService)
    : UserServiceApiBase(baseUrl, std::move(authorizedHttpService), {}) {}

Task<> InstallationTrackingServiceApi::TrackLoginAsync(DeviceSystem system, std::optional<std::string> systemId,
                                                       TrackLoginRequestBody body, CancellationToken token) {
    struct Names {
        std::string System;
        const char* Id;
        bool HasStoreFront;
    };
    static const Names names[] = {
        {"android", "androidId", true},
        {"ios", "idForVendor", true},
        {"windows", "udid", false},
    };
    const auto& [path, id, hasStoreFront] = names[static_cast<std::size_t>(system)];
    auto json = Json::ToValue(body).as_object();
    json[id] = Json::ToValue(systemId);
    if (hasStoreFront) {
        // The country of the app's store. No device tells it yet.
        json["storeFront"] = nullptr;
    }
    co_await Traced(TraceEvent("track_" + path + "_login_call", {{"guid", body.guid}}),
                    SendAsync("TrackLogin", HttpService(),
                              Request("POST", "/login-tracking-service/public/v2/track/" + path, JsonValue(json)),
                              std::move(token)));
}

}  // namespace UserService
