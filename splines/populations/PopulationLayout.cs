using System.Numerics;

namespace Streethaul.Splines;

/// <summary>Computes the number of copies on a spline, and their positions.</summary>
readonly struct PopulationLayout
{
    readonly Population population;
    readonly float firstCenter;

    public readonly float Pitch; // metres from one copy to the next
    public readonly float FillLength; // metres of the spline that are filled with copies
    public readonly int Count;
    public readonly PopulationFillMode Mode;
    public readonly Vector3 Scale;

    /// <param name="countsWholeLength"> If true, the number of copies follows from the whole length of the spline. Otherwise the part
    /// between the last two segments is left out if both have the same position. </param>
    public PopulationLayout(Population population, Spline spline, bool countsWholeLength)
    {
        this.population = population;
        var lastSpanHasNoLength = LastSpanHasNoLength(spline);
        FillLength = spline.Length - (lastSpanHasNoLength ? spline.segments[^2].Length : 0);
        var box = population.TemplateBounds;
        var spacing = population.Spacing;
        var size = box.Size.Z;
        var zScale = 1f;
        Pitch = size + spacing;
        Count = Fitting(
            (countsWholeLength ? spline.Length : FillLength) - population.StartPadding - population.EndPadding + spacing / 2,
            Pitch);
        if (population.MaxInstances >= 1)
            Count = Math.Min(Count, population.MaxInstances);
        if (!countsWholeLength && (spline.isInvalidShape || (lastSpanHasNoLength && spline.SegmentCount == 2)))
            Count = 0;

        var isLoneStretched = population is { FillMode: PopulationFillMode.SNAP_LAST, Deform: true } && Count == 1;
        Mode = isLoneStretched ? PopulationFillMode.SCALE_TO_FIT : population.FillMode;
        if (Mode == PopulationFillMode.SCALE_TO_FIT && size > 0 && Count > 0)
        {
            var each = Math.Max(FillLength - population.StartPadding - population.EndPadding - spacing * (Count - 1), 0) / Count;
            zScale = each / size;
            Pitch = spacing + each;
        }
        firstCenter = population.StartPadding + (box.Extents.Z - box.Center.Z) * zScale;
        Scale = population.TemplateScale * new Vector3(1, 1, zScale);
    }

    public Vector3 PositionOf(int copy) => new(population.XOffset, population.YOffset, firstCenter + Pitch * copy);

    static int Fitting(float length, float pitch)
    {
        var count = MathF.Floor((length + pitch / 2) / pitch);
        return float.IsFinite(count) ? Math.Max((int)count, 1) : 1;
    }

    static bool LastSpanHasNoLength(Spline spline) => spline.SegmentCount >= 2
        && GeneralUtility.IsEqual(spline.segments[^1].GetPosition(ControlHandle.ANCHOR, Space.World),
            spline.segments[^2].GetPosition(ControlHandle.ANCHOR, Space.World), GeneralUtility.Tolerance);

    /// <summary>Stretches the last copy up to the end of the filled length. Children that reach the copy's end are stretched too.</summary>
    public void SnapLast(SplineObject last)
    {
        const float nearEnd = 0.001f;
        var target = FillLength - population.EndPadding;
        if (last.MeshContainerCount > 0)
            Snap(last, target);
        if (last.Transform.Children.Count == 0)
            return;
        foreach (var part in last.Object.GetInChildren<SplineObject>())
        {
            if (part.MeshContainerCount == 0 || part.meshContainers[0].originMesh is not { } mesh)
                continue;
            var top = GeneralUtility.TransformBoundsToLocalSpace(
                GeneralUtility.TransformBoundsToWorldSpace(mesh.Bounds, part.Transform),
                last.Transform).Max.Z;
            if (top >= population.TemplateBounds.Max.Z - nearEnd || top + part.splinePosition.Z >= target - 2 * nearEnd)
                Snap(part, target);
        }
    }

    void Snap(SplineObject so, float target) => so.SnapSettings = so.SnapSettings with
    {
        startSnapDistance = 0,
        endSnapDistance = Pitch,
        snapMode = SnapMode.SPLINE_POINT,
        snapTargetPoint = target,
    };

    public static void DontSnap(SplineObject so) =>
        so.SnapSettings = so.SnapSettings with { startSnapDistance = 0, endSnapDistance = 0, snapMode = SnapMode.NONE };
}
