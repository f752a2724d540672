/*
 * Measures what a TaskRunner costs: a coroutine that ends at once inside the runner, a whole
 * function handed over from outside, and a byte that crosses a loopback connection to a reader
 * there. The benchmark's thread spins on tasks or a counter, and the figures use real time because
 * much of the work happens on other threads.
 */
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <sys/socket.h>
#include <unistd.h>

#include "Base/TaskRunner.h"
#include "Base/TcpStream.h"

namespace Base {

// Spins, because waking up would add to the measured time.
template <class T>
static void Join(const Task<T>& task) {
    while (!task.IsFinished()) {
    }
}

// Goal: under 100 ns, as elsewhere.
static void CoroutineThatEndsAtOnceOnARunner(benchmark::State& state) {
    auto runner = Make<TaskRunner>();
    // The measuring loop itself runs on the runner, so handing it over isn't part of each
    // iteration. It borrows `state`, which holds because Join keeps this frame until the loop has
    // ended.
    Join(runner->Run([&] {
        for (auto _ : state) {
            benchmark::DoNotOptimize([](int value) -> Task<int> { co_return value; }(1));
        }
    }));
}
BENCHMARK(CoroutineThatEndsAtOnceOnARunner)->UseRealTime();

static void FunctionOnARunner(benchmark::State& state) {
    auto runner = Make<TaskRunner>();
    for (auto _ : state) {
        Join(runner->Run([] {}));
    }
}
BENCHMARK(FunctionOnARunner)->UseRealTime();

// Measures the time from the other side's write until the reader on the runner has the bytes.
static void BytesToAReaderOnARunner(benchmark::State& state) {
    auto listener = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    // The address names port 0, so bind() picks a free port, and getsockname() then writes the
    // real one back for Connect().
    socklen_t size = sizeof(address);
    ::bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    ::listen(listener, 1);
    ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    auto connecting = TcpStream::Connect("127.0.0.1", ntohs(address.sin_port));
    auto peer = ::accept(listener, nullptr, nullptr);
    Join(connecting);
    auto stream = Outcome<Ref<TcpStream>>(connecting.State()).Value();

    std::atomic<std::int64_t> received = 0;
    auto runner = Make<TaskRunner>();
    auto reading = runner->Run([&] {
        return [](Ref<TcpStream> from, std::atomic<std::int64_t>* count) -> Task<> {
            for (auto piece = co_await from->ReadSome(); !piece.empty(); piece = co_await from->ReadSome()) {
                *count += static_cast<std::int64_t>(piece.size());
            }
        }(stream, &received);
    });
    std::int64_t sent = 0;
    for (auto _ : state) {
        sent += ::write(peer, "x", 1);
        // Keeps one byte in flight, so that no read can collect several writes.
        while (received != sent) {
        }
    }
    ::close(peer);
    ::close(listener);
    // Closing the peer makes ReadSome() return an empty piece, which ends the reader. It uses
    // `received`, so it has to end before this frame does.
    Join(reading);
}
BENCHMARK(BytesToAReaderOnARunner)->UseRealTime();

}  // namespace Base
