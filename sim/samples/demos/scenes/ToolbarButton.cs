namespace Streethaul.Sim.Samples.Demos;

/// <summary>A tab. The chosen one can't be pressed again.</summary>
public class ToolbarButton : SceneComponent
{
    public Toggle? toggle;
    public Label buttonText = null!;

    /// <summary>Marks a page on which something was changed.</summary>
    public Image indicator = null!;

    /// <summary>The next change comes from the code, not from the player.</summary>
    bool blocked;

    public void Initialize(string text, Action callback)
    {
        buttonText.Text = text;
        toggle!.ClearListeners();
        toggle.Changed += isOn =>
        {
            if (blocked)
                blocked = false;
            else if (isOn)
                callback();
            if (toggle.IsOn)
                toggle.Interactable = false;
        };
    }

    public void Select()
    {
        blocked = true;
        toggle!.IsOn = true;
    }

    public void Unselect()
    {
        if (!toggle.Exists())
            return;
        toggle.IsOn = false;
        toggle.Interactable = true;
    }

    public void SwitchIndicatorState(bool isOn)
    {
        if (indicator.Object.IsActive != isOn)
            indicator.Object.SetActive(isOn);
    }
}
