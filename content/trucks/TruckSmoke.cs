/*
 * Drives three particle emitters, one at the exhaust and one at each rear wheel, by changing their
 * rates. Add creates them and stores them in the component; the truck's rear wheels must be
 * assigned by then. TurnedOn starts all emitters, and EachFrame sets the rates from throttle and
 * slip, where 0 means no new particles.
 */
namespace Streethaul.Content;

/// <summary>Smoke from the exhaust pipe, which grows with the throttle, and dust behind rear wheels that slip.</summary>
public sealed class TruckSmoke : SceneComponent
{
    const float IdleRate = 3, FullRate = 16, DustRate = 40;

    const float MinSlip = 2; // speed of the tyre against the ground at which dust appears, in m/s
    const float FullSlip = 8; // speed at which there is most of it

    public PalloweCarController Truck = null!;

    Particles exhaust = null!;
    (SuspensionWheel Wheel, Particles Dust)[] rear = [];

    public static void Add(SceneObject o, PalloweCarController truck) => o.Add<TruckSmoke>(s =>
    {
        s.Truck = truck;
        s.exhaust = Parts.AddChild(o, "Exhaust", TruckShape.ExhaustEnd).Add<Particles>(p =>
        {
            p.StartColor = new(0.45f, 0.46f, 0.49f, 0.10f);
            p.Rate = IdleRate;
            p.Lifetime = 0.9f;
            p.Velocity = new(0, 2.2f, -0.4f);
            p.VelocitySpread = new(0.5f, 0.6f, 0.5f);
            p.Gravity = -0.4f;
            p.Drag = 1.2f;
            p.Size = 0.12f;
            p.EndSize = 0.55f;
        });
        // Wheels 2 and 3 of TruckShape are the rear left and right, and must match the collider
        // beside them.
        s.rear = [(truck.rearLeftWheelCollider, Dust(o, 2)), (truck.rearRightWheelCollider, Dust(o, 3))];
    });

    static Particles Dust(SceneObject o, int wheel) =>
        Parts.AddChild(o, "Dust", TruckShape.Wheels[wheel] with { Y = 0.1f }).Add<Particles>(p =>
        {
            p.StartColor = new(0.72f, 0.69f, 0.63f, 0.20f);
            p.Rate = 0;
            p.Lifetime = 1.1f;
            p.Box = new(0.6f, 0.1f, 0.4f);
            p.Velocity = new(0, 0.9f, -1.2f);
            p.VelocitySpread = new(0.8f, 0.5f, 0.8f);
            p.Drag = 1.5f;
            p.Size = 0.25f;
            p.EndSize = 1.3f;
        });

    protected override void TurnedOn()
    {
        exhaust.Play();
        foreach (var (_, dust) in rear)
            dust.Play();
    }

    protected override void EachFrame()
    {
        // Half throttle gives 3 + 13 * 0.5 = 9.5. The absolute value lets a negative throttle
        // smoke just as much.
        exhaust.Rate = !Truck.isStarted ? 0 : IdleRate + (FullRate - IdleRate) * MathF.Abs(Truck.currentAccelerationValue);
        // A slip of 5 m/s is halfway between the limits and gives a rate of 20.
        foreach (var (wheel, dust) in rear)
            dust.Rate = DustRate * Math.Clamp((Slip(wheel) - MinSlip) / (FullSlip - MinSlip), 0, 1);
    }

    static float Slip(SuspensionWheel wheel)
    {
        // A wheel in the air has no contact point to measure at, so it raises no dust.
        if (!wheel.IsGrounded || wheel.Body is not { } body)
            return 0;
        var ground = body.PointVelocity(wheel.Contact.Point);
        // Turns a minute become metres a second: 100 with a radius of 0.5 give about 5.2. A
        // rolling wheel matches the body's speed, so the difference is near 0; a locked one at 10
        // m/s slips by 10.
        var tyre = wheel.Transform.Forward * (wheel.Rpm * MathF.Tau / 60 * wheel.Radius);
        return (ground - tyre).OnGround().Length();
    }
}
