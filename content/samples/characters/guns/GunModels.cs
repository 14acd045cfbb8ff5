/*
 * Builds the meshes of two guns and a tracer from boxes and rods when the class is first used.
 * Sizes are in metres, and each muzzle position has to follow its barrel when a model changes.
 */
namespace Streethaul.Content.Samples;

/// <summary>Guns, lying in the hand: the origin is the middle of the fist, the barrel points along z.</summary>
static class GunModels
{
    /// <summary>
    /// These have to stay above the meshes: static fields are set in the order of the text, and
    /// Build runs its callback at once.
    /// </summary>
    static readonly Color steel = Color.Hex("3c4048"), bright = Color.Hex("7b828c"), wood = Color.Hex("7a4526");

    /// <summary>
    /// The revolver's muzzle is 5 mm ahead of its barrel, which ends at 0.235. The tommy gun's is
    /// exactly at the end of its bright tip.
    /// </summary>
    public static readonly Vector3 RevolverMuzzle = new(0, 0.062f, 0.24f), TommyGunMuzzle = new(0, 0.07f, 0.56f);

    public static readonly Mesh Revolver = Build("Revolver", m =>
    {
        m.Box(new(-0.014f, -0.06f, -0.03f), new(0.014f, 0.03f, 0.014f), wood);
        m.Box(new(-0.013f, 0.025f, -0.035f), new(0.013f, 0.075f, 0.085f), steel);
        m.Rod(new(0, 0.048f, 0.01f), new(0, 0.048f, 0.07f), 0.026f, 0.026f, 8, bright);
        m.Rod(new(0, 0.062f, 0.08f), new(0, 0.062f, 0.235f), 0.012f, 0.011f, 6, steel);
        m.Box(new(-0.003f, 0.072f, 0.215f), new(0.003f, 0.084f, 0.23f), steel);
        m.Box(new(-0.005f, 0.07f, -0.045f), new(0.005f, 0.092f, -0.028f), steel);
    });

    public static readonly Mesh TommyGun = Build("TommyGun", m =>
    {
        m.Box(new(-0.015f, -0.07f, -0.03f), new(0.015f, 0.03f, 0.016f), wood);
        m.Box(new(-0.02f, 0.025f, -0.08f), new(0.02f, 0.092f, 0.2f), steel);
        m.Box(new(-0.017f, -0.03f, -0.34f), new(0.017f, 0.055f, -0.08f), wood);
        m.Box(new(-0.016f, -0.05f, 0.235f), new(0.016f, 0.045f, 0.275f), wood);
        m.Box(new(-0.014f, 0.03f, 0.2f), new(0.014f, 0.055f, 0.33f), wood);
        m.Rod(new(0, 0.07f, 0.2f), new(0, 0.07f, 0.53f), 0.014f, 0.012f, 6, steel);
        m.Rod(new(0, 0.07f, 0.51f), new(0, 0.07f, 0.56f), 0.018f, 0.018f, 6, bright);
        // The rod is wider than it is long, which makes it a drum below the gun.
        m.Rod(new(0, -0.03f, 0.1f), new(0, -0.03f, 0.155f), 0.085f, 0.085f, 12, steel);
    });

    /// <summary>A streak that is seen from far away.</summary>
    public static readonly Mesh Tracer = Build("Tracer", m =>
    {
        Color hot = Color.Hex("fff3c4"), cool = Color.Hex("ffb347");
        // The tail widens towards the origin, where the hot tip takes over and narrows again.
        m.Rod(new(0, 0, -0.5f), Vector3.Zero, 0.006f, 0.022f, 5, cool);
        m.Rod(Vector3.Zero, new(0, 0, 0.16f), 0.024f, 0.004f, 5, hot);
    });

    static Mesh Build(string name, Action<MeshBuilder> add)
    {
        var m = new MeshBuilder();
        add(m);
        return m.ToMesh(name);
    }
}
