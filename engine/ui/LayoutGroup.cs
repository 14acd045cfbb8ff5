using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Places its active children one below the other, or in a grid if it has several columns.</summary>
public class LayoutGroup : UiComponent
{
    public Vector2 Spacing;
    public int Columns = 1;

    /// <summary>Whether the element gets the height of all its rows.</summary>
    public bool FitsHeight = true;

    protected internal override void Attached()
    {
        base.Attached();
        Rect.Layout = this;
    }

    protected internal override void Detached() => Rect.Layout = null;

    /// <summary>Places the children at once, for code that needs their positions in the same frame.</summary>
    public void Rebuild() => Arrange(Rect.Size);

    internal void Arrange(Vector2 size)
    {
        float x = 0, y = 0, rowHeight = 0;
        var column = 0;
        var children = Transform.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].Object is not { IsActive: true, Rect: { } child })
                continue;
            if (column == Columns)
            {
                x = 0;
                column = 0;
                y += rowHeight + Spacing.Y;
                rowHeight = 0;
            }
            var childSize = child.SizeIn(size);
            child.AnchorMin = child.AnchorMin with { Y = 1 };
            child.AnchorMax = child.AnchorMax with { Y = 1 };
            child.Pivot = new Vector2(0, 1);
            if (child.AnchorMin.X == child.AnchorMax.X)
                child.AnchorMin = child.AnchorMax = new Vector2(0, 1);
            child.AnchoredPosition = new Vector2(x, -y);
            x += childSize.X + Spacing.X;
            rowHeight = MathF.Max(rowHeight, childSize.Y);
            column++;
        }
        if (FitsHeight)
            Rect.SizeDelta = Rect.SizeDelta with { Y = y + rowHeight };
        Placed();
    }

    /// <summary>Called after all children have been placed. A derived class can still move them.</summary>
    protected virtual void Placed() { }
}
