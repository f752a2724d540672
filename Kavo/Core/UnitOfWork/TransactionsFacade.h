#pragma once

#include "Kavo/Core/UnitOfWork/UnitOfWork.h"

// Creates several things side by side, all or none: what was created is disposed again when another creation fails or
// the token is cancelled. The result is empty then; failures are reported here.
//
//     auto made = co_await TransactionsFacade::CreateAllOrDisposeAsync(token, CreateView, CreateSound);
//     if (made) {
//         auto& [view, sound] = *made;
namespace Kavo::Core::TransactionsFacade {

namespace Detail {

// One creation as a unit of work that knows how to dispose what came of it.
template <class T>
class Creation {
public:
    explicit Creation(std::function<Task<T>()> create)
        : _result(std::make_shared<std::optional<T>>()),
          Work(Make<UnitOfWork>(
              [create = std::move(create), result = _result]() -> Task<> { return Keep(create(), result); },
              [result = _result] {
                  DisposeAll(*result);
                  return ReadyTask();
              })) {}
    T& Result() const { return **_result; }

private:
    static Task<> Keep(Task<T> creation, Ref<std::optional<T>> result) { *result = co_await std::move(creation); }
    Ref<std::optional<T>> _result;

public:
    const Ref<UnitOfWork> Work;
};

Task<bool> ExecuteOrRollBackAsync(std::vector<Ref<ITaskUnitOfWork>> unitsOfWork, CancellationToken token);

template <class TFunction>
using CreatedBy = typename std::invoke_result_t<TFunction&>::ValueType;

}  // namespace Detail

// Each function starts one creation. The created things stand in the order of the functions.
template <class... TFunctions>
    requires(sizeof...(TFunctions) > 0 && (std::invocable<TFunctions&> && ...))
Task<std::optional<std::tuple<Detail::CreatedBy<TFunctions>...>>> CreateAllOrDisposeAsync(CancellationToken token,
                                                                                          TFunctions... create) {
    std::tuple<Detail::Creation<Detail::CreatedBy<TFunctions>>...> creations{
        Detail::Creation<Detail::CreatedBy<TFunctions>>(std::move(create))...};
    auto units = std::apply([](const auto&... creation) { return std::vector<Ref<ITaskUnitOfWork>>{creation.Work...}; },
                            creations);
    if (!co_await Detail::ExecuteOrRollBackAsync(std::move(units), std::move(token))) {
        co_return std::nullopt;
    }
    co_return std::apply(
        [](const auto&... creation) {
            return std::tuple<Detail::CreatedBy<TFunctions>...>{std::move(creation.Result())...};
        },
        creations);
}

// Takes creations that run already. If one of them fails or the token is cancelled, all that the others have created is
// disposed.
template <class T>
Task<std::optional<std::vector<T>>> CreateAllOrDisposeAsync(std::vector<Task<T>> creating, CancellationToken token) {
    std::vector<Detail::Creation<T>> creations;
    std::vector<Ref<ITaskUnitOfWork>> units;
    for (auto& task : creating) {
        creations.emplace_back([task = std::move(task)] { return task; });
        units.push_back(creations.back().Work);
    }
    if (!co_await Detail::ExecuteOrRollBackAsync(std::move(units), std::move(token))) {
        co_return std::nullopt;
    }
    std::vector<T> created;
    for (const auto& creation : creations) {
        created.push_back(std::move(creation.Result()));
    }
    co_return created;
}

}  // namespace Kavo::Core::TransactionsFacade
