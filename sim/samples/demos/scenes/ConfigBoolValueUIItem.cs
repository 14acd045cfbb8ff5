namespace Streethaul.Sim.Samples.Demos;

/// <summary>A setting that is on or off.</summary>
public class ConfigBoolValueUIItem : ConfigItemBase
{
    public Label valueNameText = null!;
    public Toggle toggle = null!;

    public void Initialize(string name, bool value, Action<bool> callback)
    {
        valueNameText.Text = name;
        toggle.IsOn = value;
        toggle.ClearListeners();
        toggle.Changed += callback;
    }

    public void Initialize(bool value) => toggle.IsOn = value;
}
