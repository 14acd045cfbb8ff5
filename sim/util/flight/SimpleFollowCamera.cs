namespace Streethaul.Sim;

/// <summary>Puts a camera where something else is, or so far behind it, and lets it look the same way.</summary>
public class SimpleFollowCamera : SceneComponent
{
    public Camera? _camera;
    public Transform? follow;

    /// <summary>Metres.</summary>
    public float followOffset;

    public Transform? Follow { get => follow; set => follow = value; }

    protected override void LateFrame()
    {
        if (follow is { } target)
            _camera?.Transform.Place(target.Position - target.Forward * followOffset, target.Rotation);
    }
}
