using Streethaul.Splines;

namespace Streethaul.Driving;

/// <summary>Places several kinds of copies along a spline, such as a road and its two fences, and removes them again.</summary>
public sealed class @splinetest : SceneComponent
{
    public Spline Spline = null!;
    public Population[] populations = [];
    public readonly List<SplineObject> resultObjects = [];
    public float splineLength;

    public void Test()
    {
        foreach (var population in populations)
            Spline.BakePopulation(population, resultObjects);
        splineLength = Spline.Length;
    }

    public void Clear()
    {
        for (var i = resultObjects.Count - 1; i >= 0; i--)
            if (resultObjects[i].Exists())
                resultObjects[i].Object.DestroyNow();
        resultObjects.Clear();
    }
}
