#pragma once

namespace UserService {

using namespace Base;

// Masks secrets for logs and traces. What remains is enough to tell two of them apart.
namespace DataObfuscationPolicy {

// Masks tokens of every kind. In a token of the form header.payload.signature, only the payload is masked.
std::string ObfuscateSecretString(const std::string& secret);

// Masks the values in the query, and with `obfuscatePath` also the parts of the path. A text that is no full address is
// masked like a secret.
std::string ObfuscateUri(const std::string& uri, bool obfuscatePath);
// Turns "a=123456&b=xy" into "a=**3456&b=*y".
std::string ObfuscateUriQuery(const std::string& query);

}  // namespace DataObfuscationPolicy

}  // namespace UserService
