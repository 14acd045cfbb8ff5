namespace Streethaul.Sim.CrowdAnim;

/// <summary>A crowd's skins by name. A skin is known by its place in the list.</summary>
public sealed class CharacterAnimationContainer : AssetRecord
{
    public List<string> keys = [];
    public List<SkinData> values = [];

    public int Count => keys.Count;
    public string GetKey(int index) => keys[index];
    public bool HasKey(string key) => keys.Contains(key);
    public SkinData? GetSkinData(int skinIndex) => (uint)skinIndex < (uint)values.Count ? values[skinIndex] : null;

    /// <summary>False when there is a skin of that name.</summary>
    public bool AddEntry(GPUAnimationTemplate animationModel)
    {
        if (HasKey(animationModel.Name))
            return false;
        keys.Add(animationModel.Name);
        values.Add(new SkinData(animationModel));
        return true;
    }
}
