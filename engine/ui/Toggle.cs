namespace Streethaul.Engine;

/// <summary>A widget that is on or off. In a <see cref="ToggleGroup"/> only one can be on.</summary>
public sealed class Toggle : Selectable
{
    ToggleGroup? group;
    bool isOn;

    public event Action<bool>? Changed;

    /// <summary>Raised when the player presses the one of a group that is on already, which doesn't change anything.</summary>
    public event Action? PressedAgain;

    /// <summary>Shows the state. Called after every change, even if <see cref="Changed"/> isn't raised.</summary>
    public Action<bool>? Display;

    public bool IsOn { get => isOn; set => Set(value, raisesEvent: true); }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Members.Remove(this);
            group = value;
            group?.Members.Add(this);
        }
    }

    public void ClearListeners() => Changed = null;

    /// <summary>Sets the state without raising <see cref="Changed"/>, neither here nor for the others of the group.</summary>
    public void SetWithoutEvent(bool value) => Set(value, raisesEvent: false);

    /// <summary>
    /// Switches between on and off. In a group, the toggle that is on stays on, unless <see cref="ToggleGroup.AllowsNone"/> is set.
    /// </summary>
    public override void Press()
    {
        if (!isOn || group is null || group.AllowsNone)
            Set(!isOn, raisesEvent: true);
        else
            PressedAgain?.Invoke();
    }

    void Set(bool value, bool raisesEvent)
    {
        if (isOn == value)
            return;
        isOn = value;
        if (value)
            group?.SwitchOffOthers(this, raisesEvent);
        Display?.Invoke(value);
        if (raisesEvent)
            Changed?.Invoke(value);
    }

    protected internal override void Detached()
    {
        Group = null;
        base.Detached();
    }
}

public sealed class ToggleGroup
{
    internal readonly List<Toggle> Members = [];

    internal Toggle? Chosen => Members.Find(static member => member.IsOn);

    /// <summary>Whether all toggles may be off: pressing the one that is on then switches it off.</summary>
    public bool AllowsNone;

    internal void SwitchOffOthers(Toggle one, bool raisesEvent)
    {
        foreach (var other in Members.ToArray())
        {
            if (other == one)
                continue;
            if (raisesEvent)
                other.IsOn = false;
            else
                other.SetWithoutEvent(false);
        }
    }
}
