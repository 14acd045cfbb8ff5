namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Lets everybody who has reached a node do what the node is for. Plain nodes have a faster way: <see cref="ProcessDefaultNodeSystem"/>.
/// </summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class DefaultReachProccesingSystem : ArrivalSystem
{
    protected override Query Choose(Query arrived) => arrived.Present<PedestrianGroupComponent>().None<CustomReachTargetTag>();

    protected override bool WalksOn(SelectAchievedTargetUtils nodes, Chunk chunk, int i) =>
        nodes.ProcessAchievedTarget(chunk.Entities[i], ref chunk.Write<DestinationComponent>()[i], ref chunk.Write<NextStateComponent>()[i],
            chunk.Read<LocalToWorld>()[i].Position, chunk.Read<PedestrianGroupComponent>()[i].Value);
}
