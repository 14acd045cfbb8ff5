using Streethaul.Sim.CrowdAnim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Leads pedestrians who were knocked down: they fall, lie for a while, and get up when no car is above them.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
[RunsBefore<RagdollSystem>]
public sealed class TemporaryRagdollStateSystem : BeginSimulationSystemBase
{
    const float CrawlingSpeed = 0.4f; // metres a second

    /// <summary>Metres between the middles of two people who get up at the same time.</summary>
    const float RoomToGetUp = 0.5f;

    /// <summary>A copy of what the query found, because creating and removing scene objects may change entities.</summary>
    readonly List<Entity> people = [];
    Query fallen = null!;
    PedestrianRagdollSpawner spawner = null!;
    SkinOfFallen skins = null!;
    RagdollConfig config = null!;
    float now;

    public void Initialize(PedestrianRagdollSpawner pedestrianRagdollSpawner, IHybridSkinFactory? hybridSkinFactory)
    {
        spawner = pedestrianRagdollSpawner;
        skins = new SkinOfFallen(Entities, hybridSkinFactory);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        fallen = Entities.Query()
            .All<TemporaryRagdollTag, AliveTag>()
            .Present<PedestrianCommonSettings, HealthComponent>()
            .Present<LocalTransform>()
            .Present<RagdollActivateEventTag, CustomMovementTag>()
            .Present<HasCollisionTag, HasSkinTag>()
            .Present<RagdollComponent>()
            .None<NpcTag>();
        RunsOnlyWith(fallen);
        RunsOnlyWith<AnimatorDataProviderSystem.Singleton>();
        RunsOnlyWith<CarHashMapSystem.Singleton>();
        RunsOnlyWith<PedestrianSettingsReference>();
        RunsOnlyWith<RagdollConfigReference>();
    }

    protected override void OnUpdate()
    {
        config = Entities.Singleton<RagdollConfigReference>().Config;
        now = (float)World.Time.ElapsedTime;
        fallen.CopyTo(people);
        foreach (var person in people)
            Lead(person);
    }

    void Lead(Entity person)
    {
        var state = Entities.Read<RagdollComponent>(person).RagdolState;
        if (state == RagdollState.Default)
            BeginToFall(person);
        else if (spawner.GetRagdoll(person) is not { } body)
            LeadWithoutBody(person);
        else if (state == RagdollState.Temporal)
            Lie(person, body);
        else if (state == RagdollState.Reactivate)
            FallAgain(person, body);
        else if (state == RagdollState.WaitingForGettingUp)
            GetUp(person, body);
    }

    void BeginToFall(Entity person)
    {
        GetCommandBuffer().HandOver(person, FallLeader.Instance);
        // The tag is set at once, so that no other leader takes the pedestrian in this frame.
        Entities.SetEnabled<CustomMovementTag>(person, true);
        Entities.Write<RagdollComponent>(person).RecoveryTime = now + config.RecoveryDuration;
        Entities.SetEnabled<CustomSkinTag>(person, true);
        if (!Entities.Has<CustomRuntimeNpcTag>(person))
            skins.Hide(GetCommandBuffer(), person);
        else if (Entities.Read<SceneObjectRef>(person).GetValue()?.Get<PedestrianRagdoll>() is { } body)
        {
            body.Entity = person;
            spawner.RegisterRagdoll(body);
        }
        Entities.Write<RagdollComponent>(person).RagdolState = RagdollState.Temporal;
    }

    /// <summary>Moves the pedestrian's entity to his ragdoll until he can get up. A pedestrian who has fallen too deep dies.</summary>
    void Lie(Entity person, PedestrianRagdoll body)
    {
        var place = (body.HipsTransform ?? body.Transform).Position;
        ref var ragdoll = ref Entities.Write<RagdollComponent>(person);
        ref var health = ref Entities.Write<HealthComponent>(person);
        var cars = Entities.Singleton<CarHashMapSystem.Singleton>();
        // Bodies can lie in one another. Those people get up one after the other, or they would stand in one another, too.
        if (now >= ragdoll.RecoveryTime && people.Exists(other => other != person && GetsUpAt(other, place)))
            ragdoll.RecoveryTime = now + World.Time.DeltaTime;
        var hasRecovered = now >= ragdoll.RecoveryTime;
        var hasRoom = hasRecovered && RoomToStand.IsAvailable(cars, place, config.MaxDistanceToRecover);
        // He crawls out from under a car that has stopped above him: its driver waits until nobody is in the way.
        if (hasRecovered && !hasRoom)
            body.ShiftPosition(CarsInTheWay.WayOut(cars.CarHashMap!, place, room: 0) * (CrawlingSpeed * World.Time.DeltaTime));
        if (!hasRecovered || !hasRoom && Entities.IsEnabled<HasCollisionTag>(person))
            Entities.Write<LocalTransform>(person) = LocalTransform.At(place, body.Transform.Rotation);
        else if (ragdoll.Position.Y - place.Y >= config.FallDistance)
        {
            health.TemporalRagdoll = false;
            health.Value = 0;
            GetCommandBuffer().SetEnabled<AliveTag>(person, false);
        }
        else if (hasRoom)
        {
            ragdoll.RagdolState = RagdollState.WaitingForGettingUp;
            health.TemporalRagdoll = false;
            if (health.DamageType == config.DamageTypeIndex)
                health.DamageType = -1;
            body.Standup(makeRaycast: true, PedestrianRagdoll.Ground);
        }
    }

    bool GetsUpAt(Entity other, Vector3 place) =>
        Entities.Read<RagdollComponent>(other).RagdolState == RagdollState.WaitingForGettingUp
        && Vector3.Distance(Entities.Read<LocalTransform>(other).Position, place) < RoomToGetUp;

    /// <summary>Handles a pedestrian who was hit again before he was up.</summary>
    void FallAgain(Entity person, PedestrianRagdoll body)
    {
        body.Activate();
        ref var ragdoll = ref Entities.Write<RagdollComponent>(person);
        ragdoll.RecoveryTime = now + config.RecoveryDuration;
        ragdoll.RagdolState = RagdollState.Temporal;
    }

    void GetUp(Entity person, PedestrianRagdoll body)
    {
        if (body.IsGettingUp)
            return;
        // The ragdoll has turned while getting up, and its hips are no longer at the height where the pedestrian stands.
        Entities.Write<LocalTransform>(person) = LocalTransform.At(body.Transform.Position, body.Transform.Rotation);
        spawner.RemoveRagdoll(body);
        if (Entities.Has<CustomRuntimeNpcTag>(person))
            body.SwitchActiveState(false, Vector3.Zero, 1);
        else
        {
            skins.Show(GetCommandBuffer(), person, body.CurrentAnimator);
            ObjectPoolHelper.ReturnToPool(body.Object);
        }
        GoOn(person);
    }

    /// <summary>Handles a pedestrian whose skin has no ragdoll: he reappears standing when his time is over.</summary>
    void LeadWithoutBody(Entity person)
    {
        if (now < Entities.Read<RagdollComponent>(person).RecoveryTime)
            return;
        Entities.Write<HealthComponent>(person).TemporalRagdoll = false;
        if (!Entities.Has<CustomRuntimeNpcTag>(person))
            skins.Show(GetCommandBuffer(), person, animator: null);
        GoOn(person);
    }

    void GoOn(Entity person)
    {
        Entities.SetEnabled<RagdollActivateEventTag>(person, false);
        Entities.SetEnabled<TemporaryRagdollTag>(person, false);
        Entities.SetEnabled<RagdollComponent>(person, true);
        Entities.SetEnabled<CustomSkinTag>(person, false);
        GetCommandBuffer().LetGo(person, FallLeader.Instance);
        ref var ragdoll = ref Entities.Write<RagdollComponent>(person);
        ragdoll.RagdolState = RagdollState.Default;
        ragdoll.Activated = false;
    }
}
