namespace Streethaul.Content;

/// <summary>
/// Meshes for <see cref="Shaders.Halo"/>. Each lamp has a square for the glow round it, and one for its streak on a wet street.
/// </summary>
static class HaloModel
{
    /// <summary>The alpha by which the shader knows a lamp that glows by day too.</summary>
    const float ShinesByDay = 0.75f;

    static readonly Vector2[] corners = [new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)];

    static readonly int[] glow = [0, 1, 2, 0, 2, 3];

    /// <summary>
    /// These triangles face away from the camera. By this the shader tells them from the glow, and leaves them out on lawns, which reflect
    /// nothing.
    /// </summary>
    static readonly int[] streak = [0, 2, 1, 0, 3, 2];

    public static Mesh Around(Vector3 lamp, float radius, Color color) => Build([lamp], radius, color);

    /// <summary>Halos of a lamp on the right and of its twin on the left side of a vehicle.</summary>
    public static Mesh Pair(Vector3 right, float radius, Color color) => Build([right with { X = -right.X }, right], radius, color);

    /// <summary>Halos of a turn signal's lamps. They are seen by day too.</summary>
    public static Mesh OfSignal(params Vector3[] lamps)
    {
        var halo = Build(lamps, 0.7f, Color.Hex("ff8a1c"));
        for (var i = 0; i < halo.Colors.Length; i++)
            if (halo.Colors[i].A > 0)
                halo.Colors[i] = halo.Colors[i].WithAlpha(ShinesByDay);
        return halo;
    }

    /// <summary>Joins two meshes of halos.</summary>
    public static Mesh Join(Mesh a, Mesh b)
    {
        var bounds = a.Bounds;
        bounds.Include(b.Bounds);
        return new()
        {
            Name = "Halo",
            Positions = [.. a.Positions, .. b.Positions],
            Colors = [.. a.Colors, .. b.Colors],
            Uv = [.. a.Uv, .. b.Uv],
            Triangles = [.. a.Triangles, .. b.Triangles.Select(corner => corner + a.Positions.Length)],
            Bounds = bounds,
        };
    }

    public static Mesh Moved(Mesh halo, Vector3 by) => Around(halo.Positions[0] + by, halo.Uv[2].X, halo.Colors[0]);

    static Mesh Build(Vector3[] lamps, float radius, Color color)
    {
        var squares = lamps.SelectMany(lamp =>
            new[] { (At: lamp, Color: color.WithAlpha(1)), (At: lamp, Color: color.WithAlpha(0)) }).ToArray();
        return new()
        {
            Name = "Halo",
            Positions = [.. squares.SelectMany(s => corners.Select(_ => s.At))],
            Colors = [.. squares.SelectMany(s => corners.Select(_ => s.Color))],
            Uv = [.. squares.SelectMany(_ => corners.Select(corner => corner * radius))],
            Triangles = [.. squares.SelectMany((s, i) => (s.Color.A > 0 ? glow : streak).Select(corner => 4 * i + corner))],
            Bounds = BoundsOf(lamps, radius),
        };
    }

    /// <summary>Returns the box round the lamps' halos. It reaches down to the street, where the streaks lie.</summary>
    static Bounds BoundsOf(Vector3[] lamps, float radius)
    {
        var lit = Bounds.Around(lamps);
        return Bounds.FromMinMax(lit.Min with { Y = 0 } - new Vector3(radius), lit.Max + new Vector3(radius));
    }
}
