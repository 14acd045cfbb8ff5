namespace Streethaul.Engine;

/// <summary>What the player sees; a service of the host where there is a window.</summary>
public interface IScreen
{
    /// <summary>The picture shown last, with the screen's width and height.</summary>
    Texture Read();
}
