namespace Streethaul.Visual;

public static class SplineDeformationMath
{
    /// <summary>
    /// Number of pieces that a street consists of. Each piece stands in the middle of a step; a rest shorter than half a step gets none.
    /// </summary>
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
