using Streethaul.Sim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>Makes the systems of hydrants.</summary>
sealed class HydrantsInitializer : InitializerBase
{
    public override void Initialize()
    {
        DefaultWorldUtils.CreateAndAddSystemManaged<HydrantPropDamageSystem, StructuralSystemGroup>().Initialize(VFXFactory.Instance!);
        DefaultWorldUtils.CreateAndAddSystemManaged<HydrantPropResetSystem, DestroyGroup>();
    }
}
