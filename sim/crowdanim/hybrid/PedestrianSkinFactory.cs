using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Templates for the scene object that shows a pedestrian and for his ragdoll.</summary>
public sealed record PedestrianData(Template? Skin, Template? Ragdoll = null);

/// <summary>The templates by skin name. Their order gives the skin index.</summary>
public sealed class PedestrianSkinFactoryData : AssetRecord
{
    /// <summary>The templates of all skins, not only those of their ragdolls.</summary>
    public SerializableDictionary<string, PedestrianData> RagdollTemplateDictionary { get; } = new();

    public PedestrianData? GetEntry(int skinIndex) => RagdollTemplateDictionary.Values.ElementAtOrDefault(skinIndex);

    /// <summary>Returns false if there is already a skin with this name.</summary>
    public bool TryToAddEntry(Template skin, string key) => RagdollTemplateDictionary.TryAdd(key, new(skin));
    public bool HasEntry(string key) => RagdollTemplateDictionary.ContainsKey(key);
    public bool TryToRemoveEntry(string key) => RagdollTemplateDictionary.Remove(key);

    /// <param name="key">The name of the first skin with this template, or an empty text.</param>
    public bool HasDuplicateSkin(Template sourceTemplate, out string key)
    {
        key = RagdollTemplateDictionary.FirstOrDefault(pair => pair.Value.Skin == sourceTemplate).Key ?? "";
        return key != "";
    }
}

/// <summary>Keeps a pool of scene objects for each skin.</summary>
public sealed class PedestrianSkinFactory
    : SceneComponent, IPedestrianRagdollTemplateProvider, IPedestrianSkinInfoProvider, IHybridSkinFactory
{
    readonly Dictionary<string, ObjectPool> pedestrianPools = [];
    readonly List<string> skinNames = [];

    public PedestrianSkinFactoryData? pedestrianSkinFactoryData;

    public int SkinCount => pedestrianSkinFactoryData?.RagdollTemplateDictionary.Count ?? 0;

    public void Construct(PedestrianSpawnerConfigHolder pedestrianSpawnerConfigHolder)
    {
        if (pedestrianSkinFactoryData is null || !pedestrianSpawnerConfigHolder.pedestrianSettingsConfig!.HybridSkin)
            return;
        foreach (var (key, entry) in pedestrianSkinFactoryData.RagdollTemplateDictionary)
        {
            if (entry.Skin is null)
            {
                Log.Info($"Skin Template '{key}' is null");
                continue;
            }
            var pool = PoolManager.Instance!.PoolForObject(entry.Skin);
            pool.preInstantiateCount = pedestrianSpawnerConfigHolder.pedestrianSpawnerConfig!.poolSize;
            pedestrianPools[key] = pool;
            skinNames.Add(key);
        }
    }

    public SceneObject? Get(int skinIndex) =>
        (uint)skinIndex < (uint)skinNames.Count ? SpawnSkin(skinNames[skinIndex]) : null;

    public SceneObject? SpawnSkin(string skinName) => pedestrianPools.GetValueOrDefault(skinName)?.Pop();

    public PedestrianData? GetEntry(int skinIndex) => pedestrianSkinFactoryData?.GetEntry(skinIndex);

    public IReadOnlyList<Template?> GetTemplates() =>
        [.. pedestrianSkinFactoryData?.RagdollTemplateDictionary.Values.Select(static entry => entry.Ragdoll) ?? []];
}
