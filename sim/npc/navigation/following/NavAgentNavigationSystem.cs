/*
 * Turns the stored corners of each path into the one corner to walk to now. Paths are stored
 * backwards, with the end at index 0 and the next corner last, so a corner is passed by shortening
 * the buffer. An agent who arrives, or whose path is unusable, gets AchievedNavTargetTag. That
 * takes him out of this query until NavAgentCleanStateSystem2 has ended his navigation.
 */
namespace Streethaul.Sim.Npc;

/// <summary>Leads pedestrians from corner to corner of their paths.</summary>
[CreatedOnRequest]
[RunsIn<NavSimulationGroup>]
public sealed class NavAgentNavigationSystem : EntitySystem
{
    Query agents = null!;

    protected override void OnCreate()
    {
        agents = Entities.Query()
            .All<EnabledNavigationTag, NavAgentTag, LocalTransform>()
            .All<NavAgentComponent, NavAgentSteeringComponent, DynamicBuffer<PathBufferElement>>()
            .Off<PathPlanning, AchievedNavTargetTag>()
            // A pedestrian who still waits for his path has no corners, and would count as arrived.
            .None<PathDestination>();
        RunsOnlyWith(agents);
    }

    protected override void OnUpdate() =>
        agents.RunParallel(new FollowJob(Entities.Singleton<NavAgentConfigReference>().Config.MaxDistanceToTargetNode));

    readonly struct FollowJob(float reachedDistance) : IChunkJob
    {
        /// <summary>
        /// Keeps a corner on a bridge from being reached by somebody passing below it.
        /// </summary>
        const float MaxHeightDifference = 1; // metres

        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Read<LocalTransform>();
            var paths = chunk.Read<DynamicBuffer<PathBufferElement>>();
            var navigations = chunk.Write<NavAgentComponent>();
            var steerings = chunk.Write<NavAgentSteeringComponent>();
            var hasProblem = chunk.Enabled<PathProblem>();
            var hasArrived = chunk.Enabled<AchievedNavTargetTag>();
            foreach (var i in chunk)
            {
                var path = paths[i];
                // Must come before path[0] is read. A failed path is reported like an arrival, so
                // that navigation ends.
                if (path.Length == 0 || hasProblem[i])
                {
                    navigations[i].HasPath = 0;
                    hasArrived[i] = true;
                    continue;
                }
                var position = transforms[i].Position;
                Vector3 end = path[0], corner = path[path.Length - 1];
                // The end is tested first, even if corners are left, so a pedestrian who comes
                // close to it doesn't walk a remaining detour.
                if (IsReached(position, end))
                {
                    hasArrived[i] = true;
                    continue;
                }
                navigations[i].RemainingDistance = Vector3.Distance(position, end);
                navigations[i].HasPath = 1;
                // A last remaining corner is the end itself, which was just found not to be
                // reached, so this never empties the path. The removed corner stays the target for
                // this update, and the next update takes the one after it.
                if (IsReached(position, corner))
                    path.RemoveAt(path.Length - 1);
                steerings[i] = new NavAgentSteeringComponent { SteeringTargetValue = corner, SteeringTarget = 1 };
            }
        }

        /// <summary>
        /// The distance counts on the ground. Pedestrians keep the height of the line between their nodes, which may lead above the mesh.
        /// </summary>
        bool IsReached(Vector3 position, Vector3 place) =>
            Vector3.Distance(position.Flat(), place.Flat()) < reachedDistance
            && MathF.Abs(position.Y - place.Y) < MaxHeightDifference;
    }
}
