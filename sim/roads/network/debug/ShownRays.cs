namespace Streethaul.Sim.Roads;

/// <summary>Shows rays for a few seconds after they were cast, while <see cref="DebugDraw"/> is on.</summary>
sealed class ShownRays : SceneComponent
{
    const float Seconds = 5;

    static readonly Color color = Color.Hex("#FF5A1F");

    /// <param name="Until">Game time in seconds up to which the ray is shown.</param>
    readonly record struct ShownRay(Vector3 From, Vector3 To, double Until);

    readonly List<ShownRay> rays = [];

    public static void Add(Scene scene, Vector3 from, Vector3 to)
    {
        var shown = scene.Host.FindAll<ShownRays>().FirstOrDefault(found => found.Object.Scene == scene)
            ?? scene.Create("Rays").Add<ShownRays>();
        shown.rays.Add(new ShownRay(from, to, shown.Host.Time.Now + Seconds));
    }

    protected override void LateFrame()
    {
        rays.RemoveAll(ray => ray.Until < Host.Time.Now);
        foreach (var ray in rays)
            DebugDraw.Line(ray.From, ray.To, color);
    }
}
