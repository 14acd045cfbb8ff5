using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>
/// A part of a scene that is loaded and unloaded on its own. Entities without this component belong to section 0, which is always loaded.
/// </summary>
public record struct SceneSection(Guid Scene, int Index);

/// <summary>
/// Describes a section. Each section except 0 has an entity with this component. A baker can create that entity itself, to give it more
/// components.
/// </summary>
public struct SectionMetadata
{
    public SceneSection Section;

    // The fields below are written when the scene is loaded.
    public SectionedScene? Scene;

    /// <summary>The box round the section's entities and their meshes.</summary>
    public Bounds Bounds;
}

/// <summary>Enabled while the section should be loaded.</summary>
public struct RequestSceneLoaded;

/// <summary>Enabled while the section is loaded. Written by <see cref="SceneSectionSystem"/>.</summary>
public struct IsSectionLoaded;
