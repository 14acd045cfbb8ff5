namespace Streethaul.Sim.Hybrid;

// These components say which follows the other: the entity or its scene object. They work only while TransformRef is enabled.

/// <summary>The entity follows its scene object.</summary>
public struct CopyTransformFromSceneObject;

/// <summary>The scene object follows its entity while this is enabled.</summary>
public struct CopyTransformToSceneObject;

/// <summary>A scene object that follows this entity keeps its own height.</summary>
public struct HybridPhysicsObjectTag;
