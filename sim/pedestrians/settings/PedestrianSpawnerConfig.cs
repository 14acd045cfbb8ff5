using System.ComponentModel.DataAnnotations;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How many pedestrians a city has, and how fast new ones spawn.</summary>
public sealed class PedestrianSpawnerConfig : AssetRecord
{
    [Range(0, 1000)] public int minPedestrianCount = 1000;

    /// <summary>Limits the pedestrians per available spawn node, so that areas with few nodes don't get crowded; 0 for no limit.</summary>
    [Range(0f, 5f)] public float maxPedestrianPerNode;

    /// <summary>0 for no limit.</summary>
    [Range(0, 100)] public int maxSpawnCountByIteration;

    [HideInView] public int poolSize = 500;
    [Range(0, 25)] public int ragdollPoolSize = 25;

    /// <summary>Least and greatest number of seconds between two spawns.</summary>
    public Vector2 minMaxSpawnDelay = new(2, 6);
}
