/*
 * Compares the bounds of each section outside the road scene with the positions of the cull
 * points, and switches the section's load request by the distance to the nearest one. Sections of
 * the road scene are skipped by their scene id, so this system doesn't touch their requests.
 * Between the two squared distances a request stays as it is, so a section doesn't flicker while a
 * player lingers at the edge.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Roads;

/// <summary>
/// Loads objects that don't belong to the roads, such as houses, near the player, and unloads them farther away.
/// <see cref="TrafficRoadStreamingSystem"/> does so for the roads.
/// </summary>
[RunsIn<InitGroup>]
public sealed class StreamingSceneSystem : EntitySystem
{
    Query sections = null!, cullPoints = null!;

    protected override void OnCreate()
    {
        sections = Entities.Query().All<SectionMetadata>();
        cullPoints = Entities.Query().All<CullPointTag, LocalToWorld>();
        RunsOnlyWith(sections);
        RunsOnlyWith(cullPoints);
        RunsOnlyWith<StreamingLevelConfig>();
        RunsOnlyWith<RoadSceneData>();
        // No update runs until Enabled is set to true, even when all required entities exist.
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<StreamingLevelConfig>();
        if (!config.StreamingIsEnabled)
            return;
        var roads = Entities.Singleton<RoadSceneData>().Hash128;
        foreach (var section in sections.ToArray())
        {
            var metadata = Entities.Read<SectionMetadata>(section);
            if (metadata.Section.Scene == roads)
                continue;
            var distance = SquaredDistanceToNearestPlayer(metadata.Bounds);
            // With the default distances, 110 m gives 12100, which is neither above 14400 nor
            // below 10000, so nothing changes.
            if (distance > config.DistanceForStreamingOutSQ)
                Entities.SetEnabled<RequestSceneLoaded>(section, false);
            else if (distance < config.DistanceForStreamingInSQ)
                Entities.SetEnabled<RequestSceneLoaded>(section, true);
        }
    }

    float SquaredDistanceToNearestPlayer(Bounds box)
    {
        var nearest = float.PositiveInfinity;
        foreach (var chunk in cullPoints)
            foreach (var i in chunk)
                nearest = Math.Min(nearest, box.SquaredDistanceTo(chunk.Read<LocalToWorld>()[i].Position));
        return nearest;
    }
}
