/*
 * Moves the steering target along the corners that DetourJob has put into the path buffer, where
 * index 0 is the corner being walked to. When the last one is reached, the job forgets the
 * obstacle and enables AchievedNavTargetTag. That takes the pedestrian out of this query and lets
 * DisableAvoidanceSystem end the detour.
 */
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Leads pedestrians from corner to corner of their detours.</summary>
[CreatedOnRequest]
[RunsIn<NavSimulationGroup>]
[RunsAfter<LocalAvoidanceObstacleSystem>]
public sealed class FollowAvoidanceSystem : EntitySystem
{
    Query people = null!;

    protected override void OnCreate()
    {
        people = Entities.Query()
            .All<PathLocalAvoidanceEnabledTag, LocalAvoidanceAgentTag, LocalTransform>()
            .All<NavAgentSteeringComponent, NavAgentComponent, DynamicBuffer<PathPointAvoidanceElement>>()
            .Off<AchievedNavTargetTag>()
            .Present<EnabledNavigationTag>();
        RunsOnlyWith(people);
    }

    protected override void OnUpdate() =>
        people.RunParallel(
            new FollowAvoidanceJob(Entities.Singleton<ObstacleAvoidanceSettingsReference>().SettingsReference.AchieveDistanceSQ));

    readonly struct FollowAvoidanceJob(float achieveDistanceSq) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var transforms = chunk.Read<LocalTransform>();
            var paths = chunk.Read<DynamicBuffer<PathPointAvoidanceElement>>();
            var steerings = chunk.Write<NavAgentSteeringComponent>();
            var navigations = chunk.Write<NavAgentComponent>();
            var isNavigating = chunk.Enabled<EnabledNavigationTag>();
            var hasArrived = chunk.Enabled<AchievedNavTargetTag>();
            foreach (var i in chunk)
            {
                if (!isNavigating[i])
                {
                    // Navigation that was switched off counts as arrival, so the query passes him
                    // over while this tag is on.
                    hasArrived[i] = true;
                    continue;
                }
                if (Vector3.DistanceSquared(transforms[i].Position, steerings[i].SteeringTargetValue) >= achieveDistanceSq)
                    continue;
                // With corners A and B, reaching A removes it and steers to B; reaching B empties
                // the buffer and falls through to the arrival. The check keeps RemoveAt from
                // running on an empty buffer.
                if (paths[i].Length > 0)
                    paths[i].RemoveAt(0);
                if (paths[i].Length > 0)
                {
                    steerings[i].SteeringTargetValue = paths[i][0].Point;
                    continue;
                }
                navigations[i].ObstacleEntity = Entity.Null;
                hasArrived[i] = true;
            }
        }
    }
}
