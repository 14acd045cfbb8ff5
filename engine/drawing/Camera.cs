namespace Streethaul.Engine;

/// <summary>Sees the world from its object's placement along +z.</summary>
public class Camera : SceneComponent
{
    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView = 50;
    public bool IsOrthographic;

    /// <summary>Half the height of the picture in metres, when orthographic.</summary>
    public float OrthographicSize = 100;
    public float Near = 0.2f;
    public float Far = 1500;

    /// <summary>Bits by layer number.</summary>
    public int LayerMask = Layers.Everything & ~(1 << Layers.Minimap);

    /// <summary>Null draws to the window.</summary>
    public Texture? Target;

    /// <summary>Null shows the sky.</summary>
    public Color? Background;

    /// <summary>Off: draws only in frames that call <see cref="DrawOnce"/>.</summary>
    public bool DrawsEveryFrame = true;

    internal bool IsAskedToDraw { get; set; }

    public void DrawOnce() => IsAskedToDraw = true;
}
