namespace Streethaul.Sim.Pedestrians;

/// <summary>Lets single people appear at a node: out of a car, a bus, or for whoever asks.</summary>
public static class ParkingSpawnHelper
{
    public readonly record struct ParkingSpawnData(uint Seed, Entity PedestrianEntityTemplate, int SkinIndex, Entity SpawnPointEntity)
    {
        /// <summary>Null for the node's own place.</summary>
        public Vector3? CustomSpawnPosition { get; init; }
    }

    /// <summary>Sends the new pedestrian to one of the nodes to which his own leads.</summary>
    public static void Spawn(EntityManager entities, EntityCommandBuffer commands, in ParkingSpawnData data, PedestrianSettings settings)
    {
        var pedestrian = commands.Instantiate(data.PedestrianEntityTemplate);
        var links = entities.Read<DynamicBuffer<NodeConnectionDataElement>>(data.SpawnPointEntity);
        var target = links.Length == 0 ? data.SpawnPointEntity : links[new XorShift(data.Seed).NextInt(links.Length)].ConnectedEntity;
        var position = data.CustomSpawnPosition ?? entities.Read<LocalToWorld>(data.SpawnPointEntity).Position;
        var targetPosition = entities.Read<LocalToWorld>(target).Position;
        var spawn = new SpawnParams
        {
            DestinationComponent = new DestinationComponent
            {
                Value = targetPosition,
                PreviousDestination = position,
                DestinationNode = target,
                PreviuosDestinationNode = data.SpawnPointEntity,
            },
            Position = position,
            Rotation = MathUtilMethods.LookRotationSafe(PedestrianSpawnUtils.VectorOrZero(targetPosition - position)),
            Seed = data.Seed,
            SkinIndex = data.SkinIndex,
        };
        commands.SetEnabled<HasTargetTag>(pedestrian, true);
        commands.Set(pedestrian, new NextStateComponent(ActionState.MovingToNextTargetPoint));
        PedestrianInitUtils.Initialize(commands, pedestrian, spawn, settings, isCrossing: false, groupSpawnIndex: 0);
    }
}
