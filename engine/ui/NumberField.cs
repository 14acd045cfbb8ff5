namespace Streethaul.Engine;

/// <summary>
/// A field in which the player types a number. A press selects the old number, so that the first letter replaces it. Enter, Esc, Tab or a
/// press elsewhere ends the typing.
/// </summary>
public sealed class NumberField : Selectable
{
    const int MostLetters = 12;

    string text = "";

    /// <summary>The text at the start of typing.</summary>
    string textBefore = "";

    /// <summary>
    /// Whether the whole text is selected. A press on the field selects it, and the next letter or arrow key unselects it.
    /// </summary>
    bool isSelected;

    /// <summary>The label that shows the text.</summary>
    public Label? Line;

    /// <summary>Shows whether the whole text is selected.</summary>
    public Action<bool>? DisplaySelected;

    /// <summary>
    /// Raised after every change, except by <see cref="SetWithoutEvent"/>. While the player types, the text may not be a complete number
    /// yet, such as "-".
    /// </summary>
    public event Action<string>? Changed;

    /// <summary>Raised when the player has finished typing, if the text has changed.</summary>
    public event Action<string>? Entered;

    public string Text { get => text; set => Set(value, raisesEvent: true); }

    public bool IsEdited => Host.Ui.Focus.Edited == this;

    /// <summary>Whether the player has typed something that isn't entered yet.</summary>
    public bool HasNewText => IsEdited && text != textBefore;

    public void SetWithoutEvent(string newText) => Set(newText, raisesEvent: false);

    public void ClearListeners() => Changed = null;

    public override void Press()
    {
        Host.Ui.Focus.Edited = this;
        textBefore = text;
        Select(text != "");
    }

    void Select(bool all)
    {
        isSelected = all;
        DisplaySelected?.Invoke(all);
        ShowText();
    }

    internal void EndTyping()
    {
        Select(false);
        if (text == textBefore)
            return;
        textBefore = text;
        Entered?.Invoke(text);
    }

    internal void Type(char letter)
    {
        if (!char.IsAsciiDigit(letter) && letter is not ('.' or ',' or '-'))
            return;
        var kept = isSelected ? "" : text;
        Select(false);
        if (kept.Length < MostLetters)
            Text = kept + (letter == ',' ? '.' : letter);
    }

    internal void HandleKey(Key key)
    {
        if (key is Key.Enter or Key.Escape or Key.Tab)
            Host.Ui.Focus.Edited = null;
        else if (key == Key.Delete || key == Key.Backspace && isSelected)
            Text = "";
        else if (key == Key.Backspace && text.Length > 0)
            Text = text[..^1];
        if (key is Key.Delete or Key.Backspace or Key.Left or Key.Right or Key.End)
            Select(false);
    }

    /// <summary>Shows the text, with a cursor at its end while the player types, unless all of it is selected.</summary>
    internal void ShowText()
    {
        if (Line is not null)
            Line.Text = IsEdited && !isSelected ? text + "|" : text;
    }

    void Set(string newText, bool raisesEvent)
    {
        if (text == newText)
            return;
        text = newText;
        ShowText();
        if (raisesEvent)
            Changed?.Invoke(text);
    }

    protected internal override void ActivityChanged(bool active)
    {
        if (!active)
            GiveUpTyping();
        base.ActivityChanged(active);
    }

    protected internal override void Detached()
    {
        GiveUpTyping();
        base.Detached();
    }

    /// <summary>Called when the field disappears. A text that the player is typing then doesn't count as entered.</summary>
    void GiveUpTyping()
    {
        textBefore = text;
        if (IsEdited)
            Host.Ui.Focus.Edited = null;
    }
}
