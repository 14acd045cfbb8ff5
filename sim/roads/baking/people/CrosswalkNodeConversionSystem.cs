/*
 * Carries the authored paths over to the pedestrian node's entity in two steps. The baker stores
 * instance ids, because global indexes are known only once TrafficNodeConversionSystem has run.
 * The system then looks up each id in that system's map and writes the index to the node's buffer.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

sealed class PedestrianCrosswalkNodeBaker : Baker<PedestrianCrosswalkNodeAuthoring>
{
    /// <summary>
    /// Paths that fail Exists are dropped before their ids are read.
    /// </summary>
    protected override void Bake(PedestrianCrosswalkNodeAuthoring authored) => AddComponent(GetEntity(TransformUse.None),
        new PedestrianCrosswalkNodeBakingData { Paths = [.. authored.paths.Where(path => path.Exists()).Select(path => path.InstanceId)] });
}

/// <summary>Gives the nodes of a crosswalk without lights the list of paths that cross it.</summary>
[RunsAfter<TrafficNodeConversionSystem>]
public sealed class CrosswalkNodeConversionSystem : BakingSystem
{
    Query crosswalkNodes = null!;

    protected override void OnCreate()
    {
        crosswalkNodes = Entities.Query().All<PedestrianCrosswalkNodeBakingData>();
        RunsOnlyWith(crosswalkNodes);
    }

    protected override void OnUpdate()
    {
        var indexes = World.GetOrCreate<TrafficNodeConversionSystem>().InstanceIdToGlobalIndexPathMap;
        foreach (var authored in crosswalkNodes.ToArray())
        {
            var node = Entities.GetEntity(authored);
            // Added even if no path is found, so the node then has an empty buffer.
            Entities.Add<DynamicBuffer<NodeCrosswalkRelatedPathElement>>(node);
            // An unknown id only causes a warning; the remaining paths are still added.
            foreach (var path in Entities.Read<PedestrianCrosswalkNodeBakingData>(authored).Paths)
                if (indexes.TryGetValue(path, out var index))
                    Entities.Buffer<NodeCrosswalkRelatedPathElement>(node).Add(new NodeCrosswalkRelatedPathElement(index));
                else
                    BakingReport.Warn(
                        $"PedestrianCrosswalkNodeAuthoring. The road network doesn't have path {ObjectUtils.InstanceIdText} {path}");
        }
    }
}
