namespace Streethaul.Shell;

/// <summary>Shows on its label whether the graphics device supports tessellation.</summary>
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
