/*
 * Presents a new company level and what it unlocks. OnEntering reads the old and the new level and
 * the unlocked things from the cache of collected levels, adds one row for each thing, and starts
 * PopLevelText. This routine swaps the old number for the new one, fades in the rows one after
 * another, and only at its end makes the continue button usable. Close clears the cache of the
 * collected mission and then closes the screen unless CannotClose is set.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Streethaul.Ui;

public sealed class UICompanyLevelUpRefs : UIReferences
{
    public CanvasGroup generalFadeGroup = null!;

    public Label tmp_textCompanyLevelUp = null!,
        tmp_textNextLevelText = null!,
        tmp_textPlayerLevelText = null!,
        tmp_textContinueText = null!;

    public Button buttonContinue = null!;
    public CanvasGroup buttonContinueCanvasGroup = null!;
    public SceneObject rewardsList = null!;
    public RectTransform rewardsListContent = null!;
    public Template rewardsListItemTemplate = null!;
    public List<UICompanyLevelUpRewardItem> spawnedListItems = [];
    public Confetti confettiBlast = null!;
}

/// <summary>Shows the company's new level and what it unlocks.</summary>
public sealed class UICompanyLevelUp : UIElement<UICompanyLevelUpRefs>
{
    /// <summary>
    /// All in seconds. ListStart counts from the start of PopLevelText. With 3 rows, they start to
    /// fade in at 2.334, 2.668 and 3.002, and the button at 3.336.
    /// </summary>
    const float ListStart = 2.334f, RowDelay = 0.334f, ButtonFade = 0.334f;

    /// <summary>Whether the company has a new level that the player hasn't been shown yet.</summary>
    public static bool IsDue => Player.levelData.LevelBeforeRise > 0;

    public override void SetCallbacks() => References.buttonContinue.AddButtonCallback(Close);

    public override void OnEntering()
    {
        var cache = Game.gameCache.GetCache<LevelCollectCache>(ePlayerDataCache.CollectLevelCache)!;
        References.generalFadeGroup.Alpha = 0;
        References.buttonContinueCanvasGroup.Alpha = 0;
        References.buttonContinueCanvasGroup.Interactable = false;
        References.tmp_textPlayerLevelText.Text = Number(cache.oldLevel);
        References.tmp_textNextLevelText.Text = cache.newLevel < Player.Levels.Player_GetMaxLevel()
            ? Game_Static.NEXT_LEVEL_AT + Player.Levels.Player_ToNextLevelTotalXP() : Game_Static.HIGHEST_LEVEL;
        // Marks the level as shown: IsDue is false from here on.
        Player.levelData.LevelBeforeRise = 0;
        foreach (var action in cache.newGarageActionUnlocked)
            AddRow(eReward.GarageOperationUnlock, GameLocalization.GetLocalization(action));
        foreach (var paint in cache.newPaintUnlocked)
            AddRow(eReward.Paint, GameLocalization.GetLocalization(paint));
        foreach (var location in cache.newLocationUnlocked)
            AddRow(eReward.Location, LocationData.Location_GetDefinition(location)?.locationName ?? location.ToString());
        if (References.spawnedListItems.Count == 0)
            References.rewardsList.SetActive(false);
        // The element is still inactive here, so it can't run routines of its own.
        Game.StartRoutine(PopLevelText(cache.newLevel));
        TutorialHint.Complete(eTutorialStep.FirstCompanyLevelUp);
    }

    static string Number(int value) => value.ToString(CultureInfo.InvariantCulture);

    void AddRow(eReward kind, string name)
    {
        var row = Game.helperOperations.Instantiate<UICompanyLevelUpRewardItem>(
            References.rewardsListItemTemplate,
            References.rewardsListContent.Transform)!;
        row.Initialize(kind, GameLocalization.GetLocalization(kind), name);
        References.spawnedListItems.Add(row);
    }

    IEnumerator PopLevelText(int newLevel)
    {
        var helper = Game.helperOperations;
        var level = References.tmp_textPlayerLevelText;
        var refs = References;
        var rows = refs.spawnedListItems.Count;
        helper.Run(helper.AlphaItIn(alpha => refs.generalFadeGroup.Alpha = alpha, 0.1667f));
        // The number grows to 1.334, and the callback then brings it back to 1. It is still the
        // old level that pops.
        helper.Run(
            helper.ScaleItTo(level.Transform, 1.334f, 0.2f, 1, null, () => helper.Run(helper.ScaleItTo(level.Transform, 1, 0.1667f))));
        yield return helper.Wait(1.1667f);
        // The routine belongs to Game and runs on when the element is gone, so this must be
        // checked after a wait, before the widgets are touched.
        if (!this.Exists())
            yield break;
        level.Text = Number(newLevel);
        refs.confettiBlast.Play();
        // Waits only for the rest, about 1.167 seconds, because ListStart includes the wait above.
        yield return helper.Wait(ListStart - 1.1667f);
        if (!this.Exists())
            yield break;
        for (var i = 0; i < rows; i++)
            refs.spawnedListItems[i].FadeIn(0.5f, i * RowDelay);
        // The last row starts one RowDelay before this wait ends and takes 0.5 seconds, so the
        // button begins to appear while that row is still fading. Without rows the wait is zero.
        yield return helper.Wait(rows * RowDelay);
        yield return helper.AlphaItIn(alpha => refs.buttonContinueCanvasGroup.Alpha = alpha, ButtonFade);
        refs.buttonContinueCanvasGroup.Interactable = true;
    }

    public void Close()
    {
        Game.gameCache.GetCache<MissionCollectCache>(ePlayerDataCache.CollectMissionCache)!.Clear();
        if (!CannotClose)
            Screens.UI_CloseElement(eUIType.CompanyLevelUp);
    }
}
