/*
 * Tween components that move, rotate or scale their object. TriggerTween passes the component's
 * settings to the matching method of TweeningSceneComponent, with a choice between local and world
 * space where UseLocalSpace exists. Only MoveFromToTweenRectTransformComponent can run backwards;
 * for the others TriggerBackwardsTween does nothing.
 */
using System.Numerics;

namespace Zorvane;

public sealed class MoveFromToTweenRectTransformComponent : TimedTweenComponent
{
    public Vector2 FromPosition, ToPosition;

    /// <summary>
    /// If true, the object is placed at <see cref="FromPosition"/> in its first frame, and each tween starts where the object is. If false,
    /// each tween lets it jump to its start first.
    /// </summary>
    public bool SetFromPositionOnStart;

    RectTransform _rectTransform = null!;

    protected override void Wake() => _rectTransform = Get<RectTransform>()!;

    protected override void FirstFrame()
    {
        // The base method starts the tween in OnStart mode, which would stop working without this
        // call.
        base.FirstFrame();
        if (SetFromPositionOnStart)
            _rectTransform.AnchoredPosition = FromPosition;
    }

    public override void TriggerTween() => Move(FromPosition, ToPosition);
    public override void TriggerBackwardsTween() => Move(ToPosition, FromPosition);

    void Move(Vector2 from, Vector2 to)
    {
        // The jump happens at once, so during Delay the object already waits at the start.
        if (!SetFromPositionOnStart)
            _rectTransform.AnchoredPosition = from;
        TweenMoveAnchored(_rectTransform, Delay, Time, to, Complete, easeType: EaseType);
    }
}

public sealed class MoveTweenComponent : TimedTweenComponent
{
    public bool UseLocalSpace;
    /// <summary>
    /// Relative to the parent if UseLocalSpace is set, otherwise a position in the world.
    /// </summary>
    public Vector3 ToPosition;

    public override void TriggerTween()
    {
        if (UseLocalSpace)
            TweenMoveLocal(Object, Delay, Time, ToPosition, Complete, easeType: EaseType);
        else
            TweenMove(Object, Delay, Time, ToPosition, Complete, easeType: EaseType);
    }
}

public sealed class RotateAroundTweenComponent : TimedTweenComponent
{
    public bool UseLocalSpace;
    public Vector3 RotationAxis = Vector3.UnitZ;

    /// <summary>In degrees.</summary>
    public float Add;

    /// <summary>
    /// Turns by an amount, not to a target, so triggering it again turns the object further. An Add
    /// of 720 makes two full turns.
    /// </summary>
    public override void TriggerTween()
    {
        if (UseLocalSpace)
            TweenLocalRotateAround(Object, Delay, Time, RotationAxis, Add, Complete, easeType: EaseType);
        else
            TweenRotateAround(Object, Delay, Time, RotationAxis, Add, Complete, easeType: EaseType);
    }
}

public sealed class RotateTweenComponent : TimedTweenComponent
{
    public bool UseLocalSpace;

    /// <summary>Angles about x, y and z, in degrees.</summary>
    public Vector3 ToRotation;

    /// <summary>
    /// Turns to a fixed orientation. 0 and 360 degrees describe the same one, so full turns need
    /// RotateAroundTweenComponent.
    /// </summary>
    public override void TriggerTween()
    {
        if (UseLocalSpace)
            TweenLocalRotation(Object, Delay, Time, ToRotation, Complete, easeType: EaseType);
        else
            TweenRotation(Object, Delay, Time, ToRotation, Complete, easeType: EaseType);
    }
}

public sealed class ScaleTweenComponent : TimedTweenComponent
{
    public Vector3 ToScale;

    public override void TriggerTween() => TweenScale(Object, Delay, Time, ToScale, () =>
    {
        // Sets the exact scale before the listeners of OnComplete run.
        Transform.LocalScale = ToScale;
        Complete();
    }, easeType: EaseType);
}
