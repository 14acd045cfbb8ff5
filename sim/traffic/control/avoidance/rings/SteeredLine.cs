using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Traffic;

/// <summary>The places in which a car will stand, one after the other, if it follows its path or backs up to a point.</summary>
static class SteeredLine
{
    /// <summary>Metres from one place to the next.</summary>
    internal const float Step = 0.5f;

    /// <summary>Metres on which a car turns into a new direction.</summary>
    const float TurningDistance = 2.7f;

    /// <summary>The radius of a car's tightest bend: in metres, and for long vehicles as a share of their length.</summary>
    const float TightestBend = 4, TightestBendOfLength = 0.8f;

    /// <summary>Metres from a waypoint at which a car steers to the next one.</summary>
    const float Reached = 1.5f;

    internal static List<BodyOnGround> Ahead(PathGraphSystem.Singleton graph, in CarHashData car, float metres)
    {
        List<BodyOnGround> places = [BodyOnGround.Of(car)];
        var nodes = graph.GetRouteNodes(car.PathIndex);
        var next = Math.Clamp(car.LocalPathNodeIndex, 1, nodes.Length - 1);
        var isOnNextPath = false;
        while (places.Count <= metres / Step)
        {
            var backwards = nodes[next - 1].ForwardNodeDirectionType == PathForwardType.Backward;
            while (Vector3.Distance(nodes[next].Position.Flat(), places[^1].Position) < Reached)
            {
                if (++next < nodes.Length)
                    continue;
                if (isOnNextPath || !graph.Exist(car.NextPathIndex))
                    return StraightOn(places, metres);
                nodes = graph.GetRouteNodes(car.NextPathIndex);
                next = 1;
                isOnNextPath = true;
            }
            var point = backwards ? null : WayBack.Find(
                nodes[next - 1].Position.Flat(),
                nodes[next].Position.Flat(),
                places[^1].Position,
                places[^1].Forward,
                speed: 0);
            places.Add(Next(places[^1], point ?? nodes[next].Position.Flat(), backwards));
        }
        return places;
    }

    internal static List<BodyOnGround> Back(in CarHashData car, Vector3 point, float metres)
    {
        List<BodyOnGround> places = [BodyOnGround.Of(car)];
        while (places.Count <= metres / Step)
            places.Add(Next(places[^1], point.Flat(), backwards: !car.HasState(State.BacksUp)));
        return places;
    }

    static List<BodyOnGround> StraightOn(List<BodyOnGround> places, float metres)
    {
        var direction = places.Count > 1 ? (places[^1].Position - places[^2].Position).Normalized() : places[^1].Forward;
        while (places.Count <= metres / Step)
            places.Add(places[^1] with { Position = places[^1].Position + direction * Step });
        return places;
    }

    static BodyOnGround Next(in BodyOnGround place, Vector3 point, bool backwards)
    {
        var tightest = Step / MathF.Max(TightestBend, 2 * place.Extents.Z * TightestBendOfLength);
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
