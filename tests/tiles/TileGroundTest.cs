/*
 * Builds the ground mesh of two real tiles and compares, for each ground polygon, the area of its
 * triangles with that of the polygon. Lakes and rivers are collected before the meshing runs, so
 * the ground is meshed with both in the tile.
 */
using System.Numerics;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class TileGroundTest
{
    /// <summary>In the first tile, rivers leave a narrow strip of ground that crosses itself after rounding.</summary>
    [Theory]
    [InlineData(11437, 5479)]
    [InlineData(11442, 5473)]
    public void The_ground_covers_all_of_a_tile_but_its_water(int column, int row)
    {
        using var host = new Host();
        var source = CityTile.At(column, row);
        using var building = source.Open();
        building.Collect(new LakeMapping(LakePolygon.Slot));
        building.Collect(new RiverMapping(RiverPolygon.Slot));
        building.Process(new TileGroundMeshing());
        Assert.All(building.Tile.GetFeatures<GroundPolygon>(GroundPolygon.Slot)!, ground =>
            Assert.Equal(ground.rawPolygon.area, Area(ground.polygonMeshInfo!), 1 + ground.rawPolygon.area * 0.001f));
    }

    /// <summary>
    /// The areas are signed: a triangle wound the other way subtracts, so flipped triangles spoil
    /// the sum.
    /// </summary>
    static float Area(PolygonMeshInfo mesh) => (mesh.triangles ?? []).Chunk(3)
        .Sum(t => Vector3.Cross(mesh.vertices![t[1]] - mesh.vertices[t[0]], mesh.vertices[t[2]] - mesh.vertices[t[0]]).Y / 2);
}
