namespace Streethaul.Ui;

public sealed class UIGarageRefs : UIReferences
{
    public Toggle toggleWash = null!, togglePaint = null!;
    public CanvasGroup canvasGroupStats = null!, canvasGroupPaint = null!;
    public Label tmp_textStockHeadline = null!;
    public Template paintListingItem = null!;
    public RectTransform PaintListingGrid = null!;
    public RectTransform rectTransformTutorialWash = null!, rectTransformTutorialPaint1 = null!, rectTransformTutorialPaint2 = null!;
    public TruckStats truckStats = null!;

    /// <summary>The level that unlocks the wash.</summary>
    public Label textWashLevel = null!;

    // ---- no function yet, so a template may leave them out ----

    public Toggle? toggleParts, toggleModify, toggleInterior;
    public Slider? sliderHue, sliderSaturation, sliderBrightness, sliderMetallic, sliderGloss;
}

/// <summary>The garage's page for the truck, with its values, the wash and its paint.</summary>
public sealed class UIGarage : UIElement<UIGarageRefs>
{
    const int Stats = 0, Paint = 1;

    readonly UIPaintListing[] paintListingElements = new UIPaintListing[(int)eTruckPaint.Count];
    CanvasGroup[] garageSubfunctionGroups = [];

    public override void Initialize()
    {
        garageSubfunctionGroups = [References.canvasGroupStats, References.canvasGroupPaint];
        var group = new ToggleGroup();
        for (var paint = (eTruckPaint)0; paint < eTruckPaint.Count; paint++)
        {
            var row = Game.helperOperations.Instantiate<UIPaintListing>(
                References.paintListingItem,
                References.PaintListingGrid.Transform)!;
            row.References.togglePaintListing.Group = group;
            row.References.imagePaintIcon.Sprite = TextureData.Texture_GetPaintSprite(paint);
            row.References.imagePaintIcon.Color = TruckPaintData.TruckPaint_GetDefinition(paint)?.color ?? Color.White;
            row.References.tmp_textPaintName.Text = GameLocalization.GetLocalization(paint);
            paintListingElements[(int)paint] = row;
        }
    }

    public override void SetCallbacks()
    {
        References.toggleWash.AddToggleCallback(ToggleWash);
        References.togglePaint.AddToggleCallback(TogglePaint);
        for (var i = 0; i < paintListingElements.Length; i++)
        {
            var paint = (eTruckPaint)i;
            paintListingElements[i].References.togglePaintListing.AddToggleCallback(isOn =>
            {
                if (isOn)
                    ApplyPaint(paint);
            });
        }
    }

    public override void OnEntering()
    {
        References.togglePaint.SetWithoutEvent(false);
        var canWash = Player.GarageActionsOperations.IsUnlocked(eGarageAction.PowerWash);
        References.toggleWash.Interactable = canWash;
        References.textWashLevel.Text = canWash ? "" : UIMain.UnlockText(eReward.GarageOperationUnlock, (int)eGarageAction.PowerWash);
        garageSubfunctionGroups.EnableAllBut(Stats);
        Refresh();
        for (var i = 0; i < paintListingElements.Length; i++)
            ShowPaint(paintListingElements[i].References, (eTruckPaint)i);
    }

    static void ShowPaint(UIPaintListingRefs row, eTruckPaint paint)
    {
        var isUnlocked = Player.GeneralOperations.Player_HasUnlockedPaint(paint);
        row.imageLockedCover.Object.SetActive(!isUnlocked);
        row.imageLockedIcon.Object.SetActive(!isUnlocked);
        row.textLevel.Text = isUnlocked ? "" : UIMain.UnlockText(eReward.Paint, (int)paint);
        row.togglePaintListing.Interactable = isUnlocked;
        row.togglePaintListing.SetWithoutEvent(Player.Trucks.Truck_GetActiveTruckPaint() == paint);
    }

    public override void UpdateElement(float dt) => References.truckStats.Follow(Player);

    public override void Refresh()
    {
        // The wash also closes by its own button. The toggle must be off then, so that the next press opens the wash again.
        References.toggleWash.SetWithoutEvent(false);
        References.truckStats.Show(Player);
        // The hint also appears if the player has left the wash too early, because the tutorial waits for a clean truck.
        var tutorial = Player.TutorialOperations;
        References.rectTransformTutorialWash.Object.SetActive(
            tutorial.Tutorial_IsStepReached(eTutorialStep.PowerWashing_Garage_2)
            && !tutorial.Tutorial_IsStepComplete(eTutorialStep.PowerWashing_Garage_5));
        TutorialHint.ShowOn(eTutorialStep.PaintChange_1, References.rectTransformTutorialPaint1);
        TutorialHint.ShowOn(eTutorialStep.PaintChange_2, References.rectTransformTutorialPaint2);
    }

    void ToggleWash(bool isOn)
    {
        if (isOn && Screens.IsPageChanging)
        {
            References.toggleWash.SetWithoutEvent(false);
            return;
        }
        TutorialHint.Complete(eTutorialStep.PowerWashing_Garage_2, References.rectTransformTutorialWash);
        if (isOn)
            Screens.UI_ShowElement(eUIType.Wash, false);
        else
            Screens.UI_CloseElement(eUIType.Wash);
    }

    void TogglePaint(bool isOn)
    {
        TutorialHint.Complete(eTutorialStep.PaintChange_1, References.rectTransformTutorialPaint1);
        TutorialHint.ShowOn(eTutorialStep.PaintChange_2, References.rectTransformTutorialPaint2);
        ShowGarageSubGroup(Paint, isOn);
    }

    public void ShowGarageSubGroup(int index, bool toggle) => garageSubfunctionGroups.EnableAllBut(toggle ? index : Stats);

    void ApplyPaint(eTruckPaint paint)
    {
        Player.Trucks.Truck_SetActiveTruckPaint(paint);
        if (TutorialHint.Complete(eTutorialStep.PaintChange_2, References.rectTransformTutorialPaint2))
            Screens.Screen_GarageHud?.Refresh();
    }
}
