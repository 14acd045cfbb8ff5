namespace Streethaul.Shell;

/// <summary>Tells on its label what the graphics device can do.</summary>
public sealed class TessellationSupportedInfo : SceneComponent
{
    public Label? infoText;

    protected override void Wake() => infoText = Get<Label>();

    protected override void FirstFrame()
    {
        if (infoText is not null)
            infoText.Text = "Is tessellation supported: " + (GraphicsSettings.Of(Host).SupportsTessellation ? "Yes" : "No");
    }
}
