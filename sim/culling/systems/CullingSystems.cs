/*
 * Each class only passes its traits to CullingSystem, which derives the queries, limits and use of
 * cameras from them. A system and its pre-init partner share no entities, as one requires
 * PreInitInCameraTag and the other its absence. CullInitializerSystem creates those that the
 * config and the entities call for.
 */
namespace Streethaul.Sim.Culling;

// The culling systems. The first one exists in every world, but is disabled until it is needed.

public sealed class CalcCullingSystem() : CullingSystem(CullTraits.None)
{
    protected override void OnCreate()
    {
        // Builds the queries even though the system starts disabled: FindPlayers needs them, and
        // CullSystemSingleton refers to this system when nothing is culled.
        base.OnCreate();
        Enabled = false;
    }
}

[CreatedOnRequest]
public sealed class CalcCullingPreinitSystem() : CullingSystem(CullTraits.Preinit);

[CreatedOnRequest]
public sealed class CalcCullingMultiplayerSystem() : CullingSystem(CullTraits.Multiplayer);

[CreatedOnRequest]
public sealed class CalcCullingPreinitMultiplayerSystem() : CullingSystem(CullTraits.Multiplayer | CullTraits.Preinit);

[CreatedOnRequest]
public sealed class CalcCustomCullingSystem() : CullingSystem(CullTraits.Custom);

[CreatedOnRequest]
public sealed class CalcCustomCullingPreinitSystem() : CullingSystem(CullTraits.Custom | CullTraits.Preinit);

[CreatedOnRequest]
public sealed class CalcCameraCullingSystem() : CullingSystem(CullTraits.Camera);

[CreatedOnRequest]
public sealed class CalcCameraCullingPreinitSystem() : CullingSystem(CullTraits.Camera | CullTraits.Preinit);

[CreatedOnRequest]
public sealed class CalcCameraCustomCullingSystem() : CullingSystem(CullTraits.Camera | CullTraits.Custom);

[CreatedOnRequest]
public sealed class CalcCameraCustomCullingPreinitSystem() : CullingSystem(CullTraits.Camera | CullTraits.Custom | CullTraits.Preinit);

[CreatedOnRequest]
public sealed class CalcCameraCullingMultiplayerSystem() : CullingSystem(CullTraits.Camera | CullTraits.Multiplayer);

/// <summary>
/// Behind a camera, its pre-init state ends at the same distance as in view, because FindPlayers
/// copies that limit.
/// </summary>
[CreatedOnRequest]
[RunsAfter<CalcCameraCullingMultiplayerSystem>]
public sealed class CalcCameraCullingPreinitMultiplayerSystem()
    : CullingSystem(CullTraits.Camera | CullTraits.Multiplayer | CullTraits.Preinit);
