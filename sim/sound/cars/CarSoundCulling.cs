using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Sound;

// Which cars are heard.

/// <summary>All that can be seen.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class CarEnableSoundSystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<InViewOfCameraTag, HasDriverTag, CarSoundData>().Off<HasSoundTag>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var heard = chunk.Enabled<HasSoundTag>();
            foreach (int i in chunk) heard[i] = true;
        }
    }
}

/// <summary>Those near the cull point.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class CarEnableByDistanceSoundSystem : EntitySystem
{
    Query cars = null!, cullPoint = null!;

    protected override void OnCreate()
    {
        cullPoint = Entities.Query().All<CullPointTag, LocalTransform>();
        cars = Entities.Query().All<LocalTransform, InViewOfCameraTag>().All<HasDriverTag, CarSoundData>().Present<HasSoundTag>();
        RunsOnlyWith(cullPoint);
        RunsOnlyWith(cars);
        RunsOnlyWith<CarSoundCommonConfigReference>();
    }

    protected override void OnUpdate()
    {
        var centre = Entities.Read<LocalTransform>(cullPoint.Single()).Position;
        float enableDistanceSq = Entities.Singleton<CarSoundCommonConfigReference>().Config.EnableDistanceSq;
        foreach (var chunk in cars)
        {
            var places = chunk.Read<LocalTransform>();
            var sounds = chunk.Write<CarSoundData>();
            var heard = chunk.Enabled<HasSoundTag>();
            foreach (int i in chunk)
            {
                bool isNear = Vector3.DistanceSquared(places[i].Position, centre) < enableDistanceSq;
                if (sounds[i].WaitForInit || isNear == heard[i]) continue;
                if (!isNear) CarSilence.TakeSound(Entities, ref sounds[i]);
                heard[i] = isNear;
            }
        }
    }
}

/// <summary>Silences cars that shouldn't be heard any more.</summary>
public abstract class CarCullSoundSystemBase : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Choose(Entities.Query().All<HasSoundTag, CarSoundData>());
        RunsOnlyWith(cars);
    }

    protected abstract Query Choose(Query cars);

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var sounds = chunk.Write<CarSoundData>();
            var heard = chunk.Enabled<HasSoundTag>();
            foreach (int i in chunk)
            {
                if (sounds[i].WaitForInit) continue;
                CarSilence.TakeSound(Entities, ref sounds[i]);
                heard[i] = false;
            }
        }
    }
}

/// <summary>Those out of view.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class CarCullSoundSystem1 : CarCullSoundSystemBase
{
    protected override Query Choose(Query cars) => cars.None<InViewOfCameraTag, CulledEventTag, CarCustomEnginePitchTag>();
}

/// <summary>Those whose driver has left.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class CarCullSoundSystem2 : CarCullSoundSystemBase
{
    protected override Query Choose(Query cars) => cars.All<InViewOfCameraTag>().None<HasDriverTag, CarCustomEnginePitchTag>();
}

/// <summary>Wrecks.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class CarCullSoundSystem3 : CarCullSoundSystemBase
{
    protected override Query Choose(Query cars) => cars.None<AliveTag>();
}

static class CarSilence
{
    public static void TakeSound(EntityManager entities, ref CarSoundData sound)
    {
        if (entities.Has<PooledEventTag>(sound.SoundEntity)) PoolEntityUtils.DestroyEntity(entities, sound.SoundEntity);
        sound.SoundEntity = Entity.Null;
    }
}
