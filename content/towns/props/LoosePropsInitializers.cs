using Streethaul.Sim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>Creates the system that switches off the lamps of fallen posts.</summary>
sealed class LampsInitializer : InitializerBase
{
    public override void Initialize() => World.CreateAndAddSystemManaged<LampsGoOutSystem>();
}

/// <summary>Creates the systems of hydrants.</summary>
sealed class HydrantsInitializer : InitializerBase
{
    public override void Initialize()
    {
        World.CreateAndAddSystemManaged<HydrantPropDamageSystem>().Initialize(VFXFactory.Instance!);
        World.CreateAndAddSystemManaged<HydrantPropResetSystem>();
    }
}
