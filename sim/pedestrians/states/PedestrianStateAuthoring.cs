/*
 * Holds the editable rules for action states and writes them into the world. The baker calls
 * AddTo, which makes one entity for each entry of the two dictionaries and one more for the
 * combined idle mask. PedestrianStateSystem copies the entries into its own dictionaries when it
 * first starts running.
 */
namespace Streethaul.Sim.Pedestrians;

/// <summary>The rules for one action state.</summary>
public struct StateInfo
{
    /// <summary>The states that may follow; 0 for all.</summary>
    public ActionState NextStates;
    public StateType StateType;
}

/// <summary>
/// Sets which action states may follow each other, and how pedestrians move in each. A state without an entry has no restrictions.
/// </summary>
public sealed class PedestrianStateAuthoring : SyncConfigBase
{
    /// <summary>
    /// These entries leave NextStates at 0, so any state may follow them. A state that is missing
    /// here replaces the present one, since StateType.Default is 0.
    /// </summary>
    public Dictionary<ActionState, StateInfo> stateDictionary = new()
    {
        [ActionState.AchievedTarget] = new StateInfo { StateType = StateType.ExternalSystem },
        [ActionState.ScaryRunning] = new StateInfo { StateType = StateType.Additive },
        [ActionState.Reset] = new StateInfo { StateType = StateType.ExternalSystem },
    };

    /// <summary>
    /// A state that is missing here gets MovementState.Default, for which PedestrianStateSystem
    /// uses the walking speed.
    /// </summary>
    public Dictionary<ActionState, MovementState> movementStateBindingDictionary = new()
    {
        [ActionState.MovingToNextTargetPoint] = MovementState.Walking,
        [ActionState.CrossingTheRoad] = MovementState.Walking,
        [ActionState.ScaryRunning] = MovementState.Running,
        [ActionState.WaitForGreenLight] = MovementState.Idle,
        [ActionState.Talking] = MovementState.Idle,
        [ActionState.Sitting] = MovementState.Idle,
        [ActionState.Idle] = MovementState.Idle,
    };

    public void AddTo(EntityManager entities)
    {
        var common = new CommonStateData();
        foreach (var (state, info) in stateDictionary)
            entities.Add(
                entities.Create(),
                new StateData { SourceState = state, NextStates = info.NextStates, StateType = info.StateType });
        foreach (var (state, movement) in movementStateBindingDictionary)
        {
            entities.Add(
                entities.Create(),
                new MovementStateActionBindingData { PedestrianActionState = state, PedestrianMovementState = movement });
            // Collects the states in which people stand. The entries above give 8 + 128 + 64 + 2 =
            // 202.
            if (movement == MovementState.Idle)
                common.IdleStates |= state;
        }
        entities.Add(entities.Create(), common);
    }
}

sealed class PedestrianStateAuthoringBaker : Baker<PedestrianStateAuthoring>
{
    protected override void Bake(PedestrianStateAuthoring authored) => authored.AddTo(Entities);
}
