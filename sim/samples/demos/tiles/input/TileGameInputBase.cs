using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>What the player wants in this frame, whatever he does it with.</summary>
public abstract class TileGameInputBase : SceneComponent
{
    public abstract bool EscapeClicked();
    public abstract bool ActionClicked();
    public abstract bool RotateClicked();

    /// <summary>On the ground.</summary>
    public abstract Vector3 GetMousePosition();

    /// <summary>Where a look meets the ground; zero if it goes up.</summary>
    public static Vector3 GetCenterOfSceneView(Ray ray) => SurfacePoint.OnPlane(ray, out Vector3 point) ? point.OnGround() : Vector3.Zero;
}
