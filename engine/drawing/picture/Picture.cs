namespace Streethaul.Engine;

/// <summary>What one frame looks like, as plain data; reused from frame to frame.</summary>
public sealed class Picture
{
    public UiPicture? Ui;
}
