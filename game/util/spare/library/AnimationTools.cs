using System.Numerics;

namespace Streethaul.Util;

// Animators, and whether an agent has arrived. Where no layer is given, the first one is used.
public static partial class ZVUtils
{
    public static bool Bools(Animator animator, string name) => animator.GetBool(NameHash.Of(name));
    public static void Bools(Animator animator, string name, bool value) => animator.SetBool(NameHash.Of(name), value);
    public static float Floats(Animator animator, string name) => animator.GetFloat(NameHash.Of(name));
    public static void Floats(Animator animator, string name, float value) => animator.SetFloat(NameHash.Of(name), value);
    public static int Ints(Animator animator, string name) => animator.GetInteger(NameHash.Of(name));
    public static void Ints(Animator animator, string name, int value) => animator.SetInteger(NameHash.Of(name), value);

    public static bool IsInState(Animator animator, string state) => IsInState(animator, 0, state);
    public static bool IsInState(Animator animator, int layer, string state) => IsInState(animator, layer, NameHash.Of(state));
    public static bool IsInState(Animator animator, int stateHash) => IsInState(animator, 0, stateHash);
    public static bool IsInState(Animator animator, int layer, int stateHash) => animator.GetCurrentState(layer).Hash == stateHash;

    /// <summary>Progress of the current repetition, from 0 to 1.</summary>
    public static float GetProgress(Animator animator, int layer = 0) => animator.GetCurrentState(layer).NormalizedTime % 1;

    /// <summary>Number of complete repetitions.</summary>
    public static int GetNumTimesPlayed(Animator animator, int layer = 0) => (int)animator.GetCurrentState(layer).NormalizedTime;

    /// <summary>0 while another state is playing.</summary>
    public static int GetNumTimesPlayed(Animator animator, string animation, int layer = 0) =>
        IsInState(animator, layer, animation) ? GetNumTimesPlayed(animator, layer) : 0;

    /// <summary>Seconds that one repetition takes.</summary>
    public static float GetLength(Animator animator, int layer = 0) => animator.GetCurrentState(layer).Length;

    /// <summary>Stops the figure in the first moment of its current animation.</summary>
    public static void Reset(Animator animator)
    {
        animator.Play(Animator.PresentState, 0);
        animator.Speed = 0;
    }

    /// <summary>An agent that is near its destination but still moves hasn't reached it.</summary>
    public static bool ReachedPath(SteeredAgent agent) =>
        agent.RemainingDistance <= agent.StoppingDistance && (agent.Destination is null || agent.Velocity == Vector3.Zero);
}
