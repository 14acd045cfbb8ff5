namespace Streethaul.Ui;

/// <summary>Names the key or the gamepad button for a widget, whichever the player used last.</summary>
public sealed class KeyHint : SceneComponent
{
    public string Key = "", Button = "";

    /// <summary>For the mouse; null names the key there too.</summary>
    public string? Pointer;

    InputDeviceKind? shown;

    /// <summary>Shows other words from now on.</summary>
    public void Change(string key, string button)
    {
        Key = key;
        Button = button;
        shown = null;
    }

    protected override void EachFrame()
    {
        if (shown == Host.Input.LastUsed)
            return;
        shown = Host.Input.LastUsed;
        Get<Label>()!.Text = shown switch
        {
            InputDeviceKind.Gamepad => Button,
            InputDeviceKind.Mouse => Pointer ?? Key,
            InputDeviceKind.Touch => Pointer ?? "",
            _ => Key,
        };
    }
}
