/*
 * Shows how the active mission ended and collects it when the player continues. OnEntering chooses
 * MissionComplete or MissionFailed by isCompleted, and both fill the shared widgets through
 * ShowResult, SetExperience and SetDetails. The screen itself only displays values; the mission is
 * collected in FinalizeMission, which compares the level before and after and then hands over to
 * the next screen or the garage.
 */
using System.Globalization;

namespace Streethaul.Ui;

public sealed class UIMissionEndRefs : UIReferences
{
    public Label tmp_textResultText = null!;
    public RectTransform rectTransformPayment = null!;
    public Label tmp_textPaymentValue = null!, tmp_textDamageValue = null!, tmp_textEarnedTotalCashValue = null!;
    public Label tmp_textCurrentLevelValue = null!, tmp_textCurrentExperienceValue = null!, tmp_textEarnedExperienceValue = null!;
    public Slider sliderExperience = null!;
    public Label tmp_textTimeValue = null!, tmp_textDistanceValue = null!, tmp_textDifficultyValue = null!;
    public Button buttonContinue = null!;

    /// <summary>Tells why there is no payment.</summary>
    public Label textFailure = null!;

    /// <summary>Shown instead of the damage if there is none.</summary>
    public Label textNoDamage = null!;
}

/// <summary>The result of a drive. The button collects the reward, and leads to the screen for a new level or back to the garage.</summary>
public sealed class UIMissionEnd : UIElement<UIMissionEndRefs>
{
    public static readonly Color CompleteColor = Color.Hex("#B4DEA6"), FailedColor = Color.Hex("#E5484D");

    public override void SetCallbacks() => References.buttonContinue.AddButtonCallback(FinalizeMission);

    public override void OnEntering()
    {
        // Without an active mission the widgets keep the content that they have.
        if (Player.Missions.Mission_GetActive() is not { } mission)
            return;
        if (mission.isCompleted)
            MissionComplete(mission);
        else
            MissionFailed(mission);
    }

    void MissionComplete(Mission mission)
    {
        var reward = Player.Missions.Mission_GetRewardValue(mission, eReward.Cash);
        // Missing stats count as a drive without damage.
        var penalty = mission.stats?.cashRewardPenalty ?? 0;
        ShowResult("Job Complete", CompleteColor, isPaid: true);
        References.tmp_textPaymentValue.Text = "+" + reward;
        References.tmp_textDamageValue.Text = "-" + penalty;
        References.tmp_textDamageValue.Color = penalty > 0 ? FailedColor : CompleteColor;
        // The same test, once reversed, drives both labels, so exactly one of them is visible.
        References.tmp_textDamageValue.Object.SetActive(penalty > 0);
        References.textNoDamage.Object.SetActive(penalty <= 0);
        // A penalty may exceed the reward: 500 - 620 is shown as -120, which is why the sign comes
        // from WithPlus here and isn't fixed.
        References.tmp_textEarnedTotalCashValue.Text = WithPlus(reward - penalty);
        SetExperience(Player.Missions.Mission_GetRewardValue(mission, eReward.XP));
        SetDetails(mission);
    }

    void MissionFailed(Mission mission)
    {
        ShowResult("Job Failed", FailedColor, isPaid: false);
        References.textFailure.Text = Reason(mission.lastTerminationTrigger) + "\nThe job stays on offer.";
        // Zero earned points leave the level and the bar at the player's present state.
        SetExperience(0);
        SetDetails(mission);
    }

    static string Reason(eMissionTerminationTrigger trigger) => trigger switch
    {
        eMissionTerminationTrigger.TimerEnd => "The deadline has passed.",
        eMissionTerminationTrigger.KillzoneTrigger => "The truck was lost.",
        eMissionTerminationTrigger.PlayerManualTrigger => "You returned without delivering.",
        _ => "The load did not arrive.",
    };

    void ShowResult(string text, Color color, bool isPaid)
    {
        References.tmp_textResultText.Text = text;
        References.tmp_textResultText.Color = color;
        // The payment block and the failure text take turns, so a failed job shows no amounts, and
        // MissionFailed needn't fill them.
        References.rectTransformPayment.Object.SetActive(isPaid);
        References.textFailure.Object.SetActive(!isPaid);
    }

    /// <summary>
    /// A negative number brings its own sign: 350 becomes "+350", 0 becomes "+0" and -120 stays
    /// "-120".
    /// </summary>
    static string WithPlus(int value) => value >= 0 ? "+" + value : value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Shows the experience with the points of this job, although they are only collected when the button is pressed.</summary>
    void SetExperience(int earned)
    {
        References.tmp_textEarnedExperienceValue.Text = "+" + earned;
        LevelProgress.Of(Player.Levels, Player.Levels.Player_GetXP() + earned)
            .Show(References.tmp_textCurrentLevelValue, References.tmp_textCurrentExperienceValue, References.sliderExperience);
    }

    void SetDetails(Mission mission)
    {
        // Missing stats and a time below one second both end up as a dash.
        var seconds = mission.stats?.secondsLeft ?? 0;
        References.tmp_textTimeValue.Text = seconds < 1 ? "-" : $"{seconds / 60}m {seconds % 60}s";
        References.tmp_textDistanceValue.Text = mission.totalDistance > 0 ? FormatDistance(mission.totalDistance) : "-";
        References.tmp_textDifficultyValue.Text = mission.Data?.difficulty.ToString() ?? "-";
    }

    /// <summary>
    /// Metres are rounded to whole numbers, kilometres to one decimal: 850.4 gives "850m" and 12345
    /// gives "12.3km". The invariant culture keeps the point as the decimal separator in every
    /// language.
    /// </summary>
    public static string FormatDistance(float metres) => metres >= 1000
        ? (metres / 1000).ToString("0.0", CultureInfo.InvariantCulture) + "km"
        : (int)MathF.Round(metres) + "m";

    void FinalizeMission()
    {
        // Must be read before the mission is collected, since a rise is only noticed by comparing
        // the two levels.
        var old = Player.Levels.Player_GetLevel();
        Player.Missions.Mission_CollectActive();
        var level = Player.Levels.Player_GetLevel();
        // A rise by several levels is logged once, with the level reached: from 4 to 6 there is
        // one event with 6.
        if (level > old)
            Game.loggingOperations.LogEvent(ePlayerEvent.CompanyLevelUp, level);
        // IsDue is read after the collection, not when the screen opened. If no new level is due,
        // the list of screens is empty. The callback does nothing if there is no garage manager.
        Screens.UI_ShowElementsInSequence(() => GarageStateManager.instance?.StartGarageStateTransition(GarageState.Idle),
            UICompanyLevelUp.IsDue ? [eUIType.CompanyLevelUp] : []);
    }
}
