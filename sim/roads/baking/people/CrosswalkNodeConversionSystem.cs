using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

sealed class PedestrianCrosswalkNodeBaker : Baker<PedestrianCrosswalkNodeAuthoring>
{
    protected override void Bake(PedestrianCrosswalkNodeAuthoring authored) => AddComponent(GetEntity(TransformUse.None),
        new PedestrianCrosswalkNodeBakingData { Paths = [.. authored.paths.Where(path => path.Exists()).Select(path => path.InstanceId)] });
}

/// <summary>Gives the nodes of a crosswalk without lights the list of paths that cross it.</summary>
[RunsAfter<TrafficNodeConversionSystem>]
public sealed class CrosswalkNodeConversionSystem : BakingSystem
{
    Query crossings = null!;

    protected override void OnCreate()
    {
        crossings = Entities.Query().All<PedestrianCrosswalkNodeBakingData>();
        RunsOnlyWith(crossings);
    }

    protected override void OnUpdate()
    {
        var indexes = World.GetOrCreate<TrafficNodeConversionSystem>().InstanceIdToGlobalIndexPathMap;
        foreach (var crossing in crossings.ToArray())
        {
            var node = Entities.GetEntity(crossing);
            Entities.Add<DynamicBuffer<NodeCrosswalkRelatedPathElement>>(node);
            foreach (var path in Entities.Read<PedestrianCrosswalkNodeBakingData>(crossing).Paths)
                if (indexes.TryGetValue(path, out var index))
                    Entities.Buffer<NodeCrosswalkRelatedPathElement>(node).Add(new NodeCrosswalkRelatedPathElement(index));
                else
                    BakingReport.Warn(
                        $"PedestrianCrosswalkNodeAuthoring. The road network doesn't have path {ObjectUtils.InstanceIdText} {path}");
        }
    }
}
