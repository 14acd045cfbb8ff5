using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Tells whether cars are in a pedestrian's way.</summary>
static class CarsInTheWay
{
    /// <summary>Metres that a pedestrian needs between the middle of his body and a car.</summary>
    const float PersonsRoom = 0.3f;

    /// <summary>Metres a second from which a car counts as one that drives by.</summary>
    const float Driving = 0.5f;
    const float CloseAhead = 3; // metres

    /// <summary>Metres from the middle of a long car to its ends.</summary>
    const float LongCar = 4;

    /// <summary>Metres between the heights of a car and a pedestrian on the same ground.</summary>
    const float MaxHeightDifference = 2;

    /// <summary>Whether a car is on the straight line to the target, or nearer to the line than the margin.</summary>
    public static bool IsBlocked(
        MultiMap<int, CarHashEntityComponent> cars,
        Vector3 place,
        Vector3 target,
        float margin = PersonsRoom)
    {
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars[key])
                if (Bars(car, place, target, margin))
                    return true;
        return false;
    }

    static bool Bars(in CarHashEntityComponent car, Vector3 place, Vector3 target, float margin) =>
        IsOnSameGround(car.Middle, place) && CarBox.Of(car).IsSegmentIntersectingExpandedOBB(place, target, margin);

    /// <summary>Whether a car is where the pedestrian walks, and not on a bridge above him.</summary>
    public static bool IsOnSameGround(Vector3 car, Vector3 pedestrian) => MathF.Abs(car.Y - pedestrian.Y) <= MaxHeightDifference;

    /// <summary>Whether a car drives by close in front of a pedestrian, so that he only has to wait for a moment.</summary>
    public static bool IsCarPassing(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, Vector3 target)
    {
        var offset = (target - place).Flat();
        var ahead = place + offset * MathF.Min(1, CloseAhead / MathF.Max(offset.Length(), 0.01f));
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars[key])
                if (car.Velocity.LengthSquared() > Driving * Driving && Bars(car, place, ahead, PersonsRoom))
                    return true;
        return false;
    }

    /// <summary>Whether a car stands on this place, or so close that nobody can stand there.</summary>
    public static bool IsCovered(MultiMap<int, CarHashEntityComponent> cars, Vector3 place)
    {
        var reach = new Vector3(LongCar);
        foreach (var key in GroundCells.Between(place - reach, place + reach))
            foreach (ref readonly var car in cars[key])
                if (Bars(car, place, place, PersonsRoom))
                    return true;
        return false;
    }

    /// <summary>Returns the direction out of the car that covers most of a pedestrian's ground, or zero if none does.</summary>
    /// <param name="room">Metres that the pedestrian needs between his middle and the car.</param>
    public static Vector3 WayOut(MultiMap<int, CarHashEntityComponent> cars, Vector3 place, float room)
    {
        var direction = Vector3.Zero;
        float deepest = 0;
        foreach (var key in GroundCells.Around(place))
            foreach (ref readonly var car in cars[key])
            {
                if (!IsOnSameGround(car.Middle, place))
                    continue;
                // A car that was thrown onto its side covers about the same ground as one on its wheels.
                var heading = Rotations.Look(Vector3.Transform(Vector3.UnitZ, car.Rotation).Flat());
                var box = new CarBox(car.Middle.Flat(), car.BoundsExtents.To2DSpace() + new Vector2(room), heading);
                var local = box.ToLocal(place);
                var inside = box.HalfSize - Vector2.Abs(local);
                var depth = MathF.Min(inside.X, inside.Y);
                if (depth <= deepest)
                    continue;
                deepest = depth;
                direction = box.ToWorld(box.NearestSide(local));
            }
        return direction;
    }
}
