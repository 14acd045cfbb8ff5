using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets everybody who has reached a node do what the node is for. Plain nodes have a faster way: <see cref="ProcessDefaultNodeSystem"/>.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class DefaultReachProccesingSystem : BeginSimulationSystemBase
{
    Query arrived = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        arrived = Entities.Query().All<HasTargetTag, ReachTargetTag>().Present<DestinationComponent, NextStateComponent>()
            .Present<PedestrianGroupComponent, LocalToWorld>().None<CustomReachTargetTag>();
        RunsOnlyWith(arrived);
    }

    protected override void OnUpdate()
    {
        var nodes = new SelectAchievedTargetUtils(Entities, GetCommandBuffer(), (float)World.Time.ElapsedTime);
        foreach (var chunk in arrived)
        {
            var destinations = chunk.Write<DestinationComponent>();
            var requests = chunk.Write<NextStateComponent>();
            var groups = chunk.Read<PedestrianGroupComponent>();
            var places = chunk.Read<LocalToWorld>();
            var hasReached = chunk.Enabled<ReachTargetTag>();
            var hasTarget = chunk.Enabled<HasTargetTag>();
            var hasArrived = chunk.Enabled<PostReachEventTag>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            bool tells = nodes.Config.InvokePostReachEvent && chunk.Has<PostReachEventTag>();
            foreach (int i in chunk)
            {
                hasReached[i] = false;
                if (tells) hasArrived[i] = true;
                if (isNavigating[i]) GetCommandBuffer().SetEnabled<EnabledNavigationTag>(chunk.Entities[i], false);
                hasTarget[i] = nodes.ProcessAchievedTarget(chunk.Entities[i], ref destinations[i], ref requests[i], places[i].Position, groups[i].Value);
            }
        }
    }
}
