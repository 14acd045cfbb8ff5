namespace Streethaul.Content.Samples;

/// <summary>The models of guns. Their origin is the middle of the fist that holds them, and the barrel points along z.</summary>
static class GunModels
{
    static readonly Color steel = Color.Hex("3c4048"), bright = Color.Hex("7b828c"), wood = Color.Hex("7a4526");

    public static readonly Vector3 RevolverMuzzle = new(0, 0.062f, 0.24f), TommyGunMuzzle = new(0, 0.07f, 0.47f);

    /// <summary>Distance in metres from the tommy gun's grip to the one for the other hand.</summary>
    public const float Foregrip = 0.19f;

    public static readonly Mesh Revolver = MeshBuilder.Build("Revolver", m =>
    {
        // Towards its end, the grip gets wider and leans back.
        AddGrip(m, -0.075f, 0.032f, 0.02f);
        m.Box(new(-0.012f, 0.022f, -0.03f), new(0.012f, 0.034f, 0.09f), steel);
        m.Box(new(-0.012f, 0.03f, -0.03f), new(0.012f, 0.072f, 0.012f), steel);
        m.Box(new(-0.008f, 0.07f, -0.03f), new(0.008f, 0.08f, 0.09f), steel);
        AddRound(m, 0.051f, 0.016f, 0.074f, 0.027f, 8, bright);
        m.Box(new(-0.012f, 0.03f, 0.078f), new(0.012f, 0.076f, 0.094f), steel);
        AddRound(m, 0.064f, 0.09f, 0.235f, 0.0125f, 6, steel);
        m.Box(new(-0.003f, 0.074f, 0.212f), new(0.003f, 0.088f, 0.23f), steel);
        m.Box(new(-0.005f, 0.062f, -0.052f), new(0.005f, 0.094f, -0.03f), steel);
        // These two boxes are the trigger guard.
        m.Box(new(-0.004f, -0.004f, 0.05f), new(0.004f, 0.024f, 0.056f), steel);
        m.Box(new(-0.004f, -0.004f, 0.018f), new(0.004f, 0.002f, 0.056f), steel);
    });

    public static readonly Mesh TommyGun = MeshBuilder.Build("TommyGun", m =>
    {
        AddGrip(m, -0.08f, 0.034f, 0.012f);
        m.Box(new(-0.02f, 0.025f, -0.07f), new(0.02f, 0.092f, 0.17f), steel, 0.006f);
        m.Box(new(-0.017f, -0.025f, -0.21f), new(0.017f, 0.06f, -0.07f), wood, 0.008f);
        m.Box(new(-0.016f, -0.05f, Foregrip - 0.022f), new(0.016f, 0.045f, Foregrip + 0.022f), wood);
        m.Box(new(-0.015f, 0.03f, 0.17f), new(0.015f, 0.055f, 0.3f), wood);
        AddRound(m, 0.07f, 0.17f, 0.44f, 0.013f, 6, steel);
        AddRound(m, 0.07f, 0.42f, 0.47f, 0.019f, 6, bright);
        AddRound(m, -0.035f, 0.065f, 0.115f, 0.08f, 12, steel);
        AddRound(m, -0.035f, 0.113f, 0.12f, 0.03f, 8, bright);
    });

    /// <summary>A streak that shows a bullet from far away. Its origin is its rear end.</summary>
    public static readonly Mesh Tracer = MeshBuilder.Build("Tracer", m =>
    {
        Color hot = Color.Hex("fff3c4"), cool = Color.Hex("ffb347");
        m.Rod(Vector3.Zero, new(0, 0, 0.5f), 0.004f, 0.018f, 5, cool);
        m.Rod(new(0, 0, 0.5f), new(0, 0, 0.62f), 0.02f, 0.004f, 5, hot);
    });

    static void AddGrip(MeshBuilder m, float end, float length, float lean)
    {
        Vector3 half = new(0.013f, 0, 0), wide = new(0.016f, 0, 0);
        Vector3 frontTop = new(0, 0.03f, 0.014f), backTop = new(0, 0.03f, 0.014f - length * 1.2f);
        Vector3 front = new(0, end, 0.012f - lean), back = new(0, end, -lean - length * 1.3f);
        m.Quad(frontTop + half, frontTop - half, front - wide, front + wide, wood);
        m.Quad(backTop - half, backTop + half, back + wide, back - wide, wood);
        m.Quad(frontTop - half, backTop - half, back - wide, front - wide, wood);
        m.Quad(backTop + half, frontTop + half, front + wide, back + wide, wood);
        m.Quad(front - wide, back - wide, back + wide, front + wide, wood * 0.8f);
    }

    /// <summary>Adds a cylinder along the barrel, closed at both ends.</summary>
    static void AddRound(MeshBuilder m, float height, float from, float to, float radius, int sides, Color color) =>
        m.Lathe([new(0, from, color), new(radius, from, color), new(radius, to, color), new(0, to, color)], sides,
            Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, height, 0));
}
