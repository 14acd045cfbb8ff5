using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Creates meshes from areas and lines of the map. Methods that return a <see cref="PolygonMeshInfo"/> may run on worker tasks. Methods
/// that take a <see cref="Mesh"/> must run on the main thread. For faulty input, they return an object whose <c>success</c> is false, or
/// they return false and leave the mesh unchanged.
/// </summary>
public static class Meshing
{
    /// <summary>
    /// Creates walls and a roof. <paramref name="beveledPolygon"/> is the footprint with its corners cut by <paramref name="bevel"/>.
    /// </summary>
    public static PolygonMeshInfo CalculateBuildingMeshingWithHoles(
        FlatPolygon? polygon,
        Vector3 centroid,
        float renderHeight,
        float minRenderHeight,
        Bevel bevel,
        FlatPolygon beveledPolygon) =>
        BuildingMesh.WithRoof(polygon, centroid, renderHeight, minRenderHeight, bevel, beveledPolygon);

    /// <summary>Creates only the walls, for buildings that are far away.</summary>
    public static PolygonMeshInfo CalculateBuildingMeshingNoTopFace(FlatPolygon? polygon, Vector3 centroid, float renderHeight) =>
        BuildingMesh.WallsOnly(polygon, centroid, renderHeight);

    public static PolygonMeshInfo CalculatePolygonFlatMeshing(Vector3[]? linearRing, Vector3 centroid) =>
        FlatMesh.OfRing(linearRing, centroid);

    /// <summary>The ring may run clockwise or counter-clockwise.</summary>
    public static PolygonMeshInfo CalculateFlatPolygonMeshInfo(Vector3[]? linearRing, Vector3 centroid, float renderHeight) =>
        FlatMesh.OfAnyRing(linearRing, centroid, renderHeight);

    public static PolygonMeshInfo CalculateFlatPolygonMeshingInfoWithHoles(
        Vector3[] linearRing,
        Vector3[][] holes,
        Vector3 centroid,
        float renderHeight) =>
        FlatMesh.WithHoles(linearRing, holes, centroid, renderHeight);

    /// <summary>Connects the two rings point by point, so both must have the same number of points.</summary>
    public static PolygonMeshInfo CalculatePolygonIntrudedBeveledStraightConnectMeshing(
        List<Vector3>? beveledRing,
        List<Vector3>? intrudedRing,
        Color outerRingVertexColor,
        Color innerRingVertexColor,
        float renderHeight,
        Vector3 centroid) =>
        BandMesh.Joined(beveledRing, intrudedRing, outerRingVertexColor, innerRingVertexColor, renderHeight, centroid);

    /// <summary>The rings may have different numbers of points. This reverses the caller's <paramref name="intrudedRing"/>.</summary>
    public static PolygonMeshInfo CalculatePolygonFlatIntrudedBeveledMeshing(List<Vector3>? beveledRing, List<Vector3>? intrudedRing,
        Color outerRingVertexColor, Color innerRingVertexColor, float renderHeight, Vector3 centroid) =>
        BandMesh.Filled(beveledRing, intrudedRing, outerRingVertexColor, innerRingVertexColor, renderHeight, centroid);

    public static PolygonMeshInfo CalculatePolygonFlatIntrudedWithHolesMeshing(StraightSkeleton? intrusion, Color outerRingVertexColor,
        Color innerRingVertexColor, float renderHeight, Vector3 centroid, bool colorByInsetDistance) =>
        InsetMesh.Of(intrusion, outerRingVertexColor, innerRingVertexColor, renderHeight, centroid, colorByInsetDistance);

    public static PolygonMeshInfo WallQuadMeshInfo(Vector3 start, Vector3 end, Vector3 normal, Vector3 height, Vector2[] uvs) =>
        Quad.Wall(start, end, normal, height, uvs);

    /// <summary>Creates a square at height 0.</summary>
    public static bool FlatQuad(float quadSize, Mesh quadMesh, Vector3 center) =>
        Quad.Fill(quadMesh, Helpers.GetSquarePointsAround(center, quadSize / 2));

    public static bool FlatQuad(Vector3[] tileBoundary, Mesh quadMesh) => Quad.Fill(quadMesh, tileBoundary);

    /// <summary>If the last point of the ring equals the first, it is removed from the caller's list.</summary>
    public static bool PolygonMeshFlat(List<Vector3>? linearRing, Mesh mesh)
    {
        const float samePointSquared = 1e-10f;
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

    /// <summary>Writes the arrays of <paramref name="meshInfo"/> to a mesh, and removes all other data from the mesh.</summary>
    public static bool PolygonMeshV1(PolygonMeshInfo meshInfo, Mesh mesh, VertexAttributesUsed attributes,
        bool recalculateTangents, bool recalculateNormals, bool recalculateBounds) =>
        MeshWriter.Write(meshInfo, mesh, attributes, recalculateTangents, recalculateNormals, recalculateBounds);

    /// <summary>Like <see cref="PolygonMeshV1"/>, with colours. Missing normals are calculated.</summary>
    public static void WriteColoured(PolygonMeshInfo meshInfo, Mesh mesh) => PolygonMeshV1(
        meshInfo,
        mesh,
        VertexAttributesUsed.Tangents | VertexAttributesUsed.Colors,
        recalculateTangents: false,
        recalculateNormals: meshInfo.normals is null,
        recalculateBounds: true);

    /// <summary>
    /// Adds the triangles between a ring of vertices and its copy. The two offsets are the indexes at which the rings begin.
    /// </summary>
    public static void ConnectEdges(List<Vector3> points, List<int> triangles, int baseOffset, int topOffset)
    {
        for (var i = 0; i < points.Count; i++)
        {
            var j = (i + 1) % points.Count;
            triangles.AddRange(baseOffset + i, baseOffset + j, topOffset + i, topOffset + i, baseOffset + j, topOffset + j);
        }
    }

    /// <summary>
    /// Cuts the holes out of the ground. Returns outer rings, which run counter-clockwise as seen from above, and the rings of holes, which
    /// run clockwise, in any order.
    /// </summary>
    public static List<Vector3[]> ClipGroundPolygon(Vector3[] linearRing, Vector3[][] holes) => GroundClipping.Clip(linearRing, holes);

    /// <summary>
    /// Creates a flat ribbon along some of the points. Pass the same buffers again when the ribbon is rebuilt, to save memory.
    /// </summary>
    public static bool LineMesh(Vector3[]? points, int startIndex, int count, in LineMeshSettings settings, Mesh mesh,
        LineMeshBuffers? buffers, float uvStartDistance) =>
        new MitredRibbon(buffers ?? new LineMeshBuffers(), settings, uvStartDistance).Build(points, startIndex, count, mesh);
}
