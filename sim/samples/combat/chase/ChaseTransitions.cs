using Streethaul.Sim.StateMachines;

namespace Streethaul.Sim.Samples;

/// <summary>The player is far away.</summary>
public sealed class ChaseTransition : TransitionCondition
{
    public ChasingCarBehaviour car = null!;

    public override void Tick()
    {
        base.Tick();
        StateResult = car.DistanceToTarget > car.MinDistanceToChase ? StateResult.Success : StateResult.Fail;
    }
}

/// <summary>The player is near.</summary>
public sealed class StartFollowTransition : TransitionCondition
{
    public ChasingCarBehaviour car = null!;

    public override void Tick()
    {
        base.Tick();
        StateResult = car.DistanceToTarget < car.MaxDistanceToFollow ? StateResult.Success : StateResult.Fail;
    }
}

/// <summary>The player is near, and stands.</summary>
public sealed class StopCarTransition : TransitionCondition
{
    public ChasingCarBehaviour car = null!;

    public override void Tick()
    {
        base.Tick();
        bool stands = car.TargetVelocityValue < car.MinimumTargetVelocity && car.DistanceToTarget < car.MinDistanceToChase;
        StateResult = stands ? StateResult.Success : StateResult.Fail;
    }
}
