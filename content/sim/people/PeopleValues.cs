using Streethaul.Sim.Pedestrians;

namespace Streethaul.Content;

/// <summary>Settings for the number of pedestrians in a drive, and for how they behave.</summary>
static class PeopleValues
{
    /// <summary>
    /// Number of pedestrians at the start for each pedestrian node. The nodes are 10 metres apart on both sides of a street.
    /// </summary>
    public const float FirstForEachNode = 0.8f;

    /// <summary>
    /// Distance at which pedestrians are drawn, as a share of that for cars. Farther away, a person is only a few pixels high.
    /// </summary>
    public const float ShareOfSight = 0.8f;

    public static PedestrianSettingsConfig People => new()
    {
        pedestrianRigType = NpcRigType.PureGPU,

        // One random number chooses all three values, because the length of a step is fixed. With other speeds, the feet would slide.
        walkingSpeed = new(1.12f, 1.61f),
        runningSpeed = new(2.56f, 3.68f),
        animationSpeed = new(0.8f, 1.15f),

        // Two people with the same look start at least this far apart. They may still meet later, but with only some 40 looks, the distance
        // can't be larger.
        twinDistance = 80,

        // Seconds. Nobody begins to talk later, so with short talks there would be groups only where the player has just come.
        minMaxTalkTime = new(60, 300),

        // So much health that no one dies in a drive.
        health = 1000,
    };

    /// <summary>Number of pedestrians by level of quality. It grows with the distance in <see cref="CityReach"/>.</summary>
    static readonly int[] counts = [1100, 1300, 1600, 2000];

    public static PedestrianSpawnerConfig Spawner(int quality, CityReach reach) => new()
    {
        minPedestrianCount = reach.PeopleForEachNode > 0 ? counts[quality] : 0,
        maxPedestrianPerNode = reach.PeopleForEachNode,
        maxSpawnCountByIteration = 60,
        minMaxSpawnDelay = new(0.3f, 0.6f),
        poolSize = 8, // objects for each skin; more are created if that many people with the same look are near
        ragdollPoolSize = 1, // for each skin
    };

    public static readonly RagdollConfig Falls = new() { RecoveryDuration = 3 };

    /// <summary>
    /// Pedestrians let a car pass if it would reach the crosswalk before they are half-way over. The car's position is that of its middle,
    /// so a long bus arrives earlier than it seems. Pedestrians stop early enough to still be on the pavement when they have to wait.
    /// </summary>
    public static readonly CrosswalkConfig Crosswalks = new()
    {
        MinSpeed = 15 / 3.6f,
        BrakingRate = 3,
        DistanceFromCrosswalk = 1.2f,
        LetsCarsLeaveFirst = true,
        PatienceOfDrivers = 10,
    };

    /// <summary>On the map's streets, cars turn more slowly.</summary>
    public static readonly CrosswalkConfig CrosswalksOfDrive = Crosswalks with { MinSpeed = 2 };

    /// <summary>These speeds match those of the feet in the clips for sitting down and getting up.</summary>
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
