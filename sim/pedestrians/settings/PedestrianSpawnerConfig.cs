using System.ComponentModel.DataAnnotations;

namespace Streethaul.Sim.Pedestrians;

/// <summary>How many people a city holds, and how fast it gets new ones.</summary>
public sealed class PedestrianSpawnerConfig : AssetRecord
{
    [Range(0, 1000)] public int minPedestrianCount = 1000;

    /// <summary>Thins the outskirts: no more people than this for each node at which they may appear. 0 for no such limit.</summary>
    [Range(0f, 5f)] public float maxPedestrianPerNode;

    /// <summary>0 for no limit.</summary>
    [Range(0, 100)] public int maxSpawnCountByIteration;

    [HideInView] public int poolSize = 500;
    [Range(0, 25)] public int ragdollPoolSize = 25;

    /// <summary>Seconds between two times at which people may appear, least and most.</summary>
    public Vector2 minMaxSpawnDelay = new(2, 6);
}
