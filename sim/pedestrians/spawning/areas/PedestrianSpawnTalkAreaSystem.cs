/*
 * Fills each requested talk area with groups standing in rings. The system stays off until the
 * spawner raises OnInitialized. Each update then draws one seed, passes it to Fill for the waiting
 * areas and flips their tags, so that EnableSpawnAreaSystem can't request them again until
 * DisableSpawnAreaSystem has reset them. Fill draws the angle, place, talk time and size of each
 * group, and AddGroup gives the whole group one template and one next node.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Fills talk areas with groups of two to four pedestrians.</summary>
[CreatedOnRequest]
[RunsIn<SpawnerGroup>]
[RunsAfter<PedestrianEntitySpawnerSystem>]
public sealed class PedestrianSpawnTalkAreaSystem : EndInitSystemBase
{
    const int LeastInGroup = 2, MostInGroup = 4;
    const int MostAttempts = 20;

    PedestrianEntitySpawnerSystem spawner = null!;
    Query areas = null!;

    /// <summary>If true, this system stays off when the spawner starts.</summary>
    public bool ForceDisable { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        areas = Entities.Query()
            .All<NodeAreaSpawnRequestedTag, NodeTalkAreaTag, SpawnAreaComponent, TalkAreaSettingsComponent>()
            .All<LocalTransform, DynamicBuffer<NodeConnectionDataElement>>()
            .None<NodeAreaSpawnedTag>();
        RunsOnlyWith(areas);
        RunsOnlyWith<PedestrianSettingsReference>();
        RunsOnlyWith<DynamicBuffer<PedestrianEntityTemplateContainer>>();
        // Stays off until SwitchOn runs, so that no area is filled before the spawner is
        // initialized.
        Enabled = false;
        spawner = World.GetOrCreate<PedestrianEntitySpawnerSystem>();
        spawner.OnInitialized += SwitchOn;
    }

    protected override void OnDestroy()
    {
        spawner.OnInitialized -= SwitchOn;
        base.OnDestroy();
    }

    void SwitchOn() => Enabled = !ForceDisable;

    protected override void OnUpdate()
    {
        // Areas filled in the same update share this seed, so two with equal settings get the same
        // layout, each around its own middle.
        var seed = DrawSeedFromOne();
        // The loop switches tags that the query tests, so it goes through an array taken
        // beforehand.
        foreach (var area in areas.ToArray())
        {
            Fill(area, seed);
            Entities.SetEnabled<NodeAreaSpawnRequestedTag>(area, false);
            Entities.SetEnabled<NodeAreaSpawnedTag>(area, true);
        }
    }

    /// <summary>
    /// Like <see cref="XorShift.DrawSeed"/>, but each seed is one higher, so that talk areas keep the groups that they have always had.
    /// </summary>
    static uint DrawSeedFromOne() => (uint)Host.CurrentRandom.NextInt64(1, 1L << 32);

    void Fill(Entity node, uint seed)
    {
        var area = Entities.Read<SpawnAreaComponent>(node);
        var talk = Entities.Read<TalkAreaSettingsComponent>(node);
        var middle = Entities.Read<LocalTransform>(node).Position;
        var random = new XorShift(seed);
        // The upper bound is excluded, so counts of 2 and 5 give 2 to 4 groups. For equal counts
        // the bound becomes 1, which adds 0: 3 and 3 give 3.
        var groups = area.MinSpawnCount + random.NextInt(Math.Max(area.MaxSpawnCount - area.MinSpawnCount, 1));
        var centres = new List<Vector3>();
        for (var group = 0; group < groups; group++)
        {
            var angle = random.NextInt(360);
            var centre = DrawPlace(area, middle, centres, ref random);
            centres.Add(centre);
            var stopTime = talk.UnlimitedTalkTime
                ? float.MaxValue
                : World.Time.ElapsedTime + random.NextFloat(talk.MinTalkTime, talk.MaxTalkTime);
            var members = random.NextInt(LeastInGroup, MostInGroup + 1);
            // Group 0, or one with angle 0, uses the area's seed itself. Group 2 at 90 degrees
            // adds 2 * 90 * 1337 = 240660. The sum may wrap round.
            AddGroup(node, seed, unchecked(seed + (uint)(group * angle * 1337)), centre, angle, members, stopTime, random);
        }
    }

    /// <summary>Draws a place apart from the other groups, if the area has room for one.</summary>
    static Vector3 DrawPlace(in SpawnAreaComponent area, Vector3 middle, List<Vector3> others, ref XorShift random)
    {
        var place = middle + DrawPlace(area, ref random);
        // At most 20 more draws follow the first. If the last place is still too near, it is used
        // all the same, so a crowded area keeps its number of groups.
        for (var attempt = 0; attempt < MostAttempts && others.Exists(IsTooNear); attempt++)
            place = middle + DrawPlace(area, ref random);
        return place;

        bool IsTooNear(Vector3 other) => Vector3.Distance(other, place) < TalkPeopleSpawnHelper.BetweenGroups;
    }

    /// <summary>
    /// The offset has no height, so groups stand level with the node. In a square of AreaSize 4, u
    /// = 0.75 gives x = 2. In a circle, u = 0.25 gives half the radius, which encloses a quarter of
    /// the disc.
    /// </summary>
    static Vector3 DrawPlace(in SpawnAreaComponent area, ref XorShift random)
    {
        float u = random.NextFloat(), v = random.NextFloat();
        if (area.AreaType == PedestrianAreaShapeType.Square)
            return new Vector3(u * 2 - 1, 0, v * 2 - 1) * area.AreaSize;
        // The square root spreads the groups evenly over the disc.
        return Vector3.Transform(new Vector3(0, 0, area.AreaSize * MathF.Sqrt(u)), Rotations.Yaw(v * 360));
    }

    void AddGroup(Entity node, uint areaSeed, uint groupSeed, Vector3 centre, int angle, int members, double stopTime, XorShift random)
    {
        var settings = Entities.Singleton<PedestrianSettingsReference>().Config;
        var allowed = Entities.Read<NodeSettingsComponent>(node).AllowedGroups;
        var template = Entities.Singleton<DynamicBuffer<PedestrianEntityTemplateContainer>>()
            .GetRandomTemplateWithGroup(random, allowed, out var skinIndex, out _).TemplateEntity;
        if (template == Entity.Null)
            return;
        var next = NextNodeChoice.GetRandomDestinationEntity(
            Entities,
            Entities.Buffer<NodeConnectionDataElement>(node),
            areaSeed,
            0,
            allowed);
        // Without a node to walk to, the group talks for ever. Otherwise its pedestrians would walk to the world's origin.
        if (next == Entity.Null)
            stopTime = float.MaxValue;
        var nextPosition = Entities.TryRead(next, out LocalToWorld place) ? place.Position : Vector3.Zero;
        for (var member = 0; member < members; member++)
        {
            // The members share one seed and so one deviation and distance, which puts each pair
            // exactly opposite. With angle 30 and deviation 5, members 0 and 1 stand on the axis
            // at 35 degrees, 2 and 3 on that at -55.
            TalkPeopleSpawnHelper.GetSpawnPosition(member, angle, centre, groupSeed, out var position, out var rotation);
            var pedestrian = Spawn(GetCommandBuffer(), settings, groupSeed, template, skinIndex, next, position, rotation, nextPosition);
            GetCommandBuffer().Add<TalkAreaComponent>(pedestrian);
            PedestrianInitUtils.InitTalkState(GetCommandBuffer(), pedestrian, stopTime);
        }
    }

    public static Entity Spawn(
        EntityCommandBuffer commands,
        PedestrianSettings settings,
        uint seed,
        Entity template,
        int skinIndex,
        Entity destinationNode,
        Vector3 spawnPosition,
        Quaternion spawnRotation,
        Vector3 destinationPosition)
    {
        var pedestrian = commands.Instantiate(template);
        // Both destinations are the next node, so whatever falls back on the previous one doesn't
        // lead to the world's origin.
        var spawn = new SpawnParams
        {
            DestinationComponent = new DestinationComponent
            {
                Value = destinationPosition,
                PreviousDestination = destinationPosition,
                DestinationNode = destinationNode,
                PreviuosDestinationNode = destinationNode,
            },
            Position = spawnPosition,
            Rotation = spawnRotation,
            Seed = seed,
            SkinIndex = skinIndex,
        };
        PedestrianInitUtils.Initialize(commands, pedestrian, spawn, settings, isCrossing: false, groupSpawnIndex: 0);
        return pedestrian;
    }
}
