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

    /// <summary>How long the player has to wait before moving there.</summary>
    public Label textWait = null!;

    /// <summary>The level that unlocks the city.</summary>
    public Label textLevel = null!;
}

/// <summary>A row in the list of cities. It tells whether the player can move there.</summary>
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
            References.textWait.Text = "Available in " + Duration(seconds);
    }

    /// <summary>
    /// Rounded up. The row can't name the time of day at which the wait ends, because the wait doesn't get shorter while the game is
    /// paused.
    /// </summary>
    static string Duration(float seconds)
    {
        var minutes = (int)MathF.Ceiling(seconds / 60);
        return minutes > 60 ? $"{(minutes + 59) / 60} hours" : $"{minutes} min";
    }
}
