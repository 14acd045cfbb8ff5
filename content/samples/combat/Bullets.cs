using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Bullets that are entities. They are drawn as glowing streaks.</summary>
static class Bullets
{
    public static readonly Material Glow = new(Shaders.Unlit) { Name = "Tracer", IsTransparent = true };

    public static readonly Mesh Tracer = BuildTracer();

    static readonly Template bullet = new("Bullet", o =>
    {
        // A faster bullet would jump over people between two frames.
        o.Add<BulletEntityAuthoring>(b =>
        {
            b.flySpeed = 20;
            b.lifeTime = 2;
        });
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = Tracer;
            r.Material = Glow;
            r.CastsShadow = false;
        });
    });

    public static void Author(SceneObject authored) =>
        authored.Add<BulletEntityTemplateAuthoring>(b => b.bulletEntityTemplateContainer = new()
        {
            BulletEntityDataDictionary = new() { [BulletType.Default] = bullet },
        });

    /// <summary>The streak is pointed at both ends, and longer at the back.</summary>
    static Mesh BuildTracer()
    {
        const float width = 0.045f, front = 0.15f, back = -0.75f;
        var m = new MeshBuilder();
        Vector3[] corners = [new(width, 0, 0), new(0, width, 0), new(-width, 0, 0), new(0, -width, 0)];
        for (var i = 0; i < corners.Length; i++)
        {
            var a = corners[i];
            var b = corners[(i + 1) % corners.Length];
            m.Triangle(a, new(0, 0, front), b, Color.Hex("fff3c4"));
            m.Triangle(b, new(0, 0, back), a, Color.Hex("ffc23d"));
        }
        return m.ToMesh("Tracer");
    }
}
