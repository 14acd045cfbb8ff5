namespace Streethaul.Sim;

/// <summary>Keeps a camera at an object or at a distance behind it, and turns it in the object's direction.</summary>
public class SimpleFollowCamera : SceneComponent
{
    public Camera? _camera;
    public Transform? follow;

    /// <summary>Distance behind the object, in metres.</summary>
    public float followOffset;

    public Transform? Follow { get => follow; set => follow = value; }

    protected override void LateFrame()
    {
        if (follow is { } target)
            _camera?.Transform.Place(target.Position - target.Forward * followOffset, target.Rotation);
    }
}
