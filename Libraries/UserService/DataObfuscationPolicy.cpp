#include "Libraries/UserService/DataObfuscationPolicy.h"

#include "Base/Uri.h"

namespace UserService::DataObfuscationPolicy {

static std::size_t KeepCount(std::size_t length) {
    return length >= 5 ? 4 : length >= 2 ? 1 : 0;
}

static std::string Stars(std::string_view text) {
    const auto kept = KeepCount(text.size());
    return std::string(text.size() - kept, '*') + std::string(text.substr(text.size() - kept));
}

std::string ObfuscateSecretString(const std::string& secret) {
    const auto first = secret.find('.');
    const auto second = first != std::string::npos ? secret.find('.', first + 1) : first;
    // An encrypted token may have nothing between its dots. Masking only that would show the whole secret.
    if (second != std::string::npos && second > first + 1) {
        return secret.substr(0, first + 1) + "****" + secret.substr(second);
    }
    if (secret.size() >= 12) {
        return secret.substr(0, 4) + "****" + secret.substr(secret.size() - 4);
    }
    auto masked = Stars(secret);
    return masked.size() > 8 ? masked.substr(masked.size() - 8) : masked;
}

// Applies `mask` to each part between the separators.
template <class TMask>
static std::string MaskEach(std::string_view text, char separator, TMask mask) {
    std::string masked;
    while (true) {
        const auto end = std::min(text.find(separator), text.size());
        masked += mask(text.substr(0, end));
        if (end == text.size()) {
            return masked;
        }
        masked += separator;
        text.remove_prefix(end + 1);
    }
}

std::string ObfuscateUriQuery(const std::string& query) {
    return MaskEach(query, '&', [](std::string_view pair) {
        const auto value = std::min(pair.find('='), pair.size() - 1) + 1;
        return std::string(pair.substr(0, value)) + Stars(pair.substr(value));
    });
}

static std::string ObfuscatePath(std::string_view path) {
    return MaskEach(path, '/',
                    [](std::string_view part) { return part.size() == 1 ? std::string(part) : Stars(part); });
}

std::string ObfuscateUri(const std::string& uri, bool obfuscatePath) {
    auto parts = Uri::TryParse(uri);
    if (!parts) {
        return ObfuscateSecretString(uri);
    }
    // Takes the query as it is written, without decoding it.
    const auto fragment = std::min(uri.find('#'), uri.size());
    const auto query = std::min(uri.find('?'), fragment);
    parts->UserInfo.clear();
    parts->Query.clear();
    parts->Fragment.clear();
    if (obfuscatePath) {
        parts->Path = ObfuscatePath(parts->Path);
    }
    auto masked = parts->Text();
    if (query < fragment) {
        masked += "?" + ObfuscateUriQuery(uri.substr(query + 1, fragment - query - 1));
    }
    if (fragment < uri.size()) {
        masked += "#" + ObfuscateSecretString(uri.substr(fragment + 1));
    }
    return masked;
}

}  // namespace UserService::DataObfuscationPolicy
