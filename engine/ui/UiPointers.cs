using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Sends the events of the mouse and of every finger to the topmost element below it that blocks the pointer. A pressed element
/// receives them until the pointer is released.
/// </summary>
public sealed class UiPointers
{
    /// <summary>How far a held pointer must move to scroll a list, in canvas units.</summary>
    const float ScrollDistance = 10;

    /// <summary>How far a step of the wheel scrolls a list, in canvas units.</summary>
    const float WheelStep = 60;

    /// <summary>The element and the list on which one pointer is held down.</summary>
    struct Hold
    {
        public int Pointer;
        public IPressed? Target;
        public ScrollList? List;
        public Vector2 Start;
        public bool Scrolls;
    }

    readonly Host host;
    readonly UiPainter painter;
    readonly List<Hold> holds = [];

    internal UiPointers(Host host, UiPainter painter)
    {
        this.host = host;
        this.painter = painter;
        host.Input.Happened += HandleEvent;
    }

    /// <summary>The widget under the mouse. It is drawn lighter if it can be used.</summary>
    public Selectable? Hovered { get; private set; }

    /// <summary>Whether the interface uses a pointer at this position, so that the game should ignore it.</summary>
    public bool Catches(Vector2 pixels) => Topmost(pixels) is not null;

    /// <summary>
    /// Whether a press at this position reaches an element. It doesn't if something above the element blocks the pointer, or if a widget on
    /// the element is pressed.
    /// </summary>
    public bool Reaches(RectTransform element, Vector2 pixels)
    {
        if (Topmost(pixels) is not { } graphic || painter.IsBehind(graphic, element))
            return true;
        for (var o = graphic.Object; o is not null; o = o.Transform.Parent?.Object)
        {
            if (o == element.Object)
                return true;
            if (o.Get<IPressed>() is not null)
                return false;
        }
        return false;
    }

    /// <summary>The graphic that a press at this position would reach.</summary>
    internal Graphic? Topmost(Vector2 pixels)
    {
        for (var i = painter.Shown.Count - 1; i >= 0; i--)
        {
            var graphic = painter.Shown[i];
            if (graphic.BlocksPointer && graphic.Covers(pixels) && graphic.Exists() && graphic.Object.IsActiveInHierarchy)
                return graphic;
        }
        return null;
    }

    internal bool IsHeld(IPressed target)
    {
        foreach (var hold in holds)
            if (hold.Target == target && !hold.Scrolls)
                return true;
        return false;
    }

    void HandleEvent(InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.PointerDown when e.Code == (int)PointerButton.Left:
                Press(e.Device, e.Value);
                break;
            case InputKind.PointerUp when e.Code == (int)PointerButton.Left:
                Release(e.Device, e.Value, clicks: true);
                break;
            case InputKind.PointerMoved:
                Move(e.Device, e.Value, e.Movement);
                break;
            case InputKind.PointerGone:
                if (e.Device == InputEvent.Mouse)
                    Hovered = null;
                else
                    Release(e.Device, default, clicks: false);
                break;
            case InputKind.Scrolled:
                Topmost(host.Input.Mouse.Position)?.Object.GetInParents<ScrollList>()?.Scroll(-e.Value.Y * WheelStep);
                break;
            case InputKind.FocusLost:
                while (holds.Count > 0)
                    Release(holds[^1].Pointer, default, clicks: false);
                break;
        }
    }

    void Press(int pointer, Vector2 at)
    {
        Release(pointer, at, clicks: false);
        host.Ui.Focus.Edited = null;
        if (Topmost(at) is not { } graphic)
            return;
        var target = graphic.Object.GetInParents<IPressed>();
        if (target is Selectable { CanUse: false })
            target = null;
        holds.Add(new Hold { Pointer = pointer, Target = target, List = graphic.Object.GetInParents<ScrollList>(), Start = at });
        if (target is Selectable { IsNavigable: true } widget)
            host.Ui.Focus.Set(widget);
        target?.PointerDown(at);
    }

    void Move(int pointer, Vector2 at, Vector2 movement)
    {
        if (pointer == InputEvent.Mouse)
            Hovered = Topmost(at)?.Object.GetInParents<Selectable>();
        var index = holds.FindIndex(h => h.Pointer == pointer);
        if (index < 0)
            return;
        var hold = holds[index];
        if (hold.List is { } list && hold.Target is not (Slider or PressArea))
        {
            if (!hold.Scrolls && MathF.Abs(at.Y - hold.Start.Y) > ScrollDistance * host.Ui.Scale)
            {
                hold.Scrolls = true;
                holds[index] = hold;
            }
            if (hold.Scrolls)
                list.Scroll(movement.Y / host.Ui.Scale);
        }
        else
            hold.Target?.PointerDragged(at, movement);
    }

    void Release(int pointer, Vector2 at, bool clicks)
    {
        var index = holds.FindIndex(h => h.Pointer == pointer);
        if (index < 0)
            return;
        var hold = holds[index];
        holds.RemoveAt(index);
        var isOver = clicks && !hold.Scrolls && hold.Target is not null && Topmost(at)?.Object.GetInParents<IPressed>() == hold.Target;
        hold.Target?.PointerUp(isOver);
    }

    /// <summary>Releases all pointers that are held down on the element. Called when the element is switched off or removed.</summary>
    internal void Drop(IPressed target)
    {
        for (var i = holds.Count - 1; i >= 0; i--)
            if (holds[i].Target == target)
                Release(holds[i].Pointer, default, clicks: false);
        if (ReferenceEquals(Hovered, target))
            Hovered = null;
    }
}

/// <summary>An element that a pointer can press. Positions are pixels.</summary>
interface IPressed
{
    void PointerDown(Vector2 at);
    void PointerDragged(Vector2 at, Vector2 movement);

    /// <param name="isOver">Whether the pointer was still over the element when it was released.</param>
    void PointerUp(bool isOver);
}
