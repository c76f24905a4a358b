#pragma once

#include "datamodel/controls/ParamViewer.h"
#include "datamodel/widgets/LinearTrackDrawer.h"
#include "datamodel/widgets/WidgetState.h"
#include "graphics/ImageDrawers.h"

#include <functional>

namespace Orvel::DataModel::GUIWidgets {

/// A track with a thumb at a parameter's position. Each of them has an anchor, a point in its
/// picture: the thumb's anchor moves along the horizontal or vertical line through the track's
/// anchor. A coordinate of -1 means the middle.
class CLinearGraphics : public Graphics::C2DGraphicsBase {
public:
    CMultiBitmapLinearDrawer& GetTrack() { return track_; }
    const CMultiBitmapLinearDrawer& GetTrack() const { return track_; }
    Graphics::CMultiImageDrawer& GetThumb() { return thumb_; }
    const Graphics::CMultiImageDrawer& GetThumb() const { return thumb_; }
    void SetTrackAnchor(const Core::C2DPoint& anchor) { trackAnchor_ = anchor; }
    void SetThumbAnchor(const Core::C2DPoint& anchor) { thumbAnchor_ = anchor; }

    // The positions of the track and of the thumb in this object.
    Core::C2DPoint GetTrackOrigin() const;
    Core::C2DPoint GetThumbPosition() const;
    /// The size that the track and the thumb need together, at any position of the thumb.
    Core::C2DSize GetContentSize() const;
    void FitSizeToImages();

    /// Also fits the length of the track, so that the thumb has room at both ends.
    void SetSize(const Core::C2DSize& size) override;
    void Draw(Graphics::IDrawSurface& surface, const Graphics::ISimple2DRegion* area) override;
    bool HitTest(const Core::C2DPoint& point) const override;
    bool IsTransparent() const override;

protected:
    CLinearGraphics(Controls::IParamViewer& viewer, int statesCount);

    void SetState(int state);

private:
    struct CAnchors {
        Core::C2DPoint track;
        Core::C2DPoint thumb;
    };

    CAnchors GetAnchors() const;
    int GetAxis() const { return track_.IsHorizontal() ? 0 : 1; }
    /// Returns how far the thumb extends beyond the track, at both ends together, as 0 or a
    /// negative number.
    int GetOverhang() const;
    void Update();

    Controls::IParamViewer& viewer_;
    Core::C2DPoint trackAnchor_{-1, -1};
    Core::C2DPoint thumbAnchor_{-1, -1};
    CMultiBitmapLinearDrawer track_;
    Graphics::CMultiImageDrawer thumb_;
    Core::TListener<CLinearGraphics> positionChanged_;
    Core::TListener<CLinearGraphics> reversedChanged_;
};

/// Shows the pictures for the state of the widget. TSelect returns their index for a state.
template <int statesCount, class TSelect>
class TGUISkinParamLinearMeterGraphics : public CLinearGraphics {
public:
    using TStateValue = Core::TIConstValue<GUI::IWidgetBase::EWidgetState>;

    TGUISkinParamLinearMeterGraphics(Controls::IParamViewer& viewer, TStateValue& state)
        : CLinearGraphics(viewer, statesCount),
          state_(state),
          stateChanged_(state.GetValueChangedEventProvider(), this,
                        &TGUISkinParamLinearMeterGraphics::OnStateChanged) {
        OnStateChanged();
    }

private:
    void OnStateChanged() { SetState(TSelect()(state_.GetValue())); }

    TStateValue& state_;
    Core::TListener<TGUISkinParamLinearMeterGraphics> stateChanged_;
};

/// Sliders have a picture for each state. Meters have one for the disabled state, and one for all
/// others.
using CSkinParamLinearSliderGraphics = TGUISkinParamLinearMeterGraphics<4, std::identity>;

struct CSelectMeterImage {
    int operator()(GUI::IWidgetBase::EWidgetState state) const {
        return state == GUI::IWidgetBase::kDisabled ? InactiveWidget::kInactive
                                                    : InactiveWidget::kActive;
    }
};
using CGUIImageParamLinearMeterGraphics =
    TGUISkinParamLinearMeterGraphics<InactiveWidget::kStatesCount, CSelectMeterImage>;

}  // namespace Orvel::DataModel::GUIWidgets
