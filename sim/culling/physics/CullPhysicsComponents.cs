namespace Streethaul.Sim.Culling;

/// <summary>The entity's physics is off while the entity is out of view.</summary>
public struct CullPhysicsTag;

/// <summary>
/// <see cref="RevertCulledPhysicsSystem"/> leaves the entity out: when it comes into view, its own system switches its physics on again,
/// since more has to be done then. Cars and props have such systems.
/// </summary>
public struct CustomCullPhysicsTag;

/// <summary>Keeps a vehicle's physics on, wherever it is.</summary>
public struct IgnoreCullPhysicsTag;

/// <summary>Makes baking add the cull components to the entity.</summary>
[BakingOnly]
public struct BakingStaticPhysicsData
{
    public bool PreinitEnabling;
}
