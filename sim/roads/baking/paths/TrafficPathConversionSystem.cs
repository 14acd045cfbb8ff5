namespace Streethaul.Sim.Roads;

/// <summary>Finds the relations between all paths, and stores them for the road graph.</summary>
[RunsAfter<TrafficNodeConversionSystem>]
public sealed class TrafficPathConversionSystem : BakingSystem
{
    Query crossroads = null!;

    protected override void OnCreate()
    {
        crossroads = Entities.Query().All<CrossroadBakingData>().None<CrossroadSubSegmentTag>();
        RunsOnlyWith<PathGraphReference>();
    }

    protected override void OnUpdate()
    {
        var relations = new PathRelations(Entities, World.GetOrCreate<TrafficNodeConversionSystem>());
        foreach (var crossroad in crossroads.ToArray())
        {
            relations.Find(Entities.Read<CrossroadBakingData>(crossroad).TrafficNodeScopes);
            // Removes junctions that were divided, because their parts replace them.
            if (!Entities.Has<SegmentComponent>(crossroad))
                Entities.Destroy(crossroad);
        }
        Entities.Singleton<PathGraphReference>().Graph = relations.CreateGraph();
    }
}
