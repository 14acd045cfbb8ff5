using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Sim.Pedestrians;

/// <summary>The values of <see cref="PedestrianSpawnerConfig"/> that the spawner needs.</summary>
public sealed record PedestrianSpawnSettings
{
    public required int MinPedestrianCount { get; init; }
    public required float MaxPedestrianPerNode { get; init; }
    public required int MaxSpawnCountByIteration { get; init; }

    /// <summary>Shortest time between two spawns, in seconds.</summary>
    public required float MinSpawnDelay { get; init; }

    /// <summary>Longest time between two spawns, in seconds.</summary>
    public required float MaxSpawnDelay { get; init; }
}

public struct PedestrianSpawnSettingsReference
{
    public PedestrianSpawnSettings Config;
}

/// <summary>Settings for pedestrians who stand and talk. Times are in seconds.</summary>
public sealed record TalkSpawnSettings
{
    public float TalkingPedestrianSpawnChance { get; init; } = 0.04f;
    public float MaxTalkTime { get; init; } = 50;
    public float MinTalkTime { get; init; } = 10;

    /// <summary>
    /// If true, groups don't spawn on the walkway to a door, a bench or a stop, where some of them would stand inside it, or at a
    /// crosswalk, where some would stand on the road.
    /// </summary>
    public bool OnlyOnWalkways { get; init; }

    /// <summary>Least and greatest time between two changes of the talking animation.</summary>
    public Vector2 MinMaxSwitchDuration { get; init; } = new(3, 5);

    public IReadOnlyList<AnimationState> TalkingStates { get; init; } =
    [
        AnimationState.Talking1,
        AnimationState.Talking2,
        AnimationState.Talking3
    ];
}

public struct TalkSpawnSettingsReference
{
    public TalkSpawnSettings Config;
}
