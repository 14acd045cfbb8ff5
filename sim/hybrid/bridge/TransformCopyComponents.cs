namespace Streethaul.Sim.Hybrid;

// Who leads, the entity or its scene object. All of it works only while TransformRef is enabled.

/// <summary>The scene object leads.</summary>
public struct CopyTransformFromSceneObject;

/// <summary>The entity leads while this is enabled.</summary>
public struct CopyTransformToSceneObject;

/// <summary>An entity that leads leaves the scene object its own height.</summary>
public struct HybridPhysicsObjectTag;
