using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Turns areas and lines of the map into meshes. What returns a description runs on worker tasks; what takes a mesh
/// belongs to the main thread. Bad input gives a description without success, or false and an untouched mesh.
/// </summary>
public static class Meshing
{
    /// <summary>Walls and a roof with cut corners. The first polygon is the footprint, the last one what the bevel made of it.</summary>
    public static PolygonMeshInfo CalculateBuildingMeshingWithHoles(
        FlatPolygon? polygon,
        Vector3 centroid,
        float renderHeight,
        float minRenderHeight,
        Bevel bevel,
        FlatPolygon beveledPolygon) =>
        BuildingMesh.WithRoof(polygon, centroid, renderHeight, minRenderHeight, bevel, beveledPolygon);

    /// <summary>Walls from the ground up, for buildings far away.</summary>
    public static PolygonMeshInfo CalculateBuildingMeshingNoTopFace(FlatPolygon? polygon, Vector3 centroid, float renderHeight) =>
        BuildingMesh.WallsOnly(polygon, centroid, renderHeight);

    public static PolygonMeshInfo CalculatePolygonFlatMeshing(Vector3[]? linearRing, Vector3 centroid) =>
        FlatMesh.OfRing(linearRing, centroid);

    /// <summary>For rings that may run either way.</summary>
    public static PolygonMeshInfo CalculateFlatPolygonMeshInfo(Vector3[]? linearRing, Vector3 centroid, float renderHeight) =>
        FlatMesh.OfAnyRing(linearRing, centroid, renderHeight);

    public static PolygonMeshInfo CalculateFlatPolygonMeshingInfoWithHoles(
        Vector3[] linearRing,
        Vector3[][] holes,
        Vector3 centroid,
        float renderHeight) =>
        FlatMesh.WithHoles(linearRing, holes, centroid, renderHeight);

    /// <summary>Joins the rings point by point: both have the same number of points.</summary>
    public static PolygonMeshInfo CalculatePolygonIntrudedBeveledStraightConnectMeshing(
        List<Vector3>? beveledRing,
        List<Vector3>? intrudedRing,
        Color outerRingVertexColor,
        Color innerRingVertexColor,
        float renderHeight,
        Vector3 centroid) =>
        BandMesh.Joined(beveledRing, intrudedRing, outerRingVertexColor, innerRingVertexColor, renderHeight, centroid);

    /// <summary>For rings of any two lengths. The inset ring comes back reversed.</summary>
    public static PolygonMeshInfo CalculatePolygonFlatIntrudedBeveledMeshing(List<Vector3>? beveledRing, List<Vector3>? intrudedRing,
        Color outerRingVertexColor, Color innerRingVertexColor, float renderHeight, Vector3 centroid) =>
        BandMesh.Filled(beveledRing, intrudedRing, outerRingVertexColor, innerRingVertexColor, renderHeight, centroid);

    public static PolygonMeshInfo CalculatePolygonFlatIntrudedWithHolesMeshing(StraightSkeleton? intrusion, Color outerRingVertexColor,
        Color innerRingVertexColor, float renderHeight, Vector3 centroid, bool colorByInsetDistance) =>
        InsetMesh.Of(intrusion, outerRingVertexColor, innerRingVertexColor, renderHeight, centroid, colorByInsetDistance);

    public static PolygonMeshInfo WallQuadMeshInfo(Vector3 start, Vector3 end, Vector3 normal, Vector3 height, Vector2[] uvs) =>
        Quad.Wall(start, end, normal, height, uvs);

    /// <summary>Lies at height 0.</summary>
    public static bool FlatQuad(float quadSize, Mesh quadMesh, Vector3 center) =>
        Quad.Fill(quadMesh, Helpers.GetSquarePointsAround(center, quadSize / 2));

    public static bool FlatQuad(Vector3[] tileBoundary, Mesh quadMesh) => Quad.Fill(quadMesh, tileBoundary);

    /// <summary>Takes a closing point off the caller's ring.</summary>
    public static bool PolygonMeshFlat(List<Vector3>? linearRing, Mesh mesh)
    {
        const float samePointSquared = 9.9999994e-11f;
        if (linearRing is { Count: > 1 } && linearRing[0].IsCloseToSqrMagnitude(linearRing[^1], samePointSquared))
            linearRing.RemoveAt(linearRing.Count - 1);
        return MeshWriter.WriteAll(CalculatePolygonFlatMeshing(linearRing?.ToArray(), Vector3.Zero), mesh);
    }

    public static bool PolygonMeshFlatIntrudedBeveledStraightConnect(List<Vector3>? beveledRing, List<Vector3>? intrudedRing,
        Color outerRingVertexColor, Color innerRingVertexColor, Mesh mesh) =>
        MeshWriter.WriteAll(BandMesh.Joined(beveledRing, intrudedRing, outerRingVertexColor, innerRingVertexColor, 0, Vector3.Zero), mesh);

    public static bool PolygonMeshFlatIntrudedBeveled(List<Vector3>? linearRing, List<Vector3>? intrudedRing,
        Color outerRingVertexColor, Color innerRingVertexColor, Mesh mesh) =>
        MeshWriter.WriteAll(BandMesh.Filled(linearRing, intrudedRing, outerRingVertexColor, innerRingVertexColor, 0, Vector3.Zero), mesh);

    /// <summary>Hands a description's arrays over to a mesh, which loses everything else it held.</summary>
    public static bool PolygonMeshV1(PolygonMeshInfo meshInfo, Mesh mesh, VertexAttributesUsed attributes,
        bool recalculateTangents, bool recalculateNormals, bool recalculateBounds) =>
        MeshWriter.Write(meshInfo, mesh, attributes, recalculateTangents, recalculateNormals, recalculateBounds);

    /// <summary>Adds the strip between a ring of vertices and its copy, which start at the two offsets.</summary>
    public static void ConnectEdges(List<Vector3> points, List<int> triangles, int baseOffset, int topOffset)
    {
        for (var i = 0; i < points.Count; i++)
        {
            var j = (i + 1) % points.Count;
            triangles.AddRange(baseOffset + i, baseOffset + j, topOffset + i, topOffset + i, baseOffset + j, topOffset + j);
        }
    }

    /// <summary>What is left of the ground round the holes: outer rings and inner ones in no stated order or direction.</summary>
    public static List<Vector3[]> ClipGroundPolygon(Vector3[] linearRing, Vector3[][] holes) => GroundClipping.Clip(linearRing, holes);

    /// <summary>A flat ribbon along some of the points. The buffers may be kept from one build to the next.</summary>
    public static bool LineMesh(Vector3[]? points, int startIndex, int count, in LineMeshSettings settings, Mesh mesh,
        LineMeshBuffers? buffers, float uvStartDistance) =>
        new MitredRibbon(buffers ?? new LineMeshBuffers(), settings, uvStartDistance).Build(points, startIndex, count, mesh);
}
