using System.Text.Json;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tests.Tiles;

namespace Streethaul.Bench;

/// <summary>
/// What the areas of a city cost on one worker. The unit is the time that the JSON reader needs for the text of the
/// densest tile, so that the figures hold for any machine.
/// </summary>
static class GeometryReport
{
    const double MostForBuildings = 6;

    public static void Run()
    {
        using var host = new Host();
        using var city = CityTile.Densest.Open();
        var unit = Stopwatches.Median(() => JsonDocument.Parse(city.Text).Dispose());
        Console.WriteLine($"{city.Column}/{city.Row}: {city.Text.Length} characters of GeoJSON, read in {unit:F1} ms = 1 unit");
        IMapping[] mappings =
        [
            new BuildingsWithHolesMapping(BuildingPolygon.Slot), new HousenumberMapping(HousenumberPoint.Slot),
            new FarmlandLandcoverMapping(FarmlandPolygon.Slot), new ForestLandcoverMapping(ForestPolygon.Slot),
            new GardenLandcoverMapping(GardenPolygon.Slot), new GrassLandcoverMapping(GrassPolygon.Slot),
            new IndustrialLanduseMapping(IndustrialLandusePolygon.Slot), new ResidentialLanduseMapping(ResidentialLandusePolygon.Slot),
            new LakeMapping(LakePolygon.Slot), new RiverMapping(RiverPolygon.Slot),
        ];
        foreach (var mapping in mappings)
        {
            var count = city.Map(mapping).Count;
            var units = Stopwatches.Median(() => city.Map(mapping)) / unit;
            var limit = mapping is BuildingsWithHolesMapping ? $"  (at most {MostForBuildings})" : "";
            Console.WriteLine($"{mapping.MappingHeader,-26} {count,5} features {units,7:F2} units{limit}");
        }
        OutlineReport.Run();
    }
}
