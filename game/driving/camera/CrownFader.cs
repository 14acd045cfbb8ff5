using System.Numerics;

namespace Streethaul.Driving;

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
    readonly Dictionary<(MeshRenderer Tree, Vector3 Trunk), Crown> fading = [];

    /// <summary>The original meshes of the renderers from which trees were taken.</summary>
    readonly Dictionary<MeshRenderer, Mesh> whole = [];

    /// <summary>Returns the corners of the crown above a trunk. There are none if no tree stands there.</summary>
    /// <param name="trunk">The middle of the trunk's collider.</param>
    public Vector3[] LeavesOf(MeshRenderer tree, Vector3 trunk) => Part(tree, trunk).Leaves;

    /// <summary>Whether the crown above a trunk comes too close to the line of sight from the eye to the end.</summary>
    /// <param name="marginAtEye">Metres that leaves near the eye have to keep from the line.</param>
    /// <param name="marginAtEnd">Metres that leaves near the end have to keep from the line.</param>
    public bool BlocksView(MeshRenderer tree, Vector3 trunk, Vector3 eye, Vector3 end, float marginAtEye, float marginAtEnd)
    {
        var crown = Part(tree, trunk);
        var from = tree.Transform.ToLocal(eye);
        var line = tree.Transform.ToLocal(end) - from;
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

    PartedTree Part(MeshRenderer tree, Vector3 trunk) => crowns.Part(whole.GetValueOrDefault(tree) ?? tree.Mesh!, trunk);

    /// <param name="inView">The crowns that have to be see-through. All others become solid.</param>
    public void Advance(float seconds, HashSet<(MeshRenderer Tree, Vector3 Trunk)> inView)
    {
        foreach (var crown in inView)
            if (!fading.ContainsKey(crown))
                TakeOff(crown);
        foreach (var (key, crown) in fading)
        {
            var change = seconds / FadeSeconds;
            var left = Math.Clamp(crown.Left + (inView.Contains(key) ? -change : change), Least, 1);
            if (left == 1 || crown.Shown.IsDestroyed)
                PutBack(key);
            else if (left != crown.Left)
            {
                crown.Left = left;
                crown.Shown.Properties!.SetFloat("_fade", left);
                crown.Shown.Changed();
            }
        }
    }

    void TakeOff((MeshRenderer Tree, Vector3 Trunk) key)
    {
        var (tree, trunk) = key;
        var o = tree.Object.Scene.Create("Crown", tree.Object);
        o.Layer = tree.Object.Layer;
        fading[key] = new Crown(o.Add<MeshRenderer>(r =>
        {
            r.Mesh = Part(tree, trunk).Tree;
            r.Material = material;
            r.Properties = new PropertyBlock();
        }));
        whole.TryAdd(tree, tree.Mesh!);
        ShowRest(tree);
    }

    void PutBack((MeshRenderer Tree, Vector3 Trunk) key)
    {
        fading.Remove(key, out var crown);
        if (key.Tree.IsDestroyed)
        {
            whole.Remove(key.Tree);
            return;
        }
        crown!.Shown.Object.Destroy();
        ShowRest(key.Tree);
    }

    /// <summary>
    /// Shows a mesh without the trees that have a renderer of their own. There can be several, because trees may share one mesh.
    /// </summary>
    void ShowRest(MeshRenderer tree)
    {
        var rest = whole[tree];
        foreach (var (other, trunk) in fading.Keys)
            if (other == tree)
                rest = crowns.Part(rest, trunk).Rest;
        tree.Mesh = rest;
        if (rest == whole[tree])
            whole.Remove(tree);
    }

    public void PutAllBack()
    {
        foreach (var key in fading.Keys)
            PutBack(key);
    }

    public void Destroy() => crowns.Destroy();
}
