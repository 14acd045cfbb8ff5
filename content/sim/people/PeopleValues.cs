using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>How many people are about in a drive, and how they walk.</summary>
static class PeopleValues
{
    /// <summary>Nodes lie 10 metres apart on either side of a street.</summary>
    public const float FirstForEachNode = 0.8f;

    /// <summary>Of the distance at which cars are drawn. Somebody so far away is a few pixels high.</summary>
    public const float ShareOfSight = 0.8f;

    public static PedestrianSettingsConfig People => new()
    {
        pedestrianRigType = NpcRigType.PureGPU,

        // One draw chooses all three, and a step's length doesn't change: the feet would slide otherwise.
        walkingSpeed = new(1.12f, 1.61f),
        runningSpeed = new(2.56f, 3.68f),
        animationSpeed = new(0.8f, 1.15f),

        // Nobody dies in a drive.
        health = 1000,
    };

    /// <summary>By the level of quality, since people live as far away as <see cref="DriveReach"/> says.</summary>
    static readonly int[] counts = [1100, 1300, 1600, 2000];

    public static PedestrianSpawnerConfig Spawner(int quality) => new()
    {
        minPedestrianCount = counts[quality],
        maxPedestrianPerNode = 1.25f, // counts only the nodes out of sight: about as many people for all nodes as at first
        maxSpawnCountByIteration = 60,
        minMaxSpawnDelay = new(0.3f, 0.6f),
        ragdollPoolSize = 1, // for each look
    };

    public static readonly RagdollConfig Falls = new() { RecoveryDuration = 3 };

    /// <summary>
    /// People let a car pass that would be there before they are half-way over. Its place is that of its middle, and buses are long.
    /// </summary>
    public static readonly CrosswalkConfig Crossings = new() { MinSpeed = 15 / 3.6f, BrakingRate = 3 };

    /// <summary>On the map's streets cars turn more slowly. Who has to wait after all still stands on the pavement.</summary>
    public static readonly CrosswalkConfig CrossingsOfDrive =
        Crossings with { MinSpeed = 2, DistanceFromCrosswalk = 1.2f, LetsCarsLeaveFirst = true };

    /// <summary>As fast as the clips for sitting down and getting up move the feet.</summary>
    public static readonly BenchConfig Benches = new()
    {
        SittingMovementSpeed = 5,
        SittingRotationSpeed = 6,
        SitPointDistanceSQ = 0.05f * 0.05f
    };

    public static readonly TriggerConfig Triggers = new()
    {
        TriggerDataConfigs = [new TriggerDataConfig(), new TriggerDataConfig { ImpactTriggerDuration = 10 }],
    };

    public static readonly ScaryTriggerConfig Fear = new() { DeathTriggerSqDistance = 12 * 12, ScreamSoundId = CitySounds.CryId };
}
