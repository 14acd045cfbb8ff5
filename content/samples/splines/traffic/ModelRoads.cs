using Streethaul.Splines;
using Streethaul.Splines.Examples.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>
/// A ring road and two streets that cross in it. One drives on the right; from the ring's inner lane one turns off to the
/// right, and from a street one turns back into it. So only that lane and the crossing in the middle need lights.
/// </summary>
sealed class ModelRoads
{
    /// <summary>From the middle of the town to the middle of the ring road.</summary>
    public const float HalfX = 90, HalfZ = 56;

    const float Lane = 1.75f, Corner = 24, Turn = 5;
    const float AtInnerX = HalfX - Lane, AtInnerZ = HalfZ - Lane;

    readonly Scene scene;

    /// <summary>Where vehicles drive.</summary>
    public List<Spline> Lanes { get; } = [];

    public ModelRoads(Scene scene)
    {
        this.scene = scene;
        AddSurface();
        var inner = Ring("Inner lane", -Lane, isClockwise: true);
        Lanes.Add(inner);
        Lanes.Add(Ring("Outer lane", Lane, isClockwise: false));
        // The ring's anchors, clockwise from the south: two where one turns off and in again, then two round the corner.
        AddStreet("Northbound", inner, 0, 9, new(Lane, 0, Turn - AtInnerZ), new(Lane, 0, AtInnerZ - Turn));
        AddStreet("Southbound", inner, 8, 1, new(-Lane, 0, AtInnerZ - Turn), new(-Lane, 0, Turn - AtInnerZ));
        AddStreet("Eastbound", inner, 4, 13, new(Turn - AtInnerX, 0, -Lane), new(AtInnerX - Turn, 0, -Lane));
        AddStreet("Westbound", inner, 12, 5, new(AtInnerX - Turn, 0, Lane), new(Turn - AtInnerX, 0, Lane));
        foreach (var fork in (ReadOnlySpan<int>)[0, 4, 8, 12])
            AddLight(inner, AnchorOf(inner, fork).ZPosition - 0.5f, TrafficLight.State.GREEN, 4, 14, 0);
    }

    /// <summary>The ring's first anchor lies in its south-eastern corner, so that nothing is linked where it is closed.</summary>
    static Segment AnchorOf(Spline ring, int number) => ring.GetSegmentAtIndex(number + 1);

    void AddSurface()
    {
        Ring("Ring road", 0, isClockwise: true).Lay(CityTemplates.StreetPiece);
        Courses.WithBends(scene, "Street", [(new(0, 0, -HalfZ), Vector3.UnitZ), (new(0, 0, HalfZ), Vector3.UnitZ)])
            .Lay(CityTemplates.StreetPiece);
        Courses.WithBends(scene, "Street", [(new(-HalfX, 0, 0), Vector3.UnitX), (new(HalfX, 0, 0), Vector3.UnitX)])
            .Lay(CityTemplates.StreetPiece);
        scene.Create(CityTemplates.JunctionCross);
        foreach (var (place, yaw) in (ReadOnlySpan<(Vector3, float)>)
            [(new(0, 0, -HalfZ), -90), (new(0, 0, HalfZ), 90), (new(-HalfX, 0, 0), 0), (new(HalfX, 0, 0), 180)])
            scene.Create(CityTemplates.JunctionT).Transform.Place(place, Rotations.Yaw(yaw));
    }

    /// <param name="outwards">From the middle of the road.</param>
    Spline Ring(string name, float outwards, bool isClockwise)
    {
        var x = HalfX + outwards;
        var z = HalfZ + outwards;
        var r = Corner + outwards;
        var fork = Lane + Turn;
        Vector3 east = Vector3.UnitX, north = Vector3.UnitZ;
        (Vector3 Place, Vector3 Along)[] knots =
        [
            (new(x - r, 0, -z), -east), (new(fork, 0, -z), -east), (new(-fork, 0, -z), -east), (new(r - x, 0, -z), -east),
            (new(-x, 0, r - z), north), (new(-x, 0, -fork), north), (new(-x, 0, fork), north), (new(-x, 0, z - r), north),
            (new(r - x, 0, z), east), (new(-fork, 0, z), east), (new(fork, 0, z), east), (new(x - r, 0, z), east),
            (new(x, 0, z - r), -north), (new(x, 0, fork), -north), (new(x, 0, -fork), -north), (new(x, 0, r - z), -north),
        ];
        if (!isClockwise)
            knots = [.. knots.Reverse().Select(k => (k.Place, -k.Along))];
        return Courses.WithBends(scene, name, knots, isRing: true);
    }

    /// <summary>One lane of a street, from where it leaves the ring to where it comes back.</summary>
    void AddStreet(string name, Spline ring, int from, int to, Vector3 start, Vector3 end)
    {
        var fork = AnchorOf(ring, from);
        var meeting = AnchorOf(ring, to);
        var along = (end - start).Normalized();
        var street = Courses.WithBends(
            scene,
            name,
            [
                (PlaceOf(fork), fork.GetDirection(Space.World)),
                (start, along),
                (end, along),
                (PlaceOf(meeting), meeting.GetDirection(Space.World))
            ]);
        Lanes.Add(street);
        fork.AddSegmentLink(street.GetSegmentAtIndex(0));
        meeting.AddSegmentLink(street.GetSegmentAtIndex(3));
        // Nobody turns into a street at its end.
        street.GetSegmentAtIndex(3).ignoreLink = true;

        var isFirst = MathF.Abs(along.Z) > 0.5f;
        var middle = street.GetSegmentAtIndex(1).ZPosition + Vector3.Distance(start, end) / 2;
        AddLight(street, middle - 6, isFirst ? TrafficLight.State.GREEN : TrafficLight.State.RED, 4, 14, isFirst ? 0 : 4);
        AddLight(street, street.GetSegmentAtIndex(2).ZPosition - 0.5f, TrafficLight.State.RED, 7, 11, 2);
    }

    static Vector3 PlaceOf(Segment segment) => segment.GetPosition(ControlHandle.ANCHOR, Space.World);

    /// <summary>
    /// Green, red and two seconds of amber are 20 seconds for all, so those that take turns stay in step. Between two greens lie four
    /// seconds or more, in which the slowest vehicle leaves the crossing. A street's end has the longest green: it lets out more than
    /// the crossing behind it lets in, so no queue reaches back there.
    /// </summary>
    void AddLight(Spline lane, float z, TrafficLight.State state, float green, float red, float passed)
    {
        const float toKerb = 2.6f;
        var o = scene.Create("TrafficLight");
        lane.CreateFollower(o, new(0, 0, z), Quaternion.Identity);
        var light = o.Add<TrafficLight>(l =>
        {
            l.state = state;
            l.greenLightTime = green;
            l.redLightTime = red;
            l.stateTimer = passed;
        });
        var post = Parts.AddMesh(o, TrafficLightModel.OnLamp, CityMaterials.Plain, new(toKerb, 0, 0));
        post.Transform.LocalRotation = Rotations.Yaw(180);
        post.Add<ShowsLight>(s =>
        {
            s.Light = light;
            s.Lamps = Array.ConvertAll([TrafficLightModel.Green, TrafficLightModel.Red, TrafficLightModel.Amber],
                mesh => Parts.AddShadowless(post, mesh, TruckMaterials.Lamp));
        });
    }
}

/// <summary>Lights one of three lamps.</summary>
sealed class ShowsLight : SceneComponent
{
    public TrafficLight Light = null!;

    /// <summary>In the order of the light's states.</summary>
    public SceneObject[] Lamps = [];

    protected override void LateFrame()
    {
        for (var i = 0; i < Lamps.Length; i++)
            Lamps[i].SetActive(i == (int)Light.state);
    }
}
