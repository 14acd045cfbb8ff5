/*
 * Controls the Animator on the same object: AnimatorHandler switches between its triggers, and
 * SetAnimatorClipSpeed sets its speed.
 */
namespace Streethaul.Ui;

/// <summary>Sets a trigger of the animator, and resets the others.</summary>
public sealed class AnimatorHandler : SceneComponent
{
    public string lastTriggerSet = "", debugTrigger = "";
    public string[] triggers = [];

    Animator Animator => Get<Animator>()!;

    public void SetTrigger(string trigger)
    {
        // A trigger stays set until a transition uses it, so an older one could otherwise still
        // fire after the new one.
        foreach (var other in triggers)
            Animator.ResetTrigger(NameHash.Of(other));
        Animator.SetTrigger(NameHash.Of(trigger));
        lastTriggerSet = trigger;
    }

    public void Debug_SetTrigger() => SetTrigger(debugTrigger);
}

public sealed class SetAnimatorClipSpeed : SceneComponent
{
    public float speed;

    public void SetSpeed() => SetSpeed(speed);

    public void SetSpeed(float value) => Get<Animator>()!.Speed = value;
}
