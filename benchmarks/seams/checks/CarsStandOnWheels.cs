using System.Numerics;
using Streethaul.Engine;
using Streethaul.Entities;

namespace Streethaul.Bench;

/// <summary>A car that was turned over must soon be on its wheels again.</summary>
sealed class CarsStandOnWheels : TownCheck
{
    const float OnItsSide = 0.3f; // vertical part of the car's up direction
    const float Patience = 60; // seconds

    public override void Check(SeamsTown town, Faults faults)
    {
        foreach (var car in town.Cars)
            if (Vector3.Transform(Vector3.UnitY, town.Entities.Read<LocalTransform>(car).Rotation).Y < OnItsSide)
                faults.AddIfLasts(Patience, $"a car lies on its side for {Patience} s", car);
    }
}
