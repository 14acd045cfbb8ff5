/*
 * Checks the rectangle search of OccupiedCells against a plain filter over the same cells. Three
 * hundred random cells go in once, then a thousand random rectangles are searched and compared.
 * The fixed seed repeats the same cells on each run.
 */
using Streethaul.Sim;
using Streethaul.Sim.Vehicles;
using Xunit;

namespace Streethaul.Tests.Sim;

public class OccupiedCellsTest
{
    /// <summary>If a search missed a car, two cars would drive into each other.</summary>
    [Fact]
    public void A_search_finds_exactly_the_cells_with_cars_in_any_rectangle()
    {
        var random = new Random(1);
        var occupied = new OccupiedCells();
        HashCell[] cars = [.. Enumerable.Range(0, 300).Select(_ => RandomCell(random))];
        foreach (var car in cars)
            occupied.Add(car);
        for (var run = 0; run < 1000; run++)
        {
            HashCell one = RandomCell(random), other = RandomCell(random);
            var first = new HashCell(Math.Min(one.X, other.X), 0, Math.Min(one.Z, other.Z));
            var last = new HashCell(Math.Max(one.X, other.X), 0, Math.Max(one.Z, other.Z));
            var found = new List<HashCell>();
            foreach (var cell in occupied.Between(first, last))
                found.Add(cell);
            // Both edges count as inside. A cell drawn twice has to come out once, and
            // Assert.Equal also checks the order: by X, then by Z.
            Assert.Equal(
                from car in cars.Distinct()
                where car.X >= first.X && car.X <= last.X && car.Z >= first.Z && car.Z <= last.Z
                orderby car.X, car.Z
                select car,
                found);
        }
    }

    static HashCell RandomCell(Random random) => new(random.Next(-100, 100), 0, random.Next(-100, 100));
}
