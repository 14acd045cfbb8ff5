using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>A green arrow beside the lamps of a light post. It lets the cars that turn go while all others of their road wait.</summary>
static class ArrowLight
{
    /// <summary>Of the head for left turns, beside the lamps of the post.</summary>
    const float Middle = 0.35f, HalfWidth = 0.15f, Height = 2.58f, HalfHeight = 0.17f, Front = 0.29f;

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

    /// <summary>One beside the other, so that a post has room for all of them.</summary>
    static readonly Dictionary<PathDirectionType, (Mesh Head, Mesh Lamp)> looks = new()
    {
        [PathDirectionType.Left] = Build(new(Middle, Height), Vector2.UnitX),
        [PathDirectionType.Forward] = Build(new(Middle, Height + 2 * HalfHeight), Vector2.UnitY),
        [PathDirectionType.Right] = Build(new(-Middle, Height), -Vector2.UnitX),
    };

    /// <summary>In the pause between the two roads, which comes after the green of the first and before that of the second.</summary>
    public static void AddForLeftTurn(RoadSegmentCreator crossroad, TrafficNode from) =>
        Add(crossroad, from, PathDirectionType.Left, start: from.TrafficLightHandler!.RelatedLightIndex == 0 ? 20 : -8, duration: 7);

    /// <summary>Into a side road while it has green, in a <see cref="TownLights"/> cycle: there nobody is in the way.</summary>
    public static void AddForRightTurn(RoadSegmentCreator crossroad, TrafficNode from) =>
        Add(crossroad, from, PathDirectionType.Right, start: 21, duration: 14);

    /// <param name="start">Seconds after the green of the arrow's road.</param>
    static void Add(RoadSegmentCreator crossroad, TrafficNode from, PathDirectionType direction, float start, float duration)
    {
        var turn = from.Lanes.SelectMany(lane => lane.paths).First(path => path.DirectionType == direction);
        turn.TryToAddCustomLight();
        var arrow = crossroad.trafficLightCrossroad!.GetCustomLightSettings(turn)!;
        arrow.startTimeOffset = start;
        arrow.enabledDuration = duration;
        PutUp(crossroad, turn);
    }

    /// <summary>On the post for the cars that come to the path's node, if there is one.</summary>
    public static void PutUp(RoadSegmentCreator crossroad, Path path)
    {
        var posts = crossroad.createdLights.Where(post =>
            post.TrafficLightFrames.Values.Any(group => group.TrafficLightFrames.Exists(frame => frame.HasYellowLight)));
        if (posts.MinBy(post => Vector3.Distance(post.Transform.Position, path.SourceTrafficNode!.Transform.Position)) is not { } post)
            return;
        var look = looks[path.DirectionType];
        Parts.Bodiless(post.Object, look.Head, CityMaterials.Plain);
        var group = path.CustomLightHandler!;
        var frame = TrafficLightConverterUtils.CreateFrame(post, group.RelatedLightIndex);
        frame.greenLight = Parts.Bodiless(frame.Object, look.Lamp, TruckMaterials.Lamp);
        frame.greenLight.SetActive(false);
        post.AddFrame(group.RelatedLightIndex, frame);
        post.RebindHandler(group);
    }

    /// <param name="middle">Of the head, as seen from the front, which looks to +z.</param>
    /// <param name="points">To where the arrow points.</param>
    static (Mesh Head, Mesh Lamp) Build(Vector2 middle, Vector2 points) => (BuildHead(middle, points), BuildLamp(middle, points));

    static Mesh BuildHead(Vector2 middle, Vector2 points)
    {
        var m = new MeshBuilder();
        var half = new Vector3(HalfWidth, HalfHeight, 0);
        var place = new Vector3(middle, 0);
        m.Box(place - half + new Vector3(0, 0, 0.05f), place + half + new Vector3(0, 0, 0.28f), Palette.Dark);
        AddArrow(m, middle, points, Front, green * 0.28f);
        return m.ToMesh("ArrowLight");
    }

    static Mesh BuildLamp(Vector2 middle, Vector2 points)
    {
        var m = new MeshBuilder();
        AddArrow(m, middle, points, Front + 0.01f, green.WithAlpha(Surface.Lamp));
        return m.ToMesh("ArrowLightGreen");
    }

    static void AddArrow(MeshBuilder m, Vector2 middle, Vector2 points, float z, Color color)
    {
        m.Triangle(At(0.12f, 0), At(0, 0.11f), At(0, -0.11f), color);
        m.Quad(At(0, -0.04f), At(0, 0.04f), At(-0.12f, 0.04f), At(-0.12f, -0.04f), color);

        // Turned, not mirrored, so that the faces still look to the front.
        Vector3 At(float x, float y) => new(middle + points * x + new Vector2(-points.Y, points.X) * y, z);
    }
}
