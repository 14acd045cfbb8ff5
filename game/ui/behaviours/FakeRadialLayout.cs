using System.Numerics;

namespace Streethaul.Ui;

/// <summary>A row whose children are lifted and tilted by their distance from its middle, so that it looks bent.</summary>
public sealed class FakeRadialLayout : LayoutGroup
{
    /// <summary>The most that a child is lifted.</summary>
    public float offsetY = 10;
    public bool orientChildren;

    /// <summary>The most that a child is tilted, in degrees.</summary>
    public float rotationOffset = 60;

    /// <summary>Shares of the two by the distance from the middle: 1 is the row's end.</summary>
    public Curve lerpCurve = new(), rotationCurve = new();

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

    /// <summary>The row holds its children by a corner; to be tilted they must hang by their middle.</summary>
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
