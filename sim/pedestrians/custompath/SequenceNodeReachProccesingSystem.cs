using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Sends those who follow a chosen way to its next node, unless there is something to do at
/// the one that they have reached. At the way's end they walk on as everybody does.
/// </summary>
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
            chunk.SetEnabled<CustomReachTargetTag>(i, false);
            return true;
        }
        ref var destination = ref chunk.Write<DestinationComponent>()[i];
        Entity reached = destination.DestinationNode;
        SequenceNextNodeSystem.PassBy(way, reached);
        // He arrives once more, and then his way has ended.
        if (way.Length == 0)
            return true;
        // A bus would take him elsewhere.
        if (Entities.TryRead(reached, out NodeSettingsComponent node) && node.NodeType != PedestrianNodeType.TrafficPublicStopStation
            && nodes.Stops(chunk.Entities[i], node.NodeType))
            return false;
        SequenceNextNodeSystem.GoOn(
            Entities,
            way,
            (float)World.Time.ElapsedTime,
            chunk.Entities[i],
            ref destination,
            ref chunk.Write<NextStateComponent>()[i]);
        return true;
    }
}
