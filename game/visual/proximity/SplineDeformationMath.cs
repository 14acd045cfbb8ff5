namespace Streethaul.Visual;

public static class SplineDeformationMath
{
    /// <summary>How many pieces a street gets. Each stands in the middle of its step; a rest shorter than half a step gets none.</summary>
    public static int GetDeformationCount(float splineLength, float step)
    {
        if (!(splineLength > 0 && step > 0))
            return 0;
        var count = 0;
        for (var z = step / 2; z < splineLength; z += step)
            count++;
        return count;
    }
}
