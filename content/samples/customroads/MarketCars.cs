using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Content.Samples;

/// <summary>Parks cars on the market place, and adds one that the player can drive.</summary>
sealed class MarketCars : SceneComponent
{
    SimpleFollowCamera trail = null!;

    public static void Add(Scene scene, Camera eye) =>
        scene.Create("Parked cars").Add<MarketCars>(c => c.trail = eye.Get<SimpleFollowCamera>()!);

    /// <summary>The player's car. It exists after the first frame.</summary>
    public Entity Car { get; private set; }

    protected override void FirstFrame()
    {
        var (least, most) = OldTown.Market;
        var entities = DefaultWorldHolder.Of(Host).Entities;
        foreach (var (i, template) in PlainCar.TemplatesFor(VehicleOwnerType.Traffic, entities).Take(OldTown.Places).Index())
            PlainCar.Spawn(template, OldTown.Place(i), Rotations.Yaw(180), entities);
        var players = PlainCar.TemplatesFor(VehicleOwnerType.Player, entities)[0];
        Car = PlainCar.Spawn(players, new((least.X + most.X) / 2 + 4, 0, least.Y + 8), Rotations.Yaw(180), entities);
        TakesOverCar.Add(trail, () => Car);
    }
}
