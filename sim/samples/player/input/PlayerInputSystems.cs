/*
 * Carries the player's input into entity components, and the car's velocity from physics into its
 * entity. The two input systems switch themselves off in OnCreate and update only after Initialize
 * has given them their input source, because OnUpdate uses that source without a null check. The
 * velocity system needs no such setup and runs whenever its query finds a car.
 */
using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Samples;

/// <summary>Writes the player's input to the entity of his character.</summary>
[CreatedOnRequest]
[RunsIn<InitGroup>]
public sealed class PlayerInputSystem : EntitySystem
{
    IMotionInput input = null!;
    IShootTargetProvider shootTargetProvider = null!;
    Query playerQuery = null!;

    public void Initialize(IMotionInput input, IShootTargetProvider shootTargetProvider)
    {
        this.input = input;
        this.shootTargetProvider = shootTargetProvider;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        playerQuery = Entities.Query().All<PlayerTag, LocalTransform, InputComponent>();
        RunsOnlyWith(playerQuery);
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in playerQuery)
        {
            var poses = chunk.Read<LocalTransform>();
            var inputs = chunk.Write<InputComponent>();
            foreach (var i in chunk)
            {
                // The out parameter writes straight into the component. The returned bool is not
                // used, so the direction is overwritten in each update, with or without a target.
                shootTargetProvider.GetShootDirection(poses[i].Position, out inputs[i].ShootDirection);
                inputs[i].ShootInput = input.FireInput.Flat();
                inputs[i].MovingInput = input.MovementInput.To2DSpace();
            }
        }
    }
}

/// <summary>Writes the player's input to the entity of his car. While the engine is off, the handbrake is on.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadInitGroup>]
public sealed class PlayerVehicleInputSystem : EntitySystem
{
    ICarMotionInput input = null!;
    Query driven = null!, parked = null!;

    public void Initialize(ICarMotionInput input)
    {
        this.input = input;
        Enabled = true;
    }

    protected override void OnCreate()
    {
        // The two queries differ in CarEngineStartedTag, so a car is in one of them at most. A car
        // with a running engine but no driver is in neither and keeps the input it last had.
        driven = Entities.Query().All<PlayerTag, CarEngineStartedTag, HasDriverTag>().All<LocalTransform, VehicleInputReader>();
        parked = Entities.Query().All<PlayerTag, VehicleInputReader>().None<CarEngineStartedTag>();
        Enabled = false;
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in driven)
        {
            var poses = chunk.Read<LocalTransform>();
            var inputs = chunk.Write<VehicleInputReader>();
            foreach (var i in chunk)
            {
                // A stopping car still has its engine tag and so is still in this query. Skipping
                // it keeps the player's input from overwriting the values it holds.
                if (IsStopping(chunk.Entities[i]))
                    continue;
                // Rotating the Z axis by the car's rotation gives its forward direction, which an
                // input needs if it has to choose between driving forwards and reversing.
                var movement = input.GetMovementInput(Vector3.Transform(Vector3.UnitZ, poses[i].Rotation));
                inputs[i] = new VehicleInputReader
                {
                    Throttle = movement.Y,
                    SteeringInput = movement.X,
                    HandbrakeInput = input.Brake ? 1 : 0,
                };
            }
        }
        foreach (var chunk in parked)
        {
            var inputs = chunk.Write<VehicleInputReader>();
            foreach (var i in chunk)
                inputs[i] = VehicleInputReader.GetBrake();
        }
    }

    /// <summary>
    /// A car without CarIgnitionData counts as not stopping. Has comes first so that Read is only
    /// called where the component exists.
    /// </summary>
    bool IsStopping(Entity car) => Entities.Has<CarIgnitionData>(car) && Entities.Read<CarIgnitionData>(car).Stopping;
}

/// <summary>Copies the velocity of the player's car from its physics body to its entity, where other systems read it.</summary>
[CreatedOnRequest]
[RunsIn<SceneSyncGroup>]
public sealed class PlayerCarSceneSyncVelocitySystem : EntitySystem
{
    Query cars = null!;

    protected override void OnCreate()
    {
        cars = Entities.Query().All<PlayerTag, RigidBodyRef, VelocityComponent>().All<SpeedComponent>();
        RunsOnlyWith(cars);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in cars)
        {
            var bodies = chunk.Read<RigidBodyRef>();
            var velocities = chunk.Write<VelocityComponent>();
            var speeds = chunk.Write<SpeedComponent>();
            foreach (var i in chunk)
            {
                // If the body is gone, the entity keeps its last velocity and speed.
                if (!bodies[i].Value.Exists())
                    continue;
                var body = bodies[i].Value!;
                velocities[i].Value = body.Velocity;
                // Only the motion along the car's forward axis counts, so sliding sideways adds
                // nothing and reversing is positive. With forward (0, 0, 1), a velocity of (3, 0,
                // -4) gives 4.
                speeds[i].Value = MathF.Abs(Vector3.Dot(body.Velocity, body.Transform.Forward));
            }
        }
    }
}
