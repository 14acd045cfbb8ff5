using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Parks cars on the market place, and one more that the player can drive.</summary>
sealed class PlainCars : SceneComponent
{
    const float Lift = 0.5f; // metres above the ground, onto which they drop

    /// <summary>Of the camera behind the car: metres, degrees, and how fast it comes round.</summary>
    const float Behind = 9, Above = 0.8f, Down = 17, Swing = 4;

    readonly Wheel wheel = new();
    SimpleFollowCamera trail = null!;

    /// <summary>What the camera follows: the flight, or this while the player drives.</summary>
    Transform? flight;
    Transform? seat;

    public static void Add(Scene scene, Camera eye) =>
        scene.Create("Parked cars").Add<PlainCars>(c => c.trail = eye.Get<SimpleFollowCamera>()!);

    /// <summary>The player's, once it is there.</summary>
    public Entity Car { get; private set; }

    EntityManager Entities => DefaultWorldHolder.Of(Host).Entities;

    protected override void FirstFrame()
    {
        var (least, most) = OldTown.Market;
        var templates = Entities.Query()
            .All<TemplateContainer, TemplateContainerSort>().ToArray()
            .ToLookup(record => Entities.Read<TemplateContainerSort>(record).OwnerType);
        foreach (var (i, record) in templates[VehicleOwnerType.Traffic].Take(OldTown.Places).Index())
            Put(record, OldTown.Place(i) + new Vector3(0, Lift, 0), yaw: 180);
        Car = Put(templates[VehicleOwnerType.Player].First(), new((least.X + most.X) / 2 + 4, Lift, least.Y + 8), yaw: 180);
        DefaultWorldHolder.Of(Host).CreateAndAddSystemManaged<PlayerVehicleInputSystem>(ignoreDuplicate: true).Initialize(wheel);
    }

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
        (trail.Follow, trail.followOffset) = wheel.IsHeld ? (seat, Behind) : (flight, 0);
    }

    /// <param name="share">Of the way round to where the car looks.</param>
    void Sit(float share)
    {
        var car = Entities.Read<LocalTransform>(Car);
        var ahead = Rotations.Look(car.Forward.OnGround()) * Rotations.Euler(Down, 0, 0);
        seat!.Place(car.Position + new Vector3(0, Above, 0), Quaternion.Slerp(seat!.Rotation, ahead, MathF.Min(1, share)));
    }

    Entity Put(Entity record, Vector3 place, float yaw)
    {
        var car = Entities.Instantiate(Entities.Read<TemplateContainer>(record).Entity);
        Entities.Write<LocalTransform>(car) = LocalTransform.At(place, Rotations.Yaw(yaw));
        return car;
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
