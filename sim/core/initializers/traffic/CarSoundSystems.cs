using Streethaul.Sim.Sound;
using Streethaul.Sim.Traffic;

namespace Streethaul.Sim;

/// <summary>What cars let one hear: their engines and horns.</summary>
static class CarSoundSystems
{
    /// <summary>A scene that says nothing of sounds has none.</summary>
    public static void Create(EntityWorld world)
    {
        if (!DefaultWorldUtils.TryToGetConfig(out SoundLevelConfigReference level) || !level.Config.TrafficHasSounds) return;
        bool isKnown = DefaultWorldUtils.TryToGetConfig(out CarSoundCommonConfigReference cars);
        Create(world, byLayerCalculation: !isKnown || cars.Config.SoundCullingType == SoundCullingType.ByLayer);
        if (level.Config.RandomHornsSound) DefaultWorldUtils.CreateAndAddSystemUnmanaged<TrafficHornSoundSystem, MainThreadEventGroup>(world);
    }

    static void Create(EntityWorld world, bool byLayerCalculation)
    {
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarInitSoundSystem, MainThreadEventGroup>(world);
        if (byLayerCalculation) DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarEnableSoundSystem, MainThreadEventGroup>(world);
        else DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarEnableByDistanceSoundSystem, PreEarlyJobGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarSoundSystem, HashMapGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarUpdateSoundSystem, MainThreadEventGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarCullSoundSystem1, LateEventGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarCullSoundSystem2, LateEventGroup>(world);
        DefaultWorldUtils.CreateAndAddSystemUnmanaged<CarCullSoundSystem3, LateEventGroup>(world);
    }
}
