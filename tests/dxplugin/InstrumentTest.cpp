/*
 * Checks the name lists that CInstrument hands out, and how it treats indices and buffer sizes.
 * The first test asks for four kinds of list through a table of cases and compares title, limit
 * and entries, which ReadNames collects. The second covers short buffers, indices without a name
 * and foreign positions.
 */
#include "dxplugin/Instrument.h"

#include <map>
#include <string>

#include <gtest/gtest.h>

using namespace OrvelExt::DXPlugin;

namespace {

std::map<int, std::string> ReadNames(IMfxNameList2& list) {
    std::map<int, std::string> names;
    void* position = nullptr;
    EXPECT_EQ(list.GetStartPosition(&position), S_OK);
    LONG index = 0;
    // Each call moves the position on; the walk ends at the first result other than S_OK.
    for (char name[32]; list.GetNext(&position, &index, name, sizeof name) == S_OK;) {
        names[index] = name;
    }
    return names;
}

}  // namespace

TEST(Instrument, ListsItsNames) {
    const TComPtr<IMfxInstrument> instrument = new CInstrument;
    struct CCase {
        HRESULT (*ask)(IMfxInstrument& instrument, IMfxNameList** names);
        HRESULT result;
        std::string title;
        DWORD limit;
        std::map<int, std::string> names;
    };
    // A list without entries still comes with its title and limit, whether the call gives S_FALSE,
    // as for notes, or S_OK, as for NRPNs.
    const CCase cases[] = {
        {[](IMfxInstrument& i, IMfxNameList** names) { return i.GetPatchNames(0, names); },
         S_OK,
         "Default Patches",
         128,
         {{0, "Sine"}, {1, "Square"}, {2, "Saw-Tooth"}}},
        {[](IMfxInstrument& i, IMfxNameList** names) { return i.GetNoteNames(0, 0, names); },
         S_FALSE,
         "Default Notes",
         128,
         {}},
        {[](IMfxInstrument& i, IMfxNameList** names) { return i.GetControllerNames(names); },
         S_OK,
         "Default Controllers",
         128,
         {{7, "Volume"}, {10, "Pan"}}},
        {[](IMfxInstrument& i, IMfxNameList** names) { return i.GetNRPNNames(names); },
         S_OK,
         "Default NRPNs",
         16383,
         {}},
    };
    for (const CCase& c : cases) {
        TComPtr<IMfxNameList> names;
        EXPECT_EQ(c.ask(*instrument, names.Receive()), c.result) << c.title;
        char title[32];
        EXPECT_EQ(names->GetTitle(title, sizeof title), S_OK);
        EXPECT_EQ(title, c.title);
        DWORD limit = 0;
        EXPECT_EQ(names->GetLimit(&limit), S_OK);
        EXPECT_EQ(limit, c.limit);
        EXPECT_EQ(ReadNames(*names.Query<IMfxNameList2>()), c.names);
    }
    TComPtr<IMfxNameList> names;
    EXPECT_EQ(instrument->GetPatchNames(16384, names.Receive()), E_INVALIDARG);
    EXPECT_EQ(instrument->ValidatePatch(-1, 128), E_INVALIDARG);
    EXPECT_EQ(instrument->QueryPatchFlag(-1, 127), S_FALSE);
}

TEST(Instrument, TruncatesNamesAndChecksPositions) {
    const TComPtr<IMfxInstrument> instrument = new CInstrument;
    TComPtr<IMfxNameList> names;
    ASSERT_EQ(instrument->GetPatchNames(-1, names.Receive()), S_OK);
    char name[] = "......";
    EXPECT_EQ(names->GetAt(2, name, 4), S_OK);
    // Four bytes hold "Saw" and its terminator; the dots after them must stay untouched.
    EXPECT_EQ(std::string(name, 6), std::string("Saw\0..", 6));
    // Index 3 has no name but lies below the limit of 128, so GetAt gives an empty text and S_OK,
    // where Lookup gives S_FALSE.
    EXPECT_EQ(names->GetAt(3, name, 4), S_OK);
    EXPECT_STREQ(name, "");
    EXPECT_EQ(names->GetAt(128, name, 4), E_INVALIDARG);

    const auto list = names.Query<IMfxNameList2>();
    EXPECT_EQ(list->Lookup(3, name, 4), S_FALSE);
    // An address that did not come from the list must end the walk.
    void* position = name;
    EXPECT_EQ(list->GetNext(&position, nullptr, name, 4), S_FALSE);

    char whole[8];
    // "Default" needs eight bytes with its terminator. Unlike GetAt, GetName refuses a shorter
    // buffer instead of truncating.
    EXPECT_EQ(instrument->GetName(whole, 7), E_POINTER);
    EXPECT_EQ(instrument->GetName(whole, 8), S_OK);
    EXPECT_STREQ(whole, "Default");
}
