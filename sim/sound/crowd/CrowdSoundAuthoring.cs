namespace Streethaul.Sim.Sound;

/// <summary>How many people near the player make which murmur.</summary>
public struct CrowdSoundData
{
    // People within the near and the wide cells at whom the murmur is full.
    public int InnerCrowdSoundCount;
    public int OuterCrowdSoundCount;

    /// <summary>Fewer may fall silent.</summary>
    public int MinCrowdSoundCount;
    public float OuterMaxVolume;
    public float MaxVolume;
    public float MinVolume;

    // Metres from the player to the places round which people are counted.
    public float InnerCellOffset;
    public float OuterCellOffset;

    /// <summary>Share of the way to the wanted volume in a second.</summary>
    public float LerpVolumeSpeed;

    // Metres above the streets at which the murmur begins to fade, and is gone.
    public float MinHeightMuting;
    public float MaxHeight;
}

/// <summary>Written by <see cref="CrowdSoundSystem"/>.</summary>
public struct CrowdSoundVolume
{
    public float CurrentVolume;
    public float TargetVolume;
}

/// <summary>The murmur of the people round the player, which goes where he goes.</summary>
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
