using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// The places in which a car will stand, one after the other, if it follows its path or backs up to a point. The first one is where it
/// stands now.
/// </summary>
static class SteeredLine
{
    /// <summary>Metres from one place to the next.</summary>
    internal const float Step = 0.5f;

    /// <summary>Metres on which a car turns into a new direction.</summary>
    const float TurningDistance = 2.7f;

    /// <summary>Metres from a waypoint at which a car steers to the next one.</summary>
    const float Reached = 1.5f;

    /// <summary>The number of places on some metres.</summary>
    internal static int PlacesOn(float metres) => Math.Max((int)(metres / Step) + 1, 1);

    internal static void Ahead(PathGraphSystem.Singleton graph, in CarHashData car, Span<BodyOnGround> places)
    {
        places[0] = BodyOnGround.Of(car);
        var nodes = graph.GetRouteNodes(car.PathIndex);
        var next = Math.Clamp(car.LocalPathNodeIndex, 1, nodes.Length - 1);
        var isOnNextPath = false;
        for (var i = 1; i < places.Length; i++)
        {
            ref readonly var last = ref places[i - 1];
            var backwards = nodes[next - 1].ForwardNodeDirectionType == PathForwardType.Backward;
            while (Vector3.Distance(nodes[next].Position.Flat(), last.Position) < Reached)
            {
                if (++next < nodes.Length)
                    continue;
                if (isOnNextPath || !graph.Exist(car.NextPathIndex))
                {
                    StraightOn(places, i);
                    return;
                }
                nodes = graph.GetRouteNodes(car.NextPathIndex);
                next = 1;
                isOnNextPath = true;
            }
            var point = backwards ? null : WayBack.Find(
                nodes[next - 1].Position.Flat(),
                nodes[next].Position.Flat(),
                last.Position,
                last.Forward,
                speed: 0);
            places[i] = Next(last, point ?? nodes[next].Position.Flat(), backwards);
        }
    }

    internal static void Back(in CarHashData car, Vector3 point, Span<BodyOnGround> places)
    {
        places[0] = BodyOnGround.Of(car);
        for (var i = 1; i < places.Length; i++)
            places[i] = Next(places[i - 1], point.Flat(), backwards: !car.HasState(State.BacksUp));
    }

    /// <param name="next">The index of the first place that is missing.</param>
    static void StraightOn(Span<BodyOnGround> places, int next)
    {
        var direction = next > 1 ? (places[next - 1].Position - places[next - 2].Position).Normalized() : places[0].Forward;
        for (var i = next; i < places.Length; i++)
            places[i] = places[i - 1] with { Position = places[i - 1].Position + direction * Step };
    }

    static BodyOnGround Next(in BodyOnGround place, Vector3 point, bool backwards)
    {
        var tightest = Step / (backwards ? SmallestRadius.Backwards(place.Extents) : SmallestRadius.Forwards(place.Extents));
        var direction = backwards ? -place.Forward : place.Forward;
        var toPoint = (point - place.Position).Normalized();
        var right = new Vector3(direction.Z, 0, -direction.X);
        var aside = Vector3.Dot(toPoint, right);
        if (Vector3.Dot(toPoint, direction) < 0)
            aside = MathF.CopySign(1, aside);
        direction = (direction + right * Math.Clamp(aside * Step / TurningDistance, -tightest, tightest)).Normalized();
        return place with { Position = place.Position + direction * Step, Forward = backwards ? -direction : direction };
    }
}
