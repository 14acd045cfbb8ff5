/*
 * Checks the colours of ready-made houses, first as a number computed from id and position, then
 * as a property on the spawned renderer. The second test puts its own two models into the
 * catalogue, spawns a house and a balcony through the decorations and removes them again.
 */
using System.Diagnostics;
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Visual;
using Xunit;

namespace Streethaul.Tests.Visual;

public class ReadyMadeHousesTest
{
    const SpawnClass Small = SpawnClass.PremadeBuildingLowSmall;

    static PolygonalSpawnPositionFeature Place(long id, float x = 0, SpawnClass kind = Small) =>
        new(new(x, 0, 0), Quaternion.Identity, kind, SmallTown.Square(x, 0, 8), id, Vector3.Zero, 0);

    [Theory]
    [InlineData(1, 4)]
    [InlineData(2, 0)]
    [InlineData(77, 6)]
    [InlineData(123456789, 3)]
    public void The_id_selects_a_colour_and_the_position_shifts_it_by_two_at_most(long id, int byId)
    {
        var look = CityRecords.Look.With();
        // Counts the steps from the id's colour around a ring of 8. Adding 8 keeps the number
        // positive: from colour 6 to colour 0 it is (0 - 6 + 8) % 8 = 2.
        var steps = Enumerable.Range(0, 200).Select(i => (look.GetPremadeBuildingColorIndex(Place(id, i * 7)) - byId + 8) % 8).ToHashSet();
        Assert.InRange(steps.Count, 2, 3);
        Assert.InRange(steps.Max(), 1, 2);
        // With a spread of 0 the position has no influence and the id alone decides.
        look.premadeBuildingColorNoiseSpread = 0;
        Assert.Equal(byId, look.GetPremadeBuildingColorIndex(Place(id, 500)));
    }

    [Fact]
    public void Houses_of_the_catalogue_are_painted_and_balconies_are_not()
    {
        static PremadeBuildingFootprint Model(string name) =>
            new() { spawnClass = Small, template = new(name, o => o.Add<MeshRenderer>()) };
        var look = CityRecords.Look.With();
        look.premadeBuildingColorNoiseSpread = 0;
        // Other tests that run now use the same catalogue. No house of theirs is so high, so they never get these models.
        look.premadeBuildingConfiguration =
            new() { heightBands = [null!, new() { minHeight = 5000, maxHeight = 5009, footprints = [Model("First"), Model("Second")] }] };
        using var town = new SmallTown(look);
        var house = Place(77);
        var balcony = Place(77, kind: SpawnClass.SimpleBalcony);
        var decorations = new FullMapBuildingDecorationsVisualization(1, new(0, 0, town.Pools.SpawnClassToPoolLookup, town.Truck), look);
        decorations.Add("tile", [house, balcony]);
        // The objects are spawned here, so spawnedObject can be read only after this call.
        decorations.ForwardAll(out _, new Stopwatch());

        var walls = house.spawnedObject!.Get<MeshRenderer>()!;
        // Id 77 gives colour 6, as in the test above.
        Assert.Equal(("First", CityMaterials.WallColors[6]), (walls.Object.Name, walls.Properties!.GetColor("_CustomColor")));
        // The balcony has the same id but must get no colour.
        Assert.All(balcony.spawnedObject!.GetInChildren<MeshRenderer>(), r => Assert.Null(r.Properties));
        decorations.Remove("tile");
        // The renderer is pooled, so the colour must not stay on it for the next user.
        Assert.Null(walls.Properties);
    }
}
