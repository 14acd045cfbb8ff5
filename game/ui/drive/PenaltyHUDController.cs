/*
 * Tracks the cash reward of the active mission and reacts to each penalty that the collision
 * handler reports. Turning on reads the reward and the penalty so far, draws them without
 * animation and subscribes; turning off unsubscribes and restores the bar. A report updates the
 * bar and text first, then shakes the phone and slides in a message. Phone and message use
 * separate groups of tweens, so that each can be restarted without cancelling the other.
 */
using System.Globalization;
using System.Numerics;

namespace Streethaul.Ui;

/// <summary>Shows how much of the reward is left. After a collision, a drawing of a phone shakes, and an angry message appears.</summary>
public sealed class PenaltyHUDController : TweeningSceneComponent
{
    public const float MESSAGE_TRANSFORM_ANIMATION_OFFSET = -150;
    const int Shakes = 6;

    static readonly string[] angryMessageStartTexts =
    [
        StringHelper.PENALTY_MESSAGE_START_WATCH_IT,
        StringHelper.PENALTY_MESSAGE_START_DAMN,
        StringHelper.PENALTY_MESSAGE_START_SERIOUSLY,
        StringHelper.PENALTY_MESSAGE_START_WATCH_OUT,
        StringHelper.PENALTY_MESSAGE_START_MY_TRUCK,
        StringHelper.PENALTY_MESSAGE_START_CAREFUL,
    ];

    /// <summary>
    /// Must stay above the list that is filtered from it, because static initializers run in
    /// textual order.
    /// </summary>
    static readonly string[] angryMessageMiddleTexts =
    [
        StringHelper.PENALTY_MESSAGE_MID_SCRATCHED_PAINT, StringHelper.PENALTY_MESSAGE_MID_LEAVE_A_MARK,
        StringHelper.PENALTY_MESSAGE_MID_WRECKING_IT, StringHelper.PENALTY_MESSAGE_MID_COST_YOU,
    ];

    /// <summary>Texts for collisions that cost nothing more.</summary>
    static readonly string[] freeMessageMiddleTexts =
        Array.FindAll(angryMessageMiddleTexts, static text => text != StringHelper.PENALTY_MESSAGE_MID_COST_YOU);

    public RectTransform rewardFillRect = null!;
    public Label rewardText = null!;
    public CanvasGroup phoneScreen = null!;
    public RectTransform phoneTransform = null!;
    public Label messageText = null!;
    public CanvasGroup messageCanvas = null!;
    public RectTransform messageTransform = null!;
    public float messageDuration = 2;

    /// <summary>In degrees.</summary>
    public float phoneShakeStrength = 2;

    /// <summary>
    /// The shown penalty is the total at the last update. OnPenalty subtracts it from the new total
    /// to get the cost of one collision.
    /// </summary>
    float initialRewardAmount, initialBarWidth, shownPenalty;
    Vector2 messageStartPos;
    CollisionPenaltyHandler? handler;

    protected override void TurnedOn()
    {
        var mission = Game.Instance.Player?.Missions.Mission_GetActive();
        // Without a mission the reward is 0, which UpdateRewardUI shows as an empty bar and "0/0".
        initialRewardAmount = mission is null ? 0 : Game.Instance.Player!.Missions.Mission_GetRewardValue(mission, eReward.Cash);
        // The present width counts as the full bar. TurnedOff has to put it back, or the next
        // start would measure a bar that is already shortened.
        initialBarWidth = rewardFillRect.SizeDelta.X;
        messageStartPos = Vector2.Zero;
        SetInitialVisuals(mission?.stats?.cashRewardPenalty ?? 0);
        // Kept in a field so that TurnedOff unsubscribes from this same object, even if Instance
        // has changed by then.
        handler = CollisionPenaltyHandler.Instance;
        if (handler is not null)
            handler.OnPenaltyApplied += OnPenalty;
    }

    protected override void TurnedOff()
    {
        base.TurnedOff();
        rewardFillRect.SizeDelta = rewardFillRect.SizeDelta with { X = initialBarWidth };
        if (handler is not null)
            handler.OnPenaltyApplied -= OnPenalty;
        handler = null;
    }

    void SetInitialVisuals(float totalPenalty)
    {
        CancelAllTweens();
        UpdateRewardUI(totalPenalty);
        HideMessage();
        phoneScreen.Alpha = phoneTransform.Rotation = 0;
    }

    void HideMessage()
    {
        messageCanvas.Alpha = 0;
        messageTransform.AnchoredPosition = new Vector2(MESSAGE_TRANSFORM_ANIMATION_OFFSET, 0);
    }

    void OnPenalty(float penaltyValue, float totalPenalty)
    {
        // Must come before UpdateRewardUI, which overwrites the shown penalty. If the total goes
        // from 40 to 55, this collision took 15; if the total stays the same, it took 0.
        var taken = totalPenalty - shownPenalty;
        UpdateRewardUI(totalPenalty);
        PlayPhoneFeedback(penaltyValue);
        ShowMessage(taken);
    }

    void UpdateRewardUI(float totalPenalty)
    {
        shownPenalty = totalPenalty;
        var remaining = initialRewardAmount - totalPenalty;
        // The check avoids dividing by zero. With a reward of 400 and a penalty of 100, the share
        // is 0.75 and the text reads "300/400".
        var share = initialRewardAmount > 0 ? Math.Clamp(remaining / initialRewardAmount, 0, 1) : 0;
        rewardFillRect.SizeDelta = rewardFillRect.SizeDelta with { X = share * initialBarWidth };
        rewardText.Text = string.Format(CultureInfo.InvariantCulture, "{0}/{1}", MathF.Round(remaining), initialRewardAmount);
    }

    void PlayPhoneFeedback(float penaltyValue)
    {
        CancelStandardTweens();
        // Penalties up to 5 shake with the plain strength, and from 15 on with three times as
        // much. A penalty of 10 gives 4 degrees at the default strength of 2.
        var degrees = phoneShakeStrength * Math.Clamp(penaltyValue / 5, 1, 3);
        // Each call tilts the phone to the other side and picks an alpha from 0.75 to 1, so it
        // flickers. Completion hides it and sets it upright.
        AddTweenID(false, Host.Tweens.Start(Object, 0.25f, _ =>
        {
            phoneTransform.Rotation = degrees;
            degrees = -degrees;
            phoneScreen.Alpha = 0.75f + 0.25f * Random.Shared.NextSingle();
        }).SetRepeat(Shakes).OnComplete(() => phoneScreen.Alpha = phoneTransform.Rotation = 0));
    }

    /// <summary>
    /// Shows a message about a collision. All collisions together cost no more than a part of the reward. Once that part is lost, the
    /// message is shown without its last line, which tells the amount.
    /// </summary>
    void ShowMessage(float taken)
    {
        // Stops the tweens of an earlier message, which would otherwise move and fade the new one.
        CancelSpecialTweens();
        var middleTexts = taken > 0 ? angryMessageMiddleTexts : freeMessageMiddleTexts;
        var message = string.Format(CultureInfo.InvariantCulture, StringHelper.PENALTY_MESSAGE_FORMAT,
            angryMessageStartTexts.GetRandom(), middleTexts.GetRandom(), MathF.Round(taken));
        // Cutting at the last line break drops the amount. The format must therefore contain a
        // line break, as LastIndexOf would otherwise return -1 and the range would throw.
        messageText.Text = taken > 0 ? message : message[..message.LastIndexOf('\n')];
        HideMessage();
        TweenAlphaCanvas(messageCanvas, 1, 0.25f, 0, isSpecialTween: true, easeType: Ease.QuadOut);
        TweenMoveAnchored(messageTransform, 0, 0.25f, messageStartPos, isSpecialTween: true, easeType: Ease.BackOut);
        // The delay begins together with the slide-in, so at the defaults the message stands still
        // for about 1.75 of the 2 seconds.
        TweenDelayedCall(
            Object,
            messageDuration,
            () => TweenAlphaCanvas(messageCanvas, 0, 0.1667f, 0, isSpecialTween: true, easeType: Ease.QuadIn));
    }
}
