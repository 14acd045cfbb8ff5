using System.Numerics;
using Streethaul.Entities;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class CarSpawningTest
{
    [Fact]
    public void A_town_is_filled_kept_full_and_emptied()
    {
        const int Wanted = 30;
        using var town = new SpawningTown(Wanted);
        town.Spawner.Launch();
        Assert.Equal(Wanted, town.Cars.Length);
        Assert.Equal(0, town.Overlaps());

        town.Step(0.1f);
        foreach (var car in town.Cars.Take(12)) town.Entities.Destroy(car);
        town.Step(5);
        Assert.Equal(Wanted, town.Cars.Length);
        Assert.Equal(0, town.Overlaps());
        Assert.Equal(2, town.Cars.Select(car => town.Entities.Read<CarModelComponent>(car).Value).Distinct().Count());

        town.Spawner.ForceDisable = true;
        town.Spawner.Enabled = false;
        town.Clear();
        town.Step(0.2f);
        Assert.Empty(town.Cars);
    }
}
