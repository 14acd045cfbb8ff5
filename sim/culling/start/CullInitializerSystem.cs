namespace Streethaul.Sim.Culling;

/// <summary>
/// Refers to the system that updates the cull state of most entities. It is disabled if no entity is culled by the common distances.
/// </summary>
public struct CullSystemSingleton
{
    public CullingSystem CullSystemHandle;
}

/// <summary>Creates the culling systems that the config asks for, once at start-up.</summary>
[RunsIn<CullSimulationGroup>]
public sealed class CullInitializerSystem : SimpleSystemBase
{
    protected override void OnCreate() => Enabled = false;

    protected override void OnUpdate() { }

    /// <summary>Needs the baked cull config, and all templates and entities that have their own cull distances.</summary>
    public void Launch()
    {
        var config = Entities.Singleton<CullSystemConfigReference>().Config;
        CullingSystem main = World.GetOrCreate<CalcCullingSystem>();
        if (config.HasCull)
        {
            main = CreateCommonSystems(config.CullMethod);
            CreateCustomSystems();
        }
        Entities.Add(Entities.Create(), new CullSystemSingleton { CullSystemHandle = main });
    }

    public void InitCamera() =>
        World.CreateAndAddSystemManaged<InitCameraCullingSystem>(ignoreDuplicate: true);

    CullingSystem CreateCommonSystems(CullMethod method)
    {
        CullingSystem main = World.GetOrCreate<CalcCullingSystem>();
        switch (method)
        {
            case CullMethod.CalculateDistance:
                main.Enabled = true;
                Create<CalcCullingPreinitSystem>();
                break;
            case CullMethod.CameraView:
                InitCamera();
                main = Create<CalcCameraCullingSystem>();
                Create<CalcCameraCullingPreinitSystem>();
                break;
            case CullMethod.MultiplayerCalculateDistance:
                main = Create<CalcCullingMultiplayerSystem>();
                Create<CalcCullingPreinitMultiplayerSystem>();
                break;
            case CullMethod.MultiplayerCameraView:
                World.CreateAndAddSystemManaged<InitCameraCullingMultiplayerSystem>();
                main = Create<CalcCameraCullingMultiplayerSystem>();
                Create<CalcCameraCullingPreinitMultiplayerSystem>();
                break;
        }
        return main;
    }

    void CreateCustomSystems()
    {
        if (AnyWith<CullSharedConfig>(isPreinit: false))
            Create<CalcCustomCullingSystem>();
        if (AnyWith<CullSharedConfig>(isPreinit: true))
            Create<CalcCustomCullingPreinitSystem>();
        if (AnyWith<CullCameraSharedConfig>(isPreinit: false))
        {
            InitCamera();
            Create<CalcCameraCustomCullingSystem>();
        }
        if (AnyWith<CullCameraSharedConfig>(isPreinit: true))
        {
            InitCamera();
            Create<CalcCameraCustomCullingPreinitSystem>();
        }
    }

    /// <summary>Whether any template or entity has its own cull distances.</summary>
    bool AnyWith<TConfig>(bool isPreinit)
    {
        var owners = Entities.Query().Present<TConfig>().WithTemplates();
        return !(isPreinit ? owners.Present<PreInitInCameraTag>() : owners.Absent<PreInitInCameraTag>()).IsEmpty;
    }

    TSystem Create<TSystem>() where TSystem : EntitySystem => World.CreateAndAddSystemUnmanaged<TSystem>();
}
