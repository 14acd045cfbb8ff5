/*
 * Keeps two child objects, a grid and a remove cell, that are created hidden in Wake and
 * afterwards only switched on or off, moved and tinted. SetPlacingType stores the type and
 * activates the objects that belong to it, and SetPosition reads the stored type to move just
 * those. Wake must run before the other methods, because both objects are null until then.
 */
namespace Streethaul.Sim.Samples.Demos;

/// <summary>Shows a grid on the ground under the pointer while the player builds.</summary>
public abstract class GridSceneViewBase : SceneComponent
{
    public abstract void SetPlacingType(PlacingType newPlacingType);
    public abstract void SetPosition(Vector3 position);

    /// <param name="overlapped">Whether a click would remove a tile.</param>
    public abstract void SetRemoveColor(bool overlapped);
}

public sealed class GridSceneView : GridSceneViewBase
{
    const string ColorParam = "_Color";
    static readonly PropertyId ColorID = ColorParam;

    public Template gridTemplate = null!, removeCellTemplate = null!;
    SceneObject grid = null!, removeCellObject = null!;
    PlacingType placingType;

    protected override void Wake()
    {
        grid = AddHidden(gridTemplate);
        removeCellObject = AddHidden(removeCellTemplate);
    }

    SceneObject AddHidden(Template template)
    {
        var added = Object.Scene.Create(template, Object);
        added.SetActive(false);
        return added;
    }

    public override void SetPlacingType(PlacingType newPlacingType)
    {
        placingType = newPlacingType;
        grid.SetActive(placingType is PlacingType.Add or PlacingType.Remove);
        removeCellObject.SetActive(placingType == PlacingType.Remove);
    }

    public override void SetPosition(Vector3 position)
    {
        // Hidden objects aren't moved. After a switch from Add to Remove, the cell therefore
        // appears where it last was until this method is called again.
        if (placingType is PlacingType.Add or PlacingType.Remove)
            grid.Transform.Position = position;
        if (placingType == PlacingType.Remove)
            removeCellObject.Transform.Position = position;
    }

    public override void SetRemoveColor(bool overlapped) =>
        removeCellObject.Get<MeshRenderer>()!.Material!.SetColor(ColorID, overlapped ? Color.Red : Color.White);
}
