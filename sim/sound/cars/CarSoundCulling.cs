/*
 * Switches the HasSoundTag of cars, which the other car sound systems require before they give a
 * car a sound. The tag is enabled by view or by distance, and disabled by distance or by the
 * systems derived from CarCullSoundSystemBase. Before a tag is disabled, CarSilence.TakeSound
 * makes the car give up its sound entity. Cars with WaitForInit set are not silenced until their
 * new sound entity has been stored in CarSoundData.
 */
using Streethaul.Sim.Culling;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Sound;

// These systems decide which cars make sounds.

/// <summary>Enables the sounds of cars in view.</summary>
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

    protected override void OnUpdate() => cars.SetEnabled<HasSoundTag>(true);
}

/// <summary>Enables the sounds of cars near an entity with a <see cref="CullPointTag"/>, and silences the other cars.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class CarEnableByDistanceSoundSystem : EntitySystem
{
    readonly List<Vector3> centres = [];
    Query cars = null!, cullPoints = null!;

    protected override void OnCreate()
    {
        cullPoints = Entities.Query().All<CullPointTag, LocalTransform>();
        // Present is used instead of All because the loop needs cars with the tag enabled as well
        // as disabled: it switches both ways.
        cars = Entities.Query().All<LocalTransform, InViewOfCameraTag>().All<HasDriverTag, CarSoundData>().Present<HasSoundTag>();
        RunsOnlyWith(cullPoints);
        RunsOnlyWith(cars);
        RunsOnlyWith<CarSoundCommonConfigReference>();
    }

    protected override void OnUpdate()
    {
        FindCentres();
        var enableDistanceSq = Entities.Singleton<CarSoundCommonConfigReference>().Config.EnableDistanceSq;
        foreach (var chunk in cars)
        {
            var places = chunk.Read<LocalTransform>();
            var sounds = chunk.Write<CarSoundData>();
            var hasSound = chunk.Enabled<HasSoundTag>();
            foreach (var i in chunk)
            {
                var isNear = IsNear(places[i].Position, enableDistanceSq);
                // Nothing is done if the tag is already right. A waiting car is skipped too: its
                // new sound entity would still arrive after the car was silenced, and would then
                // play for a car without the tag.
                if (sounds[i].WaitForInit || isNear == hasSound[i])
                    continue;
                if (!isNear)
                    CarSilence.TakeSound(Entities, ref sounds[i]);
                hasSound[i] = isNear;
            }
        }
    }

    void FindCentres()
    {
        centres.Clear();
        foreach (var chunk in cullPoints)
        {
            var places = chunk.Read<LocalTransform>();
            foreach (var i in chunk)
                centres.Add(places[i].Position);
        }
    }

    /// <summary>
    /// Compares squares, which saves the root. The limit itself is outside: with an enable distance
    /// of 15 the square is 225, and a car 9 metres away on one axis and 12 on another (81 + 144)
    /// isn't near. With a distance of 0, no car is.
    /// </summary>
    bool IsNear(Vector3 car, float distanceSq)
    {
        foreach (var centre in centres)
            if (Vector3.DistanceSquared(car, centre) < distanceSq)
                return true;
        return false;
    }
}

/// <summary>Silences the cars that the derived class selects.</summary>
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
            var hasSound = chunk.Enabled<HasSoundTag>();
            foreach (var i in chunk)
            {
                // The tag stays enabled, so the car can be selected again in a later update, when
                // its sound entity is known.
                if (sounds[i].WaitForInit)
                    continue;
                CarSilence.TakeSound(Entities, ref sounds[i]);
                hasSound[i] = false;
            }
        }
    }
}

/// <summary>Silences cars that are out of view.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class CarCullSoundSystem1 : CarCullSoundSystemBase
{
    protected override Query Choose(Query cars) => cars.None<InViewOfCameraTag, CulledEventTag, CarCustomEnginePitchTag>();
}

/// <summary>Silences cars without a driver.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class CarCullSoundSystem2 : CarCullSoundSystemBase
{
    /// <summary>
    /// Takes only cars in view, as the selection by view has its own system. Cars with a custom
    /// engine pitch may sound without a driver.
    /// </summary>
    protected override Query Choose(Query cars) => cars.All<InViewOfCameraTag>().None<HasDriverTag, CarCustomEnginePitchTag>();
}

/// <summary>Silences wrecked cars.</summary>
[CreatedOnRequest]
[RunsIn<LateEventGroup>]
public sealed class CarCullSoundSystem3 : CarCullSoundSystemBase
{
    /// <summary>
    /// A wreck is silenced in view or out of it, and even with a CarCustomEnginePitchTag, which
    /// exempts cars from the other two selections.
    /// </summary>
    protected override Query Choose(Query cars) => cars.None<AliveTag>();
}

static class CarSilence
{
    public static void TakeSound(EntityManager entities, ref CarSoundData sound)
    {
        // An entity without a PooledEventTag is not destroyed here. The car only drops its
        // reference to it.
        if (entities.Has<PooledEventTag>(sound.SoundEntity))
            PoolEntityUtils.DestroyEntity(entities, sound.SoundEntity);
        sound.SoundEntity = Entity.Null;
    }
}
