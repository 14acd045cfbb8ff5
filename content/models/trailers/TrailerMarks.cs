namespace Streethaul.Content;

using static TrailerShape;

/// <summary>Markings and small lamps on trailers. Most are at the rear, which the player sees all the time.</summary>
static class TrailerMarks
{
    /// <summary>Adds red and white stripes that slant down to both sides.</summary>
    public static void Chevrons(this MeshBuilder m, float z, float bottom, float height, float halfWidth)
    {
        const int stripes = 3;
        m.OnFace(new(z, bottom + height), new(z, bottom), (-halfWidth, halfWidth), Palette.White, lift: 0);
        var half = new MeshBuilder();
        var step = halfWidth / (2 * stripes);
        for (var x = 0f; x < halfWidth - step; x += 2 * step)
            half.Quad(
                new(x + step, bottom, 0),
                new(x, bottom + height, 0),
                new(x + step, bottom + height, 0),
                new(x + 2 * step, bottom, 0),
                Palette.SignRed);
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            m.Add(half, Matrix4x4.CreateScale(side, 1, 1) * Matrix4x4.CreateTranslation(0, 0, z - SideProfile.DecalLift));
    }

    /// <summary>Adds a disc on the rear, as the badge of a haulage company.</summary>
    public static void Disc(this MeshBuilder m, Vector3 middle, float radius, Color color) =>
        m.Lathe([new(radius, 0, color), new(0, 0, color)], 14, LatheShape.Along(middle, -Vector3.UnitZ));

    /// <summary>Adds small lamps that show the trailer's outline at night.</summary>
    public static void MarkerLamps(this MeshBuilder m, float top, float halfWidth, float rear)
    {
        m.BoxPair(new(halfWidth - 0.22f, top - 0.09f, rear - 0.05f), new(halfWidth - 0.04f, top, rear + 0.02f), Palette.TailLamp);
        for (var z = Rear + 0.9f; z < Front; z += 2.4f)
            m.OnFlanks([new(z, 1.18f), new(z + 0.16f, 1.18f), new(z + 0.16f, 1.26f), new(z, 1.26f)], HalfWidth, Palette.Indicator);
    }
}
