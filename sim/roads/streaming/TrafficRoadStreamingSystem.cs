/*
 * Requests the road sections near a cull point and withdraws the request of those far off,
 * measured to the section's position. Before a request is withdrawn, AnnounceUnloading enables
 * SegmentUnloadTag on the section's segments, so the tag is set while they still exist. Sections
 * between the two distances keep their state.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Roads;

/// <summary>Loads the sections of roads near the player, and unloads those far away.</summary>
[CreatedOnRequest]
[RunsIn<LateInitGroup>]
public sealed class TrafficRoadStreamingSystem : EntitySystem
{
    Query sections = null!, segments = null!, cullPoints = null!;

    protected override void OnCreate()
    {
        sections = Entities.Query().All<RoadSectionData, SectionMetadata>();
        segments = Entities.Query().All<SegmentComponent>();
        cullPoints = Entities.Query().All<CullPointTag, LocalToWorld>();
        RunsOnlyWith(sections);
        RunsOnlyWith(cullPoints);
        RunsOnlyWith<RoadStreamingConfigReference>();
    }

    protected override void OnUpdate()
    {
        var config = Entities.Singleton<RoadStreamingConfigReference>().Config;
        foreach (var section in sections.ToArray())
        {
            var data = Entities.Read<RoadSectionData>(section);
            var distance = SquaredDistanceToNearestPlayer(data.Position, config.IgnoreY);
            bool isLoaded = Entities.IsEnabled<IsSectionLoaded>(section), isWanted = Entities.IsEnabled<RequestSceneLoaded>(section);
            if (!isLoaded && distance < config.DistanceForStreamingInSQ)
                Entities.SetEnabled<RequestSceneLoaded>(section, true);
            // A section that is still loading keeps its request until it is loaded. One whose
            // request is already withdrawn is passed over, so its segments aren't announced again
            // while it remains loaded.
            if (!isLoaded || !isWanted || distance <= config.DistanceForStreamingOutSQ)
                continue;
            AnnounceUnloading(data.SectionIndex);
            Entities.SetEnabled<RequestSceneLoaded>(section, false);
        }
    }

    float SquaredDistanceToNearestPlayer(Vector3 place, bool ignoresHeight)
    {
        var nearest = float.PositiveInfinity;
        foreach (var chunk in cullPoints)
            foreach (var i in chunk)
            {
                var offset = place - chunk.Read<LocalToWorld>()[i].Position;
                // For a player 60 m away and 90 m higher, 3600 + 8100 = 11700 is too far for the
                // default 10000, but 3600 without the height is near enough.
                if (ignoresHeight)
                    offset.Y = 0;
                nearest = Math.Min(nearest, offset.LengthSquared());
            }
        return nearest;
    }

    void AnnounceUnloading(int sectionIndex)
    {
        // Several segments can lie in one section, so the search goes on after a match.
        foreach (var segment in segments.ToArray())
            if (Entities.Read<SegmentComponent>(segment).SectionIndex == sectionIndex)
                Entities.SetEnabled<SegmentUnloadTag>(segment, true);
    }
}
