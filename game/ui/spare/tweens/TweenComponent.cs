using Streethaul.Ui;

namespace Zorvane;

/// <summary>
/// Animates a value of its object. <see cref="TriggerMode"/> tells when this starts: in the first frame, whenever the object is switched
/// on, or only when <see cref="TriggerTween"/> is called.
/// </summary>
public abstract class TweenComponent : TweeningSceneComponent
{
    public enum InitializeTween
    {
        OnStart,
        OnEnable,
        OnTrigger,
    }

    public InitializeTween TriggerMode = InitializeTween.OnTrigger;

    protected override void TurnedOn()
    {
        if (TriggerMode == InitializeTween.OnEnable)
            TriggerTween();
    }

    protected override void FirstFrame()
    {
        if (TriggerMode == InitializeTween.OnStart)
            TriggerTween();
    }

    /// <summary>Starts the tween. If an earlier one is still running, both run at the same time.</summary>
    public abstract void TriggerTween();
    public abstract void TriggerBackwardsTween();
}

/// <summary>
/// A tween with a duration, which calls back when it has ended. Derived classes that can also run backwards override
/// <see cref="TriggerBackwardsTween"/>.
/// </summary>
public abstract class TimedTweenComponent : TweenComponent
{
    public Ease EaseType;

    public float Time = 1, Delay; // seconds
    public Action? OnComplete;

    protected void Complete() => OnComplete?.Invoke();

    public override void TriggerBackwardsTween() { }
}

public sealed class VantrelFloatEvent
{
    public event Action<float>? Raised;

    public void Invoke(float value) => Raised?.Invoke(value);
}
