using System.Numerics;

namespace Streethaul.Ui;

/// <summary>A row whose children are raised and tilted by their distance from its middle, so that it looks like an arc.</summary>
public sealed class FakeRadialLayout : LayoutGroup
{
    /// <summary>Height by which a child is raised at most, in canvas units.</summary>
    public float offsetY = 10;
    public bool orientChildren;

    /// <summary>Angle by which a child is tilted at most, in degrees.</summary>
    public float rotationOffset = 60;

    // ---- by the distance from the middle; distance 1 is the end of the row ----

    public Curve lerpCurve = new(); // share of the height
    public Curve rotationCurve = new(); // share of the angle

    readonly List<RectTransform> shown = [];

    public FakeRadialLayout() => Columns = int.MaxValue;

    protected override void Placed() => CalculateFakeRadialPositions();

    public void CalculateFakeRadialPositions()
    {
        FindShown();
        if (shown.Count == 0)
            return;
        var middle = shown[shown.Count / 2];
        var before = shown[(shown.Count - 1) / 2];
        var center = (middle.AnchoredPosition + before.AnchoredPosition) / 2;
        var halfWidth = Rect.Size.X / 2;
        foreach (var child in shown)
        {
            var place = child.AnchoredPosition;
            var distance = Vector2.Distance(center, place) / halfWidth;
            child.AnchoredPosition = place + new Vector2(0, offsetY * lerpCurve.Evaluate(distance));
            if (orientChildren)
                child.Rotation = (place.X < center.X ? 1 : -1) * rotationOffset * rotationCurve.Evaluate(distance);
        }
    }

    /// <summary>Finds the visible children, and moves their pivots from a corner to the middle, about which they are tilted.</summary>
    void FindShown()
    {
        shown.Clear();
        foreach (var child in Transform.Children)
        {
            if (child.Object is not { IsActive: true } || child.Object.Get<RectTransform>() is not { } rect)
                continue;
            rect.AnchoredPosition += (Anchor.Middle - rect.Pivot) * rect.Size;
            rect.Pivot = Anchor.Middle;
            shown.Add(rect);
        }
    }
}
