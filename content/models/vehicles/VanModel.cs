namespace Streethaul.Content;

/// <summary>A delivery van, 5.5 m long.</summary>
public static class VanModel
{
    const float HalfWidth = 0.98f, WheelRadius = 0.36f, Bottom = 0.34f, Front = 2.75f, Rear = -2.75f, FrontAxle = 1.8f, RearAxle = -1.75f;

    public static VehicleModel Van { get; } = new("Van", HalfWidth, WheelRadius, [FrontAxle, RearAxle],
        new LampPanel(Front - 0.01f, HalfWidth, 0.74f, 0.18f, 0.38f), new LampPanel(Rear, HalfWidth, 0.8f, 0.56f, 0.15f), AddBody);

    static void AddBody(MeshBuilder m)
    {
        Vector2[] outline =
        [
            new(Rear, Bottom), .. Outline.WheelArch(RearAxle, WheelRadius, Bottom, VehicleParts.ArchPoints),
            .. Outline.WheelArch(FrontAxle, WheelRadius, Bottom, VehicleParts.ArchPoints), new(Front - 0.05f, Bottom), new(Front, 0.5f),
            new(Front - 0.04f, 0.95f), new(Front - 0.5f, 1.18f), new(Front - 1.15f, 2.25f),
            new(Front - 1.6f, 2.42f), new(Rear + 0.1f, 2.42f), new(Rear, 2.3f),
        ];
        m.Extrude(outline, HalfWidth, 0.07f, Palette.Painted());
        AddWindows(m);
        m.Box(new(-HalfWidth + 0.03f, Bottom - 0.02f, Front - 0.1f), new(HalfWidth - 0.03f, Bottom + 0.16f, Front + 0.04f), Palette.Dark);
        m.OnFace(new(Front, 0.55f), new(Front, 0.75f), (-0.5f, 0.5f), Palette.Dark, lift: 0.02f);
        m.OnFlanks([new(-1, 0.5f), new(-0.975f, 0.5f), new(-0.975f, 2.2f), new(-1, 2.2f)], HalfWidth, Palette.Painted(0.72f));
        m.OnFlanks([new(0.85f, 0.5f), new(0.875f, 0.5f), new(0.875f, 2.2f), new(0.85f, 2.2f)], HalfWidth, Palette.Painted(0.72f));
        VehicleParts.NumberPlates(m, Front + 0.04f, Rear, 0.37f, 0.62f);
        VehicleParts.Mirrors(m, HalfWidth, 1.32f, 1.75f, Palette.Dark, 0.2f);
    }

    static void AddWindows(MeshBuilder m)
    {
        m.OnFace(new(Front - 0.5f, 1.18f), new(Front - 1.15f, 2.25f), (-0.82f, 0.82f), Palette.Glass, 0.06f, 0.9f, endX: (-0.78f, 0.78f));
        m.OnFlanks(
            [new(Front - 1.75f, 1.3f), new(Front - 0.72f, 1.3f), new(Front - 1.12f, 1.98f), new(Front - 1.75f, 1.98f)],
            HalfWidth,
            Palette.Glass);
        m.OnFace(new(Rear, 2), new(Rear, 1.35f), (-0.8f, -0.06f), Palette.Glass, lift: 0.02f);
        m.OnFace(new(Rear, 2), new(Rear, 1.35f), (0.06f, 0.8f), Palette.Glass, lift: 0.02f);
    }
}
