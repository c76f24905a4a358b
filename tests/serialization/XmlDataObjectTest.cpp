/*
 * Sends values, texts, byte blocks and nested objects through XML and back, using
 * CXmlBaseDataObject on a bare element and CXmlDataObject with files and text states. WritePreset
 * and ExpectPreset form a pair: one writes a fixed set of values, the other reads the same set, so
 * a change to one needs the same change in the other and in the expected XML. Further tests feed
 * damaged, foreign or very deep input, or make saving fail, and look at what is left behind. Files
 * go to a temporary folder held by the fixture.
 */
#include "serialization/XmlDataObject.h"

#include "serialization/DataBuffer.h"
#include "serialization/StreamUtilities.h"
#include "serialization/TypeSerializer.h"
#include "tests/TemporaryFolder.h"
#include "tests/serialization/TestObjects.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <memory>
#include <optional>
#include <string>

#include <sys/resource.h>

using namespace Orvel;
using namespace Orvel::Serialization;

namespace {

// Turns a failed read into nullopt, so that one comparison checks both that the value exists and
// that it is right.
template <class T>
std::optional<T> Read(const IReadDataStream& stream, const char* name) {
    T value{};
    return ReadValue(stream, name, value) ? std::optional<T>(value) : std::nullopt;
}

// A failed read gives "(none)", which no text expected here equals, so a missing name cannot pass
// for an empty text.
std::string ReadString(const IReadDataStream& stream, const char* name) {
    Core::CCharString text;
    return ReadText(stream, name, text) ? text.GetString() : "(none)";
}

// The calls are joined by &&, so the first write that fails ends the sequence. The block starts
// with a zero byte and holds 0xFF and 0x80, so treating it as a C string or as UTF-8 would spoil
// it. The last object is a serializer without a function, which is stored as a null object.
bool WritePreset(IWriteDataStream& stream) {
    static constexpr unsigned char kBlob[] = {0x00, 0xFF, 0x10, 0x80};
    const CWriter model([](IWriteDataStream& values) { return values.WriteInt("x", -42); });
    return WriteValue(stream, "version", 3) && WriteValue(stream, "on", true) &&
           stream.WriteDouble("gain", 0.1) && stream.WriteDouble("big", 1e20) &&
           stream.WriteDouble("tiny", -1.5e-5) && stream.WriteFloat("ratio", 0.1F) &&
           stream.WriteString("name", "A \"b\" & <c>") &&
           stream.WriteData("blob", kBlob, sizeof kBlob) && stream.WriteObject("model", model) &&
           stream.WriteObject("curve", CTypeSerializer());
}

// A failed ASSERT_TRUE leaves only this function; the calling test goes on after it.
void ExpectPreset(const IReadDataStream& stream) {
    EXPECT_EQ(Read<int>(stream, "version"), 3);
    EXPECT_EQ(Read<bool>(stream, "on"), true);
    EXPECT_EQ(Read<double>(stream, "gain"), 0.1);
    EXPECT_EQ(Read<double>(stream, "big"), 1e20);
    EXPECT_EQ(Read<double>(stream, "tiny"), -1.5e-5);
    EXPECT_EQ(Read<float>(stream, "ratio"), 0.1F);
    EXPECT_EQ(ReadString(stream, "name"), "A \"b\" & <c>");

    void* data = nullptr;
    std::uint32_t size = 0;
    ASSERT_TRUE(stream.ReadData("blob", &data, &size));
    // ReadData hands over an array that the caller must delete.
    const std::unique_ptr<unsigned char[]> blob(static_cast<unsigned char*>(data));
    // The length 4 is needed because the literal starts with a zero byte and would otherwise give
    // an empty string.
    EXPECT_EQ(std::string(blob.get(), blob.get() + size), std::string("\x00\xFF\x10\x80", 4));

    CReader model([](const IReadDataStream& values) { return Read<int>(values, "x") == -42; });
    EXPECT_TRUE(stream.ReadObject("model", model));
    TRuntimeDeSerializer<Math::IFunction> curve;
    EXPECT_TRUE(stream.ReadObject("curve", curve));
    // Reading a null object succeeds; only the empty result shows that there was none.
    EXPECT_EQ(curve.TakeObject(), nullptr);
}

class XmlDataObject : public testing::Test {
protected:
    std::string ReadFile() const {
        std::ifstream file(folder_.GetNative("a.preset"), std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    const CTemporaryFolder folder_;
    // Built from folder_, which must therefore be declared first.
    const std::string path_ = folder_.GetPath("a.preset");
};

}  // namespace

TEST_F(XmlDataObject, SavesAndLoadsAPreset) {
    CXmlDataObject preset("Preset");
    ASSERT_TRUE(WritePreset(preset));
    ASSERT_TRUE(preset.Save(path_.c_str()));
    // Numbers get more digits than a round trip needs: 20 significant ones for 0.1 as a double, 11
    // for 0.1F. The bytes 00 FF 10 80 become the Base64 text AP8QgA==. The name stands in single
    // quotes although its double quotes are escaped as well.
    EXPECT_EQ(ReadFile(),
              "<?xml version=\"1.0\" encoding=\"utf-8\" ?>\n"
              "<Preset version=\"3\" on=\"1\" gain=\"0.10000000000000000555\" big=\"1e+20\" "
              "tiny=\"-1.500000000000000038e-05\" ratio=\"0.10000000149\" "
              "name='A &quot;b&quot; &amp; &lt;c&gt;' blob=\"AP8QgA==\">\n"
              "    <model x=\"-42\" />\n"
              "    <curve isNull=\"1\" />\n"
              "</Preset>\n");

    // This root name differs from the one in the file, and loading still succeeds.
    CXmlDataObject loaded("Root");
    ASSERT_TRUE(loaded.Load(path_.c_str()));
    ExpectPreset(loaded);
}

TEST_F(XmlDataObject, ReadsBackEveryLayout) {
    for (const EXmlLayout layout :
         {EXmlLayout::kAttributes, EXmlLayout::kElements, EXmlLayout::kTypedElements}) {
        // Declared before values, which gets a pointer to it, so that it is destroyed later.
        TiXmlElement root("Root");
        CXmlBaseDataObject values(&root, layout);
        ASSERT_TRUE(WritePreset(values));
        ExpectPreset(values);

        // Writing a value replaces an earlier value of that name, whatever its type.
        EXPECT_TRUE(values.WriteObject("gain", CTestFunction(2)));
        EXPECT_EQ(Read<double>(values, "gain"), std::nullopt);
        EXPECT_TRUE(values.WriteString("gain", "7"));
        EXPECT_EQ(Read<double>(values, "gain"), 7);
        EXPECT_TRUE(values.Remove("gain"));
        EXPECT_FALSE(values.Contains("gain"));
        values.Clear();
        EXPECT_FALSE(values.Contains("version") || values.Contains("model"));
    }
}

TEST_F(XmlDataObject, RejectsATruncatedState) {
    CXmlDataObject preset("Preset");
    ASSERT_TRUE(WritePreset(preset));
    Core::CCharString state;
    ASSERT_TRUE(preset.SaveToText(state));
    const char* const text = state.GetString();
    const std::size_t length = state.GetLength();
    // 264 is the length of the text expected in SavesAndLoadsAPreset without its line breaks and
    // indentation: 39 characters for the declaration and 225 for the element.
    EXPECT_EQ(length, 264U);
    // Tries each shorter part, from the empty text up to 263 characters. The first failed load
    // must already drop the values written above, because the object is checked after each
    // attempt.
    for (std::size_t part = 0; part < length; ++part) {
        EXPECT_FALSE(preset.LoadFromText(text, part)) << part;
        EXPECT_FALSE(preset.Contains("version"));
    }
    // One more character takes in the terminating zero of the string, which must not count as
    // damage.
    EXPECT_TRUE(preset.LoadFromText(text, length + 1));
    EXPECT_TRUE(preset.LoadFromText(text, length));
    ExpectPreset(preset);
}

TEST_F(XmlDataObject, AFailedSaveKeepsTheOldFile) {
    CXmlDataObject small("Preset");
    small.WriteInt("version", 3);
    ASSERT_TRUE(small.Save(path_.c_str()));
    const std::string before = ReadFile();

    CXmlDataObject large("Preset");
    large.WriteString("text", std::string(1 << 20, 'x').c_str());
    // Exceeding the file size limit raises SIGXFSZ, which would end the process; with the signal
    // ignored, the write reports an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit old{};
    getrlimit(RLIMIT_FSIZE, &old);
    // Only the soft limit drops to 4096 bytes, far below the 1 MiB text. The hard limit stays,
    // because an unprivileged process could not raise it again.
    const rlimit tight{4096, old.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tight);
    const bool saved = large.Save(path_.c_str());
    // Restored before the first check, so that the files written later are not limited.
    setrlimit(RLIMIT_FSIZE, &old);
    EXPECT_FALSE(saved);

    EXPECT_FALSE(large.Load(folder_.Write("broken", "<Preset").c_str()));
    // After a failed load the object refuses to save, so broken input cannot replace a good file.
    EXPECT_FALSE(large.Save(path_.c_str()));
    EXPECT_FALSE(small.Save(folder_.GetPath("missing/a.preset").c_str()));

    EXPECT_EQ(ReadFile(), before);
    using CIterator = std::filesystem::directory_iterator;
    // The two entries are a.preset and broken; a partly written file left by a failed save would
    // be a third.
    EXPECT_EQ(std::distance(CIterator(folder_.GetNative()), CIterator()), 2);
}

TEST_F(XmlDataObject, ReadsTheNumberAtTheStartOfAText) {
    TiXmlElement root("Root");
    CXmlBaseDataObject values(&root, EXmlLayout::kAttributes);
    // The type of value selects what is read, and its content is the fallback. Reading counts as
    // successful even without a usable number, and then the fallback comes back unchanged.
    const auto read = [&values](const char* text, auto value) {
        values.WriteString("value", text);
        EXPECT_TRUE(ReadValue(values, "value", value)) << text;
        return value;
    };
    // Reading stops where the number stops: "3em" gives 3, since no digits follow the e, and
    // "0x10" gives 0, not 16. "abc" and "inf" keep the fallback 5.
    const std::pair<const char*, double> doubles[] = {
        {"abc", 5}, {"12abc", 12}, {"3em", 3}, {"1.5e", 1.5}, {"0x10", 0}, {"inf", 5}, {" 7", 7}};
    for (const auto& [text, value] : doubles) EXPECT_EQ(read(text, 5.0), value) << text;
    // 1e39 is beyond the largest float, about 3.4e38, so the fallback stays. The same holds below
    // for 4294967296, which is 2^32: cutting it to 32 bits would give 0 instead of 5.
    EXPECT_EQ(read("1e39", 5.0F), 5.0F);
    const std::pair<const char*, int> ints[] = {{"1.5", 1}, {"4294967296", 5}, {"", 5}};
    for (const auto& [text, value] : ints) EXPECT_EQ(read(text, 5), value) << text;
    EXPECT_FALSE(read("true", false));
    EXPECT_FALSE(read("2", false));
    EXPECT_TRUE(read("1", false));
}

TEST_F(XmlDataObject, KeepsEveryByteOfAText) {
    // UTF-8, 8-bit text from old hosts, and text that looks like markup.
    for (const char* text : {"\xC3\xA9t\xC3\xA9", "caf\xE9", "\xE9", "a\xF0", "&#x41; &amp; &#x",
                             "'\"", " two  blanks ", "line\nline"}) {
        // Some texts end in a byte that starts a longer UTF-8 sequence, such as 0xE9 or 0xF0. A
        // reader that skipped the announced length would run over the closing quote. "&#x41;" must
        // come back as these six characters, not as A.
        CXmlDataObject preset("Preset");
        preset.WriteString("name", text);
        ASSERT_TRUE(preset.Save(path_.c_str()));
        ASSERT_TRUE(preset.Load(path_.c_str())) << text;
        EXPECT_EQ(ReadString(preset, "name"), text);
    }
    // Text after a UTF-8 signature may still be 8-bit text.
    for (const char* text : {"\xC3\xA9", "caf\xE9"}) {
        CXmlDataObject preset("Preset");
        const std::string foreign = std::string("\xEF\xBB\xBF<a name=\"") + text + "\"/>";
        ASSERT_TRUE(preset.LoadFromText(foreign.data(), foreign.size())) << text;
        EXPECT_EQ(ReadString(preset, "name"), text);
    }
}

TEST_F(XmlDataObject, ReadsTheLineEndsOfEverySystem) {
    CXmlDataObject object("Root");
    // CR LF and a lone CR each become one LF, while LF followed by CR LF is two line ends and
    // stays two.
    ASSERT_TRUE(object.Load(folder_.Write("a.xml", "<a\r\nb='1\r\n2\r3\n\r\n4'/>\r").c_str()));
    EXPECT_EQ(ReadString(object, "b"), "1\n2\n3\n\n4");
}

TEST_F(XmlDataObject, RejectsDeepNestingBeforeParsing) {
    // The > inside the quoted value must not be taken for the end of the tag. One level needs 13
    // characters, so a million levels make 13 million.
    const auto nest = [](int levels) {
        std::string text;
        for (int i = 0; i < levels; ++i) text += "<a b='>'>";
        for (int i = 0; i < levels; ++i) text += "</a>";
        return text;
    };
    CXmlDataObject object("Root");
    // 2000 levels are the most that may load; 2001 are refused below.
    const std::string bearable = nest(2000);
    EXPECT_TRUE(object.LoadFromText(bearable.data(), bearable.size()));
    // A damaged character reference can include a quote, and a UTF-8 signature inside the text
    // counts as a space. Neither may hide the levels that follow.
    for (const std::string& text :
         {nest(2001), nest(1000000), "<a b=\"&#x\"x1;\">" + nest(1000000),
          "<?xml encoding='utf-8'?><?xml \xEF\xBB\xBFversion='><!--'?>" + nest(1000000)}) {
        // In the third text, a scan that ended the value at the quote after &#x would take the
        // quote after x1; for the start of another value, and since no double quote follows, all
        // the levels would seem quoted. In the fourth, a scan that missed the quoted value of
        // version could take its <!-- for a comment that never ends.
        EXPECT_FALSE(object.LoadFromText(text.data(), text.size()));
    }
}

TEST_F(XmlDataObject, DecodesDamagedBlocksSafely) {
    CXmlDataObject object("Root");
    for (const char* text : {"abc", "\xFF\xFE\x80\x81", "====", ""}) {
        object.WriteString("data", text);
        // Both variables start with values that ReadData must replace: a size left at 1000 would
        // fail the check below.
        void* data = &object;
        std::uint32_t size = 1000;
        EXPECT_TRUE(object.ReadData("data", &data, &size));
        const std::unique_ptr<unsigned char[]> block(static_cast<unsigned char*>(data));
        // Four Base64 characters carry at most three bytes, and no text here is longer.
        EXPECT_LE(size, 3U);
        EXPECT_TRUE(block || size == 0);
    }
}

TEST_F(XmlDataObject, CreatesFunctionsOfTheirClassAgain) {
    CXmlDataObject object("Root");
    const CTestFunction function(2.5);
    ASSERT_TRUE(object.WriteObject("curve", CTypeSerializer(&function)));
    ASSERT_TRUE(object.Save(path_.c_str()));
    EXPECT_NE(ReadFile().find("<curve isNull=\"0\" type=\"{Test-Function}\">\n"
                              "        <content factor=\"2.5\" />"),
              std::string::npos);

    TRuntimeDeSerializer<Math::IFunction> reader;
    EXPECT_TRUE(object.ReadObject("curve", reader));
    const std::unique_ptr<Math::IFunction> copy = reader.TakeObject();
    ASSERT_NE(copy, nullptr);
    // Shows that the factor was restored too: 2.5 * 2 = 5.
    EXPECT_EQ(copy->GetValue(2), 5);

    // Replaces the function by an object that carries the class id of CDataBuffer and no content,
    // while the reader asks for a Math::IFunction. Reading must fail and leave nothing to take.
    object.WriteObject("curve", CWriter([](IWriteDataStream& stream) {
                           return stream.WriteBool("isNull", false) &&
                                  stream.WriteString("type", CDataBuffer::kClassId);
                       }));
    EXPECT_FALSE(object.ReadObject("curve", reader));
    EXPECT_EQ(reader.TakeObject(), nullptr);
}
