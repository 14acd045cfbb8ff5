/*
 * Sets up a host with an empty scene, a truck and the visualization pools, so that a test can fill
 * tiles by hand. A test adds tiles with AddTile, steps frames with Run and then looks at the
 * result with Shown and BoundsOf. Tiles go into the static TileData.Instance, not into the town
 * itself.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Tiles;
using Streethaul.Visual;

namespace Streethaul.Tests.Visual;

/// <summary>The city's pools and looks, with tiles that a test fills itself.</summary>
public sealed class SmallTown : IDisposable
{
    public readonly Host Host = new() { Random = new SeededRandom(1), IsRepeatable = true };
    public readonly Scene Scene;
    public readonly Transform Truck;
    public readonly VisualizationPools Pools;

    public SmallTown(VisualizationConfiguration? look = null)
    {
        Scene = Host.Load("Town", _ => { });
        // Tests start at the lowest level they use, and one of them raises it later.
        GraphicsSettings.Of(Host).Quality = 0;
        TileData.SetReferencePoint(Vector3.Zero, "0/0");
        Truck = Scene.Create("Truck").Transform;
        Pools = Scene.Create("City").Add<VisualizationPools>(p =>
        {
            p.proceduralConfiguration = look ?? CityRecords.Look;
            p.MakeParents();
        });
    }

    public void Dispose() => Host.Dispose();

    public static Tile AddTile(int column)
    {
        // Tiles are 2446 wide, so column 1 starts at X = 2446.
        var tile = new Tile(column, 0, new(column * 2446, 0, 0));
        TileData.Instance.AddTileData(tile.TileID, tile);
        return tile;
    }

    /// <summary>A clockwise ring that starts at its south-west corner.</summary>
    public static Vector3[] Square(float x, float z, float side) =>
        [new(x, 0, z), new(x, 0, z + side), new(x + side, 0, z + side), new(x + side, 0, z)];

    public static MapArea Area(Vector3[] ring) => new(ring, [], Vector3.Zero);
    public static BuildingPolygon House(float x, float z, float side = 10) => new(Area(Square(x, z, side)), 9, 0, "#FFFFFF");

    public List<MeshRenderer> Shown(string name) =>
        [.. Host.FindAll<MeshRenderer>().Where(r => r is { IsVisible: true, Mesh: not null } && r.Object.Name == name)];

    /// <summary>
    /// The box is in world space, so tests can compare it with the coordinates they gave to the
    /// tile.
    /// </summary>
    public static Bounds BoundsOf(MeshRenderer shown) => Bounds.Around(shown.Mesh!.Positions).Transformed(shown.Transform.World);

    /// <summary>
    /// Thirty frames make one simulated second.
    /// </summary>
    public void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
            Host.Step(1 / 30f);
    }
}
