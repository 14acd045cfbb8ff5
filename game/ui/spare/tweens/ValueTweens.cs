/*
 * Starts delayed calls and number animations on the component's object, sending the numbers to a
 * callback, a material or a property block. The base class runs TriggerTween according to
 * TriggerMode, or other code calls it. The timed components pass Complete along, which raises
 * OnComplete.
 */
namespace Zorvane;

public sealed class DelayedCallTweenComponent : TweenComponent
{
    /// <summary>In seconds.</summary>
    public float DelayTime = 1;
    public Action? CallEvent;

    /// <summary>
    /// CallEvent is read when the delay is over, so a handler set after the trigger is still
    /// called.
    /// </summary>
    public override void TriggerTween() => TweenDelayedCall(Object, DelayTime, () => CallEvent?.Invoke());
    public override void TriggerBackwardsTween() { }
}

public sealed class ValueTweenComponent : TimedTweenComponent
{
    public float FromValue, ToValue = 1;
    public Action<float>? OnUpdate;

    public override void TriggerTween() =>
        TweenValue(Object, FromValue, ToValue, Time, Delay, value => OnUpdate?.Invoke(value), Complete, easeType: EaseType);
}

/// <summary>Animates a named number of a material or a property block.</summary>
public abstract class KeyTweenComponent<T> : TimedTweenComponent where T : PropertyBlock
{
    public T Target = null!;
    public string Key = "";
    public float FromValue, ToValue = 1;

    public override void TriggerTween()
    {
        // Converted once per trigger: a later change of Key affects only the next tween, whereas
        // Target is read anew at each step.
        PropertyId key = Key;
        TweenValue(Object, FromValue, ToValue, Time, Delay, value => Target.SetFloat(key, value), Complete, easeType: EaseType);
    }
}

public sealed class MaterialKeyTweenComponent : KeyTweenComponent<Material>;

public sealed class VisualEffectKeyTweenComponent : KeyTweenComponent<PropertyBlock>;

/// <summary>Raises events with its start and end value before it starts.</summary>
public sealed class DynamicFromToMaterialKeyTweenComponent : KeyTweenComponent<Material>
{
    public VantrelFloatEvent? ToValueEvent, FromValueEvent;

    public override void TriggerTween()
    {
        // Both events are raised at the trigger itself, before Delay has passed.
        FromValueEvent?.Invoke(FromValue);
        ToValueEvent?.Invoke(ToValue);
        base.TriggerTween();
    }
}
