using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Creates meshes around points in space: from all faces of their convex hull, or only from the small ones. If all points lie in one plane,
/// the mesh is empty.
/// </summary>
public static class ConcaveHullMesh
{
    /// <summary>Each face gets its own vertices.</summary>
    public static void GenerateConvexHullMesh(List<Vector3> points, out List<Vector3> vertices, out List<int> triangles)
    {
        vertices = [.. FacesOf(points).SelectMany(face => face.Vertices).Select(v => v.ToVector3())];
        triangles = [.. Enumerable.Range(0, vertices.Count)];
    }

    /// <summary>Leaves out faces whose area isn't below the threshold.</summary>
    public static void GenerateConcaveMesh(
        List<Vector3> points,
        float alphaThreshold,
        out List<Vector3> vertices,
        out List<int> triangles) =>
        Share(HullOf(points) is { } hull ? FilterFaces(hull, alphaThreshold) : [], out vertices, out triangles);

    /// <summary>
    /// Leaves out faces whose area is more than a fraction of the largest one's. Faces that have a neighbour among the remaining ones are
    /// kept.
    /// </summary>
    public static void GenerateConcaveMeshNoHoles(
        List<Vector3> points,
        out List<Vector3> resultVertices,
        out List<int> resultTriangles,
        float alphaFactor) =>
        Share(HullOf(points) is { } hull ? FilterFacesPreservingConnectivity(hull, GetAreaRange(hull).max * alphaFactor) : [],
            out resultVertices, out resultTriangles);

    static ConvexHull? HullOf(List<Vector3> points) => ConvexHull.Create(points.ConvertAll(p => new MyVertex(p)));

    static IReadOnlyList<HullFace> FacesOf(List<Vector3> points) => HullOf(points)?.Faces ?? [];

    static void Share(List<HullFace> faces, out List<Vector3> vertices, out List<int> triangles)
    {
        var numbers = new Dictionary<MyVertex, int>();
        vertices = [];
        triangles = [];
        foreach (var vertex in faces.SelectMany(face => face.Vertices))
        {
            if (numbers.TryAdd(vertex, vertices.Count))
                vertices.Add(vertex.ToVector3());
            triangles.Add(numbers[vertex]);
        }
    }

    public static List<HullFace> FilterFaces(ConvexHull convexHull, float alpha) =>
        [.. convexHull.Faces.Where(face => ComputeFaceArea(face) < alpha)];

    public static List<HullFace> FilterFacesPreservingConnectivity(ConvexHull convexHull, double alpha)
    {
        List<HullFace> kept = [.. convexHull.Faces.Where(face => ComputeFaceArea(face) <= alpha)];
        return [.. kept, .. FindMissingFaces(convexHull, kept)];
    }

    public static List<HullFace> FindMissingFaces(ConvexHull convexHull, List<HullFace> filteredFaces) =>
        [.. convexHull.Faces.Where(face => !filteredFaces.Contains(face) && IsFaceNeededForConnectivity(face, filteredFaces))];

    /// <summary>True if the face has a common edge with one of the others.</summary>
    public static bool IsFaceNeededForConnectivity(HullFace face, List<HullFace> filteredFaces) =>
        filteredFaces.Exists(other => face.Vertices.Count(other.Vertices.Contains) >= 2);

    public static double ComputeFaceArea(HullFace face) => (float)face.Area;

    public static (double min, double max) GetAreaRange(List<Vector3> points) => GetAreaRange(FacesOf(points));

    public static (double min, double max) GetAreaRange(ConvexHull convexHull) => GetAreaRange(convexHull.Faces);

    static (double min, double max) GetAreaRange(IReadOnlyList<HullFace> faces) => faces.Count == 0 ? (double.MaxValue, -double.MaxValue)
        : (faces.Min(ComputeFaceArea), faces.Max(ComputeFaceArea));
}
