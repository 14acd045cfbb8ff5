using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Sound;

/// <summary>Changes the volume of the crowd's murmur with the number of pedestrians round the player.</summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>(OrderLast = true)]
public sealed class CrowdSoundSystem : EntitySystem
{
    Query players = null!, crowds = null!;

    protected override void OnCreate()
    {
        players = Entities.Query().All<PlayerTag, LocalTransform>();
        crowds = Entities.Query().All<CrowdSoundData, CrowdSoundVolume, SoundVolume>();
        RunsOnlyWith(players);
        RunsOnlyWith<NpcHashMapSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        if (players.Count != 1)
            return;
        var player = Entities.Read<LocalTransform>(players.Single()).Position;
        var people = Entities.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap;
        foreach (var chunk in crowds)
        {
            var settings = chunk.Read<CrowdSoundData>();
            var volumes = chunk.Write<CrowdSoundVolume>();
            var sounds = chunk.Write<SoundVolume>();
            foreach (var i in chunk)
            {
                var near = CountAround(player, settings[i].InnerCellOffset, people);
                var wide = CountAround(player, settings[i].OuterCellOffset, people);
                var target = TargetVolume(settings[i], near, wide, MathF.Abs(player.Y));
                ref var volume = ref volumes[i];
                volume.TargetVolume = target;
                volume.CurrentVolume += (target - volume.CurrentVolume) * settings[i].LerpVolumeSpeed * World.Time.DeltaTime;
                sounds[i].Volume = volume.CurrentVolume;
            }
        }
    }

    static int CountAround(Vector3 player, float offset, MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent> people)
    {
        var count = 0;
        foreach (var key in HashMapHelper.GetHashMapPosition9Cells(player with { Y = 0 }, HashMapHelper.DEFAULT_CELL_RADIUS, offset))
            foreach (ref readonly var person in people[key])
                count++;
        return count;
    }

    /// <param name="near">The number of pedestrians in the inner cells.</param>
    /// <param name="wide">The number of pedestrians in the outer cells, which may overlap the inner ones.</param>
    /// <param name="height">The player's height, in metres.</param>
    public static float TargetVolume(in CrowdSoundData crowd, int near, int wide, float height)
    {
        var floor = near + wide < crowd.MinCrowdSoundCount ? 0 : crowd.MinVolume;
        var nearRatio = near / (float)crowd.InnerCrowdSoundCount;
        var wideRatio = wide / (float)crowd.OuterCrowdSoundCount;
        // If a full crowd is 0 people, the ratios may be no numbers, and the murmur has its highest volume.
        var share = MathF.Max(float.MinNumber(wideRatio, crowd.OuterMaxVolume), floor);
        var volume = MathF.Max(float.MinNumber(float.Lerp(nearRatio, crowd.MaxVolume, share), crowd.MaxVolume), floor);
        if (height < crowd.MinHeightMuting)
            return volume;
        if (height >= crowd.MaxHeight)
            return 0;
        return volume * (1 - (height - crowd.MinHeightMuting) / (crowd.MaxHeight - crowd.MinHeightMuting));
    }
}
