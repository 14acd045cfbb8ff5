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
