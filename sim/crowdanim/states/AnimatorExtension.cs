/*
 * Translates rows of the animation table into calls on an animator, and copies parameters and the
 * current state from one animator to another.
 */
namespace Streethaul.Sim.CrowdAnim;

/// <summary>Sets parameters and states of scene objects' animators.</summary>
public static class AnimatorExtension
{
    public static void SetParam(this Animator animator, AnimParamType animParamType, int paramNameHash, float value)
    {
        // None has no case, so an unused parameter slot leaves the animator untouched. A value of
        // 2.7 gives false as Bool, 2.7 as Float and 2 as Int.
        switch (animParamType)
        {
            case AnimParamType.Bool:
                animator.SetBool(paramNameHash, value == 1);
                break;
            case AnimParamType.Float:
                animator.SetFloat(paramNameHash, value);
                break;
            case AnimParamType.Int:
                animator.SetInteger(paramNameHash, (int)value);
                break;
        }
    }

    /// <summary>Makes another animator show the same state at the same moment.</summary>
    public static void CopyTo(this Animator source, Animator target)
    {
        foreach (var parameter in source.Controller.Parameters)
            if (parameter.Type != AnimatorParameterType.Trigger || source.GetBool(parameter.Hash))
                target.SetFloat(parameter.Hash, source.GetFloat(parameter.Hash));
        // Only the state of the layer with the greatest weight is copied. The comparison is
        // strict, so the lowest layer wins a tie: weights 1, 0.5 and 1 choose layer 0.
        var dominant = 0;
        for (var layer = 1; layer < source.LayerCount; layer++)
            if (source.GetLayerWeight(layer) > source.GetLayerWeight(dominant))
                dominant = layer;
        var state = source.GetCurrentState(dominant);
        target.Play(state.Hash, layer: -1, state.NormalizedTime);
    }
}
