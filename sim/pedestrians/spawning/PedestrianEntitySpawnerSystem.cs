using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Fills the city with pedestrians at the start. Later it replaces those who left, usually out of the player's view.</summary>
[RunsIn<SpawnerGroup>]
public sealed class PedestrianEntitySpawnerSystem : EndInitSystemBase
{
    /// <summary>Half the size of a pedestrian, in metres.</summary>
    static readonly Vector3 extents = new(0.25f, 0.9f, 0.25f);

    readonly AvailableNodes available = new();
    readonly LooksNearby looks = new();
    Query pedestrianGroup = null!, everybody = null!;
    SpawnNodeQueries? nodes;
    PedestrianSpawnSettings spawnSettings = null!;
    TalkSpawnSettings talkSettings = null!;
    PedestrianSettings settings = null!;
    double nextSpawnTime;
    event Action Launched = static () => { };

    /// <summary>If above 0, this many pedestrians spawn in the next frame, even if the city is full.</summary>
    public int ForceSpawnCount { get; set; }

    /// <summary>If true, the spawner adds no pedestrians.</summary>
    public bool ForceDisable { get; set; }

    public bool IsInitialized { get; private set; }

    public bool InitialSpawned { get; private set; }

    /// <summary>Number of pedestrians, without those of talk areas.</summary>
    public int PedestrianCount => pedestrianGroup.Count;

    /// <summary>Number of spawn nodes around the player.</summary>
    public int NodeCount => nodes?.InRange.Count ?? 0;

    public event Action OnInitialized { add => Launched += value; remove => Launched -= value; }

    protected override void OnCreate()
    {
        base.OnCreate();
        pedestrianGroup = Entities.Query().All<DestinationComponent>().Absent<TalkAreaComponent>();
        everybody = Entities.Query().All<PedestrianCommonSettings, LocalTransform>();
        Enabled = false;
    }

    /// <summary>Fills the city, and keeps it filled from then on.</summary>
    public void Launch()
    {
        if (!ForceDisable)
        {
            InitializeInternal();
            InitialSpawn();
            Enabled = true;
        }
        IsInitialized = true;
        Launched();
    }

    public void InitialSpawn()
    {
        Spawn(isInitialSpawn: true, GetSpawnCount(isInitialSpawn: true));
        SetNextSpawnTime();
        InitialSpawned = true;
    }

    /// <summary>
    /// The first pedestrians spawn at once, all around the player. Later ones spawn when the recorded commands run, usually out of his
    /// view.
    /// </summary>
    public void Spawn(bool isInitialSpawn, int spawnCount)
    {
        if (spawnCount < 1 || ForceDisable || nodes is null)
            return;
        var commands = isInitialSpawn ? new EntityCommandBuffer(Entities) : GetCommandBuffer();
        available.Fill(isInitialSpawn ? nodes.InRange : nodes.Permitted, nodes.Limited);
        if (isInitialSpawn)
            World.Find<NpcHashMapSystem>()?.Update(); // else people would appear in those who have just come in the same frame
        else if (GetMissingCount(isInitialSpawn) > available.All.Count)
            AddUnnoticedNodes(nodes.InRange);
        var features = Entities.Singleton<PedestrianGeneralSettingsReference>().Config;
        var pass = new SpawnPass(Entities, available)
        {
            Commands = commands,
            Templates = Entities.Singleton<DynamicBuffer<PedestrianEntityTemplateContainer>>(),
            Settings = settings,
            // Without the systems for talks, a group would stand there for good.
            Talk = features.TalkingSupport ? talkSettings : talkSettings with { TalkingPedestrianSpawnChance = 0 },
            IsUnseen = isInitialSpawn,
            InvokeSpawnEvent = features.InvokeSpawnEvent,
            Now = World.Time.ElapsedTime,
            Looks = looks.Note(everybody, settings),
            Cars = Entities.TryGetSingleton(out CarHashMapSystem.Singleton cars) ? cars : default,
            People = Entities.TryGetSingleton(out NpcHashMapSystem.Singleton people) ? people.NpcMultiHashMap : null,
        };
        pass.Run(GetRandomSeeds(spawnCount));
        if (isInitialSpawn)
            commands.Playback();
    }

    /// <summary>
    /// Adds the nodes in view where the player doesn't notice anybody, because they are far away or behind a house. If almost everybody was
    /// removed, all would otherwise return to the few nodes out of view, and crowd there.
    /// </summary>
    void AddUnnoticedNodes(Query inRange)
    {
        var sight = new PlayersSight(World.Host);
        foreach (var chunk in inRange)
        {
            var transforms = chunk.Read<LocalToWorld>();
            foreach (var i in chunk)
                if (!sight.Notices(transforms[i].Position, Vector3.UnitZ, extents))
                    available.Add(chunk.Entities[i]);
        }
    }

    // Reads the settings again after they were replaced.
    public void UpdateSpawnConfig() => spawnSettings = Entities.Singleton<PedestrianSpawnSettingsReference>().Config;
    public void UpdateTalkSpawnConfig() => talkSettings = Entities.Singleton<TalkSpawnSettingsReference>().Config;

    /// <param name="includeWorld">Whether to change the pedestrians who exist already, too.</param>
    public void UpdateSettingsConfig(bool includeWorld)
    {
        settings = Entities.Singleton<PedestrianSettingsReference>().Config;
        if (includeWorld)
            UpdateCreatedPedestrianSettings();
    }

    protected override void OnUpdate()
    {
        if (!IsInitialized)
            return;
        var isDue = World.Time.ElapsedTime > nextSpawnTime && PedestrianCount < spawnSettings.MinPedestrianCount;
        if (!isDue && ForceSpawnCount <= 0)
            return;
        SetNextSpawnTime();
        var count = ForceSpawnCount != 0 ? ForceSpawnCount : GetSpawnCount(isInitialSpawn: false);
        ForceSpawnCount = 0;
        Spawn(isInitialSpawn: false, count);
    }

    Random Random => Host.CurrentRandom;

    void InitializeInternal()
    {
        nodes ??= new SpawnNodeQueries(Entities, Entities.Singleton<CitySpawnConfigReference>().Config.PedestrianSpawnStateNode);
        UpdateSpawnConfig();
        UpdateTalkSpawnConfig();
        UpdateSettingsConfig(includeWorld: false);
    }

    int GetSpawnCount(bool isInitialSpawn)
    {
        var count = GetMissingCount(isInitialSpawn);
        return spawnSettings.MaxSpawnCountByIteration >= 1 ? Math.Min(count, spawnSettings.MaxSpawnCountByIteration) : count;
    }

    int GetMissingCount(bool isInitialSpawn)
    {
        var count = spawnSettings.MinPedestrianCount;
        if (spawnSettings.MaxPedestrianPerNode > 0)
            count = Math.Min(count, (int)(spawnSettings.MaxPedestrianPerNode * (isInitialSpawn ? nodes!.All : nodes!.Permitted).Count));
        return Math.Max(count - PedestrianCount, 0);
    }

    void SetNextSpawnTime() =>
        nextSpawnTime = World.Time.ElapsedTime + float.Lerp(spawnSettings.MinSpawnDelay, spawnSettings.MaxSpawnDelay, Random.NextSingle());

    uint[] GetRandomSeeds(int count)
    {
        var seeds = new uint[count];
        foreach (ref var seed in seeds.AsSpan())
            seed = MathUtilMethods.GetRandomSeed(Random);
        return seeds;
    }

    void UpdateCreatedPedestrianSettings()
    {
        var index = 0;
        foreach (var chunk in Entities.Query().Present<PedestrianMovementSettings, StateComponent>())
        {
            var movements = chunk.Write<PedestrianMovementSettings>();
            var states = chunk.Write<StateComponent>();
            var health = chunk.Write<HealthComponent>();
            var colliders = chunk.Write<CircleColliderComponent>();
            foreach (var i in chunk)
            {
                // The seed's first part is usually the time. Here it only has to differ for each pedestrian.
                movements[i] = PedestrianInitUtils.GetMovement(
                    settings,
                    VantrelMathematicsExtension.GetRandomGen(index * 16546f, index, index));
                // The speed is 0 now. The state system sets it only when the movement state changes.
                states[i].PreviousMovementState = MovementState.Default;
                if (!health.IsEmpty)
                    health[i] = new HealthComponent(settings.Health);
                if (!colliders.IsEmpty)
                    colliders[i].Radius = settings.ColliderRadius;
                index++;
            }
        }
    }
}
