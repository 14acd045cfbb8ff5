/*
 * Looks up the start coordinate in the point-of-interest routine's data and tests it against the
 * triangles of a ground polygon's mesh.
 */
using System.Numerics;

namespace Streethaul.Tiles;

/// <summary>Accepts the ground polygon that lies under the truck's planned start position.</summary>
public sealed class GroundContainsCoordinate : FeatureCondition
{
    public override bool Check(Feature? input)
    {
        if (input is not GroundPolygon { polygonMeshInfo: { vertices: { } vertices, triangles: { } triangles } } ground)
            return false;
        var pending = TileRoutineData.GetTileRoutineData<SpawnGroundCheckData>(eTileRoutine.PointOfInterestEstimation);
        if (pending is not { hasCoordinate: true })
            return false;
        // The vertices are relative to the feature's centre, so the point must be too.
        var point = TileData.Origin.ToScene(pending.coordinate) - ground.featureCenter;
        // Six indices give i = 2 and 5, thus two triangles.
        for (var i = 2; i < triangles.Length; i += 3)
            if (GeneralGeometry.flatPointInTriangle(point, vertices[triangles[i - 2]], vertices[triangles[i - 1]], vertices[triangles[i]]))
                return true;
        return false;
    }
}
