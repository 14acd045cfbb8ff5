namespace Streethaul.Sim;

/// <summary>Provides copies of a preset's templates, by name or index.</summary>
public abstract class SimpleCustomTypedFactoryBase : FactoryBase
{
    readonly Dictionary<string, ObjectPool> pool = [];
    readonly List<string> poolNames = [];

    public SimplePreset? preset;

    /// <summary>The names in the preset; null without a preset.</summary>
    public IReadOnlyCollection<string>? Options => preset?.Templates.Keys;
    public string FactoryName => Object.Name;
    protected SimplePreset.FactoryDataDictionary? Templates => preset?.Templates;

    private protected override void CreatePools() => GeneratePool();

    public virtual void GeneratePool()
    {
        if (Templates is not { } templates)
            return;
        SetUpPools(templates, pool);
        foreach (var (name, template) in templates)
            if (template is not null)
                poolNames.Add(name);
    }

    public virtual SceneObject? Get(string? key) => string.IsNullOrEmpty(key) ? null : pool.GetValueOrDefault(key)?.Pop();

    /// <summary>The index counts only names that have a template, unlike that of <see cref="GetName"/>.</summary>
    public virtual SceneObject? Get(int index) => index >= 0 && index < poolNames.Count ? Get(poolNames[index]) : null;

    public string GetName(int index) => Options is { } names && index >= 0 && index < names.Count ? names.ElementAt(index) : "NaN";
}
