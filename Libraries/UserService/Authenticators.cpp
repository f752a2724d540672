#include "Libraries/UserService/Authenticators.h"

#include "Base/Crypto.h"
#include "Libraries/ClientLibraries.Common/PersistentHash.h"

namespace UserService {

std::int32_t Authenticator::GetPersistentHash() const {
    using ClientLibraries::Common::GetPersistentHash;
    auto hash = static_cast<std::uint32_t>(GetPersistentHash(_typeName));
    hash = hash * 397 ^ static_cast<std::uint32_t>(GetPersistentHash(_clientType));
    hash = hash * 397 ^ (_token ? static_cast<std::uint32_t>(GetPersistentHash(*_token)) : 0);
    return static_cast<std::int32_t>(hash);
}

AppleGameCenterAuthenticator::AppleGameCenterAuthenticator(std::string clientType, GameCenterSignature signature)
    : Authenticator(Name, std::move(clientType), Crypto::Base64(signature.Signature)),
      Signature(std::move(signature)) {}

}  // namespace UserService
