using Streethaul.Sim.StateMachines;

namespace Streethaul.Sim.Samples;

/// <summary>Drives at the player as fast as it can.</summary>
public sealed class ChaseState : StateBase
{
    /// <summary>Metres before the car at which a place tells whether the player sees it.</summary>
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

/// <summary>Stays near him, if it can at his side.</summary>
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

    /// <summary>The first car keeps to his left, all others to his right.</summary>
    Vector3 BesideTarget()
    {
        float side = car.ChaseIndex == 0 ? -1 : 1;
        var target = car.TargetPosition.Flat();
        var forward = car.TargetForward;
        return target - forward * car.SideChaseDistance + Vector3.Cross(Vector3.UnitY * side, forward) * car.TargetOffset;
    }
}

/// <summary>Lets the car roll out.</summary>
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
    /// <summary>A place a little before him, on the car's side.</summary>
    public static Vector3 NearTarget(ChasingCarBehaviour car, Transform transform)
    {
        var target = car.TargetPosition;
        return target.Flat() + (transform.Position - target).Flat().Normalized() * car.TargetOffset;
    }

    /// <summary>Turns the wheel towards the next corner of the way there, and returns its direction.</summary>
    public static Vector3 SteerTo(ChasingCarBehaviour car, Transform transform, Vector3 destination)
    {
        car.NavigationAgent.SetDestination(destination);
        car.TargetWayPoint = car.NavigationAgent.SteeringTarget.Flat();
        var way = (car.TargetWayPoint - transform.Position).Flat().Normalized();
        car.DesiredSteeringAngle = Angles.Turn(transform.Forward, way);
        return way;
    }
}
