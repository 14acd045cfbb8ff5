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
        var player = Entities.Read<LocalToWorld>(cullPoints.Single()).Position;
        foreach (var section in sections.ToArray())
        {
            var data = Entities.Read<RoadSectionData>(section);
            var offset = data.Position - player;
            if (config.IgnoreY)
                offset.Y = 0;
            bool isLoaded = Entities.IsEnabled<IsSectionLoaded>(section), isWanted = Entities.IsEnabled<RequestSceneLoaded>(section);
            if (!isLoaded && offset.LengthSquared() < config.DistanceForStreamingInSQ)
                Entities.SetEnabled<RequestSceneLoaded>(section, true);
            if (!isLoaded || !isWanted || offset.LengthSquared() <= config.DistanceForStreamingOutSQ)
                continue;
            AnnounceUnloading(data.SectionIndex);
            Entities.SetEnabled<RequestSceneLoaded>(section, false);
        }
    }

    void AnnounceUnloading(int sectionIndex)
    {
        foreach (var segment in segments.ToArray())
            if (Entities.Read<SegmentComponent>(segment).SectionIndex == sectionIndex)
                Entities.SetEnabled<SegmentUnloadTag>(segment, true);
    }
}
