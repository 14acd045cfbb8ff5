using Streethaul.Sim.Vehicles;

namespace Streethaul.Sim.Traffic;

/// <summary>
/// Calculates each car's speed, steering and rotation for one fixed step from its throttle and its
/// waypoint. Cars that are driven by a physics model get only the steering.
/// </summary>
readonly struct TrafficMovementJob(TrafficCommonSettingsConfigBlob common, CollisionFreeStep freeStep, float deltaTime) : IChunkJob
{
    const float MinSteeringFactor = 0.2f;

    /// <summary>Difference to the target speed, in metres per second, below which a coasting car takes that speed at once.</summary>
    const float MaxSpeedDiff = 0.5f;
    const float ThrottleDeadBand = 0.01f;

    /// <summary>At this throttle or below, the car drives backwards. Above it, negative throttle only brakes.</summary>
    const float ReverseThrottle = -0.9899f;

    /// <summary>
    /// Radius in metres of the tightest bend that a car takes forwards: some lanes have such bends. Cars that back up need more room, as
    /// real ones do, or their front would swing over the pavement.
    /// </summary>
    const float TightestBend = 2.15f;

    /// <summary>Radians between the directions in which a car looks and in which it backs up at most.</summary>
    const float MostAslantBackwards = 0.3f;

    /// <summary>Metres per second above which a car doesn't turn round for a target behind it.</summary>
    const float MaxSpeedToTurnRound = 2;

    /// <summary>PERF: cosine of an angle that nobody sees, below which a car doesn't turn. Most cars drive straight on.</summary>
    const float StraightOn = 0.9999995f;

    /// <summary>Radians by which a car with wheels steers away from an oncoming one at most.</summary>
    const float AngleToGiveRoom = 0.3f;

    /// <summary>Metres per second at which a car moves aside for an oncoming one at most. A fast car would dart aside otherwise.</summary>
    const float FastestAside = 0.8f;

    public void Execute(Chunk chunk)
    {
        var transforms = chunk.Read<LocalTransform>();
        var paths = chunk.Read<TrafficPathComponent>();
        var settings = chunk.Read<TrafficSettingsComponent>();
        var inputs = chunk.Read<VehicleInputReader>();
        var rotationSpeeds = chunk.Read<TrafficRotationSpeedComponent>();
        var speeds = chunk.Write<SpeedComponent>();
        var velocities = chunk.Write<VelocityComponent>();
        var movements = chunk.Write<TrafficMovementComponent>();
        var approaches = chunk.Read<TrafficApproachDataComponent>();
        var hasCustomMovement = chunk.Enabled<TrafficCustomMovementTag>();
        var sceneMovementOff = chunk.Enabled<TrafficSceneMovementDisabled>();
        var hasSceneBody = chunk.Has<TrafficSceneMovementDisabled>();
        var bodies = chunk.Read<PhysicsWorldIndex>();
        foreach (var i in chunk)
        {
            var hasLiveBody = !bodies.IsEmpty && bodies[i] == PhysicsWorldIndex.Simulated;
            var physicsDriven = !hasCustomMovement[i] && (hasSceneBody
                ? !sceneMovementOff[i]
                : hasLiveBody && common.PhysicsSimulation != PhysicsSimulationType.Simple);
            var stands = speeds[i].Value == 0 && velocities[i].Value == Vector3.Zero && inputs[i].Throttle == 0;
            if (stands && !physicsDriven && !hasCustomMovement[i])
            {
                Stand(transforms[i].Rotation, ref movements[i]);
                continue;
            }
            var car = new MovingCar(in transforms[i], in paths[i], in settings[i])
            {
                Throttle = inputs[i].Throttle,
                TurnRate = rotationSpeeds.IsEmpty ? 0 : rotationSpeeds[i].Value,
                SmallestRadius = speeds[i].Value >= 0 || !chunk.Has<BoundsComponent>()
                    ? TightestBend
                    : SmallestRadius.Backwards(chunk.Read<BoundsComponent>()[i].Extents),
                PhysicsDriven = physicsDriven,
                HasLiveBody = hasLiveBody,
                SideToGiveRoom = approaches.IsEmpty ? 0 : approaches[i].SideToGiveRoom,
            };
            Move(car, ref speeds[i], ref velocities[i].Value, ref movements[i]);
            if (!physicsDriven
                && !hasCustomMovement[i]
                && (approaches.IsEmpty || MayTouch(approaches[i].ApproachSpeed, speeds[i].ValueAbs)))
                KeepApart(chunk, i, ref movements[i], ref velocities[i].Value);
        }
    }

    /// <summary>PERF: many cars wait, and needn't calculate how they drive. Their wheels stay turned as they are.</summary>
    static void Stand(Quaternion rotation, ref TrafficMovementComponent movement)
    {
        movement.LinearVelocity = movement.AngularVelocity = Vector3.Zero;
        movement.CurrentCalculatedRotation = rotation;
        movement.CurrentMovementDirection = -1;
        movement.TargetSpeed = 0;
    }

    /// <summary>
    /// PERF: whether the car might touch another one in this step. A car that drives fast and needn't slow down has enough room ahead.
    /// </summary>
    static bool MayTouch(float approachSpeed, float speed)
    {
        const float fast = 5; // metres per second
        return speed < fast || approachSpeed >= 0 && approachSpeed < speed;
    }

    /// <summary>
    /// A vehicle that stops the car becomes its obstacle until the next frame. So it is noticed if the two wait for each other.
    /// </summary>
    void KeepApart(Chunk chunk, int i, ref TrafficMovementComponent movement, ref Vector3 velocity)
    {
        var touched = freeStep.Restrict(chunk, i, ref movement.LinearVelocity, ref movement.CurrentCalculatedRotation);
        if (touched == Entity.Null)
            return;
        movement.AngularVelocity = Vector3.Zero;
        velocity = movement.LinearVelocity;
        chunk.Write<TrafficObstacleComponent>()[i].Add(touched, ObstacleType.WouldTouch);
    }

    /// <summary>What decides how a car moves in this step.</summary>
    readonly ref struct MovingCar(
        ref readonly LocalTransform transform,
        ref readonly TrafficPathComponent path,
        ref readonly TrafficSettingsComponent settings)
    {
        public readonly ref readonly LocalTransform Transform = ref transform;
        public readonly ref readonly TrafficPathComponent Path = ref path;
        public readonly ref readonly TrafficSettingsComponent Settings = ref settings;

        public float Throttle { get; init; }
        public float TurnRate { get; init; }

        /// <summary>Radius in metres of the tightest bend that it takes.</summary>
        public float SmallestRadius { get; init; }

        /// <summary>Whether a physics model drives it, so that it gets only the steering.</summary>
        public bool PhysicsDriven { get; init; }
        public bool HasLiveBody { get; init; }

        /// <summary>1 for right, -1 for left, 0 if nobody needs room.</summary>
        public int SideToGiveRoom { get; init; }

        /// <summary>1 forwards, -1 backwards.</summary>
        public int MoveSign => Throttle > ReverseThrottle ? 1 : -1;
    }

    void Move(in MovingCar car, ref SpeedComponent speed, ref Vector3 velocity, ref TrafficMovementComponent movement)
    {
        ref readonly var transform = ref car.Transform;
        ref readonly var path = ref car.Path;
        ref readonly var settings = ref car.Settings;
        var forward = transform.Forward;
        movement.CurrentMovementDirection = Vector3.Dot(forward, velocity) > 0 ? 1 : -1;
        movement.TargetSpeed = GetTargetSpeed(speed, car.Throttle, car.Throttle * settings.MaxSpeed);
        movement.TargetDirection = TargetDirection(transform.Position, path, settings.OffsetY);
        if (!car.PhysicsDriven)
            speed.Value = NextSpeed(settings, car.Throttle, forward, velocity.Length(), speed.Value, movement);

        // A car with wheels that brakes while it backs up has a throttle as if it drove forwards, but must not steer so.
        var steerSign = car.PhysicsDriven ? Throttle.Direction(path) : car.MoveSign;
        var toTarget = SteeringError(movement.TargetDirection, forward * steerSign) * steerSign;
        var error = toTarget + car.SideToGiveRoom * MathF.Min(AngleToGiveRoom, FastestAside / speed.ValueAbs);
        if (car.PhysicsDriven && HasJustPassed(transform.Position, forward * steerSign, path, speed.ValueAbs))
            error = 0;
        movement.DesiredSteeringAngle = DesiredSteering(settings, error, speed.Value);
        movement.SteeringAngle += (movement.DesiredSteeringAngle - movement.SteeringAngle) * settings.SteeringDamping;
        if (car.PhysicsDriven)
            return;

        var aslant = speed.Value < 0
            ? Math.Clamp(movement.SteeringAngle, -MostAslantBackwards, MostAslantBackwards)
            : movement.SteeringAngle;
        velocity = LinearVelocity(speed.Value, forward, movement.TargetDirection, car.MoveSign * aslant);
        movement.LinearVelocity = velocity;
        if (car.SideToGiveRoom != 0)
            movement.LinearVelocity += GiveRoom(forward, car.SideToGiveRoom, speed.ValueAbs);
        Turn(car, speed.ValueAbs, toTarget, ref movement);
    }

    /// <summary>
    /// A car that follows its target moves towards it even while it still looks elsewhere, so only its last speed tells whether it backs
    /// up. Otherwise it would brake for a target that lies a little behind it, and never get away. It drives slowly until it has turned.
    /// </summary>
    float NextSpeed(in TrafficSettingsComponent settings, float throttle, Vector3 forward, float speed, float last,
        in TrafficMovementComponent movement)
    {
        var target = movement.TargetSpeed;
        if (common.SimplePhysicsType != SimplePhysicsSimulationType.FollowTarget)
            speed *= movement.CurrentMovementDirection;
        else
        {
            speed = MathF.CopySign(speed, last);
            if (throttle > 0 && Vector3.Dot(forward, movement.TargetDirection) < 0)
                target = MathF.Min(target, MathF.Max(speed - settings.BrakePower * deltaTime, MaxSpeedToTurnRound));
        }
        return CalculateNewCurrentSpeed(settings, throttle, speed, deltaTime, target, throttle > 0 ? throttle : 1);
    }

    /// <summary>Turns a car without wheels towards its target.</summary>
    /// <param name="error">Radians between its direction and that of its target.</param>
    void Turn(in MovingCar car, float speed, float error, ref TrafficMovementComponent movement)
    {
        ref readonly var transform = ref car.Transform;
        ref readonly var settings = ref car.Settings;
        var signedForward = transform.Forward * car.MoveSign;
        // A car that has only just been told to drive in the other direction still has its old throttle, and would turn round.
        var mayTurnRound = speed <= MaxSpeedToTurnRound && car.MoveSign == Throttle.Direction(car.Path);
        var keepsHeading = Vector3.Dot(signedForward, movement.TargetDirection) < 0 && !mayTurnRound;
        var turnsSmoothly = (settings.AdditionalSettings & TrafficAdditionalSettings.HasRotationLerp) != 0;
        if (turnsSmoothly && Vector3.Dot(signedForward, movement.TargetDirection) > StraightOn)
        {
            movement.AngularVelocity = Vector3.Zero;
            movement.CurrentCalculatedRotation = transform.Rotation;
            return;
        }
        var rotationSpeed = RotationSpeed(car.TurnRate, movement.SteeringAngle, settings.MaxSteerAngle);
        movement.AngularVelocity = ProcessRotationLerp(
            turnsSmoothly ? MathF.Min(rotationSpeed, MostRotation(movement.LinearVelocity.Length(), error, car.SmallestRadius)) : 0,
            deltaTime,
            signedForward,
            keepsHeading ? signedForward : movement.TargetDirection,
            transform.Forward,
            transform.Rotation,
            car.Throttle,
            turnsSmoothly,
            turnsSmoothly && car.HasLiveBody,
            out movement.CurrentCalculatedRotation);
    }

    /// <summary>
    /// Whether the car has passed its waypoint, but doesn't know the next one yet. At a low frame rate, the car would turn round for the
    /// old waypoint, and get into the oncoming lane.
    /// </summary>
    static bool HasJustPassed(Vector3 position, Vector3 forward, in TrafficPathComponent path, float speed)
    {
        const float near = 4; // metres
        var offset = (path.DestinationWayPoint - position).Flat();
        return speed > MaxSpeedToTurnRound
            && path.ForceTargetDirection == Vector3.Zero
            && Vector3.Dot(offset, forward) < 0
            && offset.LengthSquared() < near * near;
    }

    /// <summary>
    /// A car without wheels slides aside and keeps its direction, so that its rear doesn't swing towards the oncoming one.
    /// </summary>
    static Vector3 GiveRoom(Vector3 forward, int side, float speed)
    {
        const float share = 0.8f; // of the car's speed
        return forward.RightOnGround() * (side * MathF.Min(speed * share, FastestAside));
    }

    internal static float GetTargetSpeed(in SpeedComponent speedComponent, float gasInput, float targetSpeed)
    {
        var limit = speedComponent.CurrentLimit;
        return Math.Max(gasInput >= 0 ? 0 : -limit, float.IsNaN(targetSpeed) ? limit : Math.Min(targetSpeed, limit));
    }

    internal static float CalculateNewCurrentSpeed(in TrafficSettingsComponent settings, float gasInput, float speed, float deltaTime,
        float targetSpeed, float deaccelerationMultiplier)
    {
        float result;
        if (Math.Abs(gasInput) > ThrottleDeadBand)
        {
            var brakes = gasInput > 0 ? speed < 0 : speed > 0;
            var rate = brakes ? settings.BrakePower : gasInput > 0 ? settings.Acceleration : settings.BackwardAcceleration;
            var stepped = speed + (gasInput > 0 ? rate : -rate) * deltaTime;
            // The brakes are so strong that within one frame, they would throw the car into the other direction.
            if (brakes && stepped * speed < 0)
                stepped = 0;
            result = float.IsNaN(targetSpeed) ? stepped
                : gasInput > 0 ? Math.Min(stepped, targetSpeed) : Math.Max(stepped, targetSpeed);
        }
        else if (Math.Abs(speed - targetSpeed) < MaxSpeedDiff)
            result = targetSpeed;
        else
            result = Math.Max(0, speed - settings.BrakePower * deaccelerationMultiplier * deltaTime);
        return Math.Clamp(result, -settings.MaxSpeed, settings.MaxSpeed);
    }

    static Vector3 TargetDirection(Vector3 position, in TrafficPathComponent path, float offsetY)
    {
        if (path.ForceTargetDirection != Vector3.Zero)
            return path.ForceTargetDirection;
        return (path.DestinationWayPoint - (position with { Y = position.Y - offsetY })).Normalized();
    }

    /// <summary>The angle on the ground from the car's direction to that of its target, in radians, positive to the right.</summary>
    static float SteeringError(Vector3 target, Vector3 forward)
    {
        const float small = 0.03f;
        var aside = target.X * forward.Z - target.Z * forward.X;
        var ahead = target.X * forward.X + target.Z * forward.Z;
        // PERF: most cars drive nearly straight on, and a small angle is as large as its tangent.
        return MathF.Abs(aside) < small * ahead ? aside / ahead : MathF.Atan2(aside, ahead);
    }

    float DesiredSteering(in TrafficSettingsComponent settings, float error, float speed)
    {
        var magnitude = Math.Abs(error);
        // The parking settings give their angle in degrees.
        var parkingAngle = float.DegreesToRadians(settings.CustomSteerDirectionAngle);
        var isFast = common.MaxSpeedSteerDirectionAngle != 0 && speed >= common.MaxSpeedSteerDirectionAngle;
        var fullLock = parkingAngle != 0 && magnitude > parkingAngle || !isFast && magnitude > settings.MaxSteerDirectionAngle;
        return fullLock
            ? MathF.CopySign(settings.MaxSteerAngle, error)
            : Math.Clamp(error, -settings.MaxSteerAngle, settings.MaxSteerAngle);
    }

    float RotationSpeed(float turnRate, float steering, float maxSteering)
    {
        if (common.SimplePhysicsType == SimplePhysicsSimulationType.FollowTarget)
            return turnRate;
        var ratio = Math.Abs(steering) / maxSteering;
        return turnRate * (float.IsNaN(ratio) ? 1 : Math.Clamp(ratio, MinSteeringFactor, 1));
    }

    /// <summary>The rotation speed at which a car follows its smallest turning circle. With more, it would turn on the spot.</summary>
    /// <param name="error">Radians between its direction and that of its target.</param>
    static float MostRotation(float speed, float error, float smallestRadius) =>
        speed / MathF.Max(smallestRadius * MathF.Abs(error), 0.001f);

    internal static Vector3 ProcessRotationLerp(float rotationSpeed, float deltaTime, Vector3 desiredForward, Vector3 targetDirection,
        Vector3 carForward, Quaternion currentRotation, float gasInput, bool hasRotationLerp, bool calculateAngularVelocity,
        out Quaternion calculatedCurrentRotation)
    {
        if (gasInput == 0 || targetDirection == Vector3.Zero)
            calculatedCurrentRotation = currentRotation;
        else
        {
            var look = Rotations.Look(targetDirection * MathF.CopySign(1, Vector3.Dot(desiredForward, carForward)));
            calculatedCurrentRotation = hasRotationLerp ? Quaternion.Slerp(currentRotation, look, rotationSpeed * deltaTime) : look;
        }
        return calculateAngularVelocity ? AngularVelocity(currentRotation, calculatedCurrentRotation, deltaTime) : Vector3.Zero;
    }

    static Vector3 AngularVelocity(Quaternion from, Quaternion to, float deltaTime)
    {
        (to * Quaternion.Inverse(from)).ToAngleAxis(out var turn, out var axis);
        if (turn > MathF.PI)
        {
            turn = 2 * MathF.PI - turn;
            axis = -axis;
        }
        return new Vector3(axis.X, axis.Y, 0) * (turn / deltaTime);
    }

    Vector3 LinearVelocity(float speed, Vector3 carForward, Vector3 targetDirection, float steering)
    {
        if (common.SimplePhysicsType == SimplePhysicsSimulationType.FollowTarget)
            return targetDirection * Math.Abs(speed);
        var (sine, cosine) = MathF.SinCos(steering);
        return speed
            * new Vector3(carForward.X * cosine + carForward.Z * sine, targetDirection.Y, carForward.Z * cosine - carForward.X * sine);
    }
}
