using System.Numerics;

namespace Streethaul.Driving;

/// <summary>A tree in a renderer's mesh, which may contain several trees.</summary>
/// <param name="Trunk">The middle of the trunk's collider.</param>
public readonly record struct TreeInMesh(MeshRenderer Renderer, Vector3 Trunk);

/// <summary>
/// Makes trees gradually see-through, and solid again. The foot of a trunk stays, so that a player sees what stops the truck.
/// </summary>
public sealed class CrownFader
{
    /// <summary>Share of a crown that always stays visible.</summary>
    const float Least = 0.16f;

    /// <summary>Seconds in which a crown would disappear completely.</summary>
    const float FadeSeconds = 0.35f;

    static readonly Material material = new(Shaders.SeeThrough) { Name = "Crown" };

    /// <summary>A tree that is drawn by a renderer of its own, so that it can fade.</summary>
    sealed class Crown(MeshRenderer shown)
    {
        public readonly MeshRenderer Shown = shown;
        public float Left = 1;
    }

    readonly TreeCrowns crowns = new();
    readonly Dictionary<TreeInMesh, Crown> fading = [];

    /// <summary>The original meshes of the renderers from which trees were taken.</summary>
    readonly Dictionary<MeshRenderer, Mesh> whole = [];

    /// <summary>Returns the corners of the crown above a trunk. There are none if no tree stands there.</summary>
    public Vector3[] LeavesOf(TreeInMesh tree) => Part(tree).Leaves;

    /// <summary>Whether the crown above a trunk comes too close to the line of sight from the eye to the end.</summary>
    /// <param name="marginAtEye">Metres that leaves near the eye have to keep from the line.</param>
    /// <param name="marginAtEnd">Metres that leaves near the end have to keep from the line.</param>
    public bool BlocksView(TreeInMesh tree, Vector3 eye, Vector3 end, float marginAtEye, float marginAtEnd)
    {
        var crown = Part(tree);
        var from = tree.Renderer.Transform.ToLocal(eye);
        var line = tree.Renderer.Transform.ToLocal(end) - from;
        // PERF: most trees are so far from the line that their leaves needn't be examined.
        if (Measure(crown.Size.Center).Distance > crown.Size.Extents.Length() + MathF.Max(marginAtEye, marginAtEnd))
            return false;
        foreach (var leaf in crown.Leaves)
            if (Measure(leaf) is var (distance, share) && distance < float.Lerp(marginAtEye, marginAtEnd, share))
                return true;
        return false;

        (float Distance, float Share) Measure(Vector3 point)
        {
            var share = Math.Clamp(Vector3.Dot(point - from, line) / line.LengthSquared(), 0, 1);
            return (Vector3.Distance(point, from + line * share), share);
        }
    }

    PartedTree Part(TreeInMesh tree) => crowns.Part(whole.GetValueOrDefault(tree.Renderer) ?? tree.Renderer.Mesh!, tree.Trunk);

    /// <param name="inView">The crowns that have to be see-through. All others become solid.</param>
    public void Advance(float seconds, HashSet<TreeInMesh> inView)
    {
        foreach (var tree in inView)
            if (!fading.ContainsKey(tree))
                TakeOut(tree);
        foreach (var (tree, crown) in fading)
        {
            var change = seconds / FadeSeconds;
            var left = Math.Clamp(crown.Left + (inView.Contains(tree) ? -change : change), Least, 1);
            if (left == 1 || crown.Shown.IsDestroyed)
                PutBack(tree);
            else if (left != crown.Left)
            {
                crown.Left = left;
                crown.Shown.Properties!.SetFloat("_fade", left);
                crown.Shown.Changed();
            }
        }
    }

    void TakeOut(TreeInMesh tree)
    {
        var renderer = tree.Renderer;
        var o = renderer.Object.Scene.Create("Crown", renderer.Object);
        o.Layer = renderer.Object.Layer;
        fading[tree] = new Crown(o.Add<MeshRenderer>(r =>
        {
            r.Mesh = Part(tree).Tree;
            r.Material = material;
            r.Properties = new PropertyBlock();
        }));
        whole.TryAdd(renderer, renderer.Mesh!);
        ShowRest(renderer);
    }

    void PutBack(TreeInMesh tree)
    {
        fading.Remove(tree, out var crown);
        if (tree.Renderer.IsDestroyed)
        {
            whole.Remove(tree.Renderer);
            return;
        }
        crown!.Shown.Object.Destroy();
        ShowRest(tree.Renderer);
    }

    /// <summary>
    /// Shows a mesh without the trees that have a renderer of their own. There can be several, because trees may share one mesh.
    /// </summary>
    void ShowRest(MeshRenderer renderer)
    {
        var rest = whole[renderer];
        foreach (var tree in fading.Keys)
            if (tree.Renderer == renderer)
                rest = crowns.Part(rest, tree.Trunk).Rest;
        renderer.Mesh = rest;
        if (rest == whole[renderer])
            whole.Remove(renderer);
    }

    public void PutAllBack()
    {
        foreach (var tree in fading.Keys)
            PutBack(tree);
    }

    public void Destroy() => crowns.Destroy();
}
