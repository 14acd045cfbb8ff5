using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>A debugging tool that draws a ribbon along given points or along other objects, and updates it when they move.</summary>
public sealed class ArrowLineMeshTest : SceneComponent
{
    /// <summary>
    /// If there are any, the ribbon runs along these objects instead of the points. A missing one repeats the position before it.
    /// </summary>
    public Transform?[] pointTransforms = [];
    public Vector3[] points = [new(0, 0, 0), new(0, 0, 60), new(50, 0, 90), new(50, 0, 160)];
    public LineMeshSettings settings = LineMeshSettings.Default;
    public bool rebuildEveryFrame = true;

    readonly LineMeshBuffers buffers = new();
    readonly Mesh mesh = new() { Name = nameof(ArrowLineMeshTest) };
    Vector3[] transformPoints = [];
    bool dirty;

    protected override void Wake() => Object.GetOrAdd<MeshRenderer>().Mesh = mesh;
    protected override void TurnedOn() => dirty = true;
    protected override void Removed() => mesh.Destroy();

    protected override void EachFrame()
    {
        if (dirty || rebuildEveryFrame)
            Rebuild();
        dirty = false;
        for (var i = 1; i < buffers.points.Count; i++)
            DebugDraw.Line(
                Transform.ToWorld(buffers.points[i - 1]),
                Transform.ToWorld(buffers.points[i]),
                new Color(1, 0.92156863f, 0.015686275f));
    }

    public void Rebuild()
    {
        var line = pointTransforms.Length > 0 ? FollowTransforms() : points;
        Meshing.LineMesh(line, 0, line.Length, settings, mesh, buffers, 0);
    }

    Vector3[] FollowTransforms()
    {
        if (transformPoints.Length != pointTransforms.Length)
            transformPoints = new Vector3[pointTransforms.Length];
        var position = Vector3.Zero;
        for (var i = 0; i < transformPoints.Length; i++)
        {
            if (pointTransforms[i] is { Object.IsDestroyed: false } point)
                position = Transform.ToLocal(point.Position);
            transformPoints[i] = position;
        }
        return transformPoints;
    }
}
