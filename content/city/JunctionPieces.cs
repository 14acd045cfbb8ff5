namespace Streethaul.Content;

using static StreetPieces;

/// <summary>
/// Junctions of two streets: a patch of 12 x 12 m with crosswalks. It lies a little higher than the streets,
/// so that it hides their markings.
/// </summary>
public static class JunctionPieces
{
    const float CornerRadius = 1.6f, KerbWidth = 0.45f;
    const int CornerSteps = 4;

    /// <summary>A T-junction: one road runs along z, and the other leaves towards +x.</summary>
    public static Mesh T { get; } = Build("JunctionT", [0, 90, 180]);
    public static Mesh Cross { get; } = Build("JunctionCross", [0, 90, 180, 270]);

    static Mesh Build(string name, float[] armYaws)
    {
        var m = new MeshBuilder();
        Flat(m, -HalfAsphalt, HalfAsphalt, -HalfAsphalt, HalfAsphalt, JunctionHeight, Asphalt);
        for (var yaw = 0; yaw < 360; yaw += 90)
        {
            if (armYaws.Contains(yaw))
                m.Add(BuildArm(), yaw: yaw);
            else
                m.Add(BuildClosedSide(), yaw: yaw);
            if (armYaws.Contains(yaw) && armYaws.Contains((yaw + 90) % 360))
                m.Add(BuildCorner(), yaw: yaw);
        }
        return m.ToMesh(name);
    }

    /// <summary>An arm of the junction towards +z: asphalt with a crosswalk.</summary>
    static MeshBuilder BuildArm()
    {
        var m = new MeshBuilder();
        Flat(m, -HalfAsphalt, HalfAsphalt, HalfAsphalt, HalfWidth, JunctionHeight, Asphalt);
        for (var bar = 0; bar < 6; bar++)
            Flat(m, -3.05f + bar * 1.12f, -2.55f + bar * 1.12f, 3.75f, 5.75f, CrossingHeight, Palette.White);
        return m;
    }

    /// <summary>The pavement between the arms towards +z and +x, with a round kerb.</summary>
    static MeshBuilder BuildCorner()
    {
        var m = new MeshBuilder();
        var center = new Vector3(HalfAsphalt + CornerRadius, 0, HalfAsphalt + CornerRadius);
        Vector3 On(int step, float radius, float height) => center + OnCircle(2 * CornerSteps + step, 4 * CornerSteps, radius, height);

        Flat(m, HalfAsphalt, HalfWidth, HalfAsphalt, HalfWidth, PavementHeight, Slabs);
        for (var i = 0; i < CornerSteps; i++)
        {
            m.Triangle(
                new(HalfAsphalt, JunctionHeight, HalfAsphalt),
                On(i + 1, CornerRadius, JunctionHeight),
                On(i, CornerRadius, JunctionHeight),
                Asphalt);
            m.Quad(On(i, CornerRadius, KerbHeight), On(i + 1, CornerRadius, KerbHeight),
                On(i + 1, CornerRadius - KerbWidth, KerbHeight), On(i, CornerRadius - KerbWidth, KerbHeight),
                At(HalfAsphalt, Pavement), At(HalfAsphalt + KerbWidth, Pavement));
        }
        var along = new MeshBuilder();
        var across = new MeshBuilder();
        AddKerb(along, 1, center.Z, HalfWidth);
        AddKerb(across, -1, center.X, HalfWidth);
        m.Add(along);
        m.Add(across, yaw: 90);
        return m;
    }

    /// <summary>The side of a junction without an arm, towards +z. Kerb and pavement run past it.</summary>
    static MeshBuilder BuildClosedSide()
    {
        var side = new MeshBuilder();
        var m = new MeshBuilder();
        AddKerb(side, 1, -HalfWidth, HalfWidth);
        m.Add(side, yaw: -90);
        return m;
    }
}
