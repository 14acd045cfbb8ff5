/*
 * Works through the queue of newly unlocked things. OnEntering fades in the screen and calls
 * CheckCacheAndShow, which takes one record out of the queue and passes it to ShowUnlocked to fill
 * the widgets and fade them in. The continue button fades them out and calls CheckCacheAndShow
 * again, until the queue is empty and Close fades out the whole screen.
 */
namespace Streethaul.Ui;

public sealed class UIUnlockedNewRefs : UIReferences
{
    public Label tmp_textUnlockedTitle = null!, tmp_textUnlockedDetails = null!;
    public Image imageUnlockedThumbnail = null!;
    public Button buttonContinue = null!;

    public CanvasGroup canvasGroupHeader = null!,
        canvasGroupThumbnail = null!,
        canvasGroupUnlockedDetails = null!,
        canvasGroupContinue = null!;
}

/// <summary>Shows what was newly unlocked, one thing at a time.</summary>
public sealed class UIUnlockedNew : UIElement<UIUnlockedNewRefs>
{
    const float GroupFade = 0.25f, PopupFade = 0.4f;

    static GameHelperOperations Helper => Game.helperOperations;
    static NewUnlockedCache Cache => Game.gameCache.GetCache<NewUnlockedCache>(ePlayerDataCache.NewUnlockedCache)!;

    /// <summary>
    /// HideAll and PlayHideAllAnimation go through this list. A group added here also needs its own
    /// FadeIn in PlayEnterAnimation, or it stays invisible.
    /// </summary>
    CanvasGroup[] Groups =>
        [
            References.canvasGroupHeader,
            References.canvasGroupThumbnail,
            References.canvasGroupUnlockedDetails,
            References.canvasGroupContinue
        ];

    public override void Initialize() => HideAll();

    public override void SetCallbacks() => References.buttonContinue.AddButtonCallback(() =>
    {
        // A second click would skip the next thing.
        References.buttonContinue.Interactable = false;
        // The next record is only taken when the groups have faded out, so the player doesn't see
        // the texts and the picture change.
        PlayHideAllAnimation(CheckCacheAndShow);
    });

    public override void OnEntering()
    {
        HideAll();
        Helper.Run(Helper.AlphaItIn(alpha => References.canvasGroup.Alpha = alpha, PopupFade));
        CheckCacheAndShow();
    }

    void HideAll()
    {
        References.canvasGroup.Alpha = 0;
        foreach (var group in Groups)
            group.Alpha = 0;
    }

    void CheckCacheAndShow()
    {
        // Taking a record out consumes it, so it isn't shown a second time.
        if (Cache.unlocked.TryDequeue(out var next))
            ShowUnlocked(next);
        else
            Close();
    }

    void ShowUnlocked(NewUnlocked record)
    {
        // Undoes the lock that the click on the previous thing has set.
        References.buttonContinue.Interactable = true;
        // UnlockedValue is a plain number whose meaning depends on newUnlocked: it is cast to
        // eLocation or eTruckPaint, or compared with an eGarageAction.
        switch (record.newUnlocked)
        {
            case eReward.Location:
                var city = LocationData.Location_GetDefinition((eLocation)record.UnlockedValue)?.locationName ?? "";
                Fill(
                    TextureData.Texture_GetIconSprite(eIconType.LocationIcon),
                    Color.White,
                    city,
                    string.Format(Game_Static.LOCATION_UNLOCKED_DETAILS, city));
                break;
            case eReward.Paint:
                var paint = (eTruckPaint)record.UnlockedValue;
                // The paint's colour tints the picture; white stands in if the paint has no
                // definition.
                Fill(TextureData.Texture_GetPaintSprite(paint), TruckPaintData.TruckPaint_GetDefinition(paint)?.color ?? Color.White,
                    GameLocalization.GetLocalization(paint), Game_Static.PAINT_UNLOCKED_DETAILS);
                break;
            case eReward.GarageOperationUnlock when record.UnlockedValue == (int)eGarageAction.PowerWash:
                Fill(TextureData.Texture_GetIconSprite(eIconType.PowerWashIcon), References.imageUnlockedThumbnail.Color,
                    GameLocalization.GetLocalization(eGarageAction.PowerWash), Game_Static.POWERWASH_UNLOCKED_DETAILS);
                break;
        }
        PlayEnterAnimation();
    }

    void Fill(Sprite? picture, Color color, string title, string details)
    {
        References.imageUnlockedThumbnail.Sprite = picture;
        References.imageUnlockedThumbnail.Color = color;
        References.tmp_textUnlockedTitle.Text = title;
        References.tmp_textUnlockedDetails.Text = details;
    }

    void PlayEnterAnimation()
    {
        // The delays all count from the same moment, not from each other. The button comes last
        // and is fully visible after 2.25 seconds.
        FadeIn(References.canvasGroupHeader, 0.85f);
        FadeIn(References.canvasGroupThumbnail, 0.85f);
        FadeIn(References.canvasGroupUnlockedDetails, 1.2f);
        FadeIn(References.canvasGroupContinue, 2);
    }

    static void FadeIn(CanvasGroup group, float delay) =>
        Helper.RunDelayed(delay, () => Helper.Run(Helper.AlphaItIn(alpha => group.Alpha = alpha, GroupFade)));

    void PlayHideAllAnimation(Action onEnd)
    {
        foreach (var group in Groups)
            Helper.Run(Helper.AlphaItOut(alpha => group.Alpha = alpha, GroupFade));
        // Waits exactly as long as the fades above take. Both must use the same duration, or onEnd
        // would run while the groups are still visible.
        Helper.RunDelayed(GroupFade, onEnd);
    }

    void Close()
    {
        // The element is closed in the callback at the end of the fade; closing it at once would
        // cut the fade off. The cache is cleared without waiting for that.
        Helper.Run(Helper.AlphaItOut(
            alpha => References.canvasGroup.Alpha = alpha,
            PopupFade,
            null,
            () => Screens.UI_CloseElement(eUIType.UnlockNew)));
        Cache.Clear();
    }
}
