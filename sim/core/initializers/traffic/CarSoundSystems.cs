/*
 * Builds the chain of car sound systems from the scene's sound configs. The first Create reads the
 * configs and calls the second, which takes its choices as arguments and so can be used without
 * any config.
 */
using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>Creates the systems for the sounds of engines and horns.</summary>
static class CarSoundSystems
{
    /// <summary>Creates nothing in a scene without sound settings.</summary>
    public static void Create(EntityWorld world)
    {
        if (!world.TryToGetConfig(out SoundLevelConfigReference level) || !level.Config.TrafficHasSounds)
            return;
        var isKnown = world.TryToGetConfig(out CarSoundCommonConfigReference cars);
        // Without a car sound config, culling goes by layer. The || stops at !isKnown, so
        // cars.Config is not read when the config is missing.
        Create(world, byLayerCalculation: !isKnown || cars.Config.SoundCullingType == SoundCullingType.ByLayer, culling: true);
        if (level.Config.RandomHornsSound)
            world.CreateAndAddSystemUnmanaged<TrafficHornSoundSystem>();
    }

    public static void Create(EntityWorld world, bool byLayerCalculation, bool culling)
    {
        world.CreateAndAddSystemUnmanaged<CarInitSoundSystem>();
        if (byLayerCalculation)
            world.CreateAndAddSystemUnmanaged<CarEnableSoundSystem>();
        else
            world.CreateAndAddSystemUnmanaged<CarEnableByDistanceSoundSystem>();
        world.CreateAndAddSystemUnmanaged<CarSoundSystem>();
        world.CreateAndAddSystemUnmanaged<CarUpdateSoundSystem>();
        // Callers that turn culling off still get the systems that start, play and update sounds.
        if (!culling)
            return;
        world.CreateAndAddSystemUnmanaged<CarCullSoundSystem1>();
        world.CreateAndAddSystemUnmanaged<CarCullSoundSystem2>();
        world.CreateAndAddSystemUnmanaged<CarCullSoundSystem3>();
    }
}
