#pragma once

#include "Libraries/UserService/API/UserServiceApiBase.h"
#include "Libraries/UserService/IDeviceInfoProvider.h"

namespace UserService {

// Reports a new session for the statistics of installations.
struct TrackLoginRequestBody {
    std::optional<std::string> idForAdvertiser;
    std::optional<std::string> link;
    std::optional<std::string> linkType;
    std::string clientType;
    std::string guid;
    std::optional<std::string> deviceManufacturerName;
    std::optional<std::string> deviceModelName;
    std::optional<std::string> deviceName;
    std::optional<std::string> osVersion;
    std::optional<std::string> osName;
    std::optional<std::string> carrier;
    std::optional<std::string> appsflyerId;
    std::optional<std::string> ouid;
    std::string clientTime;
    std::optional<bool> wifi;
};
BOOST_DESCRIBE_STRUCT(TrackLoginRequestBody, (),
                      (idForAdvertiser, link, linkType, clientType, guid, deviceManufacturerName, deviceModelName,
                       deviceName, osVersion, osName, carrier, appsflyerId, ouid, clientTime, wifi))

class InstallationTrackingServiceApi final : public UserServiceApiBase {
public:
    InstallationTrackingServiceApi(const std::string& baseUrl, Ref<IHttpService> authorizedHttpService);

    Task<> TrackLoginAsync(DeviceSystem system, std::optional<std::string> systemId, TrackLoginRequestBody body,
                           CancellationToken token);
};

}  // namespace UserService
