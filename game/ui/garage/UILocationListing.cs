namespace Streethaul.Ui;

public enum eLocationListingState
{
    Locked,
    Available,
    Current,
}

public sealed class UILocationListingRefs : UIReferences
{
    public Button buttonLocationListingChangeButton = null!;
    public Label tmp_textLocationName = null!;
    public CanvasGroup canvasGroupContent = null!;
    public Graphic imageCurrent = null!, imageAvailable = null!, imageLocked = null!;
}

/// <summary>A city to move to.</summary>
public sealed class UILocationListing : UIElement<UILocationListingRefs>
{
    const float LockedAlpha = 0.2f;

    public eLocation Location;

    public eLocationListingState State { get; set; }

    public void SetState(eLocationListingState state)
    {
        State = state;
        References.canvasGroupContent.Alpha = state == eLocationListingState.Locked ? LockedAlpha : 1;
        References.imageLocked.Object.SetActive(state == eLocationListingState.Locked);
        References.imageAvailable.Object.SetActive(state == eLocationListingState.Available);
        References.imageCurrent.Object.SetActive(state == eLocationListingState.Current);
    }
}
