namespace Streethaul.Engine;

/// <summary>Shows the chosen one of several options. Pressing it opens the list of all options.</summary>
public sealed class Dropdown : Selectable
{
    readonly List<string> options = [];
    int value;

    /// <summary>The label that shows the chosen option.</summary>
    public Label? Caption;

    /// <summary>Turns an option into the text that the player reads.</summary>
    public Func<string, string> TextOf = static option => option;

    /// <summary>Opens the list of all options when the widget is pressed.</summary>
    public Action<Dropdown>? Open;

    public event Action<int>? Changed;

    public IReadOnlyList<string> Options => options;

    /// <summary>The chosen option's index in <see cref="Options"/>; -1 for none.</summary>
    public int Value
    {
        get => value;
        set
        {
            if (this.value == value)
                return;
            SetWithoutEvent(value);
            Changed?.Invoke(value);
        }
    }

    public void SetWithoutEvent(int newValue)
    {
        value = newValue;
        ShowValue();
    }

    public void SetOptions(IEnumerable<string> texts)
    {
        options.Clear();
        options.AddRange(texts);
        ShowValue();
    }

    public void ClearListeners() => Changed = null;

    public override void Press() => Open?.Invoke(this);

    void ShowValue()
    {
        if (Caption is not null)
            Caption.Text = value >= 0 && value < options.Count ? TextOf(options[value]) : "";
    }
}
