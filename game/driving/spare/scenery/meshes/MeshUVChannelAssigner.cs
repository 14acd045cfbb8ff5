using System.Numerics;

namespace Streethaul.Driving;

/// <summary>
/// Computes a mesh's texture coordinates for two textures. The first channel lays a texture on surfaces that face up or down, by x
/// and z; the second one lays a texture on all others, by x and y.
/// </summary>
public sealed class MeshUVChannelAssigner : SceneComponent
{
    public Mesh? mesh;

    protected override void FirstFrame()
    {
        if ((mesh ??= Get<MeshRenderer>()?.Mesh) is not { } m)
            return;
        if (m.Normals.Length != m.Positions.Length)
            m.RecalculateNormals();
        var floors = new Vector2[m.Positions.Length];
        var walls = new Vector2[m.Positions.Length];
        for (var i = 0; i + 2 < m.Triangles.Length; i += 3)
        {
            var corners = m.Triangles.AsSpan(i, 3);
            var normal = Vector3.Abs((m.Normals[corners[0]] + m.Normals[corners[1]] + m.Normals[corners[2]]) / 3);
            var isFloor = normal.Y > normal.X && normal.Y > normal.Z;
            foreach (var corner in corners)
            {
                var p = m.Positions[corner];
                if (isFloor)
                    floors[corner] = new(p.X, p.Z);
                else
                    walls[corner] = new(p.X, p.Y);
            }
        }
        m.Uvs[0] = floors;
        m.Uvs[1] = walls;
        m.RecalculateNormals();
        m.RecalculateBounds();
        m.Changed();
    }
}
