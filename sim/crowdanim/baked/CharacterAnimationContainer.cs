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

    /// <summary>Returns false if there is already a skin with that name.</summary>
    public bool AddEntry(GPUAnimationTemplate animationModel)
    {
        if (HasKey(animationModel.Name))
            return false;
        keys.Add(animationModel.Name);
        values.Add(new SkinData(animationModel));
        return true;
    }
}
