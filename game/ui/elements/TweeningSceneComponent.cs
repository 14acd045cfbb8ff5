/*
 * Starts animations for screens and their parts, and remembers them so that they can be stopped
 * together. A typical tween method creates its tween through Host.Tweens and passes it to Keep,
 * which sets its clock and has behaviourSettings start and record it. The record has two groups,
 * standard and special, chosen by isSpecialTween, so a caller can cancel one group and leave the
 * other running. Turning the component off cancels both groups only if the settings ask for it,
 * while removing it does so regardless.
 */
using System.Numerics;

namespace Streethaul.Ui;

public enum TweenScaleType
{
    Vector3,
    LocalPercentage,
}

/// <summary>
/// Inherits the record of started tweens and the cancelTweensOnDisable switch, so a component
/// carries its options and its running tweens in one object.
/// </summary>
public sealed class TweeningSceneComponentSettingsData : StartedTweens
{
    public TweenScaleType tweenScaleType;
}

/// <summary>
/// Base class of screens and their parts. Their tweens end when they are removed, and can run while the game is paused.
/// <see cref="Zorvane.TweeningSceneComponent"/> is the base class of tweens that are components themselves.
/// </summary>
public abstract class TweeningSceneComponent : SafeSceneComponent
{
    /// <summary>
    /// Don't replace this object while tweens run: the cancel methods ask only the current one, so
    /// tweens recorded in the old one would be out of their reach.
    /// </summary>
    public TweeningSceneComponentSettingsData behaviourSettings = new();

    /// <summary>
    /// Without cancelTweensOnDisable, the tweens stay recorded here and can still be cancelled
    /// later. An override must call the base method to keep this behaviour.
    /// </summary>
    protected override void TurnedOff()
    {
        if (behaviourSettings.cancelTweensOnDisable)
            CancelAllTweens();
    }

    /// <summary>
    /// Ignores cancelTweensOnDisable, because callbacks must not reach a component that is gone. An
    /// override that skips the base method loses this.
    /// </summary>
    protected override void Removed() => CancelAllTweens();

    // ---- what can be tweened ----

    public void TweenAlphaCanvas(CanvasGroup group, float fadeTo, float time, float delay, Action? completeAction = null,
        bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        Keep(Host.Tweens.Alpha(group, fadeTo, time), delay, completeAction, isSpecialTween, easeType, ignoreTimeScale);

    /// <summary>
    /// Takes delay before time, as the move methods do, but TweenAlphaCanvas and TweenValue take
    /// time before delay. Both are floats, so the compiler doesn't notice a swap.
    /// </summary>
    public void TweenScale(SceneObject target, float delay, float time, Vector3 toScale, Action? completeAction = null,
        bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        Keep(Host.Tweens.Scale(target, toScale, time), delay, completeAction, isSpecialTween, easeType, ignoreTimeScale);

    public void TweenScale(RectTransform target, float delay, float time, Vector3 toScale, Action? completeAction = null,
        bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        TweenScale(target.Object, delay, time, toScale, completeAction, isSpecialTween, easeType, ignoreTimeScale);

    /// <summary>Scales to percentages of the size that <paramref name="rectTransform"/> has now.</summary>
    public void TweenScaleLocalPercentage(SceneObject target, float delay, float time, Vector3 percentages, RectTransform rectTransform,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        TweenScale(
            target,
            delay,
            time,
            percentages / 100 * rectTransform.Transform.LocalScale,
            completeAction,
            isSpecialTween,
            easeType,
            ignoreTimeScale);

    public void TweenMove(SceneObject target, float delay, float time, Vector3 toPosition, Action? completeAction = null,
        bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        Keep(Host.Tweens.Move(target, toPosition, time), delay, completeAction, isSpecialTween, easeType, ignoreTimeScale);

    public void TweenMoveLocal(SceneObject target, float delay, float time, Vector3 toLocalPosition, Action? completeAction = null,
        bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        Keep(Host.Tweens.MoveLocal(target, toLocalPosition, time), delay, completeAction, isSpecialTween, easeType, ignoreTimeScale);

    public void TweenMoveAnchored(RectTransform target, float delay, float time, Vector2 toAnchoredPosition, Action? completeAction = null,
        bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        Keep(Host.Tweens.MoveAnchored(target, toAnchoredPosition, time), delay, completeAction, isSpecialTween, easeType, ignoreTimeScale);

    /// <summary>Moves from a given position. The target jumps there at once, even if there is a delay.</summary>
    public void TweenMoveAnchored(RectTransform target, float delay, float time, Vector2 fromAnchoredPosition, Vector2 toAnchoredPosition,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false)
    {
        // Must come before the tween is created: the overload called next receives only the end
        // position, so the tween has to find its start on the target.
        target.AnchoredPosition = fromAnchoredPosition;
        // With a delay of 2 and a time of 1, the target waits at the given position for 2 seconds
        // and arrives after 3.
        TweenMoveAnchored(target, delay, time, toAnchoredPosition, completeAction, isSpecialTween, easeType, ignoreTimeScale);
    }

    /// <summary>
    /// Changes nothing by itself: updateAction receives the values between fromValue and toValue
    /// and has to apply them. Time comes before delay here.
    /// </summary>
    public void TweenValue(SceneObject target, float fromValue, float toValue, float time, float delay, Action<float> updateAction,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        Keep(
            Host.Tweens.Value(target, fromValue, toValue, time, updateAction),
            delay,
            completeAction,
            isSpecialTween,
            easeType,
            ignoreTimeScale);

    public void TweenValue(SceneObject target, Color fromValue, Color toValue, float time, float delay, Action<Color> updateAction,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear, bool ignoreTimeScale = false) =>
        Keep(
            Host.Tweens.Blend(target, fromValue, toValue, time, updateAction),
            delay,
            completeAction,
            isSpecialTween,
            easeType,
            ignoreTimeScale);

    /// <summary>
    /// Bypasses Keep, because the delay and the action are already part of the call. It is recorded
    /// as standard, so CancelStandardTweens drops a waiting call and CancelSpecialTweens leaves it.
    /// </summary>
    public void TweenDelayedCall(SceneObject target, float delay, Action action, bool ignoreTimeScale = false) =>
        AddTweenID(false, Host.Tweens.Call(target, delay, action).SetRealTime(ignoreTimeScale));

    // ---- keeping and cancelling ----

    public void AddTweenID(bool isSpecialTween, Tween tween) => behaviourSettings.Add(tween, isSpecialTween);

    public void CancelStandardTweens() => behaviourSettings.CancelStandard(Host.Tweens);
    public void CancelSpecialTweens() => behaviourSettings.CancelSpecial(Host.Tweens);

    public void CancelAllTweens()
    {
        CancelStandardTweens();
        CancelSpecialTweens();
    }

    /// <summary>
    /// Sets the clock before the tween is started. With ignoreTimeScale the tween follows real
    /// time, which menus need while the game is paused.
    /// </summary>
    void Keep(Tween tween, float delay, Action? completeAction, bool isSpecialTween, Ease easeType, bool ignoreTimeScale) =>
        behaviourSettings.Start(tween.SetRealTime(ignoreTimeScale), delay, completeAction, isSpecialTween, easeType);
}
