/*
 * Saves an object to a memory stream and loads it again, to pin down the format: a header, then
 * the bytes that the object writes itself. CNote is such an object, with four bytes of state.
 */
#include "platform/media/MemoryStream.h"

#include <gtest/gtest.h>

namespace {

class CNote final : public CUnknown, public CPersistStream {
public:
    DECLARE_IUNKNOWN
    HRESULT GetClassID(CLSID*) override { return E_NOTIMPL; }

    HRESULT WriteToStream(IStream* stream) override { return stream->Write("note", 4, nullptr); }
    HRESULT ReadFromStream(IStream* stream) override {
        text.resize(4);
        return stream->Read(text.data(), 4, nullptr);
    }
    int SizeMax() override { return 4; }

    std::string text;
};

}  // namespace

TEST(PersistStream, PutsAHeaderBeforeTheState) {
    const TComPtr<IStream> holder = new CMemoryStream;
    CNote note;
    ASSERT_EQ(note.Save(holder.Get(), TRUE), S_OK);
    const std::string& saved = static_cast<CMemoryStream&>(*holder).GetContent();
    std::string expected;
    // Twelve characters become 24 bytes, as each is followed by a zero byte.
    for (const char c : std::string("00000000000 ")) expected += {c, '\0'};
    EXPECT_EQ(saved, expected + "note");
    ULONGLONG size = 0;
    EXPECT_EQ(note.GetSizeMax(&size), S_OK);
    EXPECT_EQ(size, saved.size());

    ASSERT_EQ(note.Load(holder.Get()), S_OK);
    EXPECT_EQ(note.text, "note");
    note.text = "";
    // 23 bytes are one short of the header, so loading must fail before `ReadFromStream` resizes
    // the text.
    const TComPtr<IStream> cut = new CMemoryStream(saved.substr(0, 23));
    EXPECT_EQ(note.Load(cut.Get()), E_FAIL);
    EXPECT_EQ(note.text, "");
}
