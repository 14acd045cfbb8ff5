namespace Streethaul.Content;

using static StreetPieces;

/// <summary>
/// Junctions of two streets: a patch of 12 x 12 m with crossings where people walk, and arms that run under the streets
/// which meet there, because streets too short for a piece of surface leave a gap.
/// </summary>
public static class JunctionPieces
{
    const float Arm = 3, BelowStreets = 0.004f, CornerRadius = 1.6f;

    /// <summary>The road passes along z; the other one leaves along +x.</summary>
    public static Mesh T { get; } = Build("JunctionT", [0, 90, 180]);
    public static Mesh Cross { get; } = Build("JunctionCross", [0, 90, 180, 270]);

    static Mesh Build(string name, float[] armYaws)
    {
        var m = new MeshBuilder();
        Flat(m, -HalfAsphalt, HalfAsphalt, -HalfAsphalt, HalfAsphalt, AsphaltHeight, Asphalt);
        foreach (var yaw in armYaws) m.Add(BuildArm(), yaw: yaw);
        for (var yaw = 0; yaw < 360; yaw += 90)
        {
            if (!armYaws.Contains(yaw)) m.Add(BuildClosedSide(), yaw: yaw);
            else if (armYaws.Contains((yaw + 90) % 360)) m.Add(BuildCorner(), yaw: yaw);
        }
        return m.ToMesh(name);
    }

    /// <summary>Towards +z: asphalt with a crossing, then the part that lies under the street.</summary>
    static MeshBuilder BuildArm()
    {
        var m = new MeshBuilder();
        Flat(m, -HalfAsphalt, HalfAsphalt, HalfAsphalt, HalfWidth, AsphaltHeight, Asphalt);
        for (var bar = 0; bar < 6; bar++) Flat(m, -3.05f + bar * 1.12f, -2.55f + bar * 1.12f, 3.75f, 5.75f, PaintHeight, Palette.White);
        var under = new MeshBuilder();
        AddSlice(under, HalfWidth, HalfWidth + Arm, hasPaint: false);
        m.Add(under, new Vector3(0, -BelowStreets, 0));
        return m;
    }

    /// <summary>Pavement between +z and +x, round towards the junction.</summary>
    static MeshBuilder BuildCorner()
    {
        const int steps = 4;
        var m = new MeshBuilder();
        var center = new Vector3(HalfAsphalt + CornerRadius, 0, HalfAsphalt + CornerRadius);
        Flat(m, HalfAsphalt, HalfWidth, HalfAsphalt, HalfWidth, PavementHeight, Pavement);
        for (var i = 0; i < steps; i++)
        {
            Vector3 On(int step, float radius, float height)
            {
                var (s, c) = MathF.SinCos(MathF.PI / 2 * step / steps);
                return center + new Vector3(-c * radius, height, -s * radius);
            }
            m.Quad(On(i, CornerRadius, AsphaltHeight), On(i, CornerRadius - 0.2f, AsphaltHeight), On(i + 1, CornerRadius - 0.2f, AsphaltHeight), On(i + 1, CornerRadius, AsphaltHeight), KerbStone);
            m.Triangle(new(HalfAsphalt, AsphaltHeight, HalfAsphalt), On(i, CornerRadius, AsphaltHeight), On(i + 1, CornerRadius, AsphaltHeight), Asphalt);
        }
        foreach (var alongX in (ReadOnlySpan<bool>)[true, false])
        {
            var (near, far, end) = (HalfAsphalt, HalfAsphalt + 0.2f, HalfWidth);
            if (alongX) Flat(m, near + CornerRadius, end, near, far, AsphaltHeight, KerbStone);
            else Flat(m, near, far, near + CornerRadius, end, AsphaltHeight, KerbStone);
        }
        return m;
    }

    /// <summary>Pavement that goes on past the junction, with both its corners, towards +z.</summary>
    static MeshBuilder BuildClosedSide()
    {
        var m = new MeshBuilder();
        Flat(m, -HalfWidth, HalfWidth, HalfAsphalt, HalfAsphalt + 0.2f, AsphaltHeight, KerbStone);
        Flat(m, -HalfWidth, HalfWidth, HalfAsphalt + 0.2f, HalfWidth, PavementHeight, Pavement);
        return m;
    }
}
