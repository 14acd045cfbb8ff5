using System.Numerics;

namespace Streethaul.Driving;

/// <summary>Drives the truck along a line like a calm driver, with the same controls as the player.</summary>
public sealed class Autopilot : SceneComponent
{
    /// <summary>Largest accelerations in m/s²: sideways in bends, and when slowing down.</summary>
    internal const float SidewaysPull = 1.6f;
    const float Braking = 1.5f;

    /// <summary>Distance from the line in metres that the truck can't have driven by itself, so it must have been moved there.</summary>
    const float PutElsewhere = 15;

    /// <summary>Difference to the wanted speed in km/h at which a pedal is fully pressed, normally and while creeping.</summary>
    const float FullPedal = 6, CreepingPedal = 1.5f;

    /// <summary>Speed in km/h up to which the truck creeps, past pedestrians or pushing a car.</summary>
    const float Creeping = 5;

    /// <summary>Share of the brake pedal that isn't needed because the truck slows down by itself, and the pedal's position for
    /// stopping.</summary>
    const float CoastingShare = 0.2f, StoppingPedal = 0.6f;

    /// <summary>Speed in km/h with fully turned wheels, and the accelerator's position for backing out.</summary>
    const float TurningRound = 9, BackingPedal = 0.4f;

    /// <summary>Speed in km/h for backing out. Pedestrians and cars behind the truck can still move aside.</summary>
    const float Backing = 4;

    public PalloweCarController truck = null!;

    /// <summary>Km/h.</summary>
    public float topSpeed = 50;

    readonly BackingOut backingOut = new();

    TrafficSense traffic = null!;
    PilotStick? stick;
    DrivingLine? line;
    int at;

    public DrivingLine? Line => line;

    /// <summary>Index of the line's point at which the truck is.</summary>
    public int Reached => at;

    /// <summary>The middle of the truck's front, on the ground.</summary>
    public Vector3 Front => truck.Transform.ToWorld(new(0, 0, VehicleBox.Of(truck.vehicleRB!).Max.Z));
    public bool IsBackingOut { get; private set; }

    /// <summary>True when the truck stands at the end of its line. A loop has no end.</summary>
    public bool HasArrived => line is { IsLoop: false } && at >= line.Count - 3 && truck.stationary;

    /// <summary>Sets the line to follow. With null the truck stops.</summary>
    public void Follow(DrivingLine? newLine)
    {
        line = newLine;
        at = line?.Nearest(RearAxle) ?? 0;
    }

    Vector3 RearAxle => (truck.rearLeftWheelCollider.Transform.Position + truck.rearRightWheelCollider.Transform.Position) / 2;
    float Wheelbase => Vector3.Distance(truck.frontLeftWheelCollider.Transform.Position, truck.rearLeftWheelCollider.Transform.Position);

    protected override void Wake() =>
        traffic = new TrafficSense(truck.vehicleRB!, MathF.Tan(Rotations.Radians(truck.maxSteerAngle)) / Wheelbase);

    protected override void TurnedOn() => stick = new PilotStick(Host.Input);
    protected override void TurnedOff() => stick?.PutAway();

    protected override void EachFrame()
    {
        var speed = MathF.Abs(truck.currentSpeed) / 3.6f;
        var wanted = 0f;
        var angle = 0f;
        if (line is not null)
        {
            at = line.Nearest(RearAxle, at);
            if (Vector3.Distance(line[at], RearAxle) > PutElsewhere)
                at = line.Nearest(RearAxle);
            angle = AngleTo(line.Beside(at + Steering.PointsAhead(speed), traffic.Aside));
            wanted = SafeSpeed(line, speed) * 3.6f;
            if (MathF.Abs(angle) >= truck.maxSteerAngle)
                wanted = MathF.Min(wanted, TurningRound);
            traffic.Look(line, at, RearAxle, speed);
            wanted = MathF.Min(wanted, traffic.MostSpeed * 3.6f);
            if (traffic.MustBackOut)
                backingOut.LetPass();
        }
        IsBackingOut = backingOut.Update(
            Host.Time.Delta,
            wanted > 0 && !traffic.IsPushing,
            truck.currentSpeed,
            traffic.IsFreeBehind(speed));
        if (IsBackingOut)
            GoBack(angle);
        else if (line is not null && traffic.MustBrakeHard)
            Stop();
        else
            GoOn(wanted, angle);
    }

    void Stop()
    {
        stick!.Set(GamepadAxis.RightTrigger, 0);
        stick.Set(GamepadAxis.LeftTrigger, 1);
    }

    void GoOn(float wanted, float angle)
    {
        Steer(angle);
        var pedal = (wanted - truck.currentSpeed) / (wanted < Creeping ? CreepingPedal : FullPedal);
        var isReady = Shift(AutomaticGears.Drive);
        stick!.Set(GamepadAxis.RightTrigger, wanted > 0 && isReady ? MathF.Max(0, pedal) : 0);
        stick.Set(GamepadAxis.LeftTrigger, wanted > 0 && isReady ? MathF.Max(0, -pedal - CoastingShare) : StoppingPedal);
    }

    /// <summary>While the truck backs, its wheels are turned the opposite way, which brings its front round to the target.</summary>
    void GoBack(float angle)
    {
        var isReady = Shift(AutomaticGears.Reverse);
        Steer(backingOut.LetsPass ? 0 : -MathF.CopySign(truck.maxSteerAngle, angle));
        stick!.Set(GamepadAxis.RightTrigger, isReady && truck.currentSpeed > -Backing ? BackingPedal : 0);
        stick.Set(GamepadAxis.LeftTrigger, 0);
    }

    bool Shift(AutomaticGears gear)
    {
        stick!.Tap(GamepadButton.RightShoulder, truck.currentGear < gear);
        stick.Tap(GamepadButton.LeftShoulder, truck.currentGear > gear);
        return truck.currentGear == gear;
    }

    /// <summary>The steering angle in degrees that leads to a point.</summary>
    float AngleTo(Vector3 point)
    {
        var turned = truck.vehicleRB!.AngularVelocity.Y * Steering.Lag;
        var forward = Turn(truck.Transform.Forward, turned);
        var way = point - (RearAxle + Turn(truck.Transform.Forward, turned / 2) * (truck.currentSpeed / 3.6f * Steering.Lag));
        var curve = Steering.CurveTo(way, forward);
        return Vector3.Dot(way, forward) < 0
            ? MathF.CopySign(truck.maxSteerAngle, curve)
            : Rotations.Degrees(MathF.Atan(Wheelbase * curve));
    }

    void Steer(float angle)
    {
        var speed = truck.currentSpeed;
        var top = truck.maxForwardSpeed;
        var left = truck.maxSteerAngle * (1 - Math.Clamp((speed - 20) / (top - 20), 0, 0.99f));
        stick!.Set(GamepadAxis.LeftX, angle / left / SteeringShape.LimitForSticks(speed, top));
    }

    static Vector3 Turn(Vector3 direction, float radians) =>
        Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, radians));

    /// <summary>The highest speed in m/s from which the truck can still slow down for every bend ahead, and for the line's end.</summary>
    float SafeSpeed(DrivingLine way, float speed)
    {
        var most = topSpeed / 3.6f;
        var points = (int)((speed * speed / (2 * Braking) + 15) / DrivingLine.Spacing);
        for (var i = 0; i <= points; i++)
        {
            var inBend = SidewaysPull / Math.Max(way.Curvature(at + i), 1e-4f);
            most = MathF.Min(most, MathF.Sqrt(inBend + 2 * Braking * i * DrivingLine.Spacing));
        }
        var toEnd = way.IsLoop ? float.MaxValue : (way.Count - 1 - at) * DrivingLine.Spacing - Wheelbase;
        return toEnd < 1 ? 0 : MathF.Min(most, MathF.Sqrt(2 * Braking * toEnd));
    }
}
