/*
 * Creates an instance with its mesh, materials and placement set, and attaches it to a spline in
 * one call.
 */
using System.Numerics;

namespace Streethaul.Splines;

public static class SplineInstanceCreation
{
    public static SplineInstance CreateSplineInstance(this Spline spline, Mesh mesh, Material material, Vector3 splinePosition,
        Quaternion splineRotation, Vector3 scale) =>
        spline.CreateSplineInstance(mesh, [material], splinePosition, splineRotation, scale);

    /// <param name="materials">One material for each sub-mesh.</param>
    public static SplineInstance CreateSplineInstance(
        this Spline spline,
        Mesh mesh,
        IReadOnlyList<Material> materials,
        Vector3 splinePosition,
        Quaternion splineRotation,
        Vector3 scale)
    {
        var instance = new SplineInstance(mesh, materials)
        {
            SplinePosition = splinePosition,
            SplineRotation = splineRotation,
            Scale = scale
        };
        // Comes last: without a batch, the setters above write to cachedNsi, and joining the
        // spline then marks the instance as changed.
        instance.SetParent(spline);
        return instance;
    }
}
