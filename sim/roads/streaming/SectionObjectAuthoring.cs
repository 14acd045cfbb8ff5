namespace Streethaul.Sim.Roads;

/// <summary>How an object finds the road section with which it comes and goes.</summary>
public enum SectionObjectType
{
    /// <summary>The section in which it lies, or a near one if there is none.</summary>
    AttachToClosest = 0,

    /// <summary>The section in which it lies; it is made if there is none.</summary>
    CreateNewIfNessesary = 1,

    /// <summary>That of the object to which another component of it belongs.</summary>
    ProviderObject = 2,
    CustomObject = 3,
}

/// <summary>On a component that belongs to another object.</summary>
public interface IRelatedObjectProvider
{
    SceneObject? RelatedObject { get; }
}

/// <summary>Lets an object come and go with a section of the roads.</summary>
public sealed class SectionObjectAuthoring : SceneComponent
{
    public SectionObjectType sectionObjectType = SectionObjectType.AttachToClosest;

    /// <summary>Everything below the object goes with it.</summary>
    public bool includeChilds = true;
    public SceneObject? customSectionObject;

    public IRelatedObjectProvider? ObjectProvider => field ??= Get<IRelatedObjectProvider>();
    public bool HasCustomObject => sectionObjectType == SectionObjectType.CustomObject;
}

[BakingOnly]
public struct SectionObjectBakingData
{
    public SectionObjectType SectionObjectType;

    /// <summary>The object whose section is taken, or none.</summary>
    public Entity RelatedObject;
    public Vector3 Position;

    /// <summary>All entities that go with the section.</summary>
    public Entity[] ChildEntities;
}

public sealed class SectionObjectBaker : Baker<SectionObjectAuthoring>
{
    protected override void Bake(SectionObjectAuthoring authored)
    {
        IEnumerable<SceneObject> objects = authored.includeChilds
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
        if (authored.ObjectProvider?.RelatedObject is { } provided)
            return provided;
        Log.Error(
            $"SectionObjectAuthoring. Object '{authored.Object.Name}' doesn't have a component that implements 'IRelatedObjectProvider', "
            + "add implementation to any component and assign related scene section object");
        return null;
    }
}
