namespace Streethaul.Sim.Sound;

/// <summary>How the volume of the crowd's murmur depends on the number of pedestrians near the player.</summary>
public struct CrowdSoundData
{
    /// <summary>The number of pedestrians in the inner cells that counts as a full crowd.</summary>
    public int InnerCrowdSoundCount;

    /// <summary>The number of pedestrians in the outer cells that counts as a full crowd.</summary>
    public int OuterCrowdSoundCount;

    /// <summary>With this many pedestrians or more, the murmur has at least the volume <see cref="MinVolume"/>.</summary>
    public int MinCrowdSoundCount;

    /// <summary>
    /// How far the pedestrians in the outer cells can raise the volume towards <see cref="MaxVolume"/>: 0 is not at all, 1 is all the way.
    /// </summary>
    public float OuterMaxVolume;

    public float MaxVolume;
    public float MinVolume;

    /// <summary>Metres from the player to the inner cells.</summary>
    public float InnerCellOffset;

    /// <summary>Metres from the player to the outer cells.</summary>
    public float OuterCellOffset;

    /// <summary>How fast the volume approaches its target. Its change per second is the difference, multiplied by this.</summary>
    public float LerpVolumeSpeed;

    /// <summary>The player's height in metres from which the murmur gets quieter.</summary>
    public float MinHeightMuting;

    /// <summary>The player's height in metres from which there is no murmur.</summary>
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
