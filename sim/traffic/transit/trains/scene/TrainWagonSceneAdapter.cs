using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>Activates and deactivates the physics of a wagon together with that of its train.</summary>
public sealed class TrainWagonSceneAdapter : SceneComponent
{
    public PhysicsHybridEntityAdapter? parentAdapter;
    public PhysicsHybridEntityAdapter? childAdapter;

    public void Initialize()
    {
        if (parentAdapter is null)
            return;
        UpdateState();
        parentAdapter.OnPhysicsStateChanged -= ParentAdapter_OnPhysicsStateChanged;
        parentAdapter.OnPhysicsStateChanged += ParentAdapter_OnPhysicsStateChanged;
    }

    public void UpdateState() => ParentAdapter_OnPhysicsStateChanged(parentAdapter!);

    public void ParentAdapter_OnPhysicsStateChanged(PhysicsHybridEntityAdapter adapter) => childAdapter?.CheckCullState(adapter.CullState);

    /// <summary>Finds both adapters. To be called when the train is complete.</summary>
    public void Reset()
    {
        parentAdapter = Transform.Parent?.Object.GetInParents<PhysicsHybridEntityAdapter>();
        childAdapter = Get<PhysicsHybridEntityAdapter>();
    }

    protected override void TurnedOff()
    {
        if (parentAdapter is not null)
            parentAdapter.OnPhysicsStateChanged -= ParentAdapter_OnPhysicsStateChanged;
    }
}
