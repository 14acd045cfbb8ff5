namespace Streethaul.Sim.CrowdAnim;

/// <summary>The skins of a crowd, by name. The index in the list is the skin index.</summary>
public sealed class CharacterAnimationContainer : AssetRecord
{
    public List<string> keys = [];
    public List<SkinData> values = [];

    public int Count => keys.Count;
    public string GetKey(int index) => keys[index];
    public bool HasKey(string key) => keys.Contains(key);
    public SkinData? GetSkinData(int skinIndex) => (uint)skinIndex < (uint)values.Count ? values[skinIndex] : null;

    /// <summary>Returns the ragdoll of each skin; null for skins without one.</summary>
    public IReadOnlyList<Template?> GetRagdollTemplates() => [.. values.Select(static skin => skin.Ragdoll)];

    /// <summary>Returns false if there is already a skin with that name.</summary>
    public bool AddEntry(GPUAnimationTemplate animationModel)
    {
        if (HasKey(animationModel.Name))
            return false;
        keys.Add(animationModel.Name);
        values.Add(new SkinData(animationModel));
        return true;
    }

    public void RemoveEntry(string key) => RemoveEntry(keys.IndexOf(key));

    /// <summary>The indexes of all later skins decrease by one.</summary>
    public void RemoveEntry(int skinIndex)
    {
        if ((uint)skinIndex >= (uint)Count)
            return;
        keys.RemoveAt(skinIndex);
        values.RemoveAt(skinIndex);
    }

    /// <summary>Exchanges two skins.</summary>
    public void MoveEntry(int srcIndex, int newIndex)
    {
        (keys[srcIndex], keys[newIndex]) = (keys[newIndex], keys[srcIndex]);
        (values[srcIndex], values[newIndex]) = (values[newIndex], values[srcIndex]);
    }

    public void Clear()
    {
        keys.Clear();
        values.Clear();
    }

    /// <summary>Removes names without a skin.</summary>
    public void Validate()
    {
        if (keys.Count > values.Count)
            keys.RemoveRange(values.Count, keys.Count - values.Count);
    }
}
