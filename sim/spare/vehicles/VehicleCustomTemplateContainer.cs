/*
 * Holds vehicle templates in a list that stays free of nulls and duplicates as long as it is
 * changed through the two methods and not directly.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>All templates of a project.</summary>
public sealed class VehicleCustomTemplateContainer : AssetRecord
{
    public List<VehicleCustomTemplate> Templates = [];

    public void AddTemplate(VehicleCustomTemplate? template)
    {
        if (template is not null && !Templates.Contains(template))
            Templates.Add(template);
    }

    /// <summary>
    /// Null or a template that isn't in the list changes nothing.
    /// </summary>
    public void RemoveTemplate(VehicleCustomTemplate? template)
    {
        if (template is not null)
            Templates.Remove(template);
    }
}
