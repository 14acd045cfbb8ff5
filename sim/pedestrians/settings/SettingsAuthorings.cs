/*
 * Converts the editable pedestrian settings into the records that the simulation reads, and passes
 * later changes on to the spawner. The conversion and general settings classes build a record in
 * CreateConfigBlob and wrap it in CreateConfig, while the spawn and talk classes add their
 * component directly in ConvertInternal. The records copy the values, so editing a config
 * afterwards has no effect on them until they are created again. The holder must be set before a
 * conversion runs.
 */
namespace Streethaul.Sim.Pedestrians;

// These components create settings from the records of PedestrianSpawnerConfigHolder.

/// <summary>
/// Replaces the settings that decide which components pedestrians get. <see cref="PedestrianSettingsBaker"/> creates the first ones.
/// </summary>
public sealed class PedestrianMiscConversionSettingsAuthoring
    : RuntimeConfigUpdater<MiscConversionSettingsReference, MiscConversionSettings>
{
    public PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;

    /// <summary>
    /// Static so that PedestrianSettingsBaker can share it; baked and replaced settings are then
    /// derived by the same rules.
    /// </summary>
    public static MiscConversionSettings CreateBlobStatic(PedestrianSpawnerConfigHolder holder)
    {
        var settings = holder.pedestrianSettingsConfig!;
        // Where the config has a property that applies rules, that is read instead of the raw
        // field. With HybridAndGPU, for example, a skin field of NoSkin still gives
        // RigShowOnlyInView and HasRig true, because that rig decides for itself when a skin is
        // shown.
        return new MiscConversionSettings
        {
            PedestrianSkinType = settings.PedestrianSkinType,
            PedestrianColliderRadius = settings.colliderRadius,
            HasRig = settings.HasRig,
            PedestrianRigType = settings.pedestrianRigType,
            EntityType = settings.pedestrianEntityType,
            PedestrianNavigationType = settings.pedestrianNavigationType,
            ObstacleAvoidanceType = settings.obstacleAvoidanceType,
            CollisionType = settings.pedestrianCollisionType,
            HasRagdoll = settings.hasRagdoll,
            AllowTemporalRagdoll = settings.AllowTemporalRagdoll,
            RagdollType = settings.RagdollType,
        };
    }

    public override MiscConversionSettingsReference CreateConfig(MiscConversionSettings blobRef) => new() { Config = blobRef };
    protected override MiscConversionSettings CreateConfigBlob() => CreateBlobStatic(pedestrianSpawnerConfigHolder);
    protected internal override void Bake(EntityManager entities) { }
}

sealed class PedestrianSettingsBaker : Baker<PedestrianSpawnerConfigHolder>
{
    protected override void Bake(PedestrianSpawnerConfigHolder authored) => AddComponent(CreateAdditionalEntity(),
        new MiscConversionSettingsReference { Config = PedestrianMiscConversionSettingsAuthoring.CreateBlobStatic(authored) });
}

/// <summary>Creates <see cref="PedestrianSettings"/>.</summary>
public sealed class PedestrianSettingsConfigAuthoring : RuntimeConfigUpdater<PedestrianSettingsReference, PedestrianSettings>
{
    public PedestrianSpawnerConfigHolder? pedestrianSpawnerConfigHolder;
    public CitySettingsInitializerBase? citySettingsInitializer;
    /// <summary>
    /// Null until Construct is called; settings created before then have a MaxSkinIndex of 0.
    /// </summary>
    IPedestrianSkinInfoProvider? pedestrianSkinInfoProvider;

    public void Construct(IPedestrianSkinInfoProvider pedestrianSkinInfoProvider) =>
        this.pedestrianSkinInfoProvider = pedestrianSkinInfoProvider;

    /// <summary>Always recreates the settings, because the number of skins may have been unknown when the scene was baked.</summary>
    public override void Initialize(bool recreateOnStart) => base.Initialize(recreateOnStart: true);

    /// <summary>
    /// Health becomes 0 if the health system is off, whatever the config says. AlignYAxis is the
    /// property, so it holds only for pedestrians without physics.
    /// </summary>
    public static PedestrianSettings CreateConfigBlob(PedestrianSettingsConfig config, GeneralSettingDataSimulation generalSettingData,
        IPedestrianSkinInfoProvider? pedestrianSkinInfoProvider) => new()
        {
            WalkingSpeed = config.walkingSpeed,
            RunningSpeed = config.runningSpeed,
            AnimationSpeed = config.animationSpeed,
            RotationSpeed = config.rotationSpeed,
            ColliderRadius = config.colliderRadius,
            Health = generalSettingData.HealthSystemSupport ? config.health : 0,
            NavigationType = config.pedestrianNavigationType,
            SkinType = config.PedestrianSkinType,
            EntityType = config.pedestrianEntityType,
            RigType = config.pedestrianRigType,
            HasRig = config.HasRig,
            LerpRotation = config.lerpRotation,
            LerpRotationInView = config.lerpRotationInView,
            MaxSkinIndex = pedestrianSkinInfoProvider?.SkinCount ?? 0,
            TwinDistance = config.twinDistance,
            AlignYAxis = config.AlignYAxis,
            YAxisLerpSpeed = config.yAxisLerpSpeed,
        };

    public override PedestrianSettingsReference CreateConfig(PedestrianSettings blobRef) => new() { Config = blobRef };

    protected override PedestrianSettings CreateConfigBlob() => CreateConfigBlob(
        pedestrianSpawnerConfigHolder!.pedestrianSettingsConfig!,
        citySettingsInitializer!.GetSettings<GeneralSettingDataSimulation>()!,
        pedestrianSkinInfoProvider);

    /// <summary>
    /// CreateConfigBlob dereferences both objects, so nothing is baked unless both are assigned.
    /// </summary>
    protected internal override void Bake(EntityManager entities)
    {
        if (pedestrianSpawnerConfigHolder is not null && citySettingsInitializer is not null)
            base.Bake(entities);
    }

    protected override void OnConfigUpdatedInternal() =>
        DefaultWorldHolder.Of(Host).GetOrCreate<PedestrianEntitySpawnerSystem>().UpdateSettingsConfig(includeWorld: true);
}

/// <summary>Creates <see cref="PedestrianSpawnSettings"/> when the scene starts.</summary>
public sealed class PedestrianSpawnerConfigAuthoring : RuntimeEntityConfig
{
    public PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;

    /// <summary>
    /// Null if the holder has no spawner config. ConvertInternal allows for that, but ChangeDensity
    /// needs one.
    /// </summary>
    public PedestrianSpawnerConfig? PedestrianSpawnerConfig => pedestrianSpawnerConfigHolder.pedestrianSpawnerConfig;

    public void Construct(PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder) =>
        this.pedestrianSpawnerConfigHolder = pedestrianSpawnerConfigHolder;

    /// <summary>
    /// Sets the number of pedestrians. Surplus ones are removed at once if wanted; otherwise they stay, and aren't replaced when they
    /// leave.
    /// </summary>
    public void ChangeDensity(int count, bool destroyOnReduce)
    {
        // Measured against the configured number, not against the pedestrians who exist: going
        // from 1000 to 600 gives 400. A raised count gives a negative number and removes nobody.
        var tooMany = PedestrianSpawnerConfig!.minPedestrianCount - count;
        if (tooMany > 0 && destroyOnReduce)
        {
            // The query asks nothing about view or distance, so pedestrians whom the player can
            // see may be removed too.
            var people = Entities.Query().Present<PedestrianMovementSettings, PooledEventTag>().ToArray();
            // Fewer pedestrians may exist than the surplus. With 250 of them and a surplus of 400,
            // the limit keeps the span within the array and all 250 go.
            PoolEntityUtils.DestroyEntity(Entities, people.AsSpan(0, Math.Min(tooMany, people.Length)));
        }
        // Must follow the subtraction above, which needs the old number, and precede UpdateConfig,
        // because ConvertInternal takes the number from this config.
        PedestrianSpawnerConfig.minPedestrianCount = count;
        UpdateConfig();
    }

    protected override void ConvertInternal(Entity entity, EntityManager dstManager)
    {
        // A missing config is logged, and the entity is left without the component.
        if (PedestrianSpawnerConfig is not { } config)
        {
            Log.Error("PedestrianSpawnerConfigAuthoring. PedestrianSpawnerConfigHolder is pedestrianSpawnerConfig is null");
            return;
        }
        dstManager.Add(entity, new PedestrianSpawnSettingsReference
        {
            Config = new PedestrianSpawnSettings
            {
                MinPedestrianCount = config.minPedestrianCount,
                MaxPedestrianPerNode = config.maxPedestrianPerNode,
                MaxSpawnCountByIteration = config.maxSpawnCountByIteration,
                MinSpawnDelay = config.minMaxSpawnDelay.X,
                MaxSpawnDelay = config.minMaxSpawnDelay.Y,
            },
        });
    }

    protected internal override void Bake(EntityManager entities) { }
    protected override void OnConfigUpdatedInternal() =>
        DefaultWorldHolder.Of(Host).GetOrCreate<PedestrianEntitySpawnerSystem>().UpdateSpawnConfig();
}

/// <summary>Creates <see cref="TalkSpawnSettings"/> when the scene starts.</summary>
public sealed class PedestrianTalkSpawnerConfigAuthoring : RuntimeEntityConfig
{
    public PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder = null!;

    /// <summary>
    /// Only the walkway rule, the switch duration and the talking states count here. The spawn
    /// chance and talk times are overwritten from the pedestrian settings in ConvertInternal.
    /// </summary>
    public TalkSpawnSettings Config { get; set; } = new();

    public void Construct(PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder) =>
        this.pedestrianSpawnerConfigHolder = pedestrianSpawnerConfigHolder;

    protected override void ConvertInternal(Entity entity, EntityManager dstManager)
    {
        var settings = pedestrianSpawnerConfigHolder.pedestrianSettingsConfig!;
        // X is the least talk time and Y the greatest, so the default (10, 50) means 10 to 50
        // seconds. The copy leaves Config as it was.
        dstManager.Add(entity, new TalkSpawnSettingsReference
        {
            Config = Config with
            {
                TalkingPedestrianSpawnChance = settings.talkingPedestrianSpawnChance,
                MinTalkTime = settings.minMaxTalkTime.X,
                MaxTalkTime = settings.minMaxTalkTime.Y,
            },
        });
    }

    protected internal override void Bake(EntityManager entities) { }
    protected override void OnConfigUpdatedInternal() =>
        DefaultWorldHolder.Of(Host).GetOrCreate<PedestrianEntitySpawnerSystem>().UpdateTalkSpawnConfig();
}
