namespace Streethaul.Engine;

/// <summary>A widget that is on or off, alone or as one of a group of which one is on.</summary>
public sealed class Toggle : Selectable
{
    ToggleGroup? group;
    bool isOn;

    public event Action<bool>? Changed;

    /// <summary>Called for every change, with and without event, so that the widget can show it.</summary>
    public Action<bool>? Look;

    public bool IsOn { get => isOn; set => Set(value, tells: true); }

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

    /// <summary>Also switches the others of its group off without telling anyone.</summary>
    public void SetWithoutEvent(bool value) => Set(value, tells: false);

    /// <summary>Pressing the one of a group that is on changes nothing.</summary>
    public override void Press()
    {
        if (!isOn || group is null || group.AllowsNone)
            Set(!isOn, tells: true);
    }

    void Set(bool value, bool tells)
    {
        if (isOn == value)
            return;
        isOn = value;
        if (value)
            group?.SwitchOffOthers(this, tells);
        Look?.Invoke(value);
        if (tells)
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

    /// <summary>Pressing the one that is on switches it off.</summary>
    public bool AllowsNone;

    internal void SwitchOffOthers(Toggle one, bool tell)
    {
        foreach (var other in Members.ToArray())
        {
            if (other == one)
                continue;
            if (tell)
                other.IsOn = false;
            else
                other.SetWithoutEvent(false);
        }
    }
}
