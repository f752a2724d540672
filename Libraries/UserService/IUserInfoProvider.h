#pragma once

namespace UserService {

using namespace Base;

// A value that the answer to a consent needs. Its type is "int", "string", "boolean" or "double".
struct ConsentParameterMetadata {
    std::string name;
    std::string type;
    JsonValue value;  // the current value
    bool editable = false;
};
BOOST_DESCRIBE_STRUCT(ConsentParameterMetadata, (), (name, type, value, editable))

// A question that the player has to agree to, such as the terms.
struct Consent {
    std::string consent;  // its name
    std::string status;   // "required" until it is answered, then "accepted" or "declined"
    std::int32_t priority = 0;
    std::vector<ConsentParameterMetadata> parameters;
    std::int32_t versionId = 0;
    std::string resourceId;
    std::string declinedResourceId;  // the id of what to show if the player declines
};
BOOST_DESCRIBE_STRUCT(Consent, (), (consent, status, priority, parameters, versionId, resourceId, declinedResourceId))

// The player's answers, by the names of the parameters. There may be answers to other parameters, too.
using ConsentAnswers = OrderedMap<std::string, JsonValue>;

// Asks the player for his consents, because the library decides nothing itself. It may be called on any thread.
class IUserInfoProvider {
public:
    virtual ~IUserInfoProvider() = default;

    // `isFirstRegistration` is true for a new player.
    virtual Task<ConsentAnswers> GetFilledConsentDataAsync(bool isFirstRegistration, Consent consent,
                                                           CancellationToken token) = 0;
    // Return true to get all consents in one call. Then the answers are grouped by the consents' names.
    virtual bool SupportsBatchProcessing() const { return false; }
    virtual Task<OrderedMap<std::string, ConsentAnswers>> GetFilledBatchConsentDataAsync(bool, std::vector<Consent>,
                                                                                         CancellationToken) {
        throw NotSupportedError("Consents are answered one by one.");
    }
};

}  // namespace UserService
