namespace Streethaul.Ui;

/// <summary>Base class of the objects through which a screen's code reaches its widgets. The screen's template sets the fields.</summary>
public abstract class UIReferences : SceneComponent
{
    public Transform T = null!;

    /// <summary>Fades the whole screen.</summary>
    public CanvasGroup canvasGroup = null!;
}
