/*
 * Turns an enabled UpdateNavTargetTag into an enabled PathDestination, with a least time between
 * the accepted requests of an agent. The end must be in PathEndPosition before the tag is enabled.
 * While PathDestination is enabled, neither this system nor NavAgentNavigationSystem selects the
 * agent.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Npc;

/// <summary>
/// Handles requests for a path. A request too soon after the last one is dropped, but for
/// characters controlled by the game it is kept, because they request only once.
/// </summary>
[CreatedOnRequest]
[RunsIn<NavSimulationGroup>]
[RunsAfter<NpcRecalculateNavTargetSystem>]
public sealed class UpdateNavAgentTargetSystem : EntitySystem
{
    Query agents = null!;

    protected override void OnCreate()
    {
        agents = Entities.Query()
            .All<UpdateNavTargetTag, NavAgentTag, NavAgentComponent>()
            .Off<PathPlanning, PathDestination>()
            .None<IdleTag>();
        RunsOnlyWith(agents);
    }

    protected override void OnUpdate() =>
        agents.RunParallel(
            new AcceptJob(Entities.Singleton<NavAgentConfigReference>().Config.UpdateFrequency, (float)World.Time.ElapsedTime));

    readonly struct AcceptJob(float secondsBetweenRequests, float timestamp) : IChunkJob
    {
        /// <summary>
        /// An end within 1 centimetre of the world's origin counts as not set.
        /// </summary>
        const float NoTargetSq = 1e-4f;

        public void Execute(Chunk chunk)
        {
            var navigations = chunk.Write<NavAgentComponent>();
            var destinations = chunk.Write<PathDestination>();
            var corners = chunk.Read<DynamicBuffer<PathBufferElement>>();
            var asks = chunk.Enabled<UpdateNavTargetTag>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var hasDestination = chunk.Enabled<PathDestination>();
            var keepsRequests = chunk.Has<NpcTag>();
            foreach (var i in chunk)
            {
                ref var navigation = ref navigations[i];
                // With 1 second between requests and the last at 10, a request at 11 is still too
                // soon.
                var isTooSoon = timestamp - navigation.LastUpdateTimestamp <= secondsBetweenRequests;
                // Set before the end is checked, so a request without an end is cleared and not
                // tried again.
                asks[i] = isTooSoon && keepsRequests;
                if (isTooSoon || navigation.PathEndPosition.LengthSquared() < NoTargetSq)
                    continue;
                navigation.LastUpdateTimestamp = timestamp;
                navigation.PathIndex = 0;
                // Corners of the old path must not mix with the new one. The steering target
                // stays, so NextPlace can still return the old corner meanwhile.
                if (!corners.IsEmpty)
                    corners[i].Clear();
                isNavigating[i] = true;
                destinations[i] = new PathDestination { WorldPoint = navigation.PathEndPosition };
                hasDestination[i] = true;
            }
        }
    }
}
