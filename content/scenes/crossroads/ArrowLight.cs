using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>A green arrow beside the lamps of a light post. It lets the cars that turn go while all others of their road wait.</summary>
static class ArrowLight
{
    /// <summary>Of the head for left turns, as seen from the front, which looks to +z. The other one is its mirror image.</summary>
    const float Left = 0.5f, Right = 0.2f, Middle = (Left + Right) / 2, Height = 2.58f, Front = 0.29f;

    /// <summary>Between the green of one road and that of the other there is time for the arrow.</summary>
    public static readonly SharedLightStateContainer Cycles = new()
    {
        Name = "Arrow",
        stateArray =
        [
            new()
            {
                States = [new(LightState.Green, 14), new(LightState.Yellow, 3), new(LightState.Red, 30), new(LightState.RedYellow, 1)]
            },
            new()
            {
                States =
                [
                    new(LightState.Red, 27), new(LightState.RedYellow, 1),
                    new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)
                ]
            },
        ],
    };

    static readonly Color green = Color.Hex("32d35a");
    static readonly (Mesh Head, Mesh Lamp) left = (BuildHead(1), BuildLamp(1)), right = (BuildHead(-1), BuildLamp(-1));

    /// <summary>In the pause between the two roads, which comes after the green of the first and before that of the second.</summary>
    public static void AddForLeftTurn(RoadSegmentCreator crossroad, TrafficNode from) =>
        Add(crossroad, from, PathDirectionType.Left, left, start: from.TrafficLightHandler!.RelatedLightIndex == 0 ? 20 : -8, duration: 7);

    /// <summary>Into a side road while it has green, in a <see cref="TownLights"/> cycle: there nobody is in the way.</summary>
    public static void AddForRightTurn(RoadSegmentCreator crossroad, TrafficNode from) =>
        Add(crossroad, from, PathDirectionType.Right, right, start: 21, duration: 14);

    /// <param name="start">Seconds after the green of the arrow's road.</param>
    static void Add(
        RoadSegmentCreator crossroad,
        TrafficNode from,
        PathDirectionType direction,
        (Mesh Head, Mesh Lamp) look,
        float start,
        float duration)
    {
        var turn = from.Lanes.SelectMany(lane => lane.paths).First(path => path.DirectionType == direction);
        turn.TryToAddCustomLight();
        var arrow = crossroad.trafficLightCrossroad!.GetCustomLightSettings(turn)!;
        arrow.startTimeOffset = start;
        arrow.enabledDuration = duration;

        var post = crossroad
            .createdLights.Where(post =>
                post.TrafficLightFrames.Values.Any(group => group.TrafficLightFrames.Exists(frame => frame.HasYellowLight)))
            .MinBy(post => Vector3.Distance(post.Transform.Position, from.Transform.Position))!;
        Parts.Bodiless(post.Object, look.Head, CityMaterials.Plain);
        var group = turn.CustomLightHandler!;
        var frame = TrafficLightConverterUtils.CreateFrame(post, group.RelatedLightIndex);
        frame.greenLight = Parts.Bodiless(frame.Object, look.Lamp, TruckMaterials.Lamp);
        frame.greenLight.SetActive(false);
        post.AddFrame(group.RelatedLightIndex, frame);
        post.RebindHandler(group);
    }

    static Mesh BuildHead(int side)
    {
        var m = new MeshBuilder();
        var half = new Vector3((Left - Right) / 2, 0.17f, 0);
        var middle = new Vector3(Middle * side, Height, 0);
        m.Box(middle - half + new Vector3(0, 0, 0.05f), middle + half + new Vector3(0, 0, 0.28f), Palette.Dark);
        AddArrow(m, side, Front, green * 0.28f);
        return m.ToMesh("ArrowLight");
    }

    static Mesh BuildLamp(int side)
    {
        var m = new MeshBuilder();
        AddArrow(m, side, Front + 0.01f, green.WithAlpha(Surface.Lamp));
        return m.ToMesh("ArrowLightGreen");
    }

    static void AddArrow(MeshBuilder m, int side, float z, Color color)
    {
        m.Triangle(At(0.12f, 0), At(0, 0.11f), At(0, -0.11f), color);
        m.Quad(At(0, -0.04f), At(0, 0.04f), At(-0.12f, 0.04f), At(-0.12f, -0.04f), color);

        // Turned by half a circle, so that the faces still look to the front.
        Vector3 At(float x, float y) => new((Middle + x) * side, Height + y * side, z);
    }
}
