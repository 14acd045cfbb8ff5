using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content.Samples;

/// <summary>Adds what the player's character needs if it is a scene object: the city sees it, and it can get into cars.</summary>
static class PlayerOnFoot
{
    public static void AddTo(SceneObject o)
    {
        o.Add<CopyTransformFromSceneObjectAuthoring>();
        o.Add<PlayerNpcRuntimeAuthoring>();
        o.Add<HybridEntityRuntimeAuthoring>();
        AddCarFinder(o);
    }

    public static void AddCarFinder(SceneObject o) => o.Add<FreeCarCaster>(caster =>
    {
        caster.raycastLayer = Layers.Mask(Layers.Traffic, Layers.Vaduv);
        caster.castDistance = 1.5f;
    });
}

/// <summary>Finds a car of a model that the player can drive. A dead player finds none.</summary>
sealed class FreeCarCaster : PlayerInteractCasterBase
{
    readonly List<Collider> near = [];

    /// <summary>
    /// Towards the nearest such car, wherever the player looks: a shot turns him away from the car beside him, and he has his back to it
    /// when he gets out.
    /// </summary>
    protected override Vector3 GetCastDirection()
    {
        var origin = GetCastOrigin();
        PhysicsWorld.Of(Host).FindInBall(origin, castDistance, near, raycastLayer);
        var nearest = near.Where(collider => IsAvailable(collider.Object)).Select(OffsetTo).DefaultIfEmpty().MinBy(static o => o.Length());
        return nearest.IsZero() ? base.GetCastDirection() : nearest;

        Vector3 OffsetTo(Collider car) =>
            car.Transform.ToWorld(car.Bounds.ClosestPoint(car.Transform.ToLocal(origin))) - origin;
    }

    protected override bool IsAvailable(SceneObject? obj) =>
        PlayerSceneInteractListener.IsUsableCar(obj) && IsForPlayer(obj) && Get<IHealth>() is not { IsAlive: false };

    bool IsForPlayer(SceneObject car)
    {
        var entities = DefaultWorldHolder.Of(Host).Entities;
        return entities.TryRead(car.Get<IHybridEntityRef>()?.RelatedEntity ?? Entity.Null, out CarModelComponent model)
            && entities.TryGetSingleton(out PlayerCarCollectionReference cars)
            && cars.Config.AvailableIds.Contains(model.Value);
    }
}
