using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Measures a curve. It computes positions at equal steps of the curve parameter, and parameters at equal distances.</summary>
static class SplineDataJob
{
    /// <summary>Returns the length of the curve. Also writes the length and position of each segment.</summary>
    /// <param name="timeStep">The step between two map entries, as a curve parameter.</param>
    /// <param name="samplingStep">The much smaller step between two measured points, as a curve parameter.</param>
    public static float Run(
        NativeSegment[] segments,
        float timeStep,
        float samplingStep,
        List<Vector3> positionMap,
        List<float> distanceMap)
    {
        var count = Steps(timeStep);
        var roughLength = Sample(segments, count, positionMap);

        distanceMap.Clear();
        distanceMap.EnsureCapacity(count + 2);
        distanceMap.Add(0);
        segments[0].zPosition = 0;
        segments[^1].length = 0;

        var steps = Steps(samplingStep);
        var distance = 0f;
        var time = 0f;
        var last = positionMap[0];
        var span = 0;
        for (var j = 1; j <= steps; j++)
        {
            var nextTime = j == steps ? 1 : j / (float)steps;
            var next = SplineUtilityNative.GetPosition(segments, nextTime);
            var nextDistance = distance + Vector3.Distance(last, next);
            for (var i = distanceMap.Count; i < count && roughLength * i / count <= nextDistance; i++)
                distanceMap.Add(time + (nextTime - time) * Share(roughLength * i / count - distance, nextDistance - distance));

            var nextSpan = Math.Min((int)(nextTime * (segments.Length - 1)), segments.Length - 2);
            if (nextSpan != span)
                BeginSpan(segments, nextSpan, nextDistance);
            distance = nextDistance;
            time = nextTime;
            last = next;
            span = nextSpan;
        }
        distanceMap.Add(1);
        BeginSpan(segments, span + 1, distance);
        return distance;
    }

    /// <summary>Adds a small amount, because for example 1 / (1 / 499) may be rounded to slightly less than 499.</summary>
    static int Steps(float step) => (int)(1 / step + 0.01f);

    static float Sample(NativeSegment[] segments, int count, List<Vector3> positionMap)
    {
        positionMap.Clear();
        positionMap.EnsureCapacity(count + 2);
        positionMap.Add(SplineUtilityNative.GetPosition(segments, 0));
        var length = 0f;
        for (var i = 1; i <= count; i++)
        {
            positionMap.Add(SplineUtilityNative.GetPosition(segments, i == count ? 1 : i / (float)count));
            length += Vector3.Distance(positionMap[i - 1], positionMap[i]);
        }
        return length;
    }

    static float Share(float part, float whole) => whole > 0 ? Math.Clamp(part / whole, 0, 1) : 0;

    static void BeginSpan(NativeSegment[] segments, int index, float distance)
    {
        segments[index].zPosition = distance;
        segments[index - 1].length = distance - segments[index - 1].zPosition;
    }
}
