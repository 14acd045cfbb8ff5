using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Sends those who follow a chosen way to its next node. At its end they walk on as everybody does.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsAfter<DefaultReachProccesingSystem>]
public sealed class SequenceNodeReachProccesingSystem : BeginSimulationSystemBase
{
    const PedestrianGroupType Everybody = (PedestrianGroupType)(-1);

    Query arrived = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        arrived = Entities.Query().All<CustomReachTargetTag, HasTargetTag, ReachTargetTag, DynamicBuffer<NodeSequenceElement>>()
            .Present<DestinationComponent, NextStateComponent>().Present<LocalToWorld>();
        RunsOnlyWith(arrived);
    }

    protected override void OnUpdate()
    {
        var nodes = new SelectAchievedTargetUtils(Entities, GetCommandBuffer(), (float)World.Time.ElapsedTime);
        foreach (var chunk in arrived)
        {
            var hasReached = chunk.Enabled<ReachTargetTag>();
            var followsWay = chunk.Enabled<CustomReachTargetTag>();
            var hasTarget = chunk.Enabled<HasTargetTag>();
            var hasArrived = chunk.Enabled<PostReachEventTag>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            bool tells = nodes.Config.InvokePostReachEvent && chunk.Has<PostReachEventTag>();
            foreach (int i in chunk)
            {
                hasReached[i] = false;
                if (tells) hasArrived[i] = true;
                if (isNavigating[i]) GetCommandBuffer().SetEnabled<EnabledNavigationTag>(chunk.Entities[i], false);
                var way = chunk.Read<DynamicBuffer<NodeSequenceElement>>()[i];
                if (way.Length == 0)
                    followsWay[i] = false;
                else
                    hasTarget[i] = GoOn(nodes, chunk, i, way);
            }
        }
    }

    /// <summary>False if the pedestrian has found something to do at the node that he has reached.</summary>
    bool GoOn(SelectAchievedTargetUtils nodes, Chunk chunk, int i, DynamicBuffer<NodeSequenceElement> way)
    {
        Entity pedestrian = chunk.Entities[i], next = way[0].Entity;
        ref var destination = ref chunk.Write<DestinationComponent>()[i];
        ref var request = ref chunk.Write<NextStateComponent>()[i];
        way.RemoveAt(0);
        if (Entities.TryRead(destination.DestinationNode, out NodeSettingsComponent reached) && reached.NodeType != PedestrianNodeType.Default)
            return nodes.ProcessAchievedTarget(pedestrian, ref destination, ref request, chunk.Read<LocalToWorld>()[i].Position, Everybody);
        // The node may have gone since the way was found.
        if (Entities.Has<NodeSettingsComponent>(next))
            ProcessDefaultNodeSystem.SetNewDestination(Entities, ref destination, ref request,
                VantrelMathematicsExtension.GetRandomGen((float)World.Time.ElapsedTime, pedestrian.Index), next);
        return true;
    }
}
