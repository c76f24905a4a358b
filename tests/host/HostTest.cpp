/*
 * Tests the host program from outside: it runs as a child process in a temporary folder, and the
 * tests compare its exit code, output and files. Start launches it through a shell, Finish
 * collects the output and the exit code, and Run does both for programs that end by themselves.
 * Tests that have to act in between call Start, wait for a window or a growing file, then close
 * the window or send a signal before Finish. By default there is no display, and tests that need
 * one create an X server first.
 */
#include "tests/SpectrumPicture.h"
#include "tests/TemporaryFolder.h"
#include "tests/XServer.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <csignal>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <map>
#include <numbers>
#include <sstream>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include <png.h>
#include <sndfile.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <X11/Xutil.h>

/// Checks a picture for the tones of the host's test sound.
template <class TGetColor>
void ExpectPeaks(TGetColor getColor) {
    EXPECT_NEAR(FindPeak(kLeftColor, getColor), GetColumn(1000), 3);
    EXPECT_NEAR(FindPeak(kRightColor, getColor), GetColumn(3000), 3);
}

/// Runs the program for a user with an empty home folder.
class Host : public testing::Test {
protected:
    struct CResult {
        /// The exit code, or the number of the signal that ended the program, as a negative number.
        int code;
        std::string output;
    };

    // Keeps the desktop of the user who runs the tests out of them, so that the program starts
    // without a window unless a test provides a server.
    Host() {
        unsetenv("DISPLAY");
        unsetenv("WAYLAND_DISPLAY");
    }

    /// Starts the program in the test's folder.
    std::FILE* Start(const std::string& arguments) const {
        // The paths reach the shell as variables, so special characters in them need no escaping.
        // The arguments, however, become part of the command, which lets tests use quotes,
        // redirections and $PWD.
        setenv("FOLDER", folder_.GetNative().c_str(), 1);
        setenv("HOST", host_.c_str(), 1);
        // The shell writes its own process id and then replaces itself with the program by exec,
        // so the file names the program and signals reach it directly. An empty XDG_CONFIG_HOME
        // makes the home folder count, which is the test's folder.
        const std::string command =
            R"(cd "$FOLDER" && echo $$ >pid && HOME=$PWD XDG_CONFIG_HOME= exec "$HOST" )" +
            arguments + " 2>&1";
        return popen(command.c_str(), "r");
    }
    static CResult Finish(std::FILE* program) {
        CResult result{};
        // Reads up to the end of the output before closing the pipe. Otherwise the program could
        // be ended by SIGPIPE while it still prints.
        for (int c; (c = std::fgetc(program)) != EOF;) result.output += static_cast<char>(c);
        const int status = pclose(program);
        // An exit code of 2 stays 2, while an end by SIGTERM becomes -15, so the two cannot be
        // confused.
        result.code = WIFEXITED(status) ? WEXITSTATUS(status) : -WTERMSIG(status);
        return result;
    }
    /// Sends SIGTERM, since the other signals may be ignored, for example if `nohup` has started
    /// the tests.
    void SendSignal() const { kill(std::stoi(Read("pid")), SIGTERM); }

    CResult Run(const std::string& arguments) const { return Finish(Start(arguments)); }

    /// Copies the program into the test's folder, with a model file that has this content. From
    /// then on, the test runs the copy.
    void InstallModel(const std::string& content) {
        namespace fs = std::filesystem;
        // A second call keeps the copied program and replaces just the model file, so a test can
        // try several models.
        for (const char* const name : {"host", "spectrel.so"}) {
            fs::copy_file(fs::path(HOST_PATH).replace_filename(name), folder_.GetNative(name),
                          fs::copy_options::skip_existing);
        }
        // Relative to the test's folder, which the command enters before it starts the program.
        host_ = "./host";
        fs::create_directories(folder_.GetNative("spectrel data/Model"));
        folder_.Write("spectrel data/Model/model.model", content);
    }

    /// Runs the program with `--at`, and returns the levels by the names of the curves.
    std::map<std::string, double> GetLevels(const std::string& arguments) const {
        const CResult result = Run(arguments);
        EXPECT_EQ(result.code, 0) << result.output;
        std::map<std::string, double> levels;
        std::istringstream lines(result.output);
        for (std::string line; std::getline(lines, line);) {
            // The name ends at the first tab, and the level follows the last one. For example, a
            // line with a name, 1378.125 and -12.05 stores -12.05 under the name. Lines without a
            // tab are skipped, and stod ignores the tab in front of the number.
            const std::size_t tab = line.find('\t');
            if (tab != line.npos)
                levels[line.substr(0, tab)] = std::stod(line.substr(line.rfind('\t')));
        }
        return levels;
    }

    /// Writes a sound file with a tone on the first channel, at half of the full level. The tone
    /// ends after one second at the latest, and the other channels are silent.
    void WriteTone(const char* name, int channelsCount, double seconds = 1,
                   int container = SF_FORMAT_WAV) const {
        SF_INFO info{};
        info.samplerate = 44100;
        info.channels = channelsCount;
        info.format = container | SF_FORMAT_PCM_16;
        const int length = static_cast<int>(44100 * seconds);
        // The samples start at zero, so whatever the loop leaves out is silence: the other
        // channels and the time after the first second.
        std::vector<short> samples(length * channelsCount);
        for (int i = 0; i < std::min(length, 44100); ++i) {
            // The tone has a period of exactly 32 samples, as 44100 / 1378.125 = 32.
            const double phase = 2.0 * std::numbers::pi * 1378.125 * i / 44100.0;
            // Half of the largest 16-bit sample: 32767 / 2 = 16383.5.
            samples[i * channelsCount] = static_cast<short>(std::lrint(16383.5 * std::sin(phase)));
        }
        SNDFILE* const file = sf_open(folder_.GetNative(name).c_str(), SFM_WRITE, &info);
        sf_writef_short(file, samples.data(), length);
        sf_close(file);
    }
    /// Checks that a picture from the host shows the tones of its test sound.
    void ExpectPeaks(const char* name) const {
        png_image picture{};
        picture.version = PNG_IMAGE_VERSION;
        ASSERT_TRUE(png_image_begin_read_from_file(&picture, folder_.GetNative(name).c_str()));
        // Four bytes in the order red, green, blue and alpha fill one COLORREF. On a little-endian
        // machine, red is then the lowest byte, as in the values of RGB.
        picture.format = PNG_FORMAT_RGBA;
        std::vector<COLORREF> pixels(picture.width * picture.height);
        png_image_finish_read(&picture, nullptr, pixels.data(), 0, nullptr);
        ASSERT_EQ(picture.width, kSkinWidth);
        ASSERT_EQ(picture.height, kSkinHeight);
        ::ExpectPeaks([&pixels](int x, int y) { return pixels[y * kSkinWidth + x]; });
    }
    std::string Read(const char* name) const {
        std::ifstream file(folder_.GetNative(name), std::ios::binary);
        return {std::istreambuf_iterator<char>(file), {}};
    }
    /// Waits until the editor shows the peak of the left channel at this frequency.
    static bool ShowsPeak(const CXServer& server, double frequency) {
        return RunUntil([&] {
            XImage* const image = XGetImage(server.user, DefaultRootWindow(server.user), 0, 0,
                                            kSkinWidth, kSkinHeight, AllPlanes, ZPixmap);
            const int peak = FindPeak(kLeftColor, [image](int x, int y) {
                const unsigned long color = XGetPixel(image, x, y);
                // The pixel has red in its high byte, as 0xRRGGBB, and RGB puts the parts into the
                // order of the colours to find.
                return RGB(color >> 16 & 255, color >> 8 & 255, color & 255);
            });
            XDestroyImage(image);
            return std::abs(peak - GetColumn(frequency)) < 3;
        });
    }
    template <class TCondition>
    static void WaitUntil(TCondition holds) {
        while (!holds()) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    static ::Window WaitForEditor(const CXServer& server, const char* title = "Spectrel") {
        ::Window window = 0;
        WaitUntil([&] { return (window = server.FindWindow(title)) != 0; });
        return window;
    }

    const CTemporaryFolder folder_;

private:
    std::string host_ = HOST_PATH;
};

TEST_F(Host, MeasuresAFileAndPassesItOnUnchanged) {
    WriteTone("tone.wav", 2);
    auto levels = GetLevels("tone.wav --block 512 --at 1378.125 --output out.wav");
    // The right channel is silent and shows -200, the lowest level here. The average is taken over
    // the decibels of both channels: (-12.05 - 200) / 2 = -106.02.
    EXPECT_NEAR(levels["Instant Spectrum (L)"], -12.05, 0.05);
    EXPECT_NEAR(levels["Max Instant Spectrum"], -12.05, 0.05);
    EXPECT_EQ(levels["Instant Spectrum (R)"], -200.0);
    EXPECT_NEAR(levels["Average Instant Spectrum"], -106.02, 0.05);
    // This is 21.533 Hz above the tone, which equals 44100 / 2048. The level there is 6 dB lower,
    // so a value of the curve next to its peak is read correctly too.
    EXPECT_NEAR(GetLevels("tone.wav --at 1399.658")["Instant Spectrum (L)"], -18.06, 0.05);
    // Compares the bytes of the whole files, so the header must match as well. EXPECT_TRUE keeps
    // the binary content out of the failure message.
    EXPECT_TRUE(Read("out.wav") == Read("tone.wav"));

    WriteTone("mono.wav", 1);
    for (const std::string format : {"u8", "s16", "f32"}) {
        levels = GetLevels("mono.wav --at 1378.125 --format " + format);
        EXPECT_NEAR(levels["Instant Spectrum (L)"], -12.05, 0.05) << format;
        // A mono sound has to reach both channels with exactly the same level, in each sample
        // format.
        EXPECT_EQ(levels["Instant Spectrum (L)"], levels["Instant Spectrum (R)"]) << format;
    }
}

TEST_F(Host, RepeatsSoundsThatAreShorterThanAnFftFrame) {
    // 0.02 seconds are 882 samples.
    WriteTone("hat.wav", 2, 0.02);
    const std::string sound = Read("hat.wav");
    mkfifo(folder_.GetNative("pipe").c_str(), 0600);
    for (const std::string file : {"hat.wav", "pipe"}) {
        std::FILE* const program = Start(file + " --set 1=1 --output out.wav");
        // The program has to run before this, because opening a named pipe for writing blocks
        // until someone opens it for reading.
        if (file == "pipe") folder_.Write(file, sound);
        const CResult result = Finish(program);
        EXPECT_EQ(result.code, 0) << result.output;
        const double peak = std::stod(result.output.substr(std::strlen("Instant Spectrum (L)")));
        EXPECT_NEAR(peak, 1378.0, 50.0) << result.output;
        // The repetition serves the measurement only, so the output holds the sound just once.
        EXPECT_TRUE(Read("out.wav") == sound) << file;
    }

    // Even with short FFT frames, the curves must show a tone of only 5 ms.
    WriteTone("tick.wav", 2, 0.005);
    for (int i = 0; i < 3; ++i) {
        auto levels = GetLevels("tick.wav --set 1=0.444444 --at 1378");
        EXPECT_GT(levels["Instant Spectrum (L)"], -40.0);
    }
}

TEST_F(Host, FindsThePeaksOfTheTestSound) {
    std::istringstream lines(Run("").output);
    int count = 0;
    for (std::string line; std::getline(lines, line); ++count) {
        // The peak follows the first two spaces, as the names themselves contain single spaces.
        const double peak = std::stod(line.substr(line.find("  ")));
        const bool isLeft = line.find("(L)") != line.npos;
        const bool isRight = line.find("(R)") != line.npos;
        if (isLeft || isRight) {
            // Curves of one channel must show the tone of that channel. The others may show
            // either, so they are just counted.
            EXPECT_NEAR(peak, isLeft ? 1000.0 : 3000.0, 22.0);
        }
    }
    EXPECT_EQ(count, 8);
}

TEST_F(Host, SavesAPictureOfTheEditor) {
    const CResult result = Run("--picture editor.png");
    EXPECT_EQ(result.code, 0) << result.output;
    ExpectPeaks("editor.png");

    // Builds a skin around the picture saved above and moves the image with a parameter that is
    // set to its maximum.
    const auto moveImage = [this](const std::string& attributes) {
        folder_.Write("skin.xml", R"(<SKIN width="500" height="60">
            <IMAGE id="image" image="editor.png"/>
            <PARAM_ANIMATED_LINK from="dsp.input2" to="image.h_offset" )" +
                                      attributes + "/></SKIN>");
        EXPECT_EQ(Run("--skin skin.xml --set 2=1 --picture skin.png").code, 0);
        return Read("skin.png");
    };
    // Leaving out the duration must mean the same as a duration of zero, so both pictures have to
    // be equal byte for byte.
    EXPECT_TRUE(moveImage("") == moveImage("duration_ms='0'"));
}

TEST_F(Host, ShowsAnySkin) {
    folder_.Write("flat.xml", "<SKIN width='70' height='5'/>");
    folder_.Write("R&D's.xml", "<SKIN width='5' height='70'/>");
    const auto getSize = [this](const std::string& arguments) {
        EXPECT_EQ(Run(arguments + " --picture skin.png").code, 0);
        const std::string picture = Read("skin.png");  // its header contains the size
        // A PNG file stores its width in bytes 16 to 19 and its height in bytes 20 to 23, with the
        // highest byte first. The last byte of each is enough for sizes below 256, such as 70,
        // which is 0x46.
        return std::pair(picture.at(19), picture.at(23));
    };
    EXPECT_EQ(getSize("--skin flat.xml --save-state state"), std::pair('\x46', '\5'));
    // The state names the flat skin, but the option has to win over it. The name of the other skin
    // contains characters that are special in XML and in the shell.
    EXPECT_EQ(getSize("--load-state state --skin \"R&D's.xml\""), std::pair('\5', '\x46'));

    // The state refers to the skin's file and does not contain the skin, so it cannot be shown
    // once the file is gone.
    folder_.Remove("flat.xml");
    const CResult result = Run("--load-state state --picture skin.png");
    EXPECT_EQ(result.code, 2);
    EXPECT_TRUE(result.output.starts_with("Cannot show the program's skin: ")) << result.output;
}

TEST_F(Host, ShowsTheEditorUntilTheUserClosesIt) {
    const CXServer server("1000x600x24");
    ASSERT_TRUE(server.user);
    EXPECT_EQ(Run("--picture editor.png").code, 0);
    ExpectPeaks("editor.png");

    WriteTone("beep.wav", 2, 3);
    std::FILE* const program = Start("beep.wav --at 1378.125");
    char line[100];
    std::fgets(line, sizeof line, program);
    // The level is -200 because the file has one second of tone and then two seconds of silence,
    // which is what the measurement sees at the end.
    EXPECT_STREQ(line, "Instant Spectrum (L)\t1378.125\t-200.000\n");
    // After the silence at its end, the sound starts again.
    EXPECT_TRUE(ShowsPeak(server, 1378));
    server.CloseWindow(server.FindWindow("beep.wav - Spectrel"));
    EXPECT_EQ(Finish(program).code, 0);
}

TEST_F(Host, ShowsASongThatIsExportedAgain) {
    const CXServer server("1000x600x24");
    ASSERT_TRUE(server.user);
    // The tone takes the first of three seconds, so the peak has to appear while the song is
    // repeated.
    WriteTone("song.wav", 2, 3);
    std::string song = Read("song.wav");
    std::FILE* const program = Start("song.wav");
    EXPECT_TRUE(ShowsPeak(server, 1378));
    // Exporting first empties the old file. The program prints its first line when it notices that.
    folder_.Write("song.wav", "");
    // Blocks until the program prints something, so the new song is not written before the empty
    // file has been noticed.
    std::fgetc(program);
    // A new sample rate, with the same samples, is another pitch.
    const std::int32_t rate = 88200;
    // A WAV file of this form keeps its sample rate in the four bytes from offset 24, lowest byte
    // first. Twice the rate doubles the tone: 2 * 1378.125 = 2756.25.
    song.replace(24, sizeof rate, reinterpret_cast<const char*>(&rate), sizeof rate);
    folder_.Write("song.wav", song);
    EXPECT_TRUE(ShowsPeak(server, 2756));
    server.CloseWindow(server.FindWindow("song.wav - Spectrel"));
    EXPECT_EQ(Finish(program).code, 0);
}

TEST_F(Host, EndsWhileALiveSoundPauses) {
    CXServer server;
    ASSERT_TRUE(server.user);
    WriteTone("tone.wav", 2);
    mkfifo(folder_.GetNative("pipe").c_str(), 0600);
    for (const bool hasWindow : {true, false}) {
        std::FILE* const program = Start("pipe --output heard.wav --save-state state");
        // Opening waits for the program to open the other end. The stream stays open until the end
        // of this pass, so the program sees a pause and not the end of the sound.
        std::ofstream source(folder_.GetNative("pipe"), std::ios::binary);
        source << Read("tone.wav").substr(0, 20'000) << std::flush;
        // More than 4096 bytes cannot be just a header, so some sound must have been passed on.
        WaitUntil([this] { return Read("heard.wav").size() > 4096; });
        if (hasWindow) {
            server.CloseWindow(WaitForEditor(server, "pipe - Spectrel"));
        } else {
            SendSignal();
        }
        EXPECT_EQ(Finish(program).code, hasWindow ? 0 : -SIGTERM);
        EXPECT_NE(Read("state"), "");
        // The next pass must not mistake these old files for its own. Without this, its wait would
        // end before the program has written anything.
        folder_.Remove("heard.wav");
        folder_.Remove("state");
        // The first pass needs the window, and the second has to run without a display.
        server.End();
    }
}

TEST_F(Host, EndsTheSoundWhenTheUserClosesTheEditor) {
    const CXServer server;
    ASSERT_TRUE(server.user);
    WriteTone("long.wav", 2, 60);
    std::FILE* const program = Start("long.wav --output heard.wav");
    server.CloseWindow(WaitForEditor(server, "long.wav - Spectrel"));
    EXPECT_EQ(Finish(program).code, 0);
    // With 60 seconds of sound, a shorter output shows that the program stopped playing and did
    // not go on to the end.
    EXPECT_LT(Read("heard.wav").size(), Read("long.wav").size());
}

TEST_F(Host, KeepsTheOldPictureWhenTheDisplayIsLost) {
    CXServer server;
    ASSERT_TRUE(server.user);
    WriteTone("long.wav", 2, 60);
    folder_.Write("editor.png", "old");
    std::FILE* const program = Start("long.wav --picture editor.png --save-state state");
    WaitForEditor(server, "long.wav - Spectrel");
    server.End();
    const CResult result = Finish(program);
    EXPECT_EQ(result.code, 2);
    EXPECT_TRUE(
        result.output.ends_with("\nCannot save the picture 'editor.png': the display is gone\n"))
        << result.output;
    // A picture that cannot be made must not damage the old file, and the state is saved despite
    // the failure.
    EXPECT_EQ(Read("editor.png"), "old");
    EXPECT_NE(Read("state"), "");
}

TEST_F(Host, SavesStateAndSoundWhenASignalEndsIt) {
    CXServer server;
    ASSERT_TRUE(server.user);
    WriteTone("long.wav", 2, 60);
    folder_.Write("editor.png", "old");
    // Without a desktop, the sound plays as fast as possible. `--block 1` slows it down, so that
    // the signal arrives before the end.
    for (const std::string option : {"--picture editor.png", "--block 1"}) {
        std::FILE* const program =
            Start("long.wav --output heard.wav --save-state state " + option);
        WaitUntil([this] { return Read("heard.wav").size() > 4096; });
        SendSignal();
        // The program ends by the signal itself and not with an exit code, but first it has to
        // finish its files.
        EXPECT_EQ(Finish(program).code, -SIGTERM) << option;
        SF_INFO info{};
        // Opening the file fills in the length from its header. A number between the limits shows
        // that the header was completed for the part that had been played.
        sf_close(sf_open(folder_.GetNative("heard.wav").c_str(), SFM_READ, &info));
        EXPECT_GT(info.frames, 1000) << option;
        EXPECT_LT(info.frames, 44100 * 60) << option;
        EXPECT_NE(Read("state"), "") << option;
        folder_.Remove("heard.wav");
        folder_.Remove("state");
        server.End();
    }
    EXPECT_EQ(Read("editor.png"), "old");
}

TEST_F(Host, ASignalEndsItWhileAMessageBoxIsOpen) {
    const CXServer server;
    ASSERT_TRUE(server.user);
    folder_.Write("broken.xml", "<SKIN>");
    folder_.Write("heard.wav", "old");
    std::FILE* const program = Start("--skin broken.xml --save-state state --output heard.wav");
    // The unclosed skin element opens this box before any sound plays. The signal has to get
    // through while the program waits for an answer.
    WaitUntil([&server] { return server.FindWindow("Skin Parsing Error") != 0; });
    SendSignal();
    EXPECT_EQ(Finish(program).code, -SIGTERM);
    EXPECT_NE(Read("state"), "");
    // The old content shows that the output file was not touched yet.
    EXPECT_EQ(Read("heard.wav"), "old");
}

TEST_F(Host, SavesStateAndSoundWhenTheReaderOfItsOutputEnds) {
    WriteTone("tone.wav", 2);
    // `pclose` closes the pipe, then waits for the program.
    const int status = pclose(Start("tone.wav --output heard.wav --save-state state"));
    // The program ends by SIGPIPE when it prints its levels, but the whole sound and the state
    // must be on disk by then.
    EXPECT_EQ(WTERMSIG(status), SIGPIPE);
    EXPECT_TRUE(Read("heard.wav") == Read("tone.wav"));
    EXPECT_NE(Read("state"), "");
}

TEST_F(Host, SavesTheStateWhenTheDiskIsFull) {
    Run("--list");  // may fill the system's font cache, whose files can be larger than the limit
    // A limit for the size of files acts like a full disk, but only for large files.
    signal(SIGXFSZ, SIG_IGN);
    rlimit old{};
    getrlimit(RLIMIT_FSIZE, &old);
    // Lowers just the soft limit. The hard limit stays as it was, since an ordinary user could not
    // raise it again afterwards.
    const rlimit limit{100'000, old.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
    const CResult result = Run("--output heard.wav --save-state state");
    // Restored before any check, as the limit also applies to the test program itself.
    setrlimit(RLIMIT_FSIZE, &old);
    EXPECT_EQ(result.code, 2);
    EXPECT_EQ(result.output, "The disk is full\n");
    EXPECT_NE(Read("state"), "");
    // The sound file must leave some room, since the state may be saved on the same disk.
    EXPECT_LT(Read("heard.wav").size(), limit.rlim_cur);
}

TEST_F(Host, EndsAtOnceOnTheSecondSignal) {
    const CXServer server;
    ASSERT_TRUE(server.user);
    // Saving blocks, since nothing reads this pipe.
    mkfifo(folder_.GetNative("state").c_str(), 0600);
    std::FILE* const program = Start("--save-state state");
    WaitForEditor(server);
    siginfo_t end{};
    WaitUntil([&] {
        // The first signal starts the saving, which blocks, and a later one has to end the
        // program. WNOWAIT leaves the ended process for pclose, which still needs its status, and
        // so its id cannot be reused while signals are sent.
        SendSignal();
        return waitid(P_PID, std::stoi(Read("pid")), &end, WEXITED | WNOHANG | WNOWAIT) != 0 ||
               end.si_pid != 0;
    });
    EXPECT_EQ(Finish(program).code, -SIGTERM);
}

TEST_F(Host, MeasuresTheReadablePartOfADamagedSound) {
    WriteTone("tone.flac", 2, 2, SF_FORMAT_FLAC);
    const std::string sound = Read("tone.flac");
    // Half of the file still has an intact start, so it can be decoded up to the cut.
    folder_.Write("half.flac", sound.substr(0, sound.size() / 2));
    const CResult result = Run("half.flac --output half.wav --save-state state");
    EXPECT_EQ(result.code, 2);
    EXPECT_TRUE(result.output.starts_with("Instant Spectrum (L)")) << result.output;
    EXPECT_TRUE(result.output.ends_with("\nThe sound 'half.flac' is damaged\n")) << result.output;
    // With 4 bytes for each pair of samples, this is more than a quarter of a second of sound.
    EXPECT_GT(Read("half.wav").size(), 44100);
    EXPECT_NE(Read("state"), "");

    // A tag at the end causes an error in the decoder, but no sound is lost.
    folder_.Write("tagged.flac", sound + "TAG" + std::string(125, '\0'));
    EXPECT_EQ(Run("tagged.flac").code, 0);
}

TEST_F(Host, SavesAndLoadsTheState) {
    EXPECT_EQ(Run("--set 2=0.75 --set 0=1 --list --save-state state").code, 0);
    // Both parameters are in the state, but the option for parameter 0 has to win over it. The
    // last two columns are the default and the current value, here 0.5 and 0.75 for the speed.
    const std::string listed = Run("--load-state state --set 0=0 --list").output;
    EXPECT_NE(listed.find("\n2\tSpeed\t\t0..1\t0.5\t0.75\n"), listed.npos) << listed;
    EXPECT_TRUE(listed.starts_with("0\tBypass\t\t0..1\t0\t0\n")) << listed;
}

TEST_F(Host, AcceptsEachStateThatThePluginCanParse) {
    const std::string text = "<Other\nversion='3'/>";
    // Builds a state by hand: 24 bytes, then the length of the text in 4 bytes with the lowest
    // first, here 20, and then the text. One character holds the length, so the text must stay
    // short.
    folder_.Write("state", std::string(24, '\0') + static_cast<char>(text.size()) +
                               std::string(3, '\0') + text);
    EXPECT_EQ(Run("--list --load-state state").code, 0);
}

TEST_F(Host, RejectsFilesThatAreNotAState) {
    EXPECT_EQ(Run("--list --save-state state").code, 0);
    const std::string state = Read("state");
    // The three files fail in different ways: a state cut in the middle, a header of zeros before
    // text that is no XML, and the XML of a state without its 28 bytes of header.
    folder_.Write("half", state.substr(0, state.size() / 2));
    folder_.Write("text", std::string(28, '\0') + "text");
    folder_.Write("preset", state.substr(28));
    for (const std::string file : {"half", "text", "preset"}) {
        const CResult result = Run("--list --load-state " + file);
        EXPECT_EQ(result.code, 2) << file;
        EXPECT_EQ(result.output, "Cannot load the state '" + file + "'\n");
    }
}

TEST_F(Host, FailsWhenItsOutputCannotBeWritten) {
    // The error output follows the standard output in the command and fails with it, so only the
    // exit code can be checked.
    for (const char* const arguments : {"--list >&-", "--list >/dev/full"}) {
        EXPECT_EQ(Run(arguments).code, 2) << arguments;
    }
    // A link to a device that cannot be written is not deleted.
    const auto link = folder_.GetNative("full.png");
    std::filesystem::create_symlink("/dev/full", link);
    const CResult result = Run("--picture full.png");
    EXPECT_EQ(result.code, 2);
    EXPECT_TRUE(result.output.ends_with("\nCannot save the picture 'full.png'\n")) << result.output;
    EXPECT_TRUE(std::filesystem::is_symlink(link));
}

TEST_F(Host, NamesTheRegistryThatItCannotWrite) {
    // An empty file takes the place of the configuration folder, so the registry cannot be created
    // inside it.
    folder_.Write(".config", "");
    const CResult result = Run("--list");
    EXPECT_EQ(result.code, 2);
    EXPECT_EQ(result.output, "Cannot register the plug-in in " +
                                 folder_.GetNative(".config/orvel.registry").string() +
                                 ": Not a directory\n");
}

TEST_F(Host, LetsAModelFileDriveThePlugin) {
    const auto getSpeed = [&](const std::string& options) {
        const std::string listed = Run(options + "--list").output;
        // The match starts at the line break before the entry. The search for its end therefore
        // begins one character later, and the number after the last tab of the line is the current
        // value.
        const std::size_t line = listed.find("\n2\tSpeed\t");
        EXPECT_NE(line, listed.npos) << listed;
        if (line == listed.npos) return 0.0;
        return std::stod(listed.substr(listed.rfind('\t', listed.find('\n', line + 1))));
    };
    const std::string param = "<MODEL><PARAM id='drive' max='200' default='50' persistent='true'/>";
    InstallModel(param + "<PARAM_LINK from='drive' to='dsp.input2'/></MODEL>");
    // The model's default of 50 out of 200 becomes 50 / 200 = 0.25 for the plug-in's parameter.
    EXPECT_EQ(getSpeed(""), 0.25);
    EXPECT_EQ(Run("--save-state state").code, 0);
    EXPECT_NE(Read("state").find("name=\"drive\" value=\"50\""), std::string::npos);
    EXPECT_EQ(getSpeed("--load-state state "), 0.25);
    EXPECT_EQ(Run("--set 2=0.75 --save-state state").code, 0);
    EXPECT_EQ(getSpeed("--load-state state "), 0.75) << "a project keeps what the user has set";
    InstallModel(param + "<PARAM_LINK from='drive' to='nope'/></MODEL>");
    // A link to an unknown target must not stop the plug-in, which then keeps its own default of
    // 0.5.
    EXPECT_EQ(getSpeed(""), 0.5);
}

TEST_F(Host, ReportsEachErrorInOneLine) {
    WriteTone("six.wav", 6);
    folder_.Write("broken.xml", "<SKIN>");
    // A link to itself, which cannot be resolved to a file.
    std::filesystem::create_symlink("endless.xml", folder_.GetNative("endless.xml"));
    // The name with a space is not quoted on purpose, so it arrives as two arguments. The six
    // channels, the unknown parameter, the number beyond 32 bits and the value above 1 are further
    // inputs to refuse.
    for (const char* arguments : {"nothere.wav",
                                  "--colour red",
                                  "My Song.wav",
                                  "six.wav",
                                  "--set 99=0.5",
                                  "--set 99999999999=1",
                                  "--set 2=1.5",
                                  "--set 2",
                                  "--block 0",
                                  "--at",
                                  "--at 22001",
                                  "--picture nothere/editor.png",
                                  "--save-state nothere/state",
                                  "--save-state .",
                                  "--load-state nothere",
                                  "--load-state .",
                                  "--load-state six.wav",
                                  "--skin nothere.xml",
                                  "--skin endless.xml",
                                  "--skin broken.xml --picture skin.png",
                                  "--list --at 1000",
                                  "''",
                                  "--list --output ''"}) {
        const CResult result = Run(arguments);
        EXPECT_EQ(result.code, 2) << arguments;
        // The first line break has to be the last character, so the message is one complete line.
        EXPECT_EQ(result.output.find('\n'), result.output.size() - 1) << result.output;
    }
}

TEST_F(Host, RejectsAnOutputFileThatIsAlsoUsedOtherwise) {
    WriteTone("song.wav", 2);
    const std::string song = Read("song.wav");
    const auto link = [this](const char* target, const char* name) {
        std::filesystem::create_symlink(target, folder_.GetNative(name));
    };
    // These names reach the same files by other ways: through a folder link, a file link, a link
    // to a file that does not exist yet and a second hard link. Comparing the text of the paths
    // would miss them.
    link(".", "folder");
    link("song.wav", "link.wav");
    link("new.wav", "later.wav");
    std::filesystem::create_hard_link(folder_.GetNative("song.wav"), folder_.GetNative("same.wav"));
    for (const char* arguments :
         {"song.wav --output song.wav", "song.wav --output link.wav", "same.wav --output song.wav",
          "song.wav --picture folder/song.wav", "song.wav --save-state link.wav",
          "--skin song.wav --output song.wav", "--load-state song.wav --picture song.wav",
          R"(--output new.wav --picture "$PWD/new.wav")",
          "--save-state new.wav --output later.wav"}) {
        const CResult result = Run(arguments);
        EXPECT_EQ(result.code, 2) << arguments;
        EXPECT_TRUE(result.output.starts_with("Cannot write '")) << result.output;
        EXPECT_TRUE(Read("song.wav") == song) << arguments;
        // The conflict must be found before any file is opened for writing, so the new file must
        // not even exist.
        EXPECT_FALSE(std::filesystem::exists(folder_.GetNative("new.wav"))) << arguments;
    }
    EXPECT_EQ(Run("--list --save-state state").code, 0);
    // Reading and writing the same state is allowed, since it is loaded completely before it is
    // saved.
    EXPECT_EQ(Run("--list --load-state state --save-state state").code, 0);

    // Names are used letter for letter, although the plug-in's own paths ignore case and use "\\".
    for (const std::string name : {"SONG.wav", "folder\\song.wav"}) {
        EXPECT_EQ(Run("song.wav --save-state '" + name + "'").code, 0) << name;
        EXPECT_TRUE(std::filesystem::exists(folder_.GetNative(name))) << name;
        EXPECT_TRUE(Read("song.wav") == song) << name;
    }
}
