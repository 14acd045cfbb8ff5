/*
 * Builds one city tile that has a river and a bridge, and checks the railings, shore and water
 * surface around them. The test sets the reference point to the tile's own centre before it
 * builds, so scene coordinates are measured from the middle of the tile. It then reads the
 * finished features by slot: spawn positions for railings, roads for the distance to the bridge,
 * and water polygons for the meshes.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Engine;
using Streethaul.Features;
using Streethaul.Geometry;
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class WatersideTest
{
    [Fact]
    public void A_bridge_has_railings_on_both_sides_and_its_river_has_a_shore_with_railings_up_to_the_tiles_border()
    {
        using var host = new Host();
        var source = CityTile.At(11442, 5473);
        TileData.SetReferencePoint(SceneOrigin.TileCenter(source.Column, source.Row), "");
        using var building = new TileAtOnce(source.Column, source.Row, source.Packed, CityRecords.Tiles);
        var tile = building.Build();
        var railings = tile.GetFeatures<SpawnPositionFeature>(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot)!
            .FindAll(thing => thing.spawnClass is SpawnClass.BridgeRailing or SpawnClass.BridgePier);

        var river = TileData.Origin.ToScene(51.15794, 71.41194);
        var nearest = railings.MinBy(piece => Vector3.Distance(piece.position, river))!;
        var toBridge = MathF.Sqrt(tile.GetFeatures<Road>(Road.Slot)!.SelectMany(road => road.edges)
            .Min(edge => TileRouteSegmentRoadSideProps.FlatDistanceToSegmentSqr(river, edge.start, edge.end)));
        // The railing nearest to the river point may be closer than the bridge's middle line by at
        // most half the street's width plus 1.
        Assert.InRange(Vector3.Distance(nearest.position, river), toBridge - StreetPieces.HalfWidth - 1, toBridge);
        // The piece's local Z axis points across the bridge, so a step of one full street width
        // along it must land within 1 of a railing on the other side.
        var across = nearest.position + Vector3.Transform(Vector3.UnitZ, nearest.lookRotation) * 2 * StreetPieces.HalfWidth;
        Assert.Contains(railings, piece => Vector3.Distance(piece.position, across) < 1);
        Assert.InRange(railings.Count, 40, 2000);

        var sand = tile.GetFeatures<WaterPolygon>(RiverPolygon.Slot)!.SelectMany(water => water.ShoreMesh.vertices!).Chunk(3).ToList();
        Assert.NotEmpty(sand);
        // Y of the cross product is positive for a triangle that faces up; the small negative
        // limit lets degenerate triangles pass.
        Assert.All(sand, corners => Assert.True(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).Y > -0.01f));

        var walled = tile.GetFeatures<WaterPolygon>(RiverPolygon.Slot)!.MaxBy(water => MathF.Abs(water.area))!;
        var slopes = walled.BankMesh!.vertices!.Select(corner => corner + walled.featureCenter).Chunk(3).ToList();
        Assert.Contains(slopes, corners => corners[2].Y < -Banks.WallHeight);
        Assert.All(slopes, corners => Assert.True(Vector3.Cross(corners[1] - corners[0], corners[2] - corners[0]).Y > -0.01f));
        // A long edge whose triangle lies wholly at the border would be a bank across the river
        // where the next tile continues it.
        Assert.DoesNotContain(slopes, corners => Vector3.Distance(corners[0], corners[1]) > 10 && corners.All(IsAtBorder));
        var surface = walled.polygonMeshInfo!;
        Assert.All(walled.polygonLocalPoints.Where(corner => IsAtBorder(corner + walled.featureCenter)),
            corner => Assert.Contains(surface.vertices!, vertex => Vector3.Distance(vertex, corner) < 1));
        Assert.All(
            surface.vertices!.Zip(surface.vertexColors!),
            v => Assert.True(v.Second.R == 1 || !IsAtBorder(v.First + walled.featureCenter)));
        var quay = tile.GetFeatures<SpawnPositionFeature>(PolygonalSpawnPositionFeature.ResolvedRoadSideSlot)!
            .FindAll(thing => thing.spawnClass is SpawnClass.QuayRailing);
        Assert.InRange(quay.Count, 200, 4000);

        // A point counts as being at the border from 3 units inside the square tile's edge
        // outwards.
        static bool IsAtBorder(Vector3 point) => MathF.Max(MathF.Abs(point.X), MathF.Abs(point.Z)) > MappingConstants.HalfTileSize - 3;
    }
}
