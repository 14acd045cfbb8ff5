namespace Streethaul.Sim.Roads;

/// <summary>Chooses the road section with which an object is loaded and unloaded.</summary>
public enum SectionObjectType
{
    /// <summary>The section in which the object lies, or one near it if there is none.</summary>
    AttachToClosest = 0,

    /// <summary>The section in which the object lies. If there is none, it is created.</summary>
    CreateNewIfNessesary = 1,

    /// <summary>The section of the object that an <see cref="IRelatedObjectProvider"/> names.</summary>
    ProviderObject = 2,
    CustomObject = 3,
}

/// <summary>Tells with which other object its own object is loaded and unloaded.</summary>
public interface IRelatedObjectProvider
{
    SceneObject? RelatedObject { get; }
}

/// <summary>Loads and unloads an object together with a section of the roads.</summary>
public sealed class SectionObjectAuthoring : SceneComponent
{
    public SectionObjectType sectionObjectType = SectionObjectType.AttachToClosest;

    /// <summary>If true, all objects below this one are loaded and unloaded with it.</summary>
    public bool includeChilds = true;
    public SceneObject? customSectionObject;

    public IRelatedObjectProvider? ObjectProvider => field ??= Get<IRelatedObjectProvider>();
    public bool HasCustomObject => sectionObjectType == SectionObjectType.CustomObject;
}

[BakingOnly]
public struct SectionObjectBakingData
{
    public SectionObjectType SectionObjectType;

    /// <summary>The object whose section is used, or none.</summary>
    public Entity RelatedObject;
    public Vector3 Position;

    /// <summary>The entities of this object and of the objects below it, as far as they are loaded and unloaded with the section.</summary>
    public Entity[] ChildEntities;
}

public sealed class SectionObjectBaker : Baker<SectionObjectAuthoring>
{
    protected override void Bake(SectionObjectAuthoring authored)
    {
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
        if (authored.ObjectProvider?.RelatedObject is { } provided)
            return provided;
        Log.Error(
            $"SectionObjectAuthoring. Object '{authored.Object.Name}' doesn't have a component that implements 'IRelatedObjectProvider', "
            + "add implementation to any component and assign related scene section object");
        return null;
    }
}
