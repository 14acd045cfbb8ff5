using System.Numerics;
using System.Text.Json.Nodes;
using Streethaul.Content.Samples;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>
/// What cars and people find in a town of the road editor, where four roads lead away from a junction. Parking places lie beside the
/// northern road. The roads have the same settings for lights as drawn streets.
/// </summary>
public sealed class DrivenCrossingsTest : EditorTest
{
    const string NoLights = """{ "Lights": { "addTrafficLights": false, "addPedestrianLights": false } }""",
        LightsFromFiveEnds = """{ "Lights": { "minTrafficNodesCountForAddLight": 5 } }""",
        OneEndWithoutPost = """{ "Lights": { "lightObjectDatas": [{ "Enabled": false }, {}, {}, {}] } }""",
        Lights = """{ "Lights": { "addTrafficLights": true } }""",
        Road = """{ "crossroadWidth": 30, "Lights": { "addTrafficLights": true } }""";

    /// <summary>
    /// Cars waited at lights that the player couldn't see. People obeyed them, too, or didn't look for cars, and crossed beside the zebra.
    /// </summary>
    [Theory]
    [InlineData(RoadSegmentType.DefaultCrossRoad, "{}")]
    [InlineData(RoadSegmentType.DefaultCrossRoad, NoLights)]
    [InlineData(RoadSegmentType.DefaultCrossRoad, NoLights, true)]
    [InlineData(RoadSegmentType.DefaultCrossRoad, LightsFromFiveEnds)]
    [InlineData(RoadSegmentType.DefaultCrossRoad, OneEndWithoutPost)]
    [InlineData(RoadSegmentType.Roundabout, "{}")]
    [InlineData(RoadSegmentType.Roundabout, Lights, true)]
    public void Every_light_can_be_seen_and_people_cross_on_zebras_only(RoadSegmentType type, string settings, bool roadsAreFirst = false)
    {
        var radius = type == RoadSegmentType.Roundabout ? 24 : 12;
        if (!roadsAreFirst)
            AddJunction();
        for (var yaw = 0; yaw < 360; yaw += 90)
        {
            var place = Vector3.Transform(new(0, 0, radius + 30), Rotations.Yaw(yaw));
            Add(RoadSegmentType.StraightRoad, RoadEditorScene.Middle + place, yaw, Parse(Road));
        }
        if (roadsAreFirst)
            AddJunction();
        editor.ApplyChanges();
        AddParking(new(2, 0, radius + 30));
        OpenTown(host);
        Assert.Equal([], EditorSession.Of(host).Mistakes);

        Vector3[] posts =
        [
            .. host.FindAll<RoadSegmentCreator>()
                .SelectMany(static piece => piece.createdLights.Zip(piece.lightBinding))
                .Where(static post => post.Second.LightType == LightType.Traffic)
                .Select(static post => post.First.Transform.Position),
        ];
        Assert.Equal([], host.FindAll<TrafficNode>()
            .Where(node => node.TrafficLightHandler?.HasLight() == true
                && !posts.Any(post => Vector3.Distance(post, node.Transform.Position) < 10))
            .Select(static node => $"{EditedNetwork.PieceOf(node)?.Object.Name} {node.Transform.Position:0}"));

        Vector3[] zebras =
        [
            .. from zebra in host.FindAll<TrafficNodeCrosswalk>()
               where zebra.HasConnection
               select Vector3.Lerp(zebra.pedestrianNode1!.Transform.Position, zebra.pedestrianNode2!.Transform.Position, 0.5f),
        ];
        var crossings = Crossings();
        Assert.Equal(4, crossings.Length);
        Assert.All(crossings, crossing => Assert.Contains(zebras, zebra => Vector3.Distance(zebra, crossing.Middle) < 0.2f));
        Assert.All(crossings, static crossing => Assert.True(crossing.IsSafe));

        void AddJunction() => Add(type, RoadEditorScene.Middle, settings: Parse(settings));
    }

    static JsonObject Parse(string settings) => JsonNode.Parse(settings)!.AsObject();

    void AddParking(Vector3 place)
    {
        editor.Choose(editor.Tools.OfType<ParkingTool>().Single());
        Click(RoadEditorScene.Middle + place);
        Click(RoadEditorScene.Middle + place);
        Press("Build");
        Assert.Single(editor.Network.Pieces, static piece => piece.Parking.lineDatas.Count > 0);
    }

    /// <summary>Returns where people cross, and whether they obey a light there or look for cars.</summary>
    (Vector3 Middle, bool IsSafe)[] Crossings()
    {
        var entities = DefaultWorldHolder.Of(host).Entities;
        var ends = entities.Query().All<NodeLightSettingsComponent, DynamicBuffer<NodeConnectionDataElement>>().ToArray();
        return [.. from end in ends
                   from other in PedestrianNodeEntityUtils.GetConnectedEntities(entities, end)
                   where end.Index < other.Index
                   let light = entities.Read<NodeLightSettingsComponent>(end)
                   where light.IsCrosswalk(entities.Read<NodeLightSettingsComponent>(other))
                   let middle = Vector3.Lerp(PlaceOf(end), PlaceOf(other), 0.5f)
                   select (middle, light.LightEntity != Entity.Null || Watches(end) && Watches(other))];

        Vector3 PlaceOf(Entity node) => entities.Read<LocalTransform>(node).Position;
        bool Watches(Entity node) => entities.Has<DynamicBuffer<NodeCrosswalkRelatedPathElement>>(node);
    }
}
