/*
 * Drives the tile placer directly, without pointer or buttons, so that tests can make hundreds of
 * changes quickly. Place and Remove set the mode first, then the position, and act last.
 */
using System.Numerics;
using Streethaul.Sim.Samples.Demos;

namespace Streethaul.Tests.Sim;

/// <summary>Places and removes tiles as clicks do.</summary>
static class TilePlacing
{
    public static void Place(this RuntimeRoadTilePlacer placer, RuntimeRoadTile template, Vector3 place, int quarters)
    {
        placer.SetPlacingType(PlacingType.Add);
        placer.SelectTile(template);
        placer.UpdatePos(place);
        // Rotation applies to the selected tile, so it comes after SelectTile and before
        // AddSegment; 3 means three quarter turns, 0 none.
        for (var i = 0; i < quarters; i++)
            placer.RotateSegment();
        placer.AddSegment();
        placer.UnselectTile();
    }

    public static void Remove(this RuntimeRoadTilePlacer placer, Vector3 place)
    {
        placer.SetPlacingType(PlacingType.Remove);
        placer.UpdatePos(place, Cell.One, null);
        placer.RemoveSegment();
    }

    public static RuntimeRoadTile[] AllTemplates(this RuntimeRoadTilePlacer placer) =>
        [.. placer.tileFactoryBase.tileTemplateDataContainers
            .SelectMany(static page => page.TemplateContainer.Values)
            .SelectMany(static data => data.Variants)];
}
