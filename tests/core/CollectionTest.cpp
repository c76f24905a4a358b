/*
 * Checks that collections and folders own deep copies of their contents. Settings are read back
 * through their constant interface, so one helper serves both the resizable and the fixed
 * collection. A log that the settings' destructor writes to, when one is set, shows the order of
 * destruction.
 */
#include "core/Collection.h"
#include "core/Folder.h"

#include <gmock/gmock.h>

#include <vector>

using namespace Orvel;
using testing::ElementsAre;

namespace {

class IConstSetting {
public:
    virtual ~IConstSetting() = default;
    virtual int GetLevel() const = 0;
};

class CSetting : public virtual IConstSetting {
public:
    explicit CSetting(int level = 0) : level_(level) {}
    ~CSetting() override {
        if (log) log->push_back(level_);
    }

    int GetLevel() const override { return level_; }
    // Copies from anything that has the constant interface, so the source need not be a CSetting.
    void Assign(const IConstSetting& other) { level_ = other.GetLevel(); }

    // Null means that destructors record nothing. The vector must outlive the time it is set here.
    static inline std::vector<int>* log = nullptr;

private:
    int level_;
};

using CSettings = CoreUtilities::TDynamicCollection<
    CSetting, IConstSetting, Containers::IConstVector<IConstSetting>,
    Core::TDynamicVector<CSetting, Core::CStepGrowthStrategy, Core::TEqualOperatorCopier>>;
using CFixedSettings =
    CoreUtilities::TCollection<CSetting, IConstSetting, Containers::IConstVector<IConstSetting>>;

std::vector<int> Read(const Containers::IConstVector<IConstSetting>& settings) {
    std::vector<int> levels;
    for (int i = 0; i < settings.GetCount(); ++i) levels.push_back(settings.GetAt(i).GetLevel());
    return levels;
}

constexpr int kThree = 3;
const CSetting kTable[kThree] = {CSetting(1), CSetting(2), CSetting(3)};

}  // namespace

TEST(Collection, CopiesTheItemsOfAnyVector) {
    CSettings settings(5);
    EXPECT_THAT(Read(settings), ElementsAre(0, 0, 0, 0, 0));
    settings.Assign(CFixedSettings(kThree, kTable));
    EXPECT_THAT(Read(settings), ElementsAre(1, 2, 3));

    CSettings copy(settings);
    // Emptying the source must not touch the copy, which still has its three items below and gets
    // a default one as the fourth.
    settings.Assign(CFixedSettings(0));
    EXPECT_EQ(settings.GetCount(), 0);
    copy.SetSize(4, false);
    EXPECT_THAT(Read(copy), ElementsAre(1, 2, 3, 0));
}

TEST(Collection, DestroysFixedItemsInOrder) {
    std::vector<int> deleted;
    {
        const CFixedSettings settings(kThree, kTable);
        EXPECT_NE(&settings.GetAt(0), kTable);
        EXPECT_THAT(Read(CFixedSettings(2)), ElementsAre(0, 0));
        // Set this late, the log misses the temporary collection above and records just the items
        // that die at the end of this block.
        CSetting::log = &deleted;
    }
    // The items of kTable are destroyed when the program ends, and would otherwise write to a
    // vector that is gone.
    CSetting::log = nullptr;
    // First to last, while a built-in array destroys its elements in reverse.
    EXPECT_THAT(deleted, ElementsAre(1, 2, 3));
}

TEST(Folder, CopiesItsWholeTree) {
    using CFolder = Containers::Folder<int, int>;
    CFolder presets("Presets");
    presets.GetSubFolders().SetSize(1, false);
    // This reference is valid until the subfolders are resized below, which moves them.
    CFolder& user = presets.GetSubFolders().GetStorage()[0];
    user = CFolder("User");
    user.GetItems().SetSize(2, false);
    user.GetItems().GetAt(1) = 7;

    CFolder copy(presets);
    presets.GetSubFolders().SetSize(2, false);  // moves "User" by copying it
    EXPECT_STREQ(CFolder().GetName(), "");
    // The copy was made before the move and the original has been through it; both must still have
    // the whole tree.
    for (Containers::IFolder<int>* folder : {&copy, &presets}) {
        auto& subFolder = folder->GetSubFolders().GetAt(0);
        EXPECT_STREQ(folder->GetName(), "Presets");
        EXPECT_STREQ(subFolder.GetName(), "User");
        EXPECT_EQ(subFolder.GetItems().GetCount(), 2);
        EXPECT_EQ(subFolder.GetItems().GetAt(1), 7);
    }
}
