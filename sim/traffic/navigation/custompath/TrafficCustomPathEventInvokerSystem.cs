using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Traffic;

[CreatedOnRequest]
[RunsIn<BeforeDestroyGroup>]
public sealed class TrafficCustomPathEventInvokerSystem : PathStatusInvokerSystem<TrafficFixedRouteTag>;
