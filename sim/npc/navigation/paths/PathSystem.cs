namespace Streethaul.Sim.Npc;

/// <summary>How ways are planned.</summary>
public struct PathSettings
{
    /// <summary>Least time between two destinations of one agent.</summary>
    public float DestinationRateLimitSeconds;

    /// <summary>How far a search gets in one go.</summary>
    public int IterationMax;

    /// <summary>The most polygons that a search looks at.</summary>
    public int PathMeshQueryNodeMax;
    public int PathSearchMax;

    /// <summary>Half the size of the box in which the mesh has to be, round start and end.</summary>
    public Vector3 MapLocationExtents;

    public static PathSettings Default => new()
    {
        DestinationRateLimitSeconds = 0.8f,
        IterationMax = 1000,
        PathMeshQueryNodeMax = 5000,
        PathSearchMax = 1000,
        MapLocationExtents = new Vector3(2, 5, 2),
    };
}

/// <summary>Gives the world its settings, unless somebody has done so.</summary>
[CreatedOnRequest]
[RunsIn<InitGroup>]
public sealed class PathSystem : EntitySystem
{
    protected override void OnCreate()
    {
        if (!Entities.HasSingleton<PathSettings>())
            Entities.Add(Entities.Create(), PathSettings.Default);
    }

    protected override void OnUpdate() { }
}
