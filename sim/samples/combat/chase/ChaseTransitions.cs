using Streethaul.Sim.StateMachines;

namespace Streethaul.Sim.Samples;

/// <summary>Succeeds while the player is far from the car.</summary>
public sealed class ChaseTransition : TransitionCondition
{
    public ChasingCarBehaviour car = null!;

    public override void Tick()
    {
        base.Tick();
        StateResult = car.DistanceToTarget > car.MinDistanceToChase ? StateResult.Success : StateResult.Fail;
    }
}

/// <summary>Succeeds while the player is near the car.</summary>
public sealed class StartFollowTransition : TransitionCondition
{
    public ChasingCarBehaviour car = null!;

    public override void Tick()
    {
        base.Tick();
        StateResult = car.DistanceToTarget < car.MaxDistanceToFollow ? StateResult.Success : StateResult.Fail;
    }
}

/// <summary>Succeeds while the player is near the car and hardly moves.</summary>
public sealed class StopCarTransition : TransitionCondition
{
    public ChasingCarBehaviour car = null!;

    public override void Tick()
    {
        base.Tick();
        var stands = car.TargetVelocityValue < car.MinimumTargetVelocity && car.DistanceToTarget < car.MinDistanceToChase;
        StateResult = stands ? StateResult.Success : StateResult.Fail;
    }
}
