#pragma once

namespace UserService {

using namespace Base;

// Secrets as logs and traces may show them: enough is left to tell two apart.
namespace DataObfuscationPolicy {

// Tokens of every kind. One of the form header.payload.signature keeps all but its payload.
std::string ObfuscateSecretString(const std::string& secret);

// The values of the query, and with `obfuscatePath` the parts of the path. What is no full address is masked like a
// secret.
std::string ObfuscateUri(const std::string& uri, bool obfuscatePath);
// a=123456&b=xy: a=**3456&b=*y.
std::string ObfuscateUriQuery(const std::string& query);

}  // namespace DataObfuscationPolicy

}  // namespace UserService
