using Streethaul.Sim;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Samples;
using Streethaul.Sim.StateMachines;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Content.Samples;

/// <summary>The car in which the police chase the player.</summary>
static class PoliceCar
{
    /// <summary>
    /// Distance in metres up to which the car still chases the player. It is long, because the cars start anywhere in the town.
    /// </summary>
    const float Reach = 120;

    public static readonly Template Template = new("PoliceCar", Fill);

    /// <summary>Adds the service that sends police cars after a player who shoots.</summary>
    public static ChaserController AddChase(SceneObject services) => services.Add<ChaserController>(chase =>
    {
        chase.carTemplates.Add(Template);
        chase.defaultNpcID = nameof(NpcId.PoliceMan);
    });

    static void Fill(SceneObject o)
    {
        var kind = CarKinds.Of(CarModels.Police);
        o.Add<TrafficHybridInputControl>();
        CarHull.AddBody(o, kind, kind.PaintFor(0));
        AddEntity(o, kind.Model);
        CarSeats.Add(o, kind.Model);
        o.Add<AiNpcCarBehaviour>();
        o.Add<ChasingCarHealth>(health =>
        {
            health.maxHp = StartingHealth.PoliceCar;
            health.factionType = FactionType.City;
        });
        DamagedCars.AddEffects(o);
        o.Add<SteeredAgent>(agent => agent.Type = NavigationAgentType.Vehicle);
        o.Add<ChasingCarBehaviour>(car =>
        {
            car.rb = o.Get<Body>();
            car.maxDistanceToTarget = Reach;
            car.initialState = AddStates(o, car);
        });
    }

    /// <summary>Adds an entity for the car, so that other drivers see it, and the player's crosshair can lock on to it.</summary>
    static void AddEntity(SceneObject o, VehicleModel model)
    {
        o.Layer = Layers.Vaduv;
        o.Add<CopyTransformFromSceneObjectAuthoring>();
        o.Add<BoundsRuntimeAuthoring>(b =>
        {
            b.boundsSize = model.Body.Bounds.Size;
            b.boundsCenter = model.Body.Bounds.Center;
        });
        o.Add<VelocityRuntimeAuthoring>();
        Crosshairs.AllowLockOnCar(o);
        var entity = o.Add<HybridEntityRuntimeAuthoring>(e =>
        {
            e.CustomDispose = true; // the service that created the car also removes it
            e.AddHybridComponent<CustomRaycastTargetHybridComponent>();
            e.AddHybridComponent<KnownCarHybridComponent>();
        });
        o.Add<KnownSpeed>(known =>
        {
            known.Vehicle = o.Get<Body>()!;
            known.Entity = entity;
        });
    }

    /// <summary>
    /// Adds the states of a chase. The car chases the player until it is near him. Then it follows him, and stops when he stops. When he
    /// gets away, it chases him again.
    /// </summary>
    static StateBase AddStates(SceneObject o, ChasingCarBehaviour car)
    {
        var chase = o.Add<ChaseState>(state => state.car = car);
        var follow = o.Add<FollowState>(state => state.car = car);
        var stop = o.Add<StopChaseState>(state => state.car = car);
        var isNear = o.Add<StartFollowTransition>(condition => condition.car = car);
        chase.transitions.Add(new() { TransitionCondition = isNear, OnSuccessState = follow });
        follow.transitions.Add(new() { TransitionCondition = isNear, OnFailState = chase });
        follow.transitions.Add(new()
        {
            TransitionCondition = o.Add<StopCarTransition>(condition => condition.car = car),
            OnSuccessState = stop
        });
        stop.transitions.Add(new()
        {
            TransitionCondition = o.Add<ChaseTransition>(condition => condition.car = car),
            OnSuccessState = chase
        });
        return chase;
    }
}
