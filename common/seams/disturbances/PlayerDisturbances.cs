using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Common;

/// <summary>Things that the player of a sample game does in its town.</summary>
static class PlayerDisturbances
{
    static readonly Key[] directions = [Key.W, Key.A, Key.S, Key.D];

    public static readonly Disturbance[] All =
    [
        new ToTown("player-walks", Walk, IsThere, share: 20),
        new ToTown("player-uses-car", UseCar, IsThere, share: 20),
        new ToTown("player-shoots", Shoot, IsThere, share: 5),
    ];

    static PlayerActorTracker? Player(SeamsTown town) => town.Host.FindAll<PlayerActorTracker>().FirstOrDefault();

    static bool IsThere(SeamsTown town) => Player(town)?.Actor is { IsDestroyed: false };

    static void Walk(SeamsTown town) => Hold(town, town.Pick(directions), town.Random.NextSingle() * 2);

    static void Hold(SeamsTown town, Key key, float seconds)
    {
        town.Host.Input.Post(InputEvent.KeyDown(key));
        town.After(seconds, () => town.Host.Input.Post(InputEvent.KeyUp(key)));
    }

    /// <summary>Puts the player beside the nearest car and lets him get in. If he drives, he gets out.</summary>
    static void UseCar(SeamsTown town)
    {
        var player = Player(town)!.Actor!;
        if (player.Get<CharacterController>() is not null)
            StandBesideCar(town, player);
        // The game needs some frames to notice that the player stands beside the car.
        town.After(0.5f, () => Hold(town, Key.E, 0.06f));
    }

    static void StandBesideCar(SeamsTown town, SceneObject player)
    {
        var cars = town.Entities.Query().All<TrafficTag, CarModelComponent, LocalTransform>().All<BoundsComponent>().ToArray();
        if (cars.Length == 0)
            return;
        var car = cars.MinBy(one => Vector3.Distance(town.PlaceOf(one), player.Transform.Position));
        var place = town.Entities.Read<LocalTransform>(car);
        var half = town.Entities.Read<BoundsComponent>(car).Extents.X;
        player.Transform.Place(place.Position - place.Right * (half + 0.7f), Rotations.Look(place.Right));
    }

    static void Shoot(SeamsTown town)
    {
        var offset = new Vector3(town.Random.Next(-8, 9), 0, town.Random.Next(-8, 9));
        var aim = Camera.Main!.WorldToScreen(Player(town)!.Actor!.Transform.Position + offset);
        // The aim may lie over a button of the interface, and a click on it could end the game.
        if (town.Host.Ui.Pointers.Catches(new(aim.X, aim.Y)))
            return;
        town.Host.Input.Post(InputEvent.PointerMoved(new(aim.X, aim.Y), Vector2.Zero));
        town.Host.Input.Post(InputEvent.PointerDown(new(aim.X, aim.Y)));
        town.After(town.Random.NextSingle(), () => town.Host.Input.Post(InputEvent.PointerUp(Vector2.Zero)));
    }
}
