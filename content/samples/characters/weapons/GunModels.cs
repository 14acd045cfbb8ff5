namespace Streethaul.Content.Samples;

/// <summary>Guns, lying in the hand: the origin is the middle of the fist, the barrel points along z.</summary>
static class GunModels
{
    static readonly Color steel = Color.Hex("3c4048"), bright = Color.Hex("7b828c"), wood = Color.Hex("7a4526");

    public static readonly Vector3 RevolverMuzzle = new(0, 0.062f, 0.24f), TommyGunMuzzle = new(0, 0.07f, 0.47f);

    /// <summary>Metres from the tommy gun's grip to the one for the other hand.</summary>
    public const float Foregrip = 0.19f;

    public static readonly Mesh Revolver = Build("Revolver", m =>
    {
        m.Box(new(-0.014f, -0.06f, -0.03f), new(0.014f, 0.03f, 0.014f), wood);
        m.Box(new(-0.013f, 0.025f, -0.035f), new(0.013f, 0.075f, 0.085f), steel);
        AddRound(m, 0.048f, 0.01f, 0.07f, 0.026f, 8, bright);
        AddRound(m, 0.062f, 0.08f, 0.235f, 0.012f, 6, steel);
        m.Box(new(-0.003f, 0.072f, 0.215f), new(0.003f, 0.084f, 0.23f), steel);
        m.Box(new(-0.005f, 0.07f, -0.045f), new(0.005f, 0.092f, -0.028f), steel);
    });

    public static readonly Mesh TommyGun = Build("TommyGun", m =>
    {
        m.Box(new(-0.015f, -0.07f, -0.03f), new(0.015f, 0.03f, 0.016f), wood);
        m.Box(new(-0.02f, 0.025f, -0.07f), new(0.02f, 0.092f, 0.17f), steel, 0.006f);
        m.Box(new(-0.017f, -0.025f, -0.21f), new(0.017f, 0.06f, -0.07f), wood, 0.008f);
        m.Box(new(-0.016f, -0.05f, Foregrip - 0.022f), new(0.016f, 0.045f, Foregrip + 0.022f), wood);
        m.Box(new(-0.015f, 0.03f, 0.17f), new(0.015f, 0.055f, 0.3f), wood);
        AddRound(m, 0.07f, 0.17f, 0.44f, 0.013f, 6, steel);
        AddRound(m, 0.07f, 0.42f, 0.47f, 0.019f, 6, bright);
        AddRound(m, -0.035f, 0.065f, 0.115f, 0.08f, 12, steel);
        AddRound(m, -0.035f, 0.113f, 0.12f, 0.03f, 8, bright);
    });

    /// <summary>A streak that is seen from far away. It begins at the muzzle.</summary>
    public static readonly Mesh Tracer = Build("Tracer", m =>
    {
        Color hot = Color.Hex("fff3c4"), cool = Color.Hex("ffb347");
        m.Rod(Vector3.Zero, new(0, 0, 0.5f), 0.004f, 0.018f, 5, cool);
        m.Rod(new(0, 0, 0.5f), new(0, 0, 0.62f), 0.02f, 0.004f, 5, hot);
    });

    /// <summary>Along the barrel, closed at both ends.</summary>
    static void AddRound(MeshBuilder m, float height, float from, float to, float radius, int sides, Color color) =>
        m.Lathe([new(0, from, color), new(radius, from, color), new(radius, to, color), new(0, to, color)], sides,
            Matrix4x4.CreateRotationX(MathF.PI / 2) * Matrix4x4.CreateTranslation(0, height, 0));

    static Mesh Build(string name, Action<MeshBuilder> add)
    {
        var m = new MeshBuilder();
        add(m);
        return m.ToMesh(name);
    }
}
