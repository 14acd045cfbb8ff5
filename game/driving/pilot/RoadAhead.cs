using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Finds other vehicles on the ground that truck and trailer are about to cover, and behind them.</summary>
sealed class RoadAhead(Body truck, Course course)
{
    /// <summary>Metres that must stay free beside the truck, and metres below which it may only creep.</summary>
    const float Beside = 0.15f, Tight = 0.3f;

    /// <summary>Metres ahead within which a vehicle close to the truck's path makes it creep.</summary>
    const float AtOnce = 2;

    /// <summary>Metres from the truck's centre to the centre of a vehicle that can touch its trailer.</summary>
    const float Around = 20;

    /// <summary>
    /// Seconds for which the movement of other vehicles is predicted, and seconds between two steps of that prediction.
    /// </summary>
    const float CutOffSeconds = 1.5f, LookSeconds = 0.25f;

    /// <summary>Speed in m/s below which a vehicle stands.</summary>
    const float Moves = 1;

    /// <summary>Cosine of the largest angle between two vehicles that drive in the same direction.</summary>
    const float Along = 0.7f;

    /// <summary>Metres that a waiting car would drive on, and metres that the truck can back to let it pass.</summary>
    const float NextWay = 8, WayBack = 3;

    /// <summary>Height in metres at which vehicles behind the truck are searched for.</summary>
    const float EyeHeight = 0.9f;
    const float Thickness = 0.1f;

    static readonly int others = Layers.Mask(Layers.Traffic);

    readonly List<Collider> found = [];

    /// <summary>The nearest vehicle in the truck's way, and the metres after which the truck would touch it.</summary>
    public (float Metres, Body? Other) Nearest { get; private set; }

    /// <summary>True if a vehicle is so close that the truck may only creep.</summary>
    public bool IsTight { get; private set; }

    /// <summary>True if a vehicle is about to cross right in front of the truck.</summary>
    public bool IsCutOff { get; private set; }

    /// <summary>True if a vehicle waits in front of the truck that could drive on if the truck backed a little.</summary>
    public bool IsInSomebodysWay { get; private set; }

    public void Look(float speed)
    {
        Nearest = (float.PositiveInfinity, null);
        IsInSomebodysWay = false;
        IsTight = false;
        IsCutOff = false;
        PhysicsWorld.Of(truck.Host).FindInBall(truck.Position, course.Length + Around, found, others);
        foreach (var collider in found)
        {
            if (collider.Body is not { } car)
                continue;
            var ground = GroundBox.Of(car);
            var room = course.RoomBefore(ground, Beside);
            if (room < Nearest.Metres)
                Nearest = (room, car);
            IsTight |= course.Squeezes(ground, Tight, AtOnce);
            IsCutOff |= CutsOff(car, ground, speed);
            IsInSomebodysWay |= car.Velocity.Length() < Moves && WouldPass(ground);
        }
    }

    /// <summary>Metres that the truck can drive on another course before it touches a vehicle.</summary>
    public float RoomOn(Course other)
    {
        var room = float.PositiveInfinity;
        foreach (var collider in found)
            if (collider.Body is { } car)
                room = MathF.Min(room, other.RoomBefore(GroundBox.Of(car), Beside));
        return room;
    }

    bool CutsOff(Body car, in GroundBox ground, float speed)
    {
        if (car.Velocity.Length() < Moves || Vector3.Dot(ground.Forward, truck.Transform.Forward) > Along)
            return false;
        var near = MathF.Min(Beside, course[0].GapTo(ground));
        for (var t = LookSeconds; t <= CutOffSeconds; t += LookSeconds)
            if (course[speed * t].GapTo(ground.MovedBy(car.Velocity * t)) < near)
                return true;
        return false;
    }

    bool WouldPass(in GroundBox car)
    {
        var here = course[0];
        var fartherBack = here.MovedBy(-here.Forward * WayBack);
        if (Vector3.Dot(car.Forward, here.Forward) > Along)
            return false;
        var isHeldUp = false;
        for (var metres = 0f; metres <= NextWay; metres += Course.Step)
        {
            var next = car.MovedBy(car.Forward * metres);
            if (fartherBack.GapTo(next) < Beside)
                return false;
            isHeldUp |= here.GapTo(next) < Beside;
        }
        return isHeldUp;
    }

    public bool IsFreeBehind(float metres)
    {
        var last = truck.Partners is [var trailer, ..] ? trailer : truck;
        var box = VehicleBox.Of(last);
        var rear = last.Transform.ToWorld(new(0, 0, box.Min.Z)) with { Y = EyeHeight };
        var size = new Vector3(box.Size.X + 2 * Beside, 1, Thickness);
        var back = -last.Transform.Forward;
        return !PhysicsWorld.Of(truck.Host).CastBox(rear, size, Rotations.Look(back), back, metres, out _, others);
    }
}
