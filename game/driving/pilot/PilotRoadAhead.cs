using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Finds other vehicles on the ground that truck and trailer are about to cover, and behind them.</summary>
sealed class PilotRoadAhead(Body truck, TruckCourse course)
{
    const float Beside = 0.15f; // metres that must stay free beside the truck
    const float Tight = 0.3f; // metres beside the truck below which it may only creep

    /// <summary>Metres ahead within which a vehicle close to the truck's path makes it creep.</summary>
    const float AtOnce = 2;

    /// <summary>Metres from the truck's centre to the centre of a vehicle that can touch its trailer.</summary>
    const float Around = 20;

    const float PredictedSeconds = 1.5f; // for which the movement of other vehicles is predicted
    const float StepSeconds = 0.25f; // between two steps of that prediction

    /// <summary>Speed in m/s below which a vehicle stands.</summary>
    const float MovingSpeed = 1;

    /// <summary>Cosine of the largest angle between two vehicles that drive in the same direction.</summary>
    const float Along = 0.7f;

    /// <summary>Metres of free road that a waiting car must find for the truck to make room for it.</summary>
    const float NextMetres = 8;

    /// <summary>How far the truck can back up to let a waiting car pass, in metres.</summary>
    const float BackingMetres = 3;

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
    public bool BlocksAnother { get; private set; }

    public void Update(float speed)
    {
        Nearest = (float.PositiveInfinity, null);
        BlocksAnother = false;
        IsTight = false;
        IsCutOff = false;
        PhysicsWorld.Of(truck.Host).FindInBall(truck.Position, course.Length + Around, found, others);
        foreach (var collider in found)
        {
            if (collider.Body is not { } car)
                continue;
            var ground = GroundBox.Of(car);
            var room = course.DistanceBefore(ground, Beside);
            if (room < Nearest.Metres)
                Nearest = (room, car);
            IsTight |= course.PassesClosely(ground, Tight, AtOnce);
            IsCutOff |= CutsOff(car, ground, speed);
            BlocksAnother |= car.Velocity.Length() < MovingSpeed && WouldPass(ground);
        }
    }

    /// <summary>Metres that the truck can drive on another course before it touches a vehicle.</summary>
    public float RoomOn(TruckCourse other)
    {
        var room = float.PositiveInfinity;
        foreach (var collider in found)
            if (collider.Body is { } car)
                room = MathF.Min(room, other.DistanceBefore(GroundBox.Of(car), Beside));
        return room;
    }

    bool CutsOff(Body car, in GroundBox ground, float speed)
    {
        if (car.Velocity.Length() < MovingSpeed || Vector3.Dot(ground.Forward, truck.Transform.Forward) > Along)
            return false;
        var minGap = MathF.Min(Beside, course[0].GapTo(ground));
        for (var t = StepSeconds; t <= PredictedSeconds; t += StepSeconds)
            if (course[speed * t].GapTo(ground.MovedBy(car.Velocity * t)) < minGap)
                return true;
        return false;
    }

    bool WouldPass(in GroundBox car)
    {
        var box = course[0];
        var fartherBack = box.MovedBy(-box.Forward * BackingMetres);
        if (Vector3.Dot(car.Forward, box.Forward) > Along)
            return false;
        var isHeldUp = false;
        for (var metres = 0f; metres <= NextMetres; metres += TruckCourse.Step)
        {
            var next = car.MovedBy(car.Forward * metres);
            if (fartherBack.GapTo(next) < Beside)
                return false;
            isHeldUp |= box.GapTo(next) < Beside;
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
