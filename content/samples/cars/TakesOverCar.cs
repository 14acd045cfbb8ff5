using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Vehicles.Wheels;

namespace Streethaul.Content.Samples;

/// <summary>
/// Lets a player who flies through a scene take over a car by pressing a key, and leave it again. In some scenes, the player begins in it.
/// </summary>
sealed class TakesOverCar : SceneComponent
{
    // Where the camera is while the player drives.
    const float CameraBehindCar = 9; // metres
    const float CameraAboveCar = 0.8f; // metres
    const float LookDownAngle = 17; // degrees

    /// <summary>How fast the camera turns in the car's direction. With a higher value it turns faster.</summary>
    const float CameraTurnRate = 4;

    /// <summary>Top speed backwards in m/s. The engine alone would reach 80 km/h within seconds.</summary>
    const float MostBackwards = 7;

    // Metres of room that the camera needs on all sides.
    const float RoomBesideCars = 0.3f;
    const float RoomBesideHouses = 1.4f; // houses have awnings, which would be in the way

    // If something leaves the camera no room behind the car, it rises, and looks ahead of the car. Otherwise it would show only the roof.
    const float MostRise = 5; // metres
    const float MostAhead = 3; // metres from the car to the point at which it looks

    readonly Wheel wheel = new();
    SimpleFollowCamera trail = null!;
    Func<Entity> findCar = null!;

    /// <summary>The start of the city, if the player still has to take the wheel when the city is there.</summary>
    SceneBootstrapBase? start;

    /// <summary>Whether the car disappears when the player leaves it.</summary>
    bool isTemporary;

    /// <summary>The player's car. It is found or created when the player first takes the wheel.</summary>
    Entity? taken;

    /// <summary>
    /// Shows the car's speed while the player drives. A flying camera may also be behind the car, so this tells the difference.
    /// </summary>
    Label speed = null!;

    /// <summary>The camera follows this while the player flies.</summary>
    Transform? flight;

    /// <summary>The camera follows this while the player drives.</summary>
    Transform? seat;

    /// <summary>The direction in which the camera looks, without what a house or lorry behind the car changes.</summary>
    Quaternion view = Quaternion.Identity;

    /// <summary>Metres by which the camera stands to the right of the car.</summary>
    float aside;

    Entity Car => taken ??= findCar();

    /// <param name="findCar">Called when the player takes the wheel and has no car yet.</param>
    /// <param name="start">
    /// If given, the player takes the wheel when this is done, and a car that is left disappears. Otherwise it would block the road.
    /// </param>
    public static void Add(SimpleFollowCamera trail, Func<Entity> findCar, SceneBootstrapBase? start = null) =>
        trail.Object.Scene.Create("Wheel").Add<TakesOverCar>(w =>
        {
            w.trail = trail;
            w.findCar = findCar;
            w.start = start;
            w.isTemporary = start is not null;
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
        if (start is { Progress: >= 1 } || Host.Input.WentDown(Key.E) || Host.Input.WentDown(GamepadButton.North))
        {
            start = null;
            ChangePlaces();
        }
        if (!wheel.IsHeld)
            return;
        Sit(CameraTurnRate * Host.Time.Delta);
        var metresPerSecond = DefaultWorldHolder.Of(Host).Entities.Read<VehicleOutput>(Car).LocalVelocity.Z;
        wheel.MayReverse = metresPerSecond > -MostBackwards;
        speed.Text = $"You drive     <b>{MathF.Abs(metresPerSecond) * 3.6f:0} km/h</b>";
    }

    void ChangePlaces()
    {
        wheel.IsHeld = !wheel.IsHeld;
        flight ??= trail.Follow!;
        seat ??= Object.Scene.Create("Seat").Transform;
        if (wheel.IsHeld)
            Sit(1);
        else
            Leave();
        flight.Object.Get<BasicFlight>()!.Enabled = !wheel.IsHeld;
        trail.Follow = wheel.IsHeld ? seat : flight;
        speed.Object.Transform.Parent!.Object.SetActive(wheel.IsHeld);
    }

    void Leave()
    {
        flight!.Place(trail.Transform.Position, trail.Transform.Rotation);
        if (!isTemporary)
            return;
        PoolEntityUtils.DestroyEntity(DefaultWorldHolder.Of(Host).Entities, Car);
        taken = null;
    }

    /// <param name="share">Share of the way to its new direction and place by which the camera moves.</param>
    void Sit(float share)
    {
        var place = DefaultWorldHolder.Of(Host).Entities.Read<LocalTransform>(Car);
        var ahead = Rotations.Look(place.Forward.OnGround()) * Rotations.Euler(LookDownAngle, 0, 0);
        view = Quaternion.Slerp(view, ahead, MathF.Min(1, share));
        var behind = Vector3.Transform(-Vector3.UnitZ, view) * CameraBehindCar;
        var right = Vector3.Transform(Vector3.UnitX, view);
        var car = place.Position + new Vector3(0, CameraAboveCar, 0);
        aside = float.Lerp(aside, FindRoom(car, right, behind), MathF.Min(1, share));
        car += right * aside;
        var free = ShareOfFreeView(car, behind);
        var eye = car + behind * free + new Vector3(0, MostRise * (1 - free) * (1 - free), 0);
        var seen = car - behind * (MostAhead / CameraBehindCar * (1 - free));
        seat!.Place(eye, free < 1 ? Rotations.Look(seen - eye) : view);
    }

    /// <summary>
    /// Returns how far to the right the camera should stand. Under an awning, there is no room behind the car itself. For each metre aside,
    /// the camera has to get a metre farther from the car.
    /// </summary>
    float FindRoom(Vector3 car, Vector3 right, Vector3 behind) =>
        new[] { 0, RoomBesideHouses, -RoomBesideHouses }
            .MaxBy(metres => ShareOfFreeView(car + right * metres, behind) * CameraBehindCar - MathF.Abs(metres));

    /// <summary>Returns how much of the way from the car to the camera no house, no lorry and no slope blocks.</summary>
    float ShareOfFreeView(Vector3 car, Vector3 behind)
    {
        var own = DefaultWorldHolder.Of(Host).Entities.Read<PhysicsBody>(Car).Value?.Get<Body>();
        return MathF.Min(
            FreeShare(Layers.Mask(Layers.Traffic, Layers.Ground), RoomBesideCars),
            FreeShare(Layers.Mask(Layers.Default), RoomBesideHouses));

        float FreeShare(int layers, float room) =>
            PhysicsWorld.Of(Host).CastBall(car, room, behind, CameraBehindCar, out var hit, layers, own)
                ? hit.Distance / CameraBehindCar
                : 1;
    }

    /// <summary>The keys control the car only while the player sits in it.</summary>
    sealed class Wheel : PcCarMotionInputBase
    {
        public bool IsHeld, MayReverse;

        public override Vector2 GetMovementInput(Vector3 forward)
        {
            var input = IsHeld ? base.GetMovementInput(forward) : Vector2.Zero;
            return MayReverse ? input : input with { Y = MathF.Max(input.Y, 0) };
        }

        public override bool Brake => !IsHeld || base.Brake;
        public override Vector3 FireInput => Vector3.Zero;
    }
}
