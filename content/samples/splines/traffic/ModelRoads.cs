using Streethaul.Splines;
using Streethaul.Splines.Examples.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>
/// A ring road, and two streets that cross inside it. Cars drive on the right. They turn right from the ring's inner lane into a street,
/// and right again from the street into this lane. So only this lane and the junction in the middle need traffic lights.
/// </summary>
sealed class ModelRoads
{
    public const float HalfX = 90, HalfZ = 56; // metres from the middle of the town to the middle of the ring road

    const float Lane = 1.75f, Corner = 24, Turn = 5;
    const float AtInnerX = HalfX - Lane, AtInnerZ = HalfZ - Lane;

    readonly Scene scene;

    /// <summary>The lanes on which vehicles drive.</summary>
    public List<Spline> Lanes { get; } = [];

    public ModelRoads(Scene scene)
    {
        this.scene = scene;
        AddSurface();
        var inner = Ring("Inner lane", -Lane, isClockwise: true);
        Lanes.Add(inner);
        Lanes.Add(Ring("Outer lane", Lane, isClockwise: false));
        // The numbers are those of the ring's points, clockwise from the south. Each side has two for the streets that leave and join it,
        // and then two for the corner.
        AddStreet("Northbound", inner, 0, 9, new(Lane, 0, Turn - AtInnerZ), new(Lane, 0, AtInnerZ - Turn));
        AddStreet("Southbound", inner, 8, 1, new(-Lane, 0, AtInnerZ - Turn), new(-Lane, 0, Turn - AtInnerZ));
        AddStreet("Eastbound", inner, 4, 13, new(Turn - AtInnerX, 0, -Lane), new(AtInnerX - Turn, 0, -Lane));
        AddStreet("Westbound", inner, 12, 5, new(AtInnerX - Turn, 0, Lane), new(Turn - AtInnerX, 0, Lane));
        foreach (var fork in (ReadOnlySpan<int>)[0, 4, 8, 12])
            AddLight(inner, AnchorOf(inner, fork).ZPosition - 0.5f, TrafficLight.State.GREEN, 4, 14, 0);
    }

    /// <summary>
    /// Returns a point of the ring. Number 0 is the ring's second point: the first one, where the ring is closed, can't be linked to other
    /// splines.
    /// </summary>
    static Segment AnchorOf(Spline ring, int number) => ring.GetSegmentAtIndex(number + 1);

    void AddSurface()
    {
        Ring("Ring road", 0, isClockwise: true).Lay(CityTemplates.StreetPiece);
        SplineBuilder.WithBends(scene, "Street", [(new(0, 0, -HalfZ), Vector3.UnitZ), (new(0, 0, HalfZ), Vector3.UnitZ)])
            .Lay(CityTemplates.StreetPiece);
        SplineBuilder.WithBends(scene, "Street", [(new(-HalfX, 0, 0), Vector3.UnitX), (new(HalfX, 0, 0), Vector3.UnitX)])
            .Lay(CityTemplates.StreetPiece);
        scene.Create(CityTemplates.JunctionCross);
        foreach (var (place, yaw) in (ReadOnlySpan<(Vector3, float)>)
            [(new(0, 0, -HalfZ), -90), (new(0, 0, HalfZ), 90), (new(-HalfX, 0, 0), 0), (new(HalfX, 0, 0), 180)])
            scene.Create(CityTemplates.JunctionT).Transform.Place(place, Rotations.Yaw(yaw));
    }

    /// <param name="outwards">Distance in metres from the middle of the road.</param>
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
        return SplineBuilder.WithBends(scene, name, knots, isRing: true);
    }

    /// <summary>Adds one lane of a street, from the point where it leaves the ring to the point where it joins it again.</summary>
    void AddStreet(string name, Spline ring, int from, int to, Vector3 start, Vector3 end)
    {
        var fork = AnchorOf(ring, from);
        var meeting = AnchorOf(ring, to);
        var along = (end - start).Normalized();
        var street = SplineBuilder.WithBends(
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
        // Without this, vehicles on the ring would turn into the end of the street.
        street.GetSegmentAtIndex(3).ignoreLink = true;

        var isFirst = MathF.Abs(along.Z) > 0.5f;
        var middle = street.GetSegmentAtIndex(1).ZPosition + Vector3.Distance(start, end) / 2;
        AddLight(street, middle - 6, isFirst ? TrafficLight.State.GREEN : TrafficLight.State.RED, 4, 14, isFirst ? 0 : 4);
        AddLight(street, street.GetSegmentAtIndex(2).ZPosition - 0.5f, TrafficLight.State.RED, 7, 11, 2);
    }

    static Vector3 PlaceOf(Segment segment) => segment.GetPosition(ControlHandle.ANCHOR, Space.World);

    /// <summary>
    /// Adds a traffic light. Green, red and two seconds of amber take 20 seconds at all lights, so that they stay synchronised. At least
    /// four seconds pass between two greens, in which the slowest vehicle leaves the junction. The light at a street's end has the longest
    /// green, so that its queue never reaches back to the junction.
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

/// <summary>Switches on the lamp for the current state of a traffic light.</summary>
sealed class ShowsLight : SceneComponent
{
    public TrafficLight Light = null!;

    /// <summary>One lamp for each state of the light, in the same order.</summary>
    public SceneObject[] Lamps = [];

    protected override void LateFrame()
    {
        for (var i = 0; i < Lamps.Length; i++)
            Lamps[i].SetActive(i == (int)Light.state);
    }
}
