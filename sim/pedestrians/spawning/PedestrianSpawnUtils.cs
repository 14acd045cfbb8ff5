/*
 * Works out where a pedestrian starts, which way he faces and where he goes, given two nodes.
 * GetSpawnParams draws a point at each node, lets the type of the source decide the start, and
 * records tags and the next state on the way. Position, destination and seed are only returned, in
 * the form that PedestrianInitUtils.Initialize takes. A captured place is only reported in the
 * result; the count in AvailableNodes stays as it is.
 */
using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Where a pedestrian spawns, and where he walks first.</summary>
public struct SpawnParams
{
    public DestinationComponent DestinationComponent;
    public Vector3 Position;
    public Quaternion Rotation;

    /// <summary>The node at which the pedestrian reserves a place, or null.</summary>
    public Entity CapturedNode;
    public uint Seed;

    /// <summary>-1 for any.</summary>
    public int SkinIndex;
}

/// <summary>Places new pedestrians between two nodes, depending on the type of the first.</summary>
public static class PedestrianSpawnUtils
{
    public readonly record struct SpawnRequestParams(
        Entity PedestrianEntity,
        Entity SourceEntity,
        Entity DstEntity,
        uint BaseSeed,
        bool GroupSpawn,
        bool HasTarget);

    public static SpawnParams GetSpawnParams(
        EntityManager entities,
        EntityCommandBuffer commands,
        in SpawnRequestParams request,
        AvailableNodes nodes)
    {
        var source = new SpawnNode(entities, request.SourceEntity);
        var target = new SpawnNode(entities, request.DstEntity);
        var ownSeed = MathUtilMethods.ModifySeed(request.BaseSeed, request.PedestrianEntity.Index);
        // Depends on the base seed and the two nodes but not on the pedestrian, so those who share
        // all three get the same source point. The product may exceed an int and then wraps: 70000
        // * 70000 becomes 605032704.
        var sourceDraws = new XorShift(MathUtilMethods.ModifySeed(request.BaseSeed, unchecked(source.Entity.Index * target.Entity.Index)));
        sourceDraws.NextUInt();
        var sourcePoint = DestinationNodeUtils.GetDestination(sourceDraws, source.Settings, source.Place);
        var targetPoint = DestinationNodeUtils.GetDestination(new XorShift(ownSeed), target.Settings, target.Place);
        // Changed once more, so that the place between the nodes isn't drawn from the seed of the
        // target point. Initialize later draws speeds and look from this seed.
        var ruleSeed = MathUtilMethods.ModifySeed(ownSeed, request.PedestrianEntity.Index);

        // A group starts between the nodes even if the source is a house or a seat.
        var type = request.GroupSpawn ? PedestrianNodeType.Default : source.Settings.NodeType;
        var position = type switch
        {
            PedestrianNodeType.House => StartAtNode(commands, request.PedestrianEntity, source),
            PedestrianNodeType.Sit => source.Place.Position,
            _ => StartBetweenNodes(commands, request.PedestrianEntity, source, target, sourcePoint, targetPoint, new XorShift(ruleSeed)),
        };
        // Must come after the switch: StartBetweenNodes turns the tag off for those who wait, and
        // the later command wins.
        if (request.HasTarget)
            commands.SetEnabled<HasTargetTag>(request.PedestrianEntity, true);

        // The pattern covers both types before && applies, so either type needs a free place. A
        // node without a limit has no entry in Capacity and is never captured.
        var captures = type is PedestrianNodeType.Default or PedestrianNodeType.Sit && nodes.HasPlaces(source.Entity);
        var destination = new DestinationComponent
        {
            Value = targetPoint,
            PreviousDestination = sourcePoint,
            DestinationNode = target.Entity,
            PreviuosDestinationNode = source.Entity,
            DestinationLightEntity = target.Light.LightEntity,
            PreviousLightEntity = source.Light.LightEntity,
        };
        return new SpawnParams
        {
            // A pedestrian who has reserved a place at the source walks there first.
            DestinationComponent = captures ? destination.SwapBack() : destination,
            Position = position,
            Rotation = MathUtilMethods.LookRotationSafe((targetPoint - sourcePoint).Normalized()),
            CapturedNode = captures ? source.Entity : Entity.Null,
            Seed = ruleSeed,
            SkinIndex = -1,
        };
    }

    static Vector3 StartAtNode(EntityCommandBuffer commands, Entity pedestrian, in SpawnNode source)
    {
        commands.Set(pedestrian, new NextStateComponent(ActionState.MovingToNextTargetPoint));
        return source.Place.Position;
    }

    /// <summary>
    /// Chooses a place between the nodes. If a crosswalk connects them, or nobody spawns at the target, the pedestrian waits at the source.
    /// </summary>
    static Vector3 StartBetweenNodes(
        EntityCommandBuffer commands,
        Entity pedestrian,
        in SpawnNode source,
        in SpawnNode target,
        Vector3 sourcePoint,
        Vector3 targetPoint,
        XorShift random)
    {
        // -1 means no crosswalk, so two nodes with -1 don't count as its ends. Indices 3 and 3 do,
        // 3 and 4 don't.
        var isCrossing = source.Light.CrosswalkIndex != -1 && source.Light.CrosswalkIndex == target.Light.CrosswalkIndex;
        if (target.Settings.ChanceToSpawn > 0 && !isCrossing)
        {
            commands.Set(pedestrian, new NextStateComponent(ActionState.MovingToNextTargetPoint));
            // If the points are 8 metres apart, a draw of 0.25 puts him 2 metres from the source.
            return Vector3.Lerp(sourcePoint, targetPoint, random.NextFloat());
        }
        commands.SetEnabled<HasTargetTag>(pedestrian, false);
        commands.SetEnabled<IdleTag>(pedestrian, true);
        commands.Set(pedestrian, new NextStateComponent(ActionState.WaitForGreenLight));
        return sourcePoint;
    }

    /// <summary>
    /// Reads a node's components once, when it is created. The node must have all three.
    /// </summary>
    readonly struct SpawnNode(EntityManager entities, Entity entity)
    {
        public readonly Entity Entity = entity;
        public readonly NodeSettingsComponent Settings = entities.Read<NodeSettingsComponent>(entity);
        public readonly NodeLightSettingsComponent Light = entities.Read<NodeLightSettingsComponent>(entity);
        public readonly LocalToWorld Place = entities.Read<LocalToWorld>(entity);
    }
}
