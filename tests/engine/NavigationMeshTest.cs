/*
 * Compares the navigation mesh with plain geometry: PlaceBoxes cuts random holes, RoomAt
 * calculates how far a place is from the nearest edge, and mapped locations and rays must agree
 * with it. Further tests lay outlines at other heights over the ground and search paths between
 * them. Changes to the mesh are followed by Update before it is queried; the agent test instead
 * uses the mesh of a host, which is stepped frame by frame.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Util;
using Xunit;

namespace Streethaul.Tests;

/// <summary>A square of 300 m, which consists of many tiles and has boxes on it.</summary>
public class NavigationMeshTest
{
    /// <summary>
    /// The mesh ends AgentRadius before each edge. Tolerance is the deviation from the calculated
    /// edge that the tests accept.
    /// </summary>
    const float Side = 300, AgentRadius = 0.3f, Tolerance = 0.06f; // metres
    static readonly Vector3 Extents = new(2, 5, 2);

    readonly Random random = new(1);
    readonly NavigationMesh mesh = new();

    public NavigationMeshTest() => mesh.Add(WalkableOutline.Rectangle(Vector2.Zero, new Vector2(Side)));

    [Fact]
    public void Boxes_remove_exactly_the_ground_on_which_they_stand()
    {
        // The second round replaces the boxes, so the holes of the first must have closed again.
        for (var round = 0; round < 2; round++)
        {
            var boxes = PlaceBoxes(700);
            for (var i = 0; i < 10_000; i++)
            {
                var place = Anywhere();
                // Positive where an agent's centre may stand: 0.5 m from a box leaves 0.2 m, while
                // 0.2 m from it gives -0.1 m.
                var room = RoomAt(place, boxes) - AgentRadius;
                if (MathF.Abs(room) < Tolerance)
                    continue;
                // The tiny horizontal extents keep a place inside a hole from being mapped to the
                // ground beside it.
                var isWalkable = mesh.MapLocation(place, new Vector3(0.01f, 1, 0.01f), 0).IsValid;
                Assert.True(
                    isWalkable == room > 0,
                    $"{place} is {room} m clear of everything, and {(isWalkable ? "" : "not ")}on the mesh.");
            }
        }
    }

    [Fact]
    public void A_ray_crosses_tiles_until_it_hits_a_box()
    {
        var boxes = PlaceBoxes(150);
        var hits = 0;
        for (var i = 0; i < 600; i++)
        {
            var from = Anywhere();
            var to = Anywhere();
            if (RoomAt(from, boxes) < AgentRadius + Tolerance)
                continue;
            var start = mesh.MapLocation(from, Extents, 0);
            var isHit = NavigationQuery.Raycast(start, to, -1, out var hit);
            // Without a hit the whole way to the target must be free.
            var free = isHit ? hit.Distance : Vector3.Distance(from, to);
            var direction = Vector3.Normalize(to - from);
            for (float distance = 0; distance < free; distance += 0.2f)
                Assert.True(
                    RoomAt(from + direction * distance, boxes) > AgentRadius - Tolerance,
                    $"From {from} to {to}: passes through a box after {distance} m.");
            if (!isHit)
                continue;
            hits++;
            // The ray has to stop between 0.24 and 0.51 m from an edge.
            Assert.InRange(RoomAt(hit.Position, boxes), AgentRadius - Tolerance, AgentRadius * 1.5f + Tolerance);
            Assert.True(Vector3.Dot(hit.Normal, direction) < 0);
        }
        // Enough rays must hit something, or the checks of position and normal would prove little.
        Assert.InRange(hits, 200, 600);
    }

    [Fact]
    public void The_ground_is_restored_when_a_box_is_removed()
    {
        PlaceBoxes(300);
        PlaceBoxes(0);
        // Both ends keep 1 m from the border, more than the agent's radius, so on an empty square
        // no ray may hit anything.
        for (var i = 0; i < 1000; i++)
            Assert.False(NavigationQuery.Raycast(mesh.MapLocation(Anywhere(), Extents, 0), Anywhere(), -1, out _));
    }

    [Fact]
    public void Agents_can_step_onto_a_kerb_but_not_onto_a_bridge()
    {
        mesh.Add(WalkableOutline.Rectangle(new Vector2(100, 0), new Vector2(110, Side), 0.15f, area: 1));
        mesh.Add(WalkableOutline.Rectangle(new Vector2(0, 50), new Vector2(Side, 60), 6));
        mesh.Update();
        var start = mesh.MapLocation(new Vector3(90, 0, 55), Extents, 0);
        Assert.False(NavigationQuery.Raycast(start, new Vector3(130, 0, 57), -1, out _));
        // The mask leaves out area 1, the kerb. The ray then stops at its edge, 100 - 90 = 10 m
        // from the start.
        Assert.True(NavigationQuery.Raycast(start, new Vector3(130, 0, 57), ~(1 << 1), out var kerb));
        Assert.Equal(10, kerb.Distance, 0.1f);
        Assert.Equal(0.15f, mesh.MapLocation(new Vector3(105, 1, 55), Extents, 0).Position.Y);
        // The nearest surface is chosen: from Y = 5 the bridge is 1 m away and the kerb 4.85 m.
        Assert.Equal(6, mesh.MapLocation(new Vector3(105, 5, 55), Extents, 0).Position.Y);
        // The bridge cannot be reached, so the search ends with a path that covers only part of
        // the way.
        Assert.Equal(
            PathQueryStatus.Success | PathQueryStatus.PartialResult,
            Search(start, mesh.MapLocation(new Vector3(130, 6, 55), Extents, 0)));
        Assert.Equal(PathQueryStatus.Success, Search(start, mesh.MapLocation(new Vector3(130, 0, 55), Extents, 0)));
    }

    [Fact]
    public void Steps_lead_up_to_a_deck_and_the_ground_below_stays_walkable()
    {
        const float rise = 0.4f, tread = 0.5f, height = 6; // metres
        mesh.Add(WalkableOutline.Rectangle(new Vector2(50, 50), new Vector2(200, 60), height));
        mesh.Add(WalkableOutline.Rectangle(new Vector2(50, 100), new Vector2(200, 110), height));
        // Fourteen steps lead down from 5.6 to 0.4 m and end at X = 207. They join only the deck
        // at Z = 50 to 60; the other one has none and must stay out of reach.
        for (var step = 1; step * rise < height; step++)
        {
            var start = 200 + tread * (step - 1);
            mesh.Add(WalkableOutline.Rectangle(new Vector2(start, 50), new Vector2(start + tread, 60), height - step * rise));
        }
        mesh.Update();
        var ground = mesh.MapLocation(new Vector3(230, 0, 55), Extents, 0);
        // A vertical extent of 1 m keeps the place on the deck from being mapped to the ground 6 m
        // below.
        Assert.Equal(PathQueryStatus.Success, Search(ground, mesh.MapLocation(new Vector3(100, height, 55), new(2, 1, 2), 0)));
        Assert.NotEqual(PathQueryStatus.Success, Search(ground, mesh.MapLocation(new Vector3(100, height, 105), new(2, 1, 2), 0)));
        foreach (var z in (float[])[55, 105])
            Assert.False(NavigationQuery.Raycast(
                mesh.MapLocation(new Vector3(100, 0, z - 20), new(2, 1, 2), 0), new Vector3(100, 0, z + 20), -1, out _));
    }

    [Fact]
    public void An_agent_is_led_round_a_wall_and_told_when_there_is_no_path()
    {
        using var host = new Host();
        NavigationMesh.Of(host).Add(WalkableOutline.Rectangle(Vector2.Zero, new Vector2(60)));
        SteeredAgent agent = null!;
        NavigationObstacle wall = null!;
        host.Load("yard", scene =>
        {
            agent = scene.Create("agent").Add<SteeredAgent>();
            agent.Transform.Position = new Vector3(30, 0, 10);
            wall = scene.Create("wall").Add<NavigationObstacle>(o =>
            {
                o.Carving = true;
                o.Size = new Vector3(40, 2, 1);
            });
            wall.Transform.Position = new Vector3(30, 0, 30);
        });
        host.Step(0.02f);
        host.Step(0.02f);
        var goal = new Vector3(30, 0, 50);
        agent.SetDestination(goal);
        // The straight way is 40 m, but the wall reaches from X = 10 to 50. Round one end it is 2
        // · √(20² + 19.5²) + 1 ≈ 56.9 m, and slightly more with the agent's radius.
        Assert.InRange(agent.RemainingDistance, 56, 58);
        for (var frame = 0; frame < 60 * 50 && Vector3.Distance(agent.NextPosition, goal) > 0.1f; frame++)
        {
            // The test moves the agent itself: 0.04 m per frame of 0.02 s is 2 m/s. The limit of
            // 3000 frames allows 120 m, about twice the path.
            agent.NextPosition += (agent.SteeringTarget - agent.NextPosition).Normalized() * 0.04f;
            host.Step(0.02f);
            Assert.True(agent.IsOnMesh);
            Assert.True(
                MathF.Abs(agent.NextPosition.Z - 30) > 0.5f || MathF.Abs(agent.NextPosition.X - 30) > 20,
                "The agent is led through the wall.");
        }
        Assert.False(ZVUtils.ReachedPath(agent), "The agent still moves.");
        agent.NextPosition = goal;
        host.Step(0.02f);
        host.Step(0.02f);
        Assert.True(ZVUtils.ReachedPath(agent));
        Assert.False(agent.HasPartialPath);
        Assert.Equal(goal.Z, agent.NextPosition.Z, 0.2f);

        // At 100 m the wall is wider than the ground and cuts it in two, so the way back can only
        // be partial.
        wall.Size = new Vector3(100, 2, 1);
        agent.SetDestination(new Vector3(30, 0, 10));
        for (var frame = 0; frame < 50; frame++)
            host.Step(0.02f);
        Assert.True(agent.HasPartialPath);
    }

    /// <summary>
    /// Works in portions until the query is finished. The status can combine flags, so a partial
    /// path does not equal plain Success.
    /// </summary>
    PathQueryStatus Search(NavigationLocation start, NavigationLocation end)
    {
        var query = new NavigationQuery(mesh, 5000);
        var status = query.BeginFindPath(start, end);
        while (status == PathQueryStatus.InProgress)
            status = query.UpdateFindPath(100);
        return status;
    }

    /// <summary>
    /// Each hole is registered under an object of its own, with which it can be removed later.
    /// </summary>
    readonly List<object> owners = [];

    /// <summary>Replaces all boxes.</summary>
    List<NavigationHole> PlaceBoxes(int count)
    {
        foreach (var owner in owners)
            mesh.SetHole(owner, null);
        owners.Clear();
        var boxes = new List<NavigationHole>();
        for (var i = 0; i < count; i++)
        {
            var size = new Vector3(Between(0.2f, 2), 1, Between(0.2f, 4));
            boxes.Add(new NavigationHole(Anywhere(), Rotations.Yaw(Between(0, 360)), size));
            owners.Add(new object());
            mesh.SetHole(owners[^1], boxes[^1]);
        }
        mesh.Update();
        return boxes;
    }

    /// <summary>The distance to the nearest edge of a box or of the ground, in metres.</summary>
    static float RoomAt(Vector3 place, List<NavigationHole> boxes)
    {
        var room = MathF.Min(MathF.Min(place.X, Side - place.X), MathF.Min(place.Z, Side - place.Z));
        foreach (var box in boxes)
        {
            // The place is turned into the box's own axes, where the sides are parallel to X and
            // Z. Height plays no part in the result.
            var beyond = Vector3.Abs(Vector3.Transform(place - box.Center, Quaternion.Conjugate(box.Rotation))) - box.HalfSize;
            // The larger excess counts: with half sizes 1 and 2, an offset of (1.5, 0) gives
            // max(0.5, -2) = 0.5. Inside the box both are negative, and so is the result. Off a
            // corner it is less than the straight distance: 0.3 and 0.4 give 0.4, not 0.5.
            room = MathF.Min(room, MathF.Max(beyond.X, beyond.Z));
        }
        return room;
    }

    Vector3 Anywhere() => new(Between(1, Side - 1), 0, Between(1, Side - 1));
    float Between(float least, float most) => least + (most - least) * (float)random.NextDouble();
}
