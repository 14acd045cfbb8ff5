namespace Streethaul.Sim.Roads;

/// <summary>Relates the numbered paths to each other, and writes them down for the road graph.</summary>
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
        foreach (Entity crossroad in crossroads.ToArray())
        {
            relations.Find(Entities.Read<CrossroadBakingData>(crossroad).TrafficNodeScopes);
            // Its parts stand for it.
            if (!Entities.Has<SegmentComponent>(crossroad))
                Entities.Destroy(crossroad);
        }
        Entities.Singleton<PathGraphReference>().Graph = relations.CreateGraph();
    }
}
