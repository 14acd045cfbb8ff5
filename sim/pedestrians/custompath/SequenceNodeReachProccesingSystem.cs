using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Sends pedestrians who follow a chosen route to its next node, unless they have something to do at
/// the node they have reached. At the end of the route they walk at random again.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsAfter<DefaultReachProccesingSystem>]
public sealed class SequenceNodeReachProccesingSystem : ArrivalSystem
{
    protected override Query Choose(Query arrived) => arrived.All<CustomReachTargetTag, DynamicBuffer<NodeSequenceElement>>();

    protected override bool WalksOn(SelectAchievedTargetUtils nodes, Chunk chunk, int i)
    {
        var route = chunk.Read<DynamicBuffer<NodeSequenceElement>>()[i];
        if (route.Length == 0)
        {
            chunk.SetEnabled<CustomReachTargetTag>(i, false);
            return true;
        }
        ref var destination = ref chunk.Write<DestinationComponent>()[i];
        var reached = destination.DestinationNode;
        SequenceNextNodeSystem.PassBy(Entities, route, reached);
        // The pedestrian arrives once more in the next frame, and then his route is over.
        if (route.Length == 0)
            return true;
        // Pedestrians on a route don't wait for a bus, which would take them elsewhere.
        if (Entities.TryRead(reached, out NodeSettingsComponent node) && node.NodeType != PedestrianNodeType.TrafficPublicStopStation
            && nodes.Stops(chunk.Entities[i], node.NodeType))
            return false;
        SequenceNextNodeSystem.GoOn(
            Entities,
            route,
            (float)World.Time.ElapsedTime,
            chunk.Entities[i],
            ref destination,
            ref chunk.Write<NextStateComponent>()[i]);
        return true;
    }
}
