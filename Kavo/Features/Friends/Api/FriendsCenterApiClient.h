/*
 * Turns each call of the friends API into one HTTP request to the friends service, and the answer
 * into a typed task. Calls that change something carry an idempotency key in a header; those with
 * a body go through Post(), which writes it as JSON. The raw answer then passes through
 * Answered(), which reads a response from it, or Unanswered(), which drops the text and keeps just
 * success or failure. The class adds no state of its own to that of its base.
 */
#pragma once

#include "Base/Uri.h"
#include "Kavo/Core/Network/ApiClientBase.h"
#include "Kavo/Features/Friends/Api/IFriendsCenterApiClient.h"

namespace Kavo::Features::Friends {

class FriendsCenterApiClient final : public ApiClientBase, public IFriendsCenterApiClient {
public:
    FriendsCenterApiClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "friends-center-service") {}

    Task<> SendFriendRequestAsync(MakeFriendRequest body, std::string idempotencyKey,
                                  CancellationToken token) override {
        return Unanswered(Post("/requests", body, std::move(idempotencyKey), std::move(token)));
    }
    // Needs no key, as a GET that only reads can be repeated. The id is encoded because a
    // character such as '&' in it would otherwise end the query parameter.
    Task<UserProfileDataModel> SearchUserAsync(std::string targetUserId, CancellationToken token) override {
        return GetAsync<UserProfileDataModel>(Root + "/search?targetUserId=" + Uri::Encode(targetUserId),
                                              std::move(token));
    }
    // Doesn't use Post(), since the id stands in the path and there is no body: the id 1234567
    // gives DELETE /public/v1/friends/1234567. So the key header is added here.
    Task<> DeleteFriendAsync(std::string id, std::string idempotencyKey, CancellationToken token) override {
        return Unanswered(SendAsync("DELETE", Root + "/" + Uri::Encode(id), std::nullopt, std::move(token),
                                    RequestOptions::Default(), {{KeyHeader, std::move(idempotencyKey)}}));
    }
    Task<FriendSuggestionsResponse> AcceptFriendSuggestionAsync(MakeFriendRequest body, std::string idempotencyKey,
                                                                CancellationToken token) override {
        return Answered<FriendSuggestionsResponse>(
            Post("/suggestions/accept", body, std::move(idempotencyKey), std::move(token)));
    }
    Task<FriendSuggestionsResponse> DeclineFriendSuggestionAsync(DeclineFriendSuggestionRequest body,
                                                                 std::string idempotencyKey,
                                                                 CancellationToken token) override {
        return Answered<FriendSuggestionsResponse>(
            Post("/suggestions/decline", body, std::move(idempotencyKey), std::move(token)));
    }
    Task<AcceptFriendRequestResponse> AcceptFriendRequestAsync(FriendRequestActionRequest body,
                                                               std::string idempotencyKey,
                                                               CancellationToken token) override {
        return Answered<AcceptFriendRequestResponse>(
            Post("/requests/accept", body, std::move(idempotencyKey), std::move(token)));
    }
    Task<> DeclineFriendRequestAsync(FriendRequestActionRequest body, std::string idempotencyKey,
                                     CancellationToken token) override {
        return Unanswered(Post("/requests/decline", body, std::move(idempotencyKey), std::move(token)));
    }
    Task<> CancelFriendRequestAsync(FriendRequestActionRequest body, std::string idempotencyKey,
                                    CancellationToken token) override {
        return Unanswered(Post("/requests/cancel", body, std::move(idempotencyKey), std::move(token)));
    }

private:
    static inline const std::string Root = "/public/v1/friends";
    static constexpr auto KeyHeader = "Idempotency-Key";

    // Not a coroutine, so the body is written to JSON before this returns. The callers pass a
    // reference to their own parameter, which is gone by the time the answer comes.
    template <class TBody>
    Task<std::string> Post(const char* path, const TBody& body, std::string idempotencyKey, CancellationToken token) {
        return SendAsync("POST", Root + path, Json::Write(body), std::move(token), RequestOptions::Default(),
                         {{KeyHeader, std::move(idempotencyKey)}});
    }
    // Owns the task while it waits for it. If the answer holds no value, the caller gets a default
    // response, which names no players; a failed call still fails.
    template <class TResponse>
    static Task<TResponse> Answered(Task<std::string> call) {
        co_return Json::ReadOptional<TResponse>(co_await std::move(call)).value_or(TResponse());
    }
    static Task<> Unanswered(Task<std::string> call) { co_await std::move(call); }
};

}  // namespace Kavo::Features::Friends
