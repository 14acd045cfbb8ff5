using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Sends those who follow a chosen way to its next node. At its end they walk on as everybody does.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsAfter<DefaultReachProccesingSystem>]
public sealed class SequenceNodeReachProccesingSystem : ArrivalSystem
{
    protected override Query Choose(Query arrived) => arrived.All<CustomReachTargetTag, DynamicBuffer<NodeSequenceElement>>();

    protected override bool WalksOn(SelectAchievedTargetUtils nodes, Chunk chunk, int i)
    {
        var way = chunk.Read<DynamicBuffer<NodeSequenceElement>>()[i];
        if (way.Length == 0)
        {
            var followsWay = chunk.Enabled<CustomReachTargetTag>();
            followsWay[i] = false;
            return true;
        }
        Entity pedestrian = chunk.Entities[i], next = way[0].Entity;
        ref var destination = ref chunk.Write<DestinationComponent>()[i];
        ref var request = ref chunk.Write<NextStateComponent>()[i];
        way.RemoveAt(0);
        if (Entities.TryRead(destination.DestinationNode, out NodeSettingsComponent reached)
            && reached.NodeType != PedestrianNodeType.Default)
            return nodes.ProcessAchievedTarget(
                pedestrian,
                ref destination,
                ref request,
                chunk.Read<LocalToWorld>()[i].Position,
                PedestrianGroupComponent.All);
        // The node may have gone since the way was found.
        if (Entities.Has<NodeSettingsComponent>(next))
            ProcessDefaultNodeSystem.SetNewDestination(Entities, ref destination, ref request,
                VantrelMathematicsExtension.GetRandomGen((float)World.Time.ElapsedTime, pedestrian.Index), next);
        return true;
    }
}
