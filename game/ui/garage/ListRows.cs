namespace Streethaul.Ui;

/// <summary>
/// A row in the list of jobs. Like the row for a paint, it has no code of its own: its screen fills it and reacts to its button.
/// </summary>
public sealed class UIJobListing : UIElement<UIJobListingRefs>;

public sealed class UIJobListingRefs : UIReferences
{
    public Button jobListingButton = null!;
    public Label tmp_textJobTitle = null!;
    public Image imageActive = null!, imageComplete = null!, imageCargoIcon = null!, imageCargoTypeIcon = null!;
    public Label tmp_textCargoTypeName = null!;

    /// <summary>What the job pays, and how far the drive is.</summary>
    public Label textPay = null!;
}

public sealed class UIPaintListing : UIElement<UIPaintListingRefs>;

public sealed class UIPaintListingRefs : UIReferences
{
    public Toggle togglePaintListing = null!;
    public Image imagePaintIcon = null!, imageLockedCover = null!, imageLockedIcon = null!, imageSelected = null!;
    public Label tmp_textPaintName = null!;

    /// <summary>The level that unlocks a locked paint.</summary>
    public Label textLevel = null!;
}
