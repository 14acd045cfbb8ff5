/*
 * Gives components a set of tween methods and keeps track of what they start. Nearly all of these
 * methods create a tween through Host.Tweens and pass it to Keep, which has behaviourSettings
 * start it with its delay, callback and easing. Each tween is filed as standard or special, so
 * that a component can cancel one kind and let the other run on. Removing the component cancels
 * both kinds, and switching it off does so if cancelTweensOnDisable is set.
 */
using System.Numerics;

namespace Zorvane;

public sealed class TweeningSceneComponentSettingsData : StartedTweens;

/// <summary>Base class of components that animate a value of their object, in game time.</summary>
public abstract class TweeningSceneComponent : SceneComponent
{
    /// <summary>
    /// Each component has its own instance, so cancelling here doesn't touch the tweens of other
    /// components, even on the same target.
    /// </summary>
    public TweeningSceneComponentSettingsData behaviourSettings = new();

    Tweens Tweens => Host.Tweens;

    /// <summary>
    /// A derived class that overrides this or Removed must call the base method, or its tweens are
    /// no longer cancelled.
    /// </summary>
    protected override void TurnedOff()
    {
        if (behaviourSettings.cancelTweensOnDisable)
            CancelAllTweens();
    }

    protected override void Removed() => CancelAllTweens();

    // ---- what can be tweened ----

    public void TweenAlphaCanvas(CanvasGroup group, float fadeTo, float time, float delay,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.Alpha(group, fadeTo, time), delay, completeAction, isSpecialTween, easeType);

    /// <summary>
    /// The delay comes before the time here and in the move and rotate methods, but after it in
    /// TweenAlphaCanvas and TweenValue. Both are floats, so the compiler doesn't notice if they are
    /// swapped.
    /// </summary>
    public void TweenScale(SceneObject target, float delay, float time, Vector3 toScale,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.Scale(target, toScale, time), delay, completeAction, isSpecialTween, easeType);

    /// <summary>
    /// The percentages apply per axis to the present local scale of rectTransform, which needn't
    /// belong to the target. With a scale of 2, 150 percent leads to 3. The result is fixed at the
    /// call, so repeated calls build on the scale reached by then.
    /// </summary>
    public void TweenScaleLocalPercentage(SceneObject target, float delay, float time, Vector3 percentages, RectTransform rectTransform,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        TweenScale(target, delay, time, percentages / 100 * rectTransform.Transform.LocalScale, completeAction, isSpecialTween, easeType);

    public void TweenMove(SceneObject target, float delay, float time, Vector3 toPosition,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.Move(target, toPosition, time), delay, completeAction, isSpecialTween, easeType);

    public void TweenMoveLocal(SceneObject target, float delay, float time, Vector3 toLocalPosition,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.MoveLocal(target, toLocalPosition, time), delay, completeAction, isSpecialTween, easeType);

    public void TweenMoveLocalX(SceneObject target, float delay, float time, float x,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        MoveAxis(target, delay, time, x, Vector3.UnitX, completeAction, isSpecialTween, easeType);

    public void TweenMoveLocalY(SceneObject target, float delay, float time, float y,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        MoveAxis(target, delay, time, y, Vector3.UnitY, completeAction, isSpecialTween, easeType);

    public void TweenMoveLocalZ(SceneObject target, float delay, float time, float z,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        MoveAxis(target, delay, time, z, Vector3.UnitZ, completeAction, isSpecialTween, easeType);

    /// <summary>Changes one coordinate only, so that other tweens can change the other two at the same time.</summary>
    void MoveAxis(
        SceneObject target,
        float delay,
        float time,
        float to,
        Vector3 axis,
        Action? completeAction,
        bool isSpecialTween,
        Ease easeType)
    {
        var place = target.Transform;
        // The dot product with a unit axis picks out one coordinate. At (3, 5, 7) with UnitY it is
        // 5; if v is 6, (0, 1, 0) is added and x and z stay as they are. The start is passed as a
        // function, not as a number read here.
        Keep(
            Tweens.From(target, () => Vector3.Dot(place.LocalPosition, axis), to, time, float.Lerp,
                v => place.LocalPosition += (v - Vector3.Dot(place.LocalPosition, axis)) * axis),
            delay,
            completeAction,
            isSpecialTween,
            easeType);
    }

    public void TweenMoveAnchored(RectTransform target, float delay, float time, Vector2 toAnchoredPosition,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.MoveAnchored(target, toAnchoredPosition, time), delay, completeAction, isSpecialTween, easeType);

    /// <param name="path">Returns the position for a share of the path from 0 to 1. The object faces its direction of movement.</param>
    public void TweenMoveSpline(SceneObject target, float delay, float time, Func<float, Vector3> path,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.Start(target, time, t =>
        {
            const float near = 0.001f;
            // The direction comes from two points close together. Normally the second lies ahead,
            // at 0.5 for example 0.5 and 0.501. Near the end it would lie beyond 1, so the step is
            // taken backwards: at 1 the points are 0.999 and 1.
            var (from, to) = t < 1 - near ? (path(t), path(t + near)) : (path(t - near), path(t));
            // The path is evaluated three times per step, so the function should be cheap and
            // return the same point for the same share.
            target.Transform.Position = path(t);
            // Where the path stands still there is no direction to look in, and the object keeps
            // its rotation.
            if (to != from)
                target.Transform.Rotation = Rotations.Look(to - from);
        }), delay, completeAction, isSpecialTween, easeType);

    /// <summary>
    /// The angles are combined into one target orientation, so the number of full turns in them is
    /// lost. TweenRotateAround keeps it.
    /// </summary>
    public void TweenRotation(SceneObject target, float delay, float time, Vector3 toRotation,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.Rotate(target, Turn(toRotation), time), delay, completeAction, isSpecialTween, easeType);

    public void TweenLocalRotation(SceneObject target, float delay, float time, Vector3 toRotation,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.RotateLocal(target, Turn(toRotation), time), delay, completeAction, isSpecialTween, easeType);

    static Quaternion Turn(Vector3 degrees) => Rotations.Euler(degrees.X, degrees.Y, degrees.Z);

    /// <summary>
    /// The step is multiplied from the left, which turns the object about an axis of the world.
    /// TweenLocalRotateAround multiplies from the right, so there the axis turns along with the
    /// object.
    /// </summary>
    public void TweenRotateAround(SceneObject target, float delay, float time, Vector3 rotationAxis, float add,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        RotateBy(target, delay, time, add, step =>
            target.Transform.Rotation = About(rotationAxis, step) * target.Transform.Rotation, completeAction, isSpecialTween, easeType);

    public void TweenLocalRotateAround(SceneObject target, float delay, float time, Vector3 rotationAxis, float add,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        RotateBy(
            target,
            delay,
            time,
            add,
            step => target.Transform.LocalRotation *= About(rotationAxis, step),
            completeAction,
            isSpecialTween,
            easeType);

    /// <summary>
    /// The axis may have any length except zero, which can't be normalized and would give an
    /// invalid rotation.
    /// </summary>
    static Quaternion About(Vector3 axis, float degrees) =>
        Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), Rotations.Radians(degrees));

    /// <summary>Rotates in steps, so that angles of more than 180 degrees are possible.</summary>
    void RotateBy(
        SceneObject target,
        float delay,
        float time,
        float add,
        Action<float> turn,
        Action? completeAction,
        bool isSpecialTween,
        Ease easeType)
    {
        // Angle applied so far. The tween reports the total, but turn expects the difference:
        // totals of 90 and then 180 give two steps of 90. An easing that swings back gives a
        // negative step. Each call has its own variable, so several rotations can run at once.
        var turned = 0f;
        Keep(Tweens.Value(target, 0, add, time, v =>
        {
            turn(v - turned);
            turned = v;
        }), delay, completeAction, isSpecialTween, easeType);
    }

    public void TweenValue(SceneObject target, float fromValue, float toValue, float time, float delay, Action<float> updateAction,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.Value(target, fromValue, toValue, time, updateAction), delay, completeAction, isSpecialTween, easeType);

    /// <summary>
    /// Same as for numbers, but blends between two colours.
    /// </summary>
    public void TweenValue(SceneObject target, Color fromValue, Color toValue, float time, float delay, Action<Color> updateAction,
        Action? completeAction = null, bool isSpecialTween = false, Ease easeType = Ease.Linear) =>
        Keep(Tweens.Blend(target, fromValue, toValue, time, updateAction), delay, completeAction, isSpecialTween, easeType);

    /// <summary>
    /// Doesn't go through Keep, as the delay is the whole tween and there is nothing to ease. It is
    /// still registered, so cancelling the component's tweens also drops an action that hasn't run
    /// yet.
    /// </summary>
    public void TweenDelayedCall(SceneObject target, float delay, Action action, bool isSpecialTween = false) =>
        AddTweenID(isSpecialTween, Tweens.Call(target, delay, action));

    // ---- keeping and cancelling ----

    public void AddTweenID(bool isSpecialTween, Tween tween) => behaviourSettings.Add(tween, isSpecialTween);

    /// <summary>
    /// Common last step of the methods above, apart from TweenDelayedCall. A new method should end
    /// here too, or its tween would outlive the component.
    /// </summary>
    void Keep(Tween tween, float delay, Action? completeAction, bool isSpecialTween, Ease easeType) =>
        behaviourSettings.Start(tween, delay, completeAction, isSpecialTween, easeType);

    public void CancelStandardTweens() => behaviourSettings.CancelStandard(Tweens);
    public void CancelSpecialTweens() => behaviourSettings.CancelSpecial(Tweens);

    /// <summary>
    /// Called when the component is removed, and possibly when it is switched off, so it has to
    /// cover both kinds.
    /// </summary>
    public void CancelAllTweens()
    {
        CancelStandardTweens();
        CancelSpecialTweens();
    }
}
