namespace Streethaul.Ui;

/// <summary>What the parts of an animated object listen to: which triggers are set, and how fast to play.</summary>
public sealed class AnimationTriggers : Component
{
    readonly HashSet<string> set = [];

    public float Speed = 1;
    public event Action<string>? Triggered;

    public bool IsSet(string trigger) => set.Contains(trigger);
    public void ResetTrigger(string trigger) => set.Remove(trigger);

    public void SetTrigger(string trigger)
    {
        if (set.Add(trigger))
            Triggered?.Invoke(trigger);
    }
}

/// <summary>Sets one trigger and takes back the others.</summary>
public sealed class AnimatorHandler : SceneComponent
{
    public string lastTriggerSet = "", debugTrigger = "";
    public string[] triggers = [];

    AnimationTriggers animator = null!;

    protected override void Wake() => animator = Get<AnimationTriggers>()!;

    public void SetTrigger(string trigger)
    {
        foreach (var other in triggers)
            animator.ResetTrigger(other);
        animator.SetTrigger(trigger);
        lastTriggerSet = trigger;
    }

    public void Debug_SetTrigger() => SetTrigger(debugTrigger);
}

public sealed class SetAnimatorClipSpeed : SceneComponent
{
    public float speed;

    public void SetSpeed() => SetSpeed(speed);

    public void SetSpeed(float value) => Get<AnimationTriggers>()!.Speed = value;
}
