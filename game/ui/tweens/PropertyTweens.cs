/*
 * Extends Tweens with animations of transparency, scale, position, rotation and colour. Most
 * methods only choose a getter, a setter and an interpolation, and pass them to From, which starts
 * the tween and remembers the start value. Blend goes to Start directly, because its caller
 * supplies the start colour and the setter.
 */
using System.Numerics;

namespace Streethaul.Ui;

/// <summary>
/// Tweens of an object's own values. Except for <see cref="Blend"/>, each starts from the value that the object has when the delay is over.
/// </summary>
static class PropertyTweens
{
    public static Tween Alpha(this Tweens tweens, CanvasGroup group, float to, float time) =>
        tweens.From(group, () => group.Alpha, to, time, float.Lerp, v => group.Alpha = v);

    public static Tween Scale(this Tweens tweens, SceneObject target, Vector3 to, float time) =>
        tweens.From(target, () => target.Transform.LocalScale, to, time, Vector3.Lerp, v => target.Transform.LocalScale = v);

    public static Tween Move(this Tweens tweens, SceneObject target, Vector3 to, float time) =>
        tweens.From(target, () => target.Transform.Position, to, time, Vector3.Lerp, v => target.Transform.Position = v);

    public static Tween MoveLocal(this Tweens tweens, SceneObject target, Vector3 to, float time) =>
        tweens.From(target, () => target.Transform.LocalPosition, to, time, Vector3.Lerp, v => target.Transform.LocalPosition = v);

    public static Tween MoveAnchored(this Tweens tweens, RectTransform target, Vector2 to, float time) =>
        tweens.From(target, () => target.AnchoredPosition, to, time, Vector2.Lerp, v => target.AnchoredPosition = v);

    /// <summary>
    /// Slerp takes the shorter way round, so a target 270 degrees away is reached by turning 90
    /// degrees in the opposite direction.
    /// </summary>
    public static Tween Rotate(this Tweens tweens, SceneObject target, Quaternion to, float time) =>
        tweens.From(target, () => target.Transform.Rotation, to, time, Quaternion.Slerp, v => target.Transform.Rotation = v);

    public static Tween RotateLocal(this Tweens tweens, SceneObject target, Quaternion to, float time) =>
        tweens.From(target, () => target.Transform.LocalRotation, to, time, Quaternion.Slerp, v => target.Transform.LocalRotation = v);

    public static Tween Blend(this Tweens tweens, SceneObject target, Color from, Color to, float time, Action<Color> set) =>
        tweens.Start(target, time, t => set(Color.Lerp(from, to, t)));

    /// <summary>
    /// With a current value of 0.2 and a target of 1, t = 0.5 sets 0.6.
    /// </summary>
    public static Tween From<T>(this Tweens tweens, object target, Func<T> now, T to, float time, Func<T, T, float, T> lerp, Action<T> set)
        where T : struct
    {
        // Stays null until the first step, where ??= calls now() and keeps the result. Reading
        // now() at every step instead would interpolate from the value just set and distort the
        // motion. Each call of From has its own variable, so tweens don't share a start.
        T? from = null;
        return tweens.Start(target, time, t => set(lerp(from ??= now(), to, t)));
    }
}
