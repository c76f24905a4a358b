/*
 * Turns the zoom of two axes and the size of a graph into the overhang in pixels. Nothing is
 * stored: the getters compute it on each call, and a change of the size or of either zoom is
 * passed on as one event.
 */
#pragma once

#include "core/Graphics.h"
#include "core/Listener.h"
#include "datamodel/controls/ParamViewerConfig.h"

namespace Orvel::DataModel::GUIWidgets {

/// The number of pixels by which a zoomed graph is larger than its visible part. Scroll bars need
/// these numbers.
class CExtraPixels {
public:
    CExtraPixels(Graphics::IConst2DSize& size, Controls::IParamViewerConfig& x,
                 Controls::IParamViewerConfig& y)
        : size_(size),
          x_(x),
          y_(y),
          sizeChanged_(size.GetSizeChangedEventProvider(), this, &CExtraPixels::OnChanged),
          xZoomChanged_(x.GetZoomChangedEventProvider(), this, &CExtraPixels::OnChanged),
          yZoomChanged_(y.GetZoomChangedEventProvider(), this, &CExtraPixels::OnChanged) {}

    // At zoom 1 this is 0. At zoom 2.5 and a width of 200 it is 1.5 * 200 = 300.
    double GetX() const { return (x_.GetZoom() - 1.0) * size_.GetSize().GetWidth(); }
    double GetY() const { return (y_.GetZoom() - 1.0) * size_.GetSize().GetHeight(); }
    Core::IEventProvider& GetChangedEventProvider() { return changed_; }

private:
    void OnChanged() { changed_.Notify(); }

    Graphics::IConst2DSize& size_;
    Controls::IParamViewerConfig& x_;
    Controls::IParamViewerConfig& y_;
    // Declared before the listeners, so that it exists before they can call `OnChanged` and
    // outlives them.
    Core::CEventProvider changed_;
    Core::TListener<CExtraPixels> sizeChanged_;
    Core::TListener<CExtraPixels> xZoomChanged_;
    Core::TListener<CExtraPixels> yZoomChanged_;
};

}  // namespace Orvel::DataModel::GUIWidgets
