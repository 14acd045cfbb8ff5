using System.Numerics;
using Streethaul.Engine;
using Streethaul.Visual;

namespace Streethaul.Bench;

/// <summary>Compares the city from frame to frame, and counts things that appear or disappear noticeably.</summary>
sealed class Appearances
{
    /// <summary>
    /// Things count as hidden by the fog beyond this share of the way from its beginning to its end. A third of their contrast is left
    /// there.
    /// </summary>
    const float Hidden = 0.6f;

    /// <summary>The same for things that flicker, which are easier to notice. A fifth of their contrast is left there.</summary>
    const float Faint = 0.75f;

    /// <summary>Things whose radius is a smaller share of their distance aren't noticed: some seven pixels of a picture 720 high.</summary>
    const float Speck = 0.01f;

    /// <summary>Seconds. A thing that changes back within this time has flickered.</summary>
    const float Blink = 1;

    static readonly string[] groups =
    [
        "Buildings", "Roads", "Junctions", "Landcover", "Water", "RoadsideObjects", "BuildingDecorations", "LandcoverSpawns"
    ];

    /// <summary>Pooled objects are reused, so a thing is identified by its kind and position.</summary>
    readonly record struct Thing(string Name, float X, float Z);

    readonly Dictionary<Thing, float> lastChange = [];
    readonly List<string> popped = [], flickered = [], flickeredInFog = [];
    Dictionary<Thing, Bounds> before = [], now = [];

    public void Begin(VisualizationManager city)
    {
        lastChange.Clear();
        before.Clear();
        Collect(city);
        (before, now) = (now, before);
    }

    public void Update(VisualizationManager city, Camera camera, float seconds)
    {
        Collect(city);
        foreach (var thing in now.Keys)
            if (!before.ContainsKey(thing))
                Judge(thing, "appeared", now[thing], camera, seconds);
        foreach (var thing in before.Keys)
            if (!now.ContainsKey(thing))
                Judge(thing, "disappeared", before[thing], camera, seconds);
        (before, now) = (now, before);
    }

    void Collect(VisualizationManager city)
    {
        now.Clear();
        foreach (var group in groups)
        {
            var children = city.Object.Child(group)!.Transform.Children;
            for (var i = 0; i < children.Count; i++)
            {
                if (children[i].Object is not { IsActiveInHierarchy: true } o)
                    continue;
                var thing = new Thing(o.Name, o.Transform.Position.X, o.Transform.Position.Z);
                if (before.TryGetValue(thing, out var known))
                    now[thing] = known;
                else if (BoundsOf(o) is { } bounds)
                    now[thing] = bounds;
            }
        }
    }

    static Bounds? BoundsOf(SceneObject o)
    {
        if ((o.Get<MeshRenderer>() ?? o.GetInChildren<MeshRenderer>().FirstOrDefault()) is not { IsVisible: true, Mesh: { } mesh } renderer)
            return null;
        return Bounds.Around(mesh.Positions).Transformed(renderer.Transform.World);
    }

    void Judge(Thing thing, string what, Bounds bounds, Camera camera, float seconds)
    {
        var eye = camera.Transform.Position;
        var sun = VisibleWorld.Of(camera.Host).Sun!;
        var distance = Vector3.Distance(eye, bounds.ClosestPoint(eye));
        if (distance > sun.FogEnd || bounds.Extents.Length() < Speck * distance || !IsInView(bounds, camera))
            return;
        if (distance < float.Lerp(sun.FogStart, sun.FogEnd, Hidden))
            popped.Add(Describe());
        if (lastChange.TryGetValue(thing, out var last) && seconds - last < Blink)
            (distance < float.Lerp(sun.FogStart, sun.FogEnd, Faint) ? flickered : flickeredInFog).Add(Describe());
        lastChange[thing] = seconds;

        string Describe() => $"{thing.Name} {what} {distance:0} m away at {seconds:0.0} s";
    }

    static bool IsInView(Bounds bounds, Camera camera)
    {
        var near = camera.WorldToViewport(bounds.ClosestPoint(camera.Transform.Position));
        var middle = camera.WorldToViewport(bounds.Center);
        return near is { X: > 0 and < 1, Z: >= 0 } || middle is { X: > 0 and < 1, Z: > 0 };
    }

    public void Report()
    {
        Show("things that appeared or disappeared in view", popped);
        Show("things that flickered", flickered);
        Figures.Tell("  flickering in dense fog, where the edge of the city moves with the truck", flickeredInFog.Count, "");
    }

    static void Show(string what, List<string> cases)
    {
        Figures.Show(what, cases.Count, 0, "");
        foreach (var kind in cases.GroupBy(c => c.Split(' ')[0]))
            Figures.Note($"  {kind.Count()} x, such as: {string.Join("; ", kind.Take(3))}");
    }
}
