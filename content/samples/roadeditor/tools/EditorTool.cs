namespace Streethaul.Content.Samples;

/// <summary>Where the pointer is.</summary>
/// <param name="Ground">Below it.</param>
/// <param name="Reach">Metres on the ground within which something counts as pointed at.</param>
/// <param name="Adds">Shift is held: what is clicked joins the selection.</param>
readonly record struct PointerPlace(Vector3 Ground, float Reach, bool Adds)
{
    /// <param name="size">Metres by which it is drawn.</param>
    public bool IsNear(Vector3 place, float size) => Vector3.Distance(Ground.OnGround(), place.OnGround()) < MathF.Max(Reach, size);
}

/// <summary>What a tool can do at the press of a button.</summary>
/// <param name="IsOn">For a button that stays pressed, such as a choice.</param>
/// <param name="CanPress">Null for always.</param>
/// <param name="BeginsGroup">Stands a little apart from those before it.</param>
sealed record ToolButton(string Text, Action Press, Func<bool>? IsOn = null, Func<bool>? CanPress = null, bool BeginsGroup = false);

/// <summary>Something with settings, for the panel on the right.</summary>
/// <param name="Changed">Called after each change.</param>
sealed record ToolSettings(string Title, object Target, Action Changed);

/// <summary>
/// One of the editor's tools. It gets what the player does with the pointer, in this order: a press that moves becomes a
/// drag if <see cref="BeginDrag"/> finds something to move, any other press a click. After a click, a drag, a button or a
/// key the editor itself joins the roads, draws them and keeps the step if anything has changed.
/// </summary>
abstract class EditorTool(RoadEditor editor)
{
    protected RoadEditor Editor => editor;
    protected EditedNetwork Network => editor.Network;
    protected EditorSelection Selection => editor.Selection;

    public abstract string Name { get; }

    /// <summary>Tells what the keys and the mouse do, like "Click  select     Delete  remove".</summary>
    public abstract string Keys { get; }

    public virtual IReadOnlyList<ToolButton> Buttons => [];

    /// <summary>Of what is selected.</summary>
    public virtual IReadOnlyList<ToolSettings> Settings => [];

    /// <summary>The pointer is over the ground and nothing is dragged.</summary>
    public virtual void Hover(PointerPlace at) { }

    public virtual void Click(PointerPlace at) { }

    /// <summary>Whether there is something to drag.</summary>
    public virtual bool BeginDrag(PointerPlace at) => false;
    public virtual void DragTo(PointerPlace at) { }

    /// <summary>Not called when the drag is taken back: then the network is made anew as it was before.</summary>
    public virtual void EndDrag() { }

    /// <summary>Removes what is selected.</summary>
    public virtual void Delete() { }

    /// <summary>Of the tool's own keys. Digits, Escape, Delete, G, F5 and Ctrl+Z have the same meaning in all tools.</summary>
    public virtual void KeyDown(Key key) { }

    /// <summary>At Escape. False if there was nothing to let go, so that Escape leaves the scene.</summary>
    public virtual bool LetGo()
    {
        if (Selection.IsEmpty)
            return false;
        Selection.Clear();
        return true;
    }

    /// <summary>Another tool was chosen.</summary>
    public virtual void Leave() { }

    /// <summary>Once a frame, for marks on what is selected. <see cref="EditorMarks"/> has them.</summary>
    public virtual void Draw() { }
}
