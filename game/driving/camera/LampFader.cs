namespace Streethaul.Driving;

/// <summary>Makes street lamps gradually see-through until nothing is left of them, and solid again.</summary>
sealed class LampFader
{
    /// <summary>Seconds in which a lamp disappears.</summary>
    const float FadeSeconds = 0.35f;

    static readonly Material material = new(Shaders.SeeThrough) { Name = "Fading lamp" };

    sealed class Part(MeshRenderer shown)
    {
        public readonly Material? Whole = shown.Material;
        public readonly PropertyBlock? Properties = shown.Properties;
        public readonly PropertyBlock Share = new();
        public float Left = 1;
    }

    readonly Dictionary<MeshRenderer, Part> fading = [];

    /// <param name="inView">The parts of lamps that have to disappear. All others become solid.</param>
    public void Advance(float seconds, HashSet<MeshRenderer> inView)
    {
        foreach (var shown in inView)
            fading.TryAdd(shown, new Part(shown));
        foreach (var (shown, part) in fading)
        {
            var change = seconds / FadeSeconds;
            var left = Math.Clamp(part.Left + (inView.Contains(shown) ? -change : change), 0, 1);
            if (left == 1 || shown.IsDestroyed)
                PutBack(shown);
            else if (left != part.Left)
                Show(shown, part, left);
        }
    }

    static void Show(MeshRenderer shown, Part part, float left)
    {
        part.Left = left;
        // The light round a lamp's head is no solid thing, so it just goes out.
        var isSolid = part.Whole?.Shader == Shaders.Lit;
        shown.IsVisible = left > (isSolid ? 0 : 0.5f);
        if (!isSolid)
            return;
        part.Share.SetFloat("_fade", left);
        shown.Material = material;
        shown.Properties = part.Share;
        shown.Changed();
    }

    void PutBack(MeshRenderer shown)
    {
        fading.Remove(shown, out var part);
        if (shown.IsDestroyed)
            return;
        shown.IsVisible = true;
        shown.Material = part!.Whole;
        shown.Properties = part.Properties;
    }

    public void PutAllBack()
    {
        foreach (var shown in fading.Keys)
            PutBack(shown);
    }
}
