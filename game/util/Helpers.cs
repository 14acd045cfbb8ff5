using System.Globalization;
using System.Numerics;

namespace Streethaul.Util;

/// <summary>Which scene runs, random draws that any thread may make, and small conversions of the map.</summary>
public static class Helpers
{
    // ---- scenes ----

    public static bool IsCurrentScene(GameScene scene) => Host.Current?.ActiveScene?.Name == Enum.GetName(scene);

    public static GameScene GetCurrentScene() =>
        Enum.TryParse<GameScene>(Host.Current?.ActiveScene?.Name, out var scene) && scene < GameScene.Count ? scene : GameScene.Unknown;

    // ---- numbers ----

    public static double Clamp01(double t) => t < 0 ? 0 : t > 1 ? 1 : t;

    /// <summary>Where x lies between a and b, as a place between c and d; never outside them.</summary>
    public static float Remap(float x, float a, float b, float c, float d)
    {
        var t = a == b ? 0 : Math.Clamp((x - a) / (b - a), 0, 1);
        return c + (d - c) * t;
    }

    public static int GetMaximumAsIndex(float v1, float v2, float v3) => v1 > v2 && v1 > v3 ? 0 : v2 > v1 && v2 > v3 ? 1 : 2;

    public static Vector3 Min(Vector3 a, Vector3 b) => Vector3.Min(a, b);
    public static Vector3 Max(Vector3 a, Vector3 b) => Vector3.Max(a, b);

    // ---- random draws ----

    static Random Dice => Host.Current?.Random ?? Random.Shared;

    public static float ThreadSafeRandom(float min, float max, Random? generator = null) =>
        (float)((max - min) * (generator ?? Dice).NextDouble() + min);

    public static int ThreadSafeRandom(int min, int max, Random? generator = null) => min + (generator ?? Dice).Next() % (max - min);

    /// <summary>The same seed always gives the same number.</summary>
    public static int ThreadSafeRandomWithSeed(int min, int max, uint seed)
    {
        unchecked
        {
            var h = seed + 62;
            h = h ^ 61 ^ (h >> 16);
            h *= 9;
            h ^= h >> 4;
            h *= 0x27D4EB2D;
            h ^= h >> 15;
            h ^= h << 13;
            h ^= h >> 17;
            h ^= h << 5;
            return min + (int)((ulong)(uint)(max - min) * h >> 32);
        }
    }

    /// <summary>Takes ascending thresholds; -1 when the draw lies above all of them.</summary>
    public static int ThreadSafeRandomIndex(float[] cumulativeChances)
    {
        var draw = Dice.NextSingle();
        return Array.FindIndex(cumulativeChances, chance => draw < chance);
    }

    /// <summary>Like <see cref="ThreadSafeRandomIndex"/>, but a draw above all thresholds gives the last index.</summary>
    public static int GetRandomIndex(float[] cumulativeChances)
    {
        var index = ThreadSafeRandomIndex(cumulativeChances);
        return index < 0 ? cumulativeChances.Length - 1 : index;
    }

    /// <summary>One of the eight directions to a neighbour tile, straight ones more often than diagonals.</summary>
    public static Vector2 GetRandomVector2Unit()
    {
        var (r1, r2) = (ThreadSafeRandom(-1f, 1f), ThreadSafeRandom(-1f, 1f));
        var (x, y) = (MathF.Round(r1), MathF.Round(r2));
        if (x == 0 && y == 0) y = r2 >= 0 ? MathF.Ceiling(r2) : MathF.Floor(r2);
        return new Vector2(x, y);
    }

    // ---- the map ----

    /// <summary>World metres of the tile's centre: x east, z north.</summary>
    public static Vector3 GetTileCenter(int column, int row, int zoom) => SceneOrigin.TileCenter(column, row, zoom);

    /// <summary>Reads "column/row" without looking at the numbers.</summary>
    public static bool TryParseTileID(string? text, Action? onFailure, out string x, out string y)
    {
        (x, y) = ("0", "0");
        if (text.IsNullOrEmpty()) return false;
        if (text.Split('/') is [var column, var row])
        {
            (x, y) = (column, row);
            return true;
        }
        onFailure?.Invoke();
        return false;
    }

    /// <summary>Reads "latitude, longitude".</summary>
    public static bool TryParseCoordinateString(string? text, Action? onFailure, out double latitude, out double longitude)
    {
        (latitude, longitude) = (0, 0);
        if (text.IsNullOrEmpty()) return false;
        if (text.Split(',') is [var first, var second])
            return TryParse(first, out latitude) & TryParse(second, out longitude);
        onFailure?.Invoke();
        return false;
    }

    static bool TryParse(string text, out double value) => double.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out value);

    // ---- points ----

    /// <summary>x and z of each point, one after the other.</summary>
    public static double[] FlattenVector3Array(Vector3[] points)
    {
        var flat = new double[points.Length * 2];
        for (var i = 0; i < points.Length; i++) (flat[2 * i], flat[2 * i + 1]) = (points[i].X, points[i].Z);
        return flat;
    }

    /// <summary>Corners on the ground, whatever the centre's height.</summary>
    public static Vector3[] GetSquarePointsAround(Vector3 center, float extends) =>
    [
        new(center.X - extends, 0, center.Z - extends), new(center.X + extends, 0, center.Z - extends),
        new(center.X + extends, 0, center.Z + extends), new(center.X - extends, 0, center.Z + extends),
    ];

    public static float CalculateDistance(Vector3[] points)
    {
        var distance = 0f;
        for (var i = 1; i < points.Length; i++) distance += Vector3.Distance(points[i - 1], points[i]);
        return distance;
    }

    public static Vector3 CalculateCentroid(IReadOnlyList<Vector3> points)
    {
        var sum = Vector3.Zero;
        for (var i = 0; i < points.Count; i++) sum += points[i];
        return sum / points.Count;
    }

    // ---- objects ----

    /// <summary>A component stands for its whole object.</summary>
    public static void Destroy(EngineObject? o)
    {
        if (!o.Exists()) return;
        if (o is Component component) component.Object.Destroy();
        else if (o is SceneObject sceneObject) sceneObject.Destroy();
    }
}
