#pragma once

namespace UserService {

using namespace Base;

// A value that the answer to a consent must have. Its type is "int", "string", "boolean" or "double".
struct ConsentParameterMetadata {
    std::string name;
    std::string type;
    JsonValue value;  // the current one
    bool editable = false;
};
BOOST_DESCRIBE_STRUCT(ConsentParameterMetadata, (), (name, type, value, editable))

// Something that a player is asked to agree to.
struct Consent {
    std::string consent;  // its name
    std::string status;   // "required" until it is answered, then "accepted" or "declined"
    std::int32_t priority = 0;
    std::vector<ConsentParameterMetadata> parameters;
    std::int32_t versionId = 0;
    std::string resourceId;
    std::string declinedResourceId;  // what to show after a refusal
};
BOOST_DESCRIBE_STRUCT(Consent, (), (consent, status, priority, parameters, versionId, resourceId, declinedResourceId))

// By the names of the parameters. More than those may be answered.
using ConsentAnswers = OrderedMap<std::string, JsonValue>;

// Answers consents for the player: the library decides nothing itself. Asked on any thread.
class IUserInfoProvider {
public:
    virtual ~IUserInfoProvider() = default;

    // `isFirstRegistration` tells a new player.
    virtual Task<ConsentAnswers> GetFilledConsentDataAsync(bool isFirstRegistration, Consent consent,
                                                           CancellationToken token) = 0;
    // Whoever would rather answer all at once, by the consents' names.
    virtual bool SupportsBatchProcessing() const { return false; }
    virtual Task<OrderedMap<std::string, ConsentAnswers>> GetFilledBatchConsentDataAsync(bool, std::vector<Consent>,
                                                                                         CancellationToken) {
        throw NotSupportedError("Consents are answered one by one.");
    }
};

}  // namespace UserService
