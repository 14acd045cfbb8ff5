using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Vehicles;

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

    /// <summary>Says that one sits in the car, which is seen from behind as well while one flies.</summary>
    Label speed = null!;

    /// <summary>What the camera follows: the flight, or this while the player drives.</summary>
    Transform? flight;
    Transform? seat;

    public static void Add(SimpleFollowCamera trail, Entity car) => trail.Object.Scene.Create("Wheel").Add<TakenWheel>(w =>
    {
        w.trail = trail;
        w.car = car;
        w.speed = AddSpeed(trail.Object.Scene);
    });

    static Label AddSpeed(Scene scene)
    {
        var screen = scene.Create("At the wheel");
        screen.Add<RectTransform>(r => r.RootLayer = 4).Fill();
        var panel = screen.Panel("Speed", Anchor.Bottom, 0, HintPanel.Edge + HintPanel.Height + 8, 260, 44);
        panel.Get<Image>()!.CatchesPointer = false;
        panel.SetActive(false);
        return panel.Filling("Text").Write("", 20, null, false, Anchor.Middle);
    }

    protected override void Wake() =>
        DefaultWorldHolder.Of(Host).CreateAndAddSystemManaged<PlayerVehicleInputSystem>(ignoreDuplicate: true).Initialize(wheel);

    protected override void EachFrame()
    {
        if (Host.Input.WentDown(Key.E) || Host.Input.WentDown(GamepadButton.North))
            ChangePlaces();
        if (!wheel.IsHeld)
            return;
        Sit(Swing * Host.Time.Delta);
        var metresPerSecond = DefaultWorldHolder.Of(Host).Entities.Read<SpeedComponent>(car).ValueAbs;
        speed.Text = $"You drive     <b>{metresPerSecond * 3.6f:0} km/h</b>";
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
        speed.Object.Transform.Parent!.Object.SetActive(wheel.IsHeld);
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
