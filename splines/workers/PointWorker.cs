using System.Numerics;

namespace Streethaul.Splines;

/// <summary>A converted point, in the same space as the input, and the directions of the spline there.</summary>
public readonly record struct PointWorkerData(Vector3 point, Vector3 forwardDirection, Vector3 upDirection, Vector3 rightDirection);

/// <summary>
/// Converts many spline positions to points. If it is started some time before the results are needed, it runs on other threads.
/// </summary>
public sealed class PointWorker(Spline spline)
{
    public readonly List<PointWorkerData> pointWorkerDataContainer = [];
    readonly FollowerJob job = new(spline.cache);
    JobRun? run;

    public int GetWorkCount { get; private set; }

    public void Add(Vector3 splinePosition) => Add(splinePosition, Matrix4x4.Identity, alignToEnd: false, RotationMode.FOLLOW_SPLINE);

    /// <param name="matrix">The matrix from the space of <paramref name="splinePosition"/> to spline space.</param>
    public void Add(Vector3 splinePosition, in Matrix4x4 matrix, bool alignToEnd, RotationMode rotationMode)
    {
        if (run is not null)
            throw new InvalidOperationException("The points that were started must be completed first.");
        if (GetWorkCount == job.Objects.Length)
            Array.Resize(ref job.Objects, Math.Max(4, 2 * GetWorkCount));
        ref var request = ref job.Objects[GetWorkCount++];
        request.SplinePosition = splinePosition;
        request.AlignToEnd = alignToEnd;
        request.RotationMode = rotationMode;
        request.SetParentMatrix(matrix);
    }

    /// <summary>Returns false if there are no points. If the spline has fewer than two segments, the points are removed.</summary>
    public bool Start() => Start(isWaitedFor: false);

    bool Start(bool isWaitedFor)
    {
        if (run is not null)
            return true;
        if (spline.cache.Segments.Length < 2)
            GetWorkCount = 0;
        if (GetWorkCount == 0)
            return false;
        job.Loop = spline.Loop;
        run = JobRun.Start(job.Execute, GetWorkCount, isWaitedFor);
        spline.jobs.OtherReaders.Add(run);
        return true;
    }

    /// <summary>Adds the results to the list, in the order in which the points were added.</summary>
    public void Complete(List<PointWorkerData> results, int maxAmount = int.MaxValue)
    {
        Start(isWaitedFor: true);
        run?.Complete();
        foreach (ref var answer in job.Objects.AsSpan(0, Math.Min(GetWorkCount, Math.Max(maxAmount, 1))))
            results.Add(new PointWorkerData(answer.Position, answer.Forward, answer.Up, answer.Right));
        CompleteWithoutAssignData();
    }

    /// <summary>Keeps the results in <see cref="pointWorkerDataContainer"/>.</summary>
    public void Complete()
    {
        pointWorkerDataContainer.Clear();
        Complete(pointWorkerDataContainer);
    }

    // These return the first results. They are empty if fewer points were added.

    public void Complete(out PointWorkerData a) => a = Take(1)[0];

    public void Complete(out PointWorkerData a, out PointWorkerData b)
    {
        var first = Take(2);
        (a, b) = (first[0], first[1]);
    }

    public void Complete(out PointWorkerData a, out PointWorkerData b, out PointWorkerData c)
    {
        var first = Take(3);
        (a, b, c) = (first[0], first[1], first[2]);
    }

    public void Complete(out PointWorkerData a, out PointWorkerData b, out PointWorkerData c, out PointWorkerData d)
    {
        var first = Take(4);
        (a, b, c, d) = (first[0], first[1], first[2], first[3]);
    }

    public void Complete(
        out PointWorkerData a,
        out PointWorkerData b,
        out PointWorkerData c,
        out PointWorkerData d,
        out PointWorkerData e)
    {
        var first = Take(5);
        (a, b, c, d, e) = (first[0], first[1], first[2], first[3], first[4]);
    }

    List<PointWorkerData> Take(int count)
    {
        pointWorkerDataContainer.Clear();
        Complete(pointWorkerDataContainer, count);
        while (pointWorkerDataContainer.Count < count)
            pointWorkerDataContainer.Add(default);
        return pointWorkerDataContainer;
    }

    public void CompleteWithoutAssignData()
    {
        run?.Complete();
        spline.jobs.OtherReaders.Remove(run!);
        run = null;
        GetWorkCount = 0;
    }
}
