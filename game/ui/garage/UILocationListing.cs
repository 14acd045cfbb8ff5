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

    /// <summary>The time from which the player can move there, and the level that unlocks the city.</summary>
    public Label textWait = null!, textLevel = null!;
}

/// <summary>A list row for a city to which the player can move.</summary>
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
        References.imageCurrent.Object.SetActive(state == eLocationListingState.Current);
        References.textLevel.Object.SetActive(state == eLocationListingState.Locked);
        ShowWait(0);
    }

    /// <param name="seconds">Seconds until the company can move again.</param>
    public void ShowWait(float seconds)
    {
        var waits = State == eLocationListingState.Available && seconds > 0;
        References.imageAvailable.Object.SetActive(State == eLocationListingState.Available && !waits);
        References.textWait.Object.SetActive(waits);
        if (waits)
            References.textWait.Text = $"Available from {DateTime.Now.AddSeconds(seconds):HH:mm}";
    }
}
