/*
 * Bakes the choice of a road section for an object, together with the entities that share its
 * fate. The baker resolves the related object by type: the one set by hand, the one from a
 * provider component, or none. The position is stored in each case.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Loads and unloads an object together with a section of the roads.</summary>
public sealed class SectionObjectAuthoring : SceneComponent
{
    public SectionObjectType sectionObjectType = SectionObjectType.AttachToClosest;

    /// <summary>If true, all objects below this one are loaded and unloaded with it.</summary>
    public bool includeChilds = true;
    /// <summary>
    /// Read only if the type is CustomObject.
    /// </summary>
    public SceneObject? customSectionObject;

    /// <summary>
    /// Looked up on first use and then kept. While nothing is found, each call searches again.
    /// </summary>
    public IRelatedObjectProvider? ObjectProvider => field ??= Get<IRelatedObjectProvider>();
    public bool HasCustomObject => sectionObjectType == SectionObjectType.CustomObject;
}

public sealed class SectionObjectBaker : Baker<SectionObjectAuthoring>
{
    protected override void Bake(SectionObjectAuthoring authored)
    {
        // The search returns components, so an object with three of them would turn up three
        // times. Distinct leaves one entry for each object.
        var objects = authored.includeChilds
            ? authored.Object.GetInChildren<Component>(includeInactive: true).Select(component => component.Object).Distinct()
            : [authored.Object];
        AddComponent(GetEntity(TransformUse.None), new SectionObjectBakingData
        {
            SectionObjectType = authored.sectionObjectType,
            RelatedObject = GetEntity(authored.sectionObjectType switch
            {
                SectionObjectType.CustomObject => authored.customSectionObject,
                SectionObjectType.ProviderObject => FindProvided(authored),
                _ => null,
            }, TransformUse.None),
            Position = authored.Transform.Position,
            ChildEntities = [.. objects.Select(o => GetEntity(o, TransformUse.None))],
        });
    }

    static SceneObject? FindProvided(SectionObjectAuthoring authored)
    {
        // A missing provider and a provider without an object are treated alike: an error is
        // logged, and baking goes on with no related object.
        if (authored.ObjectProvider?.RelatedObject is { } provided)
            return provided;
        Log.Error(
            $"SectionObjectAuthoring. Object '{authored.Object.Name}' doesn't have a component that implements 'IRelatedObjectProvider', "
            + "add implementation to any component and assign related scene section object");
        return null;
    }
}
