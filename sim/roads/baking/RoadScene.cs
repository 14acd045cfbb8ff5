namespace Streethaul.Sim.Roads;

/// <summary>What the baking systems know of the scene that holds the roads. Roads are streamed only if the scene says how.</summary>
readonly struct RoadScene(EntityManager entities)
{
    public RoadStreamingConfig Streaming { get; } =
        entities.HasSingleton<RoadStreamingConfigReference>()
            ? entities.Singleton<RoadStreamingConfigReference>().Config
            : RoadStreamingConfig.Off;

    public Guid Id { get; } = entities.HasSingleton<RoadSceneData>() ? entities.Singleton<RoadSceneData>().Hash128 : default;

    public bool IsStreamed => Streaming.StreamingIsEnabled;

    /// <summary>The square of the ground in which a place lies.</summary>
    public int GetSectionHash(Vector3 position) => HashMapHelper.GetHashMapPosition(position with { Y = 0 }, Streaming.SectionCellSize);

    /// <summary>By this, nodes at the borders of sections find each other.</summary>
    public int GetNodeHash(Vector3 position) => HashMapHelper.GetHashMapPosition(position, Streaming.NodeCellSize);
}
