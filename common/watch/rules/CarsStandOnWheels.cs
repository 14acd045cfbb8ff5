namespace Streethaul.Common;

/// <summary>A car that was turned over must soon be on its wheels again.</summary>
sealed class CarsStandOnWheels : SightRule
{
    const float OnItsSide = 0.3f; // vertical part of the car's up direction
    const float Patience = 60; // seconds

    public override void Check(Sight sight, Faults faults)
    {
        foreach (var one in sight.All)
            if (one.IsCar && one.Up.Y < OnItsSide)
                faults.AddIfLasts(Patience, "a car lies on its side for a minute", one.Who);
    }
}
