/*
 * Gets the consents that a login is waiting for answered and saved. The service's list is cut down
 * to the required ones and sorted by priority, then answered one by one or as a batch, depending
 * on what the provider of the answers supports. Each answer is checked against the consent's
 * description before it's sent. If saving fails because of a declined consent, the exception gets
 * a consent's name at once; for a decline without a name, the service is asked again.
 */
#include "Libraries/UserService/Login/UserConsentManager.h"

namespace UserService {

namespace {

// The status must be given in lower case, since only the consent's own status is lowered. Consents
// of equal priority keep the service's order: priorities 1, 5, 5 become 5, 5, 1, with the two
// fives as they came.
std::vector<Consent> WithStatus(std::vector<Consent> consents, std::string_view status) {
    std::erase_if(consents, [&](const Consent& consent) { return Text::Lower(consent.status) != status; });
    std::ranges::stable_sort(consents, std::greater(), &Consent::priority);
    return consents;
}

struct ParameterType {
    std::string_view Name;
    bool (*Fits)(const JsonValue& value);
};
// Type names are matched exactly, so "Int" is unknown. An int must fit into 32 bits: 2147483648 is
// refused. A double must be held as one, so the whole number 3 doesn't fit.
constexpr ParameterType ParameterTypes[] = {
    {"int", [](const JsonValue& value) { return value.is_int64() && std::in_range<std::int32_t>(value.get_int64()); }},
    {"string", [](const JsonValue& value) { return value.is_string(); }},
    {"boolean", [](const JsonValue& value) { return value.is_bool(); }},
    {"double", [](const JsonValue& value) { return value.is_double(); }},
};

// Has to run before Answered, which looks up each type without checking that it was found. An
// empty parameter list is tested on its own, because all_of is true for it.
void Validate(const Consent& consent) {
    const auto isKnown = [](const ConsentParameterMetadata& parameter) {
        return std::ranges::find(ParameterTypes, parameter.type, &ParameterType::Name) != std::end(ParameterTypes);
    };
    if (consent.consent.empty() || consent.versionId < 1 || consent.priority < 0 || consent.parameters.empty() ||
        !std::ranges::all_of(consent.parameters, isKnown)) {
        throw InvalidConsentDataException("ConsentDto data from service is invalid. ConsentDto: " + consent.consent);
    }
}

// Each described parameter needs an answer of its type. Answers under other names aren't checked
// and are sent along.
ConsentToSave Answered(const Consent& consent, ConsentAnswers answers) {
    for (const auto& [name, type, value, editable] : consent.parameters) {
        const auto answer = answers.find(name);
        if (answer == answers.end()) {
            throw IncorrectConsentParameterKeyException("Key '" + name +
                                                        "' does not exist in fulfilled request parameters.");
        }
        if (!std::ranges::find(ParameterTypes, type, &ParameterType::Name)->Fits(answer->second)) {
            throw IncorrectConsentParameterMatchingException("Parameter: '" + name +
                                                             "' does not match the expected type '" + type + "'.");
        }
    }
    return {consent.consent, consent.versionId, std::move(answers)};
}

ConsentDeclinedException WithConsentData(ConsentDeclinedException exception, const Consent& consent) {
    exception.ConsentType = consent.consent;
    exception.DeclinedResourceID = consent.declinedResourceId;
    return exception;
}

// Awaits the task. If the server reports a declined consent, the exception gets the consent's name.
Task<> Naming(Consent consent, Task<> saving) {
    const auto saved = co_await Settled(std::move(saving));
    if (const auto error = saved.Error(); const auto* declined = As<ConsentDeclinedException>(error)) {
        throw WithConsentData(*declined, consent);
    }
    saved.Rethrow();
}

}  // namespace

// The outcome is held until the main thread is reached, so that a failure is thrown there too.
Task<> UserConsentManager::ProcessRequiredUserConsentsAsync(SessionRequest request, CancellationToken token) {
    const auto answered = co_await Settled(AnswerAsync(std::move(request), std::move(token)));
    co_await MainThread();
    answered.Rethrow();
}

Task<> UserConsentManager::AnswerAsync(SessionRequest request, CancellationToken token) {
    auto pending = WithStatus(co_await _service->GetConsentInfoAsync(request, token), "required");
    if (_answers->SupportsBatchProcessing()) {
        co_await AnswerAllAsync(std::move(request), std::move(pending), std::move(token));
    } else {
        co_await AnswerEachAsync(std::move(request), std::move(pending), std::move(token));
    }
}

Task<> UserConsentManager::AnswerEachAsync(SessionRequest request, std::vector<Consent> pending,
                                           CancellationToken token) {
    for (const auto& consent : pending) {
        // Checked one at a time: if the second consent is malformed, the first is already answered
        // and saved. The batch checks all of them before asking.
        Validate(consent);
        auto answers = co_await _answers->GetFilledConsentDataAsync(request.IsFirstRegistration, consent, token);
        co_await Naming(consent,
                        _service->SaveUserConsentAnswerAsync(request, Answered(consent, std::move(answers)), token));
    }
}

Task<> UserConsentManager::AnswerAllAsync(SessionRequest request, std::vector<Consent> pending,
                                          CancellationToken token) {
    // Without this, front() below would be called on an empty list.
    if (pending.empty()) {
        co_return;
    }
    std::ranges::for_each(pending, &Validate);
    auto answers = co_await _answers->GetFilledBatchConsentDataAsync(request.IsFirstRegistration, pending, token);
    std::vector<ConsentToSave> consents;
    for (const auto& consent : pending) {
        const auto answer = answers.find(consent.consent);
        // One missing answer stops the batch before anything is saved.
        if (answer == answers.end()) {
            throw InvalidOperationError("Batch consent data missing for consent type: " + consent.consent);
        }
        consents.push_back(Answered(consent, answer->second));
    }
    // The decline of a batch is reported under its first consent, the one with the highest
    // priority.
    co_await Naming(pending.front(),
                    _service->SaveUserConsentBatchAsync(std::move(request), std::move(consents), std::move(token)));
}

Task<ConsentDeclinedException> UserConsentManager::WithDeclinedConsentAsync(SessionRequest request,
                                                                            ConsentDeclinedException exception,
                                                                            CancellationToken token) {
    // The name is known already if the player has declined just now.
    if (!exception.ConsentType.empty()) {
        co_return exception;
    }
    const auto consents = co_await Settled(_service->GetConsentInfoAsync(std::move(request), std::move(token)));
    co_await MainThread();
    // A cancellation replaces the decline. After any other failure the name is "not-defined", as
    // it is if the service lists no declined consent.
    if (consents.IsCancelled()) {
        consents.Rethrow();
    }
    // If the service can't be asked for the name, the player has still declined.
    const auto declined =
        WithStatus(consents.IsCompleted() ? Outcome(consents).Value() : std::vector<Consent>(), "declined");
    co_return WithConsentData(std::move(exception),
                              declined.empty() ? Consent{.consent = "not-defined"} : declined.front());
}

}  // namespace UserService
