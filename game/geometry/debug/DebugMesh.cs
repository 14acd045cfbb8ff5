using System.Numerics;

namespace Streethaul.Geometry;

/// <summary>
/// Draws the normals and tangents of its object's mesh near the camera. A tangent whose fourth number is negative is drawn reversed and in
/// red.
/// </summary>
public sealed class DebugMesh : SceneComponent
{
    static readonly Color normalColor = new(0, 0, 1), tangentColor = new(1, 0.92156863f, 0.015686275f), turnedColor = new(1, 0, 0);

    public bool showNormals = true, showTangents = true;

    /// <summary>Lines are drawn up to this many metres from the camera.</summary>
    public float renderDistance = 30;

    /// <summary>The lines' length in metres.</summary>
    public float lineDistance = 2;

    Mesh? Mesh => Get<MeshRenderer>()?.Mesh;

    public void PrintMeshInfo()
    {
        if (Mesh is { } mesh)
            Log.Info(
                $"Verts: {mesh.Positions.Length}, Norms: {mesh.Normals.Length} Uvs: {mesh.Uv.Length} Tris: {mesh.Triangles.Length} Submeshes: {mesh.SubMeshCount}");
    }

    protected override void LateFrame()
    {
        if (!DebugDraw.IsOn || Mesh is not { } mesh || Camera.Main is not { } camera)
            return;
        for (var i = 0; i < mesh.Positions.Length; i++)
        {
            var from = Transform.ToWorld(mesh.Positions[i]);
            if (!from.IsCloseToDistance(camera.Transform.Position, renderDistance))
                continue;
            if (showNormals && mesh.Normals.Length > 0)
                Draw(from, mesh.Normals[i], normalColor);
            if (!showTangents || mesh.Tangents.Length == 0)
                continue;
            var tangent = mesh.Tangents[i].AsVector3();
            var side = mesh.Tangents[i].W;
            Draw(from, side > 0 ? tangent : -tangent, side > 0 ? tangentColor : turnedColor);
        }
    }

    void Draw(Vector3 from, Vector3 direction, Color color) =>
        DebugDraw.Line(from, from + Vector3.Transform(direction, Transform.Rotation) * lineDistance, color);
}
