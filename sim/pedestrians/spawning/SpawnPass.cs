using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Spawns a number of single pedestrians and talking groups. Every random choice comes from the seeds, of which each pedestrian has one.
/// </summary>
sealed class SpawnPass(EntityManager entities, AvailableNodes nodes)
{
    const int MIN_TALK_GROUP_COUNT = 2, MAX_TALK_GROUP_COUNT = 4;

    /// <summary>Least distance in metres between a single pedestrian and anybody else.</summary>
    const float AroundPerson = 0.5f;

    /// <summary>Least distance in metres from the middle of a group to anybody else.</summary>
    const float AroundGroup = 1.3f;

    /// <summary>How many places are tried for a single pedestrian. At a door, others may look, so the last one is close to it.</summary>
    const int MostPlaces = 3;

    /// <summary>Metres between two of these places.</summary>
    const float NextPlace = 0.6f;

    readonly HashSet<Entity> tried = [];
    readonly Dictionary<int, List<Vector3>> begun = [];
    int spawned, talkers;

    public required EntityCommandBuffer Commands { get; init; }
    public required DynamicBuffer<PedestrianEntityTemplateContainer> Templates { get; init; }
    public required PedestrianSettings Settings { get; init; }
    public required TalkSpawnSettings Talk { get; init; }

    /// <summary>Nobody appears where one of these stands.</summary>
    public CarHashMapSystem.Singleton Cars { get; init; }

    /// <summary>Nobody appears in one of these.</summary>
    public MultiMap<int, NpcHashMapSystem.NpcHashEntityComponent>? People { get; init; }

    /// <summary>Whether nobody looks yet. Later, somebody who begins beside a node that is out of view might appear in view.</summary>
    public required bool IsUnseen { get; init; }

    /// <summary>Whether to raise an event for each new pedestrian.</summary>
    public required bool InvokeSpawnEvent { get; init; }

    /// <summary>World time, in seconds.</summary>
    public required double Now { get; init; }

    /// <summary>Chooses the looks of pedestrians whose template doesn't decide them. Null leaves them to chance.</summary>
    public LooksNearby? Looks { get; init; }

    public void Run(uint[] seeds)
    {
        while (spawned < seeds.Length)
            spawned += SpawnNext(seeds);
    }

    /// <summary>Tries to spawn one pedestrian or group. Returns how many seeds it used.</summary>
    int SpawnNext(uint[] seeds)
    {
        var seed = seeds[spawned];
        var remaining = seeds.Length - spawned;
        // This draw has a generator of its own, because the seed's first draw also chooses the node. If both used it, all groups would
        // gather at the first nodes.
        var isGroup = remaining > 1
            && VantrelMathematicsExtension.ChanceDropped(Talk.TalkingPedestrianSpawnChance, XorShift.FromIndex(seed));
        var size = isGroup
            ? Math.Min(
                remaining,
                new XorShift(MathUtilMethods.ModifySeed(seed, remaining)).NextInt(MIN_TALK_GROUP_COUNT, MAX_TALK_GROUP_COUNT + 1))
            : 1;
        var single = isGroup ? default : Templates.GetRandomTemplateData(new XorShift(MathUtilMethods.ModifySeed(seed, spawned)), out _);
        var groups = isGroup ? PedestrianGroupComponent.All : single.GroupType;

        var source = PedestrianSpawnSelectIndexHelper.GetRandomAvailableSpawnpointIndex(entities, seed, nodes, groups);
        if (source == Entity.Null)
            return 1;
        var target = PedestrianSpawnSelectIndexHelper.GetRandomAvailablePedestrianNodeTargetEntity(
            entities,
            source,
            MathUtilMethods.ModifySeed(seed, source.Index),
            allowCrosswalk: !isGroup,
            nodes,
            tried,
            groups);
        if (target == Entity.Null)
            return 1;
        if (isGroup && Talk.OnlyOnWalkways && !(IsOnWalkway(source) && IsOnWalkway(target)))
            return 1;
        Spawn(seeds, source, target, isGroup, size);
        return size;
    }

    /// <summary>Whether a car stands on the place or beside it, for example on a crosswalk.</summary>
    bool IsOnCar(Vector3 place) => Cars.CarHashMap is not null && !RoomToStand.IsAvailable(Cars, place, margin: 1, besideParked: 1);

    /// <summary>Whether nobody is so near, and nobody has begun there in this pass. Otherwise people would stand in one another.</summary>
    bool HasRoom(Vector3 place, float room)
    {
        var reach = new Vector3(room);
        foreach (var key in GroundCells.Between(place - reach, place + reach))
        {
            if (begun.TryGetValue(key, out var places) && places.Exists(other => Vector3.Distance(other, place) < room))
                return false;
            if (People is null)
                continue;
            foreach (ref readonly var person in People[key])
                if (Vector3.Distance(person.Position, place) < room)
                    return false;
        }
        return true;
    }

    void Begin(Vector3 place)
    {
        var key = NpcHashMapSystem.KeyOf(place);
        if (!begun.TryGetValue(key, out var places))
            begun[key] = places = [];
        places.Add(place);
    }

    bool IsOnWalkway(Entity node) =>
        entities.Read<NodeSettingsComponent>(node).NodeType == PedestrianNodeType.Default
        && entities.Read<NodeLightSettingsComponent>(node).CrosswalkIndex == -1;

    void Spawn(uint[] seeds, Entity source, Entity target, bool isGroup, int size)
    {
        var seed = seeds[spawned];
        var isCrossing = entities.Read<NodeLightSettingsComponent>(source).IsCrosswalk(entities.Read<NodeLightSettingsComponent>(target));
        SpawnParams spawn = default;
        TalkGroup group = default;
        for (var i = 0; i < size; i++)
        {
            var draw = isGroup ? (i + 1) * spawned : spawned;
            var template = Templates.GetRandomTemplate(new XorShift(MathUtilMethods.ModifySeed(seed, draw)), out var skinIndex);
            var pedestrian = Commands.Instantiate(template);
            if (i == 0)
            {
                spawn = PedestrianSpawnUtils.GetSpawnParams(
                    entities,
                    Commands,
                    new(pedestrian, source, target, seed, isGroup, HasTarget: !isGroup),
                    nodes);
                if (!isGroup)
                    spawn.Position = FreePlace(spawn, isCrossing, canMove: IsUnseen || IsLeftInLine(source));
                if (spawn.Position == Vector3.Zero
                    || IsOnCar(spawn.Position)
                    || isGroup && !HasRoom(spawn.Position, AroundGroup))
                {
                    Commands.Destroy(pedestrian);
                    return;
                }
                if (spawn.CapturedNode != Entity.Null)
                    nodes.Take(spawn.CapturedNode);
                if (isGroup)
                    group = new TalkGroup(seeds[talkers], spawn.Position, Talk);
                else
                    Begin(spawn.Position);

                // After a talk, pedestrians walk on at once. At a kerb they wouldn't look out for cars, so they go back first.
                if (isGroup && isCrossing)
                    spawn.DestinationComponent = spawn.DestinationComponent.SwapBack();
            }
            spawn.SkinIndex = skinIndex == -1 && Looks is not null
                ? Looks.Choose(spawn.Position, new XorShift(MathUtilMethods.ModifySeed(seed, draw)))
                : skinIndex;
            PedestrianInitUtils.Initialize(Commands, pedestrian, spawn, Settings, isCrossing && !isGroup, i);
            if (InvokeSpawnEvent)
                Commands.SetEnabled<SpawnEventTag>(pedestrian, true);
            if (isGroup)
                Place(pedestrian, group, i, seeds[talkers++]);
        }
    }

    /// <summary>Whether people come out of the node one after another, as from a door or a bench.</summary>
    bool IsLeftInLine(Entity node) =>
        entities.Read<NodeSettingsComponent>(node).NodeType is PedestrianNodeType.House or PedestrianNodeType.Sit;

    /// <summary>
    /// Returns the first place on his path at which he doesn't stand in somebody, or zero if there is none nearby. At a kerb, he stands
    /// farther back instead.
    /// </summary>
    /// <param name="canMove">False if only the node itself counts.</param>
    Vector3 FreePlace(in SpawnParams spawn, bool isAtKerb, bool canMove)
    {
        // Whoever has reserved a place at the node walks back to it.
        var destination = spawn.DestinationComponent;
        var path = (spawn.CapturedNode == Entity.Null ? destination.Value : destination.PreviousDestination) - spawn.Position;
        var direction = isAtKerb ? -path.Normalized() : path.Normalized();
        for (var i = 0; i < (canMove ? MostPlaces : 1); i++)
        {
            var place = spawn.Position + direction * MathF.Min(i * NextPlace, path.Length());
            if (HasRoom(place, AroundPerson))
                return place;
        }
        return Vector3.Zero;
    }

    void Place(Entity pedestrian, in TalkGroup group, int indexInGroup, uint seed)
    {
        TalkPeopleSpawnHelper.GetSpawnPosition(indexInGroup, group.Angle, group.Middle, seed, out var position, out var rotation);
        PedestrianInitUtils.InitTalkState(Commands, pedestrian, Now + group.TalkTime, position, rotation);
        Begin(position);
    }

    /// <summary>Where a group stands, in which direction it is turned, and how long it talks.</summary>
    readonly struct TalkGroup
    {
        const float MAX_SHIFT_FROM_SPAWN_AXIS = 0.2f; // metres

        public readonly Vector3 Middle;
        public readonly int Angle;
        public readonly float TalkTime;

        public TalkGroup(uint seed, Vector3 place, TalkSpawnSettings settings)
        {
            Angle = new XorShift(seed).NextInt(360);
            var shiftAngle = new XorShift(MathUtilMethods.ModifySeed(seed, Angle)).NextInt(360);
            Middle = place + MAX_SHIFT_FROM_SPAWN_AXIS * Vector3.Transform(Vector3.UnitZ, Rotations.Yaw(shiftAngle));
            TalkTime = new XorShift(MathUtilMethods.ModifySeed(seed, shiftAngle)).NextFloat(settings.MinTalkTime, settings.MaxTalkTime);
        }
    }
}
