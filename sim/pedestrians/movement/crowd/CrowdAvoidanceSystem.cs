/*
 * Prepares and starts the calculation of the forces that cars, other pedestrians and walls exert
 * on pedestrians in a crowd. In each update IntentJob first copies positions, targets and path
 * data into CrowdIntent, then AvoidanceJob works from these copies and from the hash maps of cars
 * and pedestrians. PedestrianAvoidanceMovementSystem turns the resulting AvoidanceSteeringData
 * into movement. The steering target that LeadBetweenCarsSystem sets comes back in here, as it
 * helps to decide whether an intent counts as led.
 */
using Streethaul.Sim.Npc;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Computes how cars and other pedestrians nearby deflect each pedestrian. Records contacts with cars.</summary>
[CreatedOnRequest]
[RunsIn<HashMapGroup>]
[RunsAfter<NpcHashMapSystem>]
// PERF: the two systems below take long, and a worker can calculate the avoidance meanwhile.
[RunsBefore<TrafficNodeCalculateOverlapSystem>]
[RunsBefore<TrafficNpcCalculateObstacleSystem>]
public sealed class CrowdAvoidanceSystem : CrowdAvoidanceSystemBase;

/// <summary>
/// A derived system that overrides Queries adds walls to the avoidance and thereby also changes how
/// OnUpdate schedules the job.
/// </summary>
public abstract class CrowdAvoidanceSystemBase : EntitySystem
{
    /// <summary>
    /// Null until OnCreate has run, so a derived class that overrides OnCreate has to call this one
    /// too.
    /// </summary>
    private protected Query People { get; private set; } = null!;

    /// <summary>Queries for the walls of a navigation mesh; null without one.</summary>
    private protected virtual NavigationQuery[]? Queries => null;

    protected override void OnCreate()
    {
        People = Entities.Query()
            .All<AvoidanceSteeringData, CollisionComponent, NavAgentSteeringComponent>()
            .All<LocalTransform, CrowdAgent, DestinationComponent, StateComponent>()
            .All<CrowdIntent>()
            .Present<HasCollisionTag>();
        RunsOnlyWith<PedestrianSettingsReference>();
        // OnUpdate takes this map and that of the cars without checking whether they exist.
        RunsOnlyWith<NpcHashMapSystem.Singleton>();
        RunsOnlyWith<CarHashMapSystem.Singleton>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<PedestrianCrowdAvoidanceReference>().Config;
        // Has to be scheduled before the avoidance job, which would otherwise calculate with the
        // places and targets of the last update.
        People.RunParallel(new IntentJob(Entities));
        var cars = Entities.Singleton<CarHashMapSystem.Singleton>();
        var job = new AvoidanceJob
        {
            Config = config,
            Cars = new CarAvoidance
            {
                CarMap = cars.CarHashMap!,
                Config = config,
                CalculateCollision = Entities.Singleton<MiscConversionSettingsReference>().Config.CollisionType == CollisionType.Calculate,
            },
            CellsWithCars = cars.OccupiedCells,
            Walls = new WallAvoidance { Queries = Queries, Config = config },
            NpcMap = Entities.Singleton<NpcHashMapSystem.Singleton>().NpcMultiHashMap,
        };
        // With a navigation mesh, the job can't run beside the physics, because other systems use the mesh too.
        if (Queries is null)
            People.RunBesidePhysics(job);
        else
            People.RunParallel(job);
    }

    readonly struct IntentJob(EntityManager entities) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var intents = chunk.Write<CrowdIntent>();
            var transforms = chunk.Read<LocalTransform>();
            var destinations = chunk.Read<DestinationComponent>();
            var states = chunk.Read<StateComponent>();
            var steerings = chunk.Read<NavAgentSteeringComponent>();
            var progress = chunk.Read<WalkProgress>();
            foreach (var i in chunk)
            {
                var node = destinations[i].DestinationNode;
                // The right side is evaluated before the assignment, so PathWidthAt still gets the
                // intent of the last update, with the node and width it can reuse.
                intents[i] = new CrowdIntent
                {
                    Position = transforms[i].Position,
                    Target = steerings[i].NextPlace(destinations[i].Value),
                    PathStart = destinations[i].PreviousDestination,
                    PathEnd = destinations[i].Value,
                    Node = node,
                    PathWidth = PathWidthAt(node, intents[i]),
                    Stands = states[i].MovementState is not (MovementState.Walking or MovementState.Running)
                        || progress[i].Stands,
                    CrossesRoad = states[i].HasActionStateFlag(ActionState.CrossingTheRoad),
                    IsLed = steerings[i].HasSteeringTarget && progress[i].NeedsPath,
                };
            }
        }

        /// <summary>PERF: reads the node only once, since that takes longer than all the rest.</summary>
        float PathWidthAt(Entity node, in CrowdIntent last)
        {
            // A width of 0, as in a new CrowdIntent, counts as not yet read. Infinity passes the
            // test, so a node without settings isn't looked up again either. A positive width is
            // kept until the node changes: if it was read as 3, it stays 3 even if the settings of
            // that node change meanwhile.
            if (node == last.Node && last.PathWidth > 0)
                return last.PathWidth;
            return entities.TryRead(node, out NodeSettingsComponent settings) ? settings.MaxPathWidth : float.PositiveInfinity;
        }
    }
}
