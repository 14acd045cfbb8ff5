using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Computes into how many straight lines the curve between two segments is divided when it is drawn. It is 0 if the curve is out of view,
/// and 1 if it is straight.
/// </summary>
static class SpanLines
{
    const float near = 10;

    public static int Count(Vector3 a, Vector3 ata, Vector3 btb, Vector3 b, float length, Camera camera, bool skipFrustumCheck)
    {
        var eye = camera.Transform.Position;
        var distance = Vector3.Distance(eye, (a + b) / 2);
        var isSeen = skipFrustumCheck || IsInView(a, camera) || IsInView(b, camera);
        if (!isSeen && length < near && distance > near)
            return 0;
        var samples = Math.Max(Math.Min((int)(length / 10), 10), 1);
        for (var i = 0; i <= samples; i++)
        {
            var point = BezierUtility.Cubic(a, ata, btb, b, i / (float)samples);
            isSeen = isSeen || IsInView(point, camera);
            distance = Math.Min(distance, Vector3.Distance(point, eye));
        }
        if (!isSeen && distance > near)
            return 0;
        return LinePointsJob.IsStraight(a, ata, btb, b) ? 1 : Bent(length, distance, camera);
    }

    static bool IsInView(Vector3 point, Camera camera) => GeneralUtility.PointInsideCameraFrustum(point, camera);

    static int Bent(float length, float distance, Camera camera)
    {
        var away = camera.IsOrthographic ? camera.OrthographicSize * 1.33f : distance;
        var farness = Math.Clamp(away / GeneralUtility.BoostedValue(length, 125, 0.7f), 0, 1);
        var nearness = Math.Clamp(length, 0, 100) / 100 * 15 * Math.Clamp(100 / distance, 0, 1);
        return (int)Math.Clamp((nearness + 13 - 13 * farness) * 1.25f, 3.5f, 100);
    }
}
