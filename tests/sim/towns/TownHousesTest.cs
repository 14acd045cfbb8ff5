/*
 * Builds towns with awkward streets and checks where their houses, doors and ground end up. Build
 * lets a test add its pieces and then finishes the town, which is when the houses are placed. Most
 * tests turn walkways, lanes or outlines into rows of points less than 1 m apart with
 * PointsBetween, and assert that IsInside finds none of them in a house. Ranges for the number of
 * houses go with these checks, as a town without houses would pass them too.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;
using Xunit;

namespace Streethaul.Tests.Sim;

/// <summary>The houses and the ground of towns whose streets are long or bent.</summary>
public sealed class TownHousesTest : IDisposable
{
    /// <summary>
    /// xUnit creates an instance of the class for each test, so every test has a host of its own,
    /// which Dispose ends.
    /// </summary>
    readonly Host host = new();

    public void Dispose() => host.Dispose();

    /// <summary>There used to be houses only along dead straight streets: five in this town.</summary>
    [Fact]
    public void Houses_line_bent_streets_and_stand_in_nobodys_way()
    {
        var town = Build(static town =>
        {
            // Three roads with bends join the arms of a roundabout to those of a turned crossroad;
            // the points in brackets are where they bend.
            var ring = town.Roundabout(-60, 60);
            var junction = town.Crossroad(60, 40, yaw: 20);
            town.Road(ring.East, [new(-5, 85), new(20, 75)], junction.West);
            town.Road(ring.North, [new(-60, 130), new(0, 170), new(90, 150), new(110, 90)], junction.North);
            town.Road(ring.South, [new(-90, -10), new(-100, -60), new(-40, -110), new(20, -90), new(90, -60)], junction.South);
            town.Bench(-16, -108);
        });
        var houses = Houses;
        Assert.InRange(houses.Length, 80, 120);

        // Everywhere that people walk or cars drive, as points. Lanes are given by waypoints that
        // can be far apart, so the stretches between them are filled in.
        Vector3[] ways =
        [
            .. WalkwaysOf(town),
            .. TownPieces.PathsOf(town.Roads).SelectMany(lane => lane.WaypointPositions.Zip(lane.WaypointPositions.Skip(1), PointsBetween))
                .SelectMany(static points => points),
        ];
        // The way from a door to the one node it is connected with must not cross the asphalt.
        var asphalt = new RoadSurface(TownPieces.PathsOf(town.Roads), []);
        Assert.All(
            town.Roads.Object.GetInChildren<PedestrianNode>().Where(static node => node.PedestrianNodeType == PedestrianNodeType.House),
            door => Assert.DoesNotContain(
                PointsBetween(door.Transform.Position, door.DefaultConnectedPedestrianNodes.Single().Transform.Position),
                asphalt.Contains));
        foreach (var house in houses)
        {
            Assert.DoesNotContain(ways, point => IsInside(house, point));
            // Each pair is compared both ways round. A small house wholly inside a large one shows
            // only when the large one is tested against the small one's outline, not the reverse.
            Assert.DoesNotContain(houses, other => other != house && OutlineOf(other).Any(point => IsInside(house, point)));
        }
    }

    /// <summary>People walk straight from one road to the next there, far from the bend of the asphalt.</summary>
    [Fact]
    public void No_house_stands_where_people_cut_the_corner_of_a_wide_junction()
    {
        var town = Build(static town =>
        {
            // Two straight roads at right angles to each other, whose facing ends lie far apart.
            TrafficNode[] ends =
                [town.Piece(RoadSegmentType.StraightRoad, -30, -60).North, town.Piece(RoadSegmentType.StraightRoad, 30, 10, yaw: 90).West];
            // The junction is made without the town's own methods, so it has to be put below the
            // town's roads by hand; WalkwaysOf searches only there.
            RoadSceneUtils.CreateIntersectionWithTemplate(town.Placer.RoadSegmentCreatorTemplate!, ends, null, autoMerge: true)
                .Transform.SetParent(town.Roads.Transform);
        });
        Assert.InRange(Houses.Length, 10, 30);
        Assert.All(Houses, house => Assert.DoesNotContain(WalkwaysOf(town), point => IsInside(house, point)));
    }

    /// <summary>The first footpath ends behind the houses, and the second leads from its middle to the street in the north.</summary>
    [Fact]
    public void No_house_stands_between_the_end_of_a_footpath_and_the_walkway_that_it_joins()
    {
        var town = Build(static town =>
        {
            // Four crossroads form a block of 110 m, with both footpaths inside it.
            foreach (var x in (float[])[0, 110])
                foreach (var z in (float[])[0, 110])
                    town.Crossroad(x, z);
            town.Footpath(new(40, 55), new(70, 55));
            town.Footpath(new(55, 60), new(55, 75), new(55, 85));
        });
        var ways = WalkwaysOf(town);
        // The second footpath ends at z = 85. A point near z = 95 proves that it was joined to the
        // street; without that, the check of the houses would miss the very stretch in question.
        Assert.Contains(ways, point => Vector3.Distance(point, town.At(55, 95)) < 2);
        Assert.InRange(Houses.Length, 40, 60);
        Assert.All(Houses, house => Assert.DoesNotContain(ways, point => IsInside(house, point)));
    }

    [Fact]
    public void Houses_leave_room_for_a_broad_walkway_between_them()
    {
        const float width = 3;
        var town = Build(static town =>
        {
            var street = town.Piece(RoadSegmentType.StraightRoad, 0, 0, set: static street => street.crossroadWidth = 60).Creator;
            // Two nodes 35 m apart, joined by hand into a walkway that leads away from the street.
            var (from, to) = (TownWalkways.Put(town.At(5, 0), street), TownWalkways.Put(town.At(40, 0), street));
            from.MaxPathWidth = to.MaxPathWidth = width;
            from.AddConnection(to);
        });
        Vector3[] edges = [.. from z in (float[])[-width, width] from point in PointsBetween(town.At(5, z), town.At(40, z)) select point];
        Assert.InRange(Houses.Length, 10, 30);
        Assert.All(Houses, house => Assert.DoesNotContain(edges, point => IsInside(house, point)));
    }

    /// <summary>The ground used to end 400 m from the middle, and then behind the hills. Cars fell off it.</summary>
    [Fact]
    public void There_is_ground_below_the_farthest_street_and_behind_the_hills()
    {
        var town = Build(static town =>
        {
            town.Crossroad(0, 0);
            town.Crossroad(0, 1100);
        });
        var physics = PhysicsWorld.Of(host);
        // No step has run since the town was built, so the physics is brought up to date by hand
        // before rays are cast.
        physics.Sync();
        var places = town.Roads.Object.GetInChildren<TrafficNode>().Select(static node => node.Transform.Position);
        // The rays go from 1 m above to 1 m below each place and hit only the ground layer, so a
        // road surface can't stand in for missing ground. The extra point at 4000 m lies behind
        // the hills.
        Assert.All(places.Append(town.At(0, 4000)), place => Assert.True(
            physics.Raycast(place + Vector3.UnitY, -Vector3.UnitY, 2, out _, Layers.Mask(Layers.Ground)),
            $"There is no ground at {place}."));
    }

    [Fact]
    public void People_go_in_and_out_where_a_house_has_its_door()
    {
        var town = Build(static town => town.Crossroad(0, 0));
        var houses = Houses;
        var doors = town.Roads.Object.GetInChildren<PedestrianNode>().Where(node => node.PedestrianNodeType == PedestrianNodeType.House);
        Assert.All(doors, node =>
        {
            // A door node doesn't refer to its house, so the nearest one is taken.
            var house = houses.MinBy(house => Vector3.Distance(house.Transform.Position, node.Transform.Position))!;
            var before = house.Transform.ToLocal(node.Transform.Position);
            // Picks the vertices of the door from the mesh: those below 2.4 m that stand out more
            // than 7 cm from the front wall. For a house 10 m deep these have Z above 5.07. Their
            // middle has to be at the X of the node.
            var onFront = house.Get<MeshRenderer>()!.Mesh!.Positions.Where(point => point.Y < 2.4f && point.Z > house.Size.Z / 2 + 0.07f);
            Assert.Equal(before.X, Bounds.Around([.. onFront]).Center.X, tolerance: 0.01f);
        });
    }

    [Fact]
    public void A_camera_that_flies_into_the_hills_rises_with_them()
    {
        var town = Build(static town => town.Crossroad(0, 0));
        var camera = TownScene.AddCamera(town.Root.Scene).Transform;
        host.StepFor(0.2f);
        // Puts the camera 2 m above the level of the town at a place where the hills are higher,
        // so it would be inside them unless something lifts it.
        camera.Position = town.At(30, 700) + new Vector3(0, 2, 0);
        host.StepFor(0.2f);
        Assert.InRange(camera.Position.Y, 15, 200);
    }

    /// <summary>
    /// Searches the scene anew on every use; houses are told from other boxes by the name of their
    /// object.
    /// </summary>
    BoxCollider[] Houses => [.. host.FindAll<BoxCollider>().Where(box => box.Object.Name == TownHouses.Name)];

    /// <summary>
    /// The straight lines between connected pedestrian nodes, which is how people walk. Only the
    /// default connections are followed.
    /// </summary>
    static Vector3[] WalkwaysOf(Town town) =>
    [
        .. from node in town.Roads.Object.GetInChildren<PedestrianNode>()
           from other in node.DefaultConnectedPedestrianNodes
           from point in PointsBetween(node.Transform.Position, other.Transform.Position)
           select point,
    ];

    /// <summary>
    /// The pieces are added while the scene loads and before Finish, as nothing can be added to a
    /// finished town.
    /// </summary>
    Town Build(Action<Town> add)
    {
        Town town = null!;
        host.Load("Town", scene =>
        {
            town = new Town(scene);
            add(town);
            town.Finish();
        });
        return town;
    }

    static IEnumerable<Vector3> PointsBetween(Vector3 from, Vector3 to)
    {
        // One more than the whole metres keeps the spacing below 1 m: 4.5 m gives 5 steps of 0.9
        // m, and so 6 points. Two equal points give 1 step, so the division below is never by
        // zero.
        var steps = (int)Vector3.Distance(from, to) + 1;
        return Enumerable.Range(0, steps + 1).Select(i => Vector3.Lerp(from, to, i / (float)steps));
    }

    static IEnumerable<Vector3> OutlineOf(BoxCollider house)
    {
        var half = house.Size / 2;
        // The corners go round in order, so joining each to the next, and the last to the first,
        // gives the four walls and no diagonal.
        Vector3[] corners = [new(-half.X, 0, -half.Z), new(-half.X, 0, half.Z), half with { Y = 0 }, new(half.X, 0, -half.Z)];
        return corners.SelectMany((corner, i) => PointsBetween(corner, corners[(i + 1) % 4])).Select(house.Transform.ToWorld);
    }

    /// <summary>
    /// Points are given at ground level, right at the lower face of the box. Raised by 1 m, they
    /// lie clearly within its height.
    /// </summary>
    static bool IsInside(BoxCollider house, Vector3 point) =>
        new Bounds(house.Center, house.Size).Contains(house.Transform.ToLocal(point + Vector3.UnitY));
}
