/*
 * Eases the scale of one segment down and back up while timer runs from 0 to 1, then picks again
 * at random.
 */
namespace Streethaul.Splines.Examples;

/// <summary>Makes the spline narrow at one random segment after another, and wide again.</summary>
public sealed class TornadoEffect : SceneComponent
{
    /// <summary>How many segments are changed in a second.</summary>
    public float effectSpeed;

    Spline spline = null!;
    Segment activeSegment = null!;
    float segmentScale, timer;

    protected override void FirstFrame()
    {
        spline = Get<Spline>()!;
        UpdateActiveSegment();
    }

    void UpdateActiveSegment()
    {
        activeSegment = spline.GetSegmentAtIndex(Host.Random.Next(1, spline.SegmentCount - 1));
        segmentScale = Host.Random.Between(0.1f, 0.2f);
    }

    protected override void EachFrame()
    {
        if (timer >= 1)
        {
            // The last eased step can end short of full width, and nothing else here would correct
            // it.
            activeSegment.Scale = Vector2.One;
            timer = 0;
            UpdateActiveSegment();
        }
        else
        {
            var isNarrowing = timer <= 0.5f;
            // Each half is stretched to the range 0 to 1: timer 0.25 and 0.75 both give 0.5, a
            // scale of 0.6 if segmentScale is 0.2.
            var share = Math.Clamp(EasingUtility.EvaluateEasing((isNarrowing ? timer : timer - 0.5f) * 2, Easing.EASE_IN_OUT_SINE), 0, 1);
            activeSegment.Scale = new(isNarrowing ? float.Lerp(1, segmentScale, share) : float.Lerp(segmentScale, 1, share));
        }
        timer += Host.Time.Delta * effectSpeed;
    }
}
