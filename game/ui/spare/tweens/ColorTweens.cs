/*
 * Tween components for transparency and colour. Each TriggerTween passes its own target and the
 * inherited Time, Delay and EaseType to a method of TweeningSceneComponent, and has Complete
 * called at the end.
 */
namespace Zorvane;

public sealed class AlphaCanvasTweenComponent : TimedTweenComponent
{
    public CanvasGroup group = null!;
    public float FadeTo = 1;

    public override void TriggerTween() => TweenAlphaCanvas(group, FadeTo, Time, Delay, () =>
    {
        // Sets the exact end value before the listeners of OnComplete run.
        group.Alpha = FadeTo;
        Complete();
    }, easeType: EaseType);
}

public sealed class ColorTweenComponent : TimedTweenComponent
{
    public Color FromColor = Color.White, ToColor = Color.White;
    public Action<Color>? OnUpdate;

    public override void TriggerTween() =>
        TweenValue(Object, FromColor, ToColor, Time, Delay, color => OnUpdate?.Invoke(color), Complete, easeType: EaseType);
}

public sealed class ImageAlphaColorTweenComponent : TimedTweenComponent
{
    public Image imageComponent = null!;
    public float FromAlpha, ToAlpha = 1;

    /// <summary>
    /// Reads the image's colour anew at each step and replaces only its alpha, so its red, green
    /// and blue can change meanwhile.
    /// </summary>
    public override void TriggerTween() =>
        TweenValue(Object, FromAlpha, ToAlpha, Time, Delay, alpha =>
            imageComponent.Color = imageComponent.Color.WithAlpha(alpha), Complete, easeType: EaseType);
}

public sealed class ImageColorTweenComponent : TimedTweenComponent
{
    public Image imageComponent = null!;
    public Color ToColor = Color.White;

    /// <summary>
    /// The start colour is read when the tween is triggered, before Delay has passed.
    /// </summary>
    public override void TriggerTween() =>
        TweenValue(Object, imageComponent.Color, ToColor, Time, Delay, color => imageComponent.Color = color, Complete, easeType: EaseType);
}
