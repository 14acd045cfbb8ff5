/*
 * For each container with automatic resolution, this measures how far the spline turns along the
 * mesh and derives a wanted edge length from it. It then raises the container's Resolution one by
 * one, and after each increase asks the mesh cache for the longest edge left. A nearly straight
 * object keeps Resolution 0.
 */
using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Chooses how often a mesh is subdivided. The sharper the bend of the spline at the object, the more often.</summary>
public static class AutoResolution
{
    const int mostDivisions = 14;
    const float longestEdge = 70, shortestEdge = 0.1f, sharpestTurn = 90, gentlestTurn = 3;

    public static void AdjustAutoResolution(this SplineObject so)
    {
        foreach (var container in so.meshContainers)
            if (container.AutoResolution && container.originMesh is not null)
                Adjust(so, container);
    }

    static void Adjust(SplineObject so, MeshContainer container)
    {
        var turn = Math.Min(GreatestTurn(so, container.originMesh!.Bounds), sharpestTurn);
        // A higher bias gives a smaller value, which lowers both the turn that is ignored and the
        // wanted edge length.
        var coarseness = Math.Max(2 - container.AutoBias, 0.01f);
        container.Resolution = 0;
        if (turn < gentlestTurn * coarseness)
            return;
        var sharpness = EasingUtility.EvaluateEasing(turn / 120, Easing.EASE_OUT_CIRC);
        var wanted = coarseness * (longestEdge - (longestEdge - shortestEdge) * Math.Clamp(sharpness, 0, 1));
        // At least one division is made here. With coarseness 1 and sharpness 0.5, wanted is
        // 35.05, so dividing stops once the longest edge is below about 10.5, or at 14 divisions.
        do
            container.Resolution++;
        while (wanted <= 3.33f * HandleCachedResources.GetLongestEdgeFromModifiedOriginalMesh(container)
            && container.Resolution < mostDivisions);
    }

    /// <summary>The largest angle in degrees between two directions of the spline that are a third of the object's length apart.</summary>
    static float GreatestTurn(SplineObject so, Bounds mesh)
    {
        var spline = so.splineParent!;
        var box = mesh.Transformed(SplineObjectUtility.GetCombinedParentMatrixs(so, false));
        var third = 2 * box.Extents.Z / 3 / spline.Length;
        var start = box.Min.Z / spline.Length;
        var end = box.Max.Z / spline.Length;
        var greatest = Turn(spline, end - third, end);
        // The stretches overlap, so a bend across the border of two thirds isn't missed. Without
        // the check of third, a box with no depth could loop forever.
        for (var t = start; t < end && third > 0; t += third / 3)
            greatest = Math.Max(greatest, Turn(spline, t, Math.Min(end, t + third)));
        return greatest;
    }

    static float Turn(Spline spline, float from, float to)
    {
        var cosine = Vector3.Dot(DirectionAt(spline, from), DirectionAt(spline, to));
        // Rounding can push the cosine slightly above 1, for which Acos returns NaN.
        return Rotations.Degrees(MathF.Acos(Math.Clamp(cosine, -1, 1)));
    }

    static Vector3 DirectionAt(Spline spline, float fixedTime) => spline.GetDirection(spline.FixedTimeToTime(fixedTime), Space.World);
}
