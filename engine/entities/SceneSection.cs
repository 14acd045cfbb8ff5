namespace Streethaul.Entities;

/// <summary>The part of a scene with which an entity comes and goes. Entities without one belong to section 0, which is always there.</summary>
public record struct SceneSection(Guid Scene, int Index);
