namespace Streethaul.Sim.Sound;

/// <summary>How the volume of the crowd's murmur depends on the number of pedestrians near the player.</summary>
public struct CrowdSoundData
{
    // The numbers of pedestrians in the inner and in the outer cells that count as a full crowd.
    public int InnerCrowdSoundCount;
    public int OuterCrowdSoundCount;

    /// <summary>With this many pedestrians or more, the murmur has at least the volume <see cref="MinVolume"/>.</summary>
    public int MinCrowdSoundCount;

    /// <summary>
    /// How far the pedestrians in the outer cells can raise the volume towards <see cref="MaxVolume"/>: 0 is not at all, 1 is all the way.
    /// </summary>
    public float OuterMaxVolume;

    public float MaxVolume;
    public float MinVolume;

    // Distances in metres from the player to the cells in which pedestrians are counted.
    public float InnerCellOffset;
    public float OuterCellOffset;

    /// <summary>How fast the volume approaches its target. Its change per second is the difference, multiplied by this.</summary>
    public float LerpVolumeSpeed;

    // Heights in metres at which the murmur starts to fade, and at which it is silent.
    public float MinHeightMuting;
    public float MaxHeight;
}

/// <summary>The murmur's volume, written by <see cref="CrowdSoundSystem"/>.</summary>
public struct CrowdSoundVolume
{
    public float CurrentVolume;
    public float TargetVolume;
}

/// <summary>Settings for the murmur of the crowd. Its sound follows the player.</summary>
public sealed class CrowdSoundAuthoring : RuntimeConfigAwaiter<CrowdSoundData>
{
    public SoundLevelConfigHolder? soundLevelConfigHolder;
    public SoundData? crowdSoundData;
    public int innerCrowdSoundCount = 50;
    public int outerCrowdSoundCount = 150;
    public int minCrowdSoundCount = 5;
    public float maxVolume = 1;
    public float outerMaxVolume = 0.4f;
    public float minVolume = 0.05f;
    public float innerCellOfset = 1;
    public float outerCellOfset = 6;
    public float lerpVolumeSpeed = 2;
    public float minHeightMuting = 15;
    public float maxHeight = 40;

    protected override bool IgnoreExist => true;

    protected internal override void Bake(EntityManager entities)
    {
        if (crowdSoundData is not null && soundLevelConfigHolder?.SoundLevelConfig is { CrowdSound: true })
            base.Bake(entities);
    }

    protected override void ConvertInternal(Entity entity, EntityManager dstManager)
    {
        SoundExtension.AddBoundComponents(dstManager, entity, crowdSoundData!.Id, new SoundVolume { Pitch = 1 });
        dstManager.Add<Hybrid.CopyTransformToSceneObject>(entity);
        dstManager.Add<PlayerTrackerTag>(entity);
        dstManager.Add<CrowdSoundVolume>(entity);
        dstManager.Add(entity, new CrowdSoundData
        {
            InnerCrowdSoundCount = innerCrowdSoundCount,
            OuterCrowdSoundCount = outerCrowdSoundCount,
            MinCrowdSoundCount = minCrowdSoundCount,
            OuterMaxVolume = outerMaxVolume,
            MaxVolume = maxVolume,
            MinVolume = minVolume,
            InnerCellOffset = innerCellOfset,
            OuterCellOffset = outerCellOfset,
            LerpVolumeSpeed = lerpVolumeSpeed,
            MinHeightMuting = minHeightMuting,
            MaxHeight = maxHeight,
        });
    }
}
