using Streethaul.Sim.Roads;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Finds out whether a car could drive on if others backed up, and which ones have to do that. The ground that the car needs on its next
/// metres is measured, so that nobody backs up in vain.
/// </summary>
sealed class RoomPlan
{
    /// <summary>
    /// Metres for which the car needs room: it has left most junctions then. With less than the second value, others gain nothing.
    /// </summary>
    const float MetresAhead = 14, LeastAhead = 5;

    const float MostToBackUp = 18; // metres
    const int MostBackingUp = 4; // cars

    /// <summary>Metres between two cars that pass each other, and by how much that grows after each vain try.</summary>
    const float LeastGap = 0.3f, GapPerVainTry = 0.4f;

    /// <summary>By how many metres cars may overlap if the street would be blocked otherwise.</summary>
    const float GapOfTouching = -0.7f;

    /// <param name="Point">
    /// To where the car steers. It lies beyond <paramref name="Metres"/>, since a car would turn for a point close beside it.
    /// </param>
    internal readonly record struct BackingUp(Entity Car, float Metres, Vector3 Start, Vector3 Point);

    readonly Surroundings surroundings;
    readonly Entity car;
    readonly List<(Entity Vehicle, BodyOnGround Body)> standing;

    internal float Gap { get; }

    /// <summary>Whether the cars have waited for so long that they may touch, and give up driving round something.</summary>
    internal bool MayTouch => Gap == GapOfTouching;

    /// <summary>The places through which the car will drive.</summary>
    internal List<BodyOnGround> Places { get; }

    /// <summary>Metres for which the car can drive on.</summary>
    internal float Metres => (Places.Count - 1) * SteeredLine.Step;

    /// <summary>Metres from where the car stands now, in a straight line, at which the others can drive on, too.</summary>
    internal float FreeAfter { get; private set; }

    /// <summary>Those who have to back up. Whoever stands behind another one comes later, but has to begin.</summary>
    internal List<BackingUp> Others { get; } = [];

    RoomPlan(Surroundings surroundings, in CarHashData car, List<BodyOnGround> places, float gap)
    {
        this.surroundings = surroundings;
        this.car = car.Entity;
        Gap = gap;
        Places = places;
        standing = surroundings.FindStanding(car.Position, MetresAhead + MostToBackUp);
    }

    /// <summary>Returns null if the car can't get away.</summary>
    /// <param name="vainTries">How often the car has tried to get away before. Each time, it gets more room.</param>
    /// <param name="mayTouch">Whether cars may touch a little as they pass each other.</param>
    internal static RoomPlan? For(Surroundings surroundings, in CarHashData car, int vainTries, bool mayTouch)
    {
        var places = SteeredLine.Ahead(surroundings.Graph, car, MetresAhead);
        var plan = new RoomPlan(surroundings, car, places, mayTouch ? GapOfTouching : LeastGap + GapPerVainTry * vainTries);
        return plan.Find() ? plan : null;
    }

    /// <summary>
    /// Makes room for a vehicle that the traffic doesn't steer, such as the player's truck. Nobody knows which ground it needs, so the car
    /// that blocks it backs up by some metres.
    /// </summary>
    internal static RoomPlan? ForGuest(Surroundings surroundings, in CarHashData guest, Entity blocking, int vainTries)
    {
        const float metres = 3, metresPerVainTry = 2;
        var plan = new RoomPlan(surroundings, guest, [BodyOnGround.Of(guest)], LeastGap) { FreeAfter = metres };
        return plan.MakeRoom(blocking, plan.Places, metres + metresPerVainTry * vainTries) ? plan : null;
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
            Places.RemoveRange(blocked, Places.Count - blocked);
        }
        return false;
    }

    /// <summary>Returns the index of the first place that somebody blocks who can't back up, or -1.</summary>
    int FirstBlocked()
    {
        for (var i = 1; i < Places.Count; i++)
            foreach (var other in standing)
                if (other.Vehicle != car
                    && !BacksUp(other.Vehicle)
                    && Places[i].ComesTooCloseTo(other.Body, Places[0], Gap)
                    && !MakeRoom(other.Vehicle, Places))
                    return i;
        return -1;
    }

    /// <summary>Returns the places through which those who back up will drive afterwards.</summary>
    internal List<BodyOnGround> NeededByOthers()
    {
        var found = new List<BodyOnGround>();
        foreach (var other in Others)
            if (surroundings.Cars.TryGetValue(other.Car, out var data))
                found.AddRange(SteeredLine.Ahead(surroundings.Graph, data, MetresAhead));
        return found;
    }

    /// <summary>
    /// Returns after how many metres the car no longer blocks the others. They need some metres ahead of the place where they stand now.
    /// </summary>
    float MetresUntilFree()
    {
        const float others = 3;
        if (Others.Count == 0)
            return MetresAway(Places.Count - 1);
        var last = 0;
        foreach (var other in Others)
            if (surroundings.Cars.TryGetValue(other.Car, out var data))
                foreach (var ahead in SteeredLine.Ahead(surroundings.Graph, data, others))
                    last = Math.Max(last, Places.FindLastIndex(place => place.IsWithin(Gap, ahead)));
        return MetresAway(Math.Min(last + 1, Places.Count - 1));
    }

    float MetresAway(int place) => Vector3.Distance(Places[0].Position, Places[place].Position);

    bool BacksUp(Entity vehicle) => Others.Exists(other => other.Car == vehicle);

    /// <summary>Plans to back the vehicle up until it has left the given ground. Those behind it have to make room for it, too.</summary>
    bool MakeRoom(Entity vehicle, List<BodyOnGround> ground, float leastMetres = SteeredLine.Step)
    {
        if (Others.Count == MostBackingUp || !CanBackUp(vehicle, out var data))
            return false;
        var count = Others.Count;
        var most = MostMetres(data);
        foreach (var point in PointsBehind(data))
        {
            var places = SteeredLine.Back(data, point, MostToBackUp + 2);
            var free = places.FindIndex((int)(leastMetres / SteeredLine.Step), place => IsClear(place, ground) && IsClear(place, Places));
            if (free == -1 || free * SteeredLine.Step > most)
                continue;
            var metres = MathF.Min((free + 1) * SteeredLine.Step, most); // a little farther, since nobody drives exactly as planned
            if (!MayTouch && surroundings.HasObjectBehind(data, metres))
                continue;
            Others.Add(new BackingUp(vehicle, metres, places[0].Position, point));
            if (HasRoomBehind(vehicle, places[0], places[1..(free + 3)]))
                return true;
            Others.RemoveRange(count, Others.Count - count);
        }
        return false;
    }

    bool IsClear(in BodyOnGround place, List<BodyOnGround> ground)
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

    /// <summary>A car backs up straight, or along its path.</summary>
    Vector3[] PointsBehind(in CarHashData data)
    {
        const float far = 30; // metres
        var back = data.HasState(State.BacksUp) ? data.Forward : -data.Forward;
        var start = surroundings.Graph.GetStartPosition(data.PathIndex);
        var onPath = Vector3.Dot((start - data.Position).Flat().Normalized(), back) > 0.7f
            ? start + (start - data.Position).Flat().Normalized() * far
            : data.Position + back * far;
        return [data.Position + back * far, onPath];
    }

    bool HasRoomBehind(Entity vehicle, BodyOnGround now, List<BodyOnGround> ground)
    {
        foreach (var other in standing)
        {
            if (other.Vehicle == vehicle)
                continue;
            if (ground.Exists(place => place.ComesTooCloseTo(other.Body, now, LeastGap))
                && (other.Vehicle == car || BacksUp(other.Vehicle) || !MakeRoom(other.Vehicle, ground)))
                return false;
        }
        return true;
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
            && surroundings.FindInTheWay(vehicle, forwards: data.HasState(State.BacksUp), frameTime: 0) != car;
    }
}
