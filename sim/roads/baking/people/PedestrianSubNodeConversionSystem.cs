using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Makes the links between pedestrian nodes refer to the entities to which pedestrians walk. A long link has further nodes along it, and
/// the link back leads over the same nodes.
/// </summary>
[RunsIn<BakingSystemGroup>(OrderFirst = true)]
[RunsBefore<TrafficSectionConversionSystem>]
public sealed class PedestrianSubNodeConversionSystem : BakingSystem
{
    Query nodes = null!, subNodes = null!;

    protected override void OnCreate()
    {
        nodes = Entities.Query().All<PedestrianNodeBakingData, DynamicBuffer<NodeConnectionDataElement>>();
        subNodes = Entities.Query().All<PedestrianSubNodeBakingData>();
        RunsOnlyWith(nodes);
    }

    protected override void OnUpdate()
    {
        foreach (var node in nodes.ToArray())
            foreach (ref var link in Entities.Buffer<NodeConnectionDataElement>(node))
                link.ConnectedEntity = Entities.GetEntity(link.ConnectedEntity);
        foreach (var subNode in subNodes.ToArray())
            if (Entities.Read<PedestrianSubNodeBakingData>(subNode) is { Last: true, Oneway: false } last)
                LinkBack(last, subNode);
    }

    void LinkBack(in PedestrianSubNodeBakingData last, Entity subNode)
    {
        foreach (ref var link in Entities.Buffer<NodeConnectionDataElement>(Entities.GetEntity(last.TargetEntity)))
            if (link.ConnectedEntity == last.SourceEntity)
            {
                link.ConnectedEntity = subNode;
                return;
            }
    }
}
