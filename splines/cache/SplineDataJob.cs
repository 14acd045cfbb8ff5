using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Samples a curve and measures it: points at equal steps of the parameter, parameters at equal steps of the way.</summary>
static class SplineDataJob
{
    /// <summary>Also writes length and distance from the start into the segments. Returns the length.</summary>
    /// <param name="timeStep">Between two entries of the maps.</param>
    /// <param name="samplingStep">Between two measured points; much finer.</param>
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
        var way = 0f;
        var time = 0f;
        var last = positionMap[0];
        var span = 0;
        for (var j = 1; j <= steps; j++)
        {
            var nextTime = j == steps ? 1 : j / (float)steps;
            var next = SplineUtilityNative.GetPosition(segments, nextTime);
            var nextWay = way + Vector3.Distance(last, next);
            for (var i = distanceMap.Count; i < count && roughLength * i / count <= nextWay; i++)
                distanceMap.Add(time + (nextTime - time) * Share(roughLength * i / count - way, nextWay - way));

            var nextSpan = Math.Min((int)(nextTime * (segments.Length - 1)), segments.Length - 2);
            if (nextSpan != span)
                BeginSpan(segments, nextSpan, nextWay);
            way = nextWay;
            time = nextTime;
            last = next;
            span = nextSpan;
        }
        distanceMap.Add(1);
        BeginSpan(segments, span + 1, way);
        return way;
    }

    /// <summary>The small allowance keeps 1 / (1 / 499) at 499 whichever way it was rounded.</summary>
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

    static void BeginSpan(NativeSegment[] segments, int index, float way)
    {
        segments[index].zPosition = way;
        segments[index - 1].length = way - segments[index - 1].zPosition;
    }
}
