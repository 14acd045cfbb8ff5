using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>
/// The part of a scene with which an entity comes and goes. Entities without one belong to section 0, which is always there.
/// </summary>
public record struct SceneSection(Guid Scene, int Index);

/// <summary>On an entity of its own for each section but 0. Whoever bakes a section may bake that entity too, to describe it.</summary>
public struct SectionMetadata
{
    public SceneSection Section;

    // From here on, written when the scene is loaded.
    public SectionedScene? Scene;

    /// <summary>Round the places of its entities.</summary>
    public Bounds Bounds;
}

/// <summary>Enabled while somebody wants the section to be there.</summary>
public struct RequestSceneLoaded;

/// <summary>Enabled while it is there. Written by <see cref="SceneSectionSystem"/>.</summary>
public struct IsSectionLoaded;
