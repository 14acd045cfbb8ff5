using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Keeps bends free for long vehicles, which need a part of the oncoming lane there. Whoever comes towards one waits before the bend. If he
/// can't stop any more, or already stands there, the long vehicle waits for him. Otherwise they would meet in the bend, and one would have
/// to back up.
/// </summary>
sealed class WideBends(EntityManager entities)
{
    /// <summary>Half the length in metres above which a vehicle needs more than its own lane.</summary>
    const float LongExtent = 4;

    /// <summary>Metres ahead within which a long vehicle looks for a bend.</summary>
    const float MetresAhead = 24;

    /// <summary>Metres for which the lines of others are examined. They may be faster, and need more to stop before the bend.</summary>
    const float MetresOfOthers = 60;

    /// <summary>Cosine of the angle by which the vehicle turns on that line if there is a bend.</summary>
    const float Turns = 0.94f;

    /// <summary>Metres within which others are looked for.</summary>
    const float Reach = 50;

    /// <summary>Metres that stay free between two vehicles.</summary>
    const float Gap = 0.5f;

    /// <summary>Metres that stay free before the bend.</summary>
    const float GapBefore = 4;

    /// <summary>Seconds before the last moment to stop, in which the driver decides.</summary>
    const float Soon = 0.4f;

    /// <summary>Seconds before which a long vehicle needs the bend if others already wait for it.</summary>
    const float SecondsBefore = 1.5f;

    /// <summary>Metres per second at which a long vehicle drives at least through a bend.</summary>
    const float SlowInBend = 2;

    /// <summary>Seconds until the next call, with room for slow frames.</summary>
    const float UntilNextCall = 0.5f;

    internal static bool IsLong(in BoundsComponent bounds) => bounds.Extents.Z > LongExtent;

    internal void KeepFreeFor(Entity vehicle, Surroundings surroundings, float now, float frameTime)
    {
        if (!TryGet(surroundings, vehicle, out var data) || entities.Read<TrafficStateComponent>(vehicle).IsIdle)
            return;
        Span<BodyOnGround> needed = stackalloc BodyOnGround[SteeredLine.PlacesOn(MetresAhead)];
        SteeredLine.Ahead(surroundings.Graph, data, needed);
        if (Vector3.Dot(needed[0].Forward, needed[^1].Forward) > Turns)
            return;
        foreach (var (other, _) in surroundings.Find(data.Position, Reach))
            if (other != vehicle
                && TryGet(surroundings, other, out var coming)
                && coming.PathIndex != data.PathIndex
                && !MeetAtJunction(surroundings.Graph, data, coming)
                && Meet(surroundings.Graph, coming, needed, out var metres, out var metresOfOther))
            {
                var waits = WhoWaits(surroundings, data, metres, coming, metresOfOther, frameTime);
                if (waits != Entity.Null)
                    surroundings.Rights.LetPass(
                        waits,
                        waits == vehicle ? other : vehicle,
                        RightToGoReason.NeedsWideBend,
                        now + UntilNextCall);
            }
    }

    /// <summary>Returns which of the two has to wait now, or null if neither has to yet.</summary>
    /// <param name="metres">How far the long vehicle can drive without barring the other one.</param>
    /// <param name="metresOfOther">The same for the other one.</param>
    static Entity WhoWaits(
        in Surroundings surroundings,
        in CarHashData vehicle,
        float metres,
        in CarHashData other,
        float metresOfOther,
        float frameTime)
    {
        var rights = surroundings.Rights;
        Entity before = rights.WhomItLetsPass(vehicle.Entity), beforeOther = rights.WhomItLetsPass(other.Entity);
        var stopping = Reaction.StoppingDistance(0, vehicle.Speed, frameTime);
        var stoppingOfOther = Reaction.StoppingDistance(0, other.Speed, frameTime);
        var otherCanStop = metresOfOther > stoppingOfOther;

        // Whoever waits already goes on waiting. But if he has got in the way nevertheless, he must not stay there.
        if (beforeOther == vehicle.Entity)
            return metresOfOther > 0 ? other.Entity : Entity.Null;
        if (before == other.Entity && (!otherCanStop || !other.Stands))
            return vehicle.Entity;

        if (!otherCanStop)
        {
            var hasToWait = metres > stopping && before == Entity.Null && HasToDecide(metres, stopping, vehicle.Speed);
            return hasToWait ? vehicle.Entity : Entity.Null;
        }
        // It needs the bend right after the one that it lets through. Otherwise a whole queue would pass before it.
        var isNear = metres < stopping + GapBefore + SecondsBefore * MathF.Max(vehicle.Speed, SlowInBend)
            || surroundings.Cars.TryGetValue(before, out var goes) && IsBehind(other, goes);
        var otherHasToWait = isNear
            && !other.Stands
            && beforeOther == Entity.Null
            && HasToDecide(metresOfOther, stoppingOfOther, other.Speed);
        return otherHasToWait ? other.Entity : Entity.Null;
    }

    static bool IsBehind(in CarHashData one, in CarHashData other) => Vector3.Dot(other.Position - one.Position, one.Forward) > 0;

    static bool HasToDecide(float metres, float stopping, float speed) => metres < stopping + GapBefore + Soon * speed;

    /// <summary>Whether the vehicle is on the road. It may also stand there, for example at a light.</summary>
    bool TryGet(in Surroundings surroundings, Entity vehicle, out CarHashData data) =>
        surroundings.TryFindDriven(vehicle, out data)
        && !data.HasState(State.BacksUp)
        && entities.TryRead(vehicle, out TrafficAvoidanceComponent avoidance)
        && avoidance.State == AvoidanceState.Default
        && !surroundings.Rights.GoesFirst(vehicle);

    /// <summary>At junctions, the rules of priority say who waits.</summary>
    static bool MeetAtJunction(PathGraphSystem.Singleton graph, in CarHashData one, in CarHashData other) =>
        Cross(graph, one.PathIndex, other.PathIndex)
        || Cross(graph, one.PathIndex, other.NextPathIndex)
        || Cross(graph, one.NextPathIndex, other.PathIndex)
        || Cross(graph, one.NextPathIndex, other.NextPathIndex);

    static bool Cross(PathGraphSystem.Singleton graph, int one, int other) =>
        graph.Exist(one)
        && graph.Exist(other)
        && graph.HasRelatedPath(one, other, PathGraphSystem.RelationType.Intersected);

    /// <summary>Whether a vehicle comes towards the needed ground, and after how many metres each of the two bars the other one.</summary>
    static bool Meet(
        PathGraphSystem.Singleton graph,
        in CarHashData coming,
        ReadOnlySpan<BodyOnGround> needed,
        out float metres,
        out float metresOfOther)
    {
        Span<BodyOnGround> ahead = stackalloc BodyOnGround[SteeredLine.PlacesOn(MetresOfOthers)];
        SteeredLine.Ahead(graph, coming, ahead);
        int first = needed.Length, firstOfOther = ahead.Length;
        for (var i = 0; i < ahead.Length; i++)
            for (var place = 0; place < (firstOfOther < ahead.Length ? first : needed.Length); place++)
                if (Vector3.Dot(ahead[i].Forward, needed[place].Forward) < 0 && ahead[i].IsWithin(Gap, needed[place]))
                {
                    firstOfOther = Math.Min(firstOfOther, i);
                    first = place;
                }
        metres = first * SteeredLine.Step;
        metresOfOther = firstOfOther * SteeredLine.Step;
        return first < needed.Length;
    }
}
