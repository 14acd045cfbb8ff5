using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Decides for pedestrians who have reached a node whether they stay there or walk on.</summary>
public abstract class ArrivalSystem : BeginSimulationSystemBase
{
    Query arrived = null!;

    protected abstract Query Choose(Query arrived);

    /// <summary>Returns false if the pedestrian has something to do at the node.</summary>
    /// <param name="i">Index of the pedestrian in the chunk.</param>
    protected abstract bool WalksOn(SelectAchievedTargetUtils nodes, Chunk chunk, int i);

    protected override void OnCreate()
    {
        base.OnCreate();
        arrived = Choose(Entities.Query()
            .All<HasTargetTag, ReachTargetTag>()
            .Present<DestinationComponent, NextStateComponent>()
            .Present<LocalToWorld>()
            .None<CustomMovementTag>());
        RunsOnlyWith(arrived);
    }

    protected override void OnUpdate()
    {
        var nodes = new SelectAchievedTargetUtils(Entities, GetCommandBuffer(), (float)World.Time.ElapsedTime);
        foreach (var chunk in arrived)
        {
            var hasReached = chunk.Enabled<ReachTargetTag>();
            var hasTarget = chunk.Enabled<HasTargetTag>();
            var hasArrived = chunk.Enabled<PostReachEventTag>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var raisesEvent = nodes.Config.InvokePostReachEvent && chunk.Has<PostReachEventTag>();
            foreach (var i in chunk)
            {
                hasReached[i] = false;
                if (raisesEvent)
                    hasArrived[i] = true;
                if (isNavigating[i])
                    GetCommandBuffer().SetEnabled<EnabledNavigationTag>(chunk.Entities[i], false);
                hasTarget[i] = WalksOn(nodes, chunk, i);
            }
        }
    }
}
