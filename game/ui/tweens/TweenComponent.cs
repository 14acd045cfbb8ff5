using Streethaul.Ui;

namespace Zorvane;

/// <summary>Animates one value of its object when it starts, whenever it is switched on, or when something calls it.</summary>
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

    /// <summary>Runs beside a tween that was triggered before and is still on its way.</summary>
    public abstract void TriggerTween();
    public abstract void TriggerBackwardsTween();
}

/// <summary>A tween that goes only forwards, over a time, and tells when it has arrived.</summary>
public abstract class TimedTweenComponent : TweenComponent
{
    public Ease EaseType;

    /// <summary>Seconds.</summary>
    public float Time = 1, Delay;
    public Action? OnComplete;

    protected void Complete() => OnComplete?.Invoke();

    public override void TriggerBackwardsTween() { }
}

public sealed class VantrelFloatEvent
{
    public event Action<float>? Raised;

    public void Invoke(float value) => Raised?.Invoke(value);
}
