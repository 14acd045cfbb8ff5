namespace Streethaul.Content.Samples;

/// <summary>
/// The parts that are selected for a tool. Only their names are stored, so the selection stays valid when the parts are created again.
/// </summary>
sealed class EditorSelection(EditedNetwork network)
{
    readonly List<string> names = [];

    public IReadOnlyList<string> Names => names;
    public bool IsEmpty => names.Count == 0;

    /// <summary>Returns the selected parts of this type in the order of their selection. Parts that no longer exist are left out.</summary>
    public IReadOnlyList<T> Of<T>() where T : SceneComponent => [.. names.Select(network.FindOrNull<T>).OfType<T>()];

    public bool Contains(string name) => names.Contains(name);
    public bool Contains(SceneComponent part) => Contains(EditedNetwork.NameOf(part));

    /// <param name="adds">Whether the rest of the selection is kept. A part that is already selected is deselected then.</param>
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
