using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content;

/// <summary>A green arrow beside the lamps of a light post. Cars that turn may drive while all others on their road wait.</summary>
static class ArrowLight
{
    // ---- the lamp housing for left turns, in metres from the middle of the post ----

    const float Middle = 0.35f, HalfWidth = 0.15f, Height = 2.58f, HalfHeight = 0.17f, Front = 0.29f;

    /// <summary>Light cycles of two crossing roads. Between their greens is a pause that is long enough for the arrow.</summary>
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

    /// <summary>Housing and lamp of each arrow. They don't overlap, so that one post has room for all three.</summary>
    static readonly Dictionary<PathDirectionType, (Mesh Head, Mesh Lamp)> looks = new()
    {
        [PathDirectionType.Left] = Build(new(Middle, Height), Vector2.UnitX),
        [PathDirectionType.Forward] = Build(new(Middle, Height + 2 * HalfHeight), Vector2.UnitY),
        [PathDirectionType.Right] = Build(new(-Middle, Height), -Vector2.UnitX),
    };

    /// <summary>
    /// Adds an arrow that is lit in the pause between the two roads' greens: for the first road after its green, for the second before it.
    /// </summary>
    public static void AddForLeftTurn(RoadSegmentCreator crossroad, TrafficNode from) =>
        Add(crossroad, from, PathDirectionType.Left, start: from.TrafficLightHandler!.RelatedLightIndex == 0 ? 20 : -8, duration: 7);

    /// <summary>
    /// Adds an arrow that is lit while the side road has green in a <see cref="TownLights"/> cycle: no car crosses the turn then.
    /// </summary>
    public static void AddForRightTurn(RoadSegmentCreator crossroad, TrafficNode from) =>
        Add(crossroad, from, PathDirectionType.Right, start: 21, duration: 14);

    /// <param name="start">Seconds from the moment when the road with the arrow gets green to the moment when the arrow is lit.</param>
    static void Add(RoadSegmentCreator crossroad, TrafficNode from, PathDirectionType direction, float start, float duration)
    {
        var turn = from.Lanes.SelectMany(lane => lane.paths).First(path => path.DirectionType == direction);
        turn.TryToAddCustomLight();
        var arrow = crossroad.trafficLightCrossroad!.GetCustomLightSettings(turn)!;
        arrow.startTimeOffset = start;
        arrow.enabledDuration = duration;
        AddToPost(crossroad, turn);
    }

    /// <summary>Adds an arrow to the light post nearest to the start of the path. Does nothing if there is no post.</summary>
    public static void AddToPost(RoadSegmentCreator crossroad, Path path)
    {
        var posts = crossroad.createdLights.Where(post =>
            post.TrafficLightFrames.Values.Any(group => group.TrafficLightFrames.Exists(frame => frame.HasYellowLight)));
        if (posts.MinBy(post => Vector3.Distance(post.Transform.Position, path.SourceTrafficNode!.Transform.Position)) is not { } post)
            return;
        var look = looks[path.DirectionType];
        Parts.AddShadowless(post.Object, look.Head, CityMaterials.Plain);
        var group = path.CustomLightHandler!;
        var frame = TrafficLightConverterUtils.CreateFrame(post, group.RelatedLightIndex);
        frame.greenLight = Parts.AddShadowless(frame.Object, look.Lamp, TruckMaterials.Lamp);
        frame.greenLight.SetActive(false);
        post.AddFrame(group.RelatedLightIndex, frame);
        post.RebindHandler(group);
    }

    /// <param name="middle">Middle of the housing, seen from the front, which faces +z.</param>
    /// <param name="pointing">Direction of the arrow.</param>
    static (Mesh Head, Mesh Lamp) Build(Vector2 middle, Vector2 pointing) => (BuildHead(middle, pointing), BuildLamp(middle, pointing));

    static Mesh BuildHead(Vector2 middle, Vector2 pointing)
    {
        var m = new MeshBuilder();
        var half = new Vector3(HalfWidth, HalfHeight, 0);
        var place = new Vector3(middle, 0);
        m.Box(place - half + new Vector3(0, 0, 0.05f), place + half + new Vector3(0, 0, 0.28f), Palette.Dark);
        AddArrow(m, middle, pointing, Front, green * 0.28f);
        return m.ToMesh("ArrowLight");
    }

    static Mesh BuildLamp(Vector2 middle, Vector2 pointing)
    {
        var m = new MeshBuilder();
        AddArrow(m, middle, pointing, Front + 0.01f, green.WithAlpha(Surface.Lamp));
        return m.ToMesh("ArrowLightGreen");
    }

    static void AddArrow(MeshBuilder m, Vector2 middle, Vector2 pointing, float z, Color color)
    {
        m.Triangle(At(0.12f, 0), At(0, 0.11f), At(0, -0.11f), color);
        m.Quad(At(0, -0.04f), At(0, 0.04f), At(-0.12f, 0.04f), At(-0.12f, -0.04f), color);

        // The corners are rotated, not mirrored: mirrored faces would look to the back.
        Vector3 At(float x, float y) => new(middle + pointing * x + new Vector2(-pointing.Y, pointing.X) * y, z);
    }
}
