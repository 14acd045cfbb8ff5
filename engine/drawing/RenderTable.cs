namespace Streethaul.Engine;

/// <summary>All renderers that can be seen, as flat arrays.</summary>
sealed class RenderTable
{
    readonly List<MeshRenderer> changed = [];

    public void MarkChanged(MeshRenderer r)
    {
        r.IsListedAsChanged = true;
        changed.Add(r);
    }

    public void Remove(MeshRenderer r) { }
}
