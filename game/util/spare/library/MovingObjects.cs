using System.Collections;
using System.Numerics;

namespace Streethaul.Util;

// Routines that move, scale or count something over time. They use real time, so they go on while the game is paused. Only a delay before
// the start is in game time.
public static partial class ZVUtils
{
    static float RealSeconds => Host.Current!.Time.UnscaledDelta;

    /// <summary>
    /// Moves an object between two local positions. It always ends exactly at the last one, even if the curve overshoots.
    /// </summary>
    public static IEnumerator Move(Transform trans, Vector3 startPos, Vector3 endPos, float time, Curve? animCurve = null,
        bool hideWhenFinished = false, float startDelay = 0, Action? finishAction = null)
    {
        if (startDelay > 0)
            yield return new WaitSeconds(startDelay);
        trans.LocalPosition = startPos;
        for (var elapsed = 0f; elapsed < time;)
        {
            elapsed += RealSeconds;
            if (trans.Object.Exists())
                trans.LocalPosition = startPos + (endPos - startPos) * Eased(elapsed / time, animCurve);
            yield return null;
        }
        if (trans.Object.Exists())
        {
            trans.LocalPosition = endPos;
            if (hideWhenFinished)
                trans.Object.SetActive(false);
        }
        finishAction?.Invoke();
        yield return null;
    }

    public static IEnumerator Scale(Transform it, Vector3 startScale, Vector3 endScale, float duration, Curve? curve = null)
    {
        it.LocalScale = startScale;
        for (var t = 0f; t < 1 && it.Object.Exists();)
        {
            t += RealSeconds / duration;
            it.LocalScale = startScale + (endScale - startScale) * Eased(t, curve);
            yield return null;
        }
        if (it.Object.Exists())
            it.LocalScale = endScale;
    }

    /// <summary>Changes a number gradually, for displays that count up or down.</summary>
    public static IEnumerator IncrementNumber(float start, float end, Action<float> setValue, float time, Curve? animCurve = null)
    {
        for (var elapsed = 0f; elapsed < time;)
        {
            elapsed += RealSeconds;
            setValue(start + (end - start) * Eased(elapsed / time, animCurve));
            yield return null;
        }
        setValue(end);
    }

    static float Eased(float t, Curve? curve) => curve?.Evaluate(t) ?? t;
}
