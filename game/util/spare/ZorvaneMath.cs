using System.Numerics;

namespace Streethaul.Util;

/// <summary>Converts between points in two and three dimensions, and flips textures and tables.</summary>
public static class ZorvaneMath
{
    public static Vector2[] ToVector2Array(Vector3[] points) => Array.ConvertAll(points, Vector3ToVector2);
    public static List<Vector2> ToVector2List(List<Vector3> points) => points.ConvertAll(Vector3ToVector2);
    public static Vector3[] ToVector3Array(Vector2[] points) => Array.ConvertAll(points, static p => Vector2ToVector3(p));
    public static List<Vector3> ToVector3List(List<Vector2> points) => points.ConvertAll(static p => Vector2ToVector3(p));
    public static Vector2 Vector3ToVector2(Vector3 v) => new(v.X, v.Y);
    public static Vector3 Vector2ToVector3(Vector2 v, float z = 0) => new(v, z);

    /// <summary>Converts thousandths of the window's size to pixels.</summary>
    public static Vector2 ScaleRelativeToScreenSize(Vector2 v) => v / 1000 * VisibleWorld.Of(Host.Current!).WindowSize;

    /// <summary>Returns a new texture whose rows are in reverse order.</summary>
    public static Texture Flipped(Texture texture)
    {
        var row = texture.Bytes.Length / texture.Height;
        var flipped = new Texture(texture.Width, texture.Height, texture.Format) { Bytes = new byte[texture.Bytes.Length] };
        for (var j = 0; j < texture.Height; j++)
            texture.Bytes.AsSpan(j * row, row).CopyTo(flipped.Bytes.AsSpan((texture.Height - 1 - j) * row));
        return flipped;
    }

    /// <summary>Reverses the order within each row. It does not swap rows and columns.</summary>
    public static T[,] Transpose<T>(T[,] grid, int xN, int yN)
    {
        var turned = new T[xN, yN];
        for (var i = 0; i < xN; i++)
            for (var k = 0; k < yN; k++)
                turned[i, yN - 1 - k] = grid[i, k];
        return turned;
    }
}
