namespace Streethaul.Sim.Samples.Demos;

/// <summary>The templates of one type. The player can select one of them.</summary>
public sealed class TemplateData
{
    public List<RuntimeRoadTile> Variants = [];

    public bool HasVariants => Variants.Count > 1;
}

/// <summary>A page with templates that fit each other.</summary>
public sealed class TileTemplateDataContainer : AssetRecord
{
    public sealed class TemplateDictionary : AbstractSerializableDictionary<TemplateType, TemplateData>;

    readonly Dictionary<TemplateType, int> selectedVariantData = [];

    public TemplateDictionary TemplateContainer { get; } = [];

    public IReadOnlyList<TemplateData> GetTemplates() => [.. TemplateContainer.Values];

    /// <param name="variant">-1 for the selected one.</param>
    public RuntimeRoadTile? GetTemplate(TemplateType type, int variant)
    {
        if (!TemplateContainer.TryGetValue(type, out var data))
            return null;
        if (variant == -1)
            variant = GetTemplateVariant(type);
        return variant < 0 || variant >= data.Variants.Count ? null : data.Variants[variant];
    }

    public int GetTemplateVariant(TemplateType type) => selectedVariantData.GetValueOrDefault(type);
    public void SetTemplateVariant(TemplateType type, int variant) => selectedVariantData[type] = variant;
}
