using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Somebody who flies through a scene takes the wheel of a car at the press of a key, and lets it go again.</summary>
sealed class TakenWheel : SceneComponent
{
    /// <summary>Of the camera behind the car: metres, degrees, and how fast it comes round.</summary>
    public const float Behind = 9;
    const float Above = 0.8f, Down = 17, Swing = 4;

    readonly Wheel wheel = new();
    SimpleFollowCamera trail = null!;
    Entity car;

    /// <summary>What the camera follows: the flight, or this while the player drives.</summary>
    Transform? flight;
    Transform? seat;

    public static void Add(SimpleFollowCamera trail, Entity car) => trail.Object.Scene.Create("Wheel").Add<TakenWheel>(w =>
    {
        w.trail = trail;
        w.car = car;
    });

    protected override void Wake() =>
        DefaultWorldHolder.Of(Host).CreateAndAddSystemManaged<PlayerVehicleInputSystem>(ignoreDuplicate: true).Initialize(wheel);

    protected override void EachFrame()
    {
        if (Host.Input.WentDown(Key.E) || Host.Input.WentDown(GamepadButton.North))
            ChangePlaces();
        if (wheel.IsHeld)
            Sit(Swing * Host.Time.Delta);
    }

    void ChangePlaces()
    {
        wheel.IsHeld = !wheel.IsHeld;
        flight ??= trail.Follow!;
        seat ??= Object.Scene.Create("Seat").Transform;
        if (wheel.IsHeld)
            Sit(1);
        else
            flight.Place(trail.Transform.Position, trail.Transform.Rotation);
        flight.Object.Get<BasicFlight>()!.Enabled = !wheel.IsHeld;
        trail.Follow = wheel.IsHeld ? seat : flight;
        trail.followOffset = wheel.IsHeld ? Behind : 0;
    }

    /// <param name="share">Of the way round to where the car looks.</param>
    void Sit(float share)
    {
        var place = DefaultWorldHolder.Of(Host).Entities.Read<LocalTransform>(car);
        var ahead = Rotations.Look(place.Forward.OnGround()) * Rotations.Euler(Down, 0, 0);
        seat!.Place(place.Position + new Vector3(0, Above, 0), Quaternion.Slerp(seat!.Rotation, ahead, MathF.Min(1, share)));
    }

    /// <summary>Turns the car only while the player sits in it.</summary>
    sealed class Wheel : PcCarMotionInputBase
    {
        public bool IsHeld;

        public override Vector2 GetMovementInput(Vector3 forward) => IsHeld ? base.GetMovementInput(forward) : Vector2.Zero;
        public override bool Brake => !IsHeld || base.Brake;
        public override Vector3 FireInput => Vector3.Zero;
    }
}
