/*
 * Fetches the player's id with a GET and takes it from the answer, which has no result envelope.
 */
#include "Libraries/Halcy.Payments/AndroidPaymentsApiService.h"

#include "Libraries/Halcy.Payments/UuidDto.h"

namespace Halcy::Payments::Android {

Task<std::string> AndroidPaymentsApiService::GetUuidAsync(CancellationToken token) {
    co_return (co_await GetAnswerAsync<UuidDto>(Get(_uuidUrl), std::move(token))).Uuid;
}

}  // namespace Halcy::Payments::Android
