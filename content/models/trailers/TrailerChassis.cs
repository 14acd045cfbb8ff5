namespace Streethaul.Content;

using static TrailerShape;

/// <summary>The lower part of all trailers: beams, axles, legs, side guards, and a rear bar on two arms.</summary>
public static class TrailerChassis
{
    public static void AddTo(MeshBuilder m)
    {
        m.BoxPair(new(0.35f, 0.82f, Rear + 0.1f), new(0.5f, FloorHeight - 0.12f, -1.2f), Palette.Dark);
        m.Box(new(-0.9f, KingpinHeight + 0.01f, -1), new(0.9f, FloorHeight - 0.1f, Front - 0.1f), Palette.Steel * 0.55f);
        foreach (var z in (ReadOnlySpan<float>)[-6.4f, -7.75f, -9.1f])
            m.Box(new(-0.85f, 0.42f, z - 0.08f), new(0.85f, 0.58f, z + 0.08f), Palette.Dark);
        AddLegs(m);
        AddSideGuards(m);
        AddRearBar(m);
    }

    static void AddLegs(MeshBuilder m)
    {
        m.BoxPair(new(0.72f, 0.32f, LegsZ - 0.07f), new(0.86f, 1.15f, LegsZ + 0.07f), Palette.Steel);
        m.BoxPair(new(0.66f, 0.27f, LegsZ - 0.13f), new(0.92f, 0.32f, LegsZ + 0.13f), Palette.Steel * 0.8f);
        m.Box(new(-0.72f, 0.8f, LegsZ - 0.03f), new(0.72f, 0.86f, LegsZ + 0.03f), Palette.Steel * 0.8f);
    }

    static void AddSideGuards(MeshBuilder m)
    {
        foreach (var y in (ReadOnlySpan<float>)[0.5f, 0.78f])
            m.BoxPair(new(HalfWidth - 0.06f, y, -5.6f), new(HalfWidth - 0.02f, y + 0.14f, -2.7f), Palette.White);
        foreach (var z in (ReadOnlySpan<float>)[-5.2f, -3.1f])
            m.BoxPair(new(HalfWidth - 0.12f, 0.5f, z - 0.04f), new(HalfWidth - 0.06f, FloorHeight, z + 0.04f), Palette.Dark);
    }

    static void AddRearBar(MeshBuilder m)
    {
        m.BoxPair(new(0.6f, 0.5f, Rear + 0.08f), new(0.7f, FloorHeight - 0.1f, Rear + 0.2f), Palette.Dark);
        m.Box(new(-HalfWidth + 0.1f, 0.48f, Rear + 0.02f), new(HalfWidth - 0.1f, 0.62f, Rear + 0.1f), Palette.White);
        for (var stripe = 0; stripe < 4; stripe++)
        {
            var x = -1.1f + stripe * 0.6f;
            m.OnFace(new(Rear + 0.02f, 0.62f), new(Rear + 0.02f, 0.48f), (x, x + 0.32f), Palette.SignRed);
        }
        m.OnFace(new(Rear + 0.08f, 0.84f), new(Rear + 0.08f, 0.7f), (-0.26f, 0.26f), Palette.White);
        m.Box(new(-HalfWidth + 0.06f, 0.9f, Rear + 0.02f), new(HalfWidth - 0.06f, FloorHeight - 0.08f, Rear + 0.12f), Palette.Dark);
    }
}
