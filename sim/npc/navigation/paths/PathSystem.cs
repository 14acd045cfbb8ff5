namespace Streethaul.Sim.Npc;

/// <summary>Settings for planning paths.</summary>
public struct PathSettings
{
    /// <summary>Least time between two destinations of one agent.</summary>
    public float DestinationRateLimitSeconds;

    /// <summary>Greatest number of steps in one call that continues a search. A longer search needs several calls.</summary>
    public int IterationMax;

    /// <summary>Greatest number of polygons that a search visits.</summary>
    public int PathMeshQueryNodeMax;

    /// <summary>Has no effect.</summary>
    public int PathSearchMax;

    /// <summary>Half the size of the box around start and end in which the mesh is searched.</summary>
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

/// <summary>Adds the default settings, unless the world has its own.</summary>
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
