using Streethaul.Sim.StateMachines;

namespace Streethaul.Sim.Samples;

/// <summary>The car drives towards the player as fast as it can.</summary>
public sealed class ChaseState : StateBase
{
    /// <summary>The car speeds up while the player can't see the point that lies this many metres from the car towards him.</summary>
    const float Ahead = 2;

    public ChasingCarBehaviour car = null!;

    public override void Tick()
    {
        base.Tick();
        if (!car.NavigationAgent.IsOnMesh)
            return;
        var toward = ChaseSteering.SteerTo(car, Transform, ChaseSteering.NearTarget(car, Transform));
        car.ForceDirection = toward;
        car.GasInput = 1;
        var probe = (Transform.Position + (car.TargetPosition - Transform.Position).Flat().Normalized() * Ahead).Flat();
        car.SetSpeedLimit(car.MainCamera.Exists() && car.MainCamera.InViewOfCamera(probe) ? 1 : car.AccelerationSpeedMultiplier);
    }
}

/// <summary>The car stays near the player. If several cars chase him, it drives beside him where there is room.</summary>
public sealed class FollowState : StateBase
{
    double nextAttemptTime;
    bool isSideChasing;

    public ChasingCarBehaviour car = null!;

    public override void EnterState()
    {
        base.EnterState();
        isSideChasing = false;
    }

    public override void Tick()
    {
        base.Tick();
        car.GasInput = 1;
        if (!isSideChasing && Host.Time.Now > nextAttemptTime)
            isSideChasing = true;
        ChaseSteering.SteerTo(
            car,
            Transform,
            car.CanSideChasing && isSideChasing ? BesideTarget() : ChaseSteering.NearTarget(car, Transform));
        if (isSideChasing && car.NavigationAgent.HasPartialPath)
        {
            isSideChasing = false;
            nextAttemptTime = Host.Time.Now + car.CalculateFollowAttemptTime;
        }
        car.SetSpeedLimit(car.SlowingMultiplier);
    }

    /// <summary>The car with index 0 drives on the player's left, all others on his right.</summary>
    Vector3 BesideTarget()
    {
        float side = car.ChaseIndex == 0 ? -1 : 1;
        var target = car.TargetPosition.Flat();
        var forward = car.TargetForward;
        return target - forward * car.SideChaseDistance + Vector3.Cross(Vector3.UnitY * side, forward) * car.TargetOffset;
    }
}

/// <summary>The car coasts to a stop.</summary>
public sealed class StopChaseState : StateBase
{
    public ChasingCarBehaviour car = null!;

    public override void EnterState()
    {
        base.EnterState();
        car.GasInput = 0;
    }
}

static class ChaseSteering
{
    /// <summary>A point near the player, on the side from which the car comes.</summary>
    public static Vector3 NearTarget(ChasingCarBehaviour car, Transform transform)
    {
        var target = car.TargetPosition;
        return target.Flat() + (transform.Position - target).Flat().Normalized() * car.TargetOffset;
    }

    /// <summary>Steers towards the next corner of the route to the destination, and returns the direction to that corner.</summary>
    public static Vector3 SteerTo(ChasingCarBehaviour car, Transform transform, Vector3 destination)
    {
        car.NavigationAgent.SetDestination(destination);
        car.TargetWayPoint = car.NavigationAgent.SteeringTarget.Flat();
        var direction = (car.TargetWayPoint - transform.Position).Flat().Normalized();
        car.DesiredSteeringAngle = Angles.Turn(transform.Forward, direction);
        return direction;
    }
}
