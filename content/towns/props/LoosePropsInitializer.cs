using Streethaul.Sim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>Makes the systems that only towns with loose props need.</summary>
sealed class LoosePropsInitializer : InitializerBase
{
    public override void Initialize()
    {
        DefaultWorldUtils.CreateAndAddSystemManaged<HydrantPropDamageSystem, StructuralSystemGroup>().Initialize(VFXFactory.Instance!);
        DefaultWorldUtils.CreateAndAddSystemManaged<HydrantPropResetSystem, DestroyGroup>();
        DefaultWorldUtils.CreateAndAddSystemManaged<LampsGoOutSystem, LateSimulationGroup>();
    }
}
