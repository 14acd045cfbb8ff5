/*
 * Describes the animations of people in two matching halves: a controller with three layers, for
 * moving, sitting and getting up, and a table of the parameter values that put it into each state.
 * Rows produces the table, which PeopleAnimations copies into its preset and Show applies directly
 * to one animator. The halves meet only through parameter names, state names and numbers, so a
 * value changed in a row must also change in the layer's conditions. Gestures get their numbers
 * from their place in one shared array.
 */
using Streethaul.Sim.CrowdAnim;

namespace Streethaul.Content;

/// <summary>The animator controller of people who are scene objects. Its states have the same names as those of the crowd.</summary>
static class PeopleAnimatorController
{
    const string Movement = "Movement", Gesture = "Gesture", Sit = "Sit", GetUp = "GetUp", Speed = "AnimSpeed";

    /// <summary>All states except standing still, moving and sitting. A new state becomes a gesture automatically.</summary>
    static readonly AnimationState[] gestures = [.. Enum.GetValues<AnimationState>().Except(
    [
        AnimationState.Default,
        AnimationState.Idle, AnimationState.Walking, AnimationState.Running,
        AnimationState.StandToSit, AnimationState.SittingIdle, AnimationState.SitToStand
    ])];

    /// <summary>
    /// Initializers run from top to bottom, and Moving reads the gestures, so this must stay below
    /// them. GetUp starts at -1 because values from 0 up choose a clip for getting up.
    /// </summary>
    public static AnimatorController Controller { get; } = new(
        [
            new(Movement, AnimatorParameterType.Int), new(Gesture, AnimatorParameterType.Int), new(Sit, AnimatorParameterType.Bool),
            new(GetUp, AnimatorParameterType.Float, -1), new(Speed, AnimatorParameterType.Float, 1),
        ],
        [Moving(), Sitting(), GettingUp()]);

    public static IReadOnlyList<AnimationState> States { get; } = [.. Rows().Select(static row => row.State)];

    /// <summary>Shows a state in a scene without a simulation.</summary>
    public static void Show(Animator animator, AnimationState state)
    {
        // A state without a row, such as Default, makes First throw.
        var row = new LegacyAnimationDataComponent(Rows().First(row => row.State == state).Row, new DefaultHashProvider());
        animator.SetParam(row.ParamType1, row.ParamNameHash1, row.Value1);
        animator.SetParam(row.ParamType2, row.ParamNameHash2, row.Value2);
        // The parameters are set before this jump, or a transition would lead straight out again:
        // SittingIdle with Sit off goes on to SitToStand.
        animator.Play(row.StateNameHash, row.StateLayer);
    }

    /// <summary>Returns the parameters with which the simulation starts each state. Moving ends a gesture.</summary>
    public static IEnumerable<(AnimationState State, LegacyAnimationData Row)> Rows()
    {
        yield return (AnimationState.Idle, Moves(AnimationState.Idle, 0));
        yield return (AnimationState.Walking, Moves(AnimationState.Walking, 1));
        yield return (AnimationState.Running, Moves(AnimationState.Running, 2));
        // Numbers start at 1 because 0 means no gesture: the first gesture gets 1, the second 2,
        // as in the transitions of Moving.
        for (var i = 0; i < gestures.Length; i++)
            yield return (gestures[i], new LegacyAnimationData
            {
                StateName = gestures[i].ToString(), ParamType1 = AnimParamType.Int, ParamName1 = Gesture, Value1 = i + 1,
                ExitParamType = AnimParamType.Int, ExitParamName = Gesture,
            });
        // Both rows turn Sit on, since the layer passes from StandToSit to SittingIdle by itself.
        yield return (AnimationState.StandToSit, Sits(AnimationState.StandToSit, 1));
        yield return (AnimationState.SittingIdle, Sits(AnimationState.SittingIdle, 1));
        yield return (AnimationState.SitToStand, Sits(AnimationState.SitToStand, 0));
    }

    /// <summary>
    /// Value2 keeps its default, which sets Gesture back to 0 and so lets the movement transitions
    /// apply.
    /// </summary>
    static LegacyAnimationData Moves(AnimationState state, int value) => new()
    {
        StateName = state.ToString(),
        ParamType1 = AnimParamType.Int,
        ParamName1 = Movement,
        Value1 = value,
        ParamType2 = AnimParamType.Int,
        ParamName2 = Gesture
    };

    /// <summary>
    /// StateLayer 1 is the place of Sitting in the controller's list of layers, so the two must
    /// change together.
    /// </summary>
    static LegacyAnimationData Sits(AnimationState state, int value) => new()
    {
        StateName = state.ToString(), StateLayer = 1, ParamType1 = AnimParamType.Bool, ParamName1 = Sit, Value1 = value,
        ParamType2 = AnimParamType.Int, ParamName2 = Movement, ExitParamType = AnimParamType.Bool, ExitParamName = Sit,
    };

    static AnimatorLayer Moving() => new("Moving",
        [
            new AnimatorState("Idle", new AnimatorMotion("Idle")),
            new AnimatorState("Walking", new AnimatorMotion("Walking")) { Speed = Speed },
            new AnimatorState("Running", new AnimatorMotion("Running")) { Speed = Speed },
            .. gestures.Select(static gesture => new AnimatorState(gesture.ToString(), new AnimatorMotion(gesture.ToString()))),
        ])
    {
        // A gesture interrupts any movement, as it ignores Movement. With Movement 1 and Gesture 2
        // the second gesture plays, and walking resumes once Gesture is 0.
        FromAny =
        [
            .. gestures.Select(static (gesture, i) => new AnimatorTransition(gesture.ToString(), AnimatorCondition.Is(Gesture, i + 1))),
            new("Idle", AnimatorCondition.Is(Movement, 0), AnimatorCondition.Is(Gesture, 0)),
            new("Walking", AnimatorCondition.Is(Movement, 1), AnimatorCondition.Is(Gesture, 0)),
            new("Running", AnimatorCondition.Is(Movement, 2), AnimatorCondition.Is(Gesture, 0)),
        ],
    };

    /// <summary>
    /// Sit is tested only in Empty and SittingIdle, so a change midway waits until the person has
    /// finished sitting down or standing up.
    /// </summary>
    static AnimatorLayer Sitting() => new(
        "Sitting",
        new AnimatorState("Empty") { Transitions = [new("StandToSit", AnimatorCondition.On(Sit))] },
        new AnimatorState("StandToSit", new AnimatorMotion("StandToSit") { Loops = false })
        {
            Transitions = [new("SittingIdle") { ExitTime = 1 }]
        },
        new AnimatorState("SittingIdle", new AnimatorMotion("SittingIdle"))
        {
            Transitions = [new("SitToStand", AnimatorCondition.Off(Sit))]
        },
        new AnimatorState("SitToStand", new AnimatorMotion("SitToStand") { Loops = false })
        {
            Transitions = [new("Empty") { ExitTime = 1 }]
        });

    /// <summary>
    /// No transition leads out of Empty, so GettingUp has to be played by name, with GetUp already
    /// at 0 for the back or 1 for the belly. It lasts until GetUp falls below 0.
    /// </summary>
    static AnimatorLayer GettingUp() => new("GettingUp",
        new AnimatorState("Empty"),
        new AnimatorState("GettingUp", new AnimatorMotion(GetUp, ("GetUpFromBack", 0), ("GetUpFromBelly", 1)) { Loops = false })
        { Transitions = [new("Empty", AnimatorCondition.Below(GetUp, 0))] });
}
