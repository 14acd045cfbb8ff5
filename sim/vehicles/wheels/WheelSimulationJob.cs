/*
 * Works out each wheel's spin and its suspension and tyre impulses for one step. Execute measures
 * the body's velocity at the contact, and Simulate then applies drive, spring, tyre and remaining
 * brake torque in that order. The car's body is only read here: the impulses wait in WheelOutput
 * until VehicleApplyImpulseSystem adds them. WheelOutput also carries the spin, the last
 * suspension length and the holding forces into the next step.
 */
namespace Streethaul.Sim.Vehicles.Wheels;

readonly struct WheelSimulationJob(EntityManager entities, float deltaTime) : IChunkJob
{
    /// <summary>The speed, in metres a second, from which the handbrake has its full grip.</summary>
    const float MinHandBrakeVelocity = 4;

    /// <summary>A weaker holding force isn't reset, even if it pushes the wrong way. In newtons.</summary>
    const float LeastForceToReset = 1000;

    /// <summary>The holding force of a car that rolls more slowly isn't reset. In metres a second.</summary>
    const float LeastSpeedToReset = 1;

    public void Execute(Chunk chunk)
    {
        var data = chunk.Read<Wheel>();
        var inputs = chunk.Read<WheelInput>();
        var contacts = chunk.Read<WheelContact>();
        var suspensions = chunk.Read<WheelSuspension>();
        var frictions = chunk.Read<WheelFriction>();
        var brakes = chunk.Read<WheelBrakes>();
        var shares = chunk.Read<WheelControllable>();
        var outputs = chunk.Write<WheelOutput>();
        var velocities = chunk.Write<WheelContactVelocity>();
        foreach (var i in chunk)
        {
            // Without a body to read, the wheel is skipped and its output stays as it was.
            if (!entities.TryRead(data[i].VehicleEntity, out PhysicsVelocity body))
                continue;
            // In the air the old velocity remains, but only Roll uses it, and Roll needs contact.
            if (contacts[i].IsInContact)
                velocities[i].Value = body.GetLinearVelocity(entities.Read<PhysicsMass>(data[i].VehicleEntity),
                    entities.Read<LocalTransform>(data[i].VehicleEntity), contacts[i].Point);
            var tyre = new Tyre(entities, data[i], inputs[i], contacts[i], frictions[i], shares[i], velocities[i].Value, deltaTime);
            Simulate(data[i], inputs[i], contacts[i], suspensions[i], brakes[i], tyre, ref outputs[i]);
        }
    }

    void Simulate(
        in Wheel wheel,
        in WheelInput input,
        in WheelContact contact,
        in WheelSuspension suspension,
        in WheelBrakes brakes,
        in Tyre tyre,
        ref WheelOutput output)
    {
        // Cleared first, because a wheel in contact can return before Roll, and its last friction
        // impulse would then be applied again.
        output.SuspensionImpulse = output.FrictionImpulse = Vector3.Zero;
        var torque = input.Torque;
        var braking = input.MassMultiplier * (brakes.BrakeTorque * input.Brake + brakes.HandbrakeTorque * input.Handbrake);
        CancelOut(ref torque, ref braking);
        output.RotationSpeed = Drive(wheel, input, output.RotationSpeed + torque / wheel.Inertia * deltaTime, tyre.SpeedLimit);

        if (contact.IsInContact)
        {
            var length = contact.CurrentSuspensionLength;
            if (output.LastLength == 0)
                output.LastLength = length; // Otherwise the damper would push too hard at the first contact.
            // With 0.1 metres of compression, a stiffness of 30 and a car of 1500 kilograms, the
            // spring gives 4500 newtons.
            var spring = (wheel.SuspensionLength - length) * suspension.Stiffness * input.MassMultiplier;
            // The damper adds force while the suspension shortens and takes it away while it
            // lengthens. A damping of 2000 and 0.02 metres shortened in 0.02 seconds add 2000
            // newtons.
            var force = spring + suspension.Damping * (output.LastLength - length) / deltaTime;
            output.SuspensionImpulse = contact.Normal * (force * deltaTime);
            output.LastLength = length;
            // An unloaded tyre has no grip. The suspension impulse is kept, but the brakes and
            // Rotation are left out of this step.
            if (spring <= 0)
                return;
            tyre.Roll(braking, ref output);
        }
        WheelSimulationSystem.ApplyBrakeTorque(ref output, wheel.Inertia, braking, deltaTime);
        output.Rotation += output.RotationSpeed * deltaTime;
    }

    /// <summary>Drive and brake cancel each other out: only the difference remains, for the stronger one.</summary>
    static void CancelOut(ref float torque, ref float braking)
    {
        if (braking <= 0)
            return;
        // A torque of -500 against a braking of 300 leaves -200 and 0; 300 against 500 leaves 0
        // and 200. CopySign makes this work in both directions.
        var both = Math.Min(Math.Abs(torque), braking);
        torque -= MathF.CopySign(both, torque);
        braking -= both;
    }

    /// <summary>A wheel that isn't driven loses its rotation here, and gets it back from the ground.</summary>
    static float Drive(in Wheel wheel, in WheelInput input, float speed, float limit)
    {
        // A limit of 20 metres a second and a radius of 0.4 allow 50 radians a second. A negative
        // limit must not get here, since Math.Clamp throws if the minimum is above the maximum.
        if (limit > 0)
            speed = Math.Clamp(speed, -limit / wheel.Radius, limit / wheel.Radius);
        // Uses the torque from before CancelOut, so braking doesn't narrow this range. A torque of
        // 200 and an inertia of 2 allow 100 radians a second either way.
        var most = Math.Abs(input.Torque) / wheel.Inertia;
        return Math.Clamp(speed, -most, most);
    }

    /// <summary>The tyre of one wheel. It rolls only while the wheel is pressed onto the road.</summary>
    readonly ref struct Tyre(
        EntityManager entities,
        in Wheel wheel,
        in WheelInput input,
        in WheelContact contact,
        in WheelFriction friction,
        in WheelControllable share,
        Vector3 velocity,
        float deltaTime)
    {
        /// <summary>
        /// These refer to the chunk's data instead of copying it, so a Tyre must not outlive the
        /// pass that made it.
        /// </summary>
        readonly ref readonly Wheel wheel = ref wheel;
        readonly ref readonly WheelInput input = ref input;
        readonly ref readonly WheelContact contact = ref contact;
        readonly ref readonly WheelFriction friction = ref friction;
        readonly ref readonly WheelControllable share = ref share;
        readonly ref readonly CustomVehicleData car = ref entities.Read<CustomVehicleData>(wheel.VehicleEntity);

        /// <summary>In metres a second; 0 or less for no limit.</summary>
        public float SpeedLimit { get; } = entities.Read<SpeedComponent>(wheel.VehicleEntity).CurrentLimit;

        public void Roll(float braking, ref WheelOutput output)
        {
            var right = Right();
            // Lies in the plane of the road, so the push follows a slope. It is normalized because
            // the wheel's right needn't be at a right angle to the ground's normal.
            var forward = Vector3.Cross(right, contact.Normal).Normalized();
            float along = Vector3.Dot(forward, velocity), aside = Vector3.Dot(right, velocity);
            // Positive if the car outruns the tread: 10 metres a second with 20 radians a second
            // at a radius of 0.4 gives 2, and the tyre pushes backwards.
            var slip = along - output.RotationSpeed * wheel.Radius;
            var lateral = -aside * friction.Lateral.Evaluate(Math.Abs(aside)) * wheel.LateralFrictionValue
                + HoldAside(aside, ref output.LateralForce);
            var push = -Math.Sign(slip) * friction.Longitudinal.Evaluate(Math.Abs(slip))
                * WheelSimulationSystem.Bias(Math.Clamp(Math.Abs(slip), 0, 1), -1) * Grip(along, braking);
            push += HoldAlong(along, braking, ref output.LongTransientForce);

            // However hard the tyre pushes the car, the ground can't spin the wheel faster than the car rolls.
            var rolling = -slip * wheel.Inertia / (deltaTime * wheel.Radius * wheel.Radius);
            var turning = Math.Abs(push) <= Math.Abs(rolling) ? push : rolling;
            output.RotationSpeed -= deltaTime * wheel.Radius * turning / wheel.Inertia;
            // The car gets the whole push, even where the wheel's spin took only the smaller
            // force. Multiplying by the absolute speed keeps the drag's sign, so it opposes motion
            // both ways.
            output.FrictionImpulse = deltaTime * (right * lateral + forward * (push - car.Drag * along * Math.Abs(along)));
        }

        Vector3 Right()
        {
            var right = Vector3.Transform(Vector3.UnitX, input.LocalToWorld.Rotation);
            if (wheel.PowerSteering <= 1)
                return right;
            // The wheel's rotation already contains the normal steering angle, so only the excess
            // is added: at 1.5, full steering and 0.5 radians, another 0.25.
            var further = entities.Read<VehicleInput>(wheel.VehicleEntity).Steering * (wheel.PowerSteering - 1) * share.MaxSteeringAngle;
            return Vector3.Transform(right, Quaternion.CreateFromAxisAngle(Vector3.UnitY, further));
        }

        float Grip(float along, float braking)
        {
            // From the speed limit on, only the brakes' part of the grip is left, in either
            // direction.
            var grip = SpeedLimit > 0 && Math.Abs(along) >= SpeedLimit ? 0 : wheel.ForwardFrictionValue;
            if (braking <= 0)
                return grip;
            // At 1 metre a second the handbrake has a quarter of its grip, and at rest none; the
            // foot brake isn't scaled.
            var held = Math.Min(Math.Abs(along) / MinHandBrakeVelocity, 1);
            return grip + wheel.BrakeFrictionValue * (input.Brake + input.Handbrake * held);
        }

        float HoldAside(float aside, ref float force)
        {
            if (!car.UseLateralTransientForce)
                return 0;
            if (Math.Abs(aside) >= car.MinTransientLateralSpeed)
                return force = 0;
            // The force builds up over the steps, in proportion to the speed. At a sideways speed
            // of exactly 0 it stays as it is.
            return force +=
                car.LateralRelaxMultiplier * Math.Abs(aside) * deltaTime * (-Math.Abs(force) - car.MaxLateralFriction * Math.Sign(aside));
        }

        float HoldAlong(float along, float braking, ref float force)
        {
            if (!car.UseForwardTransientForce)
                return 0;
            // Braking is what CancelOut left, so a drive torque that outweighs the brakes also
            // releases the hold.
            if (braking <= 0 || Math.Abs(along) >= car.MinTransientForwardSpeed)
                return force = 0;
            // True if the force points the way the car moves: 1.5 metres a second with 2000
            // newtons is reset, with -2000 it isn't.
            var pushesOn = Math.Sign(along) != -Math.Sign(force);
            if (Math.Abs(force) > LeastForceToReset && Math.Abs(along) > LeastSpeedToReset && pushesOn)
                force = 0;
            return force +=
                car.ForwardRelaxMultiplier * Math.Abs(along) * deltaTime * (-Math.Abs(force) - car.MaxForwardFriction * Math.Sign(along));
        }
    }
}
