#pragma once

#include "datamodel/controls/ParamViewer.h"
#include "datamodel/widgets/WidgetState.h"
#include "graphics/ImageDrawers.h"

namespace Orvel::DataModel::GUIWidgets {

/// Shows a parameter's position as one frame of a picture. There is a picture for each state of the
/// widget. TState is `PushableWidget` or `InactiveWidget`.
template <class TState>
class TParamFramesGraphics : public Graphics::CMultiFilmStripDrawer {
public:
    using TStateValue = Core::TIConstValue<typename TState::EStateValue>;

    TParamFramesGraphics(Controls::IParamViewer& viewer, TStateValue& state)
        : viewer_(viewer),
          state_(state),
          positionChanged_(viewer.GetPositionChangedEventProvider(), this,
                           &TParamFramesGraphics::Update),
          stateChanged_(state.GetValueChangedEventProvider(), this, &TParamFramesGraphics::Update) {
        GetCatalog().SetImagesCount(TState::kStatesCount);
        SetFrames(2);
    }

    /// Sets the number of frames. The control gets as many positions, if its parameter allows that.
    void SetImagesCount(int count) {
        viewer_.SetPositionsCount(std::max(count, 1));
        SetFrames(std::max(count, 1));
    }
    void SetImage(int state, const Graphics::ISharedImage& image,
                  const Graphics::ISharedBitmap* mask) {
        GetCatalog().SetAlphaImage(state, image, mask);
        Invalidate();
    }
    /// Use this if the frames are side by side.
    void SetStripHorizontal() { SetVertical(false); }
    void FitSizeToImages() { SetSize(GetLargestFrameSize()); }

private:
    void SetFrames(int count) {
        framesCount_ = count;
        SetFramesCount(count);
        Update();
    }
    void Update() {
        SetFrame(static_cast<int>(viewer_.GetPosition() * (framesCount_ - 1) + 0.5));
        SetState(state_.GetValue());
    }

    Controls::IParamViewer& viewer_;
    TStateValue& state_;
    int framesCount_ = 1;
    Core::TListener<TParamFramesGraphics> positionChanged_;
    Core::TListener<TParamFramesGraphics> stateChanged_;
};

using CParamKnobGraphics = TParamFramesGraphics<PushableWidget>;

}  // namespace Orvel::DataModel::GUIWidgets
