using Streethaul.Sim;
using Streethaul.Sim.Hybrid;

namespace Streethaul.Content;

/// <summary>Lets lamps go dark when their post is knocked over.</summary>
sealed class LampsInitializer : InitializerBase
{
    public override void Initialize() => World.CreateAndAddSystemManaged<LampsGoOutSystem>();
}

/// <summary>Makes the systems of hydrants.</summary>
sealed class HydrantsInitializer : InitializerBase
{
    public override void Initialize()
    {
        World.CreateAndAddSystemManaged<HydrantPropDamageSystem>().Initialize(VFXFactory.Instance!);
        World.CreateAndAddSystemManaged<HydrantPropResetSystem>();
    }
}
