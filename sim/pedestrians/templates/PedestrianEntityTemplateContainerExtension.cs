using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Chooses among the pedestrian templates of a city. If there are several, the index in the buffer is also the skin index.
/// </summary>
public static class PedestrianEntityTemplateContainerExtension
{
    /// <summary>Means that the skin is chosen later.</summary>
    const int AnySkin = -1;

    public static bool HasTemplateVariants(this DynamicBuffer<PedestrianEntityTemplateContainer> templates) => templates.Length > 1;

    public static Entity GetFirstTemplate(this DynamicBuffer<PedestrianEntityTemplateContainer> templates) => templates[0].TemplateEntity;

    public static PedestrianEntityTemplateContainer GetFirstTemplateData(this DynamicBuffer<PedestrianEntityTemplateContainer> templates) =>
        templates[0];

    public static PedestrianEntityTemplateContainer GetTemplate(
        this DynamicBuffer<PedestrianEntityTemplateContainer> templates,
        int skinIndex) =>
        templates[templates.HasTemplateVariants() ? skinIndex : 0];

    /// <summary>Chooses a template at random, by weight. Returns an empty record if there is none.</summary>
    public static PedestrianEntityTemplateContainer GetRandomTemplateData(
        this DynamicBuffer<PedestrianEntityTemplateContainer> templates,
        XorShift random,
        out int skinIndex)
    {
        skinIndex = AnySkin;
        return templates.Length switch
        {
            0 => default,
            1 => templates[0],
            _ => Draw(templates, random, templates[0].SumWeight, PedestrianGroupComponent.All, ref skinIndex),
        };
    }

    public static Entity GetRandomTemplate(
        this DynamicBuffer<PedestrianEntityTemplateContainer> templates,
        XorShift random,
        out int skinIndex) =>
        templates.GetRandomTemplateData(random, out skinIndex).TemplateEntity;

    /// <summary>Chooses a template of the allowed groups, or any template if there is none.</summary>
    public static PedestrianEntityTemplateContainer GetRandomTemplateWithGroup(
        this DynamicBuffer<PedestrianEntityTemplateContainer> templates,
        XorShift random,
        PedestrianGroupType allowedGroups,
        out int skinIndex,
        out bool found)
    {
        found = allowedGroups == PedestrianGroupComponent.All;
        if (found)
            return templates.GetRandomTemplateData(random, out skinIndex);
        float sum = 0;
        foreach (var template in templates)
            if ((template.GroupType & allowedGroups) != 0)
                sum += template.SpawnWeight;
        found = sum > 0;
        if (!found)
            return templates.GetRandomTemplateData(random, out skinIndex);
        skinIndex = AnySkin;
        return Draw(templates, random, sum, allowedGroups, ref skinIndex);
    }

    static PedestrianEntityTemplateContainer Draw(
        DynamicBuffer<PedestrianEntityTemplateContainer> templates,
        XorShift random,
        float sumWeight,
        PedestrianGroupType groups,
        ref int skinIndex)
    {
        var drawn = random.NextFloat() * sumWeight;
        float sum = 0;
        for (var i = 0; i < templates.Length; i++)
        {
            // A template whose groups are all switched off belongs to none, but its weight is part of the sum of all.
            if (groups != PedestrianGroupComponent.All && (templates[i].GroupType & groups) == 0)
                continue;
            sum += templates[i].SpawnWeight;
            if (drawn > sum)
                continue;
            skinIndex = i;
            return templates[i];
        }
        return default;
    }
}
