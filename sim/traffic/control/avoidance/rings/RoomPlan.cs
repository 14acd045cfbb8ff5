using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds out whether a car could drive on if others backed up, and which ones have to do that. The ground that the car needs on its next
/// metres is measured, so that nobody backs up in vain.
/// </summary>
/// <remarks>
/// PERF: one object serves for many plans. So many are examined in a jam that new ones would keep the garbage collector busy.
/// </remarks>
sealed class RoomPlan
{
    /// <summary>
    /// Metres for which the car needs room: it has left most junctions then. With less than the second value, others gain nothing.
    /// </summary>
    internal const float MetresAhead = 14, LeastAhead = 5;

    const float MostToBackUp = 18; // metres
    internal const int MostBackingUp = 4; // cars

    /// <summary>Metres between two cars that pass each other, and by how much that grows after each vain try.</summary>
    const float LeastGap = 0.3f, GapPerVainTry = 0.4f;

    /// <summary>By how many metres cars may overlap if the street would be blocked otherwise.</summary>
    const float GapOfTouching = -0.7f;

    /// <param name="Point">
    /// To where the car steers. It lies beyond <paramref name="Metres"/>, since a car would turn for a point close beside it.
    /// </param>
    /// <param name="End">Where the car will stand then. Somebody who drove up there would bar its way.</param>
    internal readonly record struct BackingUp(Entity Car, float Metres, Vector3 Start, Vector3 Point, BodyOnGround End);

    readonly BodyOnGround[] places = new BodyOnGround[SteeredLine.PlacesOn(MetresAhead)];
    int count;
    List<(Entity Vehicle, BodyOnGround Body)> standing = [];
    Surroundings surroundings;
    Entity car;

    internal float Gap { get; private set; }

    /// <summary>Whether the cars have waited for so long that they may touch, and give up driving round something.</summary>
    internal bool MayTouch => Gap == GapOfTouching;

    /// <summary>The places through which the car will drive.</summary>
    internal ReadOnlySpan<BodyOnGround> Places => places.AsSpan(0, count);

    /// <summary>Metres for which the car can drive on.</summary>
    internal float Metres => (count - 1) * SteeredLine.Step;

    /// <summary>Metres from where the car stands now, in a straight line, at which the others can drive on, too.</summary>
    internal float FreeAfter { get; private set; }

    /// <summary>Those who have to back up. Whoever stands behind another one comes later, but has to begin.</summary>
    internal List<BackingUp> Others { get; } = new(MostBackingUp);

    void Begin(Surroundings surroundings, in CarHashData car, float gap)
    {
        this.surroundings = surroundings;
        this.car = car.Entity;
        Gap = gap;
        Others.Clear();
        standing = surroundings.FindStanding(car.Position, MetresAhead + MostToBackUp);
    }

    /// <summary>Replaces the plan by one for this car. Returns false if the car can't get away.</summary>
    /// <param name="vainTries">How often the car has tried to get away before. Each time, it gets more room.</param>
    /// <param name="mayTouch">Whether cars may touch a little as they pass each other.</param>
    internal bool FindFor(Surroundings surroundings, in CarHashData car, int vainTries, bool mayTouch)
    {
        Begin(surroundings, car, mayTouch ? GapOfTouching : LeastGap + GapPerVainTry * vainTries);
        SteeredLine.Ahead(surroundings.Graph, car, places);
        count = places.Length;
        return Find();
    }

    /// <summary>
    /// Replaces the plan by one for two cars that only wait for each other. The other one backs up at least by its own width. Returns false
    /// if it can't, or if more cars would have to.
    /// </summary>
    internal bool FindForPair(Surroundings surroundings, in CarHashData car, in CarHashData other)
    {
        if (!surroundings.CheckBackwardAvailability(other)
            || !FindFor(surroundings, car, vainTries: 0, mayTouch: false)
            || Others is not [var only]
            || only.Car != other.Entity)
            return false;
        Others[0] = only with { Metres = MathF.Max(only.Metres, other.Bounds.Size.X) };
        return true;
    }

    /// <summary>
    /// Makes room for a vehicle that the traffic doesn't steer, such as the player's truck. Nobody knows which ground it needs, so the car
    /// that blocks it backs up by some metres.
    /// </summary>
    internal bool FindForGuest(Surroundings surroundings, in CarHashData guest, Entity blocking, int vainTries)
    {
        const float metres = 3, metresPerVainTry = 2;
        Begin(surroundings, guest, LeastGap);
        places[0] = BodyOnGround.Of(guest);
        count = 1;
        FreeAfter = metres;
        return MakeRoom(blocking, Places, metres + metresPerVainTry * vainTries);
    }

    bool Find()
    {
        while (Metres >= LeastAhead)
        {
            Others.Clear();
            var blocked = FirstBlocked();
            if (blocked == -1)
            {
                FreeAfter = MetresUntilFree();
                return true;
            }
            count = blocked;
        }
        return false;
    }

    /// <summary>Returns the index of the first place that somebody blocks who can't back up, or -1.</summary>
    int FirstBlocked()
    {
        for (var i = 1; i < count; i++)
            foreach (var other in standing)
                if (other.Vehicle != car
                    && !BacksUp(other.Vehicle)
                    && places[i].ComesTooCloseTo(other.Body, places[0], Gap)
                    && !MakeRoom(other.Vehicle, Places))
                    return i;
        return -1;
    }

    /// <summary>Finds the places through which those who back up will drive afterwards.</summary>
    internal void FindNeededByOthers(List<BodyOnGround> found)
    {
        found.Clear();
        Span<BodyOnGround> ahead = stackalloc BodyOnGround[SteeredLine.PlacesOn(MetresAhead)];
        foreach (var other in Others)
            if (surroundings.Cars.TryGetValue(other.Car, out var data))
            {
                SteeredLine.Ahead(surroundings.Graph, data, ahead);
                found.AddRange(ahead);
            }
    }

    /// <summary>
    /// Returns after how many metres the car no longer blocks the others. They need some metres ahead of the place where they stand now.
    /// </summary>
    float MetresUntilFree()
    {
        const float others = 3;
        if (Others.Count == 0)
            return MetresAway(count - 1);
        var last = 0;
        Span<BodyOnGround> ahead = stackalloc BodyOnGround[SteeredLine.PlacesOn(others)];
        foreach (var other in Others)
            if (surroundings.Cars.TryGetValue(other.Car, out var data))
            {
                SteeredLine.Ahead(surroundings.Graph, data, ahead);
                foreach (ref readonly var needed in ahead)
                    last = Math.Max(last, LastWithin(needed));
            }
        return MetresAway(Math.Min(last + 1, count - 1));
    }

    int LastWithin(in BodyOnGround other)
    {
        var last = count - 1;
        while (last >= 0 && !places[last].IsWithin(Gap, other))
            last--;
        return last;
    }

    float MetresAway(int place) => Vector3.Distance(places[0].Position, places[place].Position);

    internal bool BacksUp(Entity vehicle)
    {
        foreach (var other in Others)
            if (other.Car == vehicle)
                return true;
        return false;
    }

    /// <summary>Plans to back the vehicle up until it has left the given ground. Those behind it have to make room for it, too.</summary>
    bool MakeRoom(Entity vehicle, ReadOnlySpan<BodyOnGround> ground, float leastMetres = SteeredLine.Step)
    {
        if (Others.Count == MostBackingUp || !CanBackUp(vehicle, out var data))
            return false;
        var count = Others.Count;
        var most = MostMetres(data);
        Span<BodyOnGround> back = stackalloc BodyOnGround[SteeredLine.PlacesOn(MostToBackUp + 2)];
        foreach (var alongPath in (ReadOnlySpan<bool>)[true, false])
        {
            var point = PointBehind(data, alongPath);
            SteeredLine.Back(data, point, back);
            var free = (int)(leastMetres / SteeredLine.Step);
            while (free < back.Length && !(IsClear(back[free], ground) && IsClear(back[free], Places)))
                free++;
            if (free == back.Length || free * SteeredLine.Step > most)
                continue;
            var metres = MathF.Min((free + 1) * SteeredLine.Step, most); // a little farther, since nobody drives exactly as planned
            if (!MayTouch && surroundings.HasObjectOn(back[1..(free + 2)], data.Position.Y))
                continue;
            Others.Add(new BackingUp(vehicle, metres, back[0].Position, point, back[free + 2]));
            if (HasRoomBehind(vehicle, back[0], back[1..(free + 3)]))
                return true;
            Others.RemoveRange(count, Others.Count - count);
        }
        return false;
    }

    bool IsClear(in BodyOnGround place, ReadOnlySpan<BodyOnGround> ground)
    {
        foreach (var needed in ground)
            if (needed.IsWithin(Gap, place))
                return false;
        return true;
    }

    /// <summary>A car that backs out of its parking place can return there, but no farther.</summary>
    float MostMetres(in CarHashData data) => data.HasState(State.BacksUp)
        ? Vector3.Distance(surroundings.Graph.GetStartPosition(data.PathIndex), data.Position)
        : MostToBackUp;

    /// <summary>
    /// A car backs up the way it came, or else straight: if it stands across its lane, its rear end would bar the oncoming one.
    /// </summary>
    Vector3 PointBehind(in CarHashData data, bool alongPath)
    {
        const float far = 30; // metres
        var back = data.HasState(State.BacksUp) ? data.Forward : -data.Forward;
        var start = surroundings.Graph.GetStartPosition(data.PathIndex);
        var toStart = (start - data.Position).Flat().Normalized();
        return alongPath && Vector3.Dot(toStart, back) > 0.7f ? start + toStart * far : data.Position + back * far;
    }

    bool HasRoomBehind(Entity vehicle, in BodyOnGround now, ReadOnlySpan<BodyOnGround> ground)
    {
        foreach (var other in standing)
        {
            if (other.Vehicle == vehicle)
                continue;
            // Two cars that touch aslant come a little closer as one of them backs up.
            var leastGap = other.Vehicle == car ? MathF.Min(LeastGap, Gap) : LeastGap;
            if (ComesTooCloseTo(other.Body, now, ground, leastGap)
                && (other.Vehicle == car || BacksUp(other.Vehicle) || !MakeRoom(other.Vehicle, ground)))
                return false;
        }
        return true;
    }

    static bool ComesTooCloseTo(in BodyOnGround other, in BodyOnGround now, ReadOnlySpan<BodyOnGround> ground, float leastGap)
    {
        foreach (ref readonly var place in ground)
            if (place.ComesTooCloseTo(other, now, leastGap))
                return true;
        return false;
    }

    /// <summary>Trams never back up, and neither does a car that is parked, waits at a light or drives round something.</summary>
    bool CanBackUp(Entity vehicle, out CarHashData data)
    {
        var entities = surroundings.Entities;
        return surroundings.Cars.TryGetValue(vehicle, out data)
            && surroundings.Graph.Exist(data.PathIndex)
            && !data.HasState(State.ParkingCar)
            && entities.IsEnabled<HasDriverTag>(vehicle)
            && entities.TryRead(vehicle, out TrafficAvoidanceComponent avoidance)
            && (avoidance.State == AvoidanceState.Default || MayTouch)
            && entities.TryRead(vehicle, out TrafficStateComponent state)
            && !state.HasIdleState(~TrafficIdleState.Collided)
            && surroundings.FindInTheWay(vehicle, forwards: data.HasState(State.BacksUp), BodyOnGround.Gap) != car;
    }
}
