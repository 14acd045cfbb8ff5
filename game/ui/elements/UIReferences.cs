namespace Streethaul.Ui;

/// <summary>Base of the holders through which a screen's code reaches its widgets; the screen's template fills them.</summary>
public abstract class UIReferences : SceneComponent
{
    public Transform T = null!;

    /// <summary>What fades the whole screen.</summary>
    public CanvasGroup canvasGroup = null!;
}
