/*
 * Drives an icon's rotation with an endlessly repeated tween from 0 to SPIN_DEGREES, a full turn,
 * so the jump back to 0 at each repeat can't be seen.
 */
namespace Streethaul.Ui;

/// <summary>Rotates an icon clockwise, once a second.</summary>
public sealed class LoadingUISpinner : TweeningSceneComponent
{
    public const float SPIN_DEGREES = -360;

    public RectTransform spinnerTransform = null!;

    public void ChangeState(bool spin)
    {
        if (spin)
            StartSpinSequence();
        else
            StopSpinSequence();
    }

    public void StartSpinSequence() => AddTweenID(false,
        Host.Tweens.Value(Object, 0, SPIN_DEGREES, 1, degrees => spinnerTransform.Rotation = degrees).SetRepeat(-1));

    public void StopSpinSequence() => CancelAllTweens();
}
