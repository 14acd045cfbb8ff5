/*
 * Runs one parallel job over the cars. For each car, Pedals splits the single signed throttle
 * reading into throttle and brake, MoveTowards then writes these with steering and handbrake into
 * VehicleInput, at once or at a limited rate. The mode in VehicleInput must survive between
 * updates, because Pedals decides from it whether a reversed throttle means braking or driving.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

/// <summary>Turns the driver's input into throttle, brake and steering. A moving car brakes before it drives the other way.</summary>
[CreatedOnRequest]
[RunsIn<PreEarlyJobGroup>]
public sealed class VehicleInputSystem : EntitySystem
{
    // The largest change of each input in a second, for cars with CustomVehicleData.LerpInput.
    public const float SteeringSpeed = 4;
    public const float ThrottleSpeed = 4;
    public const float BrakeSpeed = 4;
    public const float HandBrakeSpeed = 10;

    /// <summary>Metres a second below which a car drives the other way. Until then it brakes, which stops it sooner.</summary>
    const float Standing = 0.1f;

    Query vehicles = null!;

    protected override void OnCreate()
    {
        vehicles = Entities.Query().All<VehicleInput, VehicleOutput>().All<VehicleInputReader, CustomVehicleData, SpeedComponent>();
        RunsOnlyWith<VehicleInput>();
    }

    protected override void OnUpdate() => vehicles.RunParallel(new InputJob(World.Time.DeltaTime));

    readonly struct InputJob(float deltaTime) : IChunkJob
    {
        public void Execute(Chunk chunk)
        {
            var inputs = chunk.Write<VehicleInput>();
            var outputs = chunk.Read<VehicleOutput>();
            var readers = chunk.Read<VehicleInputReader>();
            var data = chunk.Read<CustomVehicleData>();
            var speeds = chunk.Read<SpeedComponent>();
            foreach (var i in chunk)
            {
                var (throttle, brake) = Pedals(ref inputs[i].ThrottleMode, readers[i].Throttle, outputs[i].LocalVelocity.Z);
                // The speed is recorded without a sign, so the curve limits steering equally in
                // both directions.
                var limit = data[i].CustomSteeringLimit ? data[i].SteeringLimitCurve.Evaluate(speeds[i].Value) : 1;
                MoveTowards(ref inputs[i].Steering, limit * readers[i].SteeringInput, SteeringSpeed, data[i].LerpInput);
                MoveTowards(ref inputs[i].Throttle, throttle, ThrottleSpeed, data[i].LerpInput);
                MoveTowards(ref inputs[i].Brake, brake, BrakeSpeed, data[i].LerpInput);
                MoveTowards(ref inputs[i].Handbrake, readers[i].HandbrakeInput, HandBrakeSpeed, data[i].LerpInput);
            }
        }

        static (float Throttle, float Brake) Pedals(ref ThrottleMode mode, float throttle, float speed)
        {
            if (mode != ThrottleMode.Braking)
            {
                var turnsBack = mode == ThrottleMode.AccelerationForward ? throttle < 0 : throttle > 0;
                if (turnsBack)
                    mode = ThrottleMode.Braking;
                // The update that switches to Braking still returns the throttle; the brake is
                // worked out from the next one on.
                return (throttle, 0);
            }
            // At 5 metres a second, a throttle of -0.6 gives a brake of 0.6; below 0.1 it becomes
            // a throttle of -0.6. A released throttle gives neither while the car rolls.
            if (throttle * speed <= 0 && Math.Abs(speed) >= Standing)
                return (0, Math.Abs(throttle));
            mode = throttle <= 0 ? ThrottleMode.AccelerationBackward : ThrottleMode.AccelerationForward;
            return (throttle, 0);
        }

        /// <summary>
        /// At a speed of 4 and steps of 0.02 seconds, the value moves by at most 0.08, and the
        /// clamp keeps it from overshooting.
        /// </summary>
        void MoveTowards(ref float value, float wanted, float speed, bool smoothly)
        {
            var most = speed * deltaTime;
            value = smoothly ? value + Math.Clamp(wanted - value, -most, most) : wanted;
        }
    }
}
