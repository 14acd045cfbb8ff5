namespace Streethaul.Sim.Samples.Demos;

/// <summary>The tab of a page. The selected tab can't be clicked.</summary>
public class ToolbarButton : SceneComponent
{
    public Toggle? toggle;
    public Label buttonText = null!;

    /// <summary>Marks the tab of a page on which a setting was changed.</summary>
    public Image indicator = null!;

    /// <summary>Whether the toggle's next change comes from the code. The callback isn't called then.</summary>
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
