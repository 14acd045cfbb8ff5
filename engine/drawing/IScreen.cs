namespace Streethaul.Engine;

/// <summary>Reads back what the player sees. It is a service of the host if there is a window.</summary>
public interface IScreen
{
    /// <summary>The picture that was shown last, in the size of the screen.</summary>
    Texture Read();
}
