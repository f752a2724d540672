#pragma once

namespace Veltrano::Purchases {

using namespace Base;

class IJavaObject;
using JavaObject = Ref<IJavaObject>;

// What passes between here and Android. Nothing stands for null, too.
using JavaValue = std::variant<std::monostate, bool, std::int32_t, std::int64_t, double, std::string, JavaObject,
                               std::vector<JavaObject>, std::vector<std::string>>;

// An object of Android's, or a class. When the last Ref goes, its reference there is released.
class IJavaObject {
public:
    virtual ~IJavaObject() = default;

    // A method, of a class a static one; throws what it throws there. Empty when it gives null.
    template <class TResult>
    std::optional<TResult> TryCall(std::string_view method, std::vector<JavaValue> arguments = {}) {
        auto result = Invoke(method, std::move(arguments), JavaValue(TResult()).index());
        auto* value = std::get_if<TResult>(&result);
        return value ? std::optional(std::move(*value)) : std::nullopt;
    }
    // The same, where null is nothing special.
    template <class TResult>
    TResult Call(std::string_view method, std::vector<JavaValue> arguments = {}) {
        return TryCall<TResult>(method, std::move(arguments)).value_or(TResult());
    }
    void Call(std::string_view method, std::vector<JavaValue> arguments = {}) {
        Invoke(method, std::move(arguments), 0);
    }

    // `resultType`: the index of what is expected among the values.
    virtual JavaValue Invoke(std::string_view method, std::vector<JavaValue> arguments, std::size_t resultType) = 0;
};

// What the stores' libraries need of Android. Only a phone has one.
class IAndroidRuntime {
public:
    // Gets the calls of an object that stands in for a listener, on the thread that makes them.
    using Listener = std::function<void(std::string_view method, const std::vector<JavaValue>& arguments)>;

    virtual ~IAndroidRuntime() = default;

    // By its full name; an inner class behind a "$".
    virtual JavaObject FindClass(const std::string& name) = 0;
    virtual JavaObject New(const std::string& className) = 0;
    virtual JavaObject Implement(const std::string& interfaceName, Listener listener) = 0;
    // The one that the player sees.
    virtual JavaObject CurrentActivity() = 0;

    // Before the calling thread uses any of this.
    virtual void AttachThread() = 0;
    virtual void DetachThread() = 0;
};

// The calling thread may talk to Android as long as this lives. The main thread stays attached.
class AttachedThread {
public:
    explicit AttachedThread(IAndroidRuntime& android) : _android(android) { _android.AttachThread(); }
    AttachedThread(const AttachedThread&) = delete;
    ~AttachedThread() {
        if (!MainQueue::IsMainThread()) {
            _android.DetachThread();
        }
    }

private:
    IAndroidRuntime& _android;
};

// A listener whose first answer is awaited; later ones are ignored.
template <class TResult>
struct AwaitedListener {
    JavaObject Object;
    Task<TResult> Answer;
};

// Gives what `convert` makes to those who wait, or its error: Android must not get that, and nobody waits for ever.
template <class TResult, class TConvert>
void CompleteWith(CompletionSource<TResult>& source, TConvert&& convert) {
    std::optional<TResult> result;
    try {
        result = convert();
    } catch (...) {
        source.TryFail(std::current_exception());
        return;
    }
    source.TryComplete(std::move(*result));
}

// `convert` makes the result of the arguments of `method`.
template <class TConvert, class TResult = std::invoke_result_t<TConvert&, const std::vector<JavaValue>&>>
AwaitedListener<TResult> AwaitAnswer(IAndroidRuntime& android, const std::string& interfaceName, std::string method,
                                     TConvert convert) {
    const auto source = std::make_shared<CompletionSource<TResult>>();
    return {android.Implement(interfaceName,
                              [source, method = std::move(method), convert = std::move(convert)](
                                  std::string_view called, const std::vector<JavaValue>& arguments) {
                                  if (called == method) {
                                      CompleteWith(*source, [&] { return convert(arguments); });
                                  }
                              }),
            source->Task()};
}

// An argument of such a call; null if it is absent.
inline JavaObject ObjectAt(const std::vector<JavaValue>& arguments, std::size_t index) {
    const auto* object = index < arguments.size() ? std::get_if<JavaObject>(&arguments[index]) : nullptr;
    return object ? *object : nullptr;
}

// The same of a text; empty if it is absent.
inline std::string TextAt(const std::vector<JavaValue>& arguments, std::size_t index) {
    const auto* text = index < arguments.size() ? std::get_if<std::string>(&arguments[index]) : nullptr;
    return text ? *text : "";
}

// The elements of one of Android's lists, without the nulls.
inline std::vector<JavaObject> ElementsOf(const JavaObject& list) {
    auto elements = list ? list->Call<std::vector<JavaObject>>("toArray") : std::vector<JavaObject>();
    std::erase(elements, nullptr);
    return elements;
}

}  // namespace Veltrano::Purchases
