namespace Streethaul.Content.Samples;

/// <summary>What a tool works on. It is kept by names, so it survives that the parts are made anew.</summary>
sealed class EditorSelection(EditedNetwork network)
{
    readonly List<string> names = [];

    public IReadOnlyList<string> Names => names;
    public bool IsEmpty => names.Count == 0;

    /// <summary>In the order in which they were selected. Those that are gone are left out.</summary>
    public IReadOnlyList<T> Of<T>() where T : SceneComponent => [.. names.Select(network.Look<T>).OfType<T>()];

    public bool Contains(string name) => names.Contains(name);
    public bool Contains(SceneComponent part) => Contains(EditedNetwork.NameOf(part));

    /// <param name="adds">Keeps what is selected already. What is selected is let go then.</param>
    public void Choose(string name, bool adds = false)
    {
        if (!adds)
            names.Clear();
        if (!names.Remove(name))
            names.Add(name);
    }

    public void Choose(SceneComponent part, bool adds = false) => Choose(EditedNetwork.NameOf(part), adds);

    public void Set(IEnumerable<string> all)
    {
        names.Clear();
        names.AddRange(all);
    }

    public void Clear() => names.Clear();
}
