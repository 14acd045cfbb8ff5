using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Textures that are drawn over the whole screen for one frame.</summary>
sealed class DebugPictures
{
    readonly UiMesh mesh = new();

    public UiPicture Shown { get; } = new();

    public void Clear()
    {
        if (Shown.Draws.Count == 0)
            return;
        Shown.Vertices.Clear();
        Shown.Indices.Clear();
        Shown.Draws.Clear();
        Shown.Version++;
    }

    /// <summary>Draws the texture in nine parts: the corners keep their size, and the rest is stretched between them.</summary>
    /// <param name="borders">Left, bottom, right, top, in pixels of the texture.</param>
    public void Add(Texture texture, Vector2 min, Vector2 max, Vector4 borders, Color tint)
    {
        mesh.Clear();
        float[] across = [min.X, min.X + borders.X, max.X - borders.Z, max.X], up = [min.Y, min.Y + borders.Y, max.Y - borders.W, max.Y];
        float[] u = [0, borders.X / texture.Width, 1 - borders.Z / texture.Width, 1];
        // The first row of a texture is its upper one.
        float[] v = [1, 1 - borders.Y / texture.Height, borders.W / texture.Height, 0];
        for (var x = 0; x < 3; x++)
            for (var y = 0; y < 3; y++)
                if (across[x + 1] > across[x] && up[y + 1] > up[y])
                    mesh.Rectangle(
                        new(across[x], up[y]),
                        new(across[x + 1], up[y + 1]),
                        new(u[x], v[y]),
                        new(u[x + 1], v[y + 1]),
                        tint.ToBytes());
        var firstVertex = Shown.Vertices.Count;
        var firstIndex = Shown.Indices.Count;
        Shown.Vertices.AddRange(mesh.Vertices);
        foreach (var index in mesh.Indices)
            Shown.Indices.Add(firstVertex + index);
        Shown.Draws.Add(new UiDraw(texture, firstIndex, mesh.Indices.Length, new Vector4(0, 0, float.MaxValue, float.MaxValue)));
        Shown.Version++;
    }
}
