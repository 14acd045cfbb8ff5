namespace Streethaul.Ui;

/// <summary>Shows the name of a widget's key or gamepad button, whichever the player used last.</summary>
public sealed class KeyHint : SceneComponent
{
    public string Key = "", Button = "";

    /// <summary>
    /// The text while the player uses the mouse or a finger. If it is null, the mouse shows the key, and a finger nothing.
    /// </summary>
    public string? Pointer;

    InputDeviceKind? shown;

    /// <summary>Changes the names of key and button.</summary>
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
