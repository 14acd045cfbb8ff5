using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds out whether a car could drive on if others backed up, and which ones have to do that. The ground that the car needs on its next
/// metres is measured, so that nobody backs up in vain. PERF: each search uses the plan's lists again, so that a jam leaves no work to the
/// garbage collector.
/// </summary>
sealed class RoomPlan
{
    /// <summary>Metres for which the car needs room. It has left most junctions then.</summary>
    const float MetresAhead = 14;

    /// <summary>If the car has room for fewer metres, the others gain nothing.</summary>
    const float LeastAhead = 5;

    internal const int MostBackingUp = 4; // cars
    const float MostToBackUp = 18; // metres

    /// <summary>Metres between two cars that pass each other.</summary>
    const float UsualGap = 0.3f;

    /// <summary>By how many metres cars may overlap if the street would be blocked otherwise.</summary>
    const float GapOfTouching = -0.7f;

    /// <param name="Point">
    /// To where the car steers. It lies beyond <paramref name="Metres"/>, since a car would turn for a point close beside it.
    /// </param>
    /// <param name="End">Where the car will stand then. Somebody who drove up there would bar its way.</param>
    internal readonly record struct BackingUp(Entity Car, float Metres, Vector3 Start, Vector3 Point, BodyOnGround End);

    readonly BodyOnGround[] places = new BodyOnGround[SteeredLine.PlacesOn(MetresAhead)];
    readonly BodyOnGround[] neededByOthers = new BodyOnGround[MostBackingUp * SteeredLine.PlacesOn(MetresAhead)];
    Surroundings surroundings;

    /// <summary>The vehicles round the car. Valid only until the plan is found.</summary>
    List<(Entity Vehicle, BodyOnGround Body)> standing = [];
    int count, countNeeded;

    /// <summary>The car that drives on.</summary>
    internal Entity Car { get; private set; }

    internal float Gap { get; private set; }

    /// <summary>Whether the cars have waited for so long that they may touch, and give up driving round something.</summary>
    internal bool MayTouch => Gap == GapOfTouching;

    /// <summary>The places through which the car will drive.</summary>
    internal ReadOnlySpan<BodyOnGround> Places => places.AsSpan(0, count);

    internal ReadOnlySpan<BodyOnGround> NeededByOthers => neededByOthers.AsSpan(0, countNeeded);

    /// <summary>Metres from where the car stands now, in a straight line, at which the others can drive on, too.</summary>
    internal float PassedAfter { get; private set; }

    /// <summary>Those who have to back up. Whoever stands behind another one comes later, but has to begin.</summary>
    internal List<BackingUp> Others { get; } = new(MostBackingUp);

    /// <summary>Finds the plan for this car. Returns false if it can't get away.</summary>
    /// <param name="mayTouch">Whether cars may touch a little as they pass each other.</param>
    internal bool FindFor(in Surroundings surroundings, in CarHashData car, bool mayTouch)
    {
        Begin(surroundings, car, mayTouch ? GapOfTouching : UsualGap);
        SteeredLine.Ahead(surroundings.Graph, car, places);
        return Find();
    }

    /// <summary>
    /// Finds the plan for two cars that only wait for each other. The other one backs up at least by its own width. Returns false if it
    /// can't, or if more cars would have to.
    /// </summary>
    internal bool FindForPair(in Surroundings surroundings, in CarHashData car, in CarHashData other)
    {
        if (!surroundings.CheckBackwardAvailability(other)
            || !FindFor(surroundings, car, mayTouch: false)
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
    internal bool FindForGuest(in Surroundings surroundings, in CarHashData guest, Entity blocking)
    {
        const float metres = 3;
        Begin(surroundings, guest, UsualGap);
        count = 1;
        PassedAfter = metres;
        return MakeRoom(blocking, Places, metres);
    }

    void Begin(in Surroundings surroundings, in CarHashData car, float gap)
    {
        this.surroundings = surroundings;
        Car = car.Entity;
        Gap = gap;
        places[0] = BodyOnGround.Of(car);
        count = places.Length;
        Others.Clear();
        standing = surroundings.FindStanding(car.Position, MetresAhead + MostToBackUp);
    }

    bool Find()
    {
        while (count >= SteeredLine.PlacesOn(LeastAhead))
        {
            Others.Clear();
            var blocked = FirstBlocked();
            if (blocked == -1)
            {
                PassedAfter = MetresUntilPassed();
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
                if (other.Vehicle != Car
                    && !BacksUp(other.Vehicle)
                    && places[i].ComesTooCloseTo(other.Body, places[0], Gap)
                    && !MakeRoom(other.Vehicle, Places))
                    return i;
        return -1;
    }

    float MetresUntilPassed()
    {
        const float neededToSetOff = 3; // metres
        FindNeededByOthers(neededToSetOff);
        var passed = count - 1;
        while (passed > 1 && Others.Count > 0 && IsClear(places[passed - 1], NeededByOthers))
            passed--;
        return Vector3.Distance(places[0].Position, places[passed].Position);
    }

    /// <summary>
    /// Finds the places through which those who back up will drive afterwards, and leaves them in <see cref="NeededByOthers"/>.
    /// </summary>
    internal void FindNeededByOthers(float metres = MetresAhead)
    {
        var perCar = SteeredLine.PlacesOn(metres);
        countNeeded = Others.Count * perCar;
        for (var i = 0; i < Others.Count; i++)
            if (surroundings.TryFind(Others[i].Car, out var other))
                SteeredLine.Ahead(surroundings.Graph, other, neededByOthers.AsSpan(i * perCar, perCar));
    }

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
            var leastGap = other.Vehicle == Car ? MathF.Min(UsualGap, Gap) : UsualGap;
            if (ComesTooCloseTo(other.Body, now, ground, leastGap)
                && (other.Vehicle == Car || BacksUp(other.Vehicle) || !MakeRoom(other.Vehicle, ground)))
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

    bool CanBackUp(Entity vehicle, out CarHashData data) =>
        surroundings.TryFindDriven(vehicle, out data)
        && MayBackUp(vehicle)
        && surroundings.FindInTheWay(vehicle, forwards: data.HasState(State.BacksUp), BodyOnGround.Gap) != Car;

    /// <summary>Trams never back up, and neither does a car that waits at a light or drives round something.</summary>
    bool MayBackUp(Entity vehicle) =>
        surroundings.Entities.TryRead(vehicle, out TrafficAvoidanceComponent avoidance)
        && (avoidance.State == AvoidanceState.Default || MayTouch)
        && surroundings.Entities.TryRead(vehicle, out TrafficStateComponent state)
        && !state.HasIdleState(~TrafficIdleState.Collided);
}
