using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Sends the player's squad to the player's car, and makes it get in.</summary>
[CreatedOnRequest]
[RunsIn<StructuralSystemGroup>]
public sealed class MobEnterCarSystem : BeginSimulationSystemBase
{
    /// <summary>A character that is nearer to the car than this gets in, in metres.</summary>
    const float DistanceToEnterCar = 0.7f;

    PlayerActorTracker playerTargetHandler = null!;
    Query playerQuery = null!, walking = null!, waiting = null!;

    public void Initialize(PlayerActorTracker playerTargetHandler)
    {
        this.playerTargetHandler = playerTargetHandler;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        playerQuery = Entities.Query().All<PlayerTag, LocalTransform>();
        walking = Entities.Query()
            .All<NpcShouldEnterCarTag, PlayerMobNpcComponent, AliveTag>()
            .All<NavAgentSteeringComponent, LocalTransform, InputComponent>()
            .All<NavAgentComponent>()
            .None<NpcCustomDestinationComponent, NpcCustomReachComponent, NpcEnterCarTag>();
        waiting = Entities.Query().All<NpcEnterCarTag, PlayerMobNpcComponent, SceneObjectRef>().All<AliveTag>();
        RunsOnlyWith(Entities.Query().All<PlayerMobNpcComponent>().Any<NpcShouldEnterCarTag, NpcEnterCarTag>());
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        if (playerQuery.Count != 1)
            return;
        var car = playerQuery.Single();
        var commands = GetCommandBuffer();
        Walk(car, commands);
        GetIn(car);
    }

    void Walk(Entity car, EntityCommandBuffer commands)
    {
        var carPose = Entities.Read<LocalTransform>(car);
        foreach (var chunk in walking)
        {
            var poses = chunk.Read<LocalTransform>();
            var steering = chunk.Read<NavAgentSteeringComponent>();
            var agents = chunk.Write<NavAgentComponent>();
            var inputs = chunk.Write<InputComponent>();
            foreach (var i in chunk)
            {
                var member = chunk.Entities[i];
                var from = poses[i].Position.Flat();
                var target = carPose.Position - (carPose.Position - from).Normalized();
                var next = steering[i].NextPlace(target);
                if (IsAtCar(car, carPose, from))
                {
                    commands.Add<NpcEnterCarTag>(member);
                    next = target;
                }
                else if (!Entities.IsEnabled<PathPlanning>(member))
                {
                    // The route is planned again and again, as often as the navigation allows: the player's car may move, and other cars
                    // may stop on the route, even the one that the character has just left.
                    agents[i].PathEndPosition = target;
                    commands.SetEnabled<UpdateNavTargetTag>(member, true);
                }
                inputs[i].MovingInput = (next - from).Flat().Normalized().To2DSpace();
            }
        }
    }

    /// <summary>Heights don't count.</summary>
    bool IsAtCar(Entity car, in LocalTransform pose, Vector3 from)
    {
        Entities.TryRead(car, out BoundsComponent bounds);
        var middle = pose.Position + Vector3.Transform(bounds.Center, pose.Rotation);
        return new CarBody(middle.Flat(), bounds.Extents, pose.Rotation).DistanceTo(from.Flat()) <= DistanceToEnterCar;
    }

    /// <summary>Characters for whom there is no seat stay where they are.</summary>
    void GetIn(Entity car)
    {
        if (waiting.IsEmpty || !Entities.TryRead(car, out SceneObjectRef hull) || hull.GetValue()?.Get<ICarSlots>() is not { } seats)
            return;
        foreach (var member in waiting.ToArray())
        {
            Entities.Write<InputComponent>(member).MovingInput = Vector2.Zero;
            if (seats.HasSlots && Entities.Read<SceneObjectRef>(member).GetValue() is { } walker)
                seats.EnterCar(walker.Get<INpcIDProvider>()?.ID, walker, driver: false);
        }
    }
}
