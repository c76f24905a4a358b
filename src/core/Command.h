#pragma once

#include "core/Notify.h"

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

}  // namespace Orvel::Core
