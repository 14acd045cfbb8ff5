using Streethaul.Sim.Sound;

namespace Streethaul.Sim.Vehicles;

/// <summary>Lets drivers enter and leave parked cars.</summary>
public static class InteractCarUtils
{
    /// <summary>
    /// Seats a driver. If the car is out of view or <paramref name="ignite"/> is false, its engine runs at once, without ignition.
    /// </summary>
    /// <param name="runtimeIndex">The car's model.</param>
    public static void EnterCar(
        EntityCommandBuffer commandBuffer,
        CarSharedConfig soundConfig,
        SoundEventPlaybackSystem.Singleton soundEventQueue,
        Entity entity,
        bool inViewOfCamera,
        bool ignite,
        int runtimeIndex,
        Vector3 position)
    {
        commandBuffer.SetEnabled<HasDriverTag>(entity, true);
        if (inViewOfCamera && ignite)
        {
            commandBuffer.Set(entity, new CarIgnitionRequestData { IgnitionRequest = IgnitionRequest.Ignite });
            commandBuffer.SetEnabled<CarEngineProcessTag>(entity, true);
            commandBuffer.SetEnabled<CarCustomEnginePitchTag>(entity, true);
        }
        else
            commandBuffer.SetEnabled<CarEngineStartedTag>(entity, true);
        if (inViewOfCamera)
            soundEventQueue.PlayOneShot(CarSharedConfigUtils.GetSoundID(soundConfig, runtimeIndex, CarSoundType.EnterCar), position);
    }

    /// <summary>
    /// Ignites only if the engine is stopping, or if the car has no <see cref="CarEngineStartedTag"/>, not even a disabled one.
    /// </summary>
    public static void EnterCar(
        EntityCommandBuffer commandBuffer,
        EntityManager entityManager,
        CarSharedConfig soundConfig,
        SoundEventPlaybackSystem.Singleton soundEventQueue,
        Entity entity,
        bool inViewOfCamera,
        bool ignite,
        int runtimeIndex,
        Vector3 position)
    {
        var mustStart = entityManager.Read<CarIgnitionData>(entity).Stopping || !entityManager.Has<CarEngineStartedTag>(entity);
        EnterCar(commandBuffer, soundConfig, soundEventQueue, entity, inViewOfCamera, ignite && mustStart, runtimeIndex, position);
    }

    /// <summary>Only plays the sound. The caller changes the driver and the engine.</summary>
    public static void ExitCar(
        CarSharedConfig soundConfig,
        SoundEventPlaybackSystem.Singleton soundEventQueue,
        Vector3 position,
        int runtimeIndex) =>
        soundEventQueue.PlayOneShot(CarSharedConfigUtils.GetSoundID(soundConfig, runtimeIndex, CarSoundType.ExitCar), position);

    public static void StopEngine(EntityCommandBuffer commandBuffer, Entity entity, bool removeDriverAfter)
    {
        commandBuffer.SetEnabled<CarCustomEnginePitchTag>(entity, true);
        commandBuffer.SetEnabled<CarEngineProcessTag>(entity, true);
        commandBuffer.Set(entity, StopRequest(removeDriverAfter));
    }

    public static void StopEngine(EntityManager entityManager, Entity entity, bool removeDriverAfter)
    {
        entityManager.SetEnabled<CarCustomEnginePitchTag>(entity, true);
        entityManager.SetEnabled<CarEngineProcessTag>(entity, true);
        entityManager.Write<CarIgnitionRequestData>(entity) = StopRequest(removeDriverAfter);
    }

    static CarIgnitionRequestData StopRequest(bool removeDriverAfter) => new()
    {
        IgnitionRequest = removeDriverAfter ? IgnitionRequest.StopEngine | IgnitionRequest.RemoveDriver : IgnitionRequest.StopEngine,
    };
}
