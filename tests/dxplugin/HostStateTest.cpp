/*
 * Saves and loads the plug-in's program through a CMemoryStream and checks both the bytes and the
 * parameter values that result. MakeState builds a state by hand, Load feeds it to the plug-in,
 * and Get reads a parameter back as a host would. Damaged states must leave the program as it was,
 * and preset indices outside the list must be refused.
 */
#include "dsp/analyser/Spectrel.h"
#include "platform/media/MemoryStream.h"

#include <cstring>
#include <string>

#include "tests/dxplugin/HostFixture.h"

class HostState : public CHostFixture {
protected:
    static TComPtr<CMemoryStream> MakeStream(const std::string& content) {
        return new CMemoryStream(content);
    }
    /// Returns the content of a saved state: a header, which is left empty, the size, and the text.
    static std::string MakeState(ULONG size, const std::string& text) {
        std::string state(24 + sizeof size, '\0');
        std::memcpy(state.data() + 24, &size, sizeof size);
        return state + text;
    }
    HRESULT Load(const std::string& content) { return plug_->Load(MakeStream(content).Get()); }
    float Get(DWORD index) {
        // No test expects -1, so a call that writes nothing shows up as a mismatch.
        float value = -1.0f;
        params_->GetParam(index, &value);
        return value;
    }

    const TComPtr<IMediaParams> params_ = TComPtr<IBaseFilter>(plug_.Get()).Query<IMediaParams>();
};

TEST_F(HostState, SavesAndLoadsTheProgram) {
    ASSERT_EQ(params_->SetParam(2, 0.75f), S_OK);
    const TComPtr<CMemoryStream> stream = MakeStream("");
    ASSERT_EQ(plug_->Save(stream.Get(), TRUE), S_OK);
    const std::string saved = stream->GetContent();
    ULONG size = 0;
    std::memcpy(&size, saved.data() + 24, sizeof size);
    // The size counts the terminating null, but neither itself nor the 24 header bytes.
    EXPECT_EQ(saved.size(), 28 + size);
    EXPECT_EQ(saved.back(), '\0');
    EXPECT_NE(saved.find("<Preset version=\"3\""), saved.npos);
    const int params = 1 + PluginsFilters::CSpectrel::kParamsCount;
    EXPECT_NE(saved.find("<inputParams count=\"" + std::to_string(params) + "\""), saved.npos);
    EXPECT_NE(saved.find(" p2=\"150\""), saved.npos);
    ULONGLONG limit = 0;
    EXPECT_EQ(plug_->GetSizeMax(&limit), S_OK);
    // The bound leaves room for half as much text again: with a size of 101, it is 24 + 151 + 4 =
    // 179, where the state takes 129 bytes.
    EXPECT_EQ(limit, 24 + (3 * (size - 1) + 3) / 2 + 4);

    params_->SetParam(2, 0.0f);
    params_->SetParam(3, 1.0f);
    ASSERT_EQ(Load(saved), S_OK);
    EXPECT_EQ(Get(2), 0.75f);
    EXPECT_EQ(Get(3), 0.0f);
}

TEST_F(HostState, KeepsTheProgramIfTheStateIsDamaged) {
    params_->SetParam(2, 0.75f);
    EXPECT_EQ(Load(""), E_FAIL);
    EXPECT_EQ(Load(MakeState(0, "")), E_FAIL);
    EXPECT_EQ(Load(MakeState(0, "").substr(0, 26)), E_FAIL);
    // Text that ends before the announced size gives S_OK but changes nothing, whereas text of the
    // full size with an unfinished tag fails.
    EXPECT_EQ(Load(MakeState(8, "<Preset")), S_OK);
    EXPECT_EQ(Load(MakeState(0xFFFFFFFF, "0123456789")), S_OK);
    EXPECT_EQ(Load(MakeState(8, std::string("<Preset\0", 8))), E_FAIL);
    EXPECT_EQ(Get(2), 0.75f);
}

TEST_F(HostState, RejectsInvalidPresetIndices) {
    LONG count = -1;
    EXPECT_EQ(plug_->GetPresetCount(&count), S_OK);
    EXPECT_EQ(plug_->GetPresetCount(nullptr), E_INVALIDARG);
    WCHAR name[8];
    // One below the first index, and one past the last.
    for (const LONG index : {-1, count}) {
        EXPECT_EQ(plug_->GetPresetName(index, name, 8), E_INVALIDARG);
        EXPECT_EQ(plug_->SelectPreset(index), E_INVALIDARG);
    }
}
