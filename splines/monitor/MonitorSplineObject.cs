/*
 * Keeps a snapshot of a spline object and compares it with the current state on request. The
 * constructor takes the snapshot, except for mesh resolutions, which are recorded at the first
 * check. Each `...Change` method replaces the part it compares, so a second call without a new
 * change returns false. The `Update...` methods replace the same values without reporting, which
 * lets a caller accept a change that would otherwise be reported.
 */
using System.Numerics;
using static Streethaul.Splines.GeneralUtility;

namespace Streethaul.Splines;

/// <summary>
/// Tells what has changed about a spline object since the last call. Some changes don't call a setter of the object: those of its position
/// on the spline, of its scale, and of its parents.
/// </summary>
public sealed class MonitorSplineObject
{
    readonly SplineObject so;
    readonly Dictionary<MeshContainer, (int Resolution, bool IsOnlyZ)> resolutions = [];
    Vector3 localScale, localSplinePosition, position;
    Quaternion rotation, localSplineRotation;
    (Vector3 Position, Quaternion Rotation, Vector3 Scale) parents;
    bool mirrored;
    NormalType normalType;
    SplineObjectType type;

    public MonitorSplineObject(SplineObject so)
    {
        this.so = so;
        mirrored = so.MirrorDeformation;
        normalType = so.NormalType;
        type = so.Type;
        UpdatePosRotSplineSpace();
        UpdateCombinedParentPosRotScaleChange();
        UpdateTransform();
    }

    public void UpdatePosRotSplineSpace()
    {
        localSplinePosition = so.localSplinePosition;
        localSplineRotation = so.localSplineRotation;
    }

    public void UpdateCombinedParentPosRotScaleChange() => parents = SumOfParents();

    /// <summary>
    /// Covers what both `TransformPosRotChange` and `TransformScaleChange` compare with, so pending
    /// changes of either kind are no longer reported after this call.
    /// </summary>
    public void UpdateTransform()
    {
        localScale = so.Transform.LocalScale;
        position = so.Transform.Position;
        rotation = so.Transform.Rotation;
    }

    public bool PosRotSplineSpaceChange()
    {
        var isSame = IsEqualFast(so.localSplinePosition, localSplinePosition, Tolerance)
            && IsEqualFast(so.localSplineRotation, localSplineRotation, Tolerance);
        // Must come after the comparison, because it overwrites the values compared with.
        UpdatePosRotSplineSpace();
        return !isSame;
    }

    public bool CombinedParentPosRotScaleChange()
    {
        var before = parents;
        parents = SumOfParents();
        return !(IsEqualFast(parents.Position, before.Position, Tolerance) && IsEqualFast(parents.Rotation, before.Rotation, Tolerance)
            && IsEqualFast(parents.Scale, before.Scale, Tolerance));
    }

    /// <summary>
    /// A sum over all parents. It is quicker to compute than their combined matrix, and nearly every change of a parent changes it.
    /// </summary>
    (Vector3, Quaternion, Vector3) SumOfParents()
    {
        var position = Vector3.Zero;
        var turn = Quaternion.Identity;
        var scale = Vector3.Zero;
        var above = so.SoParent;
        // The limit on levels ends the walk even if the chain of parents leads back to itself.
        // Parents at local positions (1, 0, 0) and (0, 0, 5) give a position sum of (1, 0, 5).
        for (var level = 0; above is not null && level < SplineObjectParents.MostLevels; level++, above = above.SoParent)
        {
            position += above.localSplinePosition;
            turn *= above.localSplineRotation;
            scale += above.Transform.LocalScale;
        }
        return (position, turn, scale);
    }

    public bool TransformPosRotChange()
    {
        var hasChanged = !IsEqual(so.Transform.Position, position, Tolerance) || MonitorAngles.Differ(so.Transform.Rotation, rotation);
        position = so.Transform.Position;
        rotation = so.Transform.Rotation;
        return hasChanged;
    }

    public bool TransformScaleChange()
    {
        var before = localScale;
        localScale = so.Transform.LocalScale;
        return !IsEqualFast(localScale, before, Tolerance);
    }

    public bool MirrorChange() => Take(ref mirrored, so.MirrorDeformation);
    public bool NormalChange() => Take(ref normalType, so.NormalType);

    public bool SplineObjectTypeChange(out SplineObjectType oldType)
    {
        // Copied before `Take` overwrites the field. If nothing changed, the caller gets the
        // current type.
        oldType = type;
        return Take(ref type, so.Type);
    }

    /// <summary>Containers with automatic resolution are ignored.</summary>
    public bool ResolutionChange()
    {
        var hasChanged = false;
        foreach (var container in so.meshContainers)
        {
            // The stored entry stays as it is, so after a switch back to manual the container is
            // compared with its last manual values.
            if (container.AutoResolution)
                continue;
            var current = (container.Resolution, container.OnlyZResolution);
            // A container without an entry is compared with (0, false), so a new one counts as a
            // change at resolution 2 but not at 0 with `OnlyZResolution` off. The loop goes on
            // after a difference, so that every manual container's entry is brought up to date.
            hasChanged |= current != resolutions.GetValueOrDefault(container);
            resolutions[container] = current;
        }
        return hasChanged;
    }

    /// <summary>
    /// Works on the field itself through `ref`, so comparing and storing can't be separated.
    /// </summary>
    static bool Take<T>(ref T stored, T current)
    {
        var hasChanged = !EqualityComparer<T>.Default.Equals(stored, current);
        stored = current;
        return hasChanged;
    }
}
