/*
 * Records one pedestrian in a command buffer, from template to first walk. The nodes are read at
 * once to choose the target, while the changes to the pedestrian wait until the buffer runs.
 * PedestrianInitUtils.Initialize then adds place, look, speeds and destination, drawing from the
 * same seed that chose the link.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>Spawns single pedestrians at a node, for example out of a car or a bus.</summary>
public static class ParkingSpawnHelper
{
    public readonly record struct ParkingSpawnData(uint Seed, Entity PedestrianEntityTemplate, int SkinIndex, Entity SpawnPointEntity)
    {
        /// <summary>Null to spawn at the node's position.</summary>
        public Vector3? CustomSpawnPosition { get; init; }
    }

    /// <summary>Spawns a pedestrian and sends him to a random node linked to his own.</summary>
    public static void Spawn(EntityManager entities, EntityCommandBuffer commands, in ParkingSpawnData data, PedestrianSettings settings)
    {
        var pedestrian = commands.Instantiate(data.PedestrianEntityTemplate);
        var links = entities.Read<DynamicBuffer<NodeConnectionDataElement>>(data.SpawnPointEntity);
        // A node without links is its own target. Otherwise the seed picks the link, so the same
        // seed and links give the same target. With 3 links the index is 0, 1 or 2.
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
            Rotation = MathUtilMethods.LookRotationSafe((targetPosition - position).Normalized()),
            Seed = data.Seed,
            SkinIndex = data.SkinIndex,
        };
        // Initialize sets neither this tag nor the next state, so both are recorded here.
        commands.SetEnabled<HasTargetTag>(pedestrian, true);
        commands.Set(pedestrian, new NextStateComponent(ActionState.MovingToNextTargetPoint));
        PedestrianInitUtils.Initialize(commands, pedestrian, spawn, settings, isCrossing: false, groupSpawnIndex: 0);
    }
}
