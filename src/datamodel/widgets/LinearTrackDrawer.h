#pragma once

#include "graphics/GraphicsBase.h"
#include "graphics/ImageCatalog.h"

#include <array>

namespace Orvel::DataModel::GUIWidgets {

/// A bar made of two pictures, each as large as the whole bar: one is visible where the bar is
/// filled, the other one in the rest. The bar fills to the right or upwards.
class CMultiBitmapLinearDrawer : public Graphics::C2DGraphicsBase {
public:
    explicit CMultiBitmapLinearDrawer(int statesCount) {
        track_.SetImagesCount(statesCount);
        selected_.SetImagesCount(statesCount);
    }

    /// Call `Invalidate` after changing the pictures.
    Graphics::CImageCatalog& GetTrackImages() { return track_; }
    Graphics::CImageCatalog& GetSelectedImages() { return selected_; }

    void SetRatio(float ratio) { Set(ratio_, ratio); }
    float GetRatio() const { return ratio_; }
    void SetState(int state) { Set(state_, state); }
    /// If true, the bar fills from its other end, by 1 minus the ratio.
    void SetReversed(bool reversed) { Set(reversed_, reversed); }
    void SetHorizontal(bool horizontal) { Set(horizontal_, horizontal); }
    bool IsHorizontal() const { return horizontal_; }
    // The number of pixels at the start and at the other end that are outside the range of the
    // ratio.
    void SetMarginBefore(int margin) { Set(marginBefore_, margin); }
    int GetMarginBefore() const { return marginBefore_; }
    void SetMarginAfter(int margin) { Set(marginAfter_, margin); }
    int GetMarginAfter() const { return marginAfter_; }

    Core::C2DSize GetNaturalSize() const;
    void UpdateSize() { SetSize(GetNaturalSize()); }

    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override;

private:
    struct CBand {
        long long begin;
        long long end;
        bool isFilled;
    };

    int GetAxis() const { return horizontal_ ? 0 : 1; }
    /// Returns the bands in order, from left to right or from top to bottom.
    std::array<CBand, 4> GetBands() const;
    const Graphics::CImageCatalog& GetImages(bool isFilled) const {
        return isFilled != reversed_ ? selected_ : track_;
    }

    Graphics::CDynamicImageCatalog track_;
    Graphics::CDynamicImageCatalog selected_;
    float ratio_ = 0.0f;
    int state_ = 0;
    bool reversed_ = false;
    bool horizontal_ = false;
    int marginBefore_ = 0;
    int marginAfter_ = 0;
};

}  // namespace Orvel::DataModel::GUIWidgets
