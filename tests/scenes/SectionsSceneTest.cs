using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Tests.Sim;
using Xunit;

namespace Streethaul.Tests;

public class SectionsSceneTest
{
    /// <summary>In metres. A house is removed with its chunk, whose nearest corner may be closer to the player than the house.</summary>
    const float ChunkDiagonal = 71;

    /// <summary>
    /// The player goes round twice. In the first round all roads are loaded, in the second they are loaded section by section.
    /// </summary>
    [Fact]
    public void Roads_and_houses_exist_only_around_the_player_and_roads_always_lead_on()
    {
        using var host = new Host { Random = new Random(5), IsRepeatable = true };
        Scenes.Define(host);
        host.Load("sections");
        for (var frame = 0; frame < 50 * 8; frame++)
            host.Step(0.02f);
        var entities = DefaultWorldUtils.EntityManager;
        var traveller = host.FindAll<RoundTrip>().Single().Transform;
        var sections = entities.Query().All<RoadSectionData>();
        MeshRenderer[] level = [.. host.FindAll<MeshRenderer>().Where(IsHouseOrTree)];
        Assert.DoesNotContain(level, authored => authored.IsVisible);
        var shown = entities.Query().All<MeshInstance, SceneSection, LocalToWorld>();
        var people = entities.Query().All<DestinationComponent>();
        EntityWeakRef[] lanes = [.. host.FindAll<TrafficNode>(includeInactive: true)
            .SelectMany(static node => node.ExternalLanes).Select(static lane => new EntityWeakRef { Id = lane.UniqueID })];
        Assert.All(lanes, static lane => lane.SubscribeBinding());
        var seen = new HashSet<int>();
        for (var second = 0; second < 80; second++)
        {
            for (var frame = 0; frame < 50; frame++)
                host.Step(0.02f);
            foreach (var section in sections.ToArray())
            {
                var distance = Vector3.Distance(entities.Read<RoadSectionData>(section).Position, traveller.Position);
                var isLoaded = entities.IsEnabled<IsSectionLoaded>(section);
                if (isLoaded)
                    seen.Add(section.Index);
                if (distance is < 99 or > 121)
                    Assert.Equal(distance < 110, isLoaded);
            }
            var places = shown.ToArray().Select(part => entities.Read<LocalToWorld>(part).Position).ToHashSet();
            foreach (var place in level.Select(authored => authored.Transform.Position))
            {
                var distance = Vector3.Distance(place, traveller.Position);
                if (distance < 99 || distance > 121 + ChunkDiagonal)
                    Assert.Equal(distance < 99, places.Contains(place));
            }
            // Pedestrians without a node would walk in circles.
            Assert.True(people.ToArray().All(person => entities.Exists(entities.Read<DestinationComponent>(person).DestinationNode)));
            Assert.All(lanes, lane => Assert.Equal(lane.IsInitialized, entities.Has<EntityID>(lane.Entity)));
            if (second % 5 == 0)
                Assert.NotEmpty(RoadStreamingTest.FindLinks());
        }
        Assert.InRange(seen.Count, 16, sections.Count);
        Assert.Equal([], host.LogLines.Errors);
    }

    static bool IsHouseOrTree(MeshRenderer shown) =>
        shown.Object.Name == TownHouses.Name || Props.Trees.Any(tree => tree.Mesh == shown.Mesh);
}
