#include "core/EventProvider.h"

namespace Orvel::Core {

template class TBroadcaster<IEventProvider, INotify>;

}  // namespace Orvel::Core
