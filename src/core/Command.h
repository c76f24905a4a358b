#pragma once

#include "core/EventProvider.h"

#include <bit>
#include <memory>
#include <type_traits>
#include <utility>

namespace Orvel::Core {

/// Something that can be run. As a listener it runs on every event.
class ICommand : public virtual INotify {
public:
    virtual void Execute() = 0;

    void Notify() override { Execute(); }
};

/// A command that is given its argument when it runs.
template <class A>
class TIArgCommand : public virtual TIArgNotify<A> {
public:
    using TArgument = A;

    virtual void Execute(A argument) = 0;

    void Notify(A argument) override { Execute(static_cast<A>(argument)); }
};

/// A command with a result.
template <class R>
class TIReturnCommand {
public:
    virtual ~TIReturnCommand() = default;

    virtual R Execute() = 0;
};

/// A command with an argument and a result.
template <class R, class A>
class TIArgReturnCommand {
public:
    virtual ~TIArgReturnCommand() = default;

    virtual R Execute(A argument) = 0;
};

/// Calls a member function of an object, which must outlive the command. TInterface is one of the
/// interfaces above, R and A are the result and the arguments of its `Execute`. The member function
/// may be virtual or belong to a base class. If R is void, the function may have any result. If T
/// is const, the function must be const, too.
template <class TInterface, class T, class R, class... A>
class TMethodCommand : public virtual TInterface {
public:
    template <class TResult, class TOwner>
    TMethodCommand(T* object, TResult (TOwner::*method)(A...))
        : TMethodCommand(object, std::bit_cast<CMethod>(method), &Call<decltype(method)>) {}
    template <class TResult, class TOwner>
    TMethodCommand(T* object, TResult (TOwner::*method)(A...) const)
        : TMethodCommand(object, std::bit_cast<CMethod>(method), &Call<decltype(method)>) {}

    R Execute(A... arguments) override {
        // The call may destroy this command.
        return call_(object_, method_, std::forward<A>(arguments)...);
    }

private:
    /// A pointer to a member function, without its type. `Call` converts it back.
    struct CMethod {
        void* words[2];
    };
    using TCall = R (*)(T* object, CMethod method, A... arguments);

    TMethodCommand(T* object, CMethod method, TCall call)
        : object_(object), method_(method), call_(call) {}

    template <class TMethod>
    static R Call(T* object, CMethod method, A... arguments) {
        return static_cast<R>(
            (object->*std::bit_cast<TMethod>(method))(std::forward<A>(arguments)...));
    }

    T* object_;
    CMethod method_;
    TCall call_;
};

template <class T>
using TCommand = TMethodCommand<ICommand, T, void>;
template <class T, class A>
using TArgCommand = TMethodCommand<TIArgCommand<A>, T, void, A>;
template <class T, class A>
using TConstArgCommand = TArgCommand<const T, A>;
template <class T, class R>
using TReturnCommand = TMethodCommand<TIReturnCommand<R>, T, R>;
template <class T, class R, class A>
using TArgReturnCommand = TMethodCommand<TIArgReturnCommand<R, A>, T, R, A>;

/// A command C together with its argument. If the argument is a pointer or a reference, its object
/// is neither copied nor owned: it must live until the command has run.
template <class C>
class TArgCommandWrapper : public virtual ICommand {
public:
    using TArgument = typename C::TArgument;

    template <class T, class TMethod>
    TArgCommandWrapper(T* object, TMethod method, TArgument argument)
        : command_(object, method), argument_(std::forward<TArgument>(argument)) {}

    void Execute() override { command_.Execute(argument_); }

private:
    C command_;
    TArgument argument_;
};

template <class T, class R>
std::unique_ptr<ICommand> MakeCommand(std::type_identity_t<T>* object, R (T::*method)()) {
    return std::make_unique<TCommand<T>>(object, method);
}

template <class T, class R, class A>
std::unique_ptr<ICommand> MakeArgCommand(std::type_identity_t<T>* object, R (T::*method)(A),
                                         std::type_identity_t<A> argument) {
    using TWrapper = TArgCommandWrapper<TArgCommand<T, A>>;
    return std::make_unique<TWrapper>(object, method, std::forward<A>(argument));
}

/// Calls the member function on every event. To stop, the caller passes the returned listener to
/// the provider's `RemoveListener`, with `destroy` set.
template <class T, class R>
INotify* AddCommandListener(IEventProvider& provider, std::type_identity_t<T>* object,
                            R (T::*method)()) {
    INotify* const listener = MakeCommand(object, method).release();
    provider.AddListener(listener);
    return listener;
}

}  // namespace Orvel::Core
