namespace Streethaul.Sim.Roads;

/// <summary>The scene with the roads, for the baking systems. Roads are streamed only if the scene has settings for it.</summary>
readonly struct RoadScene(EntityManager entities)
{
    public RoadStreamingConfig Streaming { get; } =
        entities.HasSingleton<RoadStreamingConfigReference>()
            ? entities.Singleton<RoadStreamingConfigReference>().Config
            : RoadStreamingConfig.Off;

    public Guid Id { get; } = entities.HasSingleton<RoadSceneData>() ? entities.Singleton<RoadSceneData>().Hash128 : default;

    public bool IsStreamed => Streaming.StreamingIsEnabled;

    /// <summary>Hash of the square of the ground at this position.</summary>
    public int GetSectionHash(Vector3 position) => HashMapHelper.GetHashMapPosition(position with { Y = 0 }, Streaming.SectionCellSize);

    /// <summary>Returns the hash by which nodes at the borders of sections find each other.</summary>
    public int GetNodeHash(Vector3 position) => HashMapHelper.GetHashMapPosition(position, Streaming.NodeCellSize);
}
