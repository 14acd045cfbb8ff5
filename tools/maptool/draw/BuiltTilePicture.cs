/*
 * Paints the features of a built tile on a square canvas, seen from above. The constructor does
 * all the drawing, from land areas through streets, junctions and buildings to traffic and object
 * positions, and Save only writes the result. Later layers cover earlier ones, so the order of the
 * calls in the constructor decides what stays visible. The drawing methods turn scene positions
 * into pixels through Place, which relies on center and pixelsPerMetre, so both must be set before
 * the first of them runs.
 */
using System.Numerics;
using Streethaul.Content;
using Streethaul.Driving;
using Streethaul.Features;
using Streethaul.Sim.Roads.Runtime;
using Streethaul.Tiles;

namespace Streethaul.Tools;

/// <summary>
/// Draws what the game builds from a tile: streets, junctions, buildings, the paths of cars and pedestrians, and the positions of objects.
/// </summary>
sealed class BuiltTilePicture
{
    const int Side = 2048;

    readonly DrawingCanvas canvas = new(Side, Side);
    readonly Tile tile;
    readonly Vector3 center;
    /// <summary>
    /// Side divided by the width shown: a width of 512 metres gives 4 pixels per metre.
    /// </summary>
    readonly float pixelsPerMetre;

    public BuiltTilePicture(Tile tile, Vector3 center, float width)
    {
        this.tile = tile;
        this.center = center;
        pixelsPerMetre = Side / width;
        canvas.Clear(MapColours.Land);
        Areas(0xE3DED3, ResidentialLandusePolygon.Slot);
        Areas(0xDDD3D6, IndustrialLandusePolygon.Slot);
        Areas(0xE5DDB4, FarmlandPolygon.Slot);
        Areas(0xC6DBAE, GrassPolygon.Slot);
        Areas(0xB4D39A, GardenPolygon.Slot);
        Areas(0xA9C795, ForestPolygon.Slot);
        Areas(0x9CC4DC, LakePolygon.Slot, RiverPolygon.Slot);
        Roads();
        Junctions();
        Areas(0xB58A6C, BuildingPolygon.Slot);
        Traffic();
        Places();
    }

    public void Save(string file) => canvas.Save(file);

    void Areas(Paint colour, params FeatureSlot[] slots)
    {
        foreach (var area in tile.GetFeatures<Polygon>(slots))
        {
            // Buildings with ExitMarked set are left out of the picture.
            if (area is BuildingPolygon { ExitMarked: true })
                continue;
            // The holes join the outer ring in one shape. Filled on their own, they would be
            // painted in the colour of the area.
            var shape = new Shape();
            shape.AddRing(Place(area.featureWorldPoints));
            foreach (var hole in area.GetHoleWorldPoints())
                shape.AddRing(Place(hole));
            canvas.Fill(shape, colour);
        }
    }

    void Roads()
    {
        // GetFeatures may give null here, which counts as no roads.
        foreach (var road in tile.GetFeatures<Road>(Road.Slot) ?? [])
            Line(MapColours.StreetBorder, StreetMiddle.Of(road), road.roadWidth * pixelsPerMetre);
    }

    /// <summary>Lanes are blue, turns purple, walkways green and crosswalks white.</summary>
    void Traffic()
    {
        // A quarter of a metre, but at least one pixel: at 2 pixels per metre, the width of 0.5 is
        // raised to 1.
        var width = MathF.Max(pixelsPerMetre / 4, 1);
        foreach (var road in StreetRoads.Build(StreetsOfTile.Of(tile)))
        {
            foreach (var path in road.AllPaths)
                Line(road.StraightRoad ? 0x2255CC : 0x8833BB, path.Waypoints, width);
            // Each node draws the stretch to its successor, so the last node of an open chain
            // draws nothing.
            foreach (var node in road.PedestrianNodes)
                if (node.Next is { } next)
                    Line(0x1E7D32, [node.Position, next.Position], width);
            // Both crosswalk nodes must exist on each node of a road with LightCrossroad set,
            // otherwise this throws.
            foreach (var node in road.Nodes)
                if (road.LightCrossroad)
                    Line(0xFFFFFF, [node.CrosswalkNodeLeft!.Position, node.CrosswalkNodeRight!.Position], width);
        }
    }

    void Junctions()
    {
        foreach (var junction in tile.GetFeatures<EasyJunction>(EasyJunction.Slot) ?? [])
        {
            // Simple junctions have their own corner points, while all other types share one set
            // and differ only in colour.
            var corners = junction.junctionType == JunctionType.Simple ? EasyJunction.junction_S_points : EasyJunction.junction_X_T_points;
            Paint colour = junction.junctionType switch
            {
                JunctionType.Simple => 0x6F93C9,
                JunctionType.T_Junction => 0xE0A030,
                _ => 0xCC4A3A
            };
            // The corners are relative to the junction's centre, so they are rotated first and
            // moved to the intersection point afterwards. The other way round, they would swing
            // around the scene's origin.
            Fill(colour, [.. corners.Select(c => junction.intersectionPoint + Vector3.Transform(c, junction.alignmentRotation))]);
        }
    }

    void Places()
    {
        foreach (var place in tile.GetFeatures<SpawnPositionFeature>(
            [SpawnPositionFeature.LandcoverSlot, PolygonalSpawnPositionFeature.ResolvedRoadSideSlot,
                PolygonalSpawnPositionFeature.ResolvedBuildingDecorationSlot]))
        {
            var shape = new Shape();
            // The position is passed as a line of a single point, one metre wide but at least 2
            // pixels, so that it can still be seen in a wide view.
            shape.AddLine([Place(place.position)], MathF.Max(pixelsPerMetre, 2));
            canvas.Fill(shape, place.spawnClass switch
            {
                SpawnClass.BirchTree or SpawnClass.PineTree => 0x3F7A35,
                SpawnClass.BuildingEntrance or SpawnClass.SimpleBalcony => 0x7A2E8E,
                SpawnClass.BusStop => 0x1F6FD0,
                SpawnClass.TrafficLight => 0xE02020,
                _ => 0x303030,
            });
        }
    }

    void Fill(Paint colour, IEnumerable<Vector3> ring)
    {
        var shape = new Shape();
        shape.AddRing(Place(ring));
        canvas.Fill(shape, colour);
    }

    void Line(Paint colour, IEnumerable<Vector3> line, float width)
    {
        var shape = new Shape();
        shape.AddLine(Place(line), width);
        canvas.Fill(shape, colour);
    }

    (float, float)[] Place(IEnumerable<Vector3> points) => [.. points.Select(Place)];

    (float, float) Place(Vector3 point)
    {
        // Height is ignored. Z is subtracted because rows count downwards: at 4 pixels per metre,
        // a point 10 metres further along Z than the center lands in row 1024 - 40 = 984.
        var fromCenter = (point - center) * pixelsPerMetre;
        return (Side / 2 + fromCenter.X, Side / 2 - fromCenter.Z);
    }
}
