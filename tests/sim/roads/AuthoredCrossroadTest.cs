/*
 * Tests how a crossroad shares its light timings among groups, and how light posts and pedestrians
 * get their group. The constructor builds a crossroad with a north and an east node, whose cars
 * follow group 0 and group 1, and the tests change it from there. xUnit creates the class anew for
 * each test, so no change to the lights reaches another test. Signal phases are compared as lists
 * of light state and seconds.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Xunit;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Tests.Sim;

/// <summary>The lights of a crossroad with two groups, and its crosswalks.</summary>
public class AuthoredCrossroadTest
{
    /// <summary>
    /// A fixed seed gives the same random numbers in each run.
    /// </summary>
    readonly Host host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    readonly Scene scene;
    readonly TrafficLightCrossroad crossroad;
    readonly TrafficNode north, east;

    public AuthoredCrossroadTest()
    {
        scene = host.Load("Crossroad", _ => { });
        crossroad = scene.Create("Crossroad").Add<TrafficLightCrossroad>(c =>
        {
            c.TrafficLightHandlerTemplate = CrossroadLights.HandlerTemplate;
            c.SharedStateContainer = new SharedLightStateContainer();
            // Both groups run for 40 s. Group 0 is green from 0 to 15 and red from 18, group 1 is
            // green from 20 to 35 and red from 38, which leaves 2 s of red for both at each
            // change.
            c.SharedStateContainer.GetStates(0)!.AddRange([new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 22)]);
            c.SharedStateContainer.GetStates(1)!
                .AddRange([new(LightState.Red, 20), new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)]);
        });
        north = Node("north", Vector3.UnitZ);
        east = Node("east", Vector3.UnitX);
        crossroad.Initialize([north, east]);
        // The nodes must be known and the groups' handlers set up from the shared states before
        // nodes can be added to groups 0 and 1 below.
        crossroad.SetSettings(crossroad.SharedStateContainer!, syncHandlers: true);
        crossroad.AddLight(north, 0);
        crossroad.AddLight(east, 1);
    }

    [Fact]
    public void People_cross_while_the_cars_of_the_street_wait()
    {
        foreach (var node in crossroad.TrafficNodes)
            crossroad.InitializeTrafficNodeCrosswalk(node);

        // The crosswalk lies across the node's own street, so its pedestrians follow the other
        // group: they walk over the north street while group 1 is green and group 0 is red.
        Assert.Equal(1, Light(north).RelatedLightIndex);
        Assert.Equal(0, Light(east).RelatedLightIndex);

        // An arrow for one lane has no phase for pedestrians, and stays lit beside the shared groups.
        var path = scene.Create(PathHelper.GetPathTemplate()).Get<Path>()!;
        path.SourceTrafficNode = north;
        north.AddPath(path, 0);
        path.TryToAddCustomLight();
        // Applying the shared settings again must leave both the pedestrians' group and the
        // arrow's own handler as they were.
        crossroad.SetSettings(crossroad.SharedStateContainer!, syncHandlers: true);
        Assert.Equal(1, Light(north).RelatedLightIndex);
        Assert.True(path.CustomLightHandler!.Object.IsActive);
        Assert.True(north.TrafficLightHandler!.HasCustomLight(path));
        // The arrow is green as long as group 0 and has no yellow. The 3 s of yellow and 22 s of
        // red become 25 s of red, so the cycle stays at 40 s.
        Assert.Equal(
            [new(LightState.Green, 15), new(LightState.Red, 25)],
            TrafficLightTimingUtils.GetArrowLightStates(crossroad.CustomArrowLights[0]));

        // With the arrow gone, only the two shared groups are left, and baking must not warn about
        // this crossroad.
        path.TryToRemoveCustomLight(userClicked: true);
        Assert.Equal([0, 1], crossroad.TrafficLightHandlers.Keys);
        crossroad.Bake();
        Assert.DoesNotContain(host.LogLines.Of(LogLevel.Warning), line => line.Contains("Crossroad:"));

        static TrafficLightHandler Light(TrafficNode node) => node.TrafficNodeCrosswalk!.pedestrianNode1!.RelatedTrafficLightHandler!;
    }

    [Fact]
    public void A_light_post_shows_the_light_of_its_own_street()
    {
        var post = scene.Create("Post").Add<TrafficLightObject>();
        var frame = TrafficLightConverterUtils.CreateFrame(post, 0);
        // The frame starts under index 0. Assigning the post to the east node has to move it to
        // index 1.
        post.AddFrame(0, frame);

        post.AssignRoadObject(east);
        Assert.Equal(crossroad.UniqueId, post.ConnectedId);
        Assert.Equal([1], post.GetLightIndexes());
        Assert.True(east.TrafficLightHandler!.ContainsTrafficLight(frame));

        // A second assignment must take the frame out of the old group, or it would be listed in
        // both.
        post.AssignRoadObject(north);
        Assert.False(east.TrafficLightHandler.ContainsTrafficLight(frame));
        Assert.Equal([frame], north.TrafficLightHandler!.GetLights());
    }

    /// <summary>The faces look along both roads. Each must join the group of the cars that see it.</summary>
    [Fact]
    public void A_light_post_with_two_faces_shows_the_lights_of_both_streets()
    {
        var post = scene.Create("Post").Add<TrafficLightObject>();
        TrafficLightFrame along = TrafficLightConverterUtils.CreateFrame(post, 0), across = TrafficLightConverterUtils.CreateFrame(post, 1);
        across.Transform.Rotation = Rotations.Yaw(90);
        // The indexes are swapped on purpose: the face along the north road starts in group 1.
        // Assigning the post to one node must sort out both faces by their direction.
        post.AddFrame(0, across);
        post.AddFrame(1, along);
        Assert.True(post.HasLightIndex(1));

        post.AssignRoadObject(north);
        Assert.Equal((0, 1), (post.GetCurrentIndexFrame(along), post.GetCurrentIndexFrame(across)));
        Assert.Equal([along], north.TrafficLightHandler!.GetLights());
        Assert.Equal([across], east.TrafficLightHandler!.GetLights());
        // One index can't serve a post whose two faces belong to different groups, so the call is
        // refused.
        Assert.Throws<ArgumentException>(() => post.SetFrameIndex(0));

        // A light that was added to a group by hand stays when the lights are searched again.
        crossroad.ClearLights(includeCustom: true);
        crossroad.AddCustomLight(post);
        crossroad.ClearLights(includeCustom: false);
        Assert.Equal([along], north.TrafficLightHandler.GetLights());

        // The post is now a child of its group's object, and is found there.
        post.Transform.SetParent(north.TrafficLightHandler.TrafficLightsParents!);
        crossroad.ClearLights(includeCustom: true);
        north.TrafficLightHandler.FindChildLights();
        Assert.Equal([along], north.TrafficLightHandler.ChildLights);
        crossroad.AddChildLight(post);
        Assert.Equal([across], east.TrafficLightHandler.ChildLights);
        // The destroyed face still has an entry in the group until the null lights are cleared.
        across.Object.DestroyNow();
        crossroad.ClearNullLights();
        Assert.Empty(east.TrafficLightHandler.ChildLights);
    }

    [Fact]
    public void One_group_can_run_half_a_cycle_after_the_other_until_cycles_are_shared_again()
    {
        Assert.Equal((40, 40), (crossroad.GetTotalCycleTime(0), crossroad.GetMaxTotalCycleTime()));
        // Group 1 gets the phases of group 0 moved by half of 40 s. At 20 s into its cycle group 0
        // has 20 s of red left, then come green 15 and yellow 3, and the first 2 s of its red
        // close the cycle.
        Assert.True(crossroad.LoopTime(selectedIndexList: 1, sourceDataIndex: 0));
        crossroad.CustomSettings = true;
        Assert.Equal(
            [new(LightState.Red, 20), new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)],
            east.TrafficLightHandler!.LightStates!);
        // No handler has index 7, so nothing is copied: the call returns false and logs why.
        Assert.False(crossroad.LoopTime(1, sourceDataIndex: 7));
        Assert.Contains("TrafficLightHandler Index 7 not found", host.LogLines.Of(LogLevel.Info));
        // The new state goes into the shared container. The handler shows it as its last state
        // after the reset, which proves that it reads the shared timings again.
        crossroad.SharedStateContainer!.AddState(1, LightState.RedYellow);
        crossroad.ResetToDefaultTimings();
        Assert.Equal(LightState.RedYellow, east.TrafficLightHandler.LightStates![^1].LightState);
        Assert.Equal(40, crossroad.SharedStateContainer.GetTotalTime());

        // The new handler takes the next free index, 2, after the two shared groups.
        crossroad.AddCustomTrafficLightHandler();
        Assert.Equal((3, 3), (crossroad.HandlerActiveCount(), crossroad.GetHandlerCount()));
        crossroad.GetTrafficLightHandler(2)!.Object.DestroyNow();
        Assert.False(crossroad.HasNullTrafficLightHandler());
    }

    /// <summary>
    /// Makes a node 12 m from the middle of the crossroad that faces outwards. The object is placed
    /// before the components are added, because the pedestrian nodes take over its position while
    /// they are set up.
    /// </summary>
    TrafficNode Node(string name, Vector3 forward)
    {
        var o = scene.Create(name, crossroad.Object);
        o.Transform.Place(new Vector3(100, 0, 100) + forward * 12, Rotations.Look(forward));
        return o.Add<TrafficNode>(node => node.TrafficNodeCrosswalk = o.Add<TrafficNodeCrosswalk>(crosswalk =>
        {
            crosswalk.pedestrianNode1 = PedestrianNodeUtils.InstantiateTemplate(
                scene,
                PedestrianNodeUtils.NodeTemplate,
                o.Transform.Position,
                o.Transform);
            crosswalk.pedestrianNode2 = PedestrianNodeUtils.InstantiateTemplate(
                scene,
                PedestrianNodeUtils.NodeTemplate,
                o.Transform.Position,
                o.Transform);
        }));
    }
}
