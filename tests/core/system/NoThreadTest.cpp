/*
 * Tests how the message loop and the threaded timer behave when no thread can be created. The
 * program defines its own pthread_create, which returns EAGAIN while a flag is set and passes the
 * call on otherwise. The test checks the failures with the flag set, then clears it and starts the
 * same loop.
 */
#include "core/FunctionCommand.h"
#include "core/system/MessageLoop.h"
#include "core/system/ThreadedTimer.h"

#include <gtest/gtest.h>

#include <dlfcn.h>
#include <pthread.h>

#include <cerrno>
#include <memory>

using namespace Orvel::System;
using enum Orvel::Core::EOwnership;
using Orvel::Core::CFunctionCommand;
using Orvel::Core::MakeCommand;

static bool systemIsFull = false;

/// The sanitizer's version of `pthread_create`; null without a sanitizer.
extern "C" [[gnu::weak]] decltype(pthread_create) __interceptor_pthread_create;

/// Replaces the system's function. Fails if the test requests it, else calls the original.
extern "C" int pthread_create(pthread_t* thread, const pthread_attr_t* attributes,
                              void* (*function)(void*), void* argument) {
    // Looked up once and kept. RTLD_NEXT finds the definition that follows this one, whereas a
    // call by name would end up here again.
    static const auto next =
        __interceptor_pthread_create
            ? __interceptor_pthread_create
            : reinterpret_cast<decltype(&pthread_create)>(dlsym(RTLD_NEXT, "pthread_create"));
    return systemIsFull ? EAGAIN : next(thread, attributes, function, argument);
}

TEST(MessageLoop, FailsWithoutAThread) {
    systemIsFull = true;
    CMessageLoopThread loop;
    CThreadedTimer timer(&loop);
    timer.SetEnabled(true);
    EXPECT_FALSE(timer.IsEnabled());

    const auto token = std::make_shared<int>();
    const auto makeCommand = [&] { return new CFunctionCommand([token] { ADD_FAILURE(); }); };
    EXPECT_FALSE(loop.InvokeSync(makeCommand(), kOwned));
    EXPECT_FALSE(loop.InvokeAsync(makeCommand(), kOwned));
    // Each command held a copy of the token, so a count of 1 shows that both were deleted although
    // they did not run.
    EXPECT_EQ(token.use_count(), 1);

    systemIsFull = false;
    EXPECT_TRUE(loop.Start());
    EXPECT_TRUE(loop.InvokeSync(MakeCommand([] {})));
}
