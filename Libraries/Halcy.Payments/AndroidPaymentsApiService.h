#pragma once

#include "Libraries/Halcy.Payments/UpdateTransactionApiService.h"

namespace Halcy::Payments::Android {

class IAndroidPaymentsApiService {
public:
    virtual ~IAndroidPaymentsApiService() = default;
    // The id by which the store recognises the player without learning who he is; empty if he has none.
    virtual Task<std::string> GetUuidAsync(CancellationToken token) = 0;
};

class AndroidPaymentsApiService final : public UpdateTransactionApiService, public IAndroidPaymentsApiService {
public:
    AndroidPaymentsApiService(const std::string& gatewayUrl, Ref<IHttpService> httpService)
        : UpdateTransactionApiService(PaymentsServicesConfiguration::GetGoogleUpdateTransactionServiceUrl(gatewayUrl),
                                      std::move(httpService)),
          _uuidUrl(PaymentsServicesConfiguration::OnHostOf(gatewayUrl, "/android-api/public/init/getUuid")) {}

    Task<std::string> GetUuidAsync(CancellationToken token) override;

private:
    const std::string _uuidUrl;
};

}  // namespace Halcy::Payments::Android
