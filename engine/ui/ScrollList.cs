namespace Streethaul.Engine;

/// <summary>
/// Shows a part of <see cref="Content"/>, which may be higher than the list. The player scrolls it by mouse wheel, by dragging, or by
/// moving the focus to a row that is out of view.
/// </summary>
public sealed class ScrollList : UiComponent
{
    /// <summary>The child that scrolls. Its upper edge has to be anchored to the list's upper edge.</summary>
    public RectTransform? Content;

    /// <summary>The distance by which the content is scrolled up, in canvas units.</summary>
    public float Offset
    {
        get => Content?.AnchoredPosition.Y ?? 0;
        set
        {
            if (Content is null)
                return;
            Content.AnchoredPosition = Content.AnchoredPosition with { Y = Math.Clamp(value, 0, MaxOffset) };
        }
    }

    public float MaxOffset => Content is null ? 0 : MathF.Max(0, Content.Size.Y - Rect.Size.Y);

    public void Scroll(float units) => Offset += units;

    /// <summary>Scrolls just as far as needed to show the whole row.</summary>
    public void Show(RectTransform row)
    {
        if (Content is null)
            return;
        Content.Object.Get<LayoutGroup>()?.Rebuild();
        var top = -TopIn(row);
        var height = row.Size.Y;
        if (top < Offset)
            Offset = top;
        else if (top + height > Offset + Rect.Size.Y)
            Offset = top + height - Rect.Size.Y;
    }

    /// <summary>The row's upper edge relative to the content's upper edge; negative is below it.</summary>
    float TopIn(RectTransform row)
    {
        float y = 0;
        for (var rect = row; rect is not null && rect != Content; rect = rect.Parent)
        {
            var parentSize = rect.Parent?.Size.Y ?? 0;
            var anchor = rect.AnchorMin.Y + (rect.AnchorMax.Y - rect.AnchorMin.Y) * rect.Pivot.Y;
            y += parentSize * (anchor - 1) + rect.AnchoredPosition.Y + rect.Size.Y * (1 - rect.Pivot.Y);
        }
        return y;
    }
}
