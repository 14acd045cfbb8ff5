using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>The position of the mouse pointer.</summary>
/// <param name="Ground">
/// The position on the ground below the pointer, for what begins there anew. Whatever exists may be raised, and so may what is joined to
/// it: for that, <see cref="At"/> returns the position at its height.
/// </param>
/// <param name="Reach">Distance in metres within which the pointer touches something.</param>
/// <param name="Adds">Whether Shift is held, so that a click adds to the selection.</param>
/// <param name="HasMoved">Whether the pointer has moved away from where the mouse button was last pressed.</param>
/// <param name="Slant">
/// How many metres the user's line of sight leads sideways with each metre of height. He looks down at an angle, so he sees the marks of a
/// raised road beside the ground below them.
/// </param>
readonly record struct PointerPlace(Vector3 Ground, float Reach, bool Adds, bool HasMoved = true, Vector3 Slant = default)
{
    /// <summary>Returns the position of this height that the user sees at the pointer.</summary>
    public Vector3 At(float height) => (Ground + Slant * (height - Ground.Y)) with { Y = height };

    /// <summary>Returns how far the pointer is from where the user sees the place, in metres.</summary>
    public float DistanceTo(Vector3 place) => Vector3.Distance(At(place.Y), place);

    /// <summary>Returns the point of the path that the user sees nearest to the pointer.</summary>
    public Vector3 PointOn(Path path) => PointOn(place => PathHelper.GetAttachPoint(path, place));

    /// <summary>Returns the point of a line that the user sees nearest to the pointer.</summary>
    /// <param name="nearest">Returns the line's point that is nearest to a position.</param>
    public Vector3 PointOn(Func<Vector3, Vector3> nearest) => nearest(At(nearest(Ground).Y));

    public float DistanceTo(Path path) => DistanceTo(PointOn(path));

    /// <param name="size">
    /// Distance in metres from the place within which the pointer is always near, such as the size of a mark there.
    /// </param>
    public bool IsNear(Vector3 place, float size) => DistanceTo(place) < MathF.Max(Reach, size);
}

/// <summary>A button of a tool.</summary>
/// <param name="IsOn">Whether the button is shown as pressed, for example because it is the current choice.</param>
/// <param name="CanPress">Whether the button can be pressed. Null if it always can.</param>
/// <param name="BeginsGroup">Whether there is a gap above the button.</param>
sealed record ToolButton(string Text, Action Press, Func<bool>? IsOn = null, Func<bool>? CanPress = null, bool BeginsGroup = false);

/// <summary>An object whose fields the settings panel shows.</summary>
/// <param name="Changed">Called after each change by the user.</param>
sealed record ToolSettings(string Title, object Target, Action Changed);

/// <summary>
/// A tool of the editor. A press of the mouse button becomes a drag if the pointer moves and <see cref="BeginDrag"/> finds something to
/// move. Otherwise it is a click. After each click, drag, button or key, the editor joins the roads, draws them and saves the step if
/// anything has changed.
/// </summary>
abstract class EditorTool(RoadEditor editor)
{
    protected RoadEditor Editor => editor;
    protected EditedNetwork Network => editor.Network;
    protected EditorSelection Selection => editor.Selection;

    public abstract string Name { get; }

    /// <summary>A line that explains the keys and the mouse, like "Click  select     Delete  remove".</summary>
    public abstract string Keys { get; }

    public virtual IReadOnlyList<ToolButton> Buttons => [];

    /// <summary>What the settings panel shows, usually the settings of what is selected.</summary>
    public virtual IReadOnlyList<ToolSettings> Settings => [];

    /// <summary>Positions of which the settings panel should cover as few as possible.</summary>
    public virtual IEnumerable<Vector3> PlacesInWork => Selection.Of<SceneComponent>().Select(static part =>
        part is RoadSegmentCreator piece ? piece.GetCenterPoint() : part.Object.Transform.Position);

    /// <summary>Called while the pointer is above the ground and nothing is dragged.</summary>
    public virtual void Hover(PointerPlace at) { }

    public virtual void Click(PointerPlace at) { }

    /// <summary>Returns whether there is something to drag.</summary>
    public virtual bool BeginDrag(PointerPlace at) => false;
    public virtual void DragTo(PointerPlace at) { }

    /// <summary>Called when the mouse button is released. It isn't called if the drag is cancelled: then the network is restored.</summary>
    public virtual void EndDrag() { }

    /// <summary>Removes what is selected.</summary>
    public virtual void Delete() { }

    /// <summary>
    /// Called for each pressed key except Delete, Backspace and Ctrl+Z, while nothing is dragged. Digits, Escape, G and F5 have the same
    /// meaning in all tools, so a tool mustn't use them.
    /// </summary>
    public virtual void KeyDown(Key key) { }

    /// <summary>
    /// Called for Escape. Returns false if there was nothing to deselect. Then Escape warns, and leaves the scene when it is pressed again.
    /// </summary>
    public virtual bool Deselect()
    {
        if (Selection.IsEmpty)
            return false;
        Selection.Clear();
        return true;
    }

    /// <summary>
    /// Ends everything that waits for another click, and a drag without <see cref="EndDrag"/>. Called when another tool is selected, and
    /// when the network is restored.
    /// </summary>
    public virtual void Stop() { }

    /// <summary>Called when another tool is selected, and before driving.</summary>
    public virtual void Leave() { }

    /// <summary>Called in each frame. Draws marks with <see cref="EditorMarks"/>.</summary>
    public virtual void Draw() { }
}
