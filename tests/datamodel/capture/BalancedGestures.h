#pragma once

#include "core/FunctionCommand.h"
#include "tests/datamodel/capture/TestParam.h"
#include "tests/datamodel/objects/ListenerCount.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <vector>

/// Something that happens to a link during a gesture on its source.
template <class TLink>
struct CInterruption {
    const char* name;
    std::function<void(std::unique_ptr<TLink>&)> interrupt;
    bool endsAtOnce;
};

/// Checks that each gesture that the link begins on its target also ends, however the link is
/// interrupted, and even if a listener resumes the link at each end. `connect` must return a
/// disabled link. `more` lists the interruptions that only this kind of link supports.
template <class TLink>
void ExpectBalancedGestures(
    std::function<std::unique_ptr<TLink>(CTestParam& source, CTestParam& target)> connect,
    std::vector<CInterruption<TLink>> more) {
    std::vector<CInterruption<TLink>> interruptions = {
        {"nothing", [](auto&) {}, false},
        {"disable", [](auto& link) { link->SetEnabled(false); }, true},
        {"pause", [](auto& link) { link->Pause(true); }, false},
        {"pause and disable",
         [](auto& link) {
             link->Pause(true);
             link->SetEnabled(false);
         },
         true},
        {"pause and resume",
         [](auto& link) {
             link->Pause(true);
             link->Pause(false);
         },
         false},
        {"disconnect", [](auto& link) { link->Disconnect(); }, true},
        {"destroy", [](auto& link) { link.reset(); }, true},
    };
    interruptions.insert(interruptions.end(), more.begin(), more.end());
    for (const CInterruption<TLink>& interruption : interruptions) {
        SCOPED_TRACE(interruption.name);
        CTestParam source(0, 10, 0);
        CTestParam target(0, 10, 0);
        CListenerCount begins(target.GetBeginCaptureEventProvider());
        CListenerCount ends(target.GetEndCaptureEventProvider());
        std::unique_ptr<TLink> link = connect(source, target);
        Orvel::Core::CFunctionCommand resume([&] {
            if (!link) return;
            link->Pause(true);
            link->Pause(false);
        });
        target.GetEndCaptureEventProvider().AddListener(resume);
        source.BeginCapture();
        EXPECT_FALSE(target.IsCaptured());
        link->SetEnabled(true);
        EXPECT_TRUE(target.IsCaptured());
        interruption.interrupt(link);
        EXPECT_EQ(target.IsCaptured(), !interruption.endsAtOnce);
        source.EndCapture();
        EXPECT_FALSE(target.IsCaptured());
        EXPECT_EQ(begins(), ends());
    }

    // Another listener ends the gesture before the link is notified of its begin.
    CTestParam source(0, 10, 0);
    CTestParam target(0, 10, 0);
    Orvel::Core::CFunctionCommand release([&] { source.EndCapture(); });
    source.GetBeginCaptureEventProvider().AddListener(release);
    const std::unique_ptr<TLink> link = connect(source, target);
    link->SetEnabled(true);
    source.BeginCapture();
    EXPECT_FALSE(target.IsCaptured());
}
