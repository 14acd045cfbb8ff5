using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>A green arrow beside the lamps of a light post. It lets the cars that turn left go while all others wait.</summary>
static class ArrowLight
{
    const float Start = -8, Duration = 7; // seconds, counted from the green of the arrow's road

    /// <summary>Of the head, as seen from the front, which looks to +z.</summary>
    const float Left = 0.5f, Right = 0.2f, Middle = (Left + Right) / 2, Height = 2.58f, Front = 0.29f;

    /// <summary>Between the green of one road and that of the other there is time for the arrow.</summary>
    public static readonly SharedLightStateContainer Cycles = new()
    {
        Name = "Arrow",
        stateArray =
        [
            new() { States = [new(LightState.Green, 14), new(LightState.Yellow, 3), new(LightState.Red, 30), new(LightState.RedYellow, 1)] },
            new() { States = [new(LightState.Red, 27), new(LightState.RedYellow, 1), new(LightState.Green, 15), new(LightState.Yellow, 3), new(LightState.Red, 2)] },
        ],
    };

    static readonly Color green = Color.Hex("32d35a");
    static readonly Mesh head = BuildHead();
    static readonly Mesh lamp = BuildLamp();

    public static void AddForLeftTurn(RoadSegmentCreator crossroad, TrafficNode from)
    {
        var turn = from.Lanes.SelectMany(lane => lane.paths).First(path => path.DirectionType == PathDirectionType.Left);
        turn.TryToAddCustomLight();
        var arrow = crossroad.trafficLightCrossroad!.GetCustomLightSettings(turn)!;
        (arrow.startTimeOffset, arrow.enabledDuration) = (Start, Duration);

        var post = crossroad.createdLights.Where(post => post.TrafficLightFrames.Values.Any(group => group.TrafficLightFrames.Exists(frame => frame.HasYellowLight)))
            .MinBy(post => Vector3.Distance(post.Transform.Position, from.Transform.Position))!;
        Parts.Bodiless(post.Object, head, CityMaterials.Plain);
        var group = turn.CustomLightHandler!;
        var frame = TrafficLightConverterUtils.CreateFrame(post, group.RelatedLightIndex);
        frame.greenLight = Parts.Bodiless(frame.Object, lamp, TruckMaterials.Lamp);
        frame.greenLight.SetActive(false);
        post.AddFrame(group.RelatedLightIndex, frame);
        post.RebindHandler(group);
    }

    static Mesh BuildHead()
    {
        var m = new MeshBuilder();
        m.Box(new(Right, Height - 0.17f, 0.05f), new(Left, Height + 0.17f, 0.28f), Palette.Dark);
        AddArrow(m, Front, green * 0.28f);
        return m.ToMesh("ArrowLight");
    }

    static Mesh BuildLamp()
    {
        var m = new MeshBuilder();
        AddArrow(m, Front + 0.01f, green.WithAlpha(Surface.Lamp));
        return m.ToMesh("ArrowLightGreen");
    }

    static void AddArrow(MeshBuilder m, float z, Color color)
    {
        m.Triangle(At(0.12f, 0), At(0, 0.11f), At(0, -0.11f), color);
        m.Quad(At(0, -0.04f), At(0, 0.04f), At(-0.12f, 0.04f), At(-0.12f, -0.04f), color);

        Vector3 At(float x, float y) => new(Middle + x, Height + y, z);
    }
}
