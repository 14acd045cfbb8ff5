namespace Streethaul.Sim.Samples.Demos;

/// <summary>Lists all tiles that the player can place, on several pages, and creates them.</summary>
public abstract class TileFactoryBase : SceneComponent
{
    public List<TileTemplateDataContainer> tileTemplateDataContainers = [];

    public int PageCount => tileTemplateDataContainers.Count;
    public int SelectedPage { get; set; }
    public TileTemplateDataContainer TileTemplateDataContainer => tileTemplateDataContainers[SelectedPage];
    public TileTemplateDataContainer.TemplateDictionary TemplateContainer => TileTemplateDataContainer.TemplateContainer;

    /// <summary>Creates a copy of a template. The caller has to place it.</summary>
    public abstract RuntimeRoadTile InstantiateTile(RuntimeRoadTile template, Transform parent);
    public abstract void DestroyTile(SceneObject tile);

    // These four methods use the selected page.
    public virtual IReadOnlyList<TemplateData> GetTemplates() => TileTemplateDataContainer.GetTemplates();
    public virtual RuntimeRoadTile? GetTemplate(TemplateType type, int variant) => TileTemplateDataContainer.GetTemplate(type, variant);
    public virtual int GetTemplateVariant(TemplateType type) => TileTemplateDataContainer.GetTemplateVariant(type);
    public virtual void SetTemplateVariant(TemplateType type, int variant) => TileTemplateDataContainer.SetTemplateVariant(type, variant);

    /// <summary>Sets the id and the page of every template.</summary>
    public void Init() => IterateFactory((template, page, _) =>
    {
        template.Page = page;
        template.ID = template.Object.InstanceId;
    });

    /// <summary>Calls the action for every template, with the index of its page and the index of its variant.</summary>
    public void IterateFactory(Action<RuntimeRoadTile, int, int> action)
    {
        for (var page = 0; page < PageCount; page++)
            foreach (var data in tileTemplateDataContainers[page].TemplateContainer.Values)
                for (var variant = 0; variant < data.Variants.Count; variant++)
                    action(data.Variants[variant], page, variant);
    }

    /// <summary>Logs templates that are listed more than once.</summary>
    public void Validate()
    {
        var seen = new HashSet<RuntimeRoadTile>();
        IterateFactory((template, _, _) =>
        {
            if (!seen.Add(template))
                Log.Info($"TileFactory. RuntimeRoadTile prefab '{template.Object.Name}' duplicate found");
        });
    }
}
