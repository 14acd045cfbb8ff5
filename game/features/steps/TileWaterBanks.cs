/*
 * Builds a bank mesh for each lake and river from the edges where it meets land, and hands the
 * meshes and the OpenWater to the tile only in FinalizeProcessing.
 */
namespace Streethaul.Features;

/// <summary>Creates the banks of lakes and rivers, and the tile's <see cref="OpenWater"/>.</summary>
public sealed class TileWaterBanks : TileStep
{
    readonly List<(WaterPolygon Water, PolygonMeshInfo Banks)> made = [];
    OpenWater? open;

    public override string StepTitle => "Water banks";

    public override void ProcessTile(Tile tile, TileConfiguration configuration)
    {
        made.Clear();
        // Covers all water of the tile, so EdgesOf can leave out edges between two waters.
        open = new OpenWater(tile);
        foreach (var water in tile.GetFeatures<WaterPolygon>([LakePolygon.Slot, RiverPolygon.Slot]))
            made.Add((water, Banks.CreateMesh(water, open.EdgesOf(water))));
    }

    public override void FinalizeProcessing(Tile tile)
    {
        tile.Water = open;
        foreach (var (water, banks) in made)
            water.BankMesh = banks;
    }

    public override object Clone() => new TileWaterBanks();
}
