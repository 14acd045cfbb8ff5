namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Starts what pedestrians do at the node they have reached. Nodes of the default type, where they do nothing, are handled by
/// <see cref="ProcessDefaultNodeSystem"/>, which is faster.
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
