namespace Streethaul.Ui;

/// <summary>Darkens what lies behind a dialog. A press on it closes the dialog.</summary>
public sealed class UIClickShield
{
    public required CanvasGroup canvasGroup;
    public required Button Button;
    public bool isActive;

    public void SetVisible(bool visible, float alpha)
    {
        isActive = visible;
        canvasGroup.BlocksPointer = canvasGroup.Interactable = visible;
        canvasGroup.Alpha = visible ? alpha : 0;
    }
}
